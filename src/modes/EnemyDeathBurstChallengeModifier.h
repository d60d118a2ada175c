#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "modes/ChallengeModifier.h"

class Projectile;

// Enemies fire a pattern when they die.
class EnemyDeathBurstChallengeModifier : public ChallengeModifier {
public:
    BulletScriptSelector DeathBulletScript;
    Ref<Projectile> DefaultFallbackProjectile;  // for enemies without bullets

    bool IsValid(RoomHandler* room) const override;
};
