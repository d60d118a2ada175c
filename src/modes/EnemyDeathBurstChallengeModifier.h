/*
 * Declares a challenge that listens for killing blows while it lasts and readies the victim to
 * fire DeathBulletScript, unless the enemy brings a death script of its own.
 */
#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "modes/ChallengeModifier.h"

class AIActor;
class HealthHaver;
class Projectile;

// Enemies fire a pattern when they die.
class EnemyDeathBurstChallengeModifier : public ChallengeModifier {
public:
    BulletScriptSelector DeathBulletScript;
    Ref<Projectile> DefaultFallbackProjectile;  // for enemies without bullets

    bool IsValid(RoomHandler* room) const override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandleDamage(float damage, bool fatal, HealthHaver* target);
    void SetDeathBurst(AIActor* enemy) const;
};
