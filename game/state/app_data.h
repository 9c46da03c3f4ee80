// The state of the game, one for the life of the process: the data set, the saves, the game in play and the four
// screens. Parts that can stand alone are classes of their own and bases of this one, so that AppData gives access to
// everything: AppData::SOFT_SAVE, AppData::Clamp(...), game.characters_.
//
// The main thread owns it. The loader of the start-up screen alone may fill tables and resource sets, before any
// other screen uses them. It paints nothing: that is the toolkit's, in game/toolkit.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "framework/core/java/ref.h"
#include "framework/storage/property.h"
#include "game/names.h"
#include "game/state/calendar.h"
#include "game/state/game_constants.h"
#include "game/state/resource_ids.h"
#include "game/state/resource_sets.h"
#include "game/state/saves/save_slots.h"
#include "game/state/session.h"
#include "game/state/tables/data_tables.h"
#include "game/state/tables/row_ids.h"
#include "game/state/toolbox.h"

namespace vadrin::main {

class AppData : public GameConstants,
                public ResourceIds,
                public RowIds,
                public SaveSlots,
                public Toolbox,
                public Calendar,
                public Session,
                public DataTables,
                public ResourceSets {
public:
    /// Made and started by the first call, which comes from Main::OnCreate.
    static AppData* GetInstance();
    AppData(const AppData&) = delete;
    AppData& operator=(const AppData&) = delete;

    static bool IsSystemLanguage() { return true; }

    // ---- Screens. None in a program that hands none over, see Screens.

    Ref<FormBase> frmBoot_, frmTitle_;
    Ref<GameForm> frmGame_;  // a new one for each game
    Ref<ActionForm> frmAction_;

    /// Puts the form just above the one that is running.
    bool Push(const Ref<FormBase>& form);
    static bool IsTopForm(const FormBase* form);
    /// The soft key that shows this label was pressed, or one of the keys `key`.
    bool IsPushSoftLabel(int softlabel, int32_t key = 0) const;

    Canvas* canvas_ = nullptr;
    std::string platform_;  // device model
    /// The village's pictures are out of date: its screen draws them anew.
    bool resetOffscreen_ = false, resetOffscreenWorld_ = false;

    // ---- The system save: settings, records, what outlives a game (saves/system_save.cpp)

    Ref<Property> sysSave_;  // from the start-up screen on
    void InitSystemSaveData();
    bool LoadSystem();  // false: there is none yet
    void SaveSystem();
    void TrySaveSystem();  // a failure is only logged
    /// Appends to the error log, of which the last ERROR_LOG_LENGTH signs are kept, and saves. Never fails.
    void AddErrorLog(const std::string& message);
    static constexpr int ERROR_LOG_LENGTH = 1024;
    void AppendErrorLog(const std::string& entry);  // without saving

    /// What the next new game starts with: interior, people, things. Marks are never taken back.
    Array<bool> takeChips_, takeCharas_, takeItems_;
    void LoadTakeData();
    void SaveTakeData();
    /// Called when the tables are loaded: a place for each character in SYSSAVEB_CHARAS, marks kept.
    void FitMetCharacters();
    void MarkMetCharacter(int id);
    /// Villagers and pets whom the player knows, from the first villagers on: they greet him outside of a game.
    Ints GetMetCharacters() const;

    // Defaults of both saves
    static const Array<int32_t> defSysSaveI_, defSaveI_;
    static const Array<int64_t> defSysSaveL_, defSaveL_;
    static const Array<std::optional<std::string>> defSysSaveS_, defSaveS_;
    static const Array<std::optional<Bytes>> defSysSaveB_, defSaveB_;

    // ---- The game in play. What belongs to it is in Session.

    /// Leaves the present game for one with the defaults in its save.
    void BeginSession();
    /// Every row of the tables as at the start of the game that save_ describes.
    void ResetRows();
    /// The same, and all that follows from the rows: the world map, the rows that wait for a condition.
    void NewData();
    /// No game is in play afterwards; a village screen that shows makes way for the title.
    void EndSession();

    // These leave no game in play when they throw (saves/new_game.cpp, saves/game_save.cpp).
    /// `takeChara`: of whom the player's own villager is a copy, or -1. Nothing is saved yet.
    void NewGame(int slot, const std::string& name, const std::string& familyName, int takeChara,
                 const std::string& charaName);
    /// Throws NoSaveException, IllegalFileException for damage, and what the disk throws.
    void LoadGame(int slot, bool automatic = false);
    void VisitGame(const Bytes& record);  // of another player

    /// When it throws, the record and what the title shows of it are the old ones, or both new.
    void SaveGame(bool automatic = false);
    void SaveCopy(const Property& game, bool automatic);  // likewise, as the game was then
    Property CopyGame();                                  // what a record would hold
    Bytes PackGame();                                     // the same as it is written
    static inline int currentSaveSlot_ = 0;
    int saveLine_ = 0;  // how far the last save has come

    bool CheckSpecialEquipWorn() const;  // by anybody of the village
    int GetConquestTotal() const;
    Ptr<ImperialData> SearchImperial() const;           // the court's present request, or none
    Ptr<ImperialData> SearchImperial(int level) const;  // that of a level

    // Bits of SAVEI_FLAG
    void On(int bit);
    void Off(int bit);
    bool Check(int bit) const;

    // ---- Scripts (scripts/interpreter.cpp). Each gives the window at which the script has stopped, or none.

    /// Texts between tabs for <0>, <1> ... None: a whole script takes the village's name.
    using ScriptArgs = std::optional<std::string>;
    Ref<SubForm> ExecEvent(int id, const ScriptArgs& args = {}, const Ints& argi = {});
    /// An explanation for the first time that something happens.
    Ref<SubForm> ExecEventOnce(int id, const ScriptArgs& args = {}, const Ints& argi = {});
    bool CheckAlreadyEvent(int id) const;
    /// Pass the script of the table's row, not a copy: a script that is parked is found again by its row.
    Ref<SubForm> ExecuteScript(const Ints2& script, const ScriptArgs& args = {},
                               const Ints& argi = {}, int line = 0);
    /// A single line; `script` is the one that holds it, if any.
    Ref<SubForm> ExecuteScript(const Ints& scr, const ScriptArgs& args = {}, const Ints& argi = {},
                               Ptr<const Ints2> script = nullptr);

    int GetDelayId(const Ints2& script) const;           // -1: of no row
    Ptr<const Ints2> GetDelayScript(int delayId) const;  // or none
    void AddDelayScript(const Ints2& script, const std::string& args, const Ints& argi, int wait);
    void ResumeScript(const DelayEvent& rest);

    // For each tick of the village
    void ResumeDelayEvents(int hour);  // of the week's clock
    void RunPopupScript();             // the next one, when no notice shows

    void AddPopupMessage(int id, const std::string& msg) { notices_.AddPopupMessage(id, msg); }
    void AddPopupScriptBuffer(const Ints& script, int popId, const std::string& popMsg = {}) {
        notices_.AddPopupScriptBuffer(script, popId, popMsg);
    }

    // Conditions (scripts/conditions.cpp)
    bool CheckTermScript(const Ints2& terms) const;  // all of them hold
    bool CheckTermScript(const Ints& terms) const;
    void InitCheckScriptData();

    // ---- Money (app_data_money.cpp). All return the new balance, which may be negative.

    int64_t AddMoney(int amount, int category = REPORT_ETC);  // -1: in no report
    int64_t SubMoney(int amount, int category = REPORT_ETC);
    bool CheckMoney(int64_t price) const;  // enough for that

    // ---- The clock of the game in play

    using Calendar::CheckLamp, Calendar::CheckNight, Calendar::GetSeasonHour,
        Calendar::GetSeasonTime, Calendar::GetTime, Calendar::GetTimezone;
    int GetTime() const;  // seconds of the day
    int GetHour() const { return GetTime() / TIME_HOUR; }
    int GetTimezone() const { return GetTimezone(GetTime()); }
    bool CheckNight() const { return CheckNight(GetTime()); }
    bool CheckLamp() const { return CheckLamp(GetTime()); }
    int GetSeasonTime() const;
    int GetSeasonHour() const { return GetSeasonTime() / TIME_HOUR; }
    bool IsTimeEffectEnable() const;
    int GetQualityLevel() const { return save_->ints[SAVEI_QUALITY]; }

    // ---- Sound (app_data_sound.cpp)

    static const Ints BGM;
    static int GetMainBGM() { return RESSOUND_SND_MAIN1; }
    void PlayBgm(int sound);  // goes on when it plays already; -1: silence
    /// At the end of the frame the last one asked for starts, unless it did within SE_INTERVAL ms.
    void PlaySe(int sound);
    void PlaySeFinal();
    static constexpr int SE_INTERVAL = 150;
    void ApplyVolume();                     // of music and effects, as the system save says
    static constexpr int VOLUME_STEP = 51;  // of its levels, which go up to 5
    void PlayJingle(int sound);             // the music waits for it

    // ---- Random numbers and texts

    /// 0 to n - 1. Below 1 it is a fault of the caller: logged, and 0 gives any number.
    static int Random(int n);
    /// Fills in <0>, <1> ... from texts between tabs, and <name> and <fname> of the village and its family.
    std::string Replace(const std::string& text, const std::string& args = {}) const;

    // ---- Which frame shows a figure (app_data_motions.cpp)

    /// The frame of a body animation, or of a character's motion, after so many ticks.
    int GetBodyFrame(int seb, int frame) const;
    int GetBodyFrame(const Character& chara, int motionId, int frame, bool drow, int posture,
                     int speed = 0) const;
    Ptr<MotionData> GetMotion(const Character& chara, int motionId, bool drow) const;
    /// The same animation for another direction.
    static int GetRotateBody(int baseSeb, int dir);
    /// The animation for a piece of equipment, by how the character moves.
    static int GetEquipSeb(const Character& chara, int seb);

    // ---- People who leave, and animals (game/village/population.cpp)

    void RemoveHuman(Ptr<Human> human);  // none: nothing
    void RemoveAllHumans();
    Ints GetAnimalList() const;  // characters that live here, or can be had as pets

private:
    AppData() = default;
    void Init();
    void ResetLords();
    void ChooseSaveSlot(int slot);
    void ReplaceSession(const std::function<void()>& begin);
    int64_t ChangeMoney(int64_t change);

    static inline AppData* instance_ = nullptr;

    // Sound effects asked for in this frame, the last one highest, and when each began last
    Ints playSeTable_ = Ints(RESSOUND_SND_END);
    Array<int64_t> playSeTime_ = Array<int64_t>(RESSOUND_SND_END);
    int playSeCount_ = 0;
};

/// Short for *AppData::GetInstance().
inline AppData& Game() { return *AppData::GetInstance(); }

}  // namespace vadrin::main
