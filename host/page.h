#pragma once
// The web page over the game: its headings, paragraphs and pictures, in a panel.

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/io/http.h"
#include "engine/render/texture.h"

class Page : public engine::Object {
  public:
    // Frame pixels from the top left.
    void open(const engine::Rect& pixels);
    void load(const std::string& url);
    void close();

    struct Block {
        enum Kind { heading, smallHeading, paragraph, picture } kind;
        std::string text;  // of a picture where it lies
    };

  private:
    void fetch(const std::string& url, std::function<void(const engine::HttpResponse&)> answered);
    void fetchPictures();
    void show();

    std::string url_;
    std::vector<Block> blocks_;
    std::map<std::string, engine::Ref<engine::Texture>> pictures_;
    int panel_ = 0;  // 0: not open
};

Page& page();
