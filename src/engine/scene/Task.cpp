/*
 * Carries the end of an awaited thing to the task functions that wait for it. Completing and
 * abandoning both go through the main thread, where the waiting frames are resumed or destroyed.
 * AsTask turns routines, waits and operations into tasks by completing a TaskSource at their end.
 */
#include "engine/scene/Task.h"

#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Routines.h"

void TaskFrame::GoOn() {
    Object* self = m_self.Identity();
    if (self && ObjectHeader::Of(self).state == ObjectState::Gone)
        Drop();
    else
        m_handle.resume();
}

TaskState::~TaskState() {
    if (m_error && !m_isErrorSeen) GuardCallback([this] { std::rethrow_exception(m_error); });
}

void TaskState::ThrowError() {
    if (!m_error) return;
    m_isErrorSeen = true;
    std::rethrow_exception(m_error);
}

void TaskState::Complete(std::exception_ptr error) {
    // The captured pointer keeps the state alive until this has run.
    FrameLoop::RunOnMainThread([state = shared_from_this(), error = std::move(error)] {
        // Of several completions the first one counts.
        if (state->m_isCompleted) return;
        state->m_error = error;
        state->m_isCompleted = true;
        for (TaskFrame* frame : std::exchange(state->m_waiting, {})) frame->GoOn();
    });
}

void TaskState::Abandon() {
    FrameLoop::RunOnMainThread([state = shared_from_this()] {
        for (TaskFrame* frame : std::exchange(state->m_waiting, {})) frame->Drop();
    });
}

namespace {
// Errors are caught here so that the task completes all the same. If the routine is dropped
// unfinished, its copy of the source goes with it.
Routine RunAndTell(Routine routine, TaskSource<> end) {
    try {
        co_await std::move(routine);
    } catch (...) {
        LogEscapedError();
    }
    end.SetResult();
}

Routine RunWait(WaitFor wait) { co_await std::move(wait); }

// Hears of an operation's end for a task.
struct OperationEnd : Object {
    TaskSource<> source;
    void HandleCompleted(Operation*) { source.SetResult(); }
};
}  // namespace

Task<> AsTask(Routine routine) {
    TaskSource<> end;
    Routines::Start(nullptr, nullptr, RunAndTell(std::move(routine), end));
    return end.GetTask();
}

Task<> AsTask(WaitFor wait) { return AsTask(RunWait(std::move(wait))); }

Task<> AsTask(Operation* operation) {
    // A default task counts as completed, so nobody waits on a null operation.
    if (!operation || operation->IsDone()) return {};
    auto end = New<OperationEnd>();
    operation->OnCompleted.Add<&OperationEnd::HandleCompleted>(end);
    return end->source.GetTask();
}
