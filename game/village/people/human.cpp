// A person's identity, place and strength, and the small changes of situation.
#include "game/village/people/human.h"

#include <algorithm>
#include <climits>

#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/people/errands.h"

namespace vadrin::village {
namespace {

constexpr int HOMELESS_POWER = 20;
constexpr int CARRY_MAX = 6;  // without the skill
constexpr float SLOPE_SLOWDOWN = 1.5f;

/// SAVEI_HUMAN_COUNT is always an id that nobody has.
int TakeNextId(AppData& game) {
    // The counter's present value is handed out, then the counter moves on past every id in use.
    // With ids 5 and 6 taken and the counter at 4, the new person gets 4 and the counter stops at
    // 7. It wraps to 0 before reaching INT_MAX, so ids are never negative.
    int& next = game.save_->ints[AppData::SAVEI_HUMAN_COUNT];
    const int id = next;
    const auto hasNext = [&next](const auto& other) { return other->id_ == next; };
    do { next = (next + 1) % INT_MAX; } while (std::ranges::any_of(game.allHumans_, hasNext));
    return id;
}

bool IsVillageShown() {
    // The hook may be unset, which counts as not shown.
    const auto& isShown = Screens::Get().isVillageShown;
    return isShown && isShown();
}

}  // namespace

Human::Human() : apdat_(Game()) {}

Human::Human(int type, int characterIndex) : Human() {
    characterIndex_ = characterIndex;
    type_ = type;
    id_ = TakeNextId(apdat_);
    // No house is set yet, so everybody starts with HOMELESS_POWER.
    power_ = GetPowerMax();
    if (type == TYPE_TRAVELER) {
        // One counter for each salable model. Deserialize sizes the list the same way, because its
        // length isn't in the record.
        purchases_.visitedChipCount_ = Ints(static_cast<int>(apdat_.salableChipModels_.size()));
    }
    RecordPosition();
}

void Human::Dispose() {
    // From here on Update returns at once, so nothing of this person moves or counts any more.
    state_ = STATE_REMOVED;
    visit_ = nullptr;
    script_.Dispose();
    cargo_ = {};
    purchases_ = {};
}

// Index -1 gives none, but GetGender, GetMoveSpeed and GetCarryMax use the result untested and
// need a real character.
Ptr<Character> Human::GetCharacter() const {
    return characterIndex_ == -1 ? nullptr : apdat_.characters_[characterIndex_];
}

Ptr<ResourceManager> Human::GetResource() const { return apdat_.resBody_; }
int Human::GetGender() const { return GetCharacter()->gender_; }

void Human::SetPosition(float x, float y, int dir) {
    x_ = x;
    y_ = y;
    dir_ = dir;
    // Restarted before recording, so that the places walked through earlier have no part in where
    // the person is drawn now.
    trail_.Restart();
    RecordPosition();
}

void Human::SetPosition(Place place, int dir) {
    SetPosition(static_cast<float>(place[0]), static_cast<float>(place[1]), dir);
}

void Human::RecordPosition() {
    const Place drawn = trail_.Record(x_, y_);
    drawX_ = drawn[0];
    drawY_ = drawn[1];
}

Place Human::GetPixel() const { return {TruncInt(x_), TruncInt(y_)}; }

Place Human::GetLocation() const { return Map::GetCellLocation(TruncInt(x_), TruncInt(y_)); }

Ptr<MapChip> Human::GetMapChip() const {
    if (!apdat_.map_) return nullptr;
    const auto [xi, yi] = GetLocation();
    return apdat_.map_->GetCell(xi, yi);
}

Ptr<Building> Human::GetBuilding() const {
    const Ptr<MapChip> cell = GetMapChip();
    return cell ? cell->GetBuilding() : nullptr;
}

// Worked out afresh at each call, so a change of house counts at once; power_ itself is fitted to
// the new limit by the next AddStamina.
int Human::GetPowerMax() const { return house_ ? house_->model_->data_[0] : HOMELESS_POWER; }

void Human::AddStamina(int hundredths) {
    // Whole points move to power_ and the remainder stays with its sign: -96 and -6 make -102,
    // which takes one point and leaves -2. The remainder is thus within -99 to 99, the range
    // CheckBody accepts.
    powerDecimal_ += hundredths;
    power_ = AppData::Clamp(power_ + powerDecimal_ / 100, 0, GetPowerMax());
    powerDecimal_ %= 100;
}

float Human::GetMoveSpeed() const {
    // The character's figure is a percentage: 100 gives 2.23 pixels a tick, or about 1.49 on a
    // slope.
    const float speed = static_cast<float>(GetCharacter()->GetMoveMagnifying()) * BASE_SPEED / 100;
    const Ptr<MapChip> cell = GetMapChip();
    return cell && cell->GetSlopeIndex() != -1 ? speed / SLOPE_SLOWDOWN : speed;
}

int Human::GetCarryMax() const {
    const Character& chara = *GetCharacter();
    if (chara.GetSkillType() != SkillData::TYPE_CARRY) return CARRY_MAX;
    return CARRY_MAX + chara.GetSkill()->data_[0];
}

void Human::ChangeState(int state) {
    // Asked before state_ changes, since only somebody who was out of sight and now comes into
    // view is held back by the door.
    const bool wasVisible = Visible();
    state_ = state;
    frame_ = 0;
    headDir_ = -1;
    factoryIdleCount_ = 0;
    if (!wasVisible && Visible() && IsVillageShown()) hideCount_ = DOOR_TICKS;

    switch (state) {
        case STATE_VISIT:
            purchases_.buyItem_ = -1;
            purchases_.buyNum_ = 0;
            dir_ = DIR_RIGHT;
            break;
        case STATE_HOME: cargo_.Clear(); break;
        case STATE_WORKSHOP:
            if (workshop_ && workshop_->CheckStockEnable()) {
                for (const auto& [item, count] : cargo_.GetLoads())
                    workshop_->AddStock(item, count);
            }
            // Emptied even if the workshop is missing or takes no stock; the goods are then lost.
            cargo_.Clear();
            dir_ = DIR_DOWN;
            break;
        default: break;
    }
}

void Human::ClearQueue() {
    if (apdat_.map_ && line_.IsSet()) {
        // Every visitor whose first command is waiting at the same building gets a new operand
        // that grows with the place in line: index 0 gets 1, index 3 gets 4. This has to come
        // before line_ is reset, because the comparison needs it.
        for (Ptr<Human> other : apdat_.humans_[TYPE_TRAVELER]) {
            const Ptr<Command> waiting = other->script_.GetFirstScript(SCR_QUEUE);
            if (other == this || !waiting || !AtSameBuilding(line_, other->line_)) continue;
            (*waiting)[2] = other->line_.queueIndex_ + 1;
        }
    }
    line_ = {};
}

// House, workplace and cargo are kept. With no commands and STATE_NORMAL, the next Control makes a
// new decision.
void Human::ReturnQueue() {
    ClearScript();
    ClearQueue();
    ChangeState(STATE_NORMAL);
    visit_ = nullptr;
}

void Human::SetWorkshop(Ptr<Building> workshop) {
    if (workshop_ && workshop_->human_ == this) workshop_->human_ = nullptr;
    workshop_ = workshop;
    // The tools belong to the hut that is being left, so they go even when no new workplace
    // follows.
    flag_ &= ~(FLAG_HATCHET | FLAG_PICKAXE);
    if (!workshop) return;
    if (workshop->human_ && workshop->human_ != this) workshop->human_->workshop_ = nullptr;
    workshop->human_ = this;
    workshop->param_[Building::WORKPARAM_EMPTY] = 0;
}

}  // namespace vadrin::village
