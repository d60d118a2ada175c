/*
 * Step drives a chain of nested coroutines through the root's promise, whose `current` names the
 * innermost one, until that one waits or the root ends. Drop never destroys a frame that is
 * running: it leaves a mark, on which Step destroys the root once control is back.
 */
#include "engine/core/Routine.h"

bool Routine::Step() {
    if (!m_handle) return false;
    // The routine may drop its own owner while it runs, so `this` isn't touched until it is known to be still there.
    Handle root = m_handle;
    promise_type& state = root.promise();
    state.isRunning = true;
    while (true) {
        Handle running = state.current;
        running.resume();
        if (state.isDropped) {
            root.destroy();
            return false;
        }
        if (state.current != running) continue;  // a nested routine begins at once
        if (!running.done()) break;
        if (running == root) {
            // The error is moved out first because Drop destroys the promise that holds it, and
            // isRunning is cleared so that Drop destroys instead of marking.
            std::exception_ptr error = std::move(state.error);
            state.isRunning = false;
            Drop();
            if (error) std::rethrow_exception(error);
            return false;
        }
        // The next turn resumes the outer routine, whose await_resume rethrows what the nested one
        // left in `error`.
        state.current = running.promise().parent;
    }
    state.isRunning = false;
    return true;
}

bool Routine::WasGiven(const std::function<bool(const Object*)>& which) const {
    if (!m_handle) return false;
    for (Handle routine = m_handle.promise().current; routine; routine = routine.promise().parent)
        for (const Ref<Object>& object : routine.promise().given)
            if (which(object.Identity())) return true;
    return false;
}

const WaitFor& Routine::Waiting() const { return m_handle.promise().waiting; }

void Routine::Drop() {
    Handle handle = std::exchange(m_handle, {});
    if (!handle) return;
    if (handle.promise().isRunning)
        handle.promise().isDropped = true;
    else
        handle.destroy();
}
