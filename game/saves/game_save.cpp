// The game save: what a game begins with, saving the one in play, and making a saved one the game in play.
#include "framework/core/exceptions.h"
#include "framework/text/language.h"
#include "game/saves/packaged_map.h"
#include "game/saves/save_blocks.h"
#include "game/saves/save_checks.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_record.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"

namespace vadrin::main {

// Numbers of a fresh session; slots not named here are 0. BeginSession starts from them for loaded
// games too, before the record is read over them.
const Array<int32_t> AppData::defSaveI_ = [] {
    Array<int32_t> ints(SAVEI_END);
    ints[SAVEI_INIT] = 1;
    // CopyGame stamps this number on every save, and EmptyOverfullFactories and the reading of
    // people go by it. It has to change when the format does.
    ints[SAVEI_SAVEDATA_VERSION] = 3;
    ints[SAVEI_QUALITY] = ints[SAVEI_QUALITY2] = QUALITY_HIGH;
    ints[SAVEI_FRAME_SKIP] = 2;
    ints[SAVEI_MONTH] = 3;  // the game begins in April
    ints[SAVEI_CURSOR_X] = 30;
    ints[SAVEI_CURSOR_Y] = 150;
    // -1 stands for none, since 0 is a valid index: ResetRows takes any other SAVEI_TAKE_CHARA as
    // a row of characters_.
    ints[SAVEI_TALK_CHARA] = ints[SAVEI_RESEARCH_ITEM] = ints[SAVEI_TAKE_CHARA] = -1;
    ints[SAVEI_TIMEZONE_EFFECT] = 1;
    ints[SAVEI_CORPS_SWORD] = 1;
    for (int slot = SAVEI_POLICY_FOODS; slot <= SAVEI_POLICY_GOLD; ++slot) ints[slot] = 1;
    ints[SAVEI_IMPERIAL_LEVEL] = 1;
    return ints;
}();
const Array<int64_t> AppData::defSaveL_{600, 0};
const Array<std::optional<std::string>> AppData::defSaveS_{"", "", "", "", "", ""};
// Each slot holds an empty block rather than no value. ReadBlocks also puts these back once it has
// taken the loaded ones.
const Array<std::optional<Bytes>> AppData::defSaveB_ = [] {
    Array<std::optional<Bytes>> blocks(SAVEB_END);
    for (auto& block : blocks) block = Bytes();
    return blocks;
}();

namespace {

// Steps of a save beside those of its blocks, see saveLine_
constexpr int SAVE_BEGUN = 1, SAVE_PACKED = 45, SAVE_WRITTEN = 46;

void ReadEventCounts(AppData& game) {
    const Ref<Property> stored = game.save_->pros[AppData::SAVEP_EVENT_NUM];
    if (!stored) return;
    // NewData has already given eventNum_ one zero for each event of this game. A save with 80
    // counts in a game of 100 events fills the first 80 and leaves 20 at 0; counts beyond the
    // table are dropped.
    std::copy_n(stored->ints.begin(), std::min(stored->ints.size(), game.eventNum_.size()),
                game.eventNum_.begin());
}

// ---- What older versions of the game have left in their saves

void EmptyOverfullFactories(AppData& game) {
    constexpr int OVERFULL_FORMAT = 2, MOST = 10;
    // Exactly this version, as read from the record: save_ keeps the old number until the next
    // CopyGame. A stock of 14 becomes 10, one of 6 stays.
    if (game.save_->ints[AppData::SAVEI_SAVEDATA_VERSION] != OVERFULL_FORMAT) return;
    for (const Ptr<Building> factory : game.map_->modelTable_[AppData::CHIP_FACTORY]) {
        for (const ItemData& item : game.itemData_) {
            if (item.category_ != ItemData::CATEGORY_GOODS) continue;
            factory->stock_[item.id_] = std::min(factory->stock_[item.id_], MOST);
        }
    }
}

void UndressAnimals(AppData& game) {
    for (Character& chara : game.characters_) {
        if (chara.type_ != Character::TYPE_ANIMAL || !chara.CheckVillage()) continue;
        // -1 takes off whatever a slot holds. Animals that aren't in the village are left alone.
        for (int slot = 0; slot < chara.equip_.Length(); ++slot) chara.SetEquip(slot, -1);
    }
}

/// Whoever is away at war isn't on the map, and keeps his house.
void VacateSecondHouses(AppData& game) {
    for (const Ptr<Building> house : game.map_->modelTypeTable_[ChipModel::TYPE_HOUSE]) {
        if (!house->human_) continue;
        const Ptr<Human> owner = game.SearchHuman(house->human_->characterIndex_);
        // If two houses name the same person, the one that his own house_ points to stays his and
        // the other is freed. A person who isn't found, or has no house_ set, loses nothing.
        if (owner && owner->house_ && owner->house_ != house) house->human_ = nullptr;
    }
}

void ReadAndLink(AppData& game, const Bytes& record, const Bytes& mapFile) {
    // The order matters. BeginSession makes the save_ that Load fills. The numbers are checked
    // before NewData, which uses some of them as indices. NewData resets the rows and the shipped
    // map is loaded before ReadBlocks lays the saved state over both, and people are linked only
    // once the blocks have passed their check.
    game.BeginSession();
    game.save_->Load(record);
    game.save_->ints[AppData::SAVEI_QUALITY] = AppData::QUALITY_HIGH;
    CheckSavedNumbers(game);
    game.NewData();
    game.map_ = MakeRef<Map>();
    game.map_->LoadMap(mapFile);

    ReadEventCounts(game);
    ReadBlocks(game);
    CheckSavedBlocks(game);
    for (const Ptr<Human> human : game.allHumans_) human->DeserializeFinal(*game.map_);
    // Only now: it may replace the gates, and with them the places in the list of buildings.
    game.map_->DeserializeFinal();

    game.map_->Setup();  // again: gates that have moved change what is around them
    game.lordImperial_->ResetImperialCorps();
    EmptyOverfullFactories(game);
    UndressAnimals(game);
    VacateSecondHouses(game);
}

/// Whatever goes wrong in here is the record's fault.
void ReadGame(AppData& game, const Bytes& record, const Bytes& mapFile) {
    // Every Exception becomes an IllegalFileException, which is what makes LoadGame mark the
    // record as damaged. The shipped map is therefore read by the callers, before this try: if
    // that fails, the record isn't blamed.
    try {
        ReadAndLink(game, record, mapFile);
    } catch (const Exception& error) { throw IllegalFileException(error.Message()); }
}

}  // namespace

void AppData::BeginSession() {
    // The cast limits the assignment to the Session part; members that AppData declares itself
    // keep their values.
    static_cast<Session&>(*this) = Session();
    const Array<Ref<Property>> records{MakeRef<Property>()};
    save_ = MakeRef<Property>(records, defSaveI_, defSaveL_, defSaveS_, defSaveB_);
    effects_ = MakeRef<MapEffects>();
    worldMap_ = MakeRef<WorldMap>();
}

Property AppData::CopyGame() {
    // saveLine_ follows the progress of a save: 1 here, then the numbers of the blocks, 45 when
    // packed and 46 when written. When a step throws, the last number stays and tells how far it
    // came.
    saveLine_ = SAVE_BEGUN;
    save_->ints[SAVEI_SAVEDATA_VERSION] = defSaveI_[SAVEI_SAVEDATA_VERSION];
    Property record = *save_;
    // The copy gets a Property of its own for the counts, so that filling it doesn't touch the one
    // that save_ refers to.
    record.pros[SAVEP_EVENT_NUM] = MakeRef<Property>();
    record.pros[SAVEP_EVENT_NUM]->ints = eventNum_;
    WriteBlocks(*this, record);
    saveLine_ = SAVE_PACKED;
    return record;
}

Bytes AppData::PackGame() { return CopyGame().ToByteArray(); }

void AppData::SaveGame(bool automatic) {
    saveLine_ = 0;
    // Only a save by hand is refused during a visit. An automatic one goes on and ends without a
    // write in SaveCopy, so callers needn't ask first.
    if (visiting_ && !automatic) throw NotPermitException(Language::LT("訪問中の里です"));
    Property game = CopyGame();
    // The mark is cleared in the copy before it is written, but in save_ only after SaveCopy has
    // returned. If the write throws, the game in play still counts as never saved. An automatic
    // save changes neither.
    if (!automatic) game.ints[SAVEI_NEVER_SAVED] = 0;
    SaveCopy(game, automatic);
    if (automatic) return;
    save_->ints[SAVEI_NEVER_SAVED] = 0;
    if (frmGame_) frmGame_->NoteSave();
}

void AppData::SaveCopy(const Property& game, bool automatic) {
    if (visiting_) return;
    const SaveRecord record(currentSaveSlot_, automatic);
    // The bytes go first. If Write throws, the summary and the mark of the latest record still
    // describe what was there before.
    record.Write(game.ToByteArray());
    saveLine_ = SAVE_WRITTEN;
    record.SetSummary(game);
    record.MarkLatest();
    SaveSystem();
}

void AppData::LoadGame(int slot, bool automatic) {
    const SaveRecord record(slot, automatic);
    // Ends a visit and checks the slot before the session is touched.
    ChooseSaveSlot(slot);
    ReplaceSession([&] {
        const Bytes mapFile = ReadPackagedMap();
        const Bytes bytes = record.Read();
        // An empty record is no damaged one: this throws outside the inner try, so no mark is set.
        if (bytes.empty()) throw NoSaveException("record " + std::to_string(record.GetNumber()));
        try {
            ReadGame(*this, bytes, mapFile);
            record.MarkDamaged(false);
        } catch (const IllegalFileException&) {
            // The mark is stored at once, and the same exception goes on to ReplaceSession, which
            // drops the half-read session.
            record.MarkDamaged(true);
            TrySaveSystem();
            throw;
        }
    });
}

void AppData::VisitGame(const Bytes& record) {
    ReplaceSession([&] { ReadGame(*this, record, ReadPackagedMap()); });
    // Set only once the visited game stands. From here on SaveCopy writes nothing and a save by
    // hand throws, which keeps the visited village out of the player's own slot.
    visiting_ = true;
}

}  // namespace vadrin::main
