/*
 * Declares a challenge that answers killing blows with the blast described by its explosion data.
 */
#pragma once
#include "modes/ChallengeModifier.h"

class ExplosionData;
class HealthHaver;

class ExplodingEnemiesChallengeModifier : public ChallengeModifier {
public:
    Ref<ExplosionData> explosion;

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandleDamage(float damage, bool fatal, HealthHaver* target);
};
