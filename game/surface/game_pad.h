// The keys on the screen. The pad lies behind the view, or over its lower corners, paints the bands that the view
// leaves free, and turns touches on its keys into keys of the canvas. The surface manager chooses its mode in every
// frame. Coordinates are units of the pad: 320 of them are as wide as 240 of the view.
#pragma once
#include <cstdint>

#include "framework/core/java/ref.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/text/font.h"
#include "game/names.h"
#include "game/surface/art_sheets.h"

namespace vadrin::surface {

class GamePad final : public SurfaceBase {
public:
    static constexpr int MODE_FULL = 0;   // soft keys, directions, clock and battery below the view
    static constexpr int MODE_PLAIN = 1;  // a bar of soft keys
    static constexpr int MODE_OVERLAP = 2;  // soft keys over the lower corners of the view

    // Keys
    static constexpr int ID_SOFT1 = 0, ID_SOFT2 = 1, ID_SOFT3 = 2, ID_SOFT4 = 3;
    static constexpr int ID_SOFTM = 4;  // the third or fourth soft key alone, in the middle
    static constexpr int ID_WEB = 5;    // in the place of the left soft key
    static constexpr int ID_UP = 6, ID_DOWN = 7, ID_LEFT = 8, ID_RIGHT = 9, ID_SELECT = 10;
    // The developer's
    static constexpr int ID_DEBUG = 11;    // his menu
    static constexpr int ID_SKIP = 12;     // held: the game runs fast
    static constexpr int ID_DIALOG = 13;   // held: through all that is said
    static constexpr int ID_HITTEST = 14;  // shows what can be touched
    static constexpr int ID_SLOW = 15, ID_OPTION = 16, ID_LAYOUT = 17, ID_PAUSE = 18;
    static constexpr int ID_CAPTCHA = 19;                  // screenshots
    static constexpr int ID_HIDE = 20;                     // his keys and lines go, and come back
    static constexpr int ID_PAD_ON = 21, ID_PAD_OFF = 22;  // change to the full pad, to the bar

    static constexpr int SOFT_W = 82;  // a column of soft keys at the side
    static constexpr int SIZE_FULL = 160, SIZE_PLAIN = 65, SIZE_PLAIN_MIN = 48;  // heights

    static GamePad* GetInstance();
    void Load(const JarInflater& archive);

    int GetMode() const { return mode_; }
    void SetMode(int mode) { mode_ = mode; }
    /// There is room for the full pad: the player may choose.
    void SetFullPossible(bool possible) { isFullPossible_ = possible; }

    struct Area {
        float left, right, centre;
    };
    /// Cell `index` of `max` equal ones between left and right.
    static Area GetDivisionArea(float left, float right, float padding, int index, int max);
    static constexpr bool IsSoftLabelID(int id) {
        return id >= ID_SOFT1 && id <= ID_WEB && id != ID_SOFTM;
    }

    // For developers. Layout mode 1 makes the view no higher than the lowest screen has it.
    void SetLayoutMode(int mode);
    int GetLayoutMode() const { return layoutMode_; }
    void SetOptionPage(int page) { optionPage_ = page; }
    int GetOptionPage() const { return optionPage_; }
    bool visibleTouchRange_ = false;
    bool hide_ = false;

    static inline bool versionVisible_ = true;  // until the title screen has gone

    void OnTouchEvent(TouchEvent& event) override;
    void Draw(Graphics& g) override;
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}

private:
    GamePad();

    // The pad as a whole (game_pad_draw.cpp)
    struct Bands;
    Bands MeasureBands() const;
    void DrawBands(Graphics& g, const Bands& bands) const;
    void DrawFull(Graphics& g, const Bands& bands);
    void DrawPlain(Graphics& g, const Bands& bands);
    void DrawOverlap(Graphics& g, const Bands& bands);
    void DrawOuterSoftKeys(Graphics& g, int x1, int x2, int y);
    void DrawOptionRow(Graphics& g, const Bands& bands);
    bool ShowsDebugKeys() const;
    void DrawWatch(Graphics& g, int x, int y) const;
    void DrawBattery(Graphics& g, int x, int y) const;
    void DrawVersion(Graphics& g, int x, int y, bool bold) const;

    // One key (game_pad_keys.cpp)
    void AddTouch(Graphics& g, int x, int y, int id, int value, bool enable = true);
    void DrawKey(Graphics& g, int x, int y, int id, bool enable);
    void DrawLabel(Graphics& g, float x, float y, int id) const;
    void DrawPiece(Graphics& g, float x, float y, const ArtPiece& piece) const;
    static const SoftLabel& GetLabel(int id);
    std::string GetDebugLabel(int id) const;
    static bool HasText(int id);
    static bool IsWebKey();

    void StartRipple(const TouchComponent& component);
    void ChooseMode(int mode);
    void OnTouchSwitch(const TouchEvent& event);
    void OnTouchDebugKey(const TouchEvent& event);
    bool IsLongPress(const TouchEvent& event, int64_t& begin, int64_t duration) const;

    ArtSheets art_;
    Font font_;
    int mode_ = MODE_PLAIN;
    bool isFullPossible_ = false;
    bool hasOuterMargins_ = true;  // left and right key; tablets of release 3 have none
    int64_t webTouchBegin_ = 0;    // 0: not pressed

    static constexpr int OPTION_PAGES = 2;
    int64_t padTouchBegin_ = 0;
    bool isSwitchSpent_ = false;  // by a long press: letting go is no click
    bool hideDebugButton_ = false;
    int optionPage_ = 0, layoutMode_ = 0;
};

}  // namespace vadrin::surface
