// Six settings, each of which takes effect as soon as it is changed. Those of the system save are written when the
// window closes, the others with the next saved game.
#include <array>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/i_application.h"
#include "game/menus/boxed_window.h"
#include "game/menus/office/system_saving.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

// The levels run from 0 to 5, as the side keys step modulo this count.
constexpr int LEVELS = 6;          // of a volume
constexpr int FOLLOW_DEVICE = -1;  // the orientation
constexpr int AS_NOW = -2;  // stands for the orientation that the device has when it is chosen
constexpr int FAST = 1;     // the speed

// The order of the choices in a setting is their order on the screen; only the value is stored, so
// it need not match the position.
struct Choice {
    const char* name;
    int value;
};

// One row of the window. Its valueType is the key under which the value is read and written, and
// it also tells apart settings whose values are the same number.
struct Setting {
    const char* name;
    int valueType;
    int count;  // of choices; LEVELS without names are a slider
    std::array<Choice, 3> choices;
    const char *help1, *help2;
    bool stressed = false;  // the second line
    int litWidth = 56;      // behind the Japanese name

    // The volumes leave their choices empty, so the first name is null. Code that reads choices
    // has to ask this first.
    bool IsSlider() const { return !choices[0].name; }
};

constexpr char VOLUME_HELP1[] = "ゲーム中のボリュームを", VOLUME_HELP2[] = "設定します";
// clang-format off
constexpr Setting SETTINGS[] = {
    {"画面", GameView::VALUE_QUALITY, 2, {{{"描画優先", 1}, {"速度優先", 0}}},
     "速度優先にすると一部の演出や", "表示が削除されます", false, 38},
    {"ﾌﾚｰﾑｽｷｯﾌﾟ", GameView::VALUE_FRAMESKIP, 3, {{{"無効", 0}, {"有効", 1}, {"自動", 2}}},
     "ゲーム動作が遅い場合は", "有効にして下さい", true},
    {"ｽﾋﾟｰﾄﾞ", GameView::VALUE_GAMESPEED, 2, {{{"高速", FAST}, {"普通", 0}}},
     "ゲームの動作速度を変更します", "ｹﾞｰﾑをｸﾘｱすると変更できます", true, 38},
    {"BGM", GameView::VALUE_BGM_VOLUME, LEVELS, {}, VOLUME_HELP1, VOLUME_HELP2},
    {"効果音", GameView::VALUE_SE_VOLUME, LEVELS, {}, VOLUME_HELP1, VOLUME_HELP2},
    {"画面回転", GameView::VALUE_ORIENTATION, 2, {{{"自動", FOLLOW_DEVICE}, {"固定", AS_NOW}}},
     "本体の向きに合わせて", "画面を回転するか設定します", false, 50},
};
// clang-format on
constexpr int ROWS = std::size(SETTINGS);

// Keeps no copy of the settings: each one is read through GetTouchValue when it is needed, so the
// picture follows changes made by key and by touch alike. The inherited select_ is the row under
// the cursor and indexes SETTINGS.
class SettingsWindow final : public BoxedWindow {
public:
    SettingsWindow() : BoxedWindow(TYPE_CONFIG) {}

private:
    static constexpr int ROW_HEIGHT = 24, TOUCH_ABOVE = 6;
    /// Of the name's area to touch, from the left edge of the box.
    static constexpr int NAME_END = 40;
    static constexpr int32_t LIT = 0xFF9FBDFF;

    // ---- Choices are counted from the left; what is stored for them is their value.

    int GetShown(const Setting& setting) {
        // Turns the stored value back into a position. A slider needs no search, since its level
        // is its position.
        const int stored = GetTouchValue(setting.valueType, 0);
        if (setting.IsSlider()) return stored;
        for (int i = 0; i < setting.count; ++i) {
            if (setting.choices.at(i).value == stored) return i;
        }
        // A fixed orientation is stored as the device's own value, which is not listed. With 1
        // stored, neither -1 nor -2 matches, and the last choice, the fixed one, is shown; it
        // therefore has to stay last.
        return setting.count - 1;
    }

    static int GetValue(const Setting& setting, int choice) {
        if (setting.IsSlider()) return choice;
        const int value = setting.choices.at(choice).value;
        // The placeholder is replaced here, before anything is stored. The orientation is asked
        // for at each call, so a touch zone carries the one that held when it was painted.
        return value == AS_NOW ? IApplication::GetOrientation() : value;
    }

    /// The fast speed is a reward for the first ending.
    bool IsLocked(const Setting& setting, int choice) const {
        // The type has to be checked as well as the value, because other settings also use 1 as a
        // value.
        return setting.valueType == GameView::VALUE_GAMESPEED &&
               GetValue(setting, choice) == FAST &&
               apdat_->sysSave_->ints[AppData::SYSSAVEI_OPEN_HIGHSPEED] == 0;
    }

    void Step() override {
        ScrollControl(ROWS, ROWS);
        const Setting& setting = SETTINGS[select_];
        if (const int step = CheckSideKeys()) {
            // Adding the count keeps the sum from going negative, so both ends wrap: from choice 0
            // of 3 a step of -1 gives 2, and a slider at 5 goes on to 0.
            const int choice = (GetShown(setting) + step + setting.count) % setting.count;
            // A locked choice is refused and the old value stays. From the normal speed either key
            // leads to the fast one, so neither changes anything until it is unlocked.
            if (!IsLocked(setting, choice))
                SetTouchValue(setting.valueType, GetValue(setting, choice));
        }
        if (!CheckBack()) return;
        // SaveOrTell catches a failed write, so Pop is reached and the player can leave the window
        // in either case.
        SaveOrTell([this] { apdat_->SaveSystem(); });
        Pop();
    }

    // ---- The picture

    void Paint(Graphics& g) override {
        const Inside box(DrawWindow(g, 210, 210, "設定", 4, 4, 39, WNDFLAG_BOX));
        const Pen pen(g, Pen::VALUE);
        for (int row = 0; row < ROWS; ++row) {
            const Setting& setting = SETTINGS[row];
            const int y = box.top + 10 + ROW_HEIGHT * row;
            if (row == select_)
                g.FillRect(box.left + 5, y - 1, Jp() ? setting.litWidth : 54, 14, LIT);
            // Touching the name only moves the cursor to this row. The zone starts far left of the
            // box, so a touch beside the window counts too.
            AddZone(g, GameView::ID_KEYDOWN, -120, box.left + NAME_END, y,
                    GameView::VALUE_SELECT | row);
            pen.Left(setting.name, box.left + 6, y, setting.IsSlider() ? 44 : 53);
            setting.IsSlider() ? DrawSlider(g, box, row, y) : DrawChoices(g, box, row, y);
        }
        const Setting& chosen = SETTINGS[select_];
        const int x = box.left + 15, width = box.right - x;
        pen.Left(chosen.help1, x, box.Footer(), width);
        // Asks about choice 0, which is the fast speed, whatever speed is set now; that choice has
        // to stay first in the table.
        const bool earned = chosen.valueType == GameView::VALUE_GAMESPEED && !IsLocked(chosen, 0);
        if (earned) return;  // the second line tells how to earn it
        pen.In(chosen.stressed ? Pen::WARNING : Pen::VALUE)
            .Left(chosen.help2, x, box.bottom + 22, width);
    }

    static void AddZone(Graphics& g, int id, int left, int right, int y, int value,
                        TouchOption* option = nullptr) {
        // The zone is as high as the row step, so neighbours meet without a gap: row 0 covers
        // box.top + 4 to 28, and row 1 starts at 28.
        GameView::AddTouch(g, id, left, y - TOUCH_ABOVE, right - left, ROW_HEIGHT, value, option);
    }

    void DrawChoices(Graphics& g, const Inside& box, int row, int y) {
        const Setting& setting = SETTINGS[row];
        const int shown = GetShown(setting), width = setting.count == 2 ? 54 : 30;
        for (int i = 0; i < setting.count; ++i) {
            const auto [x0, x1] =
                AppData::GetEvenlyDivisionArea(box.left + 75, box.right - 15, 2, i, setting.count);
            const int center = (x0 + x1) / 2;
            const bool locked = IsLocked(setting, i);
            if (i == shown) g.FillRect(center - width / 2, y - 1, width, 14, LIT);
            Pen(g, locked ? Pen::ABSENT : Pen::VALUE)
                .Center(setting.choices.at(i).name, center, y, width - 2);
            // The first zone begins where the name's ends, and the last runs on past the box.
            // Those between are widened by 2 on both sides.
            const int from = i == 0 ? box.left + NAME_END : x0 - 2;
            const int to = i == setting.count - 1 ? x0 + 238 : x1 + 2;
            const int select = GameView::VALUE_SELECT | row;
            if (locked) {  // its help tells why
                AddZone(g, GameView::ID_KEYDOWN, from, to, y, select);
            } else {
                // One touch does two things: it stores the value and, through the extra value,
                // moves the cursor to the row so that its help appears.
                AddZone(g, GameView::ID_KEYDOWN, from, to, y,
                        Tv(setting.valueType, GetValue(setting, i)),
                        TouchOption::Create()->ExtendValues(select));
            }
        }
        ResourceManager& common = *apdat_->resCom_;
        common.DrawSeb(g, box.left + 68 - GetSwing(), y + 4, AppData::RESCOM_SEB_BARW, 3);
        common.DrawSeb(g, box.right - 15 + GetSwing(), y + 4, AppData::RESCOM_SEB_BARW, 1);
    }

    void DrawSlider(Graphics& g, const Inside& box, int row, int y) {
        const Setting& setting = SETTINGS[row];
        const int select = GameView::VALUE_SELECT | row;
        // Lets a touch carry a key press besides its own value. The minus and plus zones select
        // the row and press left or right, so Step changes the level by the same path as the keys.
        auto presses = [](int key) {
            return TouchOption::Create()->ExtendValues(GameView::VALUE_KEY | key);
        };
        Pen(g, Pen::VALUE).Right(std::to_string(GetShown(setting)), box.left + 63, y);
        AddZone(g, GameView::ID_MINUS, box.left + NAME_END, box.left + 95, y, select,
                presses(GameView::KEYID_LEFT));
        AddZone(g, GameView::ID_PLUS, box.right - 35, box.right + 205, y, select,
                presses(GameView::KEYID_RIGHT));
        const int left = box.left + 100, right = box.right - 40;
        // The bar sets the level directly under valueType. Drag is not given the Graphics, so the
        // origin is added by hand, while AddZone takes coordinates relative to it.
        AddZone(g, GameView::ID_TRACKBAR, left, right, y, setting.valueType,
                TouchOption::Drag(g.GetOriginX() + left, g.GetOriginY() + y - TOUCH_ABOVE,
                                  right - left, ROW_HEIGHT, LEVELS, 1)
                    ->ExtendValues(select));
    }
};

}  // namespace

Ref<SubForm> OpenSettings() { return Open(MakeRef<SettingsWindow>()); }

}  // namespace vadrin::form
