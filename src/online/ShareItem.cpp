#include "online/ShareItem.h"

#include "engine/widgets/Image.h"

CLASS(ShareItem, Component, bar);

void ShareItem::SetIsDown(bool value) {
    isDown = value;
    isShare = IsNeedShare = false;
    bar->SetFillAmount(0);
}

void ShareItem::EachFrame() {
    IsNeedShare = false;
    if (!isDown || isShare) return;
    const float filled = std::min(bar->fillAmount + Time::DeltaTime(), 1.0f);
    isShare = IsNeedShare = filled >= 1;
    bar->SetFillAmount(isShare ? 0 : filled);
}
