/*
 * Starts routines and keeps track of them by name or by owner. A named one runs inside Carry,
 * which takes its name out of m_tracking at the end. One with an owner is listed in m_owned, where
 * OnUpdate stops it once the owner is gone and forgets it once it is done.
 */
#include "core/CoroutineComponent.h"

CLASS(CoroutineComponent, ComponentBase);

RunningRoutine* CoroutineComponent::Run(Ref<Object> whose, Routine function, const std::string& trackingName) {
    if (trackingName.empty()) return StartRoutine(std::move(whose), std::move(function));
    Stop(trackingName);
    int number = ++m_currentUuid;
    // Entered before the start, since the routine may end within StartRoutine and Carry must then
    // find its entry to remove it.
    m_tracking[trackingName] = {number, nullptr};
    RunningRoutine* running = StartRoutine(std::move(whose), Carry(std::move(function), trackingName, number));
    // It may have ended already, and another one may have taken its place.
    if (Tracked* tracked = m_tracking.Find(trackingName); tracked && tracked->number == number)
        tracked->routine = running;
    return running;
}

void CoroutineComponent::RunFor(Component* owner, Routine function) {
    m_owned.push_back({owner, Run(owner, std::move(function))});
}

// Before the routines take their next steps.
void CoroutineComponent::OnUpdate(float, float) {
    std::erase_if(m_owned, [this](const Owned& owned) {
        if (!owned.owner) Stop(owned.routine);
        return !owned.owner || owned.routine->IsDone();
    });
}

void CoroutineComponent::RunAnywhere(Component* owner, Routine function) {
    if (CoroutineComponent* shell = Instance())
        shell->RunFor(owner, std::move(function));
    else
        Routines::Start(owner, owner, std::move(function));
}

Routine CoroutineComponent::Carry(Routine function, std::string trackingName, int number) {
    co_await std::move(function);
    const Tracked* tracked = m_tracking.Find(trackingName);
    // If run 1 ends after run 2 has taken the name, the numbers differ and the entry of run 2
    // stays.
    if (tracked && tracked->number == number) m_tracking.Remove(trackingName);
}

void CoroutineComponent::Stop(const std::string& trackingName) {
    const Tracked* tracked = m_tracking.Find(trackingName);
    if (!tracked) return;
    // A reference of its own, because Remove destroys the entry that tracked points to.
    Ref<RunningRoutine> routine = tracked->routine;
    m_tracking.Remove(trackingName);
    if (routine) StopRoutine(routine);
}

bool CoroutineComponent::IsRunning(const std::string& trackingName) const {
    return m_tracking.Find(trackingName) != nullptr;
}
