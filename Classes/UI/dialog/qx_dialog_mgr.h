#pragma once
// Panels that a screen opens one over the other. While one is open, the screen beneath takes no touches.

#include "engine/scene/node.h"

class QXDialogMgr {
  public:
    static void pushDialog(engine::Node* parent, engine::Node* panel, engine::Vec2 position = {}, int z = 0);
    // The top one.
    static void popDialog();
    static void popAllDialog();
    // Moves what keeps the touches away; null takes it off.
    static void setBlockLayerParent(engine::Node* parent);
};

// Feedback that needs no answer, over the running scene.
class QXFloatTipsMgr {
  public:
    // Rises and fades.
    static void addFloatText(const std::string& text, float fontSize, engine::Colour colour,
                             engine::Vec2 position);
    // In a frame, for three seconds; meanwhile nothing can be touched.
    static void addAutoHideDlg(const std::string& text, int z);
};
