/*
 * Keeps a target hidden and without collision until the gallery activates it, then lets a bullet
 * of the game break it. Both ways of going, by a hit or at the end of the round, pass through
 * Vanish, which sets IsBroken. The gallery counts that flag to judge the game, and it also keeps a
 * target from going twice.
 */
#include "world/games/ViveviVezuriTargetController.h"

#include "combat/guns/Gun.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "engine/gfx/Renderer.h"
#include "items/loot/LootEngine.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"
#include "world/carts/PathMover.h"
#include "world/games/ViveviVezuriProjectileController.h"
#include "world/games/ViveviVezuriRoomController.h"

CLASS(ViveviVezuriTargetController, DungeonPlaceableBehaviour, HitVFX, ShadowRenderer, Sparkles);

void ViveviVezuriTargetController::WhenStarted() {
    // A target outside a gallery is not registered, so no gallery wakes it.
    if (auto* gallery = ViveviVezuriRoomController::FindAt(transform()->Position())) gallery->RegisterTarget(this);
    SetSprite(gameObject()->GetComponentInChildren<spkSprite>());
    specRigidbody()->SetEnabled(false);
    Show(false);
    specRigidbody()->OnRigidbodyCollision.Add<&ViveviVezuriTargetController::HandleRigidbodyCollision>(this);
}

void ViveviVezuriTargetController::Show(bool isVisible) {
    sprite()->renderer()->SetEnabled(isVisible);
    if (ShadowRenderer) ShadowRenderer->SetEnabled(isVisible);
    if (Sparkles) Sparkles->SetActive(isVisible);
}

void ViveviVezuriTargetController::Activate() { StartRoutine(HandleActivation()); }

Routine ViveviVezuriTargetController::HandleActivation() {
    specRigidbody()->SetEnabled(true);
    co_await Seconds(0.75f);
    // The body is solid during the wait, so a bullet can break the target before it is seen.
    // Without this check it would be shown again after it was gone.
    if (IsBroken) co_return;
    if (auto* mover = GetComponent<PathMover>(); mover && mover->Path) mover->Paused = false;
    LootEngine::DoDefaultItemPoof(sprite()->WorldCenter());
    Show(true);
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::White());
}

void ViveviVezuriTargetController::HandleRigidbodyCollision(CollisionData* collision) {
    Projectile* bullet = collision->OtherRigidbody ? collision->OtherRigidbody->projectile() : nullptr;
    if (IsBroken || !bullet) return;
    const Gun* gun = bullet->PossibleSourceGun;
    // Either name will do, the bullet's own or that of the gun it came from. Other bullets leave
    // the target whole.
    if (!bullet->Name().starts_with("ViveviVezuri") && !(gun && gun->Name().starts_with("ViveviVezuri"))) return;
    // Has to be set before the bullet dies, because its destruction leads to the check for a miss.
    if (auto* mark = bullet->GetComponent<ViveviVezuriProjectileController>()) mark->hitTarget = true;
    ExplodeJoyously();
    // A piercing bullet flies on and may break further targets.
    if (!bullet->GetComponent<PierceProjModifier>()) bullet->DieInAir();
}

void ViveviVezuriTargetController::ExplodeJoyously() {
    if (IsBroken) return;
    if (HitVFX) SpawnManager::SpawnVFX(HitVFX, sprite()->WorldCenter());
    Vanish();
}
void ViveviVezuriTargetController::DisappearSadly() {
    if (IsBroken) return;
    LootEngine::DoDefaultItemPoof(sprite()->WorldCenter());
    Vanish();
}
void ViveviVezuriTargetController::Vanish() {
    IsBroken = true;
    specRigidbody()->SetEnabled(false);
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    Show(false);
}

void ViveviVezuriTargetController::Mock() {
    if (!IsBroken)
        gameObject()->GetComponentInChildren<spkSpriteAnimator>()->PlayForDuration("target_miss", 3, "target_idle");
}
