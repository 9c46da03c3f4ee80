/*
 * Puts a figure together from the toolkit's body and the things it carries, where the order of
 * drawing decides what covers what. A carrier with a load is drawn in two parts with CarriedGoods
 * between them, split at the layer that FindLayer finds. A fighter's banner and back piece come
 * first, placed by the armour's sprite, and the body goes over them. InsertFighter draws nothing
 * itself but hands the fighter's parts to a depth list.
 */
#include "game/drawing/people_drawing.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"
#include "game/toolkit/figures.h"
#include "game/village/people/human.h"
#include "game/village/z_sort_lists.h"
#include "game/war/fighter.h"

namespace vadrin::village {

namespace {

constexpr int GOODS_PLACE = -10, ARMOR_PLACE = 100;  // picture numbers that mark layers of a body

/// The first layer of the frame with that picture number; the count of layers when there is none.
int FindLayer(const Seb& seb, int frame, int texId) {
    int layer = 0;
    while (layer < seb.GetLayersNum() && seb.GetSprite(frame, layer).TexId != texId) ++layer;
    return layer;
}

/// Where the armour lies. Animals have none: what they carry is where a man has it, standing or fallen.
Sprite FindArmor(const Seb& seb, int frame) {
    constexpr int ANIMAL_LIES = 8, FALLEN_ROW = 64;
    const int layer = FindLayer(seb, frame, ARMOR_PLACE);
    if (layer < seb.GetLayersNum()) return seb.GetSprite(frame, layer);
    // In DrawOnBack a V of 64 leads to frame 64 / 32 * 7 = 14 of the places, a V of 0 to frame 0.
    return {.V = frame == ANIMAL_LIES ? FALLEN_ROW : 0, .TransX = -16, .TransY = -30};
}

/// Something that sticks in the back of the armour. `places` has a frame for each cell of the armour's sheet.
void DrawOnBack(Graphics& g, int x, int y, const Sprite& armor, const Seb& places,
                Ptr<Image> image) {
    constexpr int CELL = 32, CELLS_ACROSS = 7, SHEET = 128;
    const Sprite place = places.GetSprite(armor.U / CELL + armor.V / CELL * CELLS_ACROSS, 0);
    // Mirrored armour takes the picture from the other half of the sheet: 32 becomes 96, and 96
    // becomes 32.
    const int u = armor.ReverseU == 1 ? (place.U + SHEET / 2) % SHEET : place.U;
    // The place is given relative to the whole armour sheet, so the cell's own U and V are taken
    // off.
    g.DrawImage(image, x + armor.TransX + place.TransX - armor.U,
                y + armor.TransY + place.TransY - armor.V, u, place.V, place.W, place.H);
}

}  // namespace

CarriedGoods::CarriedGoods(int x, int y, int sebId, const Cargo& cargo) : frame_((sebId - 12) % 2) {
    const Ints& behind = AppData::DIRECT4[(sebId - 11) % 4];
    const Ints& across = AppData::DIRECT4[(sebId - 12) % 4];
    for (const auto& [item, count] : cargo.GetLoads()) {
        for (int i = 0; i < count && count_ < units_.size(); ++i, ++count_) {
            // count_ runs on across items, so a pair may hold two kinds. Unit 5 is on side 1 of
            // row 2, 8 pixels above the lowest row.
            const int side = count_ % 2 == 0 ? -1 : 1, row = static_cast<int>(count_ / 2);
            units_.at(count_) = {x + behind[0] * 10 + 2 * side * across[0],
                                 y - 6 + behind[1] * 5 + side * across[1] - row * 4,
                                 Game().itemData_[item]->GetSymbolSeb()};
            // The unit higher on the screen has to be drawn first, so that the nearer one covers
            // it; with across[1] below 0 that is the second of the pair.
            if (side == 1 && across[1] < 0) std::swap(units_.at(count_ - 1), units_.at(count_));
        }
    }
}

void CarriedGoods::Draw(Graphics& g) const {
    for (const Unit& unit : GetUnits())
        Game().resGame_->DrawSeb(g, unit.x, unit.y, unit.seb, frame_);
}

void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, const Human& human) {
    const int chara = human.characterIndex_;
    const Ptr<const Command> look = human.script_.GetFirstScript(Human::SCR_HEAD);
    // The mask wraps the turn: direction 3 turned by 2 is 1.
    const int headDir = look ? (human.dir_ + (*look)[1]) & 3 : human.headDir_;
    const int set = AppData::BODY_PARAMS[sebId][AppData::BODYPARAM_SET];
    if (set != AppData::BODYSET_CARRY || human.cargo_.IsEmpty()) {
        return toolkit::DrawHuman(g, x, y, sebId, frame, chara, {.headDir = headDir});
    }
    const Seb& seb = *Game().resBody_->seb[sebId];
    const int last = seb.GetLayersNum() - 1;
    // Without a marked layer FindLayer gives the layer count, which is cut to the last layer: the
    // whole body is drawn first and the goods on top.
    const int goods = std::min(FindLayer(seb, frame, GOODS_PLACE), last);
    toolkit::DrawHuman(g, x, y, sebId, frame, chara, {.headDir = headDir, .lastLayer = goods});
    CarriedGoods(x, y, sebId, human.cargo_).Draw(g);
    if (goods == last) return;
    toolkit::DrawHuman(g, x, y, sebId, frame, chara, {.headDir = headDir, .firstLayer = goods + 1});
}

void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, const Fighter& fighter) {
    const AppData& game = Game();
    const Seb& seb = *game.resBody_->seb[sebId];
    const Sprite armor = FindArmor(seb, frame);
    if (fighter.flagNo_ != -1) {
        DrawOnBack(g, x, y, armor, *game.resFlag_->seb[AppData::RESFLAG_SEB_FLAG],
                   game.resFlag_->img[fighter.flagNo_]);
    }
    if (fighter.back_ != -1) {
        const ResourceManager& set = *game.resBattle_;
        const int image = set.seb[AppData::RESBATTLE_SEB_BACK2]->GetSprite(fighter.back_, 0).TexId;
        DrawOnBack(g, x, y, armor, *set.seb[AppData::RESBATTLE_SEB_BACK], set.img[image]);
    }
    toolkit::DrawHuman(g, x, y, sebId, frame, fighter.chara_,
                       {.headDir = fighter.GetHeadDirection(), .mount = fighter.pet_});
}

// Each part becomes a record of its own. The offset shifts their depths by the same amount, so
// their order among themselves is kept.
void ZSortLists::InsertFighter(int zlist, const Fighter& fighter, int depthOffset, int alpha) {
    for (const Fighter::PaintInfo& part : fighter.paintInfo_) {
        InsertGameObject(zlist, {part.type, fighter.id_, part.depth + depthOffset, part.seb,
                                 part.frame, part.x, part.y, 0, part.layer, alpha, part.unit});
    }
}

}  // namespace vadrin::village
