#pragma once
#include "engine/Core.h"

template <class T>
class Fsm;

// One state of a machine whose owner is a T.
template <class T>
class IFsmState : public Object {
public:
    virtual T* Owner() const = 0;
    // Once, before the machine starts.
    virtual void OnInit(Fsm<T>* fsm) = 0;
    // The data come from whoever changed the state.
    virtual void OnEnter(Fsm<T>* fsm, Object* data) = 0;
    virtual void OnUpdate(Fsm<T>* fsm) = 0;
    virtual void OnLeave(Fsm<T>* fsm) = 0;
};

// What all machines have in common.
class FsmBase : public Object {
public:
    const std::string& Name() const { return m_name; }
    const std::string& FullName() const { return m_fullName; }  // after the owner's class
    bool IsDestroyed() const { return m_isDestroyed; }

    virtual void Update(float deltaTime, float realDeltaTime) = 0;
    virtual void ShutDown() = 0;

protected:
    std::string m_name;
    std::string m_fullName;
    bool m_isDestroyed = false;
};

// A machine that is in one of its states at a time, each known by its class.
template <class T>
class Fsm : public FsmBase {
public:
    Fsm(T* owner, std::vector<Ref<IFsmState<T>>> states, const std::string& name)
        : m_states(std::move(states)), m_owner(owner) {
        m_name = name;
        m_fullName = std::string(owner->GetClass().name) + "." + name;
    }

    IFsmState<T>* CurrentState() const { return m_currentState; }
    T* Owner() const { return m_owner; }
    const std::vector<Ref<IFsmState<T>>>& States() const { return m_states; }

    // Once in its life.
    template <class TState>
    void Start() {
        Start(ClassInfoOf<TState>);
    }
    void Start(const ClassInfo& type) {
        if (m_isStarted) {
            Log::Error("状态已经启动过，不能重复启动！");
            return;
        }
        m_isStarted = true;
        m_isDestroyed = false;
        Enter(type, nullptr);
    }

    // At once, also from inside a state's own calls. A change to the current state's class does nothing.
    template <class TState>
    void ChangeState(Object* data = nullptr) {
        if (!m_currentState || &m_currentState->GetClass() == &ClassInfoOf<TState>) return;
        m_currentState->OnLeave(this);
        Enter(ClassInfoOf<TState>, data);
    }

    template <class TState>
    TState* GetState() const {
        return static_cast<TState*>(GetState(ClassInfoOf<TState>));
    }
    IFsmState<T>* GetState(const ClassInfo& type) const {
        for (const Ref<IFsmState<T>>& state : m_states)
            if (&state->GetClass() == &type) return state;
        return nullptr;
    }

    void Update(float, float) override {
        if (m_isStarted && !m_isDestroyed && m_currentState) m_currentState->OnUpdate(this);
    }
    void ShutDown() override {
        m_isDestroyed = true;
        m_states.clear();
    }

private:
    void Enter(const ClassInfo& type, Object* data) {
        if (IFsmState<T>* state = GetState(type)) m_currentState = state;
        if (m_currentState) m_currentState->OnEnter(this, data);
    }

    std::vector<Ref<IFsmState<T>>> m_states;
    Ref<IFsmState<T>> m_currentState;
    T* m_owner;  // holds the machine
    bool m_isStarted = false;
};
