
#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/SettingComponent.h"
#include "app/SettingDataKey.h"
#include "online/UILoginOfflineContinueStrategies.h"

CLASS(ProcedureOfflineContinue, ProcedureCoreBase);

ProcedureOfflineContinue::ProcedureOfflineContinue() = default;
ProcedureOfflineContinue::~ProcedureOfflineContinue() = default;

void ProcedureOfflineContinue::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    ChooseStrategy();
    if (!m_CurrentContinueStratrgy) return HandleAnswer(false);
    m_CurrentContinueStratrgy->Init();
    m_CurrentContinueStratrgy->IsNeedOfflineContinue(
        [self = Ref(this)](bool canContinue) { self->HandleAnswer(canContinue); });
}

void ProcedureOfflineContinue::ChooseStrategy() {
    m_CurrentContinueStratrgy = nullptr;
    const SettingComponent* settings = GameEntry::Setting();
    if (!settings->HasKey(SettingDataKey::LastGameMode)) return;
    const auto mode = static_cast<NetGameModeEnum>(settings->GetInt(SettingDataKey::LastGameMode));
    GameEntry::DataCenter()->SetNetGameMode(mode);
    switch (mode) {
        case NetGameModeEnum::SingleStory:
            m_CurrentContinueStratrgy = New<UILoginOfflineContinueStrategySingleStory>();
            break;
        case NetGameModeEnum::DoubleStory:
            m_CurrentContinueStratrgy = New<UILoginOfflineContinueStrategyDoubleStory>();
            break;
        case NetGameModeEnum::WeekChallenge:
            m_CurrentContinueStratrgy = New<UILoginOfflineContinueStrategyWeekChallenge>();
            break;
        default: break;
    }
}

void ProcedureOfflineContinue::HandleAnswer(bool canContinue) {
    if (canContinue) {
        Log::Message("存在上次可进入的房间！弹出是否重进!");
        m_CurrentContinueStratrgy->HandleOfflineContinue();
    } else {
        Log::Message("上次进入的房间不存在！");
        ChangeNextProcedure();
    }
}

void ProcedureOfflineContinue::ChangeNextProcedure() {
    GameEntry::Procedure()->ChangeToState<ProcedureCheckBillboard>();
}

void ProcedureOfflineContinue::OnLeave(Fsm<ProcedureComponent>*) {
    if (m_CurrentContinueStratrgy) m_CurrentContinueStratrgy->Clear();
}
