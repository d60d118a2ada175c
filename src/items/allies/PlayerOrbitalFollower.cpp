/*
 * Keeps a chain of followers behind a player. Each follower registers itself in the owner's
 * trailOrbitals, and its index there decides whom it trails, so index and list position must stay
 * equal. Every frame motion runs first, then shooting, then turning, because motion points the
 * follower at its leader and combat may replace that angle with one towards an enemy before the
 * turn uses it. Looking for bullets to blank runs on a separate cooldown.
 */
#include "items/allies/PlayerOrbitalFollower.h"

#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/active/SilencerInstance.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "world/effects/HologramDoer.h"

CLASS(PlayerOrbitalFollower, OrbitalAlly, shouldRotate, rotationOffset, maxRotationDegreesPerSecond,
      BlanksOnProjectileRadius, BlankRadius, BlankFrequency, BlankAnimationName, BlankIdleName, PredictsChests,
      BlankVFXPrefab);

void PlayerOrbitalFollower::Initialize(PlayerController* owner) {
    Serve(owner);
    // The index is read before the append, so it equals the place in the list that this follower
    // is about to get.
    m_orbitalIndex = static_cast<int>(owner->trailOrbitals.size());
    owner->trailOrbitals.emplace_back(this);
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black());
}

void PlayerOrbitalFollower::WhenDestroyed() {
    // Erasing comes first, and the indices behind the gap then drop by one. With followers 0, 1
    // and 2, removing 1 turns 2 into 1, which now trails 0. Without this, LeaderPosition would
    // look up the wrong entry.
    if (m_owner && std::erase(m_owner->trailOrbitals, this) > 0)
        for (PlayerOrbitalFollower* other : m_owner->trailOrbitals)
            if (other && other->m_orbitalIndex > m_orbitalIndex) --other->m_orbitalIndex;
    OrbitalAlly::WhenDestroyed();
}

void PlayerOrbitalFollower::ToggleRenderer(bool value) {
    sprite()->renderer()->SetEnabled(value);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), value);
}

void PlayerOrbitalFollower::EachFrame() {
    if (!m_owner) return;
    HandleMotion();
    HandleCombat();
    ShowSynergyAnimation();
    // The cooldown starts again after every look, whether or not a bullet was near. With a
    // BlankFrequency of 3, a bullet that arrives just after a look can go unnoticed for almost
    // three seconds.
    if (BlanksOnProjectileRadius && (m_blankCooldown -= OrvikTime::DeltaTime()) <= 0) {
        HandleBlanks();
        m_blankCooldown = BlankFrequency;
    }
    if (shouldRotate) Turn();
    // Both timers run down even while there is nothing to shoot at, so a follower that has waited
    // long enough fires as soon as it finds a target.
    m_retargetTimer -= OrvikTime::DeltaTime();
    m_shootTimer -= OrvikTime::DeltaTime();
    if (PredictsChests)
        if (auto* hologram = GetComponent<HologramDoer>()) m_foresight.Update(m_owner, hologram);
    ShowLuteBuff();
}

// --- Motion ---

Vector2 PlayerOrbitalFollower::LeaderPosition() const {
    // An empty entry ahead in the list counts as no leader, and the follower then trails the
    // player directly.
    const PlayerOrbitalFollower* leader =
        m_orbitalIndex == 0 ? nullptr : m_owner->trailOrbitals[m_orbitalIndex - 1].Get();
    return leader ? leader->specRigidbody()->UnitCenter() : m_owner->CenterPosition();
}

// All step back along the way that their player went last, so that the line stays straight when he turns.
void PlayerOrbitalFollower::HandleMotion() {
    constexpr float kOverrideSpeed = 15;
    const Vector2 leader = LeaderPosition(), here = transform()->Position();
    // A leader that stands still leaves the last direction as it was, so the line keeps its shape
    // while the player rests.
    if (Vector2 movement = leader - m_lastOwnerCenter; movement.SqrMagnitude() > 0)
        m_lastTargetMotionVector = movement.Normalized();
    m_lastOwnerCenter = leader;
    if (shouldRotate) m_targetAngle = OrvikMathCollege::Atan2Degrees(leader - here);

    const float dt = OrvikTime::DeltaTime();
    // The velocity below divides by dt, so a frame in which no time passes must stop here.
    if (dt <= 0) return;
    const PlayerOrbitalFollower* first = m_owner->trailOrbitals.front();
    const Vector2 back = (first ? first : this)->m_lastTargetMotionVector * DIST_BETWEEN_AT_REST;
    // If the player last went right and the leader is at (10, 5), the place is (8.75, 5) before
    // rounding to the grid. An override replaces this place altogether.
    const Vector2 place =
        OverridePosition ? Vector2(OverrideTargetPosition) : OrvikUtility::QuantizeVector(leader - back);
    const Vector2 way = place - here;
    const float distance = way.Magnitude();
    // The cap keeps the follower from overshooting an override position. At 0.1 units away and a
    // dt of 0.02, the full step would be 0.3, so 0.1 is taken and the velocity becomes 5.
    const float step = OverridePosition ? std::min(kOverrideSpeed * dt, distance) : CatchUpStep(distance);
    specRigidbody()->Velocity = way.Normalized() * (step / dt);
}

void PlayerOrbitalFollower::Turn() {
    // Turns by a limited amount per frame: 360 degrees per second at a dt of 0.02 allow 7.2
    // degrees.
    float angle = Mathf::MoveTowardsAngle(transform()->EulerAngles().z, m_targetAngle + rotationOffset,
                                          maxRotationDegreesPerSecond * OrvikTime::DeltaTime());
    transform()->SetRotation(Quaternion::AroundZ(std::isfinite(angle) ? angle : 0));
}

// --- Combat ---

// A synergy has something else that fires.
bool PlayerOrbitalFollower::IsSilenced() const {
    return std::ranges::any_of(synergies, [this](const PlayerOrbitalSynergyData& synergy) {
        return synergy.EngagesFiring && synergy.OverrideProjectile && IsActive(synergy);
    });
}

void PlayerOrbitalFollower::HandleCombat() {
    if (!shootProjectile || !MayFight() || IsSilenced()) return;
    const AIActor* target = FindTarget();
    if (!target) return;
    // Set before the timer is checked, so the follower keeps facing its target between shots.
    if (shouldRotate)
        m_targetAngle = OrvikMathCollege::Atan2Degrees(target->CenterPosition() - Vector2(transform()->Position()));
    if (m_shootTimer > 0) return;
    // The cooldown starts before the stealth check, so a stealthed owner lets the shot lapse
    // instead of saving it up.
    m_shootTimer = GetModifiedCooldown();
    if (!m_owner->IsStealthed()) Shoot(*shootProjectile, FindPredictedTargetPosition(*shootProjectile));
}

void PlayerOrbitalFollower::HandleBlanks() {
    const Vector2 center = specRigidbody()->UnitCenter();
    for (const Projectile* projectile : StaticReferenceManager::AllProjectiles()) {
        // Skips bullets that can't hit players, have no body, belong to a player or are at
        // BlankRadius or farther. The first one left sets off a single blank and ends the search.
        if (!projectile || !projectile->collidesWithPlayer || !projectile->specRigidbody() ||
            As<PlayerController>(projectile->Owner()) ||
            Vector2::Distance(projectile->specRigidbody()->UnitCenter(), center) >= BlankRadius)
            continue;
        return DoMicroBlank();
    }
}

void PlayerOrbitalFollower::DoMicroBlank() {
    constexpr float kExpandSpeed = 20, kRadius = 3, kPush = 3, kKnockback = 30, kTimeAtMaxRadius = 0.25f;
    // Without a prefab of its own, the follower loads the shared effect once and keeps it for
    // later blanks.
    if (!BlankVFXPrefab) BlankVFXPrefab = OrvikResources::Load<GameObject>("Global VFX/BlankVFX_Ghost");
    Audio::Post("Play_OBJ_silenceblank_small_01", gameObject());
    if (spriteAnimator() && spriteAnimator()->GetClipByName(BlankAnimationName))
        spriteAnimator()->PlayForDuration(BlankAnimationName, -1, BlankIdleName);
    auto* silencer = GameObject::Create("silencer")->AddComponent<SilencerInstance>();
    silencer->TriggerSilencer(specRigidbody()->UnitCenter(), kExpandSpeed, BlankRadius, BlankVFXPrefab, 0, kRadius,
                              kPush, kRadius, kKnockback, kRadius, kTimeAtMaxRadius, m_owner, false);
}
