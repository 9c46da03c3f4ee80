/*
 * Moves the village's time on and sets off what falls due. ProgressTime advances research and the
 * march, then TurnCalendar moves the date and reports in a Turn which periods have begun; the
 * remaining steps act on those flags and already see the new date. The order matters for the
 * books: the old month's profits are closed before the new month's upkeep is taken. Dates and
 * counters live in the saved game and are reached through Slot.
 */
#include "game/screen/clock.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/menus/my_form_base.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

namespace {

using A = AppData;

constexpr int WEEKS = 4, MONTHS = 12;
// A week passes as a single day, with its noon halfway through.
constexpr int QUARTER_DAY = A::TIME_WEEK / 4, NOON = A::TIME_WEEK / 2;
constexpr int LAST_MONTH = 2;  // of the game's last year: it began in month 3

constexpr int BROKE = 60, HELP = 400;  // below so much money, so much comes once
constexpr int SPY_WEEK = 2;
constexpr int IMPERIAL_PATIENCE = 12, INDEPENDENT_PATIENCE = 6;  // months until a reminder
constexpr int SOLD_OUT_PATIENCE = 13;                            // weeks

void ClearReport(Array<Array<int64_t>>& report) { A::ArrayInit(report, 0); }

}  // namespace

// Gives a reference into the saved game, so an assignment through it changes the save.
int& Clock::Slot(int slot) const { return game_.save_->ints[slot]; }

void Clock::ProgressTime(int add) {
    // Counts calls rather than units of time, and stops at the largest value instead of
    // overflowing.
    if (Slot(A::SAVEI_TIMECOUNT) < INT32_MAX) ++Slot(A::SAVEI_TIMECOUNT);
    Research(add);
    // A -1 in either field means that nobody marches. The time stops exactly at its maximum, which
    // GameForm::StartWarWhenArrived takes as the arrival.
    if (game_.warLord_ != -1 && game_.warMarchTimeMax_ != -1)
        game_.warMarchTime_ = std::min(game_.warMarchTime_ + add, game_.warMarchTimeMax_);

    const Turn turn = TurnCalendar(add);
    // Only ever raised here; the flag stays up until the form that saves takes it down.
    autoSave_ |= turn.week;
    RestartPolling(turn);
    if (turn.month) BookProfits();
    LoadSeason();
    // Looks at the money before BeginMonth takes the upkeep, so a player whom the upkeep makes
    // poor is helped at the next call.
    HelpWhenBroke();
    if (turn.year) ClearReport(game_.recordReports_[A::REPORTTERM_YEAR]);
    if (turn.month) BeginMonth();  // its upkeep is the new year's
    if (turn.week) BeginWeek();
    if (turn.week || turn.noon) game_.map_->LostwayCheck();
}

// Weeks and months count from 0, so this is the fourth week of the third month, when one more
// FRAME_TIME would complete it.
bool Clock::IsEndingDue() const {
    return Slot(A::SAVEI_ENDING) == 0 && Slot(A::SAVEI_YEAR) == A::ENDING_YEAR &&
           Slot(A::SAVEI_MONTH) == LAST_MONTH && Slot(A::SAVEI_WEEK) == WEEKS - 1 &&
           Slot(A::SAVEI_TIME) + A::FRAME_TIME >= A::TIME_WEEK;
}

// ---- Research

/// It ends only when no notice is up, so that its own are not lost among others.
void Clock::Research(int add) {
    if (Slot(A::SAVEI_RESEARCH_ITEM) == -1) return;
    ItemData& item = *game_.itemData_[Slot(A::SAVEI_RESEARCH_ITEM)];
    int& time = Slot(A::SAVEI_RESEARCH_TIME);
    time = std::min(time + add, item.labTimeMax_);
    if (time < item.labTimeMax_) return;
    if (!game_.notices_.popupMessages_.IsEmpty()) {
        // One unit short of the end, so the next step reaches it again and has another look at the
        // notices.
        time = item.labTimeMax_ - 1;
        return;
    }
    FinishResearch(item);
    // Cleared last: while FinishResearch runs its events and scripts, the slot still names this
    // item.
    Slot(A::SAVEI_RESEARCH_ITEM) = -1;
}

void Clock::FinishResearch(ItemData& item) {
    item.ChangeState(ItemData::STATE_COMPLETE);
    if (item.CheckEquip()) {
        // The window tells what the item's own notice would; the first piece is a gift.
        auto& notices = game_.notices_.popupMessages_;
        // Research comes here only with an empty list, so a last entry can only stem from
        // ChangeState above.
        if (!notices.IsEmpty()) notices.RemoveElementAt(notices.Size() - 1);
        AnnounceEquip(item);
        game_.ExecEvent(A::EVENT_ARRIVE_AND_GIFT);
        ++item.stock_;
        game_.AddPopupMessage(0,
                              MyFormBase::LT("『<co=0,0,200><0></co>』を貰いました", item.name_));
    }
    game_.ExecuteScript(item.execsScript_, item.name_);
    if (item.category_ == ItemData::CATEGORY_GOODS) AnnounceGoods(item);
}

// ---- The calendar

Clock::Turn Clock::TurnCalendar(int add) {
    int &time = Slot(A::SAVEI_TIME), &week = Slot(A::SAVEI_WEEK);
    int &month = Slot(A::SAVEI_MONTH), &year = Slot(A::SAVEI_YEAR);
    // The old values are copied first, because the references above change with the calendar. From
    // the last week of month 11 the carry goes all the way: week 4 becomes 0, month 12 becomes 0,
    // the year grows by one, and the three flags are set together.
    const int time0 = time, week0 = week, month0 = month, year0 = year;
    time += add;
    week += time / A::TIME_WEEK, time %= A::TIME_WEEK;
    month += week / WEEKS, week %= WEEKS;
    year += month / MONTHS, month %= MONTHS;
    // The flags compare only the start with the end of the step. They suit steps shorter than a
    // quarter day: one of exactly a week would leave quarterDay false.
    return {.quarterDay = time0 / QUARTER_DAY != time / QUARTER_DAY,
            .noon = time0 < NOON && time >= NOON,
            .week = week != week0,
            .month = month != month0,
            .year = year != year0};
}

/// Has the waiting conditions checked again after each new quarter day, week, month or quarter of a year. Each list
/// starts at a tick of its own, to spread the work.
void Clock::RestartPolling(const Turn& turn) {
    struct Period {
        int slot, timing, ticks;
        bool begins;
    };
    // Quarters begin in months 0, 3, 6 and 9.
    const bool quarter = turn.month && Slot(A::SAVEI_MONTH) % 3 == 0;
    for (const Period& period :
         {Period{A::SAVEI_SCRIPT_DAY_WAIT, A::TIMING_DAY, 40, turn.quarterDay},
          Period{A::SAVEI_SCRIPT_WEEK_WAIT, A::TIMING_WEEK, 80, turn.week},
          Period{A::SAVEI_SCRIPT_MONTH_WAIT, A::TIMING_MONTH, 120, turn.month},
          Period{A::SAVEI_SCRIPT_3MONTH_WAIT, A::TIMING_3MONTH, 160, quarter}}) {
        int& wait = Slot(period.slot);
        if (period.begins) wait = period.ticks;
        // The call that sets the wait also counts it down: 40 becomes 39 at once and reaches 0
        // after 39 more calls. At 0 the list's index goes back to its start, and the wait rests
        // until the period begins anew.
        if (wait > 0 && --wait == 0) game_.checkScriptIndex_[period.timing] = 0;
    }
}

void Clock::LoadSeason() {
    const int season = A::GetSeason(Slot(A::SAVEI_MONTH));
    Ref<ResourceManager>& pictures = game_.resChip_[A::CHIPTYPE_SEASON];
    // The season alone isn't enough: without pictures they are loaded whatever season is noted.
    if (pictures && game_.loadedChipResourceSeason_ == season) return;
    // The old pictures are disposed of before their only reference here is replaced.
    if (pictures) pictures->Dispose();
    pictures = MakeRef<ResourceManager>("img" + std::to_string(season) + ".inf");
    pictures->Load(RecordStore::OpenArchive(A::RSRES_SEASON_CHIP));
    game_.loadedChipResourceSeason_ = season;
    // What has been painted in advance still shows the old season and has to be painted again.
    game_.resetOffscreen_ = true;
}

void Clock::HelpWhenBroke() {
    if (game_.save_->lngs[A::SAVEL_MONEY] >= BROKE) return;
    // Money is checked at each step, but the event that has already run keeps the help from coming
    // twice.
    if (game_.CheckAlreadyEvent(A::EVENT_SECRET_MONEY1)) return;
    game_.ExecEvent(A::EVENT_SECRET_MONEY1, {}, {HELP});
    game_.AddPopupMessage(
        0, MyFormBase::LT("臨時収入 <co=000080><0></co>を入手しました", MyFormBase::YEN(HELP)));
}

// ---- A new month

void Clock::BookProfits() {
    const Map& map = *game_.map_;
    for (ChipModel& model : game_.chipModels_) {
        // A model's upkeep counts once for each of its pieces on the map: with an upkeep of 10,
        // three pieces and 50 earned, the month closes at 20. Only the books change here;
        // BeginMonth takes the money.
        const int upkeep = model.upkeep_ * map.modelTable_[model.id_].Size();
        model.lastMonthProfit_ = std::exchange(model.thisMonthProfit_, 0) - upkeep;
    }
    for (const Ptr<Building> building : map.buildings_) {
        const int upkeep = building->GetUpkeep();
        building->lastMonthProfit_ = std::exchange(building->thisMonthProfit_, 0) - upkeep;
        if (building->Check(ChipModel::FLAG_VOTES))  // last year's visits of the new month
            building->visitors_[Slot(A::SAVEI_MONTH)] = 0;
    }
}

void Clock::BeginMonth() {
    // Emptied before the upkeep is charged, so that the upkeep appears in the new month's report.
    ClearReport(game_.recordReports_[A::REPORTTERM_MONTH]);
    ++Slot(A::SAVEI_PROGRESS_MONTH);
    RemindOfLords();
    const int upkeep = game_.map_->GetUpkeep();
    if (upkeep <= 0) return;
    game_.SubMoney(upkeep, A::REPORT_MAINTENANCE);
    game_.AddPopupMessage(0, MyFormBase::LT("維持費が <0> ひかれました", MyFormBase::YEN(upkeep)));
}

/// The court and the robbers are pointed out once when the player has left them alone for long.
void Clock::RemindOfLords() {
    auto isCourt = [](const LordData& lord) { return lord.type_ == LordData::TYPE_IMPERIAL; };
    auto isBand = [](const LordData& lord) {
        return lord.type_ == LordData::TYPE_INDEPENDENT || lord.type_ == LordData::TYPE_ANIMAL;
    };
    auto remind = [this](auto isOfKind, int slot, int patience, int event) {
        // While the war is with a lord of this kind, the count stands still.
        if (game_.warLord_ != -1 && isOfKind(*game_.lordData_[game_.warLord_])) return;
        Ptr<const LordData> waiting;
        for (const LordData& lord : game_.lordData_) {
            // The search goes on after a match, so the last waiting lord in the list is the one
            // named.
            if (lord.state_ == LordData::STATE_FINDED && isOfKind(lord)) waiting = &lord;
        }
        // A month counts only when a lord of the kind is waiting. From 0, a patience of 12 lets
        // the event through in the 13th such month; ExecEventOnce keeps later months from
        // repeating it.
        if (!waiting || ++Slot(slot) <= patience) return;
        const bool named = event == A::EVENT_INDEPENDENT_RE;
        game_.ExecEventOnce(event, named ? A::ScriptArgs(waiting->name_) : std::nullopt);
    };
    remind(isCourt, A::SAVEI_ALONE_IMPERIAL, IMPERIAL_PATIENCE, A::EVENT_IMPERIAL_RE);
    remind(isBand, A::SAVEI_ALONE_INDEPENDENT, INDEPENDENT_PATIENCE, A::EVENT_INDEPENDENT_RE);
}

// ---- A new week

void Clock::BeginWeek() {
    // Weeks count from 0, so this is the third week of a month. If no character is a spy, the
    // event stays open and is tried again a month later.
    if (Slot(A::SAVEI_WEEK) == SPY_WEEK) IntroduceSpy();
    game_.map_->UpdateEntrance();
    CountIdleWeeks();
}

void Clock::IntroduceSpy() {
    if (game_.CheckAlreadyEvent(A::EVENT_SPYING)) return;
    for (const Character& chara : game_.characters_) {
        if (!chara.Check(Character::FLAG_SPY)) continue;
        // Set before the event runs, so that its script finds the spy as the one who talks.
        Slot(A::SAVEI_TALK_CHARA) = chara.id_;
        game_.ExecEvent(A::EVENT_SPYING, chara.name_);
        return;
    }
}

/// Of shops with nothing to sell, and of workplaces without anybody.
void Clock::CountIdleWeeks() {
    Map& map = *game_.map_;
    for (const Ptr<Building> shop : map.GetTypeMapChips(ChipModel::TYPE_SHOP)) {
        // Shops without an item for sale and shops with stock are passed over; their count is left
        // as it is, not set back.
        if (shop->saleItem_ == -1 || shop->GetStockTotal() != 0) continue;
        // From 0, the 13th empty week is the first to get past this line.
        if (++shop->param_[Building::SHOPPARAM_EMPTY] < SOLD_OUT_PATIENCE) continue;
        game_.ExecEventOnce(A::EVENT_LONGER_EMPTY_GOODS, shop->mapchip_->GetModelAndBuildingName());
    }
    for (const Ptr<Building> workplace : map.GetMapChips(ChipModel::FLAG_WORKSHOP)) {
        // Workplaces are only counted here; no event follows from it.
        if (!workplace->human_) ++workplace->param_[Building::WORKPARAM_EMPTY];
    }
}

}  // namespace vadrin::form
