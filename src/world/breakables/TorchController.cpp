/*
 * Switches a torch between lit and doused when something strikes it. Projectiles come in through
 * OnEnterTrigger, which adds sparks and goop, and beams through BeamCollision; both end in
 * AnyCollision, which picks Douse or Relight by m_isLit and the damage types. SetIsShining changes
 * m_isLit together with the renderers and the lamp of the cell, so these stay in step, while the
 * flame's own animation is left to Douse, HideFlame and Relight.
 */
#include "world/breakables/TorchController.h"

#include "actors/CoreDamageTypes.h"
#include "actors/ObjectVisibilityManager.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "view/lights/ShadowSystem.h"
#include "world/breakables/ShardCluster.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(TorchController, OrvikBehaviour, sparkVfx, douseVfx, douseOffset, flameAnimator, flameAnim, dousedAnim, renderers,
      canBeRelit, anyProjectileBreaks, disappearAfterDouse, igniteGoop, igniteRadius, deployGoop, goopToDeploy,
      goopRadius, createsShardsOnDouse, douseShards);

void TorchController::WhenStarted() {
    // A flipped sprite has its flame on the other side, so the offset is mirrored: x of 0.25
    // becomes -0.25.
    if (sprite() && sprite()->FlipX() && douseOffset) {
        const Vector3 offset = douseOffset->LocalPosition();
        douseOffset->SetLocalPosition({-offset.x, offset.y, offset.z});
    }
    if (!specRigidbody()) return;
    specRigidbody()->OnEnterTrigger.Add<&TorchController::OnEnterTrigger>(this);
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    if (room && room->IsRevaderiziArcadeRoom) specRigidbody()->SetEnabled(false);
}

void TorchController::WhenDestroyed() {
    if (specRigidbody()) specRigidbody()->OnEnterTrigger.Remove<&TorchController::OnEnterTrigger>(this);
    OrvikBehaviour::WhenDestroyed();
}

void TorchController::OnEnterTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    constexpr float kGoopTime = 0.5f;
    if (!body->projectile()) return;
    // Must come before AnyCollision, which may change m_isLit. This way a shot that douses the
    // torch still draws sparks from it, and one that relights it doesn't.
    if (m_isLit) {
        const SpeculativeRigidbody& own = *specRigidbody();
        sparkVfx.SpawnAtPosition(own.UnitCenter());
        if (deployGoop)
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopToDeploy)
                ->TimedAddGoopCircle(own.UnitBottomCenter(), goopRadius, kGoopTime);
        if (igniteGoop)
            for (DeadlyDeadlyGoopManager* goop : StaticReferenceManager::AllGoops)
                if (goop) goop->IgniteGoopCircle({own.UnitCenter().x, transform()->Position().y}, igniteRadius);
    }
    AnyCollision(body->projectile());
}

void TorchController::AnyCollision(Projectile* projectile) {
    auto carries = [projectile](CoreDamageTypes type) {
        return (projectile->damageTypes & type) != CoreDamageTypes::None;
    };
    // One hit changes the state at most once. A shot with both water and fire douses a lit torch
    // and relights a doused one, if that is allowed.
    if (m_isLit && (anyProjectileBreaks || carries(CoreDamageTypes::Water)))
        Douse(*projectile);
    else if (!m_isLit && canBeRelit && carries(CoreDamageTypes::Fire))
        Relight();
}

void TorchController::SetIsShining(bool isShining) {
    m_isLit = isShining;
    for (Renderer* part : renderers) {
        if (!part) continue;
        part->SetEnabled(isShining);
        if (!visibilityManager()) continue;
        // Or it would be shown again with the room.
        if (isShining)
            visibilityManager()->RemoveIgnoredRenderer(part);
        else
            visibilityManager()->AddIgnoredRenderer(part);
    }
    GameObject* lamp = Cell ? Cell->cellVisualData.lightObject.Get() : nullptr;
    if (!lamp) return;
    lamp->SetActive(isShining);
    // Lights whose parent alone is off shine on without shadows.
    for (ShadowSystem* light : lamp->GetComponentsInChildren<ShadowSystem>(true))
        light->gameObject()->SetActive(isShining);
}

void TorchController::Douse(const Projectile& projectile) {
    SetIsShining(false);
    const Vector3 place = douseOffset ? douseOffset->Position() : Vector3(specRigidbody()->UnitCenter());
    douseVfx.SpawnAtPosition(place, 0, nullptr, {}, {}, {}, true, {}, sprite());
    // Shards start one unit from the flame on the side the shot came from: with a velocity of (10,
    // 0) and the flame at (5, 5), that is (4, 5).
    const Vector2 back = -projectile.LastVelocity;
    if (createsShardsOnDouse)
        for (const ShardCluster* cluster : douseShards)
            cluster->SpawnShards(Vector2(place) + back.Normalized(), back, -30, 30, 0, 0.5f, 1, nullptr);
    if (disappearAfterDouse)
        HideFlame();
    else if (!dousedAnim.empty())
        flameAnimator->Play(dousedAnim);
}

// A torch that can be relit only hides its flame, since Relight needs the animator again.
// Otherwise the object is destroyed, after the doused animation if there is one.
void TorchController::HideFlame() {
    if (canBeRelit && dousedAnim.empty())
        flameAnimator->renderer()->SetEnabled(false);
    else if (canBeRelit)
        flameAnimator->PlayAndDisableRenderer(dousedAnim);
    else if (dousedAnim.empty())
        flameAnimator->gameObject()->Destroy();
    else
        flameAnimator->PlayAndDestroyObject(dousedAnim);
}

void TorchController::Relight() {
    SetIsShining(true);
    douseVfx.DestroyAll();
    // HideFlame may have switched this renderer off, and it need not be among those that
    // SetIsShining handles.
    flameAnimator->renderer()->SetEnabled(true);
    flameAnimator->Play(flameAnim);
}
