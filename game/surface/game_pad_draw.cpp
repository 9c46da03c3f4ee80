// The pad as a whole: the bands beside the view, and which keys there are in each mode.
#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/log.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/game_view.h"
#include "game/surface/pad_art.h"

namespace vadrin::surface {

/// Where the pad can be seen. Pixels: above and below the view; units: the whole pad and its lower band.
struct GamePad::Bands {
    int above, below;
    int width, height, bottom;
    int Top() const { return height - bottom; }  // of the lower band
};

// The first two are the strips of the pad that the view leaves free, and they turn negative where
// the view reaches beyond the pad. The scale is a percentage: 480 pixels at 150 are 320 units. The
// added 0.01 keeps a result just below a whole number from losing a unit.
GamePad::Bands GamePad::MeasureBands() const {
    const GameView& view = *GameView::GetInstance();
    const int above = view.GetY() - y_;
    const int below = y_ + height_ - view.GetY() - view.GetHeight();
    auto units = [this](int pixels) {
        return TruncInt(static_cast<float>(pixels) * 100 / scaleRatio_ + 0.01f);
    };
    return {above, below, units(width_), units(height_), units(below)};
}

void GamePad::Draw(Graphics& g) {
    try {
        const Font::FullSize labels;
        g.SetRenderRect(x_, y_, width_, height_);
        const FontScope font(g, font_);
        const Bands bands = MeasureBands();
        // The bands are measured in pixels and so come before the scale is set; the keys after it
        // are placed in units.
        DrawBands(g, bands);
        g.Scale(scaleRatio_);
        if (mode_ == MODE_FULL) DrawFull(g, bands);
        if (mode_ == MODE_PLAIN) DrawPlain(g, bands);
        if (mode_ == MODE_OVERLAP) DrawOverlap(g, bands);
    } catch (const std::exception& error) {  // the rest of the frame is worth more than the pad
        Log::Always("pad: " + std::string(error.what()));
    }
    // Stands behind the catch, so that scale and render rectangle are reset even when drawing the
    // pad has failed.
    g.Scale(100);
    g.ClearRenderRect();
}

void GamePad::DrawBands(Graphics& g, const Bands& bands) const {
    const float width = static_cast<float>(width_), height = static_cast<float>(height_);
    if (bands.above > 0) {  // a narrow band shows the lower part of its picture
        const float above = static_cast<float>(bands.above);
        // Never less than the picture's own height, so a low band cuts it instead of squeezing it.
        // With a picture 100 high, a band of 30 starts it at -70 and shows its last 30; a band
        // higher than that stretches it.
        const float picture = std::max(above, static_cast<float>(PadArt::TEX_BG_HIDE2_TOP.h));
        art_.Draw(g, PadArt::TEX_BG_HIDE2_TOP, 0, above - picture, width, picture);
    }
    const float below = static_cast<float>(bands.below);
    if (mode_ == MODE_FULL) {
        // The full pad's background is always fitted to the exact height of the band. The
        // overlapping pad has no lower background, as neither branch is for it.
        art_.Draw(g, PadArt::TEX_BG_SHOW, 0, height - below - 0.5f, width, below);
    } else if (mode_ == MODE_PLAIN && bands.below > 0) {
        const float picture = std::max(below, static_cast<float>(PadArt::TEX_BG_HIDE2_BOTTOM.h));
        // Begins one pixel higher and is one pixel taller, so it overlaps the view's edge while
        // its lower end stays in place. What is too high runs out below the pad.
        art_.Draw(g, PadArt::TEX_BG_HIDE2_BOTTOM, 0, height - below - 1, width, picture + 1);
    }
}

// All but the switch at the bottom hangs from the upper edge of the lower band. A key value of 0
// marks keys that OnTouchEvent handles by their id alone.
void GamePad::DrawFull(Graphics& g, const Bands& bands) {
    const int top = bands.Top();
    AddTouch(g, 104, top, ID_UP, Canvas::KEY_UP);
    AddTouch(g, 106, top + 107, ID_DOWN, Canvas::KEY_DOWN);
    AddTouch(g, 79, top + 27, ID_LEFT, Canvas::KEY_LEFT);
    AddTouch(g, 186, top + 25, ID_RIGHT, Canvas::KEY_RIGHT);
    AddTouch(g, 121, top + 41, ID_SELECT, Canvas::KEY_SELECT);
    if (ShowsDebugKeys()) {
        AddTouch(g, 5, top + 80, ID_DEBUG, Canvas::KEY_0);
        AddTouch(g, 243, top + 110, ID_SKIP, Canvas::KEY_4);
        if (!Config::PTW) {
            AddTouch(g, 243, top + 90, ID_DIALOG, Canvas::KEY_6);
            AddTouch(g, 243, top + 64, ID_HITTEST, 0);
        }
    }
    DrawOuterSoftKeys(g, 5, 243, top + 7);
    // The last digit ends 30 units left of x, at 290, which leaves the battery its place from 292
    // on.
    DrawWatch(g, 320, top + 143);
    DrawBattery(g, 292, top + 142);
    AddTouch(g, 5, bands.height - 28, ID_PAD_OFF, 0);
    DrawVersion(g, 277, top + 45, false);
}

void GamePad::DrawPlain(Graphics& g, const Bands& bands) {
    const int top = bands.Top();
    const int y = top + (Config::DEBUG ? 4 : 7);
    // At a width of 320 this is 243, the same column as in the full pad.
    DrawOuterSoftKeys(g, 5, bands.width - 77, y);

    const int half = PadArt::TEX_BUTTON.w / 2;
    const bool has3 = GetLabel(ID_SOFT3).has_value(), has4 = GetLabel(ID_SOFT4).has_value();
    // Two middle keys take the inner cells of four. At a width of 320 their centres are 121 and
    // 198.5, the latter cut to 198.
    if (has3 && has4) {
        auto centre = [&bands](int cell) {
            return GetDivisionArea(5, static_cast<float>(bands.width - 5), 0, cell, 4).centre;
        };
        AddTouch(g, TruncInt(centre(1)) - half, y, ID_SOFT3, Canvas::KEY_SOFT3, HasText(ID_SOFT3));
        AddTouch(g, TruncInt(centre(2)) - half, y, ID_SOFT4, Canvas::KEY_SOFT4, HasText(ID_SOFT4));
    } else if (has3 || has4) {
        // A single one moves to the middle under an id of its own but still sends the key of the
        // label that exists.
        AddTouch(g, bands.width / 2 - half, y, ID_SOFTM,
                 has3 ? Canvas::KEY_SOFT3 : Canvas::KEY_SOFT4, HasText(ID_SOFTM));
    }
    if (hide_) {
        // A click here brings the hidden keys back. This has to come before the test for debug
        // keys, or the row would still be drawn.
        AddTouchComponent(ID_HIDE, 0, bands.height - 30, bands.width, 35, 0);  // unseen
    } else if (ShowsDebugKeys()) {
        DrawOptionRow(g, bands);
        return DrawVersion(g, bands.width / 2, top + 14, false);  // the row has its place
    } else if (isFullPossible_ && !has3 && !has4) {               // those need the place
        AddTouch(g, 122, bands.height - 28, ID_PAD_ON, 0);
    }
    // The line sits 45 units down and needs its own height below that. For a font size of 14 the
    // limit is 59: a bar of 65 shows the version, one of 48 doesn't.
    if (bands.bottom >= 45 + font_.GetSize()) DrawVersion(g, 277, top + 45, false);
}

// Screenshots are taken without these keys; a long press on one of the pad switches turns them off
// and on.
bool GamePad::ShowsDebugKeys() const {
    return Config::DEBUG && !hideDebugButton_ && !FormManager::GetInstance()->IsCapturing();
}

/// The developer's keys along the lower edge of the bar.
void GamePad::DrawOptionRow(Graphics& g, const Bands& bands) {
    constexpr int CELLS = 7, NONE = -1;
    // ID_OPTION has the same cell on both pages, so repeated taps at one place turn the pages.
    // ID_SKIP keeps its cell too.
    constexpr int PAGES[OPTION_PAGES][CELLS] = {
        {ID_OPTION, ID_HITTEST, ID_LAYOUT, ID_DEBUG, ID_SKIP, ID_SLOW, ID_HIDE},
        {ID_OPTION, ID_CAPTCHA, ID_PAUSE, NONE, ID_SKIP, NONE, ID_PAD_ON}};
    constexpr float WIDTH = PadArt::TEX_NARROW.w;
    for (int cell = 0; cell < CELLS; ++cell) {
        // SetOptionPage takes any number, so it is brought into the range of the table here.
        const int id = PAGES[Mod(optionPage_, OPTION_PAGES)][cell];
        if (id == NONE) continue;
        const Area area = GetDivisionArea(3, static_cast<float>(bands.width - 3), 0, cell, CELLS);
        // The first key lies flush with the left edge of its cell and the fourth with the right
        // edge of its own; the others are centred.
        const float x = cell == 0   ? area.left
                        : cell == 3 ? area.right - WIDTH
                                    : area.centre - WIDTH / 2;
        // The keys left at 0 act through their id in OnTouchEvent.
        const int32_t key = id == ID_DEBUG  ? Canvas::KEY_0
                            : id == ID_SKIP ? Canvas::KEY_4
                            : id == ID_SLOW ? Canvas::KEY_ASTERISK
                                            : 0;
        AddTouch(g, TruncInt(x), bands.height - 21, id, key);
    }
}

void GamePad::DrawOverlap(Graphics& g, const Bands& bands) {
    if (const int safe = GetBezellessSafeArea().Bottom; safe > 0) {
        ArtPiece strip = PadArt::TEX_SAFE_AREA;
        // The cut-out gets the height it is drawn at, so the strip is not stretched vertically.
        strip.h = safe;
        art_.Draw(g, strip, 0, static_cast<float>(bands.height - safe),
                  static_cast<float>(bands.width), static_cast<float>(safe));
    }
    const int right = bands.width - PadArt::TEX_SOFT2_FRAME.w;
    const float frameY = static_cast<float>(bands.height - PadArt::TEX_SOFT1_FRAME.h);
    // Frames are drawn before the keys so that they lie beneath them, and only where there is a
    // label to frame.
    if (GetLabel(ID_SOFT1)) DrawPiece(g, 0, frameY, PadArt::TEX_SOFT1_FRAME);
    if (GetLabel(ID_SOFT2))
        DrawPiece(g, static_cast<float>(right), frameY, PadArt::TEX_SOFT2_FRAME);
    const int y = bands.height - 39;
    DrawOuterSoftKeys(g, 3, right + 9, y);
    const FormManager& forms = *FormManager::GetInstance();
    if (Config::DEBUG && !forms.IsPause() && !forms.IsCapturing()) {
        AddTouch(g, right + 9, bands.height - 85, ID_SKIP, Canvas::KEY_4);
        AddTouch(g, right + 9, bands.height - 115, ID_HITTEST, 0);
    }

    const FormBase* top = forms.GetTopForm().Get();
    // The cast gives null for a missing form as well as for one of another type, so it needs no
    // test before it.
    const auto* window = dynamic_cast<const GameScreen*>(top);
    if (top && top->GetId() == AppData::FORMID_SUB && window && window->IsMenuWatchDisp()) {
        // The same arrangement as in the full pad: the digits end at width - 28, two units before
        // the battery, which sits one unit higher.
        DrawWatch(g, bands.width + 2, y - 19);
        DrawBattery(g, bands.width - 26, bands.height - 59);
    }
    DrawVersion(g, bands.width - 42, bands.height - 63, true);
}

/// The left soft key may be the web key, with the maker's notice beside it.
void GamePad::DrawOuterSoftKeys(Graphics& g, int x1, int x2, int y) {
    // The web key sends the same key as the left soft key it replaces, but is enabled without
    // asking for a label.
    if (IsWebKey()) {
        AddTouch(g, x1, y, ID_WEB, Canvas::KEY_SOFT1);
        const ArtPiece& notice =
            Language::Japanese() ? PadArt::TEX_COPYLIGHT : PadArt::TEX_COPYLIGHT_EN;
        // The overlapping pad has its keys 39 units above the lower edge, so 41 further down would
        // be off the pad; the notice goes above the key there.
        const int below = mode_ == MODE_OVERLAP ? -20 : 41;
        DrawPiece(g, static_cast<float>(x1 + 10), static_cast<float>(y + below), notice);
    } else {
        AddTouch(g, x1, y, ID_SOFT1, Canvas::KEY_SOFT1, HasText(ID_SOFT1));
    }
    AddTouch(g, x2, y, ID_SOFT2, Canvas::KEY_SOFT2, HasText(ID_SOFT2));
}

/// Hours and minutes, the minutes ending 30 units left of x.
void GamePad::DrawWatch(Graphics& g, int x, int y) const {
    // Hour and minute come from one reading, so they fit together even when the minute changes
    // while drawing.
    const JCalendar now = JCalendar::GetInstance();
    const int hour = now.Get(JCalendar::HOUR_OF_DAY), minute = now.Get(JCalendar::MINUTE);
    auto draw = [&](int left, const ArtPiece& piece) {
        DrawPiece(g, static_cast<float>(x - left), static_cast<float>(y), piece);
    };
    // Only the hour drops its leading zero: five past nine is 9:05, and midnight begins with a
    // single 0.
    if (hour >= 10) draw(70, PadArt::Digit(hour / 10));
    draw(61, PadArt::Digit(hour % 10));
    draw(52, PadArt::TEX_COLON);
    draw(47, PadArt::Digit(minute / 10));
    draw(38, PadArt::Digit(minute % 10));
}

void GamePad::DrawBattery(Graphics& g, int x, int y) const {
    // A full battery gives one level more than there are pictures, which the clamp below takes
    // back: with four levels, 74 percent is level 2, and 100 percent would be 4 and becomes 3.
    // Charging has one picture, whatever the level.
    const int level = IApplication::GetBattery() * PadArt::BATTERY_LEVELS / 100;
    const ArtPiece piece = IApplication::IsBatteryCharging()
                               ? PadArt::TEX_BATTERY_CHARGE
                               : PadArt::Battery(std::clamp(level, 0, PadArt::BATTERY_LEVELS - 1));
    DrawPiece(g, static_cast<float>(x), static_cast<float>(y), piece);
}

void GamePad::DrawVersion(Graphics& g, int x, int y, bool bold) const {
    if (!versionVisible_ || (Config::DEBUG && FormManager::GetInstance()->IsCapturing())) return;
    std::string text = std::to_string(AppData::APPLI_VERSION);
    // The point goes behind the first digit: 123 is shown as "ver 1.23".
    text = "ver " + text.insert(1, ".");
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE && Config::BUILD_TYPE == 1) text += "-k";
    g.SetColor(Graphics::WHITE);
    const float left = static_cast<float>(x), top = static_cast<float>(y);
    if (bold) {
        g.DrawStringBold(text, left, top, Graphics::GetColorOfRGB(30, 30, 30),
                         Graphics::ANCHOR_CENTER);
    } else {
        g.DrawString(text, left, top, Graphics::ANCHOR_CENTER);
    }
}

}  // namespace vadrin::surface
