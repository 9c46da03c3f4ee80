// Work for a worker that ends in a step on the main thread: it hands that back as a function, which the form's next
// update runs.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game/state/app/worker.h"

namespace vadrin::online {

class Job {
public:
    enum State { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };
    using Then = std::function<void()>;

    void ThreadStart(std::function<Then()> work) {
        then_ = std::make_shared<Then>();
        worker_.Start([then = then_, work = std::move(work)] { *then = work(); });
    }

    bool IsBusy() const { return worker_.IsBusy(); }

    /// Success and failure are told once. What the work has handed back may fail, too.
    State Collect() {
        if (!worker_.IsBusy()) return THSTATE_NONE;
        const std::optional<Worker::Result> result = worker_.Collect();
        if (!result) return THSTATE_RUN;
        const std::shared_ptr<Then> then = std::move(then_);
        if (!result->error && Succeeds(*then)) return THSTATE_SUCCESS;
        error_ = result->reason.empty() ? "エラーが発生しました" : result->reason;
        Log::Info(error_);
        return THSTATE_FAILURE;
    }
    const std::string& GetError() const { return error_; }  // for the player

private:
    static bool Succeeds(const Then& then) {
        try {
            then();
            return true;
        } catch (const std::exception& error) {
            Log::Info(TypeNameOf(error));
            return false;
        }
    }

    Worker worker_;
    std::shared_ptr<Then> then_;
    std::string error_;
};

}  // namespace vadrin::online
