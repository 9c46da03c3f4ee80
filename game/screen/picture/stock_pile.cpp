/*
 * Shows how much a building has in stock. InsertStockObject decides whether there is anything to
 * show and in which way: as a layer of a gadget's animation, if the model names one, or else as a
 * heap of single pieces for the few models that PileOf knows. Both ways take a stock of at least 1
 * for granted and hand their records to the scene, which leaves out what isn't seen.
 */
#include "game/screen/picture/stock_pile.h"

#include <optional>

#include "framework/media/resource_manager.h"
#include "game/screen/picture/scene_list.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::picture {

namespace {

/// Each layer of the gadget after the first is a share of the stock.
void AddWares(SceneList& scene, const Building& building, int x, int y, int stock) {
    const ChipModel& model = *building.model_;
    const MapChip& cell = *building.mapchip_;
    const Seb& seb = *Game().resGadget_->seb[model.stockShow_];
    const Sprite mark = seb.GetSprite(building.frame_, 0);
    // If the frame's first sprite is a mark, its height gives the depth, but at least 15: 8
    // becomes 15, and 40 stays.
    const int front = mark.TexId == Seb::TEXID_HIDERECT ? std::max(mark.TransY, 15) : 25;
    const int shares = seb.GetLayersNum() - 1;
    // With 4 shares and a capacity of 20, a stock of 1 gives layer 1, 10 gives 3, and 15 gives 4.
    // The limit is needed for a full store, which would give 5. Without a capacity there is
    // nothing to divide by, so the first share is shown.
    const int last =
        model.capacity_ == 0 ? 1 : std::min(shares * stock / model.capacity_ + 1, shares);
    scene.AddIfSeen({AppData::GOBJTYPE_GADGET, -1, cell.GetDepth(front) + 1, model.stockShow_,
                     building.frame_, x, y, 0, GameObject::Pack(last, 1),
                     SceneList::GetAlpha(cell)});
}

struct Pile {
    int seb;
    int step;            // half the pixels between two pieces
    int x = 30, y = 15;  // its foot, in the cell's box
    int depth = 0;
};

std::optional<Pile> PileOf(int model) {
    switch (model) {
        case AppData::CHIP_WOOD: return Pile{AppData::RESGAME_SEB_MATERIAL_LOG, 2, 18, 9, 1200};
        case AppData::CHIP_MINE00: return Pile{AppData::RESGAME_SEB_MATERIAL_ORE, 3, 30, 15, 500};
        case AppData::CHIP_MINE01: return Pile{AppData::RESGAME_SEB_MATERIAL_GOLD, 3, 30, 15, 500};
        case AppData::CHIP_LOGGING: return Pile{AppData::RESGAME_SEB_MATERIAL_LOG, 2};
        case AppData::CHIP_MINING: return Pile{AppData::RESGAME_SEB_MATERIAL_ORE, 2};
        default: return std::nullopt;
    }
}

/// Pieces in the lowest row. A mine stores nothing, but has room for what one strike yields.
int BaseOf(const ChipModel& model) {
    const int room = model.type_ == ChipModel::TYPE_MINE ? model.data_[1] : model.capacity_;
    // Rows shrink by one piece upwards, so a base of n holds n * (n + 1) / 2: 1, 3, 6, 10 or 15.
    // The thresholds follow from this; room for 5 needs a base of 3. Beyond 15 pieces the heap
    // grows no more.
    return 1 + (room > 1) + (room > 3) + (room > 6) + (room > 10);
}

/// A yard piles up its products one kind after the other. -1: that piece has no picture.
int GetPieceSeb(const Building& building, const Pile& pile, int piece) {
    if (building.model_->type_ != ChipModel::TYPE_PRODUCT) return pile.seb;
    // With 3 of the first product and 2 of the second, piece 2 falls below zero at once and is of
    // the first kind; piece 4 leaves 1, then -1, and is of the second. A product without stock
    // changes nothing and is passed over.
    for (int item : building.model_->productItems_) {
        piece -= building.stock_[item];
        if (piece < 0) return Game().itemData_[item]->GetSymbolSeb();
    }
    return -1;
}

/// Ore is seen only before the mine's mouth, on one side of its middle.
int GetBand(const Building& building) {
    if (building.model_->type_ != ChipModel::TYPE_MINE) return -1;
    const int middle = building.mapchip_->GetDrawX() + Map::STEP_X;
    return GameObject::Pack(building.frame_ == 0 ? middle - Map::SIZE_W : middle, Map::SIZE_W);
}

void AddPile(SceneList& scene, const Building& building, const Pile& pile, int x, int y,
             int stock) {
    constexpr int ROW_HEIGHT = 4, ROW_DEPTH = 800;
    const MapChip& cell = *building.mapchip_;
    const bool turns = building.model_->type_ == ChipModel::TYPE_PRODUCT;
    // Only yards turn with their building. An even direction gives frame 1, for which the row runs
    // the other way across.
    const int frame = turns ? (building.GetRotateDirect() + 1) % 2 : 0;
    const int side = frame == 1 ? -1 : 1;
    int piece = 0;
    for (int row = 0, count = BaseOf(*building.model_); count > 0; ++row, --count) {
        for (int k = 0; k < count && piece < stock; ++k, ++piece) {
            // Neighbours lie 2 * step apart across and step apart down. With a base of 3, step 2
            // and the foot at (30, 15), the lowest row is at (36, 12), (32, 14) and (28, 16); the
            // next, of two, at (34, 9) and (30, 11).
            const int dx = pile.x + pile.step * (count - 2 * k) * side;
            const int dy = pile.y - ROW_HEIGHT * row - pile.step * count / 2 + pile.step * k;
            const int seb = GetPieceSeb(building, pile, piece);
            if (seb == -1) continue;
            scene.AddIfSeen({AppData::GOBJTYPE_SYMBOL, -1,
                             cell.GetDepth(dy) + pile.depth + ROW_DEPTH * row, seb, frame, x + dx,
                             y + dy, 0, GetBand(building), SceneList::GetAlpha(cell)});
        }
    }
}

}  // namespace

void InsertStockObject(SceneList& scene, const Building& building, int x, int y, int stock) {
    const ChipModel& model = *building.model_;
    const bool field = model.id_ == AppData::CHIP_FARM00 || model.id_ == AppData::CHIP_FARM01;
    // Farms and factories show no stock here, whatever they hold.
    if (stock < 1 || field || model.type_ == ChipModel::TYPE_FACTORY) return;
    if (model.stockShow_ != -1) AddWares(scene, building, x, y, stock);
    else if (const auto pile = PileOf(model.id_)) AddPile(scene, building, *pile, x, y, stock);
}

}  // namespace vadrin::picture
