#pragma once
// The web page over the game: its text, in a panel.

#include <string>

#include "engine/base/geometry.h"
#include "engine/base/object.h"

class Page : public engine::Object {
  public:
    // Frame pixels from the top left.
    void open(const engine::Rect& pixels);
    void load(const std::string& url);
    void close();

  private:
    void show(const std::string& text);
    engine::Rect place_;
    std::string url_;
    int panel_ = 0;  // 0: not open
};

Page& page();

// What is to be read in a page's source.
std::string textOfPage(const std::string& html);
