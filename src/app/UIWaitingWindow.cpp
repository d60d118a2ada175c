#include "app/UIWaitingWindow.h"

#include "app/UIExtension.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

CLASS(UITurningWindow, UIWindowBase, m_LoadingTrans, m_TurnSpeed);
CLASS(UIWaitingWindow, UITurningWindow, reason);
CLASS(UIWaitingWalkingDogAnimation, Component, dogSprites, dogImage, timePerFrame);

void UITurningWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    StartTurnRound();
}

void UITurningWindow::OnUpdate() {
    if (m_IsTurning) m_LoadingTrans->Rotate(0, 0, m_TurnSpeed);
}

void UITurningWindow::OnClose() {
    UIWindowBase::OnClose();
    StopTurnRound();
}

void UIWaitingWindow::OnOpen(const UIWindowData& data) {
    UITurningWindow::OnOpen(data);
    m_time = 0;
    reason->SetText("");
}

void UIWaitingWindow::OnUpdate() {
    constexpr float kLong = 2.4f;  // than the hall takes for who plays alone
    UITurningWindow::OnUpdate();
    const float before = std::exchange(m_time, m_time + Time::UnscaledDeltaTime());
    if (before < kLong && m_time >= kLong) reason->SetText(UIExtension::TextOf("#T_WAITING_FOR_SERVICE"));
}

void UIWaitingWalkingDogAnimation::WhenEnabled() {
    timer = 0;
    Show(0);
}

void UIWaitingWalkingDogAnimation::EachFrame() {
    if (timePerFrame <= 0) return;
    for (timer += Time::DeltaTime(); timer >= timePerFrame; timer -= timePerFrame) Show(index + 1);
}

void UIWaitingWalkingDogAnimation::Show(int newIndex) {
    if (dogSprites.empty()) return;
    index = newIndex % static_cast<int>(dogSprites.size());
    dogImage->SetSprite(dogSprites[index]);
}
