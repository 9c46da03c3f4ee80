#include "game/startup/language/http_form.h"

#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/online/client/pass_over.h"
#include "framework/online/http/http.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "game/menus/sub_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

/// On the worker whose job has thrown it.
std::string ForThePlayer(const std::exception& error) {
    const auto* known = dynamic_cast<const TovanException*>(&error);
    if (known && !known->DisplayMessage().empty()) return known->DisplayMessage();
    const std::string text = Http::HasFailed() ? Http::PopErrorText() : "";
    return text.empty() ? "エラーが発生しました。" : text;
}

}  // namespace

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod)
    : MyFormBase(FORMID_HTTP),
      connectMethod_(std::move(connectMethod)),
      resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
    MyFormBase::Init();
    threadState_ = THSTATE_RUN;
    resultData_ = {};
    JThread([self = shared_from_this()] { self->Run(); }).Start();
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    return true;
}

void HttpForm::Run() {
    try {
        if (connectMethod_) connectMethod_(*this, resultData_);
        resultData_.Succeed = true;
    } catch (const std::exception& error) {
        Log::Info(error.what());
        resultData_.Error = ForThePlayer(error);
        resultData_.Exception = std::current_exception();
    }
    threadState_ = resultData_.Succeed ? THSTATE_SUCCESS : THSTATE_FAILURE;
}

bool HttpForm::Update() {
    MyFormBase::Update();
    formMan_->DrawAllForms();
    const ThreadState state = threadState_;
    if (state == THSTATE_NONE || state == THSTATE_RUN) return true;
    threadState_ = THSTATE_NONE;
    if (state == THSTATE_FAILURE && Config::PRINT) Log::Info(resultData_.Error);
    Pop();
    if (state == THSTATE_FAILURE && ProcessError) {
        Push(SubForm::MakeDialog(resultData_.Error));
    } else if (resultMethod_) {
        resultMethod_(*this, resultData_);
    }
    return true;
}

void HttpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (threadState_ != THSTATE_NONE) tovan::orrin::system::PassOver([&] { DrawWheel(g); });
}

void HttpForm::DrawWheel(Graphics& g) {
    constexpr int32_t SHADE = Graphics::Argb(0x8C000000);  // white writing needs a dark ground
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    g.FillRect(0, 0, width + 1, height + 1, SHADE);
    const int x = width / 2, y = height / 2;
    const int frame = IApplication::GetTotalFrames();
    {
        const MatrixScope half(g, Matrix::ScaleTemporary(0.5f, 0.5f));
        Tovanlib::resource().DrawSeb(g, x, y, Tovanlib::CONNECTING_BG);
        const MatrixScope turned(g, Matrix::RotateTemporary(frame / 2 % 12 * 30, 0, 0));
        Tovanlib::resource().DrawSeb(g, x, y, Tovanlib::CONNECTING_ANIM);
    }
    const std::string word = "Transmission";
    const FontScope small(g, 10);
    g.DrawString(word + std::string(frame / 4 % 4, '.'), x - g.StringWidth(word) / 2 - 7, y - 42,
                 Graphics::TEXT_ANCHOR, Graphics::WHITE);
}

}  // namespace vadrin::form
