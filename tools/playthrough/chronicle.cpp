/*
 * Watches a running game and turns it into reports. Look is meant to be called again and again: it
 * notes what is met for the first time, collects faults such as people who are stuck, and adds up
 * figures about trade and work. PrintYear prints those sums and sets them back to zero, so each of
 * its lines covers the time since the one before. The news are kept for the whole game, and the
 * timeline, the longest lull and DateOf are read from them.
 */
#include "tools/playthrough/chronicle.h"

#include <iomanip>
#include <ostream>

#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/village/wares.h"
#include "tools/playthrough/general.h"

namespace vadrin::playthrough {

namespace {

constexpr int TICKS_A_WEEK = AppData::TIME_WEEK / AppData::FRAME_TIME;
constexpr int WEEKS_TO_THE_ENDING = AppData::ENDING_YEAR * 48;

int Saved(int slot) { return Game().save_->ints[slot]; }

}  // namespace

// Year, month and week are saved from 0 on and shown from 1: 0, 2 and 3 give "1/03/4".
std::string Today() {
    return std::to_string(Saved(AppData::SAVEI_YEAR) + 1) + "/" +
           AppData::Format(Saved(AppData::SAVEI_MONTH) + 1, 2, '0') + "/" +
           std::to_string(Saved(AppData::SAVEI_WEEK) + 1);
}

// The profit has the upkeep taken off already, so it is added again for each building that stands
// now. A profit of 50 with an upkeep of 10 for 3 buildings means takings of 80.
int TakingsLastMonth(const ChipModel& model) {
    return model.lastMonthProfit_ + model.upkeep_ * Game().map_->modelTable_[model.id_].Size();
}

int TakingsLastMonth() {
    int takings = 0;
    for (const ChipModel& model : Game().chipModels_)
        takings += model.Check(ChipModel::FLAG_SALE) ? TakingsLastMonth(model) : 0;
    return takings;
}

int WeeksPlayed() { return Saved(AppData::SAVEI_TIMECOUNT) / TICKS_A_WEEK; }

/// Everything that a player can come across: its kind, its row, and whether he has.
template <class Visit>
void Chronicle::ForEachThing(Visit visit) {
    const AppData& game = Game();
    for (const ChipModel& model : game.chipModels_) {
        if (model.Check(ChipModel::FLAG_BUILD_ENABLE))
            visit("building", model.id_, model.name_, model.state_ != ChipModel::STATE_UNFINDED);
    }
    // An item in stock or worn by somebody counts as met, even if its state still says otherwise.
    for (const ItemData& item : game.itemData_)
        visit("item", item.id_, item.name_,
              item.state_ != ItemData::STATE_UNFINDED || item.stock_ > 0 || CountWorn(item) > 0);
    for (const Character& chara : game.characters_) {
        if (chara.type_ == Character::TYPE_VILLAGER || chara.type_ == Character::TYPE_TRAVELER)
            visit("person", chara.id_, chara.name_, chara.state_ != Character::STATE_UNFINDED);
    }
    for (const TerritoryData& land : game.territoryData_)
        visit("land", land.id_, land.name_, land.CheckVisible());
    for (const LordData& lord : game.lordData_) {
        if (lord.type_ != LordData::TYPE_VILLAGE && lord.type_ != LordData::TYPE_IMPERIAL)
            visit("victory", lord.id_, lord.name_, lord.state_ == LordData::STATE_COMPLETE);
    }
    for (const ImperialData& request : game.imperialData_)
        visit("court", request.level_, "", Saved(AppData::SAVEI_IMPERIAL_LEVEL) > request.level_);
    for (const EventData& event : game.eventData_) {
        // Events without a script are left out, so they are listed neither as news nor as never
        // met.
        if (event.execsScript_.size() > 0)
            visit("event", event.id_, "", game.CheckAlreadyEvent(event.id_));
    }
}

void Chronicle::Look() {
    LookForNews();
    LookAtPeople();
    LookAtTrade();
    LookAtSave();
}

// Whoever loses the machine's power now is to lose no more than this week.
void Chronicle::LookAtSave() {
    // The first week is left out, and in later ones the check waits until the clock has reached
    // TIME_HOUR, which leaves the game time to save.
    if (WeeksPlayed() == 0 || Saved(AppData::SAVEI_TIME) < AppData::TIME_HOUR) return;
    // One number for the date, made like the one beside the save slot: year 1, month 2, week 3
    // give 1020003. Both have to be built in the same way, or each look would report a fault.
    const int today = Saved(AppData::SAVEI_YEAR) * 1000000 + Saved(AppData::SAVEI_MONTH) * 10000 +
                      Saved(AppData::SAVEI_WEEK);
    if (Game().sysSave_->ints[AppData::SYSSAVEI_AUTO1_DATE + AppData::currentSaveSlot_] != today)
        faults_.push_back(Today() + " the week has begun without an automatic save");
}

void Chronicle::LookForNews() {
    ForEachThing([&](const char* kind, int id, const std::string& name, bool met) {
        if (!met) return;
        // The kind belongs to the key because numbers repeat between kinds. The parentheses make a
        // string first; without them two character pointers would be added, which doesn't compile.
        const std::string key = kind + (" " + std::to_string(id));
        if (seen_.insert(key).second)
            news_.push_back(
                {WeeksPlayed(), Today(), name.empty() ? key : key + " " + Language::LT(name)});
    });
}

// Whoever works or rests gains or loses strength. Who does neither and doesn't move either is stuck, unless he is at
// home without a job or has no home.
void Chronicle::LookAtPeople() {
    const int now = Saved(AppData::SAVEI_TIMECOUNT);
    // Filled anew at each look. Whoever is at home or homeless this time is missing from it, so
    // his time of standing still starts over when he comes back.
    std::map<int, Pose> poses;
    for (const Ptr<Human> human : Game().allHumans_) {
        const bool homeless = human->type_ == Human::TYPE_VILLAGER &&
                              (!human->house_ || human->house_->IsConstructing());
        if (human->state_ == Human::STATE_HOME || homeless) continue;
        Pose pose{
            {human->drawX_, human->drawY_, human->state_, human->power_, human->powerDecimal_},
            now};
        // As long as place, state and strength are the same as at the last look, the time of the
        // first such look is kept; any change starts it at now.
        const auto before = poses_.find(human->id_);
        if (before != poses_.end() && before->second.figures == pose.figures)
            pose.since = before->second.since;
        if (now - pose.since > TICKS_A_WEEK) {
            const auto [xi, yi] = human->GetLocation();
            faults_.push_back(Today() + " " + Language::LT(human->GetCharacter()->name_) +
                              " is stuck at " + std::to_string(xi) + ", " + std::to_string(yi) +
                              " in state " + std::to_string(human->state_));
            // From here on now - since is far below zero, so the same standstill isn't reported
            // again. When he moves, since becomes now, and a later one is told anew.
            pose.since = INT32_MAX;  // told once
        }
        poses[human->id_] = pose;
    }
    poses_ = std::move(poses);
}

void Chronicle::LookAtTrade() {
    const Map& map = *Game().map_;
    for (const Ptr<Building> shop : map.modelTypeTable_[ChipModel::TYPE_SHOP]) {
        shopLooks_ += shop->CheckEnable();
        emptyShops_ += shop->CheckEnable() && shop->GetStockTotal() == 0;
    }
    for (const Ptr<Human> villager : Game().humans_[Human::TYPE_VILLAGER]) {
        // The first case that fits counts: a workplace, then being out of the house, then full
        // strength at home. Only those at home with strength to gain are resting.
        const bool rested = villager->power_ >= villager->GetPowerMax();
        ++days_[villager->workshop_ ? Language::LT(villager->workshop_->model_->name_)
                : villager->state_ != Human::STATE_HOME ? "on the way home"
                : rested                                ? "without work"
                                                        : "resting"];
    }
    // month_ takes the new month and `month` keeps the old one. Takings are added just once, when
    // the two differ, because last month's figures stay the same until then. The first look, with
    // -1, only sets the month. Looks have to come at least once a month, or a month is lost from
    // the sums.
    const int month = std::exchange(month_, Saved(AppData::SAVEI_MONTH));
    if (month == month_ || month == -1) return;
    ++months_;
    for (const ChipModel& model : Game().chipModels_) {
        if (!model.Check(ChipModel::FLAG_SALE)) continue;
        const int taken = TakingsLastMonth(model);
        takings_ += taken;
        trade_[Language::LT(model.name_)] += taken;
        if (model.type_ != ChipModel::TYPE_SHOP) doorTakings_ += taken;
    }
}

// ---- Printing

void Chronicle::PrintHead(std::ostream& out) {
    out << "income: a month; door: the share of it that fields and huts take; empty: how often a "
           "shop has nothing; saves: how often something on offer is too dear\n"
           "year    money  income  door empty saves villagers level buildings  army  houses court  "
           " won "
           "lost drawn\n";
}

void Chronicle::PrintYear(std::ostream& out, int savingPercent, bool withTrade) {
    const AppData& game = Game();
    int villagers = 0, level = 0, buildings = 0;
    for (const Character& chara : game.characters_) {
        if (chara.type_ != Character::TYPE_VILLAGER || !chara.CheckVillage()) continue;
        ++villagers;
        level = std::max(level, chara.level_);
    }
    for (const Buildings& kind : game.map_->modelTypeTable_) buildings += kind.Size();
    auto column = [&](int width, int64_t value, const char* unit = "") {
        out << std::setw(width) << value << unit;
    };
    column(4, WeeksPlayed() / 48);
    column(9, game.save_->lngs[AppData::SAVEL_MONEY]);
    // The lower limits of 1 here and below avoid a division by zero when no month has ended,
    // nothing was taken or no shop was seen.
    column(8, takings_ / std::max(months_, 1));
    column(5, doorTakings_ * 100 / std::max<int64_t>(takings_, 1), "%");
    column(5, emptyShops_ * 100 / std::max(shopLooks_, 1), "%");
    column(5, savingPercent, "%");
    column(10, villagers);
    column(6, level);
    column(10, buildings);
    column(6, CountSoldiers(*game.lordGeneral_));
    column(8, game.GetConquestTotal() - 1);
    column(6, Saved(AppData::SAVEI_IMPERIAL_LEVEL) - 1);
    // The columns are won, lost and drawn, which stand at 1, 2 and 0. Unlike the trade figures,
    // the battles aren't set back below.
    column(6, console_.battles_[1]);
    column(5, console_.battles_[2]);
    column(6, console_.battles_[0]);
    out << std::endl;
    if (withTrade) PrintTrade(out);
    // These sums have to be cleared together: PrintTrade divides trade_ by months_, and trade_
    // gets entries only after months_ has been raised.
    trade_.clear();
    days_.clear();
    takings_ = doorTakings_ = months_ = shopLooks_ = emptyShops_ = 0;
}

void Chronicle::PrintTrade(std::ostream& out) const {
    int looks = 0;
    for (const auto& [occupation, count] : days_) looks += count;
    out << "     villagers:";
    // Each look adds one day for each villager, so the shares are of all looks at all villagers:
    // 30 of 120 print as 25%.
    for (const auto& [occupation, count] : days_)
        out << "  " << occupation << " " << count * 100 / looks << "%";
    out << "\n     a month:";
    for (const auto& [place, taken] : trade_) {
        if (taken > 0) out << "  " << place << " " << taken / months_;
    }
    out << "\n";
}

void Chronicle::PrintTimeline(std::ostream& out) const {
    std::string date;
    for (const News& news : news_) {
        // News of one date share a line. This works because news_ grows in the order of time, so
        // equal dates lie side by side.
        out << (news.date == date ? ", " : "\n" + news.date + "  ") << news.what;
        date = news.date;
    }
    out << "\n";
}

void Chronicle::PrintLongestLull(std::ostream& out) {
    constexpr int THREE_MONTHS = 13;  // weeks; what comes with a month may take some days of it
    int longest = 0;
    std::string after;
    for (size_t i = 0; i < news_.size() && news_[i].week < WEEKS_TO_THE_ENDING; ++i) {
        // The last of the news is measured up to the present week. With news in weeks 10, 12 and
        // 30 and the game now in week 31, the lulls are 2, 18 and 1; 18 is more than 13 and
        // becomes a fault, dated by the news of week 12. News after the ending don't begin a lull.
        const int lull = (i + 1 < news_.size() ? news_[i + 1].week : WeeksPlayed()) - news_[i].week;
        if (lull > longest) longest = lull, after = news_[i].date;
    }
    out << "longest time without something new: " << longest << " weeks, after " << after << "\n";
    if (longest > THREE_MONTHS) faults_.push_back(after + " begins a long time without news");
}

std::string Chronicle::DateOf(const std::string& news) const {
    // The space after the key keeps "item 1" from finding "item 12".
    const auto found =
        std::ranges::find_if(news_, [&](const News& n) { return n.what.starts_with(news + " "); });
    return found == news_.end() ? "never" : found->date;
}

void Chronicle::PrintUnseen(std::ostream& out) const {
    out << "never met:";
    ForEachThing([&](const char* kind, int id, const std::string& name, bool met) {
        if (!met)
            out << " [" << kind << " " << id << (name.empty() ? "" : " " + Language::LT(name))
                << "]";
    });
    out << "\n";
}

}  // namespace vadrin::playthrough
