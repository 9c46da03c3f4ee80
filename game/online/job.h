// The worker of a form, one at a time. Its work talks to a server and touches nothing of the game: what is to be done
// with the answer, it hands back as a function, which the form's next update runs.
#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/online/http/http.h"
#include "game/names.h"

namespace vadrin::online {

class Job {
public:
    enum State { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };
    using Then = std::function<void()>;

    void ThreadStart(std::function<Then()> work) {
        run_ = std::make_shared<Run>();  // a form that goes leaves it to the worker
        JThread([run = run_, work] {
            Http::PopErrorText();  // an earlier request's
            if (Fails([&] { run->then = work(); })) run->error = Http::PopErrorText();
            run->done = true;
        }).Start();
    }

    bool IsBusy() const { return run_ != nullptr; }  // until Collect has told its end

    /// Success and failure are told once. What the work has handed back may fail, too.
    State Collect() {
        if (!run_) return THSTATE_NONE;
        if (!run_->done) return THSTATE_RUN;
        const std::shared_ptr<Run> run = std::move(run_);
        if (run->then && !Fails(run->then)) return THSTATE_SUCCESS;
        error_ = run->error.empty() ? "エラーが発生しました" : run->error;
        Log::Info(error_);
        return THSTATE_FAILURE;
    }
    const std::string& GetError() const { return error_; }  // for the player

private:
    struct Run {
        Then then;
        std::string error;
        std::atomic<bool> done = false;
    };

    static bool Fails(const std::function<void()>& step) {
        try {
            step();
            return false;
        } catch (const InterruptedException&) { throw; } catch (const std::exception& error) {
            Log::Info(TypeNameOf(error));  // its message may quote the reply
            return true;
        }
    }

    std::shared_ptr<Run> run_;
    std::string error_;
};

}  // namespace vadrin::online
