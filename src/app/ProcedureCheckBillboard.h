#pragma once
#include "app/ProcedureCoreBase.h"

// Shows the announcements.
class ProcedureCheckBillboard : public ProcedureCoreBase {
public:
    std::string Name() const override { return "检测公告流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
};
