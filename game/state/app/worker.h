// The worker of a form, one at a time. Its work talks to a server and touches nothing of the game that anybody else
// uses meanwhile; the form's next updates ask how it has ended.
#pragma once
#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/online/http/http.h"
#include "game/names.h"

namespace vadrin::main {

class Worker {
public:
    struct Result {
        std::exception_ptr error;  // none after a success
        /// For the player: what the server or the network says, if it was their fault.
        std::string reason;

        /// The error, if it is of that kind.
        template <class Error>
        std::optional<Error> As() const {
            try {
                if (error) std::rethrow_exception(error);
            } catch (const Error& found) { return found; } catch (...) {
            }
            return std::nullopt;
        }
    };

    void Start(std::function<void()> work) {
        run_ = std::make_shared<Run>();  // a form that goes leaves it to the thread
        JThread([run = run_, work = std::move(work)] {
            try {
                work();
            } catch (const InterruptedException&) { throw; } catch (const std::exception& error) {
                Log::Info(TypeNameOf(error));  // its message may quote a code, or the reply
                run->result.error = std::current_exception();
                if (Http::HasFailed()) run->result.reason = Http::PopErrorText();
            }
            run->done = true;
        }).Start();
    }

    bool IsBusy() const { return run_ != nullptr; }  // until Collect has told its end

    /// Once, after the end.
    std::optional<Result> Collect() {
        if (!run_ || !run_->done) return std::nullopt;
        return std::exchange(run_, nullptr)->result;
    }

private:
    struct Run {
        Result result;
        std::atomic<bool> done = false;
    };

    std::shared_ptr<Run> run_;
};

}  // namespace vadrin::main
