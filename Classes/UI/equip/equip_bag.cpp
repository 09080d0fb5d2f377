#include "Classes/UI/equip/equip_bag.h"

#include <algorithm>
#include <tuple>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/equip_model.h"

namespace {

constexpr int columns = 7;
constexpr engine::Size page{600, 200};
constexpr engine::Vec2 pageAt{82, 62}, firstPlaceAt{45, 148}, step{85, -85}, dotsAt{300, 4};
constexpr engine::Vec2 arrowsAt[] = {{46, 168}, {720, 168}};
constexpr int beforeIcons = -129, dotGap = 34;

}  // namespace

EquipItem* createEquipIcon(EquipModel* piece, QXUIEventDelegate* owner) {
    EquipItem* icon = EquipItem::create([](QXTouchAbleSprite*) {});
    icon->setEquipModel(piece, 0);
    icon->showLevelAlone();
    icon->setUIDelegate(owner);
    return icon;
}

bool isBetter(const EquipModel* piece, const EquipModel* than) {
    const auto strength = [](const EquipModel* model) {
        return model ? std::make_tuple(model->getTotalDmg(), model->getTotalHP()) : std::make_tuple(0, 0);
    };
    return strength(piece) > strength(than);
}

bool EquipBag::init(QXUIEventDelegate* owner) {
    owner_ = owner;
    pager_ = QXPagedLayer::node(page.width, page.height);
    pager_->setPosition(pageAt);
    pager_->setClip(true);
    pager_->setHandlePriority(beforeIcons);  // a finger on an icon may turn the page as well
    pager_->setDelegate(this);
    addChild(pager_);
    for (int i = 0; i < pages; ++i) {
        engine::Node* sheet = engine::Node::create();
        for (int place = 0; place < onPage; ++place) {
            const engine::Vec2 cell{static_cast<float>(place % columns), static_cast<float>(place / columns)};
            addPicture(sheet, {"ui/public/kuang.png",
                               firstPlaceAt + engine::Vec2{cell.x * step.x, cell.y * step.y}, place});
        }
        pager_->addPage(sheet);
    }
    pager_->setPagePointCursor("ui/equip/circle_off.png", "ui/equip/circle_on.png", dotsAt, dotGap);
    for (int side = 0; side < 2; ++side) {
        arrows_[side] =
            addButton(this, {"ui/equip/fanye.png", arrowsAt[side]}, [this, side] { turn(side ? 1 : -1); });
        arrows_[side]->getBackgroundSprite()->setFlipX(side == 0);
    }
    showArrows();
    return true;
}

void EquipBag::turn(int by) {
    pager_->setPage(pager_->getCurPage() + by);
    showArrows();
}

void EquipBag::showArrows() {
    const int current = pager_->getCurPage();
    const bool open[] = {current > 0, current + 1 < pages};
    for (int side = 0; side < 2; ++side)
        arrows_[side]->setBackGroudImage(open[side] ? "ui/equip/fanye.png" : "ui/equip/bunengfanye.png");
}

template <class Matches>
int EquipBag::firstWhere(const Matches& matches) const {
    const auto found = std::find_if(icons_.begin(), icons_.end(), matches);
    return found == icons_.end() ? none : static_cast<int>(found - icons_.begin());
}

int EquipBag::placeOf(const engine::Node* icon) const {
    return firstWhere([icon](const EquipItem* other) { return other && other == icon; });
}

int EquipBag::placeOf(int pieceId) const {
    return firstWhere(
        [pieceId](const EquipItem* icon) { return icon && icon->getEquipModel()->getDBId() == pieceId; });
}

bool EquipBag::isEmpty() const {
    return firstWhere([](const EquipItem* icon) { return icon; }) == none;
}

int EquipBag::firstFree() const {
    return firstWhere([](const EquipItem* icon) { return !icon; });
}

engine::Node* EquipBag::frame(int place) const {
    return pager_->getPageLayer(place / onPage)->childByTag(place % onPage);
}

int EquipBag::under(const engine::Rect& world, bool free) const {
    int best = none;
    float nearest = 0;
    const int first = pager_->getCurPage() * onPage;
    for (int place = first; place < first + onPage; ++place) {
        const engine::Rect box = frame(place)->worldBox();
        const float distance = (box.centre() - world.centre()).length();
        if (!box.intersects(world) || free != !at(place) || (best != none && distance >= nearest)) continue;
        best = place;
        nearest = distance;
    }
    return best;
}

void EquipBag::put(EquipModel* piece, int place) {
    EquipItem* icon = createEquipIcon(piece, owner_);
    icon->setPosition(frame(place)->position());
    frame(place)->parent()->addChild(icon, 1);
    icons_[static_cast<size_t>(place)] = icon;
}

void EquipBag::remove(int place) {
    at(place)->removeFromParent();
    icons_[static_cast<size_t>(place)] = nullptr;
}
