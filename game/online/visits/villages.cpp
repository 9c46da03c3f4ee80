/*
 * Turns the player's game into a row for the server, and rows into the UserRecords that lists and
 * visits show. Upload reads the game in play in one go on the main thread and sends the row
 * afterwards; Match and Rank ask for rows and share ReadVillage for what both need. A visit takes
 * two calls: Download with the friendId_ and number_ of a record that was found, then Enter with
 * the bytes it gave. Enter hands MakeTextsPlain on, so that names and waiting texts written by
 * another player are stripped of tags before the windows lay them out.
 */
#include "game/online/visits/villages.h"

#include "framework/core/java/numbers.h"
#include "framework/media/image.h"
#include "framework/online/game_data/game_data.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "game/online/foreign_game.h"
#include "game/online/tovan_text.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_record.h"
#include "game/village/map.h"

namespace vadrin::online::villages {

namespace {

using namespace tovan::orrin::system::game_data;

// Columns of a village's row
constexpr char YEAR[] = "v0", VISITORS[] = "v1", VILLAGE[] = "s0", PROGRESS[] = "s1",
               THUMBNAIL[] = "d0", SAVE[] = "d1", COUNTRY[] = "country", PLAYER[] = "t_user.name";

constexpr int LARGEST_THUMBNAIL = 512;  // pixels; the game's own has 48

// A missing column gives the text in otherwise; it passes through Plain as well, so callers get
// one kind of text either way.
std::string PlainText(const GameDataRecord& row, const char* column, const char* otherwise = "") {
    return TovanText::Plain(row.GetString(column).value_or(otherwise));
}

/// What lists and ranking have in common.
UserRecord ReadVillage(const GameDataRecord& row) {
    // Year, money, country and picture keep their defaults here. The ranking doesn't ask for those
    // columns, so only ReadOffer may read them.
    UserRecord village;
    village.friendId_ = row.GetFriendId();
    village.number_ = row.GetNumber();
    village.visitor_ = std::max(0, row.GetInteger(VISITORS));  // nobody has come yet: none
    village.villageName_ = PlainText(row, VILLAGE);
    village.name_ = PlainText(row, PLAYER, "--");
    return village;
}

UserRecord ReadOffer(const GameDataRecord& row) {
    UserRecord village = ReadVillage(row);
    // The parts come in the order in which Upload joins them: year, month, week, money.
    // "2,3,1,600" is the third year, the fourth month and the second week, as all three count from
    // 0, with 600 in money.
    const Array<std::string> progress =
        StringUtil::Split(row.GetString(PROGRESS).value_or(""), ",");
    village.year_ = JInteger::ParseInt(progress[0]);
    village.month_ = JInteger::ParseInt(progress[1]);
    village.week_ = JInteger::ParseInt(progress[2]);
    village.money_ = JLong::ParseLong(progress[3]);
    village.country_ = PlainText(row, COUNTRY);
    village.thumbnail_ = row.GetData(THUMBNAIL).value_or(Bytes());
    const auto [width, height] = Image::GetAreaSize(village.thumbnail_);
    // The longer side decides: 512 by 512 stays, 513 by 48 goes. The offer itself is kept, only
    // without its picture.
    if (std::max(width, height) > LARGEST_THUMBNAIL) village.thumbnail_.clear();
    return village;
}

/// The game colours some words of its notices.
void RemoveColors(std::string& text) {
    // Opening and closing tags go in two passes. "<co=1>Rice</co> is ripe" becomes "Rice</co> is
    // ripe", then "Rice is ripe". Each search starts again where the last tag was cut out, so tags
    // that touch are found too.
    for (const char* tag : {"<co=", "</co"}) {
        for (size_t at = text.find(tag); at != text.npos; at = text.find(tag, at)) {
            const size_t end = text.find('>', at);
            // A tag that is never closed stays as it is. Without this, end + 1 would wrap round to
            // 0: the erase would take the rest of the text, or, for a tag at the very start,
            // nothing at all, and the loop would never end.
            if (end == text.npos) break;
            text.erase(at, end + 1 - at);
        }
    }
}

/// The windows of the game lay out its names and the texts that wait in it, tags and all.
void MakeTextsPlain(AppData& game) {
    // Only a text with one of these four characters is changed and gets the '\b' at its end; the
    // others keep every byte.
    auto tame = [](std::string& name) {
        if (name.find_first_of("<>\t\n") != name.npos) name = TovanText::Plain(name) + '\b';
    };
    for (const int slot :
         {AppData::SAVES_NAME, AppData::SAVES_FAMILY_NAME, AppData::SAVES_CHARA_NAME}) {
        if (auto& name = game.save_->strs[slot]) tame(*name);
    }
    for (Character& chara : game.characters_) tame(chara.name_), tame(chara.omit_);
    for (LordData& lord : game.lordData_) tame(lord.name_), tame(lord.fname_), tame(lord.gname_);
    for (const Ptr<Building> building : game.map_->buildings_) tame(building->name_);
    for (DelayEvent& parked : game.delayEvents_) {
        // The arguments are joined by tabs, and a tab is one of the characters that tame looks
        // for. So each argument is treated alone and the tabs are put back between them; taming
        // the whole line would run them together.
        Array<std::string> arguments = StringUtil::Split(parked.args_, "\t");
        parked.args_.clear();
        for (std::string& argument : arguments) {
            tame(argument);
            parked.args_ += (&argument == &arguments[0] ? "" : "\t") + argument;
        }
    }
    for (PopupScript& popup : game.notices_.popupScriptBuffer_) {
        // Colours first: a notice that has no other tag, tab or line break then passes tame
        // unchanged.
        RemoveColors(popup.text);
        tame(popup.text);
    }
}

}  // namespace

void Upload(const Bytes& thumbnail) {
    GameDataRecord row = GameDataRecord::Own(0, "is_alive=1", true);
    // Everything is read within one call on the main thread, so the row describes a single moment.
    // The request follows outside it, so that the main thread doesn't wait for the server.
    OnMain([&] {
        const Property& save = *Game().save_;
        std::string progress;
        for (const int slot : {AppData::SAVEI_YEAR, AppData::SAVEI_MONTH, AppData::SAVEI_WEEK})
            progress += std::to_string(save.ints[slot]) + ",";
        row.Add(YEAR, save.ints[AppData::SAVEI_YEAR]);
        row.Add(VILLAGE, save.strs[AppData::SAVES_NAME].value_or(""));
        row.Add(PROGRESS, progress + std::to_string(save.lngs[AppData::SAVEL_MONEY]));
        row.Add(THUMBNAIL, Value(thumbnail));
        // The save is the slot's manual record as it was stored (false: not the automatic one),
        // not the game in play packed anew.
        row.Add(SAVE, Value(SaveRecord(AppData::currentSaveSlot_, false).Read()));
    });
    ConnectGameData(row);
}

UserRecords Match() {
    // Every row weighs the same, so all have equal chances. YEARS_APART bounds the search on both
    // sides: in year 7 it looks from 2 to 12.
    constexpr int YEARS_APART = 5, WEIGHT = 100, NEAREST = 2;
    const int year = OnMain([] { return Game().save_->ints[AppData::SAVEI_YEAR]; });
    Rows found = ConnectGameDataSearch({.column = YEAR,
                                        .value = year,
                                        .low = year - YEARS_APART,
                                        .high = year + YEARS_APART,
                                        .count = "50,50",
                                        .logic = NEAREST});
    const std::string own = TovanBase::GetInstance()->GetFriendId();
    // The player's own village may be among the rows found. The id is a number in a row and a text
    // in TovanBase, so they are compared as texts.
    std::erase_if(
        found, [&](const GameDataRecord& row) { return std::to_string(row.GetFriendId()) == own; });

    Rows picked;
    while (!found.empty() && picked.size() < USER_MAX) {
        const int sum = WEIGHT * static_cast<int>(found.size());
        // With seven rows left the sum is 700; a draw of 350 gives 350 / 100 = 3, the fourth row.
        const auto drawn = found.begin() + OnMain([sum] { return AppData::Random(sum); }) / WEIGHT;
        GameDataRecord& row = picked.emplace_back(drawn->GetFriendId(), drawn->GetNumber(), false);
        // The search only names the candidates. The columns, pictures among them, are asked for in
        // a second request, for the few rows that were picked.
        for (const char* column : {VISITORS, VILLAGE, PROGRESS, THUMBNAIL, COUNTRY, PLAYER})
            row.Add(column);
        // Taken out only after its ids have been copied into the new row, and so that no village
        // is offered twice.
        found.erase(drawn);
    }
    UserRecords offers;
    for (const GameDataRecord& row : ConnectGameData(picked)) offers.push_back(ReadOffer(row));
    return offers;
}

std::array<UserRecords, 2> Rank() {
    const auto lists = ConnectGameDataRanking({.friendId = TovanBase::GetInstance()->GetFriendId(),
                                               .get = "friendid, number, v1, t_user.name, s0",
                                               .column = VISITORS,
                                               .top = TOPRANK_MAX,
                                               .self = true});
    std::array<UserRecords, 2> ranks;
    for (size_t i = 0; i < lists.size(); ++i) {
        // ReadVillage leaves rank_ at 0, so the place is filled in here from the ranking's own
        // column. A list without rows leaves its entry empty; the array has two entries all the
        // same.
        for (const GameDataRecord& row : lists[i])
            ranks[i].emplace_back(ReadVillage(row)).rank_ = row.GetInteger("_rank");
    }
    return ranks;
}

Bytes Download(int32_t friendId, int32_t number) {
    // One request both adds 1 to the stored number of visitors and fetches the save. The sum isn't
    // worked out here, where the number may be out of date. A row without a save gives empty
    // bytes.
    const GameDataRecord row(friendId, number, "v1=v1+1,d1,v1", false);
    return ConnectGameData(row).GetData(SAVE).value_or(Bytes());
}

void Enter(const Bytes& save) {
    AppData& game = Game();
    // Comes first, while the player's own game is still the one in play. During a visit an
    // automatic save is let through but stores nothing, so going from one village to the next
    // doesn't throw here.
    game.SaveGame(true);  // unless this is a visit already
    EnterForeignGame(save, [&game] { MakeTextsPlain(game); });
}

}  // namespace vadrin::online::villages
