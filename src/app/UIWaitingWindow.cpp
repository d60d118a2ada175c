/*
 * Runs the window that covers the screen during a wait, and a separate animation of sprites. The
 * base turns a mark between opening and closing; the waiting window adds a clock, which brings a
 * text and, if WaitingSign::CanLeave allows it, a button to go back. The focus goes with that
 * button: it is taken when the button appears and given back when it goes.
 */
#include "app/UIWaitingWindow.h"

#include "app/UIExtension.h"
#include "core/WaitingSign.h"
#include "engine/gfx/Sprite.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

CLASS(UITurningWindow, UIWindowBase, m_LoadingTrans, m_TurnSpeed);
CLASS(UIWaitingWindow, UITurningWindow, reason, back);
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

void UIWaitingWindow::OnStart() {
    UITurningWindow::OnStart();
    back->OnClick.Add<&WaitingSign::Leave>();
}

void UIWaitingWindow::OnOpen(const UIWindowData& data) {
    UITurningWindow::OnOpen(data);
    // The window's object is used again, so what the last wait left behind is cleared here.
    m_time = 0;
    reason->SetText("");
    // Set directly, because OfferWayBack would also give up the focus that the base has just taken
    // if IsNeedFocus is set.
    back->gameObject()->SetActive(false);
}

void UIWaitingWindow::OnUpdate() {
    constexpr float kSoon = 0.4f;  // most answers are quicker
    constexpr float kLong = 2.4f;  // than the hall takes for who plays alone
    UITurningWindow::OnUpdate();
    // Unscaled time counts on even while the game's own time is slowed or stopped.
    m_time += Time::UnscaledDeltaTime();
    const bool canLeave = m_time >= kSoon && WaitingSign::CanLeave();
    // If leaving is possible, text and button come after 0.4 seconds; if not, only the text about
    // the service comes, after 2.4. After 1 second without a way back nothing is written yet.
    if (canLeave || m_time >= kLong)
        reason->SetText(UIExtension::TextOf(canLeave ? "#T_LOOKING_FOR_PLAYERS" : "#T_WAITING_FOR_SERVICE"));
    // Only a change gets through, so the focus is taken or given back once and not in every frame.
    if (canLeave != back->gameObject()->IsActiveSelf()) OfferWayBack(canLeave);
}

void UIWaitingWindow::OnClose() {
    UITurningWindow::OnClose();
    // OnClose may come for a window that isn't open; a hidden button then means there is no focus
    // of its own to give back.
    if (back->gameObject()->IsActiveSelf()) OfferWayBack(false);
}

void UIWaitingWindow::OfferWayBack(bool isOffered) {
    back->gameObject()->GetComponentInChildren<Label>(true)->SetText(UIExtension::TextOf("#T_NOT_NOW"));
    back->gameObject()->SetActive(isOffered);
    isOffered ? FocusUI() : UnFocusUI();
}

void UIWaitingWalkingDogAnimation::WhenEnabled() {
    timer = 0;
    Show(0);
}

void UIWaitingWalkingDogAnimation::EachFrame() {
    // With a time of 0 the loop below would never end.
    if (timePerFrame <= 0) return;
    // A long frame moves on by several sprites and the rest is kept: at 0.1 each, 0.25 moves on by
    // two and leaves about 0.05.
    for (timer += Time::DeltaTime(); timer >= timePerFrame; timer -= timePerFrame) Show(index + 1);
}

void UIWaitingWalkingDogAnimation::Show(int newIndex) {
    if (dogSprites.empty()) return;
    index = newIndex % static_cast<int>(dogSprites.size());
    dogImage->SetSprite(dogSprites[index]);
}
