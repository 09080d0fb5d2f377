#pragma once
// The members of the player's guild. A tap on one shows what can be done: see him, befriend him, write to
// him, and what the player's office allows.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/UI/guild/guild_table.h"

class GuildMember : public engine::Layer {
  public:
    static GuildMember* create(GuildControlerPtr controler) {
        return engine::make<GuildMember>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);
    void onEnter() override;

    const GuildMembers& members() const { return members_; }
    ListView* list() const { return list_; }

  private:
    void ask();
    void membersArrived(const GangMemberListRes& part);
    void appointed(const ElevateRes& answer);
    void expelled(const KickMemberRes& answer);

    GuildControlerPtr controler_;
    GuildMembers members_;
    ListView* list_ = nullptr;
};

enum class MemberOrder { look = 1, befriend, write, appoint, expel, relieve };
struct MemberChoice {
    MemberOrder order;
    bool enabled;
};
// What a player of one position sees of a member of another.
std::vector<MemberChoice> memberChoices(const GuildTitle& titles, int mine, int theirs);

// The menu.
class GuildMemberOp : public QXBlockTouchLayer {
  public:
    static GuildMemberOp* create(const GuildControler& controler, const GangMember& member) {
        return engine::make<GuildMemberOp>(controler, member);
    }
    using QXBlockTouchLayer::init;
    bool init(const GuildControler& controler, const GangMember& member);
    void touchEnded(engine::Touch* touch) override;

  private:
    void perform(MemberOrder order);
    void askToExpel();

    int actor_ = 0;
    std::string name_;
    engine::Node* panel_ = nullptr;
};

// The table for a page of a guild; `members` must outlive it.
ListView* addMemberTable(engine::Node* page, const GuildMembers& members, const GuildTitle& titles);
void askForMembers(int guild);
