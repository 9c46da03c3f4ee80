#include "game/startup/title_landscape.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"
#include "game/war/fighter.h"

namespace vadrin::form {

namespace {

constexpr int WIDTH = 240;   // of the part in the middle, which every view shows
constexpr int SET_OUT = 40;  // frames

/// Where each of the walkers appears
constexpr struct { int x, z; } PLACES[] = {{60, -8}, {80, -4}, {30, 0}};

/// People come before animals.
Ints DrawWalkersByLot(const AppData& game) {
    Ints known = game.GetMetCharacters();
    for (int i = 0; i < known.Length(); ++i) {
        AppData::ArrayChange(known, i, AppData::Random(known.Length()));
    }
    Ints chosen(known.begin(), known.begin() + std::min(known.size(), std::size(PLACES)));
    std::ranges::stable_sort(chosen, {}, [&](int id) { return game.characters_[id]->type_; });
    return chosen;
}

void DrawPiece(Graphics& g, int x, int y, int frame) {
    Game().resStgObj_->DrawSeb(g, x, y, AppData::RESSTGOBJ_SEB_IMG, frame);
}

}  // namespace

/// A row of pieces: the farther away, the less it moves.
struct TitleLandscape::Layer {
    int frame, others;  // the first of every four, and what lies between
    int y, distance, step;
    int aside = 0;  // to the right
};

TitleLandscape::TitleLandscape() {
    for (int chara : DrawWalkersByLot(Game())) AddWalker(chara);
}

void TitleLandscape::AddWalker(int chara) {
    const int number = walkers_.Size();
    const auto walker = MakeRef<Fighter>(Fighter::TYPE_PLAYER, chara);
    walker->x_ = PLACES[number].x;
    walker->z_ = PLACES[number].z;
    walker->ChangeState(Fighter::STATE_HIDE);
    walker->AddCommandWait(10 + 3 * number);
    walker->AddCommandState(Fighter::STATE_NORMAL);
    walker->AddCommandAppear();
    walkers_.Add(walker);
}

void TitleLandscape::AddTitleObj(const TitleObject& object) {
    objects_.Add(object);
    std::ranges::stable_sort(objects_, {}, &TitleObject::y);
}

void TitleLandscape::Update() {
    constexpr int FAR_AWAY = (1 << 30) - 1;
    const bool setOut = frame_ < SET_OUT && ++frame_ == SET_OUT;
    for (const Ref<Fighter>& walker : walkers_) {
        if (setOut) {
            walker->speed_ = 2;
            walker->maxSpeed_ = 12;
            walker->flag_ |= Fighter::FLAG_DUMMY;
            walker->AddCommandMove(FAR_AWAY, TruncInt(walker->z_));
        }
        walker->Update();
        walker->Move();
        camX_ = std::max(camX_, TruncInt(walker->x_) - WIDTH / 2);
    }
}

void TitleLandscape::Draw(Graphics& g, int width, int height) {
    constexpr int CLOUDS = 30, SKY = 250, CLOUD_STEP = 90;
    const int middle = (width - WIDTH) / 2;
    const bool wide = height < 280;  // then the logo hangs before the sky's middle, not above it
    const Layer behind[] = {
        {0, 1, wide ? -62 : -96, 20, 240,
         middle / 2 + (wide ? 75 : 0)},                        // the great mountain, the open sky
        {4, 6, -100, 12, 240, -middle / 2 - (wide ? 34 : 0)},  // the castle, wooded hills
        {5, 5, -54, 8, 240},                                   // trees
        {59, 59, 6, 1, 960},                                   // the street, longer than a view
        {105, 105, -55, 1, 960},                               // what stands beside it
    };
    // Grass; its last row in case that of the view is not a whole one
    constexpr Layer IN_FRONT[] = {{50, 50, -10, 1, 40}, {51, 51, 0, 1, 40}, {51, 51, 10, 1, 40}};

    g.FillRect(0, 0, width + 1, height, Graphics::GetColorOfRGB(79, 194, 249));
    for (int y = height - SKY - CLOUD_STEP / 2; y > 0; y -= CLOUD_STEP) {
        for (int x = middle % WIDTH - WIDTH; x <= width; x += WIDTH) {
            DrawPiece(g, x + y % WIDTH, y, CLOUDS);
        }
    }
    for (const Layer& layer : behind) DrawLayer(g, layer, width, height);
    DrawWalkers(g, middle - camX_, height - 40);
    for (const Layer& layer : IN_FRONT) DrawLayer(g, layer, width, height);
}

void TitleLandscape::DrawLayer(Graphics& g, const Layer& layer, int width, int height) const {
    const int start = (width - WIDTH) / 2 + layer.aside - camX_ / layer.distance;
    int tile = start > 0 ? -(start + layer.step - 1) / layer.step : -start / layer.step;
    for (int x = start + tile * layer.step; x <= width; x += layer.step) {
        DrawPiece(g, x, height + layer.y, tile++ % 4 == 0 ? layer.frame : layer.others);
    }
}

void TitleLandscape::DrawWalkers(Graphics& g, int x, int y) {
    constexpr int LIST = AppData::ZLIST_NORMAL;
    constexpr int SOLES = 2;  // above the middle of where a figure stands
    lists_.ClearZSortObjects(LIST);
    for (const Ref<Fighter>& walker : walkers_) {
        // Who hops in brings his own shadow
        if (walker->state_ != Fighter::STATE_HIDE && walker->Doing() != Fighter::SCR_APPEAR) {
            Game().resGame_->DrawSeb(g, x + TruncInt(walker->x_), y - TruncInt(walker->z_) - SOLES,
                                     AppData::RESGAME_SEB_SHADOW, walker->GetCharacter()->shadow_);
        }
        walker->UpdatePaintInfo(x, y);
        lists_.InsertFighter(LIST, *walker);
    }
    lists_.Zsort(LIST, false);
    lists_.DrawZSortObjects(g, LIST);
}

}  // namespace vadrin::form
