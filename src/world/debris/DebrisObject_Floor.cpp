/*
 * Decides what happens when debris meets the floor. TouchFloor lets special ground answer first,
 * then bounces the piece while bounces are left, and at last OnBecameGrounded lays it to rest.
 * Landing goes in a fixed order: particles and body stop, the sprite is laid down, it may break
 * and leave goop, and the listeners hear of it before the follow-up sprite, clip or sale. A push
 * can wake it, so a landing may happen more than once.
 */
#include "combat/modifiers/GunParticleSystemController.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/active/BlackHoleDoer.h"
#include "items/shops/SellCellController.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

void DebrisObject::TouchFloor(CellData* cell) {
    OnTouchedGround(this);
    SpeculativeRigidbody* platform = nullptr;
    if (HandleSpecialFloor(cell, platform)) return;
    // The default count of 1 gives one bounce and then a landing; minor breakables land at the
    // first touch.
    if (bounceCount >= 1 && !minorBreakable()) return Bounce();
    if (cell->isOccupied && IsVitalPickup()) {  // hops off what covers it
        // Sent down the screen and upward; the 2 of height are taken from y, so the picture does
        // not jump.
        m_velocity = {0, -3, 1};
        ConvertYToZHeight(2);
        return;
    }
    // Null clears a platform from before; OnBecameGrounded attaches the piece to this one.
    m_platform = platform;
    OnBecameGrounded();
}

void DebrisObject::Bounce() {
    if (!audioEventName.empty()) Audio::Post(audioEventName, gameObject());
    // A fall at -12 comes back as 5, and after the default decay as 2.5.
    m_velocity.z = std::min(5.0f, -m_velocity.z);
    m_velocity *= 1 - decayOnBounce;
    if (killTranslationOnBounce) m_velocity = {0, 0, m_velocity.z};
    // Adds in the sense in which it turns: with 90 more, -360 becomes -450.
    if (canRotate && additionalBounceEnglish > 0)
        angularVelocity += std::copysign(additionalBounceEnglish, angularVelocity);
    if (optionalBounceVFX)
        if (GameObject* effect = SpawnManager::SpawnVFX(optionalBounceVFX))
            if (auto* effectSprite = effect->GetComponent<spkBaseSprite>())
                effectSprite->PlaceAtPositionByAnchor(Center(), spkBaseSprite::Anchor::MiddleCenter);
    LeaveGoop();
    // Just above 0, so that it counts as flying again.
    m_currentPosition.z = 0.05f;
    OnBounced(this);
    // Listeners of OnBounced still see the count before this bounce.
    --bounceCount;
}

void DebrisObject::LeaveGoop() {
    if (DoesGoopOnRest)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(AssignedGoop)->AddGoopCircle(Center(), GoopRadius);
}

// --- Landing ---

void DebrisObject::OnBecameGrounded() {
    isStatic = true;
    EndParticles();
    // Only at the first landing since the launch, not each time a push comes to its end.
    if (!onGround && !audioEventName.empty()) Audio::Post(audioEventName, gameObject());
    onGround = true;
    SpeculativeRigidbody* body = specRigidbody();
    if (shouldUseSRBMotion && body) {
        body->Velocity = {};
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
    }
    RestSprite();
    if (changesCollisionLayer && body) {
        body->PrimaryPixelCollider()->CollisionLayer = groundedCollisionLayer;
        body->ForceRegenerate();
    }
    if (breaksOnFall && Random::Value() < breakOnFallChance)
        if (MinorBreakable* breakable = minorBreakable()) {
            breakable->heightOffGround = 0.05f;
            breakable->Break(XY(m_velocity) * 1.5f);
        }
    LeaveGoop();
    if (removeSRBOnGrounded && body) {
        shouldUseSRBMotion = false;
        body->SetEnabled(false);
        GameObject::Destroy(body);
    }
    // As a child it rides along when the platform moves.
    if (m_platform) transform()->SetParent(m_platform->transform());
    OnGrounded(this);
    FollowUpOnLanding();
}

// Detached systems only cease to emit, while those on the object and its children are destroyed. A
// BlackHoleDoer keeps them all, a pickup the one its gun controller targets.
void DebrisObject::EndParticles() {
    for (ParticleSystem* detached : detachedParticleSystems)
        if (detached) detached->emits = false;
    if (GetComponent<BlackHoleDoer>()) return;
    const auto* ofGun =  // which lies below what was thrown
        m_isPickupObject ? gameObject()->GetComponentInChildren<GunParticleSystemController>() : nullptr;
    for (ParticleSystem* system : gameObject()->GetComponentsInChildren<ParticleSystem>()) {
        if (ofGun && ofGun->TargetSystem == system) continue;
        system->Stop();
        GameObject::Destroy(system);
    }
}

// How far a picture, turned as it lies, reaches below its object.
static float ReachBelow(const spkBaseSprite& picture) {
    Quaternion rotation = picture.transform()->Rotation();
    Bounds bounds = picture.GetBounds();
    // Starting at 0 keeps the result from going negative. Which corner is lowest depends on the
    // turn, so all four are tried: one at x -1 reaches 1 down after a quarter turn
    // counter-clockwise.
    float lowest = 0;
    for (float x : {bounds.Min().x, bounds.Max().x})
        for (float y : {bounds.Min().y, bounds.Max().y}) lowest = std::min(lowest, (rotation * Vector3(x, y)).y);
    return -lowest;
}

void DebrisObject::RestSprite() {
    spkBaseSprite* resting = sprite();
    if (!resting) return;
    if (resting->attachParent) resting->attachParent->DetachRenderer(resting);
    if (!m_isPickupObject) {
        resting->SetIsPerpendicular(false);
        resting->SetSortingOrder(0);
        // This is -1.5 unless AssignFinalWorldDepth has set another.
        resting->HeightOffGround = m_finalWorldDepth;
    } else if (m_forceUseFinalDepth) {
        // It stands upright: what is lower is further back, and would sink into the floor.
        resting->HeightOffGround = m_finalWorldDepth + 2 * ReachBelow(*resting);
    }
    resting->UpdateZDepth();
}

void DebrisObject::FollowUpOnLanding() {
    constexpr float kSpread = 0.4f;  // and yet nothing sinks into the floor
    if (followupBehavior == DebrisFollowupAction::StopAnimationOnGrounded && spriteAnimator()) spriteAnimator()->Stop();
    if (!followupIdentifier.empty()) {
        if (followupBehavior == DebrisFollowupAction::GroundedSprite && sprite()) {
            // Kept from the first landing only; at a second one the sprite is already that for the
            // floor.
            if (m_spriteInFlight < 0) m_spriteInFlight = sprite()->spriteId();
            sprite()->SetSprite(followupIdentifier);
        }
        if (followupBehavior == DebrisFollowupAction::GroundedAnimation && spriteAnimator())
            spriteAnimator()->Play(followupIdentifier);
    }
    if (m_isPickupObject)
        OfferToSellCell();
    else if (sprite() && Priority >= EphemeralPriority::Minor &&
             GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::END_TIMES)
        sprite()->HeightOffGround -= Random::Range(0.0f, kSpread);  // so that heaps are drawn in some order
}

void DebrisObject::OfferToSellCell() {
    // Nothing is offered without a sell cell, a pickup or a floor, nor when the piece lies in
    // another room than the cell.
    GameObject* cell = FindObjectWithTag("SellCellController");
    auto* buyer = cell ? cell->GetComponent<SellCellController>() : nullptr;
    auto* pickup = gameObject()->GetComponentInChildren<PickupObject>();
    if (!buyer || !pickup) return;
    const Dungeon* floor = CurrentFloor();
    IntVector2 place = ToIntVector2(cell->transform()->Position(), VectorConversions::Round);
    if (floor && floor->GetRoomFromPosition(place) == GetAbsoluteRoom(transform()->Position()))
        buyer->AttemptSellItem(pickup);
}
