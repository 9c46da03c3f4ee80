// The stack, application events, the back key and the locks for workers.
#include "framework/shell/forms/form_manager_base.h"

#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/touch/surface_manager_base.h"

namespace tovan::orrin::form {

// Every change of the stack is made on the main thread: Push, Pop and the moves wrap Insert,
// Remove or Move in a hand-over that waits, and lookups take the same way while an asynchronous
// change is running. Closing a form here only sets MODE_FINISH; the form stays on the stack, so
// later lookups and loops still meet it. Events and the back key walk that stack downwards through
// OfferDownwards. Much of the rest only leaves flags and times for the frame to read.
FormManagerBase::FormManagerBase() { instance_ = this; }

FormManagerBase::~FormManagerBase() {
    // A manager made later has already put itself here, and the end of an older one must not clear
    // that.
    if (instance_ == this) instance_ = nullptr;
}

/// The stack needs no lock: it is the main thread's, also while a worker starts and finishes forms.
template <class Look>
auto FormManagerBase::Guarded(Look look) const {
    // The lookups capture by reference, so the call has to wait for the result before their locals
    // go.
    return asyncRunning_ ? IApplication::RunOnUiThread(look, true) : look();
}

Ref<FormBase> FormManagerBase::GetTopForm() const {
    return Guarded([this] { return formStack_.IsEmpty() ? nullptr : formStack_.LastElement(); });
}

Ref<FormBase> FormManagerBase::GetDownForm() const {
    return Guarded([this] { return formStack_.IsEmpty() ? nullptr : formStack_.FirstElement(); });
}

Ref<FormBase> FormManagerBase::GetCurrentForm() const {
    return Guarded([this] { return currentForm_ ? currentForm_ : GetTopForm(); });
}

Ref<FormBase> FormManagerBase::GetForm(int index) const {
    return Guarded([&] { return formStack_.ElementAt(index); });
}

int FormManagerBase::GetFormIndex(const FormBase* form) const {
    return Guarded([&] { return formStack_.IndexOf(form); });
}

int FormManagerBase::GetFormsNum() const {
    return Guarded([this] { return formStack_.Size(); });
}

Ref<FormBase> FormManagerBase::GetWaitForm() const { return IsWait() ? waitForm_ : nullptr; }

// --- Changes. The main thread makes them; a worker hands them over and waits.

bool FormManagerBase::Push(const FormBase* position, const Ref<FormBase>& form, bool before) {
    IApplication::RunOnUiThread([&] { Insert(position, form, before); }, true);
    return true;
}

void FormManagerBase::Insert(const FormBase* position, const Ref<FormBase>& form, bool before) {
    if (termination_) return;
    // A form that was on the stack keeps its mode and so isn't initialised twice; a new one starts
    // at MODE_INIT.
    if (!formStack_.RemoveElement(form)) form->SetProcessMode(MODE_INIT);
    // Looked up after the removal, so the index already counts without the form. With A B C,
    // pushing A above C leaves B C, finds C at 1 and inserts at 2: B C A. A closed or absent
    // position gives -1, which means the bottom with before and the top without.
    int anchor = position && position->IsAlive() ? GetFormIndex(position) : -1;
    if (before) {
        formStack_.InsertElementAt(form, std::max(anchor, 0));
    } else {
        formStack_.InsertElementAt(form, anchor < 0 ? formStack_.Size() : anchor + 1);
    }
    drawall_ = true;
    // The labels belong to whatever is on top now, which needn't be the form just inserted.
    ShowSoftLabels(*GetTopForm());
    form->formManager_ = this;
}

bool FormManagerBase::Pop(FormBase* form) {
    IApplication::RunOnUiThread([&] { Remove(form); }, true);
    return true;
}

void FormManagerBase::Remove(FormBase* form) {
    if (formStack_.IsEmpty()) return;
    if (!form) form = GetTopForm().Get();
    form->SetProcessMode(MODE_FINISH);
    drawall_ = true;
    if (formStack_.Size() < 2) return;
    // Looks for the highest form that isn't closing, as several closed ones may still lie above
    // it. If the closed form was further down, this is simply the top form again.
    for (int i = formStack_.Size() - 1; i >= 0; --i) {
        FormBase& next = *formStack_.ElementAt(i);
        if (next.GetProcessMode() == MODE_FINISH) continue;
        ShowSoftLabels(next);
        // It is on top now and needn't wait for a paint before its next update.
        if (next.GetProcessMode() == MODE_DRAW) next.SetProcessMode(MODE_PREUPDATE);
        break;
    }
}

bool FormManagerBase::ChangeCurrentForm(const Ref<FormBase>& form, bool async) {
    if (!IApplication::CheckUiThread()) {
        return IApplication::RunOnUiThread([&] { return ChangeCurrentForm(form, async); }, true);
    }
    if (termination_) return true;
    asyncChange_ = async;
    // Taken off first, so that RemoveAllForms doesn't mark it as finished with the others.
    bool wasOnStack = formStack_.RemoveElement(form);
    Ref<FormBase> current = GetCurrentForm();
    RemoveAllForms();
    // A form whose own operation is running equals currentForm_ and starts anew: it is off the
    // stack by now, so Insert treats it as new and sets MODE_INIT. Another form that was on the
    // stack goes back with its mode untouched and carries on.
    if (!wasOnStack || form == current) {
        Push(form);
    } else {
        formStack_.AddElement(form);
        ShowSoftLabels(*form);
    }
    RestoreGameState(form);
    return true;
}

/// Each form brings back the state that the online client had when the form was first made current.
void FormManagerBase::RestoreGameState(const Ref<FormBase>& form) {
    TovanBase* client = TovanBase::GetInstance();
    // Weak pointers keep no form alive; entries of destroyed forms are dropped here, so the list
    // doesn't grow with every change.
    std::erase_if(formIsGame_, [](const auto& entry) { return entry.first.expired(); });
    for (const auto& [known, isGame] : formIsGame_) {
        if (form == known.lock().get()) return client->SetGameState(isGame);
    }
    formIsGame_.emplace_back(form.Shared(), client->IsGamePlaying());
}

bool FormManagerBase::RemoveAllForms() {
    IApplication::RunOnUiThread(
        [this] {
            for (const Ref<FormBase>& form : formStack_) form->SetProcessMode(MODE_FINISH);
        },
        true);
    return true;
}

void FormManagerBase::RemoveAllDialogs() {
    // Stops before index 0, so the bottom form stays even if it is no main window.
    for (int i = GetFormsNum() - 1; i > 0; --i) {
        Ref<FormBase> form = GetForm(i);
        if (form->CheckMainWindow()) return;
        form->Pop();
    }
}

void FormManagerBase::MoveToTop(const Ref<FormBase>& form) {
    // The size is taken before Move removes the form: with three forms the index is 2, which is
    // the end of the two that remain.
    IApplication::RunOnUiThread([&] { Move(form, formStack_.Size() - 1); }, true);
}
void FormManagerBase::MoveToDown(const Ref<FormBase>& form) {
    IApplication::RunOnUiThread([&] { Move(form, 0); }, true);
}

void FormManagerBase::Move(const Ref<FormBase>& form, int index) {
    if (!formStack_.RemoveElement(form)) return;
    formStack_.InsertElementAt(form, index);
    ShowSoftLabels(*GetTopForm());
    drawall_ = true;
    softlabel_ = false;
}

void FormManagerBase::ShowSoftLabels(const FormBase& form) {
    Canvas::GetInstance()->SetSoftLabel(form.GetLeftSoftLabel(), form.GetRightSoftLabel(),
                                        form.GetSoftLabel3(), form.GetSoftLabel4());
}

// --- Events and the back key: the living forms from the top down, until one has used it up

void FormManagerBase::ProcessEvent(AppEventType type, std::vector<std::string> args) {
    IApplication* app = IApplication::GetCurrentApp();
    FormManagerBase* forms = app ? app->GetFormManager() : nullptr;
    if (forms) forms->ProcessEvent(AppEvent(type, std::move(args)));
}

void FormManagerBase::ProcessEvent(const AppEvent& event) {
    // Exit reaches the forms once, however often it is reported; the flag is touched for no other
    // event.
    if (event.Type == AppEventType::Exit && std::exchange(notifiedExitEvent_, true)) return;
    OnProcessEvent(event);
    OfferDownwards([&event](FormBase& form) { return form.ProcessEvent(event); });
}

void FormManagerBase::ProcessBackKey(bool terminate) {
    bool used = OfferDownwards([](FormBase& form) { return form.ProcessBackKey(); });
    if (!used && terminate) ShowTerminationDialog();
}

bool FormManagerBase::OfferDownwards(const std::function<bool(FormBase&)>& offer) {
    for (int i = formStack_.Size() - 1; i >= 0; --i) {
        if (i >= formStack_.Size()) continue;  // the form above has changed the stack
        // Held by a Ref of its own, because the form may take itself off the stack while it
        // handles the offer.
        Ref<FormBase> form = formStack_.ElementAt(i);
        if (form->IsAlive() && offer(*form)) return true;
    }
    return false;
}

void FormManagerBase::ShowTerminationDialog() {
    showTerminationDialog_ = true;
    // The time that the question stays open must not be made up for by extra updates.
    Deactivate();
}

Dialog FormManagerBase::MakeTerminationDialog() {
    Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    dialog.SetText("ゲームを終了します");
    return dialog;
}

bool FormManagerBase::DoTerminationDialog() {
    return MakeTerminationDialog().Show() == Dialog::BUTTON_YES;
}

// --- Small switches

void FormManagerBase::SetWait(int frames) {
    wait_ = frames;
    // While the wait lasts, DrawForms can end at this form and leave out those pushed above it.
    waitForm_ = GetCurrentForm();
}

void FormManagerBase::SetPause(bool pause) {
    pause_ = pause;
    if (pause) Deactivate();
}

void FormManagerBase::Resume() {
    resume_ = true;
    Canvas* canvas = Canvas::GetInstance();
    if (canvas->GetSurfaceManager()) canvas->GetSurfaceManager()->ClearTouchComponent();
    canvas->ClearKeyBuffer();
}

int FormManagerBase::GetTargetFps() const {
    constexpr int WHILE_CHANGING = 120;  // the worker waits for a frame with every hand-over
    if (IsFormChanging()) return WHILE_CHANGING;
    Ref<FormBase> top = GetTopForm();
    // A frameRate_ of -1 means that the form has no wish of its own: with tagFps_ at 60, a top
    // form with 30 gives 30 and one with -1 gives 60.
    return top && top->frameRate_ != -1 ? top->frameRate_ : tagFps_;
}

// --- Workers that copy the state of the game keep the frame waiting at its start

void FormManagerBase::LockUpdate() {
    std::lock_guard lock(lockUpdateLock_);
    if (lockUpdateCount_++ == 0) lockUpdateTime_ = 0;
}

int64_t FormManagerBase::UnlockUpdate() {
    std::lock_guard lock(lockUpdateLock_);
    // Of two locks the first release brings the count to 1 and returns 0; the second goes on to
    // the time. An unlock without a lock leaves the count at 0.
    if (lockUpdateCount_ > 0 && --lockUpdateCount_ > 0) return 0;
    int64_t since = lockUpdateTime_.exchange(0);
    return since == 0 ? 0 : JSystem::CurrentTimeMillis() - since;
}

bool FormManagerBase::WaitLateUpdate() {
    // The main thread would wait here for a frame that only it can run.
    if (IApplication::CheckUiThread()) return true;
    waitLateUpdate_ = true;
    while (waitLateUpdate_) {
        // A blocked application runs no frame that could clear the flag, so the request is
        // withdrawn.
        if (IApplication::IsWaiting()) {
            waitLateUpdate_ = false;
            return false;
        }
        JThread::Sleep(1);
    }
    return true;
}

}  // namespace tovan::orrin::form
