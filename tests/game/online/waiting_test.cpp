// The forms that stand while a worker talks to a server.
#include <gtest/gtest.h>

#include "game/menus/sub_form.h"
#include "game/online/connect_form.h"
#include "game/startup/language/http_form.h"
#include "game/state/app/form_manager.h"
#include "tests/game/screen/played_village.h"

namespace vadrin::form {
namespace {

/// The top form, a few frames after `form` was pushed.
Ref<FormBase> TopAfter(PlayedVillage& village, const Ref<FormBase>& form) {
    // The six frames give the pushed form time to close itself or to open another one above it, so
    // the caller gets whichever form is on top by then.
    FormManager::GetInstance()->Push(form);
    for (int i = 0; i < 6; ++i) village.running->Frame();
    return FormManager::GetInstance()->GetTopForm();
}

TEST(Waiting, AWorkerMayEndBeforeTheFirstFrame) {
    PlayedVillage village;
    const auto form = MakeRef<ConnectForm>();
    // The flag is static and is set before the form is pushed, so it is already raised at the
    // first frame. The village's own screen must be on top again.
    ConnectForm::close_ = true;
    EXPECT_EQ(TopAfter(village, form).Get(), village.screen.Get());
}

TEST(Waiting, AJobEndsInItsResultOrInAMessage) {
    const HttpForm::HttpMethod works = [](auto&, auto&) {};
    const HttpForm::HttpMethod fails = [](auto&, auto&) { throw std::runtime_error("broken"); };
    const struct {
        HttpForm::HttpMethod job;
        bool processError;
        std::string result;  // empty: a message in its place
    } cases[] = {{works, true, "done"},
                 {nullptr, true, "done"},
                 {fails, false, "エラーが発生しました。"},
                 {fails, true, ""}};
    PlayedVillage village;
    for (const auto& c : cases) {
        std::string result;
        const auto form = MakeRef<HttpForm>(c.job, [&](HttpForm&, HttpForm::ResultData& data) {
            // This runs only if the form reports back. When it shows a message instead, the result
            // stays empty, as the last row expects.
            result = data.Succeed ? "done" : data.Error;
        });
        form->ProcessError = c.processError;
        const Ref<FormBase> top = TopAfter(village, form);
        EXPECT_EQ(result, c.result);
        // An empty expectation turns both checks round: the village's screen is covered, and what
        // covers it is a SubForm.
        EXPECT_EQ(top.Get() == village.screen.Get(), !c.result.empty());
        EXPECT_EQ(top.As<SubForm>().Get() != nullptr, c.result.empty());
    }
}

}  // namespace
}  // namespace vadrin::form
