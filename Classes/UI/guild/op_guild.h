/*
 * Declares a container with two tabs and the three pages that it can show. OpGuild holds one page
 * at a time and gives each the shared controler when it is created. The pages with lists keep
 * their own data, so what they have gathered goes with them when another page takes their place.
 */
#pragma once
// Where officers run their guild: the notice and who may join, those who ask to, and who leads.

#include <optional>

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/UI/guild/guild_table.h"
#include "engine/scene/layer.h"

class PageControl;
class QXButton;
class QXMultiCursorTextFieldTTF;

// The delegate is a private base, so only the class itself can pass this layer to the tabs as
// their listener.
class OpGuild : public engine::Layer, private QXUIEventDelegate {
  public:
    static OpGuild* create(GuildControlerPtr controler) {
        return engine::make<OpGuild>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);

  private:
    void indxClick(int tab) override;
    void show(engine::Node* page);
    void showDemise();

    GuildControlerPtr controler_;
    PageControl* tabs_ = nullptr;
    // The page shown now; null only until init has opened the first tab.
    engine::Node* page_ = nullptr;
};

class GuildNotice : public engine::Layer {
  public:
    static GuildNotice* create(GuildControlerPtr controler) {
        return engine::make<GuildNotice>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);

  private:
    void addChoice(bool allow, const char* text, float x);
    void choose(bool allow);
    void showChoice();
    void sendNotice(bool saved);
    void changed(const GangSettingRes& answer);

    GuildControlerPtr controler_;
    QXMultiCursorTextFieldTTF* notice_ = nullptr;
    // The order lets a bool serve as index: false is 0, true is 1.
    QXButton* choices_[2] = {};  // ask first, and everybody
    bool allowJoin_ = false;
    bool saved_ = false;               // the last question was sent by the button that saves
    // Being optional, it can tell a notice that was sent empty from no notice waiting at all,
    // which a plain string could not.
    std::optional<std::string> sent_;  // the notice in it, until it is answered
};

class GuildApplyList : public engine::Layer {
  public:
    static GuildApplyList* create(GuildControlerPtr controler) {
        return engine::make<GuildApplyList>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);
    void onEnter() override;

    // Refers to the page's own vector, so it must not be kept longer than the page, nor across a
    // change of the list.
    const std::vector<Applicant>& applicants() const { return applicants_; }

  private:
    // Takes what ListView hands to its row callback: the node to fill and the index of the row.
    void fill(engine::Node* row, size_t index);
    void decide(int actor, bool accept);
    void showApplicants();
    void arrived(const ApplyListRes& list);
    void decided(const ApplyRes& answer);

    GuildControlerPtr controler_;
    std::vector<Applicant> applicants_;
    int pending_ = 0;
    ListView* list_ = nullptr;
    engine::Label* nobody_ = nullptr;
};

class GuildDemise : public engine::Layer {
  public:
    static GuildDemise* create(GuildControlerPtr controler) {
        return engine::make<GuildDemise>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);
    void onEnter() override;

  private:
    void fill(engine::Node* row, size_t index);
    void ask(const GangMember& heir);
    // A long list may bring several of these replies; members_ keeps its former rows until the
    // last part is taken.
    void arrived(const GangMemberListRes& part);

    GuildControlerPtr controler_;
    // With asTold, take skips the sorting, so the members stay in the order in which the servers
    // tell them.
    GuildMembers members_{GuildMembers::asTold};
    ListView* list_ = nullptr;
};
