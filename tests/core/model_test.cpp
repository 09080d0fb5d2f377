/*
 * Checks the store of everything the player owns and what of it reaches the disk: the saved login,
 * the handbook of each account server and the list of forbidden words. The tests fill the shared
 * manager by hand and ask it for counts, sizes and entries. The tests of saved data drop all
 * objects, or reopen the database under another address, so that an answer can only come from a
 * file. Several of them damage such a file first and expect the game to carry on.
 */
#include <filesystem>

#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/user_model.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/io/files.h"
#include "tests/support/device.h"
#include "tests/support/forbidden_words.h"

namespace {

class Models : public Device {
  protected:
    ModelMgr& models = *ModelMgr::instance();
    // The actor id marks the game as entered; without it attributes read as 0. Each call adds
    // another property, so giving the same one twice would leave two entries.
    void giveAttribute(int id, int value) {
        models.getUserInfo()->set_uidactor(1);
        SinglePropInfo* property = models.getUserInfo()->add_proparr();
        property->set_npropid(id);
        property->set_npropvalue(value);
    }
    // The bag holds the reference, and the returned pointer lives only as long as the bag keeps
    // the entry. Calling it again with the same id replaces the object.
    template <class Model>
    Model* own(ModelMap<Model>& bag, int id) {
        bag[id] = engine::Ref<Model>::adopt(new Model);
        return bag[id];
    }
};

TEST_F(Models, AttributesNeedTheGameEntry) {
    // Comes before the game is entered, so it is dropped and not kept for later.
    models.setUserInfoByKey(ACTOR_PROP_LEVEL, 3);
    EXPECT_EQ(models.getUserInfoByKey(ACTOR_PROP_LEVEL), 0);
    giveAttribute(ACTOR_PROP_LEVEL, 12);
    models.setUserInfoByKey(ACTOR_PROP_LEVEL, 13);
    // Setting changes an attribute that the server has sent but does not add one. Coins were never
    // sent and stay 0.
    models.setUserInfoByKey(ACTOR_PROP_COINS, 5);
    EXPECT_EQ(models.getUserInfoByKey(ACTOR_PROP_LEVEL), 13);
    EXPECT_EQ(models.getUserInfoByKey(ACTOR_PROP_COINS), 0);
    // Bytes and words are counted from the low end: byte 1 of 0x01020304 is 3. Words are signed,
    // so 0xffff reads as -1.
    EXPECT_EQ(ModelMgr::getByteValue(0x01020304, 1), 3);
    EXPECT_EQ(ModelMgr::getWordValue(0x0001ffff, 0), -1);
    EXPECT_EQ(ModelMgr::getWordValue(0x0001ffff, 1), 1);
}

TEST_F(Models, ThingsAreToldApartByTheirIds) {
    const struct {
        int modelId;
        ContainerType type;
    } cases[] = {{0, CONTAINER_NONE},    {1, CONTAINER_CARD},     {1000, CONTAINER_CARD},
                 {1001, CONTAINER_NONE}, {2001, CONTAINER_EQUIP}, {3001, CONTAINER_ITEM},
                 {4001, CONTAINER_GEM},  {6000, CONTAINER_CHIP},  {6001, CONTAINER_NONE}};
    for (const auto& [modelId, type] : cases) EXPECT_EQ(ModelMgr::getContainerType(modelId), type) << modelId;
}

TEST_F(Models, TheCardBagGrowsWithThePlayerUpToWhatTheServerGrants) {
    giveAttribute(ACTOR_PROP_LEVEL, 30);
    giveAttribute(ACTOR_PROP_BAG_SLOTS, 5);
    // Every bag but the one for cards has room for a single thing, so one item is enough to fill
    // it below.
    models.getGoodsContainerSize() = {200, 1, 1, 1, 1};
    EXPECT_EQ(models.getCurPackages(CONTAINER_CARD, 30), 75);
    EXPECT_EQ(models.getCurPackages(CONTAINER_CARD, 120), 145);
    // From level 120 to 200 the bag gains nothing: the growth has ended at 145, within the 200 the
    // server grants.
    EXPECT_EQ(models.getCurPackages(CONTAINER_CARD, 200), 145);
    EXPECT_EQ(models.getCurPackages(CONTAINER_NONE, 30), 0);
    own(models.getMapCardModel(), 8);
    EXPECT_EQ(models.getGoodsContainerIdleSize(CONTAINER_CARD), 74);
    EXPECT_EQ(models.checkGoodsContainerIdleState(), 0);
    own(models.getItemModel(), 9);
    // 0 means that no bag is full, so the type of the full one is returned with 1 added.
    EXPECT_EQ(models.checkGoodsContainerIdleState(), 1 + CONTAINER_ITEM);
}

TEST_F(Models, FindsThingsInOrderOfTheirDatabaseIds) {
    // Added with 7 first, to show that the order of the ids counts and not that of arrival.
    for (const int id : {7, 5}) {
        ItemModel* item = own(models.getItemModel(), id);
        item->setModelId(3001);
        item->setCount(id * 10);
        item->setEquipPiece(id == 7);
        own(models.getEquipModel(), id)->setCardDBId(id == 7 ? 40 : 0);
    }
    // The count of the first match is returned, not the sum: item 5 has 50 and item 7 has 70, and
    // the answer is 50.
    EXPECT_EQ(models.getItemModelCountsByModelID(3001), 50);
    EXPECT_EQ(models.getItemModelCountsByModelID(3002), 0);
    EXPECT_EQ(models.getItemModelByDBID(6), nullptr);
    std::vector<ItemModel*> pieces;
    models.getEquipPiecesIds(pieces);
    EXPECT_EQ(pieces, std::vector<ItemModel*>{models.getItemModelByDBID(7)});
    std::vector<EquipModel*> worn;
    // Wearer 0 means that nobody wears the piece, so asking for it must not return equipment 5.
    models.getEquipModelsByCardDBId(0, worn);
    models.getEquipModelsByCardDBId(40, worn);
    EXPECT_EQ(worn, std::vector<EquipModel*>{models.getEquipModelByEquipDBID(7)});
}

TEST_F(Models, ClearForgetsThePlayerButNotWhoeverShowsACard) {
    giveAttribute(ACTOR_PROP_LEVEL, 30);
    // A screen may still show the card while the player's data is dropped. Its own reference keeps
    // the card valid after the bag is emptied.
    const engine::Ref<CardModel> shown = own(models.getMapCardModel(), 8);
    models.getUserModel()->getClientUserModel()->set_nroleid(4);
    models.clear();
    EXPECT_EQ(models.getUserInfoByKey(ACTOR_PROP_LEVEL), 0);
    EXPECT_EQ(models.getCardModelByDBID(8), nullptr);
    EXPECT_EQ(shown->getCardLevel(), 1);
    // The login is not part of what clear drops.
    EXPECT_EQ(models.getUserModel()->getClientUserModel()->nroleid(), 4);
}

TEST_F(Models, ErrorTextsComeFromTheirTableOnceItIsThere) {
    // Asked before the table exists. The fallback text must not be remembered, or the lines below
    // would still get it.
    EXPECT_EQ(models.getErrorCodeInfo(4), "WARNING!ERROR_CODE:4");
    // Of two rows with the same id the first wins, and a row whose id is not a number does no harm
    // to the others.
    storeTable("error_code", readRows(R"([{"id":4,"info":"first"},{"id":4,"info":"second"},{"id":"x"}])"));
    EXPECT_EQ(models.getErrorCodeInfo(4), "first");
    EXPECT_EQ(models.getErrorCodeInfo(5), "WARNING!ERROR_CODE:5");
}

class SavedLogin : public Models {
  protected:
    static ClientUserModel& login() { return *ModelMgr::instance()->getUserModel()->getClientUserModel(); }
    // Dropping the objects writes the login, and init reads it back, so both halves are needed to
    // see what was saved.
    static void restart() {
        forgetEverything();
        ModelMgr::instance()->getUserModel()->init();
    }
};

TEST_F(SavedLogin, OutlivesTheGameWithoutItsSecrets) {
    restart();
    EXPECT_EQ(login().nserverid(), 0);
    // A server has to be chosen, or the role id would not be kept.
    login().set_nserverid(5);
    login().set_nroleid(1234);
    login().set_sip("gate");
    login().set_ssession("secret session");
    login().set_stoken("secret token");
    restart();
    EXPECT_EQ(login().nroleid(), 1234);
    EXPECT_EQ(login().sip(), "gate");
    EXPECT_EQ(login().ssession(), "");
    const std::string file = engine::files().writableDirectory() + "session";
    // Looks at the raw file, since an empty getter alone would not show that the secrets were
    // never written.
    EXPECT_EQ(engine::files().readText(file).find("secret"), std::string::npos);
    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(SavedLogin, AnExitBeforeItWasReadLeavesItAlone) {
    restart();
    login().set_nserverid(5);
    forgetEverything();
    // Makes a manager that never reads the file and is dropped by the next restart. It must not
    // write its empty login over the saved one.
    ModelMgr::instance();
    restart();
    EXPECT_EQ(login().nserverid(), 5);
}

TEST_F(SavedLogin, WithoutAServerOnlyTheAddressIsKept) {
    restart();
    login().set_naccountid(9);
    login().set_nroleid(1234);
    // No server id is set, so the account, role and port are dropped on saving and only the host
    // address returns.
    login().set_nport(9909);
    login().set_sip("gate");
    restart();
    EXPECT_EQ(login().naccountid(), 0);
    EXPECT_EQ(login().nroleid(), 0);
    EXPECT_EQ(login().nport(), 0);
    EXPECT_EQ(login().sip(), "gate");
}

TEST_F(Models, EachAccountServerHasItsOwnHandbook) {
    const auto choose = [](const std::string& server) {
        // The address is part of the file name, so the open database has to be closed and the
        // address set before the next one is opened. Handbook pointers from before are no longer
        // valid afterwards.
        QXDb::destroy();
        ModelMgr::instance()->getServerConfigModel()->set_saccountaddress(server);
        return QXDb::instance();
    };
    QXDb* handbook = choose("one.example");
    handbook->updateTujianModelId(3, 70);
    // Entering the same pair twice leaves one entry.
    handbook->updateTujianModelId(3, 70);
    handbook->updateTujianModelId(4, 71);
    EXPECT_EQ(handbook->getOwnCards(70), std::vector<int>{3});
    EXPECT_FALSE(handbook->isTujianModelIdExists(4, 70));
    EXPECT_TRUE(choose("two.example")->getOwnCards(70).empty());
    EXPECT_TRUE(choose("one.example")->isTujianModelIdExists(3, 70));
    const std::string file = engine::files().writableDirectory() + "tq4vermol.plumeone.example";
    for (const std::string& damaged :
         {engine::files().readText(file).substr(0, 5000), std::string(5000, 'x')}) {
        // Switches away first, so that the file is not open while it is overwritten.
        choose("two.example");
        engine::files().write(file, damaged);
        handbook = choose("one.example");
        // The damaged file is given up and a new one begun: the new entry can be stored and is the
        // only one left.
        handbook->updateTujianModelId(5, 70);
        EXPECT_EQ(handbook->getOwnCards(70), std::vector<int>{5});
    }
    // An address with path parts must not lead out of the directory. The database then uses its
    // plain name without a suffix.
    choose("/../../outside");
    EXPECT_TRUE(engine::files().exists(engine::files().writableDirectory() + "tq4vermol.plume"));
}

TEST_F(Models, NamesMayNotHoldForbiddenWords) {
    EXPECT_FALSE(QXDb::isFilterWord("abc"));  // no list
    // The text is compared in lower case but the list is taken as it stands, so 'abc' catches
    // "ABC" while 'DEF' catches nothing. The third word is one character of three bytes, and its
    // first two alone do not match.
    forbidWords("('abc'), ('DEF'), ('\xe5\x9b\xbd')");
    for (const char* bad : {"ABC", "xAbCx", "my \xe5\x9b\xbd"}) EXPECT_TRUE(QXDb::isFilterWord(bad)) << bad;
    for (const char* good : {"DEF", "def", "", "\xe5\x9b"}) EXPECT_FALSE(QXDb::isFilterWord(good)) << good;

    // The intact list is read before the loop damages it, and becomes the copy in the package.
    const std::string home = engine::files().writableDirectory(), package = home + "package/",
                      list = engine::files().readText(home + "fw.th4");
    ASSERT_TRUE(engine::files().makeDirectories(package) && engine::files().write(package + "fw.th4", list));
    engine::files().addSearchDirectory(package, true);
    // An empty file, a list cut short and plain garbage all have to make the lookup fall back to
    // the copy in the package.
    for (const std::string& damaged : {std::string(), list.substr(0, 4096), std::string(5000, 'x')}) {
        engine::files().write(home + "fw.th4", damaged);
        EXPECT_TRUE(QXDb::isFilterWord("abc")) << damaged.size();
    }
}

}  // namespace
