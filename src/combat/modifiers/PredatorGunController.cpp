/*
 * Marks the enemy nearest to the player's aim point each frame and makes the gun's shots home on
 * the last one marked. EachFrame keeps m_lastLockOnEnemy and its mark up to date, and
 * PostProcessProjectile reads that enemy when a shot is fired.
 */
#include "combat/modifiers/PredatorGunController.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/LockOnHomingModifier.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"

CLASS(PredatorGunController, Component, HomingRadius, HomingAngularVelocity, LockOnVFX);

void PredatorGunController::WhenCreated() {
    m_gun = GetComponent<Gun>();
    m_gun->PostProcessProjectile.Add<&PredatorGunController::PostProcessProjectile>(this);
}

void PredatorGunController::EachFrame() {
    const auto* player = As<PlayerController>(m_gun->CurrentOwner());
    float distance = 0;
    if (player && player->CurrentRoom())
        ProcessNearestEnemy(player->CurrentRoom()->GetNearestEnemy(player->unadjustedAimPoint, distance, true, true));
}

void PredatorGunController::ProcessNearestEnemy(AIActor* hitEnemy) {
    if (!hitEnemy) return HideMark();
    // The same enemy gets a new mark only if the old one has gone.
    if (hitEnemy == m_lastLockOnEnemy && m_extantLockOnSprite) return;
    HideMark();
    m_lastLockOnEnemy = hitEnemy;
    m_extantLockOnSprite =
        hitEnemy->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_LockOn_Predator"), {}, true, true, true);
}

void PredatorGunController::HideMark() {
    if (m_extantLockOnSprite) SpawnManager::Despawn(m_extantLockOnSprite);
    // The enemy itself is kept, so shots can still follow it after its mark is hidden.
    m_extantLockOnSprite = nullptr;
}

void PredatorGunController::PostProcessProjectile(Projectile* p) {
    if (!m_lastLockOnEnemy) return;
    auto* homing = p->GetComponent<LockOnHomingModifier>();
    if (!homing) {
        homing = p->gameObject()->AddComponent<LockOnHomingModifier>();
        // Clears the component's defaults so that only this gun's values count. A projectile that
        // already homes with 2 and 180 ends up with 7 and 540 when 5 and 360 are added.
        homing->HomingRadius = homing->AngularVelocity = 0;
    }
    homing->HomingRadius += HomingRadius;
    homing->AngularVelocity += HomingAngularVelocity;
    homing->LockOnVFX = LockOnVFX;
    homing->AssignTargetManually(m_lastLockOnEnemy);
}
