/*
 * Checks the icons for cards, items, gems and money: which class, picture and name an id leads to,
 * how a picture that has yet to be downloaded arrives, and how icons answer touches. The fixture
 * fills the tables with one general, one chip and one item, and only then has the configuration
 * build its resource directory. The general's picture is marked as coming from the net, so his
 * icon shows an empty frame until the files are in place and the download notice is posted. The
 * fixture is also the touch delegate and notes down what it is told, in order.
 */
#include <gmock/gmock.h>

#include "Classes/UI/icons/card_head.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/icons/tips_sprite.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "engine/base/notices.h"
#include "tests/widgets/tables_stage.h"

using engine::Vec2;
using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

namespace {

constexpr char emptyFrame[] = "ui/public/kuang.png";
constexpr Vec2 onIcon{300, 300}, besideIcon{500, 300};

class Icons : public TablesStage, public QXUIEventDelegate {
  protected:
    Icons() {
        store("card", R"([{"id":1,"name":"Guan Yu","star_level":2,"card_res_id":1001}])");
        store("card_chip", R"([{"name":"Soul","card_id":1}])");
        store("item", R"([{"id":3001,"name":"Star Stone","res_id":8001,"descript":"It shines."}])");
        store("resmanagement", R"([{"id":1001,"type":6,"path":"pic/card/1.zip","isnet":true,"version":1},
                                   {"id":8001,"type":1,"path":"item/i_3001.png","isnet":false}])");
        JsonConfig::instance()->mkResDir();
    }
    // As if its download had ended.
    static void bringGeneral() {
        const auto picture = engine::files().read("ui/public/i_tongqian.png");
        engine::files().makeDirectories(engine::files().writableDirectory() + "res/oo/pic/card/1");
        engine::files().makeDirectories(engine::files().writableDirectory() + "res/ver/pic/card");
        Tables::storeFile("res/oo/pic/card/1/1.dat1", "o");
        Tables::storeFile("res/oo/pic/card/1/head.dat0", std::string(picture.begin(), picture.end()));
        Tables::storeFile("res/ver/pic/card/1.zip" + std::to_string(QXResMgr::getVersion(1001)), "1");
        engine::notices().post("NOTIFY_DOWNLOAD_OK", 1001u);
    }
    void nodeDoubleClick(engine::Node*) override { heard.emplace_back("double"); }
    void nodeTouchEnded(engine::Node*, engine::Touch*) override { heard.emplace_back("ended"); }
    std::vector<std::string> heard;
};

TEST_F(Icons, ShowWhateverCanBeWon) {
    // A count of 0 leaves the number out, and a kind without a name shows the number alone. Name
    // and number are joined by a no-break space, so a line can't be broken between them. Ids that
    // lead to nothing known, such as -7, 0, 1500 and 6001, get the placeholder and an empty name.
    const struct {
        int id, count;
        const char *picture, *name;
    } cases[] = {{-1, 500, "i_tongqian.png", "Coins\u00a0x500"},
                 {-1, 0, "i_tongqian.png", "Coins"},
                 {-8, 3, "i_youjian.png", "x3"},
                 {-7, 0, "placeholder.png", ""},
                 {0, 0, "placeholder.png", ""},
                 {1500, 0, "placeholder.png", ""},
                 {6001, 0, "placeholder.png", ""},
                 {1, 3, emptyFrame, "Guan Yu\u00a0x3"},
                 {5001, 2, emptyFrame, "Soul\u00a0x2"},
                 {3001, 1, "i_3001.png", "Star Stone\u00a0x1"}};
    for (const auto& [id, count, picture, name] : cases) {
        SCOPED_TRACE(id);
        const QXTouchAbleSprite* icon = QXModelIcon::getModelIcon(id, count);
        EXPECT_THAT(icon->shownPicture(), EndsWith(picture));
        EXPECT_EQ(static_cast<NamePlate*>(icon->childByTag(NamePlate::tag))->text(), name);
    }
    // These are the last ids of their ranges: 1000 is still a card, 4000 an item, 5000 a gem and
    // 6000 a chip, which is drawn as a card head. A boundary that is off by one would give another
    // class.
    EXPECT_TRUE(dynamic_cast<CardHead*>(QXModelIcon::getModelIcon(1000, 0)));
    EXPECT_TRUE(dynamic_cast<ItemSprite*>(QXModelIcon::getModelIcon(4000, 0)));
    EXPECT_TRUE(dynamic_cast<GemItem*>(QXModelIcon::getModelIcon(5000, 0)));
    EXPECT_TRUE(dynamic_cast<CardHead*>(QXModelIcon::getModelIcon(6000, 0))) << "of no known general";
    store("gem", R"([{"id":4001,"name":"Ruby","quality":1}])");
    EXPECT_EQ(QXModelIcon::getName(3001), "Star Stone");
    EXPECT_EQ(QXModelIcon::getName(4001), "Ruby") << "its level stands on the icon alone";
    EXPECT_EQ(QXModelIcon::getName(-1), "Coins");
}

TEST_F(Icons, AMissingPictureArrivesWithoutATouch) {
    const engine::Node* head = put(QXModelIcon::getModelIcon(1, 3), onIcon);
    seconds(0.1f);
    EXPECT_EQ(head->shownPicture(), emptyFrame);
    // A notice for another resource must leave the icon alone.
    engine::notices().post("NOTIFY_DOWNLOAD_OK", 1002u);
    EXPECT_EQ(head->shownPicture(), emptyFrame);
    bringGeneral();
    EXPECT_THAT(head->shownPicture(), EndsWith("pic/card/1/head.dat0"));
    // Counted while the frame is still fading over the new picture, so that half a second later
    // exactly one child fewer is left.
    const size_t parts = head->children().size();
    seconds(0.5f);
    EXPECT_EQ(head->children().size(), parts - 1) << "the frame has faded away";
}

TEST_F(Icons, APictureThatArrivedWhileNobodyLookedIsShownToo) {
    // The icon has no parent yet, so this reference is what keeps it alive. The notice comes
    // before it is on the stage, and being put there has to make it look for the picture again.
    const engine::Ref<QXTouchAbleSprite> head = QXModelIcon::getModelIcon(1, 0);
    bringGeneral();
    EXPECT_THAT(put(head.get())->shownPicture(), EndsWith("head.dat0"));
}

TEST_F(Icons, AHeadAnswersWhenTheFingerLetsGoOnIt) {
    const auto card = engine::Ref<CardModel>::adopt(new CardModel(1));
    CardHead* head =
        put(CardHead::createWithCardCm(card, [this](auto*) { heard.emplace_back("chosen"); }), onIcon);
    head->setUIDelegate(this);
    press(onIcon);
    EXPECT_THAT(heard, IsEmpty());
    // Three touches that must not choose the card: one let go beside it, one cancelled, and one
    // that moved by 25 before it was lifted.
    lift(besideIcon);
    press(onIcon);
    cancel(onIcon);
    press(onIcon);
    lift(onIcon + Vec2{25, 0});
    EXPECT_THAT(heard, testing::Not(testing::Contains("chosen")));
    // The delegate may have been told of those touches, so the list is emptied before the exact
    // order is compared.
    heard.clear();
    tap(onIcon);
    // The tap counts as a double one because the touches before it came so shortly ahead.
    EXPECT_THAT(heard, ElementsAre("chosen", "double", "ended")) << "all within one second";
}

TEST_F(Icons, ATooltipStaysInTheWindowAndGoesWithTheNextTouch) {
    // Looks only at the scene's last child, where a new tooltip is added. If that is something
    // else, such as the icon itself, the cast gives null, which means no tooltip.
    const auto tips = [this]() -> const ItemTips* {
        const auto& shown = scene->children();
        return shown.empty() ? nullptr : dynamic_cast<ItemTips*>(shown.back().get());
    };
    const Vec2 corner{980, 740};
    TipsSprite* icon = put(TipsSprite::createWithResId(8001, 3001), corner);
    tap(corner);
    ASSERT_TRUE(tips());
    // So far up and to the right, the tooltip is placed its full width and height back from the
    // touched point, which keeps it from running past the edge.
    EXPECT_EQ(tips()->position(), (corner - Vec2{tips()->contentSize().width, tips()->contentSize().height}));
    tap(corner);
    EXPECT_FALSE(tips()) << "the touch closes it and opens no other";
    seconds(1);
    tap(corner);
    ASSERT_TRUE(tips());
    icon->removeFromParent();
    EXPECT_FALSE(tips()) << "nothing explains an icon that has gone";
}

}  // namespace
