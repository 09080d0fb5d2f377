/*
 * Fetches a web page, cuts its HTML into a flat list of blocks and sets them from top to bottom in
 * a panel. load() shows the text as soon as it arrives, then fetches the pictures and lays the
 * page out again after each one. Answers count only while the panel is open and url_ is still the
 * page they were asked for. open() has to come before load(), since it makes the panel that the
 * content goes into.
 */
#include "host/page.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "engine/app/panels.h"
#include "engine/render/sprite.h"
#include "engine/text/label.h"

namespace {

using Block = Page::Block;

constexpr std::string_view unread[] = {"script", "style", "title"};
constexpr std::pair<std::string_view, Block::Kind> kinds[] = {
    {"h1", Block::heading},   {"h2", Block::heading},   {"h3", Block::smallHeading}, {"p", Block::paragraph},
    {"li", Block::paragraph}, {"tr", Block::paragraph}, {"div", Block::paragraph}};
constexpr std::pair<std::string_view, char> entities[] = {
    {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&nbsp;", ' '}};

// White space of any length reads as one blank, and as none at the start of a line.
void add(char letter, std::string& text) {
    const bool blank = std::isspace(static_cast<unsigned char>(letter));
    if (!blank)
        text += letter;
    else if (!text.empty() && text.back() != ' ' && text.back() != '\n')
        text += ' ';
}

// Gives what stands between the quotes, or nothing without a src. If the closing quote is missing,
// the rest of the tag is taken.
std::string sourceOf(const std::string& tag) {
    const std::string mark = "src=\"";
    const size_t start = tag.find(mark);
    if (start == std::string::npos) return {};
    const size_t from = start + mark.size();
    return tag.substr(from, tag.find('"', from) - from);
}

// Both give the place after what they read.
size_t readTag(const std::string& html, size_t at, std::vector<Block>& blocks) {
    const size_t nameEnd = std::min(html.find_first_of(" \t\r\n/>", at + 2), html.size());
    // The search for the end began after the first letter, so a closing tag keeps its slash:
    // "</h1>" gives "/h1".
    std::string name = html.substr(at + 1, nameEnd - at - 1);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    // Jumps over the content to the closing tag, so that scripts, styles and the title don't show
    // up as text.
    if (std::find(std::begin(unread), std::end(unread), name) != std::end(unread))
        at = std::min(html.find("</", nameEnd), html.size());
    const size_t end = html.find('>', at);
    if (name == "br") blocks.back().text += '\n';
    if (name == "img") {
        blocks.push_back({Block::picture, sourceOf(html.substr(at, end - at))});
        // Text is added to the last block, so without this new one the words after a picture would
        // end up in its path.
        blocks.push_back({Block::paragraph, {}});
    }
    for (const auto& [tag, kind] : kinds) {
        if (name == tag) blocks.push_back({kind, {}});
        // Text after a closed heading goes on as a plain paragraph.
        if (name == '/' + std::string(tag)) blocks.push_back({Block::paragraph, {}});
    }
    return end == std::string::npos ? html.size() : end + 1;
}

// Only the entity itself is consumed, so nothing is decoded twice: "&amp;lt;" gives "&lt;". An
// unknown one keeps its & and the rest follows as plain letters.
size_t readEntity(const std::string& html, size_t at, std::string& text) {
    for (const auto& [code, letter] : entities) {
        if (html.compare(at, code.size(), code) != 0) continue;
        text += letter;
        return at + code.size();
    }
    text += '&';
    return at + 1;
}

std::vector<Block> readPage(const std::string& html) {
    // There has to be a block from the start, as text and line breaks go to blocks.back().
    std::vector<Block> blocks{{Block::paragraph, {}}};
    for (size_t at = 0; at < html.size();) {
        if (html[at] == '<')
            at = readTag(html, at, blocks);
        else if (html[at] == '&')
            at = readEntity(html, at, blocks.back().text);
        else
            add(html[at++], blocks.back().text);
    }
    // Tags with only white space between them leave empty blocks. Dropping them also brings
    // neighbouring pictures together in one row.
    blocks.erase(
        std::remove_if(blocks.begin(), blocks.end(), [](const Block& block) { return block.text.empty(); }),
        blocks.end());
    return blocks;
}

// Builds a page downwards from its top.
class Setting {
  public:
    explicit Setting(float width) : width_(width) {}

    void add(const Block& block) {
        constexpr struct {
            float size, gap;
            engine::Colour colour;
        } looks[] = {{30, 10, {255, 214, 120}}, {24, 14, {255, 214, 120}}, {20, 8, {247, 236, 200}}};
        // The order of looks follows Block::Kind. A picture has no entry and must go to the other
        // add().
        const auto& look = looks[block.kind];
        engine::Label* text =
            engine::Label::create(block.text, {"serif", look.size, {width_, 0}, engine::Align::left});
        text->setColour(look.colour);
        endRow();
        y_ -= look.gap;
        put(text, 0);
        y_ -= text->contentSize().height;
    }
    // Side by side.
    void add(engine::Texture* picture) {
        constexpr float gap = 10;
        engine::Node* sprite = engine::Sprite::createWith(picture);
        // Only the first picture of a row leaves a gap above. Pictures 100 and 60 wide then stand
        // at x 0 and 110, and the tallest sets the height of the row.
        if (rowHeight_ == 0) y_ -= gap;
        put(sprite, x_);
        x_ += sprite->contentSize().width + gap;
        rowHeight_ = std::max(rowHeight_, sprite->contentSize().height);
    }
    engine::Node* finish() {
        endRow();
        engine::Node* page = engine::Node::create();
        page->setContentSize({width_, -y_});
        for (const auto& part : parts_) {
            // Parts were placed below 0, while the page counts up from its lower edge. With y_ at
            // -46, a text whose top was at -10 moves to 36 on a page 46 high.
            part->setPosition(part->position() - engine::Vec2{0, y_});
            page->addChild(part);
        }
        return page;
    }

  private:
    void put(engine::Node* part, float x) {
        // Anchored at the top left, so y_ is the upper edge of the part.
        part->setAnchor({0, 1});
        part->setPosition({x, y_});
        parts_.emplace_back(part);
    }
    void endRow() {
        // Does nothing to y_ when no row is open, so it may be called before every text.
        y_ -= std::exchange(rowHeight_, 0.0f);
        x_ = 0;
    }

    float width_, x_ = 0, y_ = 0, rowHeight_ = 0;
    std::vector<engine::Ref<engine::Node>> parts_;
};

}  // namespace

void Page::open(const engine::Rect& pixels) {
    close();
    panel_ = engine::panels().show({{}, {}, {}, {}, pixels, {}});
}

void Page::load(const std::string& url) {
    url_ = url;
    fetch(url, [this](const engine::HttpResponse& answer) {
        // A failed page becomes one paragraph with its address and the error, and has no pictures
        // to fetch.
        blocks_ = answer.succeeded ? readPage({answer.body.begin(), answer.body.end()})
                                   : std::vector<Block>{{Block::paragraph, url_ + "\n" + answer.error}};
        show();
        fetchPictures();
    });
}

void Page::fetch(const std::string& url, std::function<void(const engine::HttpResponse&)> answered) {
    engine::HttpRequest* request = engine::HttpRequest::create(url);
    request->target = this;
    request->onAnswer = [this, page = url_,
                         answered = std::move(answered)](const engine::HttpResponse& answer) {
        // Closed, or on its way to another page by now.
        if (panel_ && page == url_) answered(answer);
    };
    engine::http().send(request);
}

void Page::fetchPictures() {
    // Picture paths are taken relative to the page: "news/today.html" and "a.png" give
    // "news/a.png". show() must build the same key to find the picture.
    const std::string folder = url_.substr(0, url_.rfind('/') + 1);
    for (const Block& block : blocks_) {
        if (block.kind != Block::picture || pictures_.count(folder + block.text)) continue;
        fetch(folder + block.text, [this, path = folder + block.text](const engine::HttpResponse& answer) {
            if (!answer.succeeded) return;
            pictures_[path] = engine::Texture::create(engine::decodeImage(answer.body, path));
            show();
        });
    }
}

void Page::close() {
    engine::panels().close(panel_);
    panel_ = 0;
    pictures_.clear();
}

void Page::show() {
    // Lays out everything anew for the given width. Pictures that haven't arrived are left out and
    // take no room.
    engine::panels().setContent(panel_, [this](float width) {
        const std::string folder = url_.substr(0, url_.rfind('/') + 1);
        Setting setting(width);
        for (const Block& block : blocks_) {
            const auto picture = pictures_.find(folder + block.text);
            if (block.kind != Block::picture)
                setting.add(block);
            else if (picture != pictures_.end())
                setting.add(picture->second);
        }
        return setting.finish();
    });
}

Page& page() {
    // Never deleted, so no destructor runs for it at exit.
    static Page& shared = *new Page;
    return shared;
}
