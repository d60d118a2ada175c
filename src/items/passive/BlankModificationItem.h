#pragma once
#include "items/PassiveItem.h"

class GameActorFireEffect;
class GameActorFreezeEffect;
class GameActorHealthEffect;

// Changes what blanks do. Times are seconds, chances are for each enemy within the radius.
class BlankModificationItem : public PassiveItem {
public:
    float BlankForceMultiplier = 1;
    float BlankStunTime = 1;
    bool MakeBlankDealDamage = false;
    float BlankDamageRadius = 10;
    float BlankDamage = 20;
    float BlankFireChance = 0;
    Ref<GameActorFireEffect> BlankFireEffect;
    float BlankPoisonChance = 0;
    Ref<GameActorHealthEffect> BlankPoisonEffect;
    float BlankFreezeChance = 0;
    Ref<GameActorFreezeEffect> BlankFreezeEffect;
    float RegainAmmoFraction = 0;
    bool BlankReflectsEnemyBullets = false;
};
