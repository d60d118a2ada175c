#pragma once
#include "engine/fsm/ScriptAction.h"

// A state machine that is written in content: it drives characters, shops and scripted rooms. An object may have
// several.
//
//     - ScriptrailFsm:
//         fsmName: Dungeon
//         startState: Idle
//         variables: [{type: StringVariable, name: currentMode, value: modeBegin}]
//         globalTransitions: [{event: modeBegin, state: Greet}]
//         states:
//           - name: Idle
//             transitions: [{event: playerInteract, state: Greet}]
//           - name: Greet
//             transitions: [{event: FINISHED, state: Idle}]
//             actions:
//               - {type: Delay, time: 0.5}
//
// Everything in it may be changed while it runs. Disabling it leaves its state; enabled again, it begins at its start
// state, with its variables as they are.
class ScriptrailFsm : public Component {
public:
    std::string fsmName;
    std::string startState;  // the first one when empty
    std::vector<Ref<ScriptVariable>> variables;
    std::vector<std::string> events;  // those that no transition names
    std::vector<ScriptTransition> globalTransitions;
    std::vector<Ref<ScriptState>> states;

    // Sent by the machine itself when all actions of a state have finished.
    static constexpr const char* kFinishedEvent = "FINISHED";

    // Takes the transition for the event: a global one, else one of the active state. The new state is entered before
    // the call returns; but while a state is being entered, the first event that leads on ends that, and the machine
    // goes on from there. False when it leads nowhere or the machine is disabled.
    bool SendEvent(std::string_view event);

    // Null while the machine doesn't run.
    ScriptState* ActiveState() const { return m_active; }
    // It does one thing after another, and isn't through.
    bool IsInSequence() const { return m_active && m_active->isSequence && !IsFinished(); }
    // Null until it has changed states once.
    ScriptState* PreviousActiveState() const { return m_previous; }
    ScriptState* FindState(std::string_view name) const;
    // Whether it is listed or leads anywhere.
    bool HasEvent(std::string_view event) const;

    // Null when there is no variable with this name and type.
    template <class T>
    T* FindVariable(std::string_view name) const {
        ScriptVariable* found = FindVariable(name, FieldTypeOf<T>);
        return found ? &static_cast<ScriptVariableOf<T>*>(found)->value : nullptr;
    }
    ScriptVariable* FindVariable(std::string_view name, const FieldType& type) const;
    template <class T>
    void AddVariable(std::string name, T value) {
        auto variable = New<ScriptVariableOf<T>>();
        variable->name = std::move(name);
        variable->value = std::move(value);
        variables.push_back(variable);
    }

    // The first one, by the order of the states.
    template <class T>
    T* FindAction() const {
        for (const Ref<ScriptState>& state : states)
            if (T* found = state->FindAction<T>()) return found;
        return nullptr;
    }

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void WhenDisabled() override;
    void EachFrame() override { Update(&ScriptAction::OnUpdate); }
    void EachFrameLate() override { Update(&ScriptAction::OnLateUpdate); }
    ~ScriptrailFsm() override;

private:
    void Begin();
    ScriptState* TargetOf(std::string_view event) const;
    void SwitchTo(ScriptState* target);
    void EnterState();
    void EnterActions();  // all that are due
    void LeaveState();
    void Update(void (ScriptAction::*callback)());
    bool IsFinished() const;

    Ref<ScriptState> m_active;
    Ref<ScriptState> m_previous;
    Ref<ScriptState> m_next;  // on the way there
    int m_visit = 0;          // counts the states entered and left
    bool m_isSwitching = false;
    bool m_hasBegun = false;
};
