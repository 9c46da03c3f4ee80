/*
 * Runs the game from start to end. The configuration is created first, then the first call of
 * AppData::GetInstance builds the state and the screens, and the boot screen becomes the current
 * form. From then on each update executes the form manager, counts down the jingle and hands the
 * frame rate to the window. What an update throws goes to OnFailure, which tells the player and
 * closes the screens or the program, while a failed draw is only logged.
 */
#include "game/state/app/main.h"

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/log.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/container/application_manager.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/language.h"
#include "game/state/app/analytics_tracker.h"
#include "game/state/app/app_plugin.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/my_config.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"

namespace vadrin::main {

void Main::OnConfigure() {
    MyConfig config;
    Config::Create(config, !ApplicationManager::IsRootApplication());
}

void Main::OnCreate() {
    // 600 frames at FormManager::FPS, 20 a second, make 30 seconds.
    constexpr int HALF_A_MINUTE = 600;
    Image::SetSourceImageValidateFrames(HALF_A_MINUTE);  // then unseen pictures are let go
    AppPlugin::Init(Language::Get(), Config::PRINT);
    SetViewport(240, 280);
    const AppData& game = *AppData::GetInstance();
    Canvas::GetInstance()->SetBackColor(Graphics::BLACK);
    Canvas::GetInstance()->SetDisplayCurrent(this);
    GetFormManager()->ChangeCurrentForm(game.frmBoot_);
    Language::LoadTranslateTable();
}

void Main::OnUpdate() {
    FormManager& forms = *FormManager::GetInstance();
    try {
        forms.Execute();
        UpdateJingle();
    } catch (const std::exception& error) { OnFailure(error); }

    const Canvas& canvas = *Canvas::GetInstance();
    // These come after Execute so that they override the rate that FormManager::Updated chose. A
    // later line wins over an earlier one: with both switches on and both keys held, the rate is
    // 2.
    if (Config::FPS_UNLIMITED) forms.SetTargetFps(120);
    if (Config::DEBUG_FAST && (canvas.GetKeypadState() & Canvas::KEY_4) != 0)
        forms.SetTargetFps(400);
    if (Config::DEBUG_SLOW && (canvas.GetKeypadState() & Canvas::KEY_ASTERISK) != 0)
        forms.SetTargetFps(2);
    host::get().window->frameRate(static_cast<float>(forms.GetTargetFps()));
}

void Main::UpdateJingle() {
    if (!jingle_) return;
    const int state = jingle_->GetState();
    if (state != SoundBase::PAUSED && state != SoundBase::NO_DATA) return;
    // Only updates that find the jingle paused or without data count. From 20, twenty of them
    // pass, and the next, which finds 0, brings the music back.
    if (jingleWait_-- < 1) SetJingle(nullptr, JINGLE_WAIT);
}

// Only the volume goes to 0 here; the music itself is not stopped. sysSave_ must be there already.
// A level of 3 gives a volume of 3 * 51 = 153.
void Main::SetJingle(const Ref<SoundBase>& sound, int wait) {
    jingle_ = sound;
    jingleWait_ = wait;
    const int level = AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_BGM_LEVEL];
    SoundPlayer::GetInstance()->SetVolume(SoundPlayer::TYPE_BGM,
                                          sound ? 0 : level * AppData::VOLUME_STEP);
}

void Main::OnDraw() {
    try {
        GetFormManager()->OnDraw();
    } catch (const std::exception& error) {
        Log::Always("draw: " + TypeNameOf(error) + ": " + error.what());
    }
}

void Main::OnSuspend() { vadrin::analytics::AnalyticsTracker::DispatchPageView(); }
void Main::OnDestroy() { AppPlugin::Finish(); }

void Main::command(host::Str line) {
    if (Screens::Get().command) Screens::Get().command(line);
}

FormManagerBase* Main::GetFormManager() { return FormManager::GetInstance(); }

/// The canvas knows the keys as they were before a box of the host; the host knows them now.
bool Screens::WantsSupport() {
    return (Canvas::GetInstance()->GetKeyboardState() & Canvas::KEY_POUND) != 0 ||
           host::get().input->held(host::Key::Hash);
}

/// The last to catch what a screen throws: tell the player, keep a report, close all screens, which ends the program.
void Main::OnFailure(const std::exception& error) {
    host::get().window->failed = true;
    FormManager& forms = *FormManager::GetInstance();
    const std::string text = TypeNameOf(error) + ": " + error.what();
    const auto* denied = dynamic_cast<const NotPermitException*>(&error);
    Dialog dialog(Dialog::DIALOG_INFO, denied ? "確認" : "ｴﾗｰ");
    if (denied) {
        dialog.SetText(Language::LT("起動できません。") + "<br>" + denied->DisplayMessage());
    } else {
        Log::Always(text);
        AppData& game = *AppData::GetInstance();
        if (game.save_) {
            std::string entry = text + ":";
            for (int i = 0; i < forms.GetFormsNum(); ++i)
                entry += forms.GetForm(i)->ToString() + "\n";
            game.AppendErrorLog(entry);
            // A save that fails here must not leave OnFailure as a second exception, or the player
            // would never see the message below.
            try {
                game.SaveSystem();
            } catch (const std::exception& unsaved) {
                Log::Always(std::string("error log: ") + unsaved.what());
            }
        }
        dialog.SetText(std::string("エラーが発生しました。") + (Config::DEBUG ? "\n" + text : ""));
    }
    if (!Config::GUI_DIALOG) dialog.Show();
    const bool report = !denied && Screens::WantsSupport();
    bool closing = true;  // then the failure is one of closing, and would come back in every frame
    // One usable form is enough to make it false. With no forms at all it stays true, and the
    // program ends.
    for (int i = 0; i < forms.GetFormsNum(); ++i)
        closing &= !FormManager::CheckUsable(*forms.GetForm(i));
    // The first failure with a box that doesn't wait sets failed_ and goes on; the next one ends
    // the program instead of opening another box.
    if (closing || (Config::GUI_DIALOG && std::exchange(failed_, true))) return Terminate();
    forms.RemoveAllForms();
    if (report && Screens::Get().support) forms.Push(Screens::Get().support(&error));
    if (Config::GUI_DIALOG) dialog.Show();  // a form: it would have been closed with the others
}

}  // namespace vadrin::main
