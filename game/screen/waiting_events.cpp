/*
 * Checks each tick whether a story's moment has come, and starts it. Table rows are polled in two
 * ways: the list for every frame from its start each time, the others from a remembered place with
 * a pause after each find. The remaining stories look at the state of people, items, chests and
 * lords and launch their events directly. Counters and positions live in the game object or its
 * save, so the functions here keep nothing between calls.
 */
#include "game/screen/waiting_events.h"

#include "game/menus/my_form_base.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

namespace {

using A = AppData;

constexpr int POLL_PAUSE = 40;     // ticks after something was found, up to twice as many
constexpr int HIRING_HINT = 200;   // ticks for which somebody has waited to be hired
constexpr int CHEST_BALLOON = 40;  // ticks
constexpr int NEXT_BAND_WAIT = 2000;

// Gives the first match in table order, or null. The pointer leads into the table itself, so it is
// good only as long as the row stays there.
template <class Row, class Test>
Ptr<Row> FindRow(const Table<Row>& table, Test test) {
    for (Row& row : table) {
        if (test(row)) return &row;
    }
    return nullptr;
}

// The term is checked only for rows not found yet. Two of the callers drop the answer and need
// just the check itself.
bool IsFound(BaseData& row) { return row.CheckNotFind() && row.CheckTerm(); }

void PollEveryTick(AppData& game) {
    game.checkScriptIndex_[A::TIMING_FRAME] = 0;
    for (const Ptr<BaseData> row : game.checkScriptData_[A::TIMING_FRAME]) {
        // Once a notice is under way, the remaining rows wait for a later tick, which begins again
        // at the first row.
        if (!game.notices_.IsIdle()) return;
        IsFound(*row);
    }
}

/// Each list is gone through once; the clock sends it back to its start.
void PollInTurn(AppData& game) {
    if (game.checkScriptWait_ > 0) {
        --game.checkScriptWait_;
        return;
    }
    for (int timing = A::TIMING_DAY; timing < game.checkScriptData_.Length(); ++timing) {
        const auto& rows = game.checkScriptData_[timing];
        // `next` is a reference, so the place in the list outlasts the tick. After a find it stays
        // on the same row, which is looked at once more when the pause is over. A tick without a
        // find runs through to the end of all these lists.
        for (int& next = game.checkScriptIndex_[timing]; next < rows.Size(); ++next) {
            if (!IsFound(*rows.ElementAt(next))) continue;
            game.checkScriptWait_ = POLL_PAUSE + A::Random(POLL_PAUSE);
            return;
        }
    }
}

void HintAtHiring(AppData& game) {
    if (game.CheckAlreadyEvent(A::EVENT_LEAD_EMPLOY)) return;
    auto waits = [](const Character& chara) {
        return chara.type_ == Character::TYPE_VILLAGER && chara.state_ == Character::STATE_FINDED;
    };
    if (!FindRow(game.characters_, waits)) return;
    // The count is kept in the save and isn't set back here when nobody waits, so the 200 ticks
    // needn't follow one another.
    if (++game.save_->ints[A::SAVEI_LEAD_EMPLOY_COUNT] >= HIRING_HINT)
        game.ExecEvent(A::EVENT_LEAD_EMPLOY);
}

void ExplainSpecialEquipment(AppData& game) {
    if (game.CheckAlreadyEvent(A::EVENT_GET_SPECIAL_EQUIP)) return;
    const Ptr<ItemData> owned = FindRow(game.itemData_, [](const ItemData& item) {
        return item.category_ == ItemData::CATEGORY_SPECIAL && item.stock_ > 0;
    });
    if (owned) game.ExecEvent(A::EVENT_GET_SPECIAL_EQUIP, owned->name_);
}

// Works in two phases. While no wait is running, the bands about are counted, and with one or none
// left the wait is set to 2000. The 2000th tick after that sends the first event in the list;
// bands that turn up in between don't stop it.
void SendNextBand(AppData& game) {
    if (game.lordEvents_.IsEmpty()) return;
    if (game.lordEventWait_ > 0) {
        if (--game.lordEventWait_ > 0) return;
        const int event = game.lordEvents_.FirstElement();
        // Removed before it runs, so that the event can't be met again at the head of the list.
        game.lordEvents_.RemoveElementAt(0);
        game.ExecEvent(event);
        return;
    }
    int about = 0;
    for (const LordData& lord : game.lordData_)
        about += lord.state_ == LordData::STATE_FINDED && lord.Check(LordData::FLAG_MOB);
    if (about <= 1) game.lordEventWait_ = NEXT_BAND_WAIT;
}

void CelebrateUnion(AppData& game) {
    if (!game.lordTokugawa_ || game.CheckAlreadyEvent(A::EVENT_COUNTRY_UNION)) return;
    // The general is left out of the count, as he needn't be beaten for the union.
    const bool rivalLeft = FindRow(game.lordData_, [&game](const LordData& lord) {
        return lord.type_ == LordData::TYPE_DAIMYO && &lord != game.lordGeneral_ &&
               lord.state_ != LordData::STATE_COMPLETE;
    });
    if (rivalLeft) return;
    Ints& save = game.save_->ints;
    // The date as one number of weeks, 4 to a month and 48 to a year: year 3, month 5, week 2
    // gives 144 + 20 + 2 = 166.
    save[A::SAVEI_COUNTRY_UNION] =
        save[A::SAVEI_YEAR] * 48 + save[A::SAVEI_MONTH] * 4 + save[A::SAVEI_WEEK];
    game.ExecEvent(A::EVENT_COUNTRY_UNION, MyFormBase::YEN(A::COUNTRY_UNION_BONUS),
                   {A::COUNTRY_UNION_BONUS});
}

}  // namespace

// Unlike PollConditions, it heeds neither open notices nor the pause, and leaves the remembered
// places alone.
void PollAllConditions(AppData& game) {
    for (int timing = A::TIMING_FRAME; timing < game.checkScriptData_.Length(); ++timing) {
        for (const Ptr<BaseData> row : game.checkScriptData_[timing]) IsFound(*row);
    }
}

void PollConditions(AppData& game) {
    PollEveryTick(game);
    PollInTurn(game);
}

void TellFirstTimes(AppData& game) {
    if (game.Check(A::FLAG_BANISH_GENERAL)) game.ExecEventOnce(A::EVENT_COME_GENERAL);
    HintAtHiring(game);
    ExplainSpecialEquipment(game);
}

void PointAtChest(AppData& game) {
    int& wait = game.save_->ints[A::SAVEI_FINDED_CASKET_FUKIDASHI];
    // Below 1 no hint is pending. Only the tick that takes the count from 1 to 0 gets past this
    // line, so the hint is given once.
    if (wait < 1 || --wait > 0) return;
    const Buildings& chests = game.map_->modelTypeTable_[ChipModel::TYPE_CASKET];
    if (chests.IsEmpty()) {
        game.eventNum_[A::EVENT_LEAD_CASKET] = 0;  // he has found it by himself
        return;
    }
    chests.FirstElement()->SetFukidashi(A::FUKIDASHI_HAKKEN, CHEST_BALLOON);
    game.ExecEvent(A::EVENT_LEAD_CASKET);
}

void TellOfLords(AppData& game) {
    SendNextBand(game);
    CelebrateUnion(game);
}

}  // namespace vadrin::form
