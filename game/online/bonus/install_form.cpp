/*
 * Takes the player to the page of the apps and brings a bonus back into the install book. Update
 * drives the form: with no job started it runs Step, which counts its calls and acts by type, and
 * once a job has ended the form pops itself. The worker of job_ only talks to the server; the book
 * changes in the function that it hands back. AskForCode gives its code to two new forms, and the
 * AskForBonus of one of them passes the reply to Receive before SaveAll stores the book.
 */
#include "game/online/bonus/install_form.h"

#include "framework/core/base64.h"
#include "framework/core/config.h"
#include "framework/core/java/j_string.h"
#include "framework/core/java/j_time_zone.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/url_coding.h"
#include "framework/online/tovan_club.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/i_application.h"
#include "game/menus/office/system_saving.h"
#include "game/online/account/login_form.h"
#include "game/online/bonus/install_manager.h"
#include "game/online/tovan_service.h"
#include "game/online/tovan_text.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

namespace {

std::string WithCode(const std::string& script, const std::string& code) {
    return Config::TOVAN_ACOUNT_SERVER + script + "?code=" + URLEncoder::Encode(code) +
           TovanBase::MakeQuery("tmzone", JTimeZone::GetDefault().GetID()) +
           TovanBase::MakeQuery("_lh", Language::GetLanguageCode());
}

Bytes RequestBody() {
    return MyInstall::GetInstance()->WriteSendData(MyInstall::GetUserObjectId());
}

void SaveAll() {
    SaveOrTell([] { TovanService::GetInstance()->SaveAll(); });
}

/// "response|message|item". The item counts, whatever the response says.
void Receive(const std::string& reply) {
    MyInstall& book = *MyInstall::GetInstance();
    const Array<std::string> fields = StringUtil::Split(reply, "|");
    book.SetIbResult(JInteger::ParseInt(fields[0]), fields[1]);
    const auto item = MakeRef<BonusItem>(Base64::Decode(fields[2]));
    // A second bonus for an app that is in the book stops here, though its response and message
    // have been kept by then.
    if (!book.EnableBonusItemData(item)) return;
    // Must come before ExecuteApplyBonus, since Provisioning enters no item but the one set here.
    book.SetIbBonus(item);
    book.ExecuteApplyBonus(item);
}

}  // namespace

Ref<InstallForm> InstallForm::CreateWeb(const std::string& url) {
    const auto form = MakeRef<InstallForm>(TYPE_WEB_VIEW);
    form->url_ = url;
    return form;
}

Ref<InstallForm> InstallForm::MakeInstallBootWait(const std::string& code) {
    const auto form = MakeRef<InstallForm>(TYPE_BOOT_WAIT);
    form->arg_ = code;
    return form;
}

bool InstallForm::Init() {
    MyFormBase::Init();
    processStep_ = 0;
    return true;
}

bool InstallForm::Finish() {
    web_ = nullptr;
    return MyFormBase::Finish();
}

bool InstallForm::Update() {
    MyFormBase::Update();
    switch (job_.Collect()) {
        case Job::THSTATE_NONE: Step(); break;
        case Job::THSTATE_RUN: break;
        // The job has ended, well or not. Calling Step again instead would send the request anew.
        default: return Pop();
    }
    if (!Active()) return true;
    const bool mayLeave = !job_.IsBusy() && (type_ == TYPE_INSTALL_BONUS || type_ == TYPE_WEB_VIEW);
    SetSoftLabel(AppData::SOFT_NONE, mayLeave ? AppData::SOFT_MODORU : AppData::SOFT_NONE);
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
    return true;
}

void InstallForm::Step() {
    // Successive calls see 0, 1, 2, 2, 2, so what a type does at step 1 happens once, while step 2
    // repeats for as long as the form is updated.
    const int step = std::exchange(processStep_, std::min(processStep_ + 1, 2));
    switch (type_) {
        case TYPE_INSTALL_BONUS:
            return step == 0 ? SaveAll() : AskForCode();  // the player leaves the game
        case TYPE_BOOT_WAIT: return AskForBonus();
        case TYPE_NO_INSTALL:
            if (step == 1) OpenClubSite();
            if (step == 2) Pop();
            return;
        default:
            if (step == 1) ShowPage();
    }
}

void InstallForm::AskForCode() {
    if (!LoginForm::IsLogined()) {
        IApplication::StartRoutine(LoginForm::OpenLoginPage());
        Pop();
        return;
    }
    const std::string url =
        Config::TOVAN_ACOUNT_SERVER + "recv_app_data/oneTimePassword.php?tmtyp=1";
    // The capture builds `body` on this thread, before the worker starts, because the book belongs
    // to the main thread.
    job_.ThreadStart([this, url, body = RequestBody()]() -> Job::Then {
        const std::string code = JString::New(TovanBase::Connect(url, body));
        // With no function handed back, neither form is pushed and Update just pops this one.
        if (code.empty()) throw IOException("no one-time code");
        return [this, code] {  // each goes directly above this one, so the page ends on top
            Push(CreateWeb(WithCode("installList.php", code)));
            if (MyInstall::GetInstance()->EnableTodayBonus()) Push(MakeInstallBootWait(code));
        };
    });
    formMan_->DrawAllForms();
}

void InstallForm::AskForBonus() {
    job_.ThreadStart(
        [url = WithCode("recv_app_data/getBonus.php", arg_), body = RequestBody()]() -> Job::Then {
            // The capture sends the request while still on the worker; the body below runs later,
            // when the job is collected.
            return [reply = JString::New(TovanBase::Connect(url, body))] {
                if (!reply.empty()) Receive(reply);
                SaveAll();
            };
        });
    formMan_->DrawAllForms();
}

void InstallForm::OpenClubSite() {
    if (!Canvas::OpenBrowser(TovanClub::GetSiteUrl())) Push(TovanText::LT("通信に失敗しました"));
}

/// It stays until the player closes it, or goes back.
void InstallForm::ShowPage() {
    const int viewWidth = view_->GetGameWidth(), viewHeight = view_->GetGameHeight();
    // A view of 480 by 800 gives a page of 456 by 640, placed at 12, 80.
    const int width = viewWidth * 95 / 100, height = viewHeight * 80 / 100;
    web_ = std::make_unique<ui::WebBox>([this] { Pop(); });
    web_->LoadUrl(url_);
    web_->SetViewRect(view_, (viewWidth - width) / 2, (viewHeight - height) / 2, width, height);
}

void InstallForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (Active() && job_.IsBusy()) formMan_->DrawLoading(g, 128, Graphics::BLACK, "Loading");
}

}  // namespace vadrin::online
