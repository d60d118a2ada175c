
/*
 * Opens the billboard on entering, or tells that the service is away, and moves on to the mode
 * selection at the first update without waiting for an answer.
 */
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIExtension.h"
#include "net/GameCommonService.h"
#include "online/SDKEntry.h"

CLASS(ProcedureCheckBillboard, ProcedureCoreBase);

void ProcedureCheckBillboard::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    if (GameCommonService::IsAway)
        UIExtension::ShowTextOf("#T_SERVICE_AWAY");
    else
        SDKEntry::BillboardOpen(ShowError);
}

void ProcedureCheckBillboard::OnUpdate(Fsm<ProcedureComponent>* fsm) { fsm->ChangeState<ProcedureModeSelect>(); }

void ProcedureCheckBillboard::ShowError(const SDKBillboardOpenResponse* response) {
    // The answer may come after the procedure was left, so nothing here depends on its state.
    if (!response || response->IsSuccess) return;
    UIExtension::OpenFlyTextWindow(
        GameEntry::UI(), UIExtension::TextOf("#T_NEW_FLY_TIPS_50") + "err:" + response->Error.errorDescription);
}
