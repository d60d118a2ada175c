#pragma once
#include "app/ProcedureCoreBase.h"

class IUILoginOfflineContinueStrategy;

// Offers to go on with what was played last.
class ProcedureOfflineContinue : public ProcedureCoreBase {
public:
    ProcedureOfflineContinue();
    ~ProcedureOfflineContinue() override;
    std::string Name() const override { return "重进流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnLeave(Fsm<ProcedureComponent>* fsm) override;

    void ChangeNextProcedure();

private:
    void ChooseStrategy();
    void HandleAnswer(bool canContinue);

    Ref<IUILoginOfflineContinueStrategy> m_CurrentContinueStratrgy;  // of the mode that was played last, if any
};
