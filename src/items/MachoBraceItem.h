#pragma once
#include "items/PassiveItem.h"

// A roll makes the next shot hit harder.
class MachoBraceItem : public PassiveItem {
public:
    float DamageMultiplier = 1.25f;
    float DamageBoostDuration = 1.5f;
    Ref<GameObject> DustUpVFX;
    Ref<GameObject> BurstVFX;
    Ref<GameObject> OverheadVFX;

    // As if its holder had rolled.
    void ForceTrigger(PlayerController* player);

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void WhenDestroyed() override;
};
