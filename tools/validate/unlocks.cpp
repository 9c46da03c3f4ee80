/*
 * Plays the game's tables without a player, to learn what can be reached at all. Play seeds the
 * start and then, year by year, repeats conditions, events, lands and fights until a round brings
 * nothing new. Whatever is found goes into a set once and has its scripts executed by Run, which
 * calls the same finding methods again, so one discovery can set off a long chain. CheckUnlocks
 * plays one such game and reports the rows, corps and flags that it never reached.
 */
#include "tools/validate/unlocks.h"

#include <algorithm>

#include "tools/validate/checks.h"

namespace vadrin::validate {

namespace {

// The order is the meaning: these are compared with the numbers in the column "type" of lords.txt,
// from VILLAGE as 0 to FINAL as 5.
enum LordType { VILLAGE, DAIMYO, ANIMALS, COURT, BAND, FINAL };
constexpr int COURT_LEVELS_A_YEAR = 4;
// Bits of `flags`, which scripts set through command 7 of Run. They are only added, never taken
// away.
enum GameFlag {
    SHOP = 1,
    NEWS = 2,
    ARMY = 16,
    GENERAL = 32,
    LABORATORY = 64,
    DEED_LANDS = 128,
    MOVING = 256
};
constexpr int LAST_YEAR = 16, FINAL_YEAR = 12;

}  // namespace

Unlocks::Unlocks(const Data& data)
    : data_(data),
      people_(data["charas.txt"]),
      models_(data["chips.txt"]),
      items_(data["items.txt"]),
      lords_(data["lords.txt"]),
      lands_(data["territories.txt"]),
      events_(data["events.txt"]),
      village_(Village::Read(data)),
      world_(World::Read(data)) {}

void Unlocks::Play() {
    year_ = 1;
    for (const auto& row : people_.Rows())
        if (people_.Int(row, "flag") & 3) FindPerson(row.id);
    for (const auto& row : models_.Rows())
        if (models_.Int(row, "flag") & 1) FindModel(row.id);
    for (const auto& row : items_.Rows())
        if (items_.Int(row, "flag") & 1) FindItem(row.id);
    // Assigning loses nothing, although scripts have already run: Run puts nothing into `lands` or
    // `lords`, it only notes lands in openLands_.
    lands = LandsOfTheStart(lands_);
    // Lord 0 is there from the start, so `lords.size() > 1` later means that another one has
    // joined, and Reached is never 0.
    lords = {0};
    for (; year_ <= LAST_YEAR; ++year_) {
        // A late step can fulfil what an earlier one asked for: a person found in Fight may be the
        // condition of an event in ApplyConditions. So the four steps repeat until a whole round
        // leaves Reached unchanged, and only then does the year end.
        for (size_t before = 0; before != Reached();) {
            before = Reached();
            ApplyConditions();
            RunNaturalEvents();
            OpenLands();
            Fight();
        }
    }
}

// During the rounds these sets only grow, so an equal sum means that nothing was added. Flags,
// deeds, techniques and bands aren't counted; a change in them alone brings no further round in
// the same year.
size_t Unlocks::Reached() const {
    return people.size() + models.size() + items.size() + lords.size() + lands.size() +
           corps.size() + events.size() + knownLords_.size();
}

int Unlocks::Conquests() const {
    return static_cast<int>(std::count_if(lords.begin(), lords.end(), [&](int id) {
        return lords_.Int(*lords_.Find(id), "type") == DAIMYO;
    }));
}

void Unlocks::ApplyConditions() {
    // A timing of 0 keeps a row out of this path, and only scripts or other finds can bring it.
    // Otherwise all conditions must hold, so a row without conditions is ready at once.
    auto ready = [&](const Table& table, const Table::Row& row) {
        if (table.Int(row, "timing") == 0) return false;
        for (const Ints& condition : table.List2(row, "termsScript"))
            if (!Holds(condition)) return false;
        return true;
    };
    // People come first, then events, then items, so a person found here can already count for an
    // event in the same pass.
    for (const auto& row : people_.Rows())
        if (!people.contains(row.id) && ready(people_, row)) FindPerson(row.id);
    for (const auto& row : events_.Rows())
        if (!events.contains(row.id) && ready(events_, row)) Event(row.id);
    for (const auto& row : items_.Rows())
        if (!items.contains(row.id) && ready(items_, row)) FindItem(row.id);
}

// What the game itself starts once something has happened for the first time.
void Unlocks::RunNaturalEvents() {
    // The second value tells whether the occasion has come. All are worked out before the first
    // event starts, so if event 109 sets SHOP, 114 and 115 follow only in the next round.
    const std::pair<int, bool> starts[] = {{101, year_ == LAST_YEAR},
                                           {109, true},
                                           {114, (flags & SHOP) != 0},
                                           {115, (flags & SHOP) != 0},
                                           {130, true},
                                           {131, true},
                                           {132, true},
                                           {139, (flags & GENERAL) != 0},
                                           {140, (flags & ARMY) != 0},
                                           {126, lords.size() > 1},
                                           {168, (flags & DEED_LANDS) != 0},
                                           {145, true},
                                           {150, true}};
    for (auto [id, happens] : starts)
        if (happens && !events.contains(id)) Event(id);
}

void Unlocks::OpenLands() {
    constexpr int PUBLIC = 4;  // the highway leads everywhere, but nobody finds land from there
    std::set<int> owned;
    for (int id : lands)
        if (!(lands_.Int(*lands_.Find(id), "flag") & PUBLIC)) owned.insert(id);
    // The neighbours are worked out once, from the lands owned now. Land behind a newly opened one
    // has to wait for the next round.
    for (int id : Neighbours(village_, data_, owned)) {
        const Table::Row* land = lands_.Find(id);
        if (!land || lands.contains(id)) continue;
        // Land of a lord costs no deed, but needs the bit 8 or a script that released it. Land
        // without a lord needs DEED_LANDS and uses up one deed.
        if (lands_.Int(*land, "lord") != 0) {
            if ((lands_.Int(*land, "flag") & 8) || openLands_.contains(id)) OpenLand(id);
        } else if ((flags & DEED_LANDS) && deeds_ > 0) {
            // Paid before opening, so a deed won from the new land's scripts is added to the right
            // number.
            --deeds_;
            OpenLand(id);
        }
    }
}

// One rival a year from the second year on, the nearest to the start first; bands as they come.
void Unlocks::Fight() {
    if (!(flags & ARMY)) return;
    std::set<int> conquered;
    for (int id : lords)
        if (lords_.Int(*lords_.Find(id), "type") == DAIMYO) conquered.insert(id);
    for (int id : world_.Reach(lords_, conquered)) knownLords_.insert(id);
    // Walks over a copy, because Beat can run scripts that make further lords known. Those wait
    // for the next round.
    for (int id : std::set<int>(knownLords_)) {
        const Table::Row& lord = *lords_.Find(id);
        int type = lords_.Int(lord, "type");
        // Stands before the test for beaten lords, because the court goes on giving rewards every
        // year after it has joined `lords`.
        if (type == COURT) {
            // Climbs to four levels for each year after the second: the target is 4 in year 3 and
            // 8 in year 4. Each level is passed once, with the item and script of its rows.
            for (; courtLevel_ < (year_ - 2) * COURT_LEVELS_A_YEAR; ++courtLevel_)
                for (const auto& row : data_["imperial.txt"].Rows())
                    if (data_["imperial.txt"].Int(row, "level") == courtLevel_ + 1) {
                        if (int item = data_["imperial.txt"].Int(row, "bonusItem"); item >= 0)
                            FindItem(item);
                        Run(data_["imperial.txt"].List2(row, "winScript"));
                    }
        }
        if (lords.contains(id)) continue;
        // A DAIMYO falls here only while fewer than `year_` are conquered. With two held in year 3
        // a third falls and a fourth waits for year 4; a year in which none was in reach is made
        // up for later.
        if (type == DAIMYO && std::ssize(conquered) >= year_) continue;
        if (type == FINAL && year_ < FINAL_YEAR) continue;
        // Kept up to date by hand, since the limit above is tested again for the next lord in the
        // same loop.
        if (type == DAIMYO) conquered.insert(id);
        Beat(id);
    }
    // Looks at the whole table and not only at known lords, so event 176 waits for a DAIMYO that
    // hasn't come into reach yet.
    bool all = true;
    for (const auto& lord : lords_.Rows())
        all = all && (lords_.Int(lord, "type") != DAIMYO || lords.contains(lord.id));
    if (all && !events.contains(176)) Event(176);
}

void Unlocks::Beat(int id) {
    const Table::Row& lord = *lords_.Find(id);
    int type = lords_.Int(lord, "type");
    // Entered before prizes and scripts, so that conditions and later rounds already see this lord
    // as beaten.
    lords.insert(id);
    if (type == BAND || type == ANIMALS) ++bands_;
    if (type == DAIMYO || type == BAND || type == FINAL)
        for (const Ints& prize : lords_.List2(lord, "winItems"))
            if (!prize.empty() && prize[0] >= 0) FindItem(prize[0]);
    if (type == DAIMYO || type == BAND) {
        for (int person : lords_.List(lord, "lordlessChara")) FindPerson(person);
        if (int guest = lords_.Int(lord, "customer"); guest >= 0) FindPerson(guest);
    }
    for (const char* script : {"execsScript", "winScript"}) Run(lords_.List2(lord, script));
    if (type == FINAL) Event(177), Event(178);  // the second in later villages
}

// Expects a land with a row in territories.txt. It is entered first, then its lord, the models
// standing on it and at last its own script.
void Unlocks::OpenLand(int id) {
    const Table::Row& land = *lands_.Find(id);
    lands.insert(id);
    // A lord who comes with his land doesn't pass through Beat: he gives no prizes and no
    // winScript, and bands_ stays as it is.
    if (int lord = lands_.Int(land, "lord"); lord != 0) {
        lords.insert(lord);
        Run(lords_.List2(*lords_.Find(lord), "execsScript"));
    }
    if (!events.contains(110)) Event(110);
    for (const Village::Cell& cell : village_.cells) {
        if (cell.land != id) continue;
        for (const Village::Layer& layer : cell.layers) {
            const Table::Row* model = models_.Find(layer.model);
            if (!model) continue;
            int type = models_.Int(*model, "type");
            constexpr int OFFERED_BUILDING = 2048 | 4096;  // new land teaches no roads or bridges
            // Both bits must be set, not just one: a model with 2048 but without 4096 isn't
            // learned from the land.
            if ((models_.Int(*model, "flag") & OFFERED_BUILDING) == OFFERED_BUILDING)
                FindModel(layer.model);
            if (type == 8 && !events.contains(148)) Event(148);
            if (type == 9 && !events.contains(149)) Event(149);
            // Only models of type 10 hold something to collect, an item, a script or both.
            if (type != 10) continue;
            if (int item = models_.Int(*model, "execItem"); item >= 0) FindItem(item);
            Run(models_.List2(*model, "execScript"));
        }
    }
    Run(lands_.List2(land, "execsScript"));
}

void Unlocks::FindPerson(int id) {
    // The insertion is also the guard against endless recursion: two people whose scripts find
    // each other stop here at the second visit.
    if (!people.insert(id).second) return;
    const Table::Row& person = *people_.Find(id);
    int type = people_.Int(person, "type");
    // All three scripts run at once, so whoever is found counts as having come and been employed
    // in the same moment.
    for (const char* script : {"execsScript", "comeScript", "employScript"})
        Run(people_.List2(person, script));
    if (type == 3 && (people_.Int(person, "flag") & 8) && !events.contains(188)) Event(188);
}

void Unlocks::FindModel(int id) {
    const Table::Row* model = models_.Find(id);
    // An id without a row is ignored and never enters `models`.
    if (!model || !models.insert(id).second) return;
    Run(models_.List2(*model, "findScript"));
    // A new facility also brings the goods it sells: items with the bit 16 that name it in
    // saleFacility.
    for (const auto& item : items_.Rows()) {
        Ints shops = items_.List(item, "saleFacility");
        bool sold = std::find(shops.begin(), shops.end(), id) != shops.end();
        if ((items_.Int(item, "flag") & 16) && sold) FindItem(item.id);
    }
}

void Unlocks::FindItem(int id) {
    const Table::Row* item = items_.Find(id);
    if (!item) return;
    bool fresh = items.insert(id).second;
    // Category 9 with a negative labTimeMax marks the items whose scripts run at every win, not
    // only at the first. Any other item stops below when it is already known.
    bool prize = items_.Int(*item, "category") == 9 && items_.Int(*item, "labTimeMax") < 0;
    if (!fresh && !prize) return;  // a title deed is won again and again
    if (items_.Int(*item, "labTimeMax") >= 0) flags |= LABORATORY;
    for (const char* script : {"findsScript", "execsScript"}) Run(items_.List2(*item, script));
    if (items_.Int(*item, "flag") & 8) Run(items_.List2(*item, "purchaseScript"));
    // A pair that begins with 1 names a person in its second number, so finding the item finds
    // them too.
    if (Ints use = items_.List(*item, "equipSpecial"); use.size() == 2 && use[0] == 1)
        FindPerson(use[1]);
}

void Unlocks::Event(int id) {
    const Table::Row* event = events_.Find(id);
    // Starts an event once; unknown ids are ignored. It is entered before its script runs, so a
    // script that leads back to its own event ends here.
    if (event && events.insert(id).second) Run(events_.List2(*event, "execsScript"));
}

// The first number of a line is the command and the second its operand, 0 if absent: {9, 42} finds
// item 42. An empty line becomes -1 and, like a command not listed here, does nothing.
void Unlocks::Run(const Lists& script) {
    for (const Ints& line : script) {
        int operand = line.size() > 1 ? line[1] : 0;
        switch (line.empty() ? -1 : line[0]) {
            case 1: Event(operand); break;
            case 7: flags |= operand; break;
            case 9:
            case 16:
            case 22: FindItem(operand); break;
            case 10:
            case 15: FindPerson(operand); break;
            case 11: FindModel(operand); break;
            // Only releases the land. OpenLands opens it once it borders on land already owned.
            case 14: openLands_.insert(operand); break;
            case 17: corps.insert(operand); break;
            case 18:
                // Counts at least one deed: an operand of 0 or none adds 1, an operand of 3 adds
                // 3.
                deeds_ += std::max(operand, 1);
                if (!events.contains(167)) Event(167);
                break;
            case 20: ++techniques_[operand]; break;
            case 21: knownLords_.insert(operand); break;
            case 24: Event(operand); break;
            case 26:
                if (operand == 1) flags |= DEED_LANDS;
                break;
            default: break;
        }
    }
}

// A condition has a mode, a kind and then its operands. Mode 1 makes the result true whatever the
// kind says, and a line too short to name a kind never holds.
bool Unlocks::Holds(const Ints& line) const {
    if (line.size() < 2) return false;
    int operand = line.size() > 2 ? line[2] : 0, low = line.size() > 3 ? line[3] : 0;
    bool holds = true;
    // Bounds are inclusive and may be left out. For the year, {0, 3, 2, 5} holds in years 2 to 5,
    // {0, 3, 2} from year 2 on, and {0, 3} in any year.
    auto within = [&](int value, size_t from) {
        return line.size() <= from ||
               (value >= line[from] && (line.size() <= from + 1 || value <= line[from + 1]));
    };
    switch (line[1]) {
        case 0: holds = false; break;
        case 2: holds = events.contains(operand); break;
        case 3: holds = within(year_, 2); break;
        case 4: holds = year_ < LAST_YEAR || operand <= 3; break;  // the last year ends in March
        case 6: holds = people.contains(operand); break;
        case 7: holds = models.contains(operand); break;
        case 8: {  // land and court change hands in other ways: their lords never count as beaten
            const Table::Row* lord = lords_.Find(operand);
            const int type = lord ? lords_.Int(*lord, "type") : VILLAGE;
            holds = lords.contains(operand) && type != VILLAGE && type != COURT;
            break;
        }
        case 11: holds = within(Conquests(), 2); break;
        case 12:
        case 13:
        case 15: holds = items.contains(operand); break;
        case 14: holds = techniques_.contains(operand) && techniques_.at(operand) >= low; break;
        case 16: holds = corps.contains(operand); break;
        case 17: holds = bands_ >= operand; break;
        // Kinds not listed count as fulfilled, so a condition that isn't modelled here can't make
        // a row look out of reach.
        default: break;
    }
    return line[0] == 1 || holds;
}

void CheckUnlocks(const Data& data, Findings& findings) {
    Unlocks game(data);
    game.Play();
    const Table &people = data["charas.txt"], &chips = data["chips.txt"],
                &lords = data["lords.txt"], &items = data["items.txt"],
                &lands = data["territories.txt"];
    auto never = [&](const Table& table, const Table::Row& row) {
        findings.Add("unlock", table.Where(row),
                     "can never be reached: no condition, script or prize leads to it");
    };
    // Only people with a type of 0 or more and a negative series have to be reachable; the others
    // are passed over.
    for (const auto& row : people.Rows())
        if (people.Int(row, "type") >= 0 && people.Int(row, "series") < 0 &&
            !game.people.contains(row.id))
            never(people, row);
    // Models without the bit 2048 aren't expected to be found.
    for (const auto& row : chips.Rows())
        if ((chips.Int(row, "flag") & 2048) && !game.models.contains(row.id)) never(chips, row);
    for (const auto& row : items.Rows())
        if (!game.items.contains(row.id)) never(items, row);
    for (const auto& row : lands.Rows())
        if (!game.lands.contains(row.id)) never(lands, row);
    const Table& events = data["events.txt"];
    // Events with timing 0 have no conditions of their own to fulfil, so they aren't reported when
    // no script starts them.
    for (const auto& row : events.Rows())
        if (events.Int(row, "timing") != 0 && !game.events.contains(row.id)) never(events, row);
    const Table::Row* village =
        nullptr;  // the first lord without a castle is the player's own village
    for (const auto& row : lords.Rows()) {
        // Only the first VILLAGE is exempt. Once the pointer is set, every further one must be in
        // `lords` like any other lord.
        if (!village && lords.Int(row, "type") == VILLAGE) village = &row;
        else if (!game.lords.contains(row.id)) never(lords, row);
    }
    for (int corps : {1, 2, 3})
        if (!game.corps.contains(corps))
            findings.Add("unlock", "corps " + std::to_string(corps), "never opens");
    // GENERAL isn't among the flags demanded here, though event 139 depends on it.
    for (int flag : {SHOP, NEWS, ARMY, LABORATORY, DEED_LANDS, MOVING})
        if (!(game.flags & flag))
            findings.Add("unlock", "flag " + std::to_string(flag), "is never set");
}

}  // namespace vadrin::validate
