#pragma once
#include "core/DungeonDataDirection.h"
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class BeamController;
class spkSpriteAnimator;
struct CollisionData;

// A pipe that bursts when it is hit for the first time, and then spews fire where its body's second collider is.
class ForgeFlamePipeController : public OrvikBehaviour, public IPlaceConfigurable {
public:
    float DamageToEnemies = 6;
    float TimeToSpew = 10;
    float ConeAngle = 10;  // of single bullets
    float TimeBetweenBullets = 0.05f;
    DungeonDataDirection DirectionToSpew = DungeonDataDirection::EAST;
    Ref<Transform> ShootPoint;
    std::string EndSpriteName;  // of the burst pipe
    std::string LoopAnimationName;
    std::string OutAnimationName;
    std::vector<Ref<spkSpriteAnimator>> vfxAnimators;  // the flames

    void FireBullet();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDisabled() override;

private:
    void HandleRigidbodyCollision(CollisionData* collision);
    void HandleBeamCollision(BeamController*) { Burst(); }
    void Burst();
    Routine HandleBurst();
    void BurnAll();

    bool m_hasBurst = false;
};
