/*
 * Carries a piece of debris from its creation to its launch and back into the pool, and pushes it
 * once it has landed. Starting up measures the sprite and listens for collisions; a launch, by a
 * caller or by a body that touches it, turns a force into velocity and sets the flight state anew.
 * Place and speed are kept in m_currentPosition and m_velocity, apart from the transform. Pushes
 * count only after a launch, and despawning puts back what the flight has used up.
 */
#include "world/debris/DebrisObject.h"

#include "core/GameObjectExtensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/DepthLookupManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/MinorBreakableGroupManager.h"

RECORD(DebrisPlacementOptions, canBeRotated, canBeFlippedHorizontally, canBeFlippedVertically);
CLASS(DebrisObject, EphemeralObject, audioEventName, IsCorpse, playAnimationOnTrigger, usesDirectionalFallAnimations,
      directionalAnimationData, breaksOnFall, breakOnFallChance, changesCollisionLayer, groundedCollisionLayer,
      followupBehavior, followupIdentifier, collisionStopsBullets, animatePitFall, pitFallSplash, inertialMass,
      motionMultiplier, canRotate, angularVelocity, angularVelocityVariance, bounceCount, additionalBounceEnglish,
      decayOnBounce, optionalBounceVFX, shadowSprite, killTranslationOnBounce, usesLifespan, lifespanMin, lifespanMax,
      shouldUseSRBMotion, removeSRBOnGrounded, PreventFallingInPits, placementOptions, DoesGoopOnRest, AssignedGoop,
      GoopRadius, groupManager, additionalHeightBoost, detachedParticleSystems, GravityOverride, PreventAbsorption,
      ForceUpdateIfDisabled, DontSetLayer);
DebrisObject* OrvikBehaviour::debris() const { return Sibling(&OrvikCache::debris); }

void DebrisObject::ClearPerLevelData() {
    StaticReferenceManager::AllDebris.clear();
    SRB_Walls.clear();
    SRB_Pits.clear();
}

void DebrisObject::WhenCreated() {
    EphemeralObject::WhenCreated();
    m_dungeon = GameManager::Instance()->Dungeon();
    StaticReferenceManager::AllDebris.push_back(this);
}

void DebrisObject::WhenStarted() {
    EphemeralObject::WhenStarted();
    if (!sprite()) SetSprite(gameObject()->GetComponentInChildren<spkSprite>());
    // Added to the flag, not assigned, so that a mark set earlier by FlagAsPickup survives.
    m_isPickupObject |= GetComponent<PickupObject>() != nullptr;
    accurateDebris |= m_isPickupObject;
    if (sprite()) {
        SetLayerRecursively(sprite()->gameObject(), Layers::FG_Nonsense);
        // The offset of a child sprite is added to these bounds, so that footprints can be
        // reckoned from the position of this object.
        m_spriteBounds = sprite()->GetBounds();
        // That of a gun hangs by its middle, or by the hand.
        m_spriteBounds.center += WithZ(transform()->InverseTransformPoint(sprite()->transform()->Position()), 0);
        Vector3 size = m_spriteBounds.Size();
        // A sprite 0.3 wide and 0.1 high is tested at its corners too, one of 0.2 by 0.2 only at
        // its middle, unless it is a pickup.
        accurateDebris |= size.x > ACCURATE_DEBRIS_THRESHOLD || size.y > ACCURATE_DEBRIS_THRESHOLD;
        DepthLookupManager::ProcessRenderer(ShownRenderer());
    }
    InitializeForCollisions();
    if (!shouldUseSRBMotion && !DontSetLayer) SetLayerRecursively(gameObject(), Layers::FG_Nonsense);
}

void DebrisObject::InitializeForCollisions() {
    // May be called more than once: the flag keeps the handler from being added twice. Minor
    // breakables get none.
    if (m_collisionsInitialized || !specRigidbody() || minorBreakable()) return;
    specRigidbody()->OnPreRigidbodyCollision.Add<&DebrisObject::HandlePreCollision>(this);
    m_collisionsInitialized = true;
}

void DebrisObject::WhenDestroyed() {
    if (m_collisionsInitialized && specRigidbody())
        specRigidbody()->OnPreRigidbodyCollision.Remove<&DebrisObject::HandlePreCollision>(this);
    std::erase(StaticReferenceManager::AllDebris, this);
    EphemeralObject::WhenDestroyed();
}

// Only a launch saves the authored values; restoring them without one would set bounces and spin
// to 0.
void DebrisObject::OnDespawned() {
    if (std::exchange(m_hasBeenTriggered, false)) {  // the next launch begins as the first one
        bounceCount = m_authoredBounceCount;
        angularVelocity = m_authoredAngularVelocity;
        if (const int inFlight = std::exchange(m_spriteInFlight, -1); inFlight >= 0 && sprite())
            sprite()->SetSprite(inFlight);
    }
    EphemeralObject::OnDespawned();
}

// Who touches it knocks it off its place.
void DebrisObject::HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                      SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider) {
    // Once launched, however that came about, it needs no knock, and the handler takes itself off
    // at the next touch.
    if (m_hasBeenTriggered) {
        myRigidbody->OnPreRigidbodyCollision.Remove<&DebrisObject::HandlePreCollision>(this);
        return;
    }
    shouldUseSRBMotion = true;
    // A body at speed 8 counts as 5, so the force along the floor is 3.75 to 6.25, up to 30
    // degrees off its course, with 1 upward.
    Vector2 hit = Vector2::ClampMagnitude(otherRigidbody->Velocity, 5);
    Vector2 direction = Rotate(hit.Normalized(), Random::Range(-30.0f, 30.0f));
    float speed = hit.Magnitude();
    Trigger(ToVector3ZUp(direction * Random::Range(0.75f * speed, 1.25f * speed), 1), 0.5f);
    if (!collisionStopsBullets) PhysicsEngine::SkipCollision = true;
}

// --- Launch and pushes ---

void DebrisObject::Trigger(Vector3 startingForce, float startingHeight, float angularVelocityModifier) {
    // Further calls do nothing until OnDespawned clears the flag.
    if (m_hasBeenTriggered) return;
    SpeculativeRigidbody* body = specRigidbody();
    if (!body) {
        shouldUseSRBMotion = false;
    } else if (body->IsEnabled()) {
        shouldUseSRBMotion = true;
        const PixelCollider* collider = body->PrimaryPixelCollider();
        if (collider && (collider->CollisionLayer == CollisionLayer::BulletBlocker ||
                         collider->CollisionLayer == CollisionLayer::BulletBreakable))
            body->CollideWithOthers = false;
    }
    if (groupManager) groupManager->DeregisterDebris(this);
    if (!sprite()) SetSprite(gameObject()->GetComponentInChildren<spkSprite>());

    m_startingHeightOffGround = startingHeight;
    // Needs the starting height assigned just before.
    ForceReinitializePosition();
    m_velocity = startingForce / inertialMass;
    // Saved for OnDespawned before the spin is rolled anew and the bounces are counted down.
    m_authoredBounceCount = bounceCount;
    m_authoredAngularVelocity = angularVelocity;
    if (usesLifespan) m_currentLifespan = Random::Range(lifespanMin, lifespanMax);
    // With 360, a variance of 60 and a modifier of 0.5 the spin lies between 150 and 210.
    angularVelocity = canRotate ? (angularVelocity + Random::Range(-angularVelocityVariance, angularVelocityVariance)) *
                                      angularVelocityModifier
                                : 0;
    m_hasBeenTriggered = true;
    isStatic = false;
    // A pooled one has landed in an earlier life, and may have been sliding when that ended.
    onGround = doesDecay = m_wasFacewallFixed = m_recentlyBouncedOffTopwall = false;
    m_frameVelocity = {};
    PlayLaunchAnimation(XY(startingForce));
    OnTriggered();
}

void DebrisObject::PlayLaunchAnimation(Vector2 direction) {
    spkSpriteAnimator* animator = spriteAnimator();
    if (!animator) return;
    // The follow-up goes before the directional clips: the animator's default clip plays first,
    // and its end starts the named one.
    if (followupBehavior == DebrisFollowupAction::FollowupAnimation && !followupIdentifier.empty()) {
        animator->AnimationCompleted.Add<&DebrisObject::PlayFollowupAnimation>(this);
        animator->Play();
    } else if (playAnimationOnTrigger) {
        if (usesDirectionalFallAnimations)
            animator->Play(directionalAnimationData.GetAnimationForVector(direction));
        else
            animator->Play();
    }
}

void DebrisObject::PlayFollowupAnimation(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    // Taken off first, or the end of the follow-up would start it again.
    animator->AnimationCompleted.Remove<&DebrisObject::PlayFollowupAnimation>(this);
    animator->Play(followupIdentifier);
}

// Wakes the piece and lets it slide; with a mass of 2 a push of 4 adds 2. The old spin is
// replaced, not added to.
void DebrisObject::ApplyVelocity(Vector2 vel) {
    if (!IsEnabled() || !m_hasBeenTriggered || m_currentPosition.z > 0) return;
    isStatic = false;
    doesDecay = true;
    m_velocity += vel / inertialMass;
    angularVelocity = canRotate ? static_cast<float>(Random::Range(30, 90)) : 0;
}

void DebrisObject::ApplyFrameVelocity(Vector2 vel) {
    if (!IsEnabled() || !m_hasBeenTriggered || m_currentPosition.z > 0) return;
    isStatic = false;
    doesDecay = true;
    m_frameVelocity += vel / inertialMass;
}

// Both, or a push waiting for the next step would still move it.
void DebrisObject::ClearVelocity() { m_velocity = m_frameVelocity = {}; }

// --- Position ---

void DebrisObject::IncrementZHeight(float amount) {
    // The launch sets the height anew, so an earlier change would be lost.
    if (!m_hasBeenTriggered) return;
    m_currentPosition.z += amount;
    isStatic = false;
}

// The sum of y and z stays the same: for an amount of 0.5, y 4 and z -0.5 become 3.5 and 0.
void DebrisObject::ConvertYToZHeight(float amount) {
    m_currentPosition.y -= amount;
    m_currentPosition.z += amount;
}

// The object's y holds floor and height together: at y 10 with a starting height of 0.5 the floor
// point lies at 9.5.
void DebrisObject::ForceReinitializePosition() {
    Vector3 place = transform()->Position();
    m_currentPosition = {place.x, place.y - m_startingHeightOffGround, m_startingHeightOffGround};
}

// Takes effect at the next landing, in RestSprite; the flag makes pickups use it too, which
// otherwise keep their own height.
void DebrisObject::AssignFinalWorldDepth(float depth) {
    m_finalWorldDepth = depth;
    m_forceUseFinalDepth = true;
}

void DebrisObject::ForceShow() {
    for (Renderer* renderer : gameObject()->GetComponentsInChildren<Renderer>(true)) renderer->SetEnabled(true);
}

Vector2 DebrisObject::Center() const { return sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position()); }

// Of the sprite, which may be a child.
Renderer* DebrisObject::ShownRenderer() const { return sprite() ? sprite()->GetComponent<Renderer>() : renderer(); }
