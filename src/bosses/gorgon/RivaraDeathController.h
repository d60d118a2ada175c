/*
 * Leads a boss from her last blow through her death clip to a statue that a projectile or a beam
 * can shatter.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class BasicBeamController;
struct CollisionData;

// The boss turns to stone, which stays until something breaks it.
class RivaraDeathController : public OrvikBehaviour {
public:
    void Shatter();

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void OnBossDeath(Vector2 direction);
    static FreeRoutine HandlePostDeathExplosionCR(Ref<RivaraDeathController> self);
    void BecomeStatue();
    bool StandsOnTeleporter() const;
    void ListenForHits(bool value);
    void OnRigidbodyCollision(CollisionData* collision);
    // Any beam breaks it, while OnRigidbodyCollision first checks for a projectile.
    void HandleBeam(BasicBeamController*) { Shatter(); }
};
