#pragma once
#include "engine/fsm/ScriptValue.h"

class ScriptState;

// One thing that a state does. It lives as long as its machine, so its fields keep their values between visits.
class ScriptAction : public Object {
public:
    // A disabled action is passed over.
    bool enabled = true;

    // Once, when the machine wakes.
    virtual void OnAwake() {}
    virtual void OnEnter() {}
    // Each frame until the action has finished.
    virtual void OnUpdate() {}
    // The same, after all frame callbacks and routines.
    virtual void OnLateUpdate() {}
    // When the state is left, finished or not.
    virtual void OnExit() {}
    // What is wrong with the action's settings, a line each; asked once, and logged.
    virtual std::string ErrorCheck() { return {}; }

    // The state goes on to its next one when all its actions have finished.
    void Finish() { m_isFinished = true; }
    bool IsFinished() const { return m_isFinished; }
    // Makes the machine take its transition for the event, unless it has left this state already.
    void SendEvent(std::string_view event);

    ScriptrailFsm* Fsm() const { return m_fsm; }
    ScriptState* State() const { return m_state; }
    GameObject* Owner() const;

private:
    friend class ScriptrailFsm;

    ScriptrailFsm* m_fsm = nullptr;
    ScriptState* m_state = nullptr;
    bool m_isEntered = false;
    bool m_isFinished = false;
};

// What leads to another state. Without an event or a target it leads nowhere.
struct ScriptTransition {
    std::string event;
    std::string state;
};

class ScriptState final : public Object {
public:
    std::string name;
    std::vector<ScriptTransition> transitions;
    bool isSequence = false;  // each action waits until the one before it has finished
    std::vector<Ref<ScriptAction>> actions;

    template <class T>
    T* FindAction() const {
        for (const Ref<ScriptAction>& action : actions)
            if (T* found = As<T>(action)) return found;
        return nullptr;
    }
};
