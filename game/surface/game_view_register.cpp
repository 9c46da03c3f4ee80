// How a screen's rectangle becomes one that can be touched: the id's control is drawn, highlights are laid over it,
// margins make it easier to hit, and neighbours share what lies between them.
#include <algorithm>
#include <cmath>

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

struct Rule {
    int left, right, top, bottom;  // margins
    bool shares;                   // the margin with neighbours that share as well
    bool stays = true;             // within the view
};

constexpr Rule RULES[] = {
    {10, 10, 10, 10, true},      // ID_TITLEMENU
    {120, 120, 120, 20, true},   // ID_DLGPAGE
    {31, 31, 18, 18, true},      // ID_DLGCMD
    {16, 16, 8, 8, true},        // ID_DLGSEL
    {0, 0, 0, 0, false},         // ID_KEYCLICK
    {0, 0, 0, 0, true},          // ID_KEYPRESS
    {0, 0, 0, 0, true},          // ID_KEYDOWN
    {0, 0, 0, 0, true},          // ID_KEYUP
    {40, 40, 10, 10, true},      // ID_MAINMENU
    {40, 40, 10, 10, true},      // ID_SUBMENU
    {240, 240, 10, 10, true},    // ID_LIST
    {80, -10, 3, 3, true},       // ID_SLIST
    {20, 40, 0, 0, false},       // ID_VSCROLLBAR
    {0, 0, 0, 0, false, false},  // ID_VSCROLLBTN
    {20, 40, 0, 0, false},       // ID_VSCROLLBAR2
    {20, 40, 0, 0, false},       // ID_VSCROLLBAR3
    {5, 40, 0, 0, false},        // ID_VSCROLLBAR4
    {0, 0, 0, 0, false},         // ID_UNMARKER
    {0, 0, 0, 0, false},         // ID_CAMERA
    {0, 0, 0, 0, true},          // ID_ARROW
    {0, 0, 0, 0, false, false},  // ID_TRACKBAR
    {0, 0, 0, 0, true},          // ID_PLUS
    {0, 0, 0, 0, true},          // ID_MINUS
    {0, 0, 0, 0, true},          // ID_OVER
    {0, 0, 0, 0, true},          // ID_ARROWPRESS
    {0, 0, 0, 0, true},          // ID_ARROWPRESS_L
    {0, 0, 0, 0, true},          // ID_ARROWPRESS_R
    {0, 0, 0, 0, false},         // ID_SLIST2
    {0, 0, 0, 0, true},          // ID_ARROW_LEFT
    {0, 0, 0, 0, true},          // ID_ARROW_RIGHT
};

const Rule& RuleOf(int id) {
    if (id < 0 || id >= static_cast<int>(std::size(RULES)))
        java::lang::ThrowIndex(id, std::size(RULES));
    return RULES[id];
}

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

}  // namespace

// --- What screens call

Ptr<TouchComponent> GameView::AddTouch(int id, int value, TouchOption* option) {
    GameView& view = *GetInstance();
    return view.Register(nullptr, id, view.GetWholeArea(), value, option);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value,
                                       TouchOption* option) {
    return GetInstance()->Register(&g, id, {x, y, w, h}, value, option);
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, Ptr<Image> image, int x, int y, int u,
                                       int v, int w, int h, int value, TouchOption* option) {
    g.DrawImage(image, static_cast<float>(x), static_cast<float>(y), u, v, w, h);
    Ptr<TouchComponent> component = AddTouch(g, id, x, y, w, h, value, option);
    if (component) component->SetPaint(x + g.GetOriginX(), y + g.GetOriginY());
    return component;
}

Ptr<TouchComponent> GameView::AddTouch(Graphics& g, int id, int x, int y, const Seb& seb, int frame,
                                       int value, TouchOption* option) {
    constexpr int LEFT = 3;  // frame of the arrow to the left
    if (id == ID_DLGPAGE || id == ID_ARROW || id == ID_ARROWPRESS || id == ID_ARROW_LEFT ||
        id == ID_ARROW_RIGHT) {
        const bool isHeld = GetInstance()->CheckTouch(id, value);
        const int left = isHeld ? TEX_LEFT_ARW_L : TEX_LEFT_ARW;
        const int right = isHeld ? TEX_RIGHT_ARW_L : TEX_RIGHT_ARW;
        DrawImage(g, static_cast<float>(x), static_cast<float>(y), frame == LEFT ? left : right);
    }
    const auto [bx, by, bw, bh] = seb.GetBoundingRect(frame);
    Ptr<TouchComponent> component = AddTouch(g, id, x + bx, y + by, bw, bh, value, option);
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
    return isMenu(&form) && isMenu(FormManager::GetInstance()->GetTopForm().Get());
}

Ptr<TouchComponent> GameView::Register(Graphics* g, int id, Area area, int value,
                                       TouchOption* option) {
    if (id == ID_DLGCMD)
        option = Add(option, TouchOption::FLAG_SAME_ID | TouchOption::FLAG_TOUCH_LIGHT);
    const bool lacksRows = IsScrollBar(id) && (!option || option->args.Length() < 2);
    const bool lacksCells = id == ID_TRACKBAR && (!option || option->dragCell.Length() < 6);
    if (lacksRows || lacksCells) {
        Log::Always(lacksRows ? "a scroll bar without rows" : "a slider without cells");
        return nullptr;
    }
    const bool isPressed = CheckFirstTouch(id, value);
    if (isPressed && (IsScrollBar(id) || id == ID_TRACKBAR))
        Add(option, TouchOption::FLAG_TOP_PRIORITY);
    if (g) area = DrawControl(*g, id, area, value, option);
    const FormManager& forms = *FormManager::GetInstance();
    const Ref<FormBase> drawing = forms.GetCurrentForm();
    if (!(drawing == forms.GetTopForm()) && !CanForceRegistTouch(*drawing)) return nullptr;
    if (option && option->Check(TouchOption::FLAG_CANCEL_COMPONENT)) return nullptr;
    if (Config::PRINT && value < 0) {
        StopAtBadValue(value);
        return nullptr;
    }
    if (g) {
        if (option) Highlight(*g, id, area, value, *option);
        area = ToView(*g, area);
    }
    if (!RegistTouch()) return nullptr;

    Area touched = AddMargins(id, area, value, option);
    // A slider and a thumb that are being dragged follow the finger wherever it goes.
    if (isPressed && id == ID_TRACKBAR) touched = GetWholeArea();
    if (isPressed && IsScrollBar(id) && option->args[0] > option->args[1])
        touched = {area.x - 50, -1000, 185, 2000};
    Ptr<TouchComponent> component =
        AddTouchComponent(id, touched.x, touched.y, touched.w, touched.h, value, option);
    if (!component) return nullptr;
    component->SetPaint(area.x, area.y);
    ShareMargins(*component);
    return component;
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
    return {x, y, units(right, x_) - x, units(bottom, y_) - y};
}

GameView::Area GameView::AddMargins(int id, Area area, int value, const TouchOption* option) {
    const Rule& rule = RuleOf(id);
    int left = area.x, right = area.x + area.w, top = area.y, bottom = area.y + area.h;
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
        right += 120;
    } else if (IsScrollBar(id)) {
        top -= 20, bottom += 20;
    } else if (id == ID_VSCROLLBTN) {
        // Above and below a list, but not over the commands of a dialog
        for (int i = 0; i < GetComponentLength(); ++i) {
            const TouchComponent& c = *GetComponent(i);
            if ((c.id != ID_DLGCMD && c.id != ID_DLGSEL) ||
                !CheckHitRect(c.x, c.y, c.width, c.height, left, top, right - left, bottom - top))
                continue;
            if (value & 1) {
                bottom = c.y;
            } else {
                top = c.y + c.height;
            }
        }
    }
    if (rule.stays && !(option && option->Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT))) {
        left = std::max(left, 0), top = std::max(top, 0);
        right = std::min(right, SurfaceBase::GetGameWidth());
        bottom = std::min(bottom, SurfaceBase::GetGameHeight());
    }
    return {left, top, right - left, bottom - top};
}

/// Neighbours whose margins overlap get half of what they share.
void GameView::ShareMargins(TouchComponent& component) {
    auto bits = [](const TouchComponent& c) {
        return (RuleOf(c.id).shares ? 1 << c.id : 0) | (c.option ? c.option->collisionBits : 0);
    };
    auto contains = [](const TouchComponent& a, const TouchComponent& b) {
        return a.x <= b.x && a.x + a.width >= b.x + b.width && a.y <= b.y &&
               a.y + a.height >= b.y + b.height;
    };
    for (int i = 0; i < GetComponentLength(); ++i) {
        TouchComponent& other = *GetComponent(i);
        if (&other == &component || other.GetPriority() != component.GetPriority() ||
            ((bits(other) & 1 << component.id) == 0 && (bits(component) & 1 << other.id) == 0) ||
            !CheckHitRect(component.x, component.y, component.width, component.height, other.x,
                          other.y, other.width, other.height) ||
            contains(component, other) || contains(other, component))  // the upper one has it all
            continue;
        const bool isLeft = other.x < component.x, isAbove = other.y < component.y;
        TouchComponent& first = isLeft ? other : component;
        TouchComponent& second = isLeft ? component : other;
        TouchComponent& upper = isAbove ? other : component;
        TouchComponent& lower = isAbove ? component : other;
        const int across = first.x + first.width - second.x;
        const int down = upper.y + upper.height - lower.y;
        const bool isSameColumn = other.x == component.x && other.width == component.width;
        const bool isSameRow = other.y == component.y && other.height == component.height;
        if ((across < down && !isSameColumn) || isSameRow) {
            first.width -= across / 2;
            second.x += across - across / 2;
            second.width -= across - across / 2;
        } else {
            upper.height -= down / 2;
            lower.y += down - down / 2;
            lower.height -= down - down / 2;
        }
    }
}

}  // namespace vadrin::surface
