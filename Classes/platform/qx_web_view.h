#pragma once
// The device's one web page over the game, for help and notices. Positions are pixels of the screen.

#include <string>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

class QXWebView : public engine::Object {
  public:
    static QXWebView* create();

    void showWebView(const std::string& url, float x, float y, float width, float height);
    // A page that lies beside the content, or has an address of its own, in a place of the design. Nothing
    // while the content's server is not known.
    void showPage(const std::string& file, const engine::Rect& place);
    void updateURL(const std::string& url);
    void removeWebView();
    // What the game covers of the screen.
    static engine::Size getFullScreenSize();
};
