/*
 * Starts the connect method on a worker, draws a wheel while that runs and asks once per Update
 * whether it has ended. Both methods work on the one resultData_: the job fills it, and the main
 * thread turns to it again once Collect has given a result. The form pops itself before it pushes
 * an error window or calls the result method, so whatever these push stays on the stack.
 */
#include "game/startup/language/http_form.h"

#include "framework/core/exceptions.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/pass_over.h"
#include "game/menus/sub_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

// The exception's own display message comes first, then the worker's reason, then a fixed
// sentence, so the text can't be empty.
std::string ForThePlayer(const Worker::Result& result) {
    const auto known = result.As<TovanException>();
    if (known && !known->DisplayMessage().empty()) return known->DisplayMessage();
    return result.reason.empty() ? "エラーが発生しました。" : result.reason;
}

}  // namespace

HttpForm::HttpForm(HttpMethod connectMethod, HttpMethod resultMethod)
    : MyFormBase(FORMID_HTTP),
      connectMethod_(std::move(connectMethod)),
      resultMethod_(std::move(resultMethod)) {}

bool HttpForm::Init() {
    MyFormBase::Init();
    resultData_ = {};
    // The job holds a shared pointer, so the form and its resultData_ outlive a Pop. For this the
    // form must already belong to a shared_ptr when Init runs.
    worker_.Start([self = shared_from_this()] {
        if (self->connectMethod_) self->connectMethod_(*self, self->resultData_);
    });
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    return true;
}

bool HttpForm::Update() {
    MyFormBase::Update();
    formMan_->DrawAllForms();
    const std::optional<Worker::Result> result = worker_.Collect();
    if (!result) return true;
    // Set after the job, so a value that the connect method wrote to Succeed or Exception is lost.
    resultData_.Succeed = !result->error;
    resultData_.Exception = result->error;
    if (result->error) resultData_.Error = ForThePlayer(*result);
    Pop();
    // With ProcessError off, a failure reaches the result method too, which must then look at
    // Succeed itself.
    if (result->error && ProcessError) {
        Push(SubForm::MakeDialog(resultData_.Error));
    } else if (resultMethod_) {
        resultMethod_(*this, resultData_);
    }
    return true;
}

void HttpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (worker_.IsBusy()) tovan::orrin::system::PassOver([&] { DrawWheel(g); });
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
        // The wheel moves by 30 degrees every second frame and is round after 24: frame 7 gives 3
        // * 30 = 90. The ground, drawn before this scope, stays still.
        const MatrixScope turned(g, Matrix::RotateTemporary(frame / 2 % 12 * 30, 0, 0));
        Tovanlib::resource().DrawSeb(g, x, y, Tovanlib::CONNECTING_ANIM);
    }
    const std::string word = "Transmission";
    const FontScope small(g, 10);
    // The word is measured without its dots, so it keeps its place while none to three of them
    // follow: frame 13 gives 13 / 4 % 4 = 3.
    g.DrawString(word + std::string(frame / 4 % 4, '.'), x - g.StringWidth(word) / 2 - 7, y - 42,
                 Graphics::TEXT_ANCHOR, Graphics::WHITE);
}

}  // namespace vadrin::form
