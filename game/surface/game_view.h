// The view of the game: every screen draws into it, and registers on it, while it draws, what can be touched. It is
// 240 units wide unless the pad lies over it. Touches become keys, or values written into the top screen.
//
// Screens that derive from GameScreen are asked first. All coordinates are units of the view, from the origin of the
// Graphics. A touch value holds a value type in its high half and a signed number in the low one: VALUE_SELECT | row.
// Without a type the number is a key id, or just an index.
#pragma once
#include <array>
#include <cstdint>
#include <optional>

#include "framework/core/java/ref.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "framework/shell/touch/touch_option.h"
#include "framework/shell/touch/touch_value.h"
#include "game/names.h"
#include "game/surface/art_sheets.h"
#include "game/surface/game_screen.h"
#include "game/surface/touch_ids.h"

namespace vadrin::surface {

class GameView final : public SurfaceBase, public TouchIds {
public:
    /// Pieces of the view's art.
    static constexpr int TEX_LEFT_ARW = 0, TEX_RIGHT_ARW = 1, TEX_LEFT_ARW_L = 2,
                         TEX_RIGHT_ARW_L = 3, TEX_MINUS = 4, TEX_PLUS = 5, TEX_MINUS_L = 6,
                         TEX_PLUS_L = 7, TEX_MARKER_LEFT = 8, TEX_MARKER_CENTER = 9,
                         TEX_MARKER_RIGHT = 10, TEX_TRACK_BAR = 11, TEX_NOTES = 12;

    static GameView* GetInstance();
    void Load(const JarInflater& archive);

    // ---- Registration, while a screen draws. Each gives the rectangle, or none: only the top screen registers.
    // Ids widen the rectangle by margins of their own, see TouchIds; some draw their control as well.

    static Ptr<TouchComponent> AddTouch(int id, int value = 0, TouchOption* option = nullptr);
    static Ptr<TouchComponent> AddTouch(int id, TouchOption* option) {  // both: the whole view
        return AddTouch(id, 0, option);
    }
    static Ptr<TouchComponent> AddTouch(Graphics& g, int id, int x, int y, int w, int h,
                                        int value = 0, TouchOption* option = nullptr);
    /// Draws this part of the image there.
    static Ptr<TouchComponent> AddTouch(Graphics& g, int id, Ptr<Image> image, int x, int y, int u,
                                        int v, int w, int h, int value = 0,
                                        TouchOption* option = nullptr);
    /// As large as the frame, which the caller draws; the ids of arrows draw theirs.
    static Ptr<TouchComponent> AddTouch(Graphics& g, int id, int x, int y, const Seb& seb,
                                        int frame, int value = 0, TouchOption* option = nullptr);

    // ---- The marker: the first tap on a row with FLAG_MARKER marks it, the second one selects it.

    /// Its frame around an area, `out` further outwards.
    static void DrawMarkerFrame(Graphics& g, float x, float y, float w, float h, float out);
    static void ClearMarker();
    static bool CheckMarker(int id, int value);
    static bool CheckMarker(int64_t key);

    /// An arrow that has been clicked flies off.
    static void StartArrow(const TouchComponent& c, bool showsLeft, bool movesLeft);

    // ---- Values of the top screen

    static Ptr<TouchValueAccessor> GetTouchValueAccessor();
    static TouchValue Get(int type);
    static TouchValue Get(TouchValueAccessor& screen, int type);
    // Only typed values are written; then those that the rectangle carries along (extendValues).
    static void Set(int value, const TouchComponent* component = nullptr);
    static void Set(int type, int value, const TouchComponent* component = nullptr);
    static void Set(TouchValueAccessor& screen, int value, const TouchComponent* component);
    static void Set(TouchValueAccessor& screen, int type, int value,
                    const TouchComponent* component);
    /// VALUE_SELECT or 2, and a number.
    static int Join(int type, int value);

    /// They overlap or touch.
    static bool CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);

    // ---- Pieces of the view's art

    static void DrawImage(Graphics& g, float x, float y, int piece);
    static void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int piece);
    static std::array<float, 4> GetImageRect(int piece);  // from the point it is drawn at

    struct Thumb {
        int top, length;
    };
    /// `value` is the first visible row, `maximum` the last one there is. Type 1: narrower and shorter.
    static Thumb DrawVerticalScroll(Graphics& g, int x, int y, int h, int value, int maximum,
                                    int visibleRows, int type);

    /// A ripple of the piece, or one of the map's (see TouchEffect); the caller may set its speed.
    static TouchEffect& AddEffect(int id, float x, float y, int piece,
                                  const TouchComponent* component);

    // ---- Layout. The last column and row of a view may show in part: fill one more than the size.

    int GetGameHeight() override;
    /// How much of each side the soft keys cover that the pad draws over the view; else 0.
    static int GetSideSoftWidth();

    void OnTouchEvent(TouchEvent& event) override;
    void BeginTouchRegist(Graphics& g) override;
    void EndTouchRegist(Graphics& g) override;
    void Draw(Graphics& g) override;
    bool IsGameSurface() override { return true; }
    void RotateClear() override { ClearMarker(); }
    bool CanForceRegistTouch(const FormBase& form) override;
    using SurfaceBase::CanForceRegistTouch;
    void OnKeyDown(int32_t key) override;
    using SurfaceBase::OnKeyDown;

private:
    static constexpr int64_t NO_MARK = -1;

    struct Area {
        int x, y, w, h;
    };

    GameView();
    void DrawTouchLines(Graphics& g);
    static void DrawFps(Graphics& g);
    Area GetWholeArea();
    static bool IsScrollBar(int id);

    // Registration (game_view_register.cpp, game_view_controls.cpp). None: the view isn't drawn into.
    Ptr<TouchComponent> Register(Graphics* g, int id, Area area, int value, TouchOption* option);
    Area ToView(const Graphics& g, Area area) const;
    static const char* FaultOf(int id, const TouchOption* option);
    static bool IsDragged(int id, const TouchOption* option);
    // `scale`: of the control, 1 but in windows that are drawn smaller
    Area DragArea(int id, const Area& control, float scale);
    Area AddMargins(int id, Area area, int value, const TouchOption* option, float scale);
    void KeepOffCommands(int x, int width, int& top, int& bottom, bool isBelow) const;
    void ShareMargins(TouchComponent& component);
    Area DrawControl(Graphics& g, int id, Area area, int value, TouchOption* option);
    static Area DrawTrackBar(Graphics& g, Area area, int position, int cells);
    Area DrawScrollBar(Graphics& g, int id, Area area, int value, TouchOption& option);
    void Highlight(Graphics& g, int id, Area area, int value, const TouchOption& option);

    // The end of a frame (game_view_lists.cpp)
    void AddEdges(TouchComponent* bar);
    void YieldToRows(TouchComponent& bar);
    void DrawMarker(Graphics& g, Area area);

    // Touches (game_view_dispatch.cpp)
    void OnTouchTitleMenu(const TouchEvent& event, const TouchComponent& c);
    void OnTouchCommand(const TouchEvent& event, const TouchComponent& c);
    void OnTouchRow(const TouchEvent& event, const TouchComponent& c);
    void OnTouchMainMenu(const TouchEvent& event, const TouchComponent& c);
    void OnTouchKeyClick(const TouchEvent& event, const TouchComponent& c);
    void OnTouchKeyPress(const TouchEvent& event, const TouchComponent& c);
    void OnTouchKeyDown(const TouchEvent& event, const TouchComponent& c, int32_t type);
    void OnTouchArrow(const TouchEvent& event, const TouchComponent& c, bool isLeft);
    void OnTouchArrowPress(const TouchEvent& event, const TouchComponent& c);
    void OnTouchVScrollBar(const TouchEvent& event, const TouchComponent& c);
    void OnTouchVScrollButton(const TouchEvent& event, const TouchComponent& c);
    void OnTouchUnMarker(const TouchEvent& event);

    ArtSheets art_;
    int64_t markComponentKey_ = NO_MARK;  // the marked row, which the next tap chooses
    int markComponentFrame_ = 0;          // of its frame's animation
    std::optional<Area> marked_;          // where it has been drawn in this frame
    bool addScrollMargin_ = false;        // rows reach over their scroll bar
    int loopFrame_ = 0;                   // highlights blink by it
};

}  // namespace vadrin::surface
