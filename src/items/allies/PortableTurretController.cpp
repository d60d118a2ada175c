/*
 * Sets up a turret actor that fights for a player and packs itself up. Running out of time, a
 * cleared room, a fall and being dropped all lead to HandleRoomCleared, which plays the undeploy
 * animation, and the object is destroyed when that completes. Its shots pass through the source
 * player's own processing, and a synergy can swap the bullet it fires.
 */
#include "items/allies/PortableTurretController.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/passive/ProjectileRandomizerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"

CLASS(PortableTurretController, Component, maxDuration);

void PortableTurretController::WhenCreated() {
    actor = GetComponent<AIActor>();
    actor->PreventFallingInPitsEver = true;
}

void PortableTurretController::WhenStarted() {
    actor->SetCanTargetEnemies(true);
    actor->SetCanTargetPlayers(false);
    RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    actor->parentRoom = room;
    actor->SetHasBeenEngaged(true);
    // The turret may stand outside any room, and then only the other endings apply.
    if (room) room->OnEnemiesCleared.Add<&PortableTurretController::HandleRoomCleared>(this);
    actor->aiShooter()->PostProcessProjectile.Add<&PortableTurretController::PostProcessProjectile>(this);
    actor->spriteAnimator()->QueueAnimation("portable_turret_fire");
    // Ignoring both player layers lets players walk through the turret.
    actor->specRigidbody()->AddCollisionLayerIgnoreOverride(
        CollisionMask::LayerToMask(CollisionLayer::PlayerCollider, CollisionLayer::PlayerHitBox));
    StartRoutine(HandleTimedDestroy());
}

void PortableTurretController::EachFrame() {
    if (actor->IsFalling()) HandleRoomCleared();
}

Routine PortableTurretController::HandleTimedDestroy() {
    co_await Seconds(maxDuration);
    HandleRoomCleared();
}

void PortableTurretController::HandleRoomCleared() {
    constexpr const char* kUndeploy = "portable_turret_undeploy";
    spkSpriteAnimator* animator = actor->spriteAnimator();
    // Calls can repeat, every frame during a fall for instance. Without this check the animation
    // would keep restarting and never complete.
    if (animator->IsPlaying(kUndeploy)) return;
    animator->Play(kUndeploy);
    animator->AnimationCompleted.Add<&PortableTurretController::Disappear>(this);
}

void PortableTurretController::Disappear(spkSpriteAnimator*, spkSpriteAnimationClip*) { gameObject()->Destroy(); }

void PortableTurretController::PostProcessProjectile(Projectile* obj) {
    constexpr int kFallbackAmmo = 800;
    if (!sourcePlayer) return;
    sourcePlayer->DoPostProcessProjectile(obj);
    if (!sourcePlayer->HasActiveBonusSynergy(CustomSynergyType::TURRET_RANDOMIZER)) return;
    Ref<GameObject>& bullet = actor->bulletBank()->Bullets.front().BulletObject;
    // The bank's entry is overwritten below, so the turret's own bullet is saved the first time.
    // Each later pick then falls back on that one and not on the previous random bullet.
    if (!m_fallbackProjectile) m_fallbackProjectile = bullet;
    // The shot in hand is already made, so the swap shows from a later shot on.
    bullet = ProjectileRandomizerItem::GetRandomizerProjectileFromPlayer(
                 sourcePlayer, m_fallbackProjectile->GetComponent<Projectile>(), kFallbackAmmo)
                 ->gameObject();
}
