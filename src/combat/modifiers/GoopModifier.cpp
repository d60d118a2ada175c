/*
 * Lays goop along the path of a projectile and where it hits. WhenStarted decides whether the
 * component runs at all, EachFrame then draws pieces of line at an interval, and
 * SpawnCollisionGoop adds a circle at a given point. Both ways of laying goop share one manager
 * and freeze what they touch if the projectile deals ice damage. OnSpawned clears the timers and
 * the last position, so that a projectile spawned again draws no line from its old place.
 */
#include "combat/modifiers/GoopModifier.h"

#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

CLASS(GoopModifier, OrvikBehaviour, goopDefinition, IsSynergyContingent, RequiredSynergy, SpawnGoopInFlight,
      InFlightSpawnFrequency, InFlightSpawnRadius, SpawnGoopOnCollision, OnlyGoopOnEnemyCollision, CollisionSpawnRadius,
      SpawnAtBeamEnd, BeamEndRadius, spawnOffset, UsesInitialDelay, InitialDelay);

DeadlyDeadlyGoopManager* GoopModifier::Manager() {
    // Looked up on first use and then kept, so a goopDefinition changed later has no effect while
    // that manager lives.
    if (!m_manager) m_manager = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopDefinition);
    return m_manager;
}

void GoopModifier::WhenStarted() {
    if (IsSynergyContingent) {
        const Gun* gun = projectile() ? projectile()->PossibleSourceGun.Get() : nullptr;
        const auto* player = gun ? As<PlayerController>(gun->CurrentOwner()) : nullptr;
        // Settled once at the start; a synergy gained or lost later changes nothing. Without a
        // source gun in a player's hands it counts as missing.
        SynergyViable = player && player->HasActiveBonusSynergy(RequiredSynergy);
        if (!SynergyViable) SetEnabled(false);
    }
    // Beams leave their goop themselves.
    if (GetComponent<BeamController>()) SetEnabled(false);
}

void GoopModifier::OnSpawned() {
    m_totalElapsed = elapsed = 0;
    m_lastPosition.reset();
}

void GoopModifier::EachFrame() {
    const Projectile* bullet = projectile();
    if (!bullet || !sprite()) return;
    // Asked in each frame, so that a motion module set after the start is noticed too.
    if (IsSynergyContingent && Is<OrbitProjectileMotionModule>(bullet->OverrideMotionModule.Get())) {
        SetEnabled(false);
        return;
    }
    if (!SpawnGoopInFlight) return;
    Vector2 position = transform()->Position();
    // In the first frame there is no last position and the distance is zero. This stands before
    // the delay check so that the position is kept up to date during the delay.
    Vector2 travelled = position - std::exchange(m_lastPosition, position).value_or(position);
    elapsed += OrvikTime::DeltaTime();
    m_totalElapsed += OrvikTime::DeltaTime();
    if (UsesInitialDelay && m_totalElapsed <= InitialDelay) return;
    if (elapsed >= InFlightSpawnFrequency) {
        // Subtracting keeps the remainder: at 0.05, an elapsed time of 0.06 leaves 0.01. Time also
        // gathers during the initial delay, so several frames in a row may draw a line right after
        // it.
        elapsed -= InFlightSpawnFrequency;
        Vector2 at = sprite()->WorldCenter() + spawnOffset;
        Manager()->AddGoopLine(at, at - travelled, InFlightSpawnRadius);
    }
    FreezeIfIcy(sprite()->WorldCenter(), InFlightSpawnRadius);
}

void GoopModifier::FreezeIfIcy(Vector2 center, float radius) {
    if (goopDefinition->CanBeFrozen && projectile() && HasFlag(projectile()->damageTypes, CoreDamageTypes::Ice))
        Manager()->FreezeGoopCircle(center, radius);
}

void GoopModifier::SpawnCollisionGoop(Vector2 pos) {
    constexpr float kSeconds = 0.5f;
    // SynergyViable is tested here because a disabled component can still be called directly.
    if ((IsSynergyContingent && !SynergyViable) || !SpawnGoopOnCollision) return;
    Manager()->TimedAddGoopCircle(pos, CollisionSpawnRadius, kSeconds);
    FreezeIfIcy(pos, CollisionSpawnRadius);
}
void GoopModifier::SpawnCollisionGoop(CollisionData* lcr) { SpawnCollisionGoop(lcr->Contact); }
