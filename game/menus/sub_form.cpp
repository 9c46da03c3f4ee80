// What all windows share: the table of kinds, opening, placement, keys, closing.
#include "game/menus/sub_form.h"

#include <algorithm>
#include <utility>

#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/main_panel.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "host/host.h"

namespace vadrin::form {

/// By what the kinds differ.
struct SubForm::Kind {
    int leftLabel, rightLabel;  // soft keys
    int villageY;               // so much lower over the village, below its bar
    bool menu = false;

    // A kind not listed gets a back key and lies 13 lower over the village. One that the player
    // must not leave has to be listed with NONE on the right, because IsUnderWay reads that.
    static constexpr Kind Of(int type) {
        constexpr int NONE = AppData::SOFT_NONE, BACK = AppData::SOFT_MODORU;
        switch (type) {
            case TYPE_TALK:
            case TYPE_EVENT:
            case TYPE_SAVE:
            case TYPE_WAIT:
            case TYPE_CLEARPOINT:
            case TYPE_ENDING:
            case TYPE_NEW_BUILD:
            case TYPE_NEW_VILLAGE:
            case TYPE_NEW_GOODS:
            case TYPE_NEW_EQUIP:
            case TYPE_LEVELUP:
            case TYPE_DIALOG2: return {NONE, NONE, 13};
            case TYPE_MAIN_MENU: return {AppData::SOFT_SAVE, BACK, 3, true};
            case TYPE_INFO_MENU:
            case TYPE_PERSON_MENU: return {NONE, BACK, 3, true};
            case TYPE_SYSTEM_MENU: return {AppData::SOFT_SITE, BACK, 3, true};
            case TYPE_WAR_MENU:
            case TYPE_SAVE_MENU: return {NONE, BACK, 0, true};
            case TYPE_BUILD: return {NONE, BACK, 0};
            case TYPE_CHARAINFO: return {AppData::SOFT_HOSOKU, BACK, 13};
            case TYPE_CHARALIST:
            case TYPE_FORCE_MEMBERS:
            case TYPE_TAKECHARA: return {AppData::SOFT_SORT, BACK, 13};
            case TYPE_SHOP: return {AppData::SOFT_KIRIKAE, BACK, 13};
            case TYPE_SORT_MENU: return {BACK, BACK, 13, true};
            default: return {NONE, BACK, 13};
        }
    }
};

Ref<SubForm> Open(const Ref<SubForm>& window) {
    Game().Push(window);
    return window;
}

SubForm::SubForm(int type, int x, int y)
    : MyFormBase(AppData::FORMID_SUB), type_(type), x_(x), y_(y) {}
SubForm::~SubForm() = default;

std::string SubForm::ToString() const {
    return "SubForm:" + std::to_string(type_) + "," + std::to_string(errLine_);
}

bool SubForm::IsMenu() const { return Kind::Of(type_).menu; }

bool SubForm::IsMenuWatchDisp() const {
    return IsMenu() && type_ != TYPE_SAVE_MENU && type_ != TYPE_SORT_MENU;
}

bool SubForm::IsUnderWay() const {
    // A window's own may change, but not before its SetUp
    const SoftLabels labels = IsAlive() ? Labels() : SubForm::Labels();
    // The save window has no back key, yet it counts as one that can be left.
    const bool canBeLeft = labels.right != AppData::SOFT_NONE || type_ == TYPE_SAVE;
    const bool comesAgain = type_ == TYPE_NEWS;  // for whoever leaves before he has read it
    return !canBeLeft || comesAgain || delayEvent_;
}

bool SubForm::MayChangeVillage() const {
    // The game form is tested first, as Init and Finish use it right after a yes.
    return Game().frmGame_ && !IsMenu() && type_ != TYPE_DIALOG && type_ != TYPE_SAVE;
}

bool SubForm::Init() {
    MyFormBase::Init();
    if (MayChangeVillage()) Game().frmGame_->NoteWork();
    frame_ = 0;
    // Has to be cleared before SetUp, which may choose a jingle, as EventWindow does.
    jingle_ = -1;
    SetUp();
    // After SetUp, since a window's own Labels may depend on what is prepared there.
    SetSoftlabel();
    return true;
}

bool SubForm::Finish() {
    MyFormBase::Finish();
    TearDown();
    // After TearDown, so that a window opened there is pushed before the script goes on.
    ResumeScript();
    if (MayChangeVillage()) Game().frmGame_->SaveSoon();
    return true;
}

/// The story goes on, unless the game or the whole program ends with this window.
void SubForm::ResumeScript() {
    // Taken out of the member first, so that the same rest can't be resumed a second time from
    // this window.
    const Ref<DelayEvent> rest = std::exchange(delayEvent_, nullptr);
    if (!rest || !Game().save_) return;
    const FormManager& forms = *FormManager::GetInstance();
    for (int i = 0; i < forms.GetFormsNum(); ++i) {
        // One form that is still usable is enough to go on. If there is none, the rest of the
        // script is dropped.
        if (forms.GetForm(i)->CheckUsable()) return Game().ResumeScript(*rest);
    }
}

SubForm::SoftLabels SubForm::Labels() const {
    const Kind kind = Kind::Of(type_);
    return {kind.leftLabel, kind.rightLabel};
}

void SubForm::SetSoftlabel() {
    const auto [left, right] = Labels();
    SetSoftLabel(left, right);
}

bool SubForm::RemoveAllMenuForms() {
    FormManager& forms = *FormManager::GetInstance();
    // From the top down, so that closing a window doesn't shift those still to be looked at. The
    // Ref keeps the form alive through Pop.
    for (int i = forms.GetFormsNum() - 1; i >= 0; --i) {
        const Ref<FormBase> form = forms.GetForm(i);
        const Ref<SubForm> window = form.As<SubForm>();
        if (window && window->IsMenu()) forms.Pop(form.Get());
    }
    return true;
}

void SubForm::DropStories() {
    const FormManager& forms = *FormManager::GetInstance();
    for (int i = 0; i < forms.GetFormsNum(); ++i) {
        // The windows stay open, but Finish then finds no script to resume.
        if (const auto window = forms.GetForm(i).As<SubForm>()) window->delayEvent_ = nullptr;
    }
}

// ---- The update

bool SubForm::Update() {
    MyFormBase::Update();
    // A window opened out of sight shows itself from its first update on.
    untilActiveHide_ = false;
    if (wait_ > 0) {
        formMan_->DrawAllForms();
        // The update that brings the wait to 0 goes on to Step: with a wait of 3, two updates end
        // here and the third one works.
        if (--wait_ > 0) return true;
    }

    int arrows = 0;
    for (int key : {Canvas::KEY_LEFT, Canvas::KEY_UP, Canvas::KEY_RIGHT, Canvas::KEY_DOWN}) {
        arrows += canvas_->CheckKeyState(key);
    }
    // Two arrows held together give no clear direction, so neither is to move the selection.
    if (arrows > 1) canvas_->ClearKeyBuffer();
    loopCounter_ = Next(loopCounter_);
    // Emptied as it is played, so that it sounds once.
    if (jingle_ != -1) apdat_->PlayJingle(std::exchange(jingle_, -1));
    for (int finger : {AppData::RESCOM_SEB_FINGER_L, AppData::RESCOM_SEB_FINGER_R}) {
        apdat_->resCom_->seb[finger]->Frame();
    }
    Step();
    // Step may have closed this window or opened another, whose labels must not be overwritten.
    if (!Active() || panel::MainPanel::Current()) return true;  // others have the soft keys now
    // Repeated after each such step, because Labels may change with the state of the window.
    SetSoftlabel();
    // Not before Step, which does what was decided in the window above; so neither when this one has just closed
    if (apdat_->frmGame_ && CheckUsable()) apdat_->frmGame_->SaveWhenQuiet();
    return true;
}

void SubForm::IgnoreEarlierTouches() { touchInvalidTime_ = host::get().clock->steady(); }

bool SubForm::CheckSelectKey() const {
    // While skipping, this is true in each update and not just once for a press, so texts run
    // through.
    return canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || IsSkipping();
}

bool SubForm::IsSkipping() const {
    return Config::DEBUG_CMD && canvas_->CheckKeyState(Canvas::KEY_6);
}

// ---- The picture

void SubForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    Arrange();
    // A waiting window isn't painted itself; with waitArg_ set, the form below is drawn in its
    // place.
    if (wait_ > 0 && waitArg_) DrawBelow(g);
    const auto [x, y] = GetPlace();
    const OriginScope origin(g, static_cast<float>(x), static_cast<float>(y));
    if (IsSeen()) Paint(g);

    constexpr int DEAF = 500;  // ms: the tap was meant for what lay there before
    // Must follow Paint, which has just added the touch areas that are taken away again here.
    if (touchInvalidTime_ != 0 && host::get().clock->steady() - touchInvalidTime_ < DEAF) {
        view_->ClearTouchComponent();
    }
}

/// Windows are laid out in 240 x 240, which lies in the middle of a larger view.
std::array<int, 2> SubForm::GetPlace() const {
    // The lowest form tells which screen the windows lie over: village, battle or title.
    const int bottom = formMan_->GetForm(0)->GetId();
    const Ref<SubForm> top = formMan_->GetTopForm().As<SubForm>();
    int x = x_ + view_->GetBezellessSafeArea().Left, y = y_;
    if (bottom == AppData::FORMID_GAME) y += Kind::Of(type_).villageY;

    // Half of what the view has beyond 240: a width of 320 moves a window 40 to the right.
    const int spaceX = (view_->GetGameWidth() - 240) / 2;
    const int height = view_->GetGameHeight(), spaceY = (height - 240) / 2;
    if (view_->GetGameWidth() > 240 || height > 240) {
        const bool playing = bottom == AppData::FORMID_GAME || bottom == AppData::FORMID_ACTION;
        if (bottom == AppData::FORMID_TITLE && type_ == TYPE_SAVE_MENU) {
            x += spaceX;
            // Goes down with the height and stops at 40: up to 270 it adds 0, at 290 it adds 20,
            // from 310 on 40.
            if (height > 240) y += 40 - std::clamp(310 - height, 0, 40);
        } else if (!playing || !IsMenu() || type_ == TYPE_SORT_MENU) {
            x += spaceX;
            y += spaceY;
        }
        // The offset for the village bar would push this tall window out. At a height of 260, y is
        // 13 + 10 = 23, and 23 + 237 reaches 260, so it goes back to 10.
        if (type_ == TYPE_CONFIG && y + 237 >= height) y = spaceY;
    }
    const bool list =
        type_ == TYPE_CHARALIST || type_ == TYPE_FORCE_MEMBERS || type_ == TYPE_TAKECHARA;
    // The list moves aside while its sort menu is on top.
    if (list && top && top->type_ == TYPE_SORT_MENU) x += 20;
    return {x, y};
}

/// A window goes on showing under the menus that it opens, and under another window of its kind.
bool SubForm::IsSeen() const {
    if (untilActiveHide_ || wait_ > 0) return false;
    if (Active()) return true;
    // Tested before waitArg_, so a covered menu other than the main one stays hidden even when a
    // waiting window draws what lies below.
    if (IsMenu()) return type_ == TYPE_MAIN_MENU;
    if (waitArg_) return true;
    const int last = formMan_->GetFormsNum() - 1;
    for (int i = formMan_->GetFormIndex(this) + 1; i <= last; ++i) {
        const Ref<SubForm> above = formMan_->GetForm(i).As<SubForm>();
        // A list under its sort menu stays visible, but one talk window above hides it. A window
        // of the same kind counts just at the very top.
        if (!above || !(above->IsMenu() || (i == last && above->type_ == type_))) return false;
    }
    return true;
}

void SubForm::DrawBelow(Graphics& g) {
    const int index = formMan_->GetFormIndex(this);
    if (index < 1) return;
    const Ref<FormBase> below = formMan_->GetForm(index - 1);
    const Ref<SubForm> window = below.As<SubForm>();
    // Set for this one drawing. It makes the window visible though it isn't active, and if that
    // one waits too, it draws the form below it in turn.
    if (window) window->waitArg_ = true;
    below->Draw(g);
    if (window) window->waitArg_ = false;
    view_->ClearTouchComponent();  // touches of that form would reach this one
}

// ---- Values that touches read and write

TouchValue SubForm::GetTouchValue(int32_t type, int32_t index) {
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_SELECT: return select_;
        case GameView::VALUE_SCROLL: return scrollValue_;
        case GameView::VALUE_PAGE: return page_;
        default: return MyFormBase::GetTouchValue(type, index);
    }
}

void SubForm::SetTouchValue(int32_t type, int32_t value) {
    // The mask leaves the kind of value and drops what is packed in with it, such as a button's
    // index. Touches write the same fields that the keys change, so Step and Paint need no path of
    // their own for them.
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_SELECT: select_ = value; break;
        case GameView::VALUE_SCROLL: scrollValue_ = value; break;
        case GameView::VALUE_PAGE: page_ = value; break;
        default: MyFormBase::SetTouchValue(type, value);
    }
}

}  // namespace vadrin::form
