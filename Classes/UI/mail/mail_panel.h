#pragma once
// The mailbox: letters of the system and of other players, and the goods that came with them.

#include <map>
#include <set>

#include "Classes/UI/effects/gains.h"
#include "engine/scene/layer.h"

namespace engine {
class Label;
}

class DeleteMailRes;
class GetMailRes;
class ListView;
class NewMailCount;
class Tabs;
class UpdateMailStateRes;

class QXMailPanle : public engine::Layer {
  public:
    static QXMailPanle* create() { return engine::make<QXMailPanle>(); }
    bool init() override;
    void onEnter() override;
    void onLeave() override;

    void showTab(int tab);
    void claimAll();
    void deleteAll();

  private:
    // One letter after the other; the next request goes out when the last one was answered.
    enum class Chain { none, claims, deletes };
    void begin(Chain chain);
    bool claimNext();
    bool deleteNext();
    int nextOf(const std::vector<int>& ids, bool (*isDue)(int id));

    void tellGained();

    void claim(int id);
    void remove(int id);
    void reload();
    void fill(engine::Node* row, int id);
    void addLetterButtons(engine::Node* row, int id);
    float rowHeight(int id);

    void announced(const NewMailCount&);
    void listed(const GetMailRes& answer);
    void changed(const UpdateMailStateRes& answer);
    void deleted(const DeleteMailRes& answer);

    Chain chain_ = Chain::none;
    std::set<int> asked_;  // in the chain
    int claim_ = 0;        // under way: what an answer says again has been told
    Gains gained_;         // in the chain; told at its end
    std::vector<int> shown_;
    std::map<int, float> textHeights_;
    Tabs* tabs_ = nullptr;
    ListView* list_ = nullptr;
    engine::Node *claimAll_ = nullptr, *deleteAll_ = nullptr, *nothing_ = nullptr;
    engine::Label* hint_ = nullptr;
};

Gains gainsOf(int mailId);
