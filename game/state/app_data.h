// The state of the game, one for the life of the process: the data set, the saves, the game in play and the four
// screens. What can stand alone is a class of its own and a base of this one, so that all of it goes by
// AppData's name: AppData::SOFT_SAVE, AppData::Clamp(...), game.characters_.
//
// The main thread owns it. The loader of the start-up screen alone may fill tables and resource sets, before any
// other screen uses them.
#pragma once
#include <optional>
#include <span>
#include <string>

#include "framework/core/java/ref.h"
#include "framework/storage/property.h"
#include "game/names.h"
#include "game/state/calendar.h"
#include "game/state/data_tables.h"
#include "game/state/game_constants.h"
#include "game/state/resource_ids.h"
#include "game/state/resource_sets.h"
#include "game/state/row_ids.h"
#include "game/state/save_slots.h"
#include "game/state/session.h"
#include "game/state/toolbox.h"

namespace vadrin::main {

/// The animal under a rider, drawn with his figure.
struct Mount {
    int x = 0, y = 0, sebId = 0, frame = 0;
    int chara = -1;  // none
};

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

    // ---- Screens. None until its room hands it over, see Screens.

    Ref<FormBase> frmBoot_, frmTitle_;
    Ref<GameForm> frmGame_;  // a new one for each game
    Ref<ActionForm> frmAction_;

    /// Puts the form just above the one that is running.
    bool Push(const Ref<FormBase>& form);
    static bool IsTopForm(const FormBase* form);

    Canvas* canvas_ = nullptr;
    std::string platform_;  // device model
    /// The village's pictures are out of date: its screen draws them anew.
    bool resetOffscreen_ = false, resetOffscreenWorld_ = false;

    // ---- The system save: settings, records, what outlives a game (app_data_saves.cpp)

    Ref<Property> sysSave_;  // from the start-up screen on
    void InitSystemSaveData();
    bool LoadSystem();  // false: there is none yet
    void SaveSystem();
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
    static inline int currentSaveSlot_ = 0;

    bool CheckAlreadyEvent(int id) const;
    int GetConquestTotal() const;
    Ptr<ImperialData> SearchImperial() const;  // the court's present request, or none

    // Bits of SAVEI_FLAG
    void On(int bit);
    void Off(int bit);
    bool Check(int bit) const;

    // ---- Money (app_data_money.cpp). All return the money there is then, which may be below 0.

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

    // ---- Sound (app_data_sound.cpp)

    static const Ints BGM;
    void PlayBgm(int sound);  // goes on when it plays already; -1: silence
    /// At the end of the frame the last one asked for starts, unless it did within SE_INTERVAL ms.
    void PlaySe(int sound);
    void PlaySeFinal();
    static constexpr int SE_INTERVAL = 150;
    void ApplyVolume();                     // of music and effects, as the system save says
    static constexpr int VOLUME_STEP = 51;  // of its levels, which go up to 5
    void PlayJingle(int sound);             // the music waits for it

    // ---- Chance and texts

    /// 0 to n - 1. Below 1 it is a fault of the caller: logged, and 0 gives any number.
    static int Random(int n);
    /// Fills in <0>, <1> ... from texts between tabs, and <name> and <fname> of the village and its family.
    std::string Replace(const std::string& text, const std::string& args = {}) const;

    // ---- Drawing (app_data_draw.cpp)

    /// Digits of the common sprite `sprite`, behind the currency's sign when `mark`; gives the x of the first.
    int DrawMoney(Graphics& g, int x, int y, int value, int anchor = 17,
                  int sprite = RESCOM_SEB_NUM5, bool mark = true);
    /// Tiles a frame over a rectangle; -1: as large as the frame.
    void DrawSebRepeat(Graphics& g, int x, int y, const Seb& seb, int frame, int width, int height);
    /// `scaleNum` thin bars that fill one after the other.
    void DrawMeter(Graphics& g, int x, int y, int value, int max, int scaleNum, bool reverse,
                   int anchor, int height = 12);

    // ---- Windows (game/menus/window_frames.cpp). Places are those of a screen 240 wide and 240 high.

    /// Frame and title bar, `top` below the place in the middle. The last word of the title ("1/3") may change
    /// without a translation of its own.
    void DrawWindow(Graphics& g, int width, int height, int top, const std::string& title,
                    int center = 120);
    /// The light box inside; `head`: the first frame of its corners.
    void DrawBox(Graphics& g, int x1, int y1, int x2, int y2, int head = 0);
    static void DrawArcRect(Graphics& g, int x, int y, int w, int h, int r);
    static void FillArcRect(Graphics& g, int x, int y, int w, int h, int r);
    static void DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int32_t fill,
                                int32_t border);
    struct BoxColors {
        int32_t border, fill, light, dark;
    };
    static void Draw3DBox(Graphics& g, int x, int y, int width, int height,
                          const BoxColors& colors);
    /// What both have in common; width or height 0: nothing.
    static Box GetContainRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);

    // Rows that can be chosen, in the present colour; gray ones stay gray. `active`: the cursor stands there;
    // `cursor`: with the finger, which only the top form shows; `frame` moves it. Each gives the rectangle to touch.

    /// As wide as its text and a margin; highlighted only while `form` is on top.
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                    int margin, bool cursor, const FormBase* form, int frame,
                    int32_t selectTextColor = COLOR_COMMAND_TEXT);
    Box DrawCommand(const TextFormat& lf, Graphics& g, const std::string& str, int x, int y,
                    int anchor, bool active, int margin, bool cursor, const FormBase* form,
                    int frame, int32_t selectTextColor = COLOR_COMMAND_TEXT);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                   int margin, bool cursor, const FormBase* form, int frame,
                   int32_t selectTextColor = COLOR_SELECT_TEXT, bool shadow = false);
    /// Of the width `w`, highlighted always.
    Box DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                    bool active, bool cursor, const FormBase* form, int frame);
    Box DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                   bool active, bool cursor, const FormBase* form, int frame);

    /// Of a list whose first visible row is `value`, whose last one is `maximum`, and which shows `largeChange`.
    void DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                            int largeChange);
    static void DrawHorizontalScroll(Graphics& g, int x, int y, int w, int h, int value,
                                     int maximum, int largeChange);

    /// The soft key that shows this label was pressed, or one of the keys `key`.
    bool IsPushSoftLabel(int softlabel, int32_t key = 0) const;
    static bool RemoveAllMenuForms();

    // ---- Single frames of sprite animations (game/menus/window_sprites.cpp)

    /// Each sprite of the frame, so many thousandths of it from its top left corner. With a larger size given, it is
    /// stretched to that. Returns what was covered.
    static Box DrawSeb(Graphics& g, int x, int y, const Seb& seb, std::span<const Ref<Image>> imgs,
                       int frame, int w1000, int h1000, int maxWidth = -1, int maxHeight = -1);
    /// The same without drawing.
    static Box GetSebBox(int x, int y, const Seb& seb, int frame, int w1000, int h1000,
                         int maxWidth = -1, int maxHeight = -1);
    static void DrawSeb(Graphics& g, int x, int y, const Seb& seb, Ptr<Image> img, int frame);
    /// The picture `ucnt` cells further right (`vcnt`: down) in its image.
    static void DrawSebU(Graphics& g, int x, int y, const Seb& seb,
                         std::span<const Ref<Image>> imgs, int frame, int ucnt);
    static void DrawSebU(Graphics& g, int x, int y, const Seb& seb,
                         std::span<const Ref<Image>> imgs, int frame, int layer, int ucnt);
    static void DrawSebV(Graphics& g, int x, int y, const Seb& seb,
                         std::span<const Ref<Image>> imgs, int frame, int vcnt);
    /// On the other side of x, not mirrored itself.
    static void DrawSebReverse(Graphics& g, int x, int y, const Seb& seb, int frame,
                               std::span<const Ref<Image>> imgs);
    static void DrawSebScale(Graphics& g, int x, int y, const Seb& seb, int frame, int width,
                             int height);  // -1: as it is
    static void DrawSebImage(Graphics& g, int x, int y, const Sprite& sp, Ptr<Image> img);
    /// With a border of `lineWidth` pixels around its shape; several frames have one border together.
    static void DrawOutline(Graphics& g, int x, int y, const Seb& seb,
                            std::span<const Ref<Image>> imgs, int frame, int lineWidth,
                            int32_t color);
    struct SebFrame {
        const Seb& seb;
        std::span<const Ref<Image>> imgs;
        int frame, x, y;
    };
    static void DrawOutline(Graphics& g, int x, int y, std::span<const SebFrame> frames,
                            int lineWidth, int32_t color);
    static void DrawOutline(Graphics& g, int x, int y, Ptr<Image> img, int u, int v, int w, int h,
                            int lineWidth, int32_t color);
    void DrawIcon(Graphics& g, int x, int y, int icon);
    /// The animation for a piece of equipment, by how the character moves.
    static int GetEquipSeb(const Character& chara, int seb);

    // ---- Digits and gauges (game/menus/window_numbers.cpp); `seb` is one of RESCOM_SEB_NUM

    void DrawNumImage(Graphics& g, int seb, const std::string& header, int64_t value,
                      const std::string& footer, int x, int y, int padding = 0, int anchor = 1);
    void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding = 0,
                      int anchor = 1) {
        DrawNumImage(g, seb, "", value, "", x, y, padding, anchor);
    }
    /// Digits, and whatever signs the animation has after them; gives the width.
    int DrawNumImage(Graphics& g, int seb, const std::string& value, int x, int y, int padding = 0,
                     int anchor = 17);

    // A gauge without a maximum is full.
    void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, const Seb& seb,
                   int bgLeftFrame, int bgRightFrame, int bgMiddleFrame, int fillFrame);
    void DrawGauge(Graphics& g, int x, int y, int w, int value, int max, const Seb& seb,
                   int fillFrame = 3) {
        DrawGauge(g, x, y, w, value, max, seb, 0, 1, 2, fillFrame);
    }
    void DrawRankingGauge(Graphics& g, int x, int y, int w, int value, int max, int color);
    void DrawLifeGauge(Graphics& g, int x, int y, int w, int value, int max);
    /// Of a width below 0: filled from the right. In two passes, the ground (`bg`) before all the fills, several
    /// gauges need fewer changes of the picture.
    void DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max);
    void DrawSoldierGauge(Graphics& g, int x, int y, int w, int value, int max, bool bg);
    /// There and back again within `length` frames.
    static int Easing2(int v0, int v1, int length, int frame, int edging);

    // ---- Balloons over people and buildings, by FUKIDASHI_ (game/menus/window_balloons.cpp). `time`: frames since
    // they appeared.

    static int GetFukidashiY(int y, int fukidashiId, int time);
    void DrawFukidashi(Graphics& g, int x, int y, int fukidashiId, int time);
    void DrawFukidashiOrigin(Graphics& g, int x, int y, int fukidashiId, int time);
    void DrawFukidashiWindow(Graphics& g, int x, int y, int width, bool fukiTail = true);
    /// `src` takes the place of `dest`; -1 is none, and never removes one.
    static bool CheckFukidashiPriority(int src, int dest) { return dest == -1 || src != -1; }
    static int GetFukidashiPriority(int fukidashi) { return fukidashi == -1 ? -1 : 0; }
    /// The glow of a lamp, in a game of high quality.
    void DrawLight(Graphics& g, int x, int y, int seb, int frame, int lightType);
    int GetQualityLevel() const { return save_->ints[SAVEI_QUALITY]; }
    static int GetMainBGM() { return RESSOUND_SND_MAIN1; }

    // ---- People (game/village/human_drawing.cpp). Feet at (x, y).

    /// The character with an animation of resBody_. `flag`: HUMANFLAG_; `headDir` and `face` -1: as in the
    /// animation.
    void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, int chara, int flag = 0,
                   int headDir = -1, int face = -1, const Mount& pet = {});
    /// Only some layers of the frame, for whoever draws something between them.
    void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, int chara, int flag,
                   int headDir, int face, int startLayer, int lastLayer, const Mount& pet = {});
    void DrawResident(Graphics& g, int x, int y, int seb, int frame, int id);
    /// The frame of a body animation, or of a character's motion, after so many ticks.
    int GetBodyFrame(int seb, int frame) const;
    int GetBodyFrame(const Character& chara, int motionId, int frame, bool drow, int posture,
                     int speed = 0) const;
    Ptr<MotionData> GetMotion(const Character& chara, int motionId, bool drow) const;
    /// The same animation for another direction.
    static int GetRotateBody(int baseSeb, int dir);

private:
    AppData() = default;
    void Init();
    void ResetLords();
    int64_t ChangeMoney(int64_t change);

    static inline AppData* instance_ = nullptr;

    // Sound effects asked for in this frame, the last one highest, and when each began last
    Ints playSeTable_ = Ints(RESSOUND_SND_END);
    Array<int64_t> playSeTime_ = Array<int64_t>(RESSOUND_SND_END);
    int playSeCount_ = 0;
};

}  // namespace vadrin::main
