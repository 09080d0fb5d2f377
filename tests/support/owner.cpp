/*
 * Sets up a whole game around one logged-in player and lets a test act on it. The first Owner of
 * the program fills a temporary device folder with tables and pictures; later ones reuse it. Cards
 * and equipment are built as lists of numbered properties and go in through updateCard and
 * updateGoods, and replies go through hear, so that models and screens follow as they do in play.
 * Touches and time move only when a test calls press, move, lift or frames. The destructor clears
 * the shared state for the next Owner.
 */
#include "tests/support/owner.h"

#include <filesystem>

#include "Classes/app/services.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/stored_group.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_cards.h"
#include "Classes/model/owned_goods.h"
#include "Classes/model/soldier_model.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"

namespace {

constexpr char downloadFolder[] = CONTENT "/download/plix/mirv/encoderesuniversal_en/";
constexpr int generals = 30;

void store(Download kind, unsigned id, const std::string& file) {
    DOWNLOAD_TAG download;
    download.kind = kind;
    download.id = id;
    QXResMgr::storedGroup(download).keep(engine::files().read(downloadFolder + file));
}

// For the whole program: unpacking takes a while.
void prepareDevice() {
    // Static like the flag below: the files are written once, so their folder must last as long as
    // the program.
    static const engine::TemporaryDirectory directory;
    engine::files().setSearchDirectories({CONTENT "/assets", "content"});
    engine::files().setWritableDirectory(directory.path());
    static const bool prepared = [] {
        engine::files().makeDirectories(QXResMgr::getJsonConfigPath());
        for (const auto& table : std::filesystem::directory_iterator(CONTENT "/tables"))
            JsonConfig::writeJsonConfig(engine::files().readText(table.path()), table.path().stem());
        JsonConfig::instance()->mkResDir();
        // The search for the folder counts only at position 0, so "pic/card/" takes
        // "pic/card/a.png" but not "pic/cardname/b_1.png". The card names are therefore stored by
        // the loop that follows.
        for (const auto& [id, resource] : JsonConfig::instance()->getResConfig())
            for (const char* folder : {"group/", "lua/", "map/", "pic/card/", "hero/", "skill/icon_"})
                if (resource.isnet && resource.path.rfind(folder, 0) == 0)
                    store(Download::resource, id, resource.path);
        for (unsigned general = 1; general <= generals; ++general)
            store(Download::cardName, general, "pic/cardname/b_" + std::to_string(general) + ".png");
        return true;
    }();
    (void)prepared;
    // For later owners too, who skip the block above.
    JsonConfig::instance()->mkResDir();
}

SinglePropInfo property(int id, int value) {
    SinglePropInfo property;
    property.set_npropid(id);
    property.set_npropvalue(value);
    return property;
}

}  // namespace

Owner::Owner(int level) {
    prepareDevice();
    GameGlobal::instance();
    ModelMgr* models = ModelMgr::instance();
    models->getUserInfo()->set_uidactor(1);
    *models->getUserInfo()->add_proparr() = property(ACTOR_PROP_LEVEL, level);
    models->getSoldierModelMgr()->init();
    models->getCardAdditionModelMgr()->init();
    models->getLimitModelMgr()->init();
}

Owner::~Owner() {
    engine::director().shutDown();
    engine::touches().removeAll();  // the last tap as well, which could make a double one with the next test
    GameGlobal::release();
    QXGameExit();
}

// The same id goes into property 7 and to updateCard, and the card is then looked up by it. If the
// third call is own(5, 10), the properties are 1: 5, 4: 10 and 7: 3.
CardModel* Owner::own(int modelId, int level) {
    const int id = ++owned_;
    GoodsProperties properties;
    *properties.Add() = property(1, modelId);
    *properties.Add() = property(4, level);
    *properties.Add() = property(7, id);
    updateCard(id, properties);
    return ModelMgr::instance()->getCardModelByDBID(id);
}

// Model and level both follow i: 30 gives model 1 at level 31, and 60 gives model 1 at level 1
// again.
void Owner::ownMany(int count) {
    for (int i = 0; i < count; ++i) own(i % generals + 1, i % 60 + 1);
}

// Equipment numbers its properties differently from cards: level is 3 here and 4 there. The caller
// chooses the id, which owned_ does not count.
void Owner::ownPiece(int id, int modelId, int wearer, int level) {
    GoodsProperties properties;
    for (const auto& [key, value] : {std::pair{1, modelId}, {3, level}, {4, id}, {5, wearer}})
        *properties.Add() = property(key, value);
    updateGoods(CONTAINER_EQUIP, id, properties);
}

bool Owner::asked(MessageId answer) { return QXNet::instance()->isWaitTheMsg(answer); }

// The wait is cleared first, so that one begun in response to this reply is kept. Models take the
// reply before the notice goes out, so listeners find them up to date. A reply without a handler
// is still posted.
void Owner::hear(const Frame& frame) {
    QXNet::instance()->clearWaitMsg();
    if (const ReplyHandler* models = findReplyHandler(frame.id)) models->apply(frame);
    engine::notices().post(describe(frame.id), frame);
}

void Owner::standInLine(const std::vector<int>& dbIds) { setLineUp({dbIds.begin(), dbIds.end()}); }

QXCardChooseLayer* Owner::openLineUp() {
    QXCardChooseLayer* lineUp = QXCardChooseLayer::create();
    show(lineUp);
    return lineUp;
}

void Owner::show(engine::Layer* screen) {
    engine::director().replaceScene(engine::Scene::createWith(screen));
    frames(1);
}

// Each step is a thirtieth of a second, so 30 make one second of game time. A count of zero or
// less does nothing.
void Owner::frames(int count, bool drawn) {
    while (count-- > 0) {
        engine::director().advance(1.0f / 30);
        if (drawn) engine::director().drawFrame();
        engine::releaseFrameObjects();
    }
}

// Makes a new touch for the finger in use. move, lift and cancel work on that stored touch, so a
// press with the same finger must come first.
void Owner::press(engine::Vec2 point) {
    fingers_[used_] = engine::Touch::create(static_cast<int>(used_), engine::fromTopLeft(point.x, point.y));
    engine::touches().dispatch(engine::TouchPhase::began, {fingers_[used_]});
}

void Owner::move(engine::Vec2 point) {
    fingers_[used_]->moveTo(engine::fromTopLeft(point.x, point.y));
    engine::touches().dispatch(engine::TouchPhase::moved, {fingers_[used_]});
}

void Owner::lift() { engine::touches().dispatch(engine::TouchPhase::ended, {fingers_[used_]}); }
void Owner::cancel() { engine::touches().dispatch(engine::TouchPhase::cancelled, {fingers_[used_]}); }

// Five even moves with a frame after each: from 0 to 100 they reach 20, 40, 60, 80 and 100. The
// last fraction is exactly 1, so the finger is lifted at the target itself.
void Owner::drag(engine::Vec2 from, engine::Vec2 to) {
    constexpr int steps = 5;
    press(from);
    for (int i = 1; i <= steps; ++i) {
        move(from + (to - from) * (static_cast<float>(i) / steps));
        frames(1);
    }
    lift();
    frames(1);
}

// A node comes before its children, depth first.
std::string textsOn(const engine::Node* node) {
    std::string texts = node->shownText() + "\n";
    for (const auto& child : node->children()) texts += textsOn(child);
    return texts;
}
