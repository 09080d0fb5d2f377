#pragma once
// Tables of guilds and of people: captions above, rows in two shades, at least ten of them.

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/look.h"
#include "Classes/proto/Gang.pb.h"

struct GuildColumn {
    float middle, width;
};
using GuildColumns = std::vector<GuildColumn>;

// In the lower left corner of a page of that size. `captions` is the key of their texts, with commas between.
ListView* addGuildTable(engine::Node* page, engine::Size size, const char* captions,
                        const GuildColumns& columns, ListView::FillRow fill);
void fillGuildRow(engine::Node* row, size_t index, const GuildColumns& columns,
                  const std::vector<std::string>& texts, const TextLook& look = look::body);

// "--" for who has none yet.
std::string ladderPlace(int rank);

// Collects a list of members that may come in several parts.
class GuildMembers {
  public:
    // True: it was the last part, and all() is new.
    bool take(const GangMemberListRes& part);
    // Officers first, then by level, then whoever was here last.
    const std::vector<GangMember>& all() const { return all_; }
    void remove(int actorId);

  private:
    std::vector<GangMember> all_, coming_;
};
