/*
 * Declares a passive item whose holder can have his animations and hand sprite overridden. It
 * saves data of its own in a run, and changes the player through EnableEffect and DisableEffect.
 */
#pragma once
#include "items/IPaydayItem.h"
#include "items/PassiveItem.h"

class spkSpriteAnimation;

// The mask of a heist crew.
class BankMaskItem : public FlagItem<BankMaskItem, PassiveItem>, public IPaydayItem {
public:
    Ref<spkSpriteAnimation> OverrideAnimLib;
    Ref<spkBaseSprite> OverrideHandSprite;

    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
};
