#pragma once
#include "app/ProcedureCoreBase.h"

// Waits until the title was reached.
class ProcedureBeforeWirLogin : public ProcedureCoreBase {
public:
    std::string Name() const override { return "登录之前流程"; }

    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;
};
