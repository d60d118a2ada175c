/*
 * Declares a ring of knives whose numbers come from outside. KnifeShieldItem adds the component,
 * overwrites the public fields with its own values, and calls Initialize last, so the defaults
 * here hold only for a ring that is made some other way.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class PixelCollider;
class PlayerController;
struct CollisionData;

// Knives that circle a player, until they are thrown or broken.
class KnifeShieldEffect : public OrvikBehaviour {
public:
    int numKnives = 5;
    float knifeDamage = 5;
    float circleRadius = 3;
    // The sign sets the direction: KnifeShieldItem passes a negative value for its second ring,
    // which therefore turns against the first.
    float rotationDegreesPerSecond = 360;
    float throwSpeed = 3;
    float throwRange = 25;
    float throwRadius = 3;
    float radiusChangeDistance = 3;
    float remainingHealth = 0;  // of all together
    Ref<GameObject> deathVFX;

    bool IsActive() const;
    void Initialize(PlayerController* player, GameObject* knifePrefab);
    void ThrowShield();

    void EachFrame() override;

private:
    // No flag is kept for this: a velocity other than zero is what marks a ring as thrown.
    bool IsThrown() const { return m_currentShieldVelocity != Vector3::Zero(); }
    Vector3 GetTargetPositionForKniveID(Vector3 center, int i, float radiusToUse) const;
    void Glow(SpeculativeRigidbody* knife) const;
    void MoveKnives();
    void BreakAll();
    void DestroyKnife(SpeculativeRigidbody* source);
    void OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myCollider, SpeculativeRigidbody* other,
                        PixelCollider* otherCollider);
    void HandleCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleTileCollision(CollisionData* tileCollision);

    bool m_lightknife = false;
    Ref<PlayerController> m_player;
    // The other indices don't shift when a knife breaks, but every loop has to check for null.
    std::vector<Ref<SpeculativeRigidbody>> m_knives;  // null where one has broken
    float m_elapsed = 0;
    float m_traversedDistance = 0;
    Vector3 m_currentShieldVelocity;
    Vector3 m_currentShieldCenterOffset;
    Vector3 m_cachedOffsetBase;
};
