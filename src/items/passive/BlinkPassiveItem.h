/*
 * Declares the item that dresses up its holder's blinks, built on RollChangingItem by way of
 * FlagItem. The two prefabs are settings; m_scarf and afterimage are the live counterparts, made
 * in EnableEffect.
 */
#pragma once
#include "items/passive/RollChangingItem.h"

class AfterImageTrailController;
class ScarfAttachmentDoer;
class spkSprite;

// Lets its holder blink instead of roll.
class BlinkPassiveItem : public FlagItem<BlinkPassiveItem, RollChangingItem> {
public:
    Ref<ScarfAttachmentDoer> ScarfPrefab;
    Ref<GameObject> BlinkpoofVfx;

    void Pickup(PlayerController* player) override;
    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;

private:
    void OnRollStarted(PlayerController* player, Vector2 direction);
    void OnBlinkCloneCreated(spkSprite* cloneSprite);
    // Static, with the item passed as a Ref, so that it does not depend on this while it waits.
    static FreeRoutine HandleBlink(Ref<BlinkPassiveItem> item, Ref<PlayerController> player);
    void Poof(PlayerController* player);

    Ref<ScarfAttachmentDoer> m_scarf;
    Ref<AfterImageTrailController> afterimage;
};
