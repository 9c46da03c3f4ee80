/*
 * Steps a chain of nested coroutines from the outermost: each call resumes the innermost waiting
 * one first.
 */
#include "framework/shell/app/routine.h"

namespace tovan::orrin::ui {

bool Routine::Step() {
    bool ended = Advance();
    if (ended) await_resume();
    return ended;
}

bool Routine::WaitsForEndOfFrame() const {
    const promise_type& state = handle_.promise();
    return state.inner ? state.inner->WaitsForEndOfFrame() : state.atEndOfFrame;
}

bool Routine::Advance() {
    promise_type& state = handle_.promise();
    while (!handle_.done()) {
        // Once the inner routine has ended, the outer one resumes in the same step, and
        // await_resume rethrows there.
        if (state.inner && !state.inner->Advance()) return false;
        state.inner = nullptr;
        state.atEndOfFrame = false;
        handle_.resume();
        if (!handle_.done() && !state.inner) return false;
    }
    return true;
}

}  // namespace tovan::orrin::ui
