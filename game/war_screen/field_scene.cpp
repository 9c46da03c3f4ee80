/*
 * Turns the state of a battle into depth-sorted objects for one view. MakeZObjects walks through
 * fighters, shots, effects and fallen bodies, and a short-lived Scene makes the records, adding
 * the offset of the view to positions on the field. A greater depth lies further to the front, and
 * one step of z into the field takes off 100. The order of the walk matters: leaders report their
 * crests before the damage numbers look for a free place. The caller empties the lists beforehand
 * and draws them afterwards.
 */
#include "game/war_screen/field_scene.h"

#include <algorithm>
#include <array>
#include <span>

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/war/field.h"

namespace vadrin::battle {

namespace {

constexpr int FIELD_DEPTH = 5000;  // of somebody at the front edge

int FrameOf(const Flight& flight) {
    constexpr int RISING = 1, SINKING = 2, STUCK = 3, SPIN_FIRST = 4, SPIN_FRAMES = 8;
    switch (flight.Type()) {
        case FlightData::TYPE_STAR:
        case FlightData::TYPE_BALL:
            return Mod(flight.frame_, Game().resFlight_->seb[flight.model_->sebL_]->GetMaxFrame());
        case FlightData::TYPE_BOMB: return flight.IsFlying() ? 1 : 0;
        case FlightData::TYPE_ARROW:
            // A flying arrow tilts by its vertical speed and lies level between -2 and 2.
            if (flight.IsFlying()) return flight.vh_ >= 2 ? RISING : flight.vh_ <= -2 ? SINKING : 0;
            if (flight.mode_ == Flight::Mode::Lying) return STUCK;
            // An arrow neither flying nor lying spins through frames 4 to 11, upwards when it
            // points forward, downwards otherwise. Backwards, frame_ 4 gives picture 4 and frame_
            // 5 gives 11.
            return SPIN_FIRST + (flight.Forward() > 0
                                     ? flight.frame_ % SPIN_FRAMES
                                     : SPIN_FRAMES - 1 - (flight.frame_ + 3) % SPIN_FRAMES);
        default: return 0;
    }
}

/// Keeps numbers from lying on each other and on the crests of the leaders.
class NumberPlaces {
public:
    /// The crest of a leader. To be told before the numbers.
    void KeepClear(int x, int y) {
        // There is room for two crests; further ones are ignored.
        if (crests_ < std::ssize(crestPlaces_)) crestPlaces_.at(crests_++) = {x, y};
    }

    /// Moves a number beside or above the crests, and above another number. The latest have the first choice. False:
    /// there are too many.
    bool Take(int& x, int& y) {
        // Both tests read x and y by reference, so each search sees the place as already moved.
        // With crests at (100, 50) and (70, 50), a number at (95, 60) first goes left to 76, meets
        // the second crest there and rises to 26. The arguments are changed even when the answer
        // is false.
        constexpr int WIDTH = 18, HEIGHT = 10, HIGHEST = 5;
        const auto crests = std::span(crestPlaces_).first(crests_);
        auto covers = [&](const std::pair<int, int>& crest) {
            return std::abs(x - crest.first) < BESIDE && std::abs(y - crest.second) < BESIDE;
        };
        if (const auto crest = std::ranges::find_if(crests, covers); crest != crests.end())
            x = crest->first + (x < crest->first ? -BESIDE : BESIDE);
        if (const auto other = std::ranges::find_if(crests, covers); other != crests.end())
            y = other->second - BESIDE;

        const auto numbers = std::span(numberPlaces_).first(numbers_);
        auto overlaps = [&](const std::pair<int, int>& number) {
            return std::abs(x - number.first) < WIDTH && std::abs(y - number.second) < HEIGHT;
        };
        if (const auto number = std::ranges::find_if(numbers, overlaps); number != numbers.end())
            y = number->second - HEIGHT;
        // A number is raised above one other only. If it then still overlaps any, or is too near
        // the top edge, it is given up.
        if (y < HIGHEST || std::ranges::any_of(numbers, overlaps)) return false;
        // With the store full a number is still shown, but later ones no longer avoid it.
        if (numbers_ < std::ssize(numberPlaces_)) numberPlaces_.at(numbers_++) = {x, y};
        return true;
    }

private:
    static constexpr int BESIDE = 24;
    std::array<std::pair<int, int>, 2> crestPlaces_;
    std::array<std::pair<int, int>, 64> numberPlaces_;
    int crests_ = 0, numbers_ = 0;
};

/// One filling of the list.
struct Scene {
    ZSortLists& lists_;
    const Field& field_;
    const Viewport& view_;
    const int brightness_;
    NumberPlaces& numbers_;
    const AppData& game_ = Game();
    const bool fades_ = game_.save_->ints[AppData::SAVEI_QUALITY] != AppData::QUALITY_LOW;

    void InsertFighter(Fighter& fighter) const;
    void InsertFlight(const Flight& flight) const;
    void InsertShadow(const Flight& flight, int x) const;
    void InsertEffect(const Effect& effect) const;
    void InsertNumber(const Effect& effect, GameObject record, int font, int rise) const;
    void InsertTorch(const Effect& torch, GameObject record) const;
    void InsertOverFighter(const Effect& effect) const;

    void Insert(const GameObject& record) const {
        lists_.InsertGameObject(AppData::ZLIST_NORMAL, record);
    }
    // The set must be the one that the record's seb counts in, since the bounds are looked up
    // there by that index and frame.
    bool IsSeen(const GameObject& record, const ResourceManager& set) const {
        return view_.Meets(GetBRectSeb(*set.seb[record.seb], record.x, record.y, record.frame));
    }
    void InsertIfSeen(const GameObject& record, const ResourceManager& set) const {
        if (IsSeen(record, set)) Insert(record);
    }
};

void Scene::InsertFighter(Fighter& fighter) const {
    constexpr int HALF_WIDTH = 50;  // with a spear held out
    // Only his place along the field is tested, by a box without height that reaches 50 to either
    // side.
    if (!view_.Meets({view_.OffsetX() + TruncInt(fighter.x_) - HALF_WIDTH, 0, 2 * HALF_WIDTH, 0})) {
        // His numbers and sparks must still know where he is
        fighter.paintX_ = TruncInt(fighter.x_);
        fighter.paintY_ = -TruncInt(fighter.z_);
        return;
    }
    fighter.UpdatePaintInfo(view_.OffsetX(), view_.OffsetY());
    // Forward() turns the offset around, so the crest is kept clear at his back whichever way he
    // faces.
    if (fighter.back_ != -1) {
        constexpr int BEHIND_HIM = 10, CREST_HEIGHT = 48;
        numbers_.KeepClear(view_.OffsetX() + fighter.paintX_ - BEHIND_HIM * fighter.Forward(),
                           view_.OffsetY() + fighter.paintY_ - CREST_HEIGHT);
    }
    lists_.InsertFighter(AppData::ZLIST_NORMAL, fighter, FIELD_DEPTH, brightness_);
    // The bubble lies one step before the first part of his picture, so without any part there is
    // no depth to take.
    if (!fighter.ShowsFukidashi() || fighter.paintInfo_.IsEmpty()) return;
    Insert({.type = AppData::GOBJTYPE_FUKIDASHI,
            .depth = fighter.paintInfo_.FirstElement().depth + FIELD_DEPTH + 1,
            .seb = AppData::RESCOM_SEB_FUKIDASHI,
            .frame = fighter.fukidashiNo_,
            .x = view_.OffsetX() + fighter.paintX_,
            .y = view_.OffsetY() + fighter.paintY_ - Fighter::FUKIDASHI_HEIGHT,
            .layer = fighter.fukidashiTime_});
}

void Scene::InsertFlight(const Flight& flight) const {
    const FlightData& model = *flight.model_;
    // The ground line of the shot comes from z, its height above that from h. At z 0 the depth is
    // 5160, just before a fighter's 5000 in the same row.
    const GameObject record{.type = AppData::GOBJTYPE_FLIGHT,
                            .depth = TruncInt(1 - flight.z_) * 100 + FIELD_DEPTH + 60,
                            .seb = flight.Forward() > 0 ? model.sebR_ : model.sebL_,
                            .frame = FrameOf(flight),
                            .x = view_.OffsetX() + TruncInt(flight.x_),
                            .y = view_.OffsetY() + TruncInt(-flight.z_ - flight.h_),
                            .layer = model.image_,
                            .alpha = brightness_};
    // A shot out of view leaves no shadow either.
    if (!IsSeen(record, *game_.resFlight_)) return;
    Insert(record);
    InsertShadow(flight, record.x);
}

/// A stroke on the ground that fades as the shot rises.
void Scene::InsertShadow(const Flight& flight, int x) const {
    constexpr int ARROW_LENGTH = 15, LENGTH = 4, GONE_AT = 100;
    const bool arrow = flight.Type() == FlightData::TYPE_ARROW;
    // For an arrow x is the tip and the stroke trails behind it; for other shots the stroke is
    // centred on x.
    const int begin = x - (!arrow ? LENGTH / 2 : flight.Forward() > 0 ? ARROW_LENGTH : 0);
    // Only pictures are cut at the split
    const int left = std::max(begin, view_.left);
    const int right = std::min(begin + (arrow ? ARROW_LENGTH : LENGTH), view_.left + view_.width);
    if (right <= left) return;
    // A shape has no picture: seb holds its colour, and x and y each pack a start with a length.
    // The 60 taken off in the row sends it far behind, to a depth of -900 at z 0. The alpha falls
    // from 255 on the ground to 0 at a height of 100.
    Insert({.type = AppData::GOBJTYPE_SHAPE,
            .depth = TruncInt(1 - flight.z_ - 60) * 100 + FIELD_DEPTH,
            .seb = Graphics::GetColorOfRGB(72, 52, 52),
            .x = GameObject::Pack(left, right - left),
            .y = GameObject::Pack(view_.OffsetY() - 1 - TruncInt(flight.z_), 1),
            .alpha = GameObject::BLENDED + Graph::Easing(255, 0, GONE_AT, TruncInt(flight.h_), 0)});
}

void Scene::InsertEffect(const Effect& effect) const {
    using enum Effect::Kind;
    // A negative age means that the effect still waits for its start.
    if (effect.age < 0) return;
    GameObject record{.type = AppData::GOBJTYPE_BATTLE,
                      .depth = effect.depth + FIELD_DEPTH,
                      .seb = effect.seb,
                      .frame = effect.age,
                      .x = view_.OffsetX() + effect.x,
                      .y = view_.OffsetY() + effect.y};
    switch (effect.kind) {
        case DamagePoint:
            return InsertNumber(effect, record,
                                effect.enemy ? AppData::RESCOM_SEB_NUM3 : AppData::RESCOM_SEB_NUM4,
                                25);
        case HealPoint: return InsertNumber(effect, record, AppData::RESCOM_SEB_NUM19, 10);
        case Motion:
            record.type = AppData::GOBJTYPE_FIGHTER_EFF;
            record.frame = effect.MotionFrame();
            return InsertIfSeen(record, *game_.resBody_);
        // Dust darkens with the daylight and then goes on as the two below, which keep their own
        // brightness.
        case Dust: record.alpha = brightness_; [[fallthrough]];
        case Damage:
        case Explosion: return InsertIfSeen(record, *game_.resBattle_);
        case Torch: return InsertTorch(effect, record);
        // What is left belongs to a fighter and takes its place from him, not from the effect.
        default: return InsertOverFighter(effect);
    }
}

void Scene::InsertNumber(const Effect& effect, GameObject record, int font, int rise) const {
    constexpr int HEAD_HEIGHT = 30, RISES_FOR = 10, FADES_AT = 15, FADES_FOR = 5, FAN = 18;
    if (!view_.Meets({record.x - 30, record.y - 20, 60, 40})) return;
    record.type = AppData::GOBJTYPE_DAMAGE;
    record.depth += 2 * FIELD_DEPTH;  // to be read, whoever stands before him
    record.seb = font;
    record.frame = effect.value;
    // The lane comes from the place and the value, not from chance, so a number keeps it from
    // frame to frame: 100 and 25 give 125, remainder 2, lane 1, to the right.
    const int way = (effect.x + effect.value) % 3 - 1;  // they spread like a fan
    record.x += way * Graph::Easing(0, FAN, RISES_FOR, effect.age, 80);
    record.y -= Graph::Easing(HEAD_HEIGHT, HEAD_HEIGHT + rise, RISES_FOR, effect.age, 80);
    // Full until age 15 and gone at 20. In low quality it does not fade.
    if (fades_) record.alpha = Graph::Easing(255, 0, FADES_FOR, effect.age - FADES_AT, 0);
    // Asked last, when the fan and the rise are already in the position. A refused number is left
    // out of this frame only and tries again in the next.
    if (numbers_.Take(record.x, record.y)) Insert(record);
}

void Scene::InsertTorch(const Effect& torch, GameObject record) const {
    record.y -= torch.height / 100;
    // The box is far larger than the torch, because its light reaches well beyond it.
    if (!view_.Meets({record.x - 100, record.y - 100, 200, 200})) return;
    record.frame = torch.age % 4 + 1;
    record.alpha = brightness_;
    Insert(record);

    // The flame changes its picture every five counts of this shared counter. It sits where the
    // first sprite of the torch's present frame is placed, so it follows the torch as that moves.
    const int flicker = game_.save_->ints[AppData::SAVEI_TORCH_FIRE_FRAME];
    const Sprite tip = game_.resBattle_->seb[torch.seb]->GetSprite(record.frame, 0);
    GameObject flame{.type = AppData::GOBJTYPE_BATTLE,
                     .depth = record.depth + 1,
                     .seb = AppData::RESBATTLE_SEB_FIRE_L,
                     .frame = flicker / 5 % 2,
                     .x = record.x + tip.TransX,
                     .y = record.y + tip.TransY};
    Insert(flame);
    // The same record serves again as the light, at the same spot but before the whole field.
    // Neither flame nor light takes brightness_, so they stay bright while the torch itself
    // darkens.
    flame.type = AppData::GOBJTYPE_LIGHT;
    flame.depth = record.depth + FIELD_DEPTH;
    flame.layer = flicker;
    Insert(flame);
}

void Scene::InsertOverFighter(const Effect& effect) const {
    using enum Effect::Kind;
    constexpr int HEAD_HEIGHT = 30;
    const Ptr<Fighter> fighter = field_.troops_.GetFighter(effect.fighter);
    // Without its fighter the effect has nowhere to be and is skipped.
    if (!fighter) return;
    const int z = TruncInt(fighter->z_), age = effect.age;
    // Read from the fighter anew each time, so the effect goes along with him, his jump and his
    // mount. The cases below only add to this depth, which sets their order before him: healing,
    // power, icon, guard, name.
    GameObject record{
        .type = AppData::GOBJTYPE_BATTLE,
        .depth = FIELD_DEPTH - z * 100,
        .seb = effect.seb,
        .frame = age,
        .x = view_.OffsetX() + TruncInt(fighter->x_),
        .y = view_.OffsetY() - z - TruncInt(fighter->h_) - fighter->GetRideAltitude()};
    switch (effect.kind) {
        case Heal: record.depth += 140; break;
        case Guard: record.depth += 250; break;
        case PowerUp:
            record.depth += 150;
            record.y += fighter->GetRideAltitude();  // from the ground up
            break;
        case SkillIcon:
            record.type = AppData::GOBJTYPE_COM;
            record.seb = AppData::RESCOM_SEB_ICON;
            record.frame = effect.value;
            // The depth shrinks with age, so a newer icon lies over an older one.
            record.depth += 190 - age;
            record.x -= 7;
            record.y -= HEAD_HEIGHT + Graph::Easing(0, 20, 6, age, 80);
            break;
        default:
            record.seb = AppData::RESBATTLE_SEB_SKILL_NAME;
            record.frame = effect.value;
            record.depth += 350 - age;
            record.y -= HEAD_HEIGHT + age / 2;
            // The name is full up to age 7 and gone at 10, rising half a pixel a frame meanwhile.
            if (fades_ && age > 7)
                record.alpha = GameObject::BLENDED + Graph::Easing(255, 0, 3, age - 7, 0);
    }
    Insert(record);
}

}  // namespace

void MakeZObjects(ZSortLists& lists, const Field& field, const Viewport& view, int brightness) {
    // Made anew for each view, so the numbers of one half never push away those of the other.
    NumberPlaces numbers;
    const Scene scene{lists, field, view, brightness, numbers};
    for (const Ptr<Fighter> fighter : field.troops_.All()) scene.InsertFighter(*fighter);
    for (const Flight& flight : field.shots_.List()) scene.InsertFlight(flight);
    const Vector<Effect>& effects = field.effects_.List();
    // Backwards, so that the latest effects are first to choose a place for their numbers.
    for (int i = effects.Size() - 1; i >= 0; --i) scene.InsertEffect(effects.ElementAt(i));
    for (const Ptr<Fighter> body : field.pop_) scene.InsertFighter(*body);
}

}  // namespace vadrin::battle
