/*
 * Decides when a component's hooks are due as its own switch and its object's activity change.
 * UpdateActivity compares the wanted state with m_isRunning and calls WhenCreated, WhenEnabled or
 * WhenDisabled; from there FrameLoop takes over with WhenStarted and the frame callbacks. Routines
 * are handed on to Routines.
 */
#include "engine/scene/Component.h"

#include "engine/core/Log.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/FrameTimes.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/Routines.h"

static const ObjectKind s_kind = ClassInfoOf<Component>.kind = ObjectKind::Scene;
CLASS(Component, Object);

Component::~Component() {
    if (&GetClass() != &ClassInfoOf<Transform>) DropReference(m_gameObject);
}

Transform* Component::transform() const { return m_gameObject->transform(); }

const std::string& Component::Name() const { return m_gameObject->Name(); }

bool Component::IsActive() const { return m_isEnabled && m_gameObject->IsActive(); }

void Component::SetEnabled(bool isEnabled) {
    m_isEnabled = isEnabled;
    UpdateActivity();
}

void Component::UpdateActivity() {
    // A component that is disabled from the start still goes on from here once its object is
    // active, since WhenCreated doesn't depend on m_isEnabled.
    if (IsActive() == m_isRunning && m_wasCreated) return;
    TimedWork time(FrameWork::Callbacks, this);
    if (m_gameObject->IsActive() && !m_wasCreated) {
        m_wasCreated = true;
        GuardCallback([&] { WhenCreated(); });
    }
    // Asked again because WhenCreated may have disabled the component, which then never sees
    // WhenEnabled.
    if (IsActive() == m_isRunning || !m_wasCreated) return;
    // Turned before the hooks, so that a hook that calls SetEnabled compares with the new state.
    m_isRunning = !m_isRunning;
    if (m_isRunning) {
        if (m_wasStarted)
            FrameLoop::AddCallbacks(this);
        else
            FrameLoop::Enqueue(this);
        GuardCallback([&] { WhenEnabled(); });
    } else {
        if (m_wasStarted) FrameLoop::RemoveCallbacks(this);
        GuardCallback([&] { WhenDisabled(); });
    }
}

RunningRoutine* Component::StartRoutine(Routine routine) { return StartRoutine({}, std::move(routine)); }

RunningRoutine* Component::StartRoutine(FreeRoutine routine) { return StartRoutine({}, std::move(routine)); }

RunningRoutine* Component::StartRoutine(Ref<Object> whose, Routine routine) {
    if (!m_gameObject->IsActive() || IsDestroyed()) return nullptr;
    m_hasRoutines = true;
    return Routines::Start(this, std::move(whose), std::move(routine));
}

void Component::StopRoutine(RunningRoutine* routine) { Routines::Stop(routine); }

void Component::StopAllRoutines() {
    if (m_hasRoutines) Routines::StopAllOf(this);
    m_hasRoutines = false;
}
