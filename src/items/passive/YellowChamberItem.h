#pragma once
#include "items/PassiveItem.h"

class AIActor;
class GameActorCharmEffect;
class spkSpriteAnimator;

// Charms an enemy now and then, and eats it after the fight.
class YellowChamberItem : public PassiveItem {
public:
    float ChanceToHappen = 0.25f;
    Ref<GameActorCharmEffect> CharmEffect;
    Ref<GameObject> EraseVFX;

    void EnableEffect(PlayerController* player) override;
    void EachFrame() override;

private:
    void OnEnteredCombat();
    void EatCharmedEnemy();
    static FreeRoutine DelayedDestroyEnemy(Ref<AIActor> enemy, Ref<spkSpriteAnimator> vfxAnimator);

    Ref<AIActor> m_currentlyCharmedEnemy;
};
