#pragma once
#include "items/PassiveItem.h"

class GameActorCharmEffect;

// Charms an enemy now and then, and eats it after the fight.
class YellowChamberItem : public PassiveItem {
public:
    float ChanceToHappen = 0.25f;
    Ref<GameActorCharmEffect> CharmEffect;
    Ref<GameObject> EraseVFX;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
