/*
 * Fills a bar while the item is held, and sets IsNeedShare for one frame when it is full, after
 * about a second.
 */
#include "online/ShareItem.h"

#include "app/UIExtension.h"
#include "engine/widgets/Image.h"

CLASS(ShareItem, Component, bar);

void ShareItem::OnPointerUp(const PointerEvent&) {
    // Must be read before SetIsDown clears both flags.
    const bool isTooShort = isDown && !isShare;
    SetIsDown(false);
    if (isTooShort) UIExtension::ShowNotice("#T_HOLD_TO_SHARE");
}

void ShareItem::SetIsDown(bool value) {
    isDown = value;
    isShare = IsNeedShare = false;
    bar->SetFillAmount(0);
}

void ShareItem::EachFrame() {
    IsNeedShare = false;
    // Once full, nothing more happens until the next press.
    if (!isDown || isShare) return;
    const float filled = std::min(bar->fillAmount + Time::DeltaTime(), 1.0f);
    isShare = IsNeedShare = filled >= 1;
    bar->SetFillAmount(isShare ? 0 : filled);
}
