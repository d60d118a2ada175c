/*
 * Moves a projectile to another place when it has turned too far from its target or come close
 * enough to it. The target is chosen on the first frame after a spawn; after that each frame
 * either waits out the cooldown or tests the trigger and starts DoTeleport. That routine may hide
 * the projectile for a while, then places it, aims it anew and counts the jump. OnSpawned puts the
 * count, the cooldown and the starting place back, so the same object can be spawned again.
 */
#include "combat/modifiers/TeleportProjModifier.h"

#include "actors/AIActor.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

CLASS(TeleportProjModifier, OrvikBehaviour, trigger, minAngleToTeleport, distToTeleport, type, behindTargetDistance,
      numTeleports, teleportPauseTime, leadAmount, teleportCooldown, teleportVfx);

// The count is used up in flight, so the configured number is kept here for OnSpawned to restore.
void TeleportProjModifier::WhenCreated() { m_authoredTeleports = numTeleports; }

void TeleportProjModifier::WhenStarted() {
    if (!sprite()) SetSprite(gameObject()->GetComponentInChildren<spkBaseSprite>());
    m_startingPos = transform()->Position();
}

void TeleportProjModifier::OnSpawned() {
    numTeleports = m_authoredTeleports;
    m_cooldown = 0;
    m_startingPos = transform()->Position();
    m_hasChosenTarget = false;
    SetEnabled(true);
}

// A blank may have ended it between two places.
void TeleportProjModifier::OnDespawned() {
    // Without this a projectile that ended during its pause would stay disabled and marked as
    // teleporting at its next spawn, and EachFrame would return early.
    if (m_isTeleporting) SetShown(true);
}

// Its owner comes to know it after it has been spawned.
void TeleportProjModifier::ChooseTarget() {
    const auto* enemy = As<AIActor>(projectile()->Owner());
    m_targetRigidbody = enemy ? enemy->TargetRigidbody() : nullptr;
    // With no target there is nothing to measure against, so the frames stop until OnSpawned
    // enables them again.
    if (!m_targetRigidbody) SetEnabled(false);
}

void TeleportProjModifier::EachFrame() {
    if (!std::exchange(m_hasChosenTarget, true)) ChooseTarget();
    // The cooldown stands still during the pause, and no second routine can start.
    if (m_isTeleporting) return;
    if (m_cooldown > 0)
        m_cooldown -= OrvikTime::DeltaTime();
    else if (numTeleports > 0 && m_targetRigidbody && ShouldTeleport())
        StartRoutine(DoTeleport());
}

bool TeleportProjModifier::ShouldTeleport() const {
    Vector2 way = m_targetRigidbody->GetUnitCenter(ColliderType::HitBox) - specRigidbody()->UnitCenter();
    if (trigger == TeleportTrigger::DistanceFromTarget) return way.Magnitude() < distToTeleport;
    // Compares the heading with the way to the target. With 70, a shot flying at 0 degrees jumps
    // once the target lies at 90, as when it has flown past, but not at 45.
    return OrvikMathCollege::AbsAngleBetween(ToAngle(way), ToAngle(specRigidbody()->Velocity)) > minAngleToTeleport;
}

Routine TeleportProjModifier::DoTeleport() {
    teleportVfx.SpawnAtPosition(specRigidbody()->UnitCenter(), 0, transform());
    // Without a pause nothing is hidden and the jump happens in one go.
    if (teleportPauseTime > 0) {
        SetShown(false);
        co_await Seconds(teleportPauseTime);
        if (!m_targetRigidbody) co_return;
        SetShown(true);
    }
    transform()->SetPosition(GetTeleportPosition());
    // The body is set up again after the transform has moved and before its centre is read for the
    // second effect and for the aim.
    specRigidbody()->Reinitialize();
    teleportVfx.SpawnAtPosition(specRigidbody()->UnitCenter(), 0, transform());
    AimAtTarget();
    --numTeleports;
    m_cooldown = teleportCooldown;
    // Told last, so listeners find the count and the cooldown already updated.
    OnTeleport();
}

void TeleportProjModifier::SetShown(bool isShown) {
    m_isTeleporting = !isShown;
    if (sprite() && sprite()->renderer()) sprite()->renderer()->SetEnabled(isShown);
    projectile()->SetEnabled(isShown);
    specRigidbody()->SetEnabled(isShown);
    if (projectile()->orvikBulletScript) projectile()->orvikBulletScript->SetEnabled(isShown);
}

void TeleportProjModifier::AimAtTarget() {
    Vector2 center = specRigidbody()->UnitCenter(), target = m_targetRigidbody->GetUnitCenter(ColliderType::HitBox);
    const auto* player = As<PlayerController>(m_targetRigidbody->gameActor());
    // Leading is for players alone. An amount of 0.5 aims halfway between where the player is and
    // where he is predicted to be; anything above 1 counts as 1.
    if (leadAmount > 0 && player) {
        Vector2 predicted =
            OrvikMathCollege::GetPredictedPosition(target, player->AverageVelocity, center, projectile()->Speed);
        target = Vector2::Lerp(target, predicted, Mathf::Clamp01(leadAmount));
    }
    projectile()->SendInDirection(target - center, true);
    const BulletScriptBehavior* script = projectile()->orvikBulletScript;
    if (!script || !script->bullet) return;
    // A scripted bullet has a position and direction of its own, which must follow the jump too.
    script->bullet->Position = transform()->Position();
    script->bullet->Direction = ToAngle(target - script->bullet->Position);
}

// --- Where it comes back ---

Vector2 TeleportProjModifier::GetTeleportPosition() const {
    std::optional<Vector2> place;
    // The facing is read from the target's actor, so a target without one sends the projectile
    // back to its start.
    if (type == TeleportType::BehindTarget && m_targetRigidbody->gameActor()) place = FindPlaceBehindTarget();
    return place.value_or(m_startingPos);
}

// Or beside it, if there are walls.
std::optional<Vector2> TeleportProjModifier::FindPlaceBehindTarget() const {
    constexpr int kTries = 18;
    constexpr float kStep = 20;
    Vector2 center = m_targetRigidbody->GetUnitCenter(ColliderType::HitBox);
    float behind = m_targetRigidbody->gameActor()->FacingDirection() + 180;
    for (int i = 0; i < kTries; ++i) {
        for (float side : {kStep, -kStep}) {
            // Fans out from straight behind to both sides. For a target facing 0 degrees it tries
            // 180, then 200 and 160, then 220 and 140, and takes the first place that is not in a
            // wall.
            float angle = behind + side * static_cast<float>(i);
            Vector2 place = center + OrvikMathCollege::DegreesToVector(angle, behindTargetDistance);
            if (!GameManager::Instance()->Dungeon()->data->isWall(ToIntVector2(place))) return place;
        }
    }
    // Walls in each direction tried: the caller falls back to the starting position.
    return {};
}
