/*
 * Ties a form to the touches of the game's view and turns them into selections and key clicks.
 * Init hooks OnTouchEvent into the first game surface, and Finish takes it off again. Rectangles
 * are added with AddTouch; a touch on one comes back through OnTouchEvent to OnTouchDlgCmd, which
 * stores the rectangle's value in the top form and, on release, clicks a key.
 */
#include "framework/shell/library/library_form_base.h"

#include "framework/core/arithmetic.h"
#include "framework/core/bit_util.h"
#include "framework/core/string_util.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "framework/shell/touch/touch_option.h"
#include "framework/text/language.h"

namespace tovan::orrin::form {

namespace {

// 0x20003 gives 0x20000, and so does 0x2FFFF, whose number is -1.
int32_t TypeOf(int32_t value) { return value & ~0xFFFF; }
// Where the largest int32_t would be reached, the count returns to 0, so adding 1 can't overflow.
int32_t Raised(int32_t count) { return (count + 1) % std::numeric_limits<int32_t>::max(); }

int ToGamePixels(int pixels) {
    // The ratio is a percentage: 1080 pixels at 200 are 540 game pixels.
    return TruncInt(static_cast<float>(pixels) / IApplication::GetScaleRatio(false) * 100);
}

}  // namespace

// --- Life

bool LibraryFormBase::Init() {
    app_ = IApplication::GetCurrentApp();
    canvas_ = Canvas::GetInstance();
    formManager_ = FormManagerBase::GetInstance();
    update_ = draw_ = 0;
    canvas_->DecideKeyState();
    for (SurfaceBase* surface : canvas_->GetSurfaceManager()->GetSurfaceList()) {
        if (!surface->IsGameSurface()) continue;
        view_ = surface;
        break;
    }
    // Without a game surface the form runs on, but gets no touches this way.
    if (view_)
        view_->RegistTouchEventHook(this,
                                    [this](TouchEvent& event) { return OnTouchEvent(event); });
    return true;
}

bool LibraryFormBase::Update() {
    update_ = Raised(update_);
    return true;
}

void LibraryFormBase::Draw(Graphics&) { draw_ = Raised(draw_); }

bool LibraryFormBase::Finish() {
    // The hook captured this form's address, so it must be gone before the form is.
    if (view_) view_->UnregistTouchEventHook(this);
    return true;
}

bool LibraryFormBase::IsPushSoftLabel(const std::string& label, int32_t key) {
    // The label is compared first: asking a Keypad for a pulse uses it up, so a key under another
    // label must not be asked.
    return (canvas_->GetSoftLabelL() == label && canvas_->CheckKeyPulse(Canvas::KEY_SOFT1)) ||
           (key != 0 && canvas_->CheckKeyPulse(key)) ||
           (canvas_->GetSoftLabelR() == label && canvas_->CheckKeyPulse(Canvas::KEY_SOFT2));
}

// --- Texts and sizes

std::string LibraryFormBase::LT(std::string_view text) {
    return Language::TranslateText(text, true);
}
std::string LibraryFormBase::LT(std::string_view text, std::string_view arg) {
    return Replace(LT(text), arg);
}
std::string LibraryFormBase::LT(std::string_view text, int64_t arg) {
    return LT(text, std::to_string(arg));
}
std::string LibraryFormBase::Replace(std::string_view text, std::string_view arg) {
    return StringUtil::Replace(text, arg);
}
std::string LibraryFormBase::Replace(std::string_view text, std::string_view old,
                                     std::string_view fresh) {
    return StringUtil::Replace(text, old, fresh);
}

LibraryFormBase::Size LibraryFormBase::GetScreenSize() {
    return {ToGamePixels(IApplication::GetWidth()), ToGamePixels(IApplication::GetHeight())};
}

LibraryFormBase::Size LibraryFormBase::GetRenderSize(const Graphics& g) {
    const auto [x, y, width, height] = g.GetRenderRect();
    return {ToGamePixels(TruncInt(width)), ToGamePixels(TruncInt(height))};
}

// --- Touches

void LibraryFormBase::AddTouch(int32_t id, int x, int y, int w, int h, int32_t value,
                               TouchOption* option) {
    const FormManagerBase& forms = *IApplication::GetCurrentApp()->GetFormManager();
    // A form lying under another may still call this; its rectangles are dropped, so they can't
    // take touches meant for the top one.
    if (forms.GetCurrentForm() == forms.GetTopForm())
        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(id, x, y, w, h, value, option);
}

void LibraryFormBase::AddTouch(Graphics& g, int32_t id, int x, int y, int w, int h, int32_t value,
                               TouchOption* option) {
    AddTouch(id, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, option);
}

void LibraryFormBase::AddTouch(int32_t id, TouchOption* option) {
    const Size screen = GetScreenSize();
    AddTouch(id, 0, 0, screen.width, screen.height, option);
}

bool LibraryFormBase::OnTouchEvent(TouchEvent& event) {
    if (event.component->id != ID_DLGCMD) return true;
    OnTouchDlgCmd(event.type, event.component->value, event);
    return false;
}

void LibraryFormBase::OnTouchDlgCmd(int32_t type, int32_t value, TouchEvent& event) {
    if (type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_ENTER) return;
    // The value goes first, so the selection is already set when the key is clicked. For 0x20003
    // the top form gets type 0x20000 and number 3.
    Set(value, event.component);
    if (type == TouchEvent::TYPE_UP)
        canvas_->KeyClick(GetKey(*event.component, Canvas::KEY_SELECT));
}

int32_t LibraryFormBase::GetKey(const TouchComponent& c, int32_t defaultKey) {
    return c.option && !c.option->keys.IsEmpty() ? c.option->keys[0] : defaultKey;
}

// --- Values

TouchValue LibraryFormBase::GetTouchValue(int32_t type, int32_t) {
    // Here only the selection is kept; other types read as 0 and are dropped when set, so a form
    // that wants VALUE_SCROLL has to override both methods.
    return TypeOf(type) == VALUE_SELECT ? select_ : 0;
}

void LibraryFormBase::SetTouchValue(int32_t type, int32_t value) {
    if (TypeOf(type) == VALUE_SELECT) select_ = value;
}

Ptr<TouchValueAccessor> LibraryFormBase::GetTouchValueAccessor() const {
    return Ptr(formManager_)->GetTopForm();
}

void LibraryFormBase::Set(TouchValueAccessor& to, int32_t type, int32_t value,
                          const TouchComponent* c) {
    // Type 0 means that the rectangle has no value of its own; its extended values are still set.
    if (TypeOf(type) != 0) to.SetTouchValue(TypeOf(type), value);
    if (!c || !c->option) return;
    // An entry of 0x1FFFE sets VALUE_SCROLL to -2: the cast brings back the sign.
    for (int32_t more : c->option->extendValues)
        to.SetTouchValue(TypeOf(more), static_cast<int16_t>(more));
}

TouchValue LibraryFormBase::Get(TouchValueAccessor& from, int32_t type) {
    return from.GetTouchValue(TypeOf(type), 0);
}

int32_t LibraryFormBase::Join(int32_t type, int32_t value) {
    // Types 2 and 0x20000 both come out as 2, since 0x20000 doesn't fit 16 bits and is shifted.
    const int32_t high = type == static_cast<int16_t>(type) ? type : type >> 16;
    return BitUtil::Join(static_cast<int16_t>(high), static_cast<int16_t>(value));
}

}  // namespace tovan::orrin::form
