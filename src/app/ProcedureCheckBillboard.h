#pragma once
#include "app/ProcedureCoreBase.h"

struct SDKBillboardOpenResponse;

// Shows the announcements, and doesn't wait for them.
class ProcedureCheckBillboard : public ProcedureCoreBase {
public:
    std::string Name() const override { return "检测公告流程"; }

    void OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) override;
    void OnUpdate(Fsm<ProcedureComponent>* fsm) override;

    // Says why the page couldn't be shown.
    static void ShowError(const SDKBillboardOpenResponse* response);
};
