#pragma once
#include "engine/Core.h"

class DebrisObject;
class ParticleSystem;

// Ends an effect's particle system when it is time: after some seconds, with its parent, or when no particle is left.
class ParticleKiller : public Component {
public:
    // Leaves the parent, yet follows it.
    bool deparent = false;
    bool parentPosition = true;
    bool parentRotation = true;
    bool parentScale = true;
    bool parentPositionYDepth = false;
    bool destroyAfterTimer = false;
    float destroyTimer = 5;
    bool destroyOnNoParticlesRemaining = false;
    bool destroyAfterStartLifetime = false;
    bool disableEmitterOnParentGrounded = false;
    bool overrideXRotation = false;  // else effects turn particle systems by -90 degrees
    float xRotation = 0;
    bool transferToSubEmitter = false;
    float transferToSubEmitterTimer = 0;
    Ref<ParticleSystem> subEmitter;

    // To be called again when the object has got another parent.
    void ForceInit();
    // The particles that fly go on.
    void StopEmitting();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void OnSpawned() override;
    void OnDespawned() override;

private:
    static constexpr int c_framesOfNoParticlesToDestroy = 30;

    void FollowParent();
    Routine TimedDespawn(float t);
    Routine TimedTransferToSubEmitter(float t);
    void TransferToSubEmitter();
    void DisableOnParentGrounded(DebrisObject* debris);

    Ref<ParticleSystem> m_particleSystem;
    Ref<DebrisObject> m_debrisParent;
    Ref<Transform> m_parentTransform;
    int m_noParticleCounter = 0;
    bool m_wasInitialized = false;
    bool m_hasStoppedEmitting = false;
    bool m_isReused = false;  // begins another life
};
