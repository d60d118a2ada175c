/*
 * Turns a gun towards its owner's aim point and updates what depends on that direction.
 * HandleAimRotation finds the angle from FindAimOrigin, may restrain it through LimitTurn, and
 * keeps the exact value for firing and for the next call, while DisplayedAngle makes a coarser one
 * for the picture. The laser sight follows the exact angle and casts a ray to find its length.
 * BeforeDrawn later uses the stored angle to place the gun's reflection.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "combat/guns/Gun.h"
#include "combat/guns/LineOfFire.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "items/FlagItems.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/PlayerEvent.h"
#include "net/PlayerStateNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkTiledSprite.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "world/SpawnManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MinorBreakable.h"

// Repeats the aim on the gun that the player's AIShooter holds, through the same method that a
// direct call uses. Without a shooter or a gun the message has no effect.
static const PlayerEvent<Vector3, bool, float> s_aim({2392873530, 1215565591}, [](PlayerController* player,
                                                                                  Vector3 aimPoint, bool limitAimSpeed,
                                                                                  float aimTimeScale) {
    const auto* shooter = player->GetComponent<AIShooter>();
    if (shooter && shooter->CurrentGun())
        shooter->CurrentGun()->HandleAimRotation(aimPoint, limitAimSpeed, aimTimeScale);
});

// One clock for all guns, so changing guns doesn't bring an extra message.
static float s_lastTold = 0;
WORLD_STATIC(s_lastTold);

static void TellAim(const PlayerController* player, Vector3 aimPoint, bool limitAimSpeed, float aimTimeScale) {
    constexpr float kInterval = 0.5f;
    // At most one message in half a second: after one at 10.0, a call at 10.3 is dropped and one
    // at 10.5 goes out. Unscaled time keeps this pace when the game is slowed or stopped.
    if (!PlayerStateNbe::Of(player, CallRight::Owner) || Time::UnscaledTime() - s_lastTold < kInterval) return;
    s_lastTold = Time::UnscaledTime();
    s_aim.Tell(player, aimPoint, limitAimSpeed, aimTimeScale);
}

float Gun::HandleAimRotation(Vector3 ownerAimPoint, bool limitAimSpeed, float aimTimeScale) {
    // A gun in flight no longer follows its owner, so the last angle is returned and nothing is
    // updated.
    if (m_isThrown) return m_prevGunAngleUnmodified;
    TellAim(OwningPlayer(), ownerAimPoint, limitAimSpeed, aimTimeScale);
    m_localAimPoint = ownerAimPoint;
    Vector2 direction = m_localAimPoint - FindAimOrigin(m_localAimPoint);
    float angle = ToAngle(direction);
    // The snap is applied before the turn is limited, so a limited turn can pass through angles
    // between the snapped ones.
    if (OverrideAngleSnap) angle = OrvikMathCollege::QuantizeFloat(angle, *OverrideAngleSnap);
    // A running beam has its turn checked even at normal speed. Otherwise the check is needed only
    // when the time scale differs from 1 and the caller wants a limit.
    if ((aimTimeScale != 1 && limitAimSpeed) || !m_activeBeams.empty()) {
        angle = LimitTurn(angle, limitAimSpeed, aimTimeScale);
        // The aim point is moved onto the angle actually reached, at the same distance, so that it
        // agrees with where the gun points.
        m_localAimPoint =
            Vector2(transform()->Position()) + OrvikMathCollege::DegreesToVector(angle, direction.Magnitude());
    }
    // Stored before DisplayedAngle rounds anything. LimitTurn starts from this value, and rounding
    // it would swallow small turns.
    m_prevGunAngleUnmodified = gunAngle = angle;
    // The transform is turned twice. The barrel's position is read while it stands at the exact
    // angle, and only then does it take the displayed one; in the other order shots would start
    // from a rounded position.
    TurnAttachTransform(angle);
    m_unroundedBarrelPosition = barrelOffset->Position();
    if (m_owner) m_unroundedBarrelPosition = LineOfFire::Of(*this).muzzle;
    TurnAttachTransform(DisplayedAngle(angle));

    // Charge effects are raised or lowered with the direction: 1.6 when aiming straight down, 1.25
    // when level and 0.9 when straight up.
    for (const ProjectileModule* module : Modules()) {
        ModuleShootData* state = StateOf(module);
        if (state && state->lastChargeProjectile && state->lastChargeProjectile->UsesVfx())
            state->lastChargeProjectile->VfxPool.SetHeightOffGround(
                Mathf::Lerp(1.6f, 0.9f, (direction.Normalized().y + 1) / 2));
    }
    GetSprite()->ForceRotationRebuild();
    UpdateLaserSight(angle, direction);
    // Checked on each call, so the mark goes as soon as the owner loses the synergy.
    if (!OwnerHasSynergy(CustomSynergyType::PLASMA_LASER)) DespawnLockOn();
    if (usesDirectionalAnimator && aiAnimator()) {
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(angle);
    }
    return angle;
}

// On the line along which the barrel fires, so that it hits what it aims at. For points beside the hand, about which it
// would spin, the body's centre.
Vector2 Gun::FindAimOrigin(Vector2 aimPoint) const {
    // Between these two distances from the hand the origin slides from the body's centre to the
    // barrel's line. A point 1 unit away uses the middle of both, so the angle doesn't jump when
    // the aim crosses a limit.
    constexpr float kBesideHand = 0.5f, kFromHand = 1.5f;
    Vector2 center = m_owner->specRigidbody()->HitboxPixelCollider()->UnitCenter();
    if (usesDirectionalIdleAnimations || LockedHorizontalOnCharge) return center;
    Vector2 hand = m_attachTransform->Position(), way = aimPoint - hand;
    // The barrel's height above the hand, turned with the aim, gives a point beside the hand on
    // the barrel's line. Measuring from the hand itself would send shots past the target by that
    // height.
    float height = transform()->LocalPosition().y + barrelOffset->LocalPosition().y;
    return Vector2::Lerp(center, hand + Rotate({0, height}, ToAngle(way)),
                         Mathf::InverseLerp(kBesideHand, kFromHand, way.Magnitude()));
}

float Gun::LimitTurn(float angle, bool limitAimSpeed, float aimTimeScale) const {
    // It turns freely, but not while time stands still.
    float time = OrvikTime::DeltaTime() * aimTimeScale;
    // 360 degrees is more than any turn can need, so it means no limit; 0 holds the gun still.
    float step = time > 0 ? 360.0f : 0;
    // With 90 degrees per second and a frame of 0.02 seconds, a beam can turn by 1.8 degrees.
    if (!m_activeBeams.empty() && Volley() && Volley()->UsesBeamRotationLimiter)
        step = Volley()->BeamRotationDegreesPerSecond * time;
    // The difference is wrapped so that the gun turns the short way. From 170 to -170 it is -340,
    // which becomes 20, and the sum of 190 is wrapped to -170.
    float turn = OrvikMathCollege::ClampAngle180(angle - m_prevGunAngleUnmodified);
    return OrvikMathCollege::ClampAngle180(m_prevGunAngleUnmodified + Mathf::Clamp(turn, -step, step));
}

void Gun::TurnAttachTransform(float angle) {
    // Only the z angle is replaced; the tilt about the other axes stays.
    Vector3 angles = m_attachTransform->EulerAngles();
    m_attachTransform->SetEulerAngles({angles.x, angles.y, angle});
}

float Gun::DisplayedAngle(float angle) {
    float shown = angle;
    // Steps of 3 degrees for flat guns and 10 for others, for the picture alone.
    if (!IgnoresAngleQuantization) shown = OrvikMathCollege::QuantizeFloat(shown, forceFlat ? 3 : 10);
    // The limit depends on the present side: an unflipped gun turns back beyond 105 degrees, a
    // flipped one stays so down to 75. Between them nothing changes, so aiming straight up doesn't
    // make it flicker.
    bool isBack = GetSprite()->FlipY() ? std::abs(shown) >= 75 : std::abs(shown) > 105;
    float horizontal = isBack ? 180 : 0;
    // The nearest level direction is approached as the charge grows. A gun shown at 40 degrees
    // with half a charge is drawn at 20. The unrounded angle is kept beside it.
    if (LockedHorizontalOnCharge) {
        m_lockedHorizontalCachedAngle = angle;
        shown = Mathf::LerpAngle(shown, horizontal, GetChargeFraction());
    }
    if (LockedHorizontalOnReload && m_isReloading) shown = horizontal;
    // This replaces the angles from charging and reloading. The gun first swings down to -90
    // during kPrepTime, then rocks between -95 and -85, each sweep taking 10 / 15 of a second.
    if (m_isPreppedForThrow)
        shown = std::floor(m_prepThrowTime < kPrepTime
                               ? Mathf::LerpAngle(shown, -90, Mathf::Clamp01(m_prepThrowTime / kPrepTime))
                               : Mathf::PingPong(m_prepThrowTime * 15, 10) - 95);
    if (preventRotation) shown = 0;
    // What the picture of the direction leaves over.
    if (usesDirectionalIdleAnimations)
        shown =
            std::fmod(shown + 360, 360.0f) + 45.0f * static_cast<float>(OrvikMathCollege::AngleToOctant(shown + 90));
    return shown;
}

// --- Laser sight ---

bool Gun::ShouldDoLaserSight() const {
    // These conditions come first, so SuppressLaserSight wins over ForceLaserSight, and the sight
    // goes out during a reload.
    if (m_isPreppedForThrow || m_isReloading || SuppressLaserSight) return false;
    if (ForceLaserSight || PickupObjectId == GlobalItemIds::ViveviVezuriChallengeGun) return true;
    return OwningPlayer() && PassiveItem::IsFlagSetForCharacter(OwningPlayer(), ClassInfoOf<LaserSightItem>);
}

void Gun::MakeLaserSight() {
    const char* path = OwningPlayer()      ? "Global VFX/VFX_LaserSight"
                       : LaserSightIsGreen ? "Global VFX/VFX_LaserSight_Enemy_Green"
                                           : "Global VFX/VFX_LaserSight_Enemy";
    // If the prefab or its sprite is missing, the member stays null. UpdateLaserSight then draws
    // nothing and tries again on its next call.
    GameObject* prefab = OrvikResources::Load(path);
    GameObject* object = prefab ? SpawnManager::SpawnVFX(prefab) : nullptr;
    m_extantLaserSight = object ? object->GetComponent<spkTiledSprite>() : nullptr;
    if (!m_extantLaserSight) return;
    m_extantLaserSight->SetIsPerpendicular(false);
    m_extantLaserSight->HeightOffGround = CustomLaserSightHeight;
    // The sight begins as visible as the gun itself, but hidden for an AIActor. UpdateLaserSight
    // casts no ray while it is hidden.
    m_extantLaserSight->renderer()->SetEnabled(renderer()->IsEnabled() && !Is<AIActor>(m_owner.Get()));
    m_extantLaserSight->transform()->SetParent(barrelOffset);
}

void Gun::UpdateLaserSight(float angle, Vector2 direction) {
    if (!ShouldDoLaserSight()) return DespawnLaserSight();
    if (!m_extantLaserSight) MakeLaserSight();
    if (!m_extantLaserSight) return;
    m_extantLaserSight->transform()->SetLocalPosition({});
    // Sets the world rotation, because the parent barrel stands at the displayed angle and the
    // line must follow the exact one.
    m_extantLaserSight->transform()->SetRotation(Quaternion::Euler(0, 0, angle));
    if (!m_extantLaserSight->renderer()->IsEnabled()) return;
    std::optional<float> distance = CastLaserSight(direction);
    m_extantLaserSight->SetDimensions({distance ? *distance * 16 : 480, 1});
    m_extantLaserSight->ForceRotationRebuild();
    m_extantLaserSight->UpdateZDepth();
}

// To what the beam meets first.
std::optional<float> Gun::CastLaserSight(Vector2 direction) {
    using enum CollisionLayer;
    // A player's sight stops at enemies and anyone else's at players, besides the obstacles that
    // both share.
    int mask = CollisionMask::LayerToMask(HighObstacle, BulletBlocker, BulletBreakable,
                                          OwningPlayer() ? EnemyHitBox : PlayerHitBox);
    // The ray ignores what shots pass over or through: small breakables that don't stop bullets,
    // and tables that this owner shoots over.
    auto isPassable = [this](SpeculativeRigidbody* body) {
        const auto* table = body->gameObject()->GetComponentInParent<FlippableCover>();
        return (body->minorBreakable() && !body->minorBreakable()->stopsBullets) ||
               (table && table->IsShotOverBy(m_owner));
    };
    // A vector across the aim, one pixel long. For a direction of (3, 4) it is (-0.8, 0.6) / 16.
    // The wide sight casts one ray on each side.
    Vector2 side = Vector2(-direction.y, direction.x).Normalized() / 16;
    std::vector<Vector2> starts = {barrelOffset->Position()};
    if (DoubleWideLaserSight) starts = {starts[0] + side, starts[0] - side};
    std::optional<float> nearest;
    for (Vector2 start : starts) {
        std::unique_ptr<RaycastResult> hit;
        if (PhysicsEngine::Instance()->Raycast(start, direction, CustomLaserSightDistance, hit, true, true, mask, {},
                                               false, isPassable)) {
            // The shorter of the two rays counts, so a wide sight ends at whatever either edge
            // touches. If both miss, the result stays empty.
            nearest = std::min(nearest.value_or(hit->Distance), hit->Distance);
            if (!DoubleWideLaserSight && hit->SpeculativeRigidbody)
                HandleEnemyHitByLaserSight(hit->SpeculativeRigidbody->aiActor());
        }
        // The result goes back to the pool after its last use, whether or not the ray hit; nothing
        // may keep a pointer to it.
        RaycastResult::Pool.Free(hit);
    }
    return nearest;
}

void Gun::HandleEnemyHitByLaserSight(AIActor* hitEnemy) {
    // A sight resting on one enemy doesn't restart the effect on each call. The enemy may be null,
    // as when the ray meets a wall.
    if (!hitEnemy || hitEnemy == LastLaserSightEnemy || !OwnerHasSynergy(CustomSynergyType::PLASMA_LASER)) return;
    DespawnLockOn();
    m_extantLockOnSprite =
        hitEnemy->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_LockOn"), {}, true, true, true);
    LastLaserSightEnemy = hitEnemy;
}

void Gun::DespawnLaserSight() {
    if (m_extantLaserSight) SpawnManager::Despawn(m_extantLaserSight->gameObject());
    // The null tells UpdateLaserSight to make a new sight when one is wanted again, and makes a
    // repeated call harmless.
    m_extantLaserSight = nullptr;
}

void Gun::DespawnLockOn() {
    if (m_extantLockOnSprite) SpawnManager::Despawn(m_extantLockOnSprite);
    m_extantLockOnSprite = nullptr;
}

// --- The mirror image on the floor ---

void Gun::BeforeDrawn() {
    // The offset matters only in the pass for reflections; in other passes the material is left
    // alone.
    if (!Pixelator::IsRenderingReflectionMap) return;
    Bounds bounds = GetSprite()->GetBounds();
    float height = bounds.Size().y, offset = 2 * bounds.Min().y;
    if (m_owner && m_owner->CurrentGun() == this) {
        bool isFlipped = GetSprite()->FlipY();
        float sign = isFlipped ? -1.0f : 1.0f;
        if (isFlipped) offset += 2 * height;
        // 0 for a level gun and 1 for an upright one, whether it points up or down. At 45 degrees,
        // 585 leaves 45 after division by 180, so the result is 0.5. Adding 540 keeps the
        // remainder positive for negative angles.
        float steepness = 1 - std::abs(90 - std::fmod(gunAngle + 540, 180.0f)) / 90;
        float above = (transform()->Position().y - m_owner->transform()->Position().y) * -sign;
        // A level gun is mirrored by its height above the owner's feet, an upright one by the
        // height of its picture, and slanting ones by a blend of both.
        offset += sign * -0.1875f * (1 - steepness) + Mathf::Lerp(above, height * sign, steepness);
    }
    renderer()->values.SetFloat("_ReflectionYOffset", offset);
}
