// How servers and roles are listed.

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/login/server_choice_layer.h"
#include "Classes/UI/login/server_widgets.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/Account.pb.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/ui/scroll_view.h"

namespace {

// firstX is the middle of the first column, not its edge. The roles' columns stand at 272 and 752,
// the servers' at 201, 512 and 823, both even about 512.
struct Grid {
    size_t columns;
    float firstX, columnWidth, rowHeight;
};
constexpr Grid roleGrid{2, 272, 480, 168}, serverGrid{3, 201, 311, 62};
constexpr float headerHeight = 64, barHeight = 56;

// Puts rows below each other: y is how far it has come, downwards.
class TopDown {
  public:
    explicit TopDown(engine::Node* node) : node_(node) {}

    void add(engine::Node* part, float height) {
        place(part, engine::director().windowSize().width / 2, height);
        y_ += height;
    }
    // Fills row by row. The height moves on when a new row begins and once more after the last,
    // full or not: five roles in two columns add 168 three times, 504 in all. No items add
    // nothing.
    template <class Items, class Make>
    void fill(const Items& items, const Grid& grid, Make make) {
        size_t count = 0;
        for (const auto& item : items) {
            const size_t column = count++ % grid.columns;
            if (column == 0 && count > 1) y_ += grid.rowHeight;
            place(make(item), grid.firstX + static_cast<float>(column) * grid.columnWidth, grid.rowHeight);
        }
        if (count > 0) y_ += grid.rowHeight;
    }
    float height() const { return y_; }

  private:
    // Parts hang below the node's origin, so y is negative, and half the height is taken off
    // because they are anchored in the middle. A heading 64 high stands at -32, and a role row of
    // 168 after it at -148.
    void place(engine::Node* part, float x, float height) {
        part->setAnchor({0.5f, 0.5f});
        part->setPosition({x, -y_ - height / 2});
        node_->addChild(part);
    }

    engine::Node* node_;
    float y_ = 0;
};

engine::Node* header(const char* picture) {
    engine::Sprite* sprite = engine::Sprite::create(picture);
    // An empty sprite stands in for a missing picture, since place needs a node; the heading keeps
    // its height.
    return sprite ? sprite : engine::Sprite::createEmpty();
}

// What the marks before the servers' names say, on a band: the fire and the town shine through otherwise.
engine::Node* legend() {
    constexpr struct {
        const char *mark, *meaning;
    } marks[] = {{"tuijian_icon.png", "SERVER_ADVISED"},
                 {"state1.png", "SERVER_QUIET"},
                 {"state2.png", "SERVER_BUSY"},
                 {"state3.png", "SERVER_FULL"},
                 {"state0.png", "SERVER_CLOSED"}};
    constexpr float step = 150, text = 20, scale = 0.6f;
    constexpr engine::Size size{1200, 36};
    engine::Node* row = engine::NineSlice::create("ui/public/text_bg_1.png");
    row->setContentSize(size);
    // Centres the five steps: (1200 - 750) / 2 = 225, and 40 more because the text runs to the
    // right of its mark. The marks stand at 265, 415, 565, 715 and 865.
    engine::Vec2 at{(size.width - step * static_cast<float>(std::size(marks))) / 2 + 2 * text,
                    size.height / 2};
    for (const auto& [mark, meaning] : marks) {
        // The joined path lives until the end of this statement, long enough for addPicture to
        // read it.
        addPicture(row, {(std::string("ui/login/server/") + mark).c_str(), at})->setScale(scale);
        addLeftText(row, gameText(meaning), at + engine::Vec2{text, 0}, look::body.sized(18));
        at.x += step;
    }
    return row;
}

}  // namespace

// Builds a whole new list each time, from the top down: roles, servers, then the legend. Its rows
// grow downwards from zero and are lifted into the container once their height is known.
engine::ScrollView* ServerChoiceLayer::addList(engine::Node* parent, const Page& page,
                                               engine::ScrollView* before) {
    engine::Node* rows = engine::Node::create();
    TopDown list(rows);
    const auto& roles = ModelMgr::instance()->getQueryRolesRes()->roles();
    if (!roles.empty()) list.add(header(page.rolesHeader), headerHeight);
    list.fill(roles, roleGrid, [this](const RoleInfo& role) {
        UserInfoItem* item = UserInfoItem::create(role);
        // Keeps the ids, not the role, so that a tap does not depend on the reply it was built
        // from.
        item->onTap([this, server = role.servergroupid(), id = role.roleid()](QXButton*) {
            roleHeadClick(server, id);
        });
        return item;
    });
    if (!page.servers.empty()) list.add(header(page.serversHeader), headerHeight);
    if (page.bar) list.add(page.bar, barHeight);
    if (!findBestServer())
        list.add(engine::Label::create(gameText("NET_SERVER_DOWN"), {"serif", 22, {}}), barHeight);
    list.fill(page.servers, serverGrid, [this](const ServerInfo* server) {
        ServerItem* item = ServerItem::create(*server);
        item->onTap([this, id = server->id()](QXButton*) { serverItemClick(id); });
        return item;
    });
    if (!page.servers.empty()) list.add(legend(), barHeight);

    engine::ScrollView* view = engine::ScrollView::create(page.window);
    // At least as high as the window, so that a short list starts at the top and not at the
    // bottom.
    const float height = std::max(list.height(), page.window.height);
    rows->setPosition({0, height});
    view->addChild(rows);
    view->setContainerSize({page.window.width, height});
    view->setDirection(engine::ScrollDirection::vertical);
    view->setPosition({0, page.bottom});
    const float top = page.window.height - height;
    // How far the old list was scrolled from its top. In a window of 600, an old list of 1000 at
    // offset -300 has its top at -400, so 100. A new list of 1200 has its top at -600 and is set
    // to -500, the same distance down.
    const float scrolled =
        before ? before->offset().y + before->containerSize().height - page.window.height : 0;
    // Keeps the offset valid if the new list is shorter than the old one.
    view->setOffset(view->inRange({0, top + scrolled}));
    // Only now, since the old list's offset and size were needed above.
    if (before) before->removeFromParent();
    parent->addChild(view);
    return view;
}
