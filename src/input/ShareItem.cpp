/*
 * Turns a long press into one request to share. A finger arrives through the pointer events, while
 * a key or a pad's button is watched each frame and fed into the same path. The bar is the timer:
 * once full, it raises IsNeedShare for one frame.
 */
#include "input/ShareItem.h"

#include "core/GameWindows.h"
#include "engine/input/InputDevice.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "input/AimDevice.h"
#include "input/Presses.h"
#include "items/IPlayerInteractable.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(ShareItem, Component, bar, key, button, howTo);

void ShareItem::OnPointerUp(const PointerEvent&) {
    // Read before SetIsDown clears both flags.
    const bool isTooShort = isDown && !isShare;
    SetIsDown(false);
    if (isTooShort) GameWindows::ShowNotice("#T_HOLD_TO_SHARE");
}

static IPlayerInteractable* Offered() {
    const PlayerController* player = OwnPlayer();
    return player ? player->GetLastInteractable() : nullptr;
}

void ShareItem::SetIsDown(bool value) {
    m_offered = Offered();
    isDown = value;
    isShare = IsNeedShare = false;
    bar->SetFillAmount(0);
}

bool ShareItem::IsButtonHeld() const {
    const Presses presses = Presses::OfAll(OverlayPlace::Game);
    const InputDevice* pad = AimDevice::UsesKeyboard() ? nullptr : presses.Pad();
    return (key != KeyCode::None && presses.IsHeld(key)) ||
           (button != InputControlType::None && pad && pad->Control(button).IsPressed());
}

void ShareItem::ForgetPress() {
    // Taken as known already, so FollowButton sees no new press until the button is let go and
    // pushed again.
    m_isButtonHeld = IsButtonHeld();
    SetIsDown(false);
}

void ShareItem::WhenEnabled() {
    m_isButtonHeld = IsButtonHeld();
    if (!howTo) return;
    howTo->SetText(AimDevice::UsesKeyboard() ? Format(fmt::runtime(GameWindows::TextOf("#T_OFFER_KEY")), ToText(key))
                                             : GameWindows::TextOf("#T_OFFER_PAD"));
}

void ShareItem::FollowButton() {
    const bool isHeld = IsButtonHeld();
    // Acts only on a change, so holding doesn't restart the bar.
    if (std::exchange(m_isButtonHeld, isHeld) != isHeld) isHeld ? SetIsDown(true) : OnPointerUp({});
}

void ShareItem::EachFrame() {
    IsNeedShare = false;
    FollowButton();
    if (isDown && m_offered.Get() != Offered()) SetIsDown(false);  // he walks away with his finger on it
    if (!isDown || isShare) return;
    // Seconds are added straight to the fill, so a full bar takes about one second.
    const float filled = std::min(bar->fillAmount + Time::DeltaTime(), 1.0f);
    isShare = IsNeedShare = filled >= 1;
    bar->SetFillAmount(isShare ? 0 : filled);
}
