// What each type of record looks like. Unless a function says otherwise, `seb` is an animation of the type's resource
// set, `frame` its frame and `layer` one of its layers. Whatever is missing throws, and the list goes on.
#include <cmath>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/drawing/people_drawing.h"
#include "game/state/app_data.h"
#include "game/toolkit/balloons.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/sprites.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::village {

namespace {

int High(int packed) { return packed >> 16; }
int Low(int packed) { return static_cast<int16_t>(packed); }

/// The layers `first` to `end`, without the latter.
void DrawLayers(Graphics& g, const ResourceManager& set, const Seb& seb, const GameObject& o,
                int first, int end) {
    if (o.frame < 0 || Seb::GetRemoveFlipFrame(o.frame) >= seb.GetMaxFrame()) {
        ThrowIndex(o.frame, seb.GetMaxFrame());
    }
    for (int layer = first; layer < end; ++layer) {
        seb.DrawFrame(g, o.x, o.y, set.img, o.frame, layer);
    }
}

void DrawSprite(Graphics& g, const ResourceManager& set, int number, const GameObject& o) {
    const Seb& seb = *set.seb[number];
    if (o.layer == -1) DrawLayers(g, set, seb, o, 0, seb.GetLayersNum());
    else DrawLayers(g, set, seb, o, o.layer, o.layer + 1);
}

const ResourceManager& ChipSet(const GameObject& o) { return *Game().resChip_[o.seb / 1000]; }

/// `seb`: a model's seb_. `layer`: the first and the end of a run.
void DrawMapChip(Graphics& g, const GameObject& o) {
    const ResourceManager& set = ChipSet(o);
    if (o.layer == -1) DrawSprite(g, set, o.seb % 1000, o);
    else DrawLayers(g, set, *set.seb[o.seb % 1000], o, High(o.layer), Low(o.layer));
}

/// `layer`: the last and the first of a run.
void DrawGadget(Graphics& g, const GameObject& o) {
    ResourceManager& set = *Game().resGadget_;
    if (o.layer == -1) return set.DrawSeb(g, o.x, o.y, o.seb, o.frame);
    for (int layer = Low(o.layer); layer <= High(o.layer); ++layer) {
        set.DrawSeb(g, o.x, o.y, o.seb, o.frame, layer);
    }
}

/// How much is seen of somebody in a gateway, 0 to 255: he comes out of nowhere in its middle.
int GetGateOpacity(const Human& human) {
    constexpr int FADE_DISTANCE = 12;
    if (!Game().IsTimeEffectEnable()) return 255;
    const Ptr<MapChip> cell = human.GetMapChip();
    if (!cell || cell->GetModelType() != ChipModel::TYPE_GATE) return 255;
    const auto [x, y] = cell->GetCenter();
    const float dx = (static_cast<float>(x) - human.x_) * 0.5f;
    const float dy = static_cast<float>(y) - human.y_;
    return std::min(TruncInt(std::sqrt(dx * dx + dy * dy) * 255) / FADE_DISTANCE, 255);
}

/// `id`: the place in the session's list of people.
void DrawPerson(Graphics& g, const GameObject& o) {
    const Human& human = *Game().allHumans_.ElementAt(o.id);
    if (human.hideCount_ > 0) return;
    std::optional<RenderModeScope> fading;
    if (const int opacity = GetGateOpacity(human); opacity < 255) {
        const int share = opacity * g.GetRenderModeSrcRatio() / 255;
        fading.emplace(g, Graphics::OP_ADD, share, 255 - share);
    }
    DrawHuman(g, o.x, o.y, o.seb, o.frame, human);
}

/// `frame`: percent.
void DrawProductBar(Graphics& g, const GameObject& o) {
    ResourceManager& set = *Game().resGame_;
    set.DrawSeb(g, o.x, o.y, AppData::RESGAME_SEB_DEVELOP_GAUGE, 0);
    toolkit::DrawSeb(g, o.x, o.y, *set.seb[AppData::RESGAME_SEB_DEVELOP_GAUGE], set.img, 1,
                     o.frame * 10, 1000);
}

/// `id`: the house's cell, as row * 100 + column.
void DrawHomeBar(Graphics& g, const GameObject& o) {
    constexpr int WIDTH = 20;
    const Human& resident = *Game().map_->GetCell(o.id % 100, o.id / 100 % 100)->building_->human_;
    toolkit::DrawLifeGauge(g, o.x - WIDTH / 2, o.y, WIDTH,
                           resident.power_ * 100 + resident.powerDecimal_,
                           resident.GetPowerMax() * 100);
    if (resident.power_ < resident.GetPowerMax()) return;
    Game().resCom_->DrawSebAnchor(g, o.x, o.y + 2, AppData::RESCOM_SEB_MAX,
                                  Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
}

/// The glitter on a river: its two pictures take turns.
void DrawWave(Graphics& g, const GameObject& o) {
    const ResourceManager& set = *Game().resGame_;
    const int turn = Game().save_->ints[AppData::SAVEI_WAVE] / 12 % 2;
    for (const Sprite& sp : set.seb[AppData::RESGAME_SEB_WAVE]->GetSprites(o.frame)) {
        if (sp.TexId < 0) continue;
        g.DrawImage(set.img[sp.TexId + turn], o.x + sp.TransX, o.y + sp.TransY, sp.U, sp.V, sp.W,
                    sp.H);
    }
}

/// The edges of a cell. `seb`: its slope, -1 flat. `frame`: a bit for each edge, clockwise from the top. `flag`: the
/// colour.
void DrawWireframe(Graphics& g, const GameObject& o) {
    constexpr std::array<std::array<int, 2>, 4> CORNERS{{{30, 0}, {60, 15}, {30, 30}, {0, 15}}};
    const auto corner = [&](int i) {
        const int lift =
            o.seb == -1 ? 0 : Map::SLOPE_ALTITUDE.at(o.seb).at(i) * Map::ALTITUDE_HEIGHT;
        return std::array{o.x + CORNERS.at(i)[0], o.y + CORNERS.at(i)[1] - lift};
    };
    for (int edge = 0; edge < 4; ++edge) {
        if ((o.frame >> edge & 1) == 0) continue;
        const auto from = corner(edge), to = corner((edge + 1) % 4);
        g.DrawLine(from[0], from[1], to[0], to[1], 1, o.flag);
    }
}

/// `layer`: the image.
void DrawFlight(Graphics& g, const GameObject& o) {
    const ResourceManager& set = *Game().resFlight_;
    for (const Sprite& sp : set.seb[o.seb]->GetSprites(o.frame)) {
        toolkit::DrawSebImage(g, o.x, o.y, sp, set.img[o.layer]);
    }
}

/// A piece of a pile. `layer`: left edge and width of the band to which it is cut, or -1. Layers of an off-screen have
/// no clip, so the picture itself is cut.
void DrawSymbol(Graphics& g, const GameObject& o) {
    std::optional<PopScope<&Graphics::PopImageClip>> band;
    if (o.layer != -1) {
        g.PushImageClip(High(o.layer), Graphics::NO_CLIP, Low(o.layer), Graphics::NO_CLIP);
        band.emplace(g);
    }
    const ResourceManager& set = *Game().resGame_;
    DrawLayers(g, set, *set.seb[o.seb], o, 0, set.seb[o.seb]->GetLayersNum());
}

/// `seb`: the colour. `x` and `y` hold width and height, too. `frame`: 0 a box, above 0 a rising slope, below 0 a
/// falling one.
void DrawShape(Graphics& g, const GameObject& o) {
    const int left = High(o.x), top = High(o.y), right = left + Low(o.x), bottom = top + Low(o.y);
    g.SetColor(o.seb);
    if (o.frame == 0) g.FillRectPoint(left, top, right, bottom);
    else if (o.frame > 0) g.FillTriangle(left, bottom, right, top, right, bottom);
    else g.FillTriangle(left, top, right, bottom, left, bottom);
}

/// The plate behind a marked lord. `flag`: the zoom in percent, which doesn't widen its margin.
void DrawWordMark(Graphics& g, const GameObject& o) {
    const float zoom = static_cast<float>(o.flag > 0 ? o.flag : 100) / 100;
    const float roof = 5 / zoom, margin = 2 / zoom;
    const RenderModeScope blend(g, Graphics::OP_ADD, 220, 35);
    g.FillRoundRect(o.x - margin, o.y - roof - margin, 20 + 2 * margin, 10 + roof + 2 * margin, 2,
                    AppData::COLOR_SELECT_BG);
}

}  // namespace

void ZSortLists::Draw(Graphics& g, const GameObject& o) {
    AppData& game = Game();
    const auto whole = [&](ResourceManager& set) { set.DrawSeb(g, o.x, o.y, o.seb, o.frame); };
    switch (o.type) {
        case AppData::GOBJTYPE_GAME: return DrawSprite(g, *game.resGame_, o.seb, o);
        case AppData::GOBJTYPE_COM: return DrawSprite(g, *game.resCom_, o.seb, o);
        case AppData::GOBJTYPE_BATTLE: return DrawSprite(g, *game.resBattle_, o.seb, o);
        case AppData::GOBJTYPE_RESCHIP: return DrawSprite(g, ChipSet(o), o.seb % 1000, o);
        case AppData::GOBJTYPE_WEAPON:
            return DrawSprite(g, *game.resEquipAction_[AppData::RESEQUIP_ARMS], o.seb, o);
        case AppData::GOBJTYPE_FIGHTER_EFF: return whole(*game.resBody_);
        case AppData::GOBJTYPE_STGOBJ: return whole(*game.resStgObj_);
        case AppData::GOBJTYPE_WORLDMAP: return whole(*game.resWorld_);
        case AppData::GOBJTYPE_MAPCHIP: return DrawMapChip(g, o);
        case AppData::GOBJTYPE_GADGET: return DrawGadget(g, o);
        case AppData::GOBJTYPE_HUMAN: return DrawPerson(g, o);
        case AppData::GOBJTYPE_PRODUCT_BAR: return DrawProductBar(g, o);
        case AppData::GOBJTYPE_HOME_BAR: return DrawHomeBar(g, o);
        case AppData::GOBJTYPE_WAVE: return DrawWave(g, o);
        case AppData::GOBJTYPE_WIREFRAME: return DrawWireframe(g, o);
        case AppData::GOBJTYPE_FLIGHT: return DrawFlight(g, o);
        case AppData::GOBJTYPE_SYMBOL: return DrawSymbol(g, o);
        case AppData::GOBJTYPE_SHAPE: return DrawShape(g, o);
        case AppData::GOBJTYPE_WORDMARK: return DrawWordMark(g, o);
        case AppData::GOBJTYPE_FUKIDASHI:  // the frame is the balloon, the layer its age
            return toolkit::DrawFukidashi(g, o.x, o.y, o.frame, o.layer);
        case AppData::GOBJTYPE_DAMAGE:
        case AppData::GOBJTYPE_HEAL:  // the frame is the number
            return toolkit::DrawNumImage(g, o.seb, o.frame, o.x, o.y, 0, Graphics::ANCHOR_CENTER);
        // The layer is the kind of light, the portrait, the character
        case AppData::GOBJTYPE_LIGHT:
            return toolkit::DrawLight(g, o.x, o.y, o.seb, o.frame, o.layer);
        case AppData::GOBJTYPE_RESIDENT:
            return toolkit::DrawResident(g, o.x, o.y, o.seb, o.frame, o.layer);
        case AppData::GOBJTYPE_CHARACTER:
            return toolkit::DrawHuman(g, o.x, o.y, o.seb, o.frame, o.layer);
        case AppData::GOBJTYPE_FIGHTER: return DrawHuman(g, o.x, o.y, o.seb, o.frame, *o.fighter);
        default: return;
    }
}

}  // namespace vadrin::village
