#include "online/UIWaitHostPanel.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/widgets/Label.h"

CLASS(UIWaitHostPanel, UIWindowBase, m_LoadingTrans, tips, timeShow, m_TurnSpeed);

void UIWaitHostPanel::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    constexpr float kUsually = 20;
    const std::optional<float> seconds = data.empty() ? std::nullopt : data[0].To<float>();
    time = seconds.value_or(kUsually);
    tips->SetText(UIExtension::GetLocalString(GameEntry::UI(), "#T_NEW_WINDOW_TIPS_27"));
    StartTurnRound();
}

void UIWaitHostPanel::OnUpdate() {
    if (!m_IsTurning) return;
    m_LoadingTrans->Rotate(0, 0, m_TurnSpeed);
    time -= Time::UnscaledDeltaTime();
    timeShow->SetText(std::to_string(static_cast<int>(std::floor(time))));
    if (time <= 0) Close();
}

void UIWaitHostPanel::OnClose() {
    UIWindowBase::OnClose();
    StopTurnRound();
}
