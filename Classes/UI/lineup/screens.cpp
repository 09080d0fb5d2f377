#include "Classes/app/screens.h"

#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

// Every picture that a card in the list may need, asked for at once.
std::vector<unsigned> pictures() {
    std::vector<unsigned> groups{22003, 22004, 22005};
    for (const auto& [id, card] : ModelMgr::instance()->getMapCardModel()) {
        const auto art = static_cast<unsigned>(card->getResIdToDownload());
        if (std::find(groups.begin(), groups.end(), art) != groups.end()) continue;
        groups.push_back(art);
        QXResMgr::instance()->getCardNamePath(static_cast<unsigned>(card->getModelId()));
    }
    return groups;
}

void openLineUp(const engine::ScreenArguments&) {
    QXScene* scene = QXScene::create();
    engine::director().replaceScene(scene);
    whenLoaded(scene, pictures(), [scene] { scene->addChild(QXCardChooseLayer::create()); });
}

}  // namespace

void addLineUpScreens() { engine::addScreen(screens::lineUp, openLineUp); }
