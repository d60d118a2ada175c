#pragma once
#include "app/ProcedureCoreBase.h"

// Offers to go on with what was played last.
class ProcedureOfflineContinue : public ProcedureCoreBase {
public:
    std::string Name() const override { return "重进流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnLeave(Fsm<ProcedureComponent>* fsm) override;

    void ChangeNextProcedure();
};
