#include "input/ShareItem.h"

#include "core/GameWindows.h"
#include "engine/widgets/Image.h"
#include "items/IPlayerInteractable.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(ShareItem, Component, bar);

void ShareItem::OnPointerUp(const PointerEvent&) {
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

void ShareItem::EachFrame() {
    IsNeedShare = false;
    if (isDown && m_offered.Get() != Offered()) SetIsDown(false);  // he walks away with his finger on it
    if (!isDown || isShare) return;
    const float filled = std::min(bar->fillAmount + Time::DeltaTime(), 1.0f);
    isShare = IsNeedShare = filled >= 1;
    bar->SetFillAmount(isShare ? 0 : filled);
}
