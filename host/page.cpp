#include "host/page.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "engine/app/panels.h"
#include "engine/io/http.h"

namespace {

constexpr std::string_view unread[] = {"script", "style", "title"};
constexpr std::string_view lineEnds[] = {"br", "/p", "/h1", "/h2", "/h3", "/li", "/tr", "/div"};
constexpr std::pair<std::string_view, char> entities[] = {
    {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&nbsp;", ' '}};

template <class List>
bool contains(const List& list, const std::string& name) {
    return std::find(std::begin(list), std::end(list), name) != std::end(list);
}

// White space of any length reads as one blank, and as none at the start of a line.
void add(char letter, std::string& text) {
    const bool blank = std::isspace(static_cast<unsigned char>(letter));
    if (!blank)
        text += letter;
    else if (!text.empty() && text.back() != ' ' && text.back() != '\n')
        text += ' ';
}

// Both give the place after what they read.
size_t readTag(const std::string& html, size_t at, std::string& text) {
    const size_t nameEnd = std::min(html.find_first_of(" \t\r\n/>", at + 2), html.size());
    std::string name = html.substr(at + 1, nameEnd - at - 1);
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    if (contains(lineEnds, name)) text += '\n';
    if (contains(unread, name)) at = std::min(html.find("</", nameEnd), html.size());
    const size_t end = html.find('>', at);
    return end == std::string::npos ? html.size() : end + 1;
}

size_t readEntity(const std::string& html, size_t at, std::string& text) {
    for (const auto& [code, letter] : entities) {
        if (html.compare(at, code.size(), code) != 0) continue;
        text += letter;
        return at + code.size();
    }
    text += '&';
    return at + 1;
}

}  // namespace

void Page::open(const engine::Rect& pixels) {
    close();
    place_ = pixels;
    show("");
}

void Page::load(const std::string& url) {
    url_ = url;
    engine::HttpRequest* request = engine::HttpRequest::create(url);
    request->target = this;
    request->onAnswer = [this, url](const engine::HttpResponse& answer) {
        // Closed, or on its way to another page by now.
        if (!panel_ || url != url_) return;
        const std::string source(answer.body.begin(), answer.body.end());
        show(answer.succeeded ? textOfPage(source) : url + "\n" + answer.error);
    };
    engine::http().send(request);
}

void Page::close() {
    engine::panels().close(panel_);
    panel_ = 0;
}

void Page::show(const std::string& text) {
    if (panel_)
        engine::panels().setText(panel_, text);
    else
        panel_ = engine::panels().show({{}, text, {}, {}, place_});
}

std::string textOfPage(const std::string& html) {
    std::string text;
    for (size_t at = 0; at < html.size();) {
        if (html[at] == '<')
            at = readTag(html, at, text);
        else if (html[at] == '&')
            at = readEntity(html, at, text);
        else
            add(html[at++], text);
    }
    return text;
}

Page& page() {
    static Page& shared = *new Page;
    return shared;
}
