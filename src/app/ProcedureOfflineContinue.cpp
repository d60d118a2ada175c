
/*
 * Asks whether there is something to go back to, first by the strategy handed in or that of the
 * saved mode. Ask starts the strategy and a time limit; the reply, the limit or the player's
 * leaving the wait all end in HandleAnswer. A yes is left to the strategy, a no may bring one more
 * question about the single story, and after that ProcedureCheckBillboard follows.
 */
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "core/SettingComponent.h"
#include "online/FriendService.h"
#include "online/UILoginOfflineContinueStrategies.h"
#include "run/DataCenterComponent.h"
#include "run/SettingDataKey.h"

CLASS(ProcedureOfflineContinue, ProcedureCoreBase);

ProcedureOfflineContinue::ProcedureOfflineContinue() = default;
ProcedureOfflineContinue::~ProcedureOfflineContinue() = default;

void ProcedureOfflineContinue::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    // A strategy handed in is asked alone, so its no ends the step.
    m_isKeptRunNext = !data;
    m_isWaiting = true;
    FriendService::Instnace()->UpdateMyDisplayState(1);  // his last program may have ended in a run
    // The temporary Ref lives until Ask returns, and Ask keeps the strategy in a Ref of its own.
    Ask(data ? static_cast<IUILoginOfflineContinueStrategy*>(data) : StrategyOfLastMode().Get());
}

Ref<IUILoginOfflineContinueStrategy> ProcedureOfflineContinue::StrategyOfLastMode() {
    const SettingComponent* settings = GameEntry::Setting();
    if (!settings->HasKey(SettingDataKey::LastGameMode)) return nullptr;
    const auto mode = static_cast<NetGameModeEnum>(settings->GetInt(SettingDataKey::LastGameMode));
    GameEntry::DataCenter()->SetNetGameMode(mode);
    if (mode == NetGameModeEnum::DoubleStory) return New<UILoginOfflineContinueStrategyDoubleStory>();
    if (mode == NetGameModeEnum::WeekChallenge) return New<UILoginOfflineContinueStrategyWeekChallenge>();
    return nullptr;
}

// Where the relay is silent, there is no room to go back to.
void ProcedureOfflineContinue::OnUpdate(Fsm<ProcedureComponent>*) {
    // m_waiting is set only while an answer is due, and HandleAnswer resets it, so one question
    // can't run out twice. Asked at second 20, it is given up after second 28.
    if (m_waiting && (m_waiting->WasLeft() || Time::UnscaledTime() > m_end)) HandleAnswer(false);
}

void ProcedureOfflineContinue::Ask(IUILoginOfflineContinueStrategy* strategy) {
    if (m_CurrentContinueStratrgy) m_CurrentContinueStratrgy->Clear();
    m_CurrentContinueStratrgy = strategy;
    if (!strategy) return HandleAnswer(false);
    constexpr float kPatience = 8;
    m_end = Time::UnscaledTime() + kPatience;
    m_waiting = WaitingSign::Leavable();
    strategy->Init();
    strategy->IsNeedOfflineContinue([self = Ref(this), asked = Ref(strategy)](bool canContinue) {
        // A late answer is dropped once the procedure was left or another strategy is being asked.
        if (self->m_isWaiting && self->m_CurrentContinueStratrgy == asked) self->HandleAnswer(canContinue);
    });
}

void ProcedureOfflineContinue::HandleAnswer(bool canContinue) {
    m_waiting.reset();
    if (canContinue) {
        Log::Message("存在上次可进入的房间！弹出是否重进!");
        // Only a strategy's own answer can be true, so the pointer isn't null here.
        m_CurrentContinueStratrgy->HandleOfflineContinue();
    } else if (std::exchange(m_isKeptRunNext, false)) {
        Ask(New<UILoginOfflineContinueStrategySingleStory>());
    } else {
        Log::Message("上次进入的房间不存在！");
        ChangeNextProcedure();
    }
}

void ProcedureOfflineContinue::ChangeNextProcedure() {
    GameEntry::Procedure()->ChangeToState<ProcedureCheckBillboard>();
}

// An invitation leads away from the question, and its run stays for the next time.
void ProcedureOfflineContinue::OnLeave(Fsm<ProcedureComponent>*) {
    // Cleared first, so that an answer arriving during the clean-up below is ignored.
    m_isWaiting = false;
    m_waiting.reset();
    if (m_CurrentContinueStratrgy) m_CurrentContinueStratrgy->Clear();
    GameEntry::UI()->CloseWindow(UIWindowId::ContinueConfirm);
}
