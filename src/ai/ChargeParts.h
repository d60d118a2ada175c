#pragma once
#include "engine/Core.h"

class AIActor;
class PixelCollider;
class SpeculativeRigidbody;

// What charges have in common.

// A creature that hits as a projectile does while it charges.
class ChargeColliders {
public:
    void Find(const SpeculativeRigidbody& body);
    void Switch(bool isCharging) const;

private:
    Ref<PixelCollider> m_enemyCollider;
    Ref<PixelCollider> m_enemyHitbox;
    Ref<PixelCollider> m_projectileCollider;
};

// The particles that it leaves behind.
class ChargeTrail {
public:
    // Carried along by the actor unless there is another parent. Without an effect nothing is shown.
    void Show(const AIActor& actor, GameObject* effect, Transform* parent, float direction);
    void End();

private:
    Ref<GameObject> m_particles;
};
