/*
 * Builds the profile layer from a server reply and a few table rows, then searches the node tree
 * for the texts a player would see. The constructor stores the rows and fills the reply before a
 * test creates a layer from it; tests alter the reply and create another layer to see the change.
 */
#include "Classes/UI/profile/actor_info_layer.h"
#include "Classes/proto/Pvp.pb.h"
#include "tests/widgets/tables_stage.h"

namespace {

class Profile : public TablesStage {
  protected:
    Profile() {
        store("card",
              R"([{"id":1,"name":"Guan Yu"},{"id":2,"name":"Zhao Yun"},{"id":3,"name":"Zhang Fei"}])");
        store("pvp_title", R"([{"id":1,"title_name":"Recruit"},{"id":2,"title_name":"Captain"}])");
        // The reply holds generals 1 and 2, which completes the first bond; the second needs
        // general 3 as well and must stay hidden.
        store("card_group_skill",
              R"([{"id":1,"name":"Oath","card_id":"{1,2}","descript":"Both strike harder."},
                                      {"id":2,"name":"Riders","card_id":"{2,3}","descript":"Never seen."}])");
        reply.set_level(16);
        addGeneral(1);
        addGeneral(2);
    }
    General& addGeneral(int model) {
        // The general belongs to reply; the caller gets a reference to go on filling it in.
        General& general = *reply.mutable_pvpinfo()->add_generals();
        general.set_model(model);
        return general;
    }
    bool shows(const std::string& text) const { return shows(scene, text); }
    static bool shows(const engine::Node* node, const std::string& text) {
        // A hidden node hides its whole subtree, so the search stops here. Texts must match in
        // full: "Oath" does not find "Oath\nBoth strike harder.".
        if (!node->visible()) return false;
        if (node->shownText() == text) return true;
        for (const auto& child : node->children())
            if (shows(child, text)) return true;
        return false;
    }
    ActorPVPInfoRes reply;
};

TEST_F(Profile, ABondExplainsItselfWhileAFingerLiesOnIt) {
    put(ActorInfoLayer::create(reply));
    const engine::Vec2 bond{771, 604};
    EXPECT_TRUE(shows("Oath"));
    EXPECT_FALSE(shows("Riders"));
    press(bond);
    EXPECT_TRUE(shows("Oath\nBoth strike harder."));
    lift(bond);
    EXPECT_FALSE(shows("Oath\nBoth strike harder."));
}

TEST_F(Profile, TellsTheTitleAndWhatAssistantsAdd) {
    put(ActorInfoLayer::create(reply));
    EXPECT_FALSE(shows("Recruit") || shows("Captain")) << "number 0 is no title";

    addGeneral(3).set_type(1);
    reply.mutable_pvpinfo()->set_titleid(2);
    // The bonuses count tenths of a percent: 125 is shown as +12.5% and 50 as +5.0%.
    reply.mutable_pvpinfo()->set_atkbuffer(125);
    reply.mutable_pvpinfo()->set_hpbuffer(50);
    put(ActorInfoLayer::create(reply));
    EXPECT_TRUE(shows("Captain") && shows("+12.5%") && shows("+5.0%"));
}

TEST_F(Profile, OfNobodyIsNotShown) { EXPECT_FALSE(ActorInfoLayer::create(ActorPVPInfoRes())); }

}  // namespace
