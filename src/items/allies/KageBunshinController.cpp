/*
 * Lets a dark double of a player act out what he does. InitializeOwner hooks it to the owner's two
 * post-process events, so the projectiles and beams they report are copied and start from the
 * double's own sprite. EachFrameLate takes over the owner's picture and derives the velocity from
 * his. A copied beam needs steering for as long as it lasts, which KeepBeam does as a coroutine
 * outside the double, while AimTarget gives projectiles and beams the point they converge on.
 */
#include "items/allies/KageBunshinController.h"

#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(KageBunshinController, OrvikBehaviour, Duration, UsesRotationInsteadOfInversion, RotationAngle);

// Duration has to be set before this call, because the timed destruction is arranged here once and
// not looked at again.
void KageBunshinController::InitializeOwner(PlayerController* p) {
    Owner = p;
    SetSprite(gameObject()->GetComponentInChildren<spkSprite>());
    if (auto* renderer = gameObject()->GetComponentInChildren<Renderer>())
        renderer->OwnMaterial()->SetColor("_FlatColor", {0.25f, 0.25f, 0.25f, 1});
    sprite()->SetUsesOverrideMaterial(true);
    p->PostProcessProjectile.Add<&KageBunshinController::HandleProjectile>(this);
    p->PostProcessBeam.Add<&KageBunshinController::HandleBeam>(this);
    if (Duration > 0) gameObject()->Destroy(Duration);
}

// Takes back both hooks of InitializeOwner, so that the events do not call into a destroyed
// double. Without an owner there is nothing left to unhook from.
void KageBunshinController::Disconnect() {
    if (!Owner) return;
    Owner->PostProcessProjectile.Remove<&KageBunshinController::HandleProjectile>(this);
    Owner->PostProcessBeam.Remove<&KageBunshinController::HandleBeam>(this);
}

void KageBunshinController::WhenDestroyed() {
    Disconnect();
    OrvikBehaviour::WhenDestroyed();
}

void KageBunshinController::EachFrameLate() {
    if (!Owner) return;
    if (Owner->IsGhost) return gameObject()->Destroy();
    const spkBaseSprite* original = Owner->sprite();
    // The collection goes along with the id, since a sprite id means something only within its own
    // collection.
    sprite()->SetSprite(original->Collection(), original->spriteId());
    sprite()->SetFlipX(original->FlipX());
    sprite()->transform()->SetLocalPosition(original->transform()->LocalPosition());
    Vector2 velocity = Owner->specRigidbody()->Velocity;
    // An owner moving at (3, -1) gives the double (-3, 1).
    specRigidbody()->Velocity = UsesRotationInsteadOfInversion ? Rotate(velocity, RotationAngle) : -velocity;
}

// Under the mouse. A stick shows no place, but the gun turns to whomever its owner is helped to hit.
Vector2 KageBunshinController::AimTarget() const {
    constexpr float kDistance = 10;
    const int player = Owner->PlayerIDX;
    const bool pointsAtPlace =
        !OrvikInput::HasInstanceForPlayer(player) || AimDevice::IsMouse(*OrvikInput::GetInstanceForPlayer(player));
    if (pointsAtPlace || !Owner->CurrentGun()) return XY(Owner->unadjustedAimPoint);
    return Owner->CenterPosition() + OrvikMathCollege::DegreesToVector(Owner->CurrentGunAngle(), kDistance);
}

// Keeps the size of a shot's deviation from the aim, but turns its sign. If the owner aims at 30
// degrees and his shot leaves at 35, spread is -5, and the copy leaves 5 degrees below the
// double's own line to the target. Without a gun the copy keeps the rotation of its source.
void KageBunshinController::HandleProjectile(Projectile* sourceProjectile, float) {
    Quaternion rotation = sourceProjectile->transform()->Rotation();
    if (Owner && Owner->CurrentGun()) {
        const Vector2 target = AimTarget();
        const float aim = ToAngle(target - Owner->CenterPosition());
        // Euler angles may wrap: aim 10 and shot 350 differ by -340, which is brought back to 20.
        const float spread = OrvikMathCollege::ClampAngle180(aim - rotation.EulerAngles().z);
        rotation = Quaternion::AroundZ(spread + ToAngle(target - specRigidbody()->UnitCenter()));
    }
    GameObject* copy = GameObject::Instantiate(sourceProjectile->gameObject(), sprite()->WorldCenter(), rotation);
    auto* projectile = copy->GetComponent<Projectile>();
    // The copy starts inside the double's body and would otherwise hit it at once.
    projectile->specRigidbody()->RegisterSpecificCollisionException(specRigidbody());
    projectile->SetOwnerSafe(sourceProjectile->Owner(), sourceProjectile->OwnerName);
    projectile->SetShooter(sourceProjectile->Shooter());
}

void KageBunshinController::HandleBeam(BeamController* source) {
    if (!source->projectile()) return;
    GameObject* copy =
        SpawnManager::SpawnProjectile(source->projectile()->gameObject(), sprite()->WorldCenter(), {}, true);
    copy->GetComponent<Projectile>()->SetOwner(Owner);
    auto* beam = copy->GetComponent<BeamController>();
    if (auto* basicBeam = As<BasicBeamController>(beam)) basicBeam->SkipPostProcessing = true;
    beam->Owner = Owner;
    beam->HitsPlayers = false;
    beam->HitsEnemies = true;
    // This direction serves for the first frame; after it KeepBeam aims from the double's body at
    // AimTarget.
    beam->Direction = OrvikMathCollege::DegreesToVector(Owner->CurrentGunAngle());
    beam->Origin = sprite()->WorldCenter();
    // The dungeon runs the coroutine, so the end of the double does not cut it off before it has
    // ended the beam.
    GameManager::Instance()->Dungeon()->StartRoutine(KeepBeam(this, beam));
}

FreeRoutine KageBunshinController::KeepBeam(Ref<KageBunshinController> shadow, Ref<BeamController> beam) {
    co_await NextFrame();
    // Everything is tested anew after each wait, as beam, double or owner may have gone in the
    // meantime.
    while (beam && shadow && shadow->Owner && shadow->Owner->IsFiring && shadow->sprite()) {
        beam->Origin = shadow->sprite()->WorldCenter();
        beam->LateUpdatePosition(beam->Origin);
        beam->Direction = (shadow->AimTarget() - shadow->specRigidbody()->UnitCenter()).Normalized();
        co_await NextFrame();
    }
    // A beam that ended by itself needs no further ending; one that outlived the double or the
    // firing does.
    if (!beam) co_return;
    beam->CeaseAttack();
    beam->DestroyBeam();
}
