// Two hundred lines of talk, each as high as its text.

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"

using namespace engine;

namespace workbench {
namespace {

constexpr size_t lines = 200;
constexpr float width = 700, gap = 10;
constexpr const char* speakers[] = {
    "<f s=22 c=golden />刘备: ", "<f s=22 c=lightBlue />Zhou Yu: ", "<f s=22 c=orange />孙尚香: "};
constexpr const char* words[] = {"<f s=22 />Who guards the northern pass tonight?",
                                 "<f s=22 />大家好！Our guild looks for two more players, <f c=green s=22 "
                                 "/>level 30<f s=22 /> and above, who want to "
                                 "fight every evening.",
                                 "<f s=22 />哈哈哈"};

// The remainder by 7 before that by 3 keeps speakers and words from running in step. Indexes 0 to
// 6 take words 0, 1, 2, 0, 1, 2, 0; index 7 starts again at word 0, but with speaker 1. The number
// at the end counts from 1.
std::string line(size_t index) {
    return speakers[index % 3] + std::string(words[index % 7 % 3]) + " #" + std::to_string(index + 1);
}

}  // namespace

// Each line is laid out here once for its height alone, and again when its row is filled. Both
// times need the same width and text, or the rows would not fit. The height function keeps its own
// copy of heights, because the list asks for them after this function has returned.
Node* chatPage() {
    Node* page = Node::create();
    std::vector<float> heights;
    for (size_t i = 0; i < lines; ++i)
        heights.push_back(QXRichTextLabel::create(width, line(i))->contentSize().height + gap);
    ListView* list = ListView::create(
        {width, 610}, lines, [heights](size_t i) { return heights[i]; },
        [](Node* row, size_t i) {
            const float top = row->contentSize().height;
            put(row, QXRichTextLabel::create(width, line(i)), {0, top});
        });
    Label* report = addText(page, "Two hundred lines", {412, 700}, {24});
    list->onTap([report](size_t i) { report->setText("Line " + std::to_string(i + 1)); });
    put(page, list, {60, 50});
    return page;
}

}  // namespace workbench
