// How a screen's rectangle becomes one that can be touched: the id's control is drawn, highlights are laid over it,
// margins make it easier to hit, and neighbours share what lies between them.
#include <algorithm>
#include <cmath>
#include <tuple>

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/geometry.h"
#include "framework/core/log.h"
#include "framework/media/seb.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/language.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::surface {

namespace {

using Ids = TouchIds;

// Turns the rectangles of the screens into touch components. The AddTouch overloads draw their
// picture, if they have one, and lead to Register, which checks the option, draws the control and
// its highlights, and enlarges the area by the margins in RULES or, during a drag, replaces it.
// Areas are in the coordinates of the Graphics until ToView and in units of the view afterwards.
// ShareMargins then divides overlaps with the components registered before, so the order of
// registration matters. A null result means that nothing can be touched, though the control may
// have been drawn.
struct Rule {
    int id;
    // Added to the drawn rectangle; a negative one draws the edge in.
    int left, right, top, bottom;  // margins
    bool shares;                   // the margin with neighbours that share as well
    bool stays = true;             // within the view
};

// With the margins of ID_SLIST a row from x 100 to 300 can be touched from 20 to 290, before the
// scroll bar's extra is counted.
constexpr Rule RULES[] = {
    {Ids::ID_TITLEMENU, 10, 10, 10, 10, true},
    {Ids::ID_DLGPAGE, 120, 120, 120, 20, true},
    {Ids::ID_DLGCMD, 31, 31, 18, 18, true},
    {Ids::ID_DLGSEL, 16, 16, 8, 8, true},
    {Ids::ID_KEYCLICK, 0, 0, 0, 0, false},
    {Ids::ID_KEYPRESS, 0, 0, 0, 0, true},
    {Ids::ID_KEYDOWN, 0, 0, 0, 0, true},
    {Ids::ID_KEYUP, 0, 0, 0, 0, true},
    {Ids::ID_MAINMENU, 40, 40, 10, 10, true},
    {Ids::ID_SUBMENU, 40, 40, 10, 10, true},
    {Ids::ID_LIST, 240, 240, 10, 10, true},
    {Ids::ID_SLIST, 80, -10, 3, 3, true},
    {Ids::ID_VSCROLLBAR, 20, 40, 0, 0, false},
    {Ids::ID_VSCROLLBTN, 0, 0, 0, 0, false, false},
    {Ids::ID_VSCROLLBAR2, 20, 40, 0, 0, false},
    {Ids::ID_VSCROLLBAR3, 20, 40, 0, 0, false},
    {Ids::ID_VSCROLLBAR4, 5, 40, 0, 0, false},
    {Ids::ID_UNMARKER, 0, 0, 0, 0, false},
    {Ids::ID_CAMERA, 0, 0, 0, 0, false},
    {Ids::ID_ARROW, 0, 0, 0, 0, true},
    {Ids::ID_TRACKBAR, 0, 0, 0, 0, false, false},
    {Ids::ID_PLUS, 0, 0, 0, 0, true},
    {Ids::ID_MINUS, 0, 0, 0, 0, true},
    {Ids::ID_OVER, 0, 0, 0, 0, true},
    {Ids::ID_ARROWPRESS, 0, 0, 0, 0, true},
    {Ids::ID_ARROWPRESS_L, 0, 0, 0, 0, true},
    {Ids::ID_ARROWPRESS_R, 0, 0, 0, 0, true},
    {Ids::ID_SLIST2, 0, 0, 0, 0, false},
    {Ids::ID_ARROW_LEFT, 0, 0, 0, 0, true},
    {Ids::ID_ARROW_RIGHT, 0, 0, 0, 0, true},
};
// RuleOf uses the id as the index, so a rule out of its place stops the build instead of giving
// one control another's margins.
static_assert(std::ranges::all_of(RULES,
                                  [](const Rule& rule) { return &RULES[rule.id] == &rule; }));

const Rule& RuleOf(int id) {
    // Checked before the table is read, as the id comes from the caller.
    if (id < 0 || id >= std::ssize(RULES)) java::lang::ThrowIndex(id, std::size(RULES));
    return RULES[id];
}

// The result has to be used when the option may be null, since a new one is made then.
TouchOption* Add(TouchOption* option, int32_t flags) {
    if (!option) option = TouchOption::Create();
    option->flag |= flags;
    return option;
}

/// A negative value is a mistake of the screen's author, who is not to overlook it.
void StopAtBadValue(int value) {
    Dialog warning(Dialog::DIALOG_WARNING, "GameTouch._addTouch");
    warning.SetText(Language::LT("valueの値が不正です(value=<0>)", std::to_string(value)));
    warning.Show();
    IApplication::GetCurrentApp()->Terminate();
}

bool Contains(const TouchComponent& a, const TouchComponent& b) {
    // Shared edges count as inside, so two equal rectangles contain each other.
    return a.x <= b.x && a.x + a.width >= b.x + b.width && a.y <= b.y &&
           a.y + a.height >= b.y + b.height;
}

/// They overlap, and one of them shares with the other's kind. Of two that contain each other the upper one has it all.
bool Competes(const TouchComponent& a, const TouchComponent& b) {
    const auto sharesWith = [](const TouchComponent& one, int id) {
        // One bit for each kind. By its rule a kind shares just with its own; others have to be
        // named in collisionBits. The ids reach 29, and an id of 32 or more would no longer fit
        // the mask.
        const int kinds = (RuleOf(one.id).shares ? 1 << one.id : 0) |
                          (one.option ? one.option->collisionBits : 0);
        return (kinds & 1 << id) != 0;
    };
    // It is enough that one of the two is willing. Different priorities already settle who gets
    // the touch, so nothing is divided then.
    return a.GetPriority() == b.GetPriority() && (sharesWith(a, b.id) || sharesWith(b, a.id)) &&
           GameView::CheckHitRect(b.x, b.y, b.width, b.height, a.x, a.y, a.width, a.height) &&
           !Contains(a, b) && !Contains(b, a);
}

/// Across or down, whichever costs less; those of one row across, those of one column down.
void Divide(TouchComponent& a, TouchComponent& b) {
    // The tuples hold references, so changes to left, right, upper and lower reach the components
    // themselves.
    auto [left, right] = a.x < b.x ? std::tie(a, b) : std::tie(b, a);
    auto [upper, lower] = a.y < b.y ? std::tie(a, b) : std::tie(b, a);
    const int across = left.x + left.width - right.x, down = upper.y + upper.height - lower.y;
    const bool isSameColumn = a.x == b.x && a.width == b.width;
    const bool isSameRow = a.y == b.y && a.height == b.height;
    if ((across < down && !isSameColumn) || isSameRow) {
        // The halves add up to the whole overlap even if it is odd. With 5 in common the left one
        // loses 2 and the right one starts 3 later and gets 3 narrower, so that they meet without
        // a gap.
        left.width -= across / 2;
        right.x += across - across / 2;
        right.width -= across - across / 2;
    } else {
        upper.height -= down / 2;
        lower.y += down - down / 2;
        lower.height -= down - down / 2;
    }
}

}  // namespace

// --- What screens call

Ptr<TouchComponent> GameView::AddTouch(int id, int value, TouchOption* option) {
    GameView& view = *GetInstance();
    // Without a Graphics no control or highlight is drawn, and the area is already in units of the
    // view.
    return view.Register(nullptr, id, view.GetWholeArea(), value, option);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value,
                                       TouchOption* option) {
    return GetInstance()->Register(&g, id, {x, y, w, h}, value, option);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, Ptr<Image> image, int x, int y, int u,
                                       int v, int w, int h, int value, TouchOption* option) {
    // Drawn before the registration, so that a highlight lies over the image.
    g.DrawImage(image, static_cast<float>(x), static_cast<float>(y), u, v, w, h);
    Ptr<TouchComponent> component = AddTouch(g, id, x, y, w, h, value, option);
    // Replaces the point that Register stored by the one the image was drawn at, which is where an
    // effect such as StartArrow's begins.
    if (component) component->SetPaint(x + g.GetOriginX(), y + g.GetOriginY());
    return component;
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, const Seb& seb, int frame,
                                       int value, TouchOption* option) {
    constexpr int LEFT = 3;  // frame of the arrow to the left
    if (id == ID_DLGPAGE || id == ID_ARROW || id == ID_ARROWPRESS || id == ID_ARROW_LEFT ||
        id == ID_ARROW_RIGHT) {
        // The arrow lights up while it is held. Other ids draw nothing here and just register the
        // frame's rectangle.
        const bool isHeld = GetInstance()->CheckTouch(id, value);
        const int left = isHeld ? TEX_LEFT_ARW_L : TEX_LEFT_ARW;
        const int right = isHeld ? TEX_RIGHT_ARW_L : TEX_RIGHT_ARW;
        DrawImage(g, static_cast<float>(x), static_cast<float>(y), frame == LEFT ? left : right);
    }
    const auto [bx, by, bw, bh] = seb.GetBoundingRect(frame);
    // The bounding rectangle is relative to the point of drawing, so x and y are added.
    Ptr<TouchComponent> component = AddTouch(g, id, x + bx, y + by, bw, bh, value, option);
    // The frame is kept because the touch handlers read the arrow's direction from it.
    if (component) component->SetPaint(x + g.GetOriginX(), y + g.GetOriginY(), frame);
    return component;
}

GameView::Area GameView::GetWholeArea() { return {0, 0, GetGameWidth(), GetGameHeight()}; }

bool GameView::IsScrollBar(int id) {
    return id == ID_VSCROLLBAR || id == ID_VSCROLLBAR2 || id == ID_VSCROLLBAR3 ||
           id == ID_VSCROLLBAR4;
}

// --- The steps

/// Windows of the menu stay in reach below one another.
bool GameView::CanForceRegistTouch(const FormBase& form) {
    auto isMenu = [](const FormBase* one) {
        const auto* window = dynamic_cast<const GameScreen*>(one);
        return window && window->IsMenu();
    };
    // Both have to be menus: a menu below a dialog can't be touched, nor can another screen below
    // a menu.
    return isMenu(&form) && isMenu(FormManager::GetInstance()->GetTopForm().Get());
}

Ptr<TouchComponent> GameView::Register(Graphics* g, int id, Area area, int value,
                                       TouchOption* option) {
    if (id == ID_DLGCMD)
        option = Add(option, TouchOption::FLAG_SAME_ID | TouchOption::FLAG_TOUCH_LIGHT);
    // Has to come before the drawing, which reads args and dragCell from the option without asking
    // whether they are there.
    if (const char* fault = FaultOf(id, option)) {
        Log::Always(fault);
        return nullptr;
    }
    const bool isPressed = CheckFirstTouch(id, value);
    if (isPressed && (IsScrollBar(id) || id == ID_TRACKBAR))
        Add(option, TouchOption::FLAG_TOP_PRIORITY);
    // From here on the area is what can be touched, for a scroll bar just its thumb.
    if (g) area = DrawControl(*g, id, area, value, option);
    const FormManager& forms = *FormManager::GetInstance();
    const Ref<FormBase> drawing = forms.GetCurrentForm();
    // Comes after the drawing, so controls of a covered form still show but get neither highlights
    // nor touches.
    if (!(drawing == forms.GetTopForm()) && !CanForceRegistTouch(*drawing)) return nullptr;
    if (option && option->Check(TouchOption::FLAG_CANCEL_COMPONENT)) return nullptr;
    if (Config::PRINT && value < 0) {
        StopAtBadValue(value);
        return nullptr;
    }
    if (g) {
        // Highlight draws with the same Graphics, so it needs the area before it is converted.
        if (option) Highlight(*g, id, area, value, *option);
        area = ToView(*g, area);
    }
    if (!RegistTouch()) return nullptr;

    // How large this Graphics draws compared with the view: 50 against 100 gives 0.5, and the
    // margins are halved with the window.
    const float scale = g ? g->GetScale() / scaleRatio_ : 1;
    const Area touched = isPressed && IsDragged(id, option)
                             ? DragArea(id, area, scale)
                             : AddMargins(id, area, value, option, scale);
    Ptr<TouchComponent> component =
        AddTouchComponent(id, touched.x, touched.y, touched.w, touched.h, value, option);
    if (!component) return nullptr;
    // The rectangle before its margins. The overloads with a picture replace this point.
    component->SetPaint(area.x, area.y);
    // Done last, because it compares the finished area with the components already in the list.
    ShareMargins(*component);
    return component;
}

/// What a control can't do without; none: it has all.
const char* GameView::FaultOf(int id, const TouchOption* option) {
    // The least that the drawing and the drag handling read: args[0] and args[1] for a bar,
    // dragCell[4] for a slider.
    constexpr int ROWS_AND_VISIBLE = 2, CELLS = 6;
    if (IsScrollBar(id) && (!option || option->args.Length() < ROWS_AND_VISIBLE))
        return "a scroll bar without rows";
    if (id == ID_TRACKBAR && (!option || option->dragCell.Length() < CELLS))
        return "a slider without cells";
    return nullptr;
}

/// A slider, or the thumb of a list that is longer than its place.
bool GameView::IsDragged(int id, const TouchOption* option) {
    // A list that fits keeps its normal margins even while its bar is held. The option is there,
    // as FaultOf has run.
    return id == ID_TRACKBAR || (IsScrollBar(id) && option->args[0] > option->args[1]);
}

/// While it is dragged it follows the finger nearly everywhere.
GameView::Area GameView::DragArea(int id, const Area& control, float scale) {
    constexpr int LEFT = 50, WIDTH = 185, FAR = 1000;
    if (id == ID_TRACKBAR) return GetWholeArea();
    // A thumb at x 300 gives 250 to 435 at scale 1. Its height plays no part: the area reaches
    // from -1000 to 1000, so the finger can't leave it upwards or downwards.
    return {control.x - TruncInt(LEFT * scale), -FAR, TruncInt(WIDTH * scale), 2 * FAR};
}

/// From where the Graphics draws now to units of the view, also for windows drawn smaller.
GameView::Area GameView::ToView(const Graphics& g, Area area) const {
    auto units = [this](float pixel, int from) {
        return static_cast<int>(
            std::lround((pixel - static_cast<float>(from)) * 100 / scaleRatio_));
    };
    const auto [left, top] =
        g.GetTransPoint(static_cast<float>(area.x), static_cast<float>(area.y));
    const auto [right, bottom] =
        g.GetTransPoint(static_cast<float>(area.x + area.w), static_cast<float>(area.y + area.h));
    const int x = units(left, x_), y = units(top, y_);
    // The size is the difference of two rounded edges, not a rounded size, so areas that touch in
    // the drawing still touch here.
    return {x, y, units(right, x_) - x, units(bottom, y_) - y};
}

GameView::Area GameView::AddMargins(int id, Area area, int value, const TouchOption* option,
                                    float scale) {
    const Rule& rule = RuleOf(id);
    int left = area.x, right = area.x + area.w, top = area.y, bottom = area.y + area.h;
    // Four numbers in the option, in the order left, right, top, bottom, replace the margins of
    // the rule; any other count is ignored.
    if (option && option->margin.Length() == 4) {
        left -= option->margin[0], right += option->margin[1];
        top -= option->margin[2], bottom += option->margin[3];
    } else {
        left -= rule.left, right += rule.right, top -= rule.top, bottom += rule.bottom;
    }
    const FormManager& forms = *FormManager::GetInstance();
    if (id == ID_MAINMENU && !(forms.GetCurrentForm() == forms.GetTopForm())) {
        right = area.x + area.w;  // the open sub-menu is there
    } else if (id == ID_SUBMENU && GetComponentId(ID_MAINMENU)) {
        left = area.x;
    } else if (id == ID_SLIST && addScrollMargin_) {
        constexpr int TO_THE_SCROLL_BAR = 120;
        right += TO_THE_SCROLL_BAR;
    } else if (IsScrollBar(id)) {
        // Makes a thumb easier to catch where it is short or lies at an end of the bar.
        constexpr int BEYOND_ITS_ENDS = 20;
        top -= BEYOND_ITS_ENDS, bottom += BEYOND_ITS_ENDS;
    } else if (id == ID_VSCROLLBTN) {
        const bool isBelow = (value & 1) != 0;
        KeepOffCommands(left, right - left, top, bottom, isBelow);
    }
    const auto shrink = [scale](int from, int to) {
        // Scales the margin and leaves the rectangle alone: an edge moved from 100 to 80 ends at
        // 90 with scale 0.5.
        return from + TruncInt(static_cast<float>(to - from) * scale);
    };
    left = shrink(area.x, left), right = shrink(area.x + area.w, right);
    top = shrink(area.y, top), bottom = shrink(area.y + area.h, bottom);
    if (rule.stays && !(option && option->Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT))) {
        // Edges are cut before the size is taken, so an area from -30 to 240 becomes 0 to 240 and
        // isn't shifted.
        left = std::max(left, 0), top = std::max(top, 0);
        right = std::min(right, shrink(0, SurfaceBase::GetGameWidth()));
        bottom = std::min(bottom, shrink(0, SurfaceBase::GetGameHeight()));
    }
    return {left, top, right - left, bottom - top};
}

/// What scrolls a list from above or below ends where commands of a dialog begin.
void GameView::KeepOffCommands(int x, int width, int& top, int& bottom, bool isBelow) const {
    for (int i = 0; i < GetComponentLength(); ++i) {
        const TouchComponent& c = *GetComponent(i);
        const bool isCommand = c.id == ID_DLGCMD || c.id == ID_DLGSEL;
        if (!isCommand || !CheckHitRect(c.x, c.y, c.width, c.height, x, top, width, bottom - top))
            continue;
        // The edge is changed through the reference, so the next command is compared with the
        // strip as already cut. One from 300 to 540 with a command at 400 ends at 400.
        if (isBelow) bottom = c.y;
        else top = c.y + c.height;
    }
}

/// Neighbours whose margins overlap get half of what they share.
void GameView::ShareMargins(TouchComponent& component) {
    for (int i = 0; i < GetComponentLength(); ++i) {
        TouchComponent& other = *GetComponent(i);
        // The component may shrink with each neighbour, and the next one is compared with what is
        // left of it.
        if (&other != &component && Competes(other, component)) Divide(other, component);
    }
}

}  // namespace vadrin::surface
