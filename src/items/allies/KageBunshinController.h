#pragma once
#include "core/OrvikBehaviour.h"

class BeamController;
class PlayerController;
class Projectile;

// A shadow of a player that goes the opposite way and fires what he fires, at what he aims at.
class KageBunshinController : public OrvikBehaviour {
public:
    float Duration = -1;  // seconds; for good unless above 0
    Ref<PlayerController> Owner;
    // Goes where its owner goes, turned by the angle in degrees, and not the opposite way.
    bool UsesRotationInsteadOfInversion = false;
    float RotationAngle = 90;

    void InitializeOwner(PlayerController* p);

    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    Vector2 AimTarget() const;
    void Disconnect();
    void HandleProjectile(Projectile* sourceProjectile, float effectChanceScale);
    void HandleBeam(BeamController* source);
    static FreeRoutine KeepBeam(Ref<KageBunshinController> shadow, Ref<BeamController> beam);
};
