/*
 * Turns cells, models and single sprites into records with a depth, and drops those whose box lies
 * outside the view. Begin has to open each painting, as it empties the list and sets the view that
 * the later tests use. A record then passes through AddIfSeen, which finds its animation with
 * SebOf and measures the frame. Models and layouts are first split into layers with depths of
 * their own, so that other things can be sorted between them.
 */
#include "game/screen/picture/scene_list.h"

#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::picture {

namespace {

/// None: the record names an animation that isn't there.
Ptr<const Seb> SebOf(const GameObject& object) {
    const AppData& game = Game();
    const auto in = [](const Ref<ResourceManager>& set, int number) -> Ptr<const Seb> {
        return number >= 0 && number < set->seb.Length() ? set->seb[number].Get() : nullptr;
    };
    // Types without a case of their own, such as the symbols of a stock pile, are looked up in
    // resGame_.
    switch (object.type) {
        case AppData::GOBJTYPE_COM: return in(game.resCom_, object.seb);
        case AppData::GOBJTYPE_GADGET: return in(game.resGadget_, object.seb);
        case AppData::GOBJTYPE_MAPCHIP:
        case AppData::GOBJTYPE_RESCHIP:
            // The number holds set and animation: 2015 is animation 15 of set 2. For -1 the
            // remainder is -1 too, which gives none.
            return in(game.resChip_[object.seb / 1000], object.seb % 1000);
        default: return in(game.resGame_, object.seb);
    }
}

}  // namespace

void SceneList::Begin(const Box& view) {
    lists_.ClearZSortObjects();
    view_ = view;
}

// What can't be measured goes into the list, which reports it.
void SceneList::AddIfSeen(const GameObject& object) {
    const Ptr<const Seb> seb = SebOf(object);
    const bool known = seb && object.frame >= 0 && object.frame < seb->GetMaxFrame();
    // The order matters: without a known frame the box isn't computed, so a missing animation
    // isn't dereferenced.
    if (!known || IsSeen(GetBRectSeb(*seb, object.x, object.y, object.frame))) Add(object);
}

void SceneList::AddSprite(int seb, int frame, int x, int y, int depth, int alpha) {
    AddIfSeen({AppData::GOBJTYPE_GAME, -1, depth, seb, frame, x, y, 0, -1, alpha});
}

void SceneList::InsertGameObjectMapChip(const MapChip& cell, int modelId, int frame, int depth) {
    // Shadows and floors lie on the ground: above that of the two rows before them, and below everybody's feet
    constexpr int ON_THE_GROUND = -99900, LIFT = 95000, FENCE_LIFT = 200;
    const AppData& game = Game();
    if (modelId == -1) return;
    if (modelId == AppData::CHIP_FENCE) {
        if (!game.IsTimeEffectEnable()) return;
        depth += FENCE_LIFT;
    }
    const ChipModel& model = *game.chipModels_[modelId];
    // One record serves for all parts; only depth and layer change between them. Its id joins
    // model and cell: model 12 on column 7, row 3 gives 120307.
    GameObject part{AppData::GOBJTYPE_MAPCHIP,
                    modelId * 10000 + cell.yi_ * 100 + cell.xi_,
                    depth,
                    model.seb_,
                    frame,
                    cell.GetDrawX(),
                    cell.GetDrawY()};
    part.alpha = GetAlpha(cell);
    // Without depth layers for this frame the record goes in undivided, at the plain depth and
    // without the test against the view.
    if (frame < 0 || frame >= std::ssize(model.depthLayers_)) return Add(part);
    for (const Ints& run : model.depthLayers_[frame]) {
        int offset = run[ChipModel::DLAY_DEPTH];
        // An offset of -99950 becomes -4950. Models with FLAG_LOWEST keep theirs and stay beneath
        // the others.
        if (offset <= ON_THE_GROUND && !model.Check(ChipModel::FLAG_LOWEST)) offset += LIFT;
        part.depth = depth + offset;
        part.layer = run[ChipModel::DLAY_LAYER];
        AddIfSeen(part);
    }
}

void SceneList::DrawLayout(const MapChip& cell, int seb, int frame, int alpha) {
    GameObject line{AppData::GOBJTYPE_RESCHIP,
                    cell.yi_ * 100 + cell.xi_,
                    cell.GetDepth(),
                    seb,
                    frame,
                    cell.GetDrawX(),
                    cell.GetDrawY(),
                    0,
                    0,
                    alpha};
    // A mark isn't drawn, but sets the depth of the layers after it. It still counts as a layer:
    // with a sprite, a mark and a sprite, layers 0 and 2 are added. The animation must exist, for
    // its sprites are read unchecked.
    for (const Sprite& sprite : SebOf(line)->GetSprites(frame)) {
        if (sprite.TexId == Seb::TEXID_HIDERECT) line.depth = cell.GetDepth(sprite.TransY);
        else AddIfSeen(line);
        ++line.layer;
    }
}

int SceneList::GetAlpha(const MapChip& cell) {
    if (!Game().IsTimeEffectEnable()) return GameObject::OPAQUE;
    const Ptr<TerritoryData> land = cell.GetTerritoryData();
    return land && land->state_ == TerritoryData::STATE_FINDED ? Map::HIDDEN_ALPHA : cell.alpha_;
}

}  // namespace vadrin::picture
