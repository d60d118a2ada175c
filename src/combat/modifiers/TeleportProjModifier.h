/*
 * Declares a projectile component that jumps either back to its start or behind its target. The
 * public fields are settings, apart from numTeleports, which also serves as the running count.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "world/effects/VFXPool.h"

ENUM(TeleportProjModifierTeleportTrigger, AngleToTarget = 10, DistanceFromTarget = 20);
ENUM(TeleportProjModifierTeleportType, BackToSpawn = 10, BehindTarget = 20);

// Lets a projectile vanish and come back elsewhere.
class TeleportProjModifier : public OrvikBehaviour {
public:
    using TeleportTrigger = TeleportProjModifierTeleportTrigger;
    using TeleportType = TeleportProjModifierTeleportType;

    TeleportTrigger trigger = TeleportTrigger::AngleToTarget;
    // In degrees; read for AngleToTarget.
    float minAngleToTeleport = 70;
    // Read for DistanceFromTarget; the jump comes when the target is nearer than this.
    float distToTeleport = 3;
    TeleportType type = TeleportType::BackToSpawn;
    float behindTargetDistance = 5;
    // Goes down by one with each jump; at 0 there are no more until the next spawn.
    int numTeleports = 0;
    float teleportPauseTime = 0;
    // From 0 for no lead to 1 for the full predicted place.
    float leadAmount = 0;
    float teleportCooldown = 0;
    VFXPool teleportVfx;

    Event<void()> OnTeleport;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void OnSpawned() override;
    void OnDespawned() override;

private:
    void ChooseTarget();
    bool ShouldTeleport() const;
    Routine DoTeleport();
    void SetShown(bool isShown);
    Vector2 GetTeleportPosition() const;
    std::optional<Vector2> FindPlaceBehindTarget() const;
    void AimAtTarget();

    Ref<SpeculativeRigidbody> m_targetRigidbody;
    // Also the fallback when no place behind the target is free.
    Vector2 m_startingPos;
    bool m_hasChosenTarget = false;
    int m_authoredTeleports = 0;
    bool m_isTeleporting = false;
    float m_cooldown = 0;
};
