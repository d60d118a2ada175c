#pragma once
#include "items/PassiveItem.h"
#include "items/shops/IPaydayItem.h"

// Doubles the money that drops, and loses some of its own at every hit.
class BankBagItem : public FlagItem<BankBagItem, PassiveItem>, public IPaydayItem {
public:
    // Of coins that go after a while.
    static inline float cachedCoinLifespan = 6;

    float CoinLifespan = 6;
    float MinPercentToDrop = 0.5f;
    float MaxPercentToDrop = 1;
    int MaxCoinsToDrop = -1;  // none below 0
    Ref<GameObject> DropVFX;
    Ref<GameObject> AttachmentObject;

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void WhenCreated() override;
    void EachFrameLate() override;

private:
    void HandlePlayerDamaged(PlayerController* player);

    Ref<GameObject> instanceAttachment;  // the bag on its holder's back
    Ref<spkBaseSprite> instanceAttachmentSprite;
};
