#pragma once
#include "modes/ChallengeModifier.h"

class Gun;
class GoopDefinition;
class PlayerController;

// Sets the floor on fire around players who reload an empty gun.
class GunOverheatChallengeModifier : public ChallengeModifier {
public:
    Ref<GoopDefinition> Goop;
    float Radius = 3;

    void ForceGoop(PlayerController* player);
    void CreateFireCircleForNet(Vector2 targetPos, float radius);

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandleReload(PlayerController* player, Gun* gun);
};
