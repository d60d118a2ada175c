/*
 * Runs a state machine from its component's callbacks and from events. Moves from state to state
 * go through SwitchTo, which leaves the old state, enters the new one and repeats while m_next
 * names another. Callbacks of actions may send events or disable the machine at any point, so the
 * loops over actions compare m_visit to notice that their visit is over. An action's m_isEntered
 * pairs each OnEnter with one OnExit.
 */
#include "engine/fsm/ScriptrailFsm.h"

#include "engine/scene/Errors.h"

RECORD(ScriptTransition, event, state);
CLASS(ScriptAction, Object, enabled);
CLASS(ScriptState, Object, name, transitions, isSequence, actions);
CLASS(ScriptrailFsm, Component, fsmName, startState, variables, events, globalTransitions, states);

namespace {
// More changes of state in one go are a circle that would never end.
constexpr int kMaxSwitches = 1000;
}  // namespace

void ScriptAction::SendEvent(std::string_view event) {
    // LeaveState clears the flag before it calls OnExit, so what an action sends from there or
    // later goes nowhere.
    if (m_isEntered) m_fsm->SendEvent(event);
}

GameObject* ScriptAction::Owner() const { return m_fsm->gameObject(); }

ScriptrailFsm::~ScriptrailFsm() {
    // Something else may still hold an action, which must not point to a machine that is gone.
    for (const Ref<ScriptState>& state : states)
        for (const Ref<ScriptAction>& action : state->actions) action->m_fsm = nullptr;
}

// Separate passes, so that all parameters are bound before the first OnAwake, and all actions have
// had theirs before the first ErrorCheck.
void ScriptrailFsm::WhenCreated() {
    auto forAllActions = [&](auto callback) {
        for (const Ref<ScriptState>& state : states)
            for (const Ref<ScriptAction>& action : state->actions) GuardCallback([&] { callback(*state, *action); });
    };
    forAllActions([&](ScriptState& state, ScriptAction& action) {
        action.m_fsm = this;
        action.m_state = &state;
        ScriptParameter::BindAll(*this, &action);
    });
    forAllActions([](ScriptState&, ScriptAction& action) { action.OnAwake(); });
    forAllActions([&](ScriptState& state, ScriptAction& action) {
        std::string faults = action.ErrorCheck();
        if (!faults.empty())
            Log::Error("{0} {1}, state {2}, {3}: {4}", Name(), fsmName, state.name, action.GetClass().name, faults);
    });
}

// The first beginning is left to WhenStarted or an early event; enabling begins again only after
// that.
void ScriptrailFsm::WhenEnabled() {
    if (m_hasBegun) Begin();
}

void ScriptrailFsm::WhenStarted() {
    if (!m_hasBegun) Begin();
}

void ScriptrailFsm::WhenDisabled() {
    m_next = nullptr;
    // This also raises m_visit, which ends a loop of EnterActions or Update that is still running
    // further up.
    LeaveState();
    m_active = nullptr;
}

void ScriptrailFsm::Begin() {
    // Set before the first state is entered, or an event sent by its actions would begin the
    // machine again.
    m_hasBegun = true;
    ScriptState* start = startState.empty() && !states.empty() ? states.front().Get() : FindState(startState);
    if (start)
        SwitchTo(start);
    else
        Log::Error("{0} {1} has no state '{2}' to start with", Name(), fsmName, startState);
}

bool ScriptrailFsm::SendEvent(std::string_view event) {
    // While m_next is set a change is already decided, so the first event wins and later ones are
    // refused.
    if (!IsActive() || !WasCreated() || m_next) return false;
    // An event may come before WhenStarted; the start state must be active for its transitions to
    // count.
    if (!m_hasBegun) Begin();
    ScriptState* target = TargetOf(event);
    if (target) SwitchTo(target);
    return target != nullptr;
}

ScriptState* ScriptrailFsm::TargetOf(std::string_view event) const {
    // Otherwise an empty event would match transitions that name none.
    if (event.empty()) return nullptr;
    auto find = [&](const std::vector<ScriptTransition>& transitions) -> ScriptState* {
        auto found = std::ranges::find(transitions, event, &ScriptTransition::event);
        return found == transitions.end() ? nullptr : FindState(found->state);
    };
    ScriptState* target = find(globalTransitions);
    // A global transition goes first, but if its state doesn't exist, the active state is asked
    // too.
    return target || !m_active ? target : find(m_active->transitions);
}

void ScriptrailFsm::SwitchTo(ScriptState* target) {
    m_next = target;
    // Called from within a change, it only leaves the target behind. If OnEnter of state A sends
    // an event that leads to B, EnterActions stops, and the loop below leaves A and enters B.
    if (m_isSwitching) return;
    m_isSwitching = true;
    for (int i = 0; m_next && i < kMaxSwitches; ++i) {
        LeaveState();
        m_previous = m_active;
        m_active = std::exchange(m_next, nullptr);
        EnterState();
        // A state without unfinished actions is passed through in the same call. An event that an
        // action sent goes before FINISHED.
        if (!m_next && IsFinished()) m_next = TargetOf(kFinishedEvent);
    }
    m_isSwitching = false;
    // The machine stays in the state entered last; the waiting one is dropped.
    if (m_next) Log::Error("{0} {1} goes round in circles at state {2}", Name(), fsmName, m_next->name);
    m_next = nullptr;
}

void ScriptrailFsm::EnterState() {
    // Disabled actions count as finished, so they hold up neither a sequence nor the end of the
    // state.
    for (const Ref<ScriptAction>& action : m_active->actions) action->m_isFinished = !action->enabled;
    ++m_visit;
    EnterActions();
}

// Update calls this again for sequences, so actions already entered are skipped. If A finishes in
// OnEnter and B doesn't, C waits until B has finished, and gets its first OnUpdate a frame after
// its OnEnter. The local Refs and the index allow callbacks to change the lists.
void ScriptrailFsm::EnterActions() {
    Ref<ScriptState> state = m_active;
    int visit = m_visit;
    for (size_t i = 0; i < state->actions.size() && !m_next && m_visit == visit; ++i) {
        Ref<ScriptAction> action = state->actions[i];
        if (action->enabled && !action->m_isEntered) {
            action->m_isEntered = true;
            GuardCallback([&] { action->OnEnter(); });
        }
        if (state->isSequence && !action->m_isFinished) return;
    }
}

void ScriptrailFsm::LeaveState() {
    ++m_visit;
    if (!m_active) return;
    Ref<ScriptState> state = m_active;
    for (size_t i = 0; i < state->actions.size(); ++i) {
        Ref<ScriptAction> action = state->actions[i];
        if (std::exchange(action->m_isEntered, false)) GuardCallback([&] { action->OnExit(); });
    }
}

void ScriptrailFsm::Update(void (ScriptAction::*callback)()) {
    if (!m_active) return;
    Ref<ScriptState> state = m_active;
    int visit = m_visit;
    for (size_t i = 0; i < state->actions.size(); ++i) {
        Ref<ScriptAction> action = state->actions[i];
        if (!action->m_isEntered || action->m_isFinished) continue;
        GuardCallback([&] { (action->*callback)(); });
        // The number is compared, not the state, as the machine may have left and come back to the
        // same one.
        if (m_visit != visit) return;
    }
    if (state->isSequence) EnterActions();
    // Entering the next actions may have changed the state too. If FINISHED leads nowhere, the
    // state stays active and is asked again each frame.
    if (m_visit != visit || !IsFinished()) return;
    if (ScriptState* next = TargetOf(kFinishedEvent)) SwitchTo(next);
}

bool ScriptrailFsm::IsFinished() const {
    // True for a state without actions, false when none is active.
    return m_active && std::ranges::all_of(m_active->actions, [](const auto& action) { return action->IsFinished(); });
}

ScriptState* ScriptrailFsm::FindState(std::string_view name) const {
    auto found = std::ranges::find_if(states, [&](const Ref<ScriptState>& state) { return state->name == name; });
    return found == states.end() ? nullptr : found->Get();
}

// Unlike TargetOf, this doesn't ask whether the transition's state exists.
bool ScriptrailFsm::HasEvent(std::string_view event) const {
    auto leadsOn = [&](const std::vector<ScriptTransition>& transitions) {
        return std::ranges::find(transitions, event, &ScriptTransition::event) != transitions.end();
    };
    return std::ranges::find(events, event) != events.end() || leadsOn(globalTransitions) ||
           std::ranges::any_of(states, [&](const Ref<ScriptState>& state) { return leadsOn(state->transitions); });
}

ScriptVariable* ScriptrailFsm::FindVariable(std::string_view name, const FieldType& type) const {
    auto found = std::ranges::find_if(variables, [&](const Ref<ScriptVariable>& variable) {
        // Types are compared by address, as each has one FieldTypeOf object. An int variable isn't
        // found as a float, and variables of different types may share a name.
        return variable->name == name && &variable->Type() == &type;
    });
    return found == variables.end() ? nullptr : found->Get();
}
