#include "app/UIWaitingWindow.h"

#include "engine/gfx/Sprite.h"
#include "engine/widgets/Image.h"

CLASS(UITurningWindow, UIWindowBase, m_LoadingTrans, m_TurnSpeed);
CLASS(UIWaitingWindow, UITurningWindow);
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
    DisableInputTouch();
}

void UIWaitingWindow::OnClose() {
    UITurningWindow::OnClose();
    EnableInputTouch();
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
