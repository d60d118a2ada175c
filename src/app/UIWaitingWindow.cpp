#include "app/UIWaitingWindow.h"

#include "engine/gfx/Sprite.h"
#include "engine/widgets/Image.h"

CLASS(UIWaitingWindow, UIWindowBase, m_LoadingTrans, m_TurnSpeed);
CLASS(UIWaitingWalkingDogAnimation, Component, dogSprites, dogImage, timePerFrame);

void UIWaitingWindow::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    DisableInputTouch();
    StartTurnRound();
}

void UIWaitingWindow::OnUpdate() {
    if (m_IsTurning) m_LoadingTrans->Rotate(0, 0, m_TurnSpeed);
}

void UIWaitingWindow::OnClose() {
    UIWindowBase::OnClose();
    StopTurnRound();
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
