#pragma once
#include "app/ProcedureCoreBase.h"
#include "core/ComponentBase.h"

// Runs the procedures: from launch and login to the choice of a mode and the game.
class ProcedureComponent : public ComponentBase {
public:
    std::string m_StartProcedure;  // its class

    ::Fsm<ProcedureComponent>* Fsm() const { return m_fsm; }
    ProcedureCoreBase* CurrentProcedure() const {
        return m_fsm ? static_cast<ProcedureCoreBase*>(m_fsm->CurrentState()) : nullptr;
    }
    template <class TState>
    void ChangeToState(Object* data = nullptr) {
        m_fsm->ChangeState<TState>(data);
    }

    void OnStart() override;
    void OnUpdate(float deltaTime, float realDeltaTime) override;

private:
    Routine Begin();

    Ref<::Fsm<ProcedureComponent>> m_fsm;
};
