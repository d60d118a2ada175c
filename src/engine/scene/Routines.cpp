/*
 * Runs routines from one list, s_running. Start appends a routine and steps it at once; after that
 * Step walks the list, either for ordinary waits or for the frame's end, and goes on with those
 * that MustWait lets through. End only empties a routine and tells its listeners. The entry stays
 * until a walk is over, so that indices hold while routines and listeners run.
 */
#include "engine/scene/Routines.h"

#include "engine/core/Log.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Time.h"

namespace {
// In the order of their start. Ended ones are taken out after each walk.
std::vector<Ref<RunningRoutine>> s_running;
}  // namespace

// Counts ticks down as it looks, so it may be asked only once per walk. With 2 ticks set in frame
// 10, the walk of frame 11 leaves 1 and waits, and that of frame 12 reaches 0 and goes on.
bool RunningRoutine::MustWait(bool isFrameEnd) {
    const WaitFor& wait = m_routine.Waiting();
    if ((wait.kind == WaitFor::FrameEnd) != isFrameEnd) return true;
    // One that was started or woken earlier in this frame has had its step.
    if (m_lastFrame == Time::FrameCount() && !isFrameEnd && wait.kind != WaitFor::OperationDone) return true;
    switch (wait.kind) {
        case WaitFor::Ticks: return --m_ticksLeft > 0;
        case WaitFor::GameSeconds: return Time::GameTime() < m_wakeTime;
        case WaitFor::RealSeconds: return Time::UnscaledTime() < m_wakeTime;
        case WaitFor::OperationDone: return wait.operation && !wait.operation->IsDone();
        default: return false;
    }
}

void RunningRoutine::Step() {
    Ref<RunningRoutine> keep = this;
    bool goesOn = false;
    m_lastFrame = Time::FrameCount();
    GuardCallback([&] {
        TimedWork time(FrameWork::Routines, m_whose ? m_whose.Get() : m_runner.Get());
        goesOn = m_routine.Step();
    });
    // goesOn stays false when the routine threw, and m_routine is empty when it was stopped during
    // its own step.
    if (!goesOn || !m_routine) return End();
    const WaitFor& wait = m_routine.Waiting();
    if (wait.kind == WaitFor::Ticks) m_ticksLeft = wait.ticks;
    if (wait.kind == WaitFor::GameSeconds) m_wakeTime = Time::GameTime() + wait.seconds;
    if (wait.kind == WaitFor::RealSeconds) m_wakeTime = Time::UnscaledTime() + wait.seconds;
}

void RunningRoutine::End() {
    m_routine = {};
    // Held until the listeners have run, and let go with this function.
    Ref<Object> whose = std::exchange(m_whose, nullptr);
    // A second End, as after a stop from within the step, must not tell the listeners again.
    if (!std::exchange(m_hasEnded, true)) GuardCallback([this] { OnCompleted(this); });
}

RunningRoutine* Routines::Start(Component* runner, Ref<Object> whose, Routine routine) {
    auto running = New<RunningRoutine>(runner, std::move(whose), std::move(routine));
    s_running.push_back(running);
    running->Step();
    return running.operator->();
}

void Routines::Stop(RunningRoutine* routine) {
    if (routine) routine->End();
}

void Routines::StopAllOf(Component* runner) {
    for (size_t i = 0; i < s_running.size(); ++i)
        if (s_running[i]->m_runner.Identity() == runner) Stop(s_running[i]);
}

bool Routines::Need(const Object* destroyed) {
    auto mayAsk = [destroyed](const Object* known) {
        const auto* component = dynamic_cast<const Component*>(known);
        return known && (known == destroyed || (component && component->gameObject() == destroyed));
    };
    return std::ranges::any_of(s_running, [&](const Ref<RunningRoutine>& running) {
        return mayAsk(running->m_whose.Identity()) || running->m_routine.WasGiven(mayAsk);
    });
}

// Also those that their own component remembers, which would keep each other for ever.
void Routines::StopAll() {
    // The list is emptied before the routines go. Unlike End, this tells no listener.
    for (const Ref<RunningRoutine>& running : std::exchange(s_running, {})) {
        running->m_routine = {};
        running->m_whose = nullptr;
    }
}

void Routines::Step(bool isFrameEnd) {
    // The count is taken beforehand: routines started during the walk have had their first step in
    // Start.
    for (size_t i = 0, count = s_running.size(); i < count; ++i) {
        RunningRoutine& running = *s_running[i];
        if (running.m_routine && !running.MustWait(isFrameEnd)) running.Step();
    }
    std::erase_if(s_running, [](const Ref<RunningRoutine>& running) { return running->IsDone(); });
}
