#pragma once
#include "engine/Core.h"

class PixelCollider;
class PlayerController;
class SpeculativeRigidbody;
struct CollisionData;

// A ring of blades that spins around a player. Each blade is used up by its first hit. Angles are degrees.
class MultiTemporaryOrbitalLayer : public Object {
public:
    int targetNumberOrbitals = 0;
    float collisionDamage = 0;
    float circleRadius = 3;
    float rotationDegreesPerSecond = 360;
    Ref<GameObject> deathVFX;

    void Initialize(PlayerController* player, GameObject* orbitalPrefab);
    // The blades fly off as they are.
    void Disconnect();

private:
    static FreeRoutine Circle(Ref<MultiTemporaryOrbitalLayer> layer);
    void Update();
    bool HasBlades() const;
    // Nobody else knows it any more, but its blades still hit.
    static FreeRoutine StayUntilUsedUp(Ref<MultiTemporaryOrbitalLayer> layer);
    void AddOrbital();
    Vector2 GetTargetPositionForKniveID(Vector2 center, int i, float radiusToUse) const;
    void DestroyKnife(SpeculativeRigidbody* source);

    void OnPreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody, PixelCollider*);
    void HandleCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleTileCollision(CollisionData* tileCollision);

    Ref<GameObject> m_orbitalPrefab;
    Ref<PlayerController> m_player;
    std::vector<Ref<SpeculativeRigidbody>> m_orbitals;  // in their order on the ring
    float m_elapsed = 0;
};
