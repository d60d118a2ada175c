/*
 * Declares a passive item that swaps its holder's looks, with the animation library and the hand
 * sprite as settings for its two effect methods.
 */
#pragma once
#include "items/PassiveItem.h"
#include "items/shops/IPaydayItem.h"

class spkSpriteAnimation;

// The mask of a heist crew.
class BankMaskItem : public FlagItem<BankMaskItem, PassiveItem>, public IPaydayItem {
public:
    Ref<spkSpriteAnimation> OverrideAnimLib;
    Ref<spkBaseSprite> OverrideHandSprite;

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
};
