#include "Classes/UI/card/card_art.h"

#include <algorithm>

#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/paths.h"
#include "engine/io/files.h"

// Some groups hold the art as a sheet of one frame. Its name is the same in every sheet, so it is not kept.
engine::Sprite* artSprite(const std::string& path) {
    std::string name;
    const std::string sheet = getPathFromFile(path, name) + name + ".plist";
    if (engine::files().exists(path) || !engine::files().exists(sheet)) return engine::Sprite::create(path);
    if (!engine::frames().loadSheet(sheet)) return nullptr;
    const std::string frame = path.substr(path.rfind('/') + 1);
    engine::Sprite* art = engine::Sprite::createFromFrame(frame);
    engine::frames().drop(frame);
    return art;
}

std::vector<unsigned> cardPictures() {
    std::vector<unsigned> groups{effectsGroup, troopsGroup, cardsGroup};
    for (const auto& [id, card] : ModelMgr::instance()->getMapCardModel()) {
        const auto art = static_cast<unsigned>(card->getResIdToDownload());
        if (std::find(groups.begin(), groups.end(), art) != groups.end()) continue;
        groups.push_back(art);
        QXResMgr::instance()->getCardNamePath(static_cast<unsigned>(card->getModelId()));
    }
    return groups;
}
