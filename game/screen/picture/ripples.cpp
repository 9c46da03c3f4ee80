// A person, a building or a lord as the figure of a touch effect. They follow the camera for as long as they last.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/drawing/model_drawing.h"
#include "game/drawing/people_drawing.h"
#include "game/screen/camera.h"
#include "game/screen/picture/map_picture.h"
#include "game/screen/world/world_picture.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/surface/touch_effect.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"

namespace vadrin::picture {

namespace {

// Base of the figures below. For a step, Locate has to run before Draw: it asks GetPivot for a
// place on the map and keeps in shift_ the way from the map to the view, and Draw hands that same
// shift_ to DrawShifted, so that the picture fits the place returned.
class Ripple : public MapFigure {
public:
    using Pixel = std::array<int, 2>;

    /// Its size at first, and what each step adds.
    Ripple(std::function<Sight()> look, float size, float growth)
        : look_(std::move(look)), size_(size), growth_(growth) {}

    // An empty result means that the figure is gone; shift_ then keeps its last value. The size
    // grows evenly with the step: a person's ripple, made with 2 and 0.3, has size 5 at step 10.
    std::optional<Place> Locate(int step) final {
        const std::optional<Pixel> pivot = GetPivot();
        if (!pivot) return std::nullopt;
        const Sight::View view = look_().view;
        // The view was asked for anew just above, so a camera that has moved shifts the figure as
        // well. If the view begins at map pixel 300, a pivot at 340 comes to VIEW_X + 40.
        shift_ = {Camera::VIEW_X - view.area[0], Camera::VIEW_Y - view.area[1]};
        return Place{size_ + growth_ * static_cast<float>(step),
                     static_cast<float>((*pivot)[0] + shift_[0]),
                     static_cast<float>((*pivot)[1] + shift_[1]),
                     static_cast<float>(view.scale) / 100, Camera::VIEW_Y};
    }
    void Draw(Graphics& g) final { DrawShifted(g, shift_[0], shift_[1]); }

private:
    /// In pixels of the map; none: it is gone.
    virtual std::optional<Pixel> GetPivot() const = 0;
    virtual void DrawShifted(Graphics& g, int dx, int dy) const = 0;

    std::function<Sight()> look_;
    float size_, growth_;
    Pixel shift_{};  // from the map to the view
};

class PersonRipple final : public Ripple {
public:
    PersonRipple(std::function<Sight()> look, const Human& human)
        : Ripple(std::move(look), 2, 0.3f), human_(human) {}

private:
    // The person is held by reference and may leave the village while the effect runs. So his
    // address is looked up in allHumans_ before anything of him is read; keep that test first.
    std::optional<Pixel> GetPivot() const override {
        if (!Game().allHumans_.Contains(&human_) || !human_.Visible()) return {};
        const std::optional<Box> body = human_.figure_.GetBoundingRect();
        if (!body) return {};
        const auto [x, y] = human_.figure_.GetFoot();
        // Half the body's height above the foot: with the foot at y = 200 and a body 40 high, the
        // pivot is at 180.
        return Pixel{x, y - (*body)[3] / 2};
    }
    void DrawShifted(Graphics& g, int dx, int dy) const override {
        const GameObject& body = human_.figure_.GetPaintInfo().front();
        DrawHuman(g, body.x + dx, body.y + dy, body.seb, body.frame, human_);
    }

    const Human& human_;
};

class BuildingRipple final : public Ripple {
public:
    BuildingRipple(std::function<Sight()> look, const MapChip& cell, const ChipModel& model,
                   int frame)
        : Ripple(std::move(look), 1, 0.05f), cell_(cell), model_(model), frame_(frame) {}

private:
    // The middle of the building's ground, raised by the model's height. One cell gives (30, 15)
    // from the cell's corner; w = 2, h = 1 gives (15, 8), as -15 / 2 is cut to -7; two by two
    // gives (30, 0).
    std::optional<Pixel> GetPivot() const override {
        const int w = model_.GetWidthNum(frame_), h = model_.GetHeightNum(frame_);
        return Pixel{cell_.GetDrawX() + 30 + 15 * (h - w),
                     cell_.GetDrawY() + 15 + (2 - h - w) * 15 / 2 - model_.height_};
    }
    // The model is raised by the cell's height, the selection frame by the model's own, as the
    // pivot is.
    void DrawShifted(Graphics& g, int dx, int dy) const override {
        const int x = cell_.GetDrawX() + dx, y = cell_.GetDrawY() + dy;
        DrawChipModel(g, model_, x, y - cell_.GetHeight(), GetLook(model_, frame_, cell_), false);
        Game().resGame_->DrawSeb(g, x, y - model_.height_, AppData::RESGAME_SEB_FRM_SELECT, 0);
    }

    // Cell and model are references without a check like the person's, so both must outlive the
    // effect.
    const MapChip& cell_;
    const ChipModel& model_;
    int frame_;
};

// Chip and position are taken from the lord when the ripple is made. The effect doesn't need him
// afterwards, and doesn't follow him if his position changes.
class LordRipple final : public Ripple {
public:
    LordRipple(std::function<Sight()> look, const LordData& lord)
        : Ripple(std::move(look), 2, 0.3f),
          chip_(world::WorldPicture::ChipOf(lord)),
          at_(WorldMap::GetPosition(lord.position_[0], lord.position_[1])) {}

private:
    std::optional<Pixel> GetPivot() const override {
        return Pixel{at_[0] + AppData::WORLDMAP_STEP_X, at_[1] + AppData::WORLDMAP_STEP_Y};
    }
    void DrawShifted(Graphics& g, int dx, int dy) const override {
        Game().resWorld_->DrawSeb(g, at_[0] + dx, at_[1] + dy, AppData::RESWORLD_SEB_WORLDMAP_CHIP,
                                  chip_);
    }

    int chip_;
    Pixel at_;
};

// The effect is added at 0, 0, since the figure brings its own place through Locate. It gets the
// figure just after it was added, and shares its ownership.
void Start(int kind, std::shared_ptr<MapFigure> figure) {
    TouchEffectManager::GetInstance()
        ->AddEffect(GameView::GetInstance(), kind, 0, 0, nullptr)
        .figure_ = std::move(figure);
}

}  // namespace

void MapPicture::AddRipple(const Human& human) {
    Start(TouchEffect::PERSON, std::make_shared<PersonRipple>(look_, human));
}

void MapPicture::AddRipple(const MapChip& cell, const ChipModel& model, int frame) {
    Start(TouchEffect::BUILDING, std::make_shared<BuildingRipple>(look_, cell, model, frame));
}

void MapPicture::AddRipple(const LordData& lord) {
    Start(TouchEffect::LORD, std::make_shared<LordRipple>(look_, lord));
}

}  // namespace vadrin::picture
