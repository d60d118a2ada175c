/*
 * Moves a piece of debris by one time step per update. InvariantUpdate deals with pieces that are
 * stopped or static, then gives Move a bounded step, and Move either flies the piece or lets it
 * touch the floor. m_currentPosition holds the spot on the ground in x and y and the height in z;
 * ApplyPosition turns that into the place on screen and sets the shadow under it. m_frameVelocity
 * lasts for a single step of Fly, while m_velocity stays until gravity or decay changes it.
 */
#include "core/UsualFrames.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/math/Mathf.h"
#include "guikit/qvVectorExtensions.h"
#include "items/pickups/CurrencyPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

static constexpr float kPixel = 1 / 16.0f;

void DebrisObject::InvariantUpdate(float realDeltaTime) {
    if (!m_hasBeenTriggered || isPitFalling || (!IsEnabled() && !ForceUpdateIfDisabled)) return;
    if (m_isPickupObject && !isFalling && sprite())
        sprite()->HeightOffGround = std::max(sprite()->HeightOffGround, -1.0f);
    if (motionMultiplier <= 0 && !isStatic) {
        m_currentPosition.z = 0;
        ClearVelocity();
        OnBecameGrounded();
    }
    // Emptied before the move, so that the check after it can tell whether the piece still has a
    // platform; if nothing has set it again, the piece gets a new parent.
    Ref<SpeculativeRigidbody> lastPlatform = std::exchange(m_platform, nullptr);
    // The lifespan runs in real time, whatever motionMultiplier is.
    if (usesLifespan && (m_currentLifespan -= realDeltaTime) <= 0) gameObject()->Destroy();
    if (onGround) {
        if (m_forceCheckGrounded) ForceCheckForPitfall();
        if (m_isPickupObject) KeepDistanceToOtherPickups();
    }
    if (isStatic) {
        m_platform = lastPlatform;
        if (m_platform) m_currentPosition = WithZ(transform()->Position(), 0);  // carried along
        return;
    }

    m_forceCheckGrounded = false;
    Vector2 place = IsCorpse && sprite() ? sprite()->WorldCenter() : XY(m_currentPosition);
    CellData* cell = GetCell(place);
    if (!cell) return HandleMissingCell(place);
    // A long frame counts as 0.1 seconds at most: 0.25 seconds at multiplier 1 become 0.1, so the
    // piece can't leap far past its cell.
    Move(Mathf::Clamp(motionMultiplier * realDeltaTime, 0.0f, 0.1f), cell);
    if (lastPlatform && !m_platform)
        transform()->SetParent(SpawnManager::HasInstance() ? SpawnManager::Instance()->VFX.Get() : nullptr);
    if (sprite()) sprite()->UpdateZDepth();
}

void DebrisObject::Move(float dt, CellData* cell) {
    if (m_currentPosition.z > 0 || m_velocity.z > 0 || doesDecay || isFalling)
        Fly(dt, cell);
    else
        TouchFloor(cell);
}

void DebrisObject::Fly(float dt, CellData* cell) {
    // A decaying piece slides along the floor at height 0; one that falls into a pit may go below
    // it.
    if (m_currentPosition.z <= 0 && !isFalling) m_velocity.z = m_currentPosition.z = 0;
    if (angularVelocity != 0) {
        float turn = (m_velocity.x > 0 ? -angularVelocity : angularVelocity) * dt;
        transform()->SetRotation(Quaternion::AroundZ(turn) * transform()->Rotation());
        if (m_isPickupObject && sprite()) sprite()->ForceRotationRebuild();
    }
    CheckPath(XY(m_currentPosition + (m_velocity + m_frameVelocity) * dt), cell);

    // Worked out anew rather than taken from the line above, so that a change of position or
    // velocity in CheckPath counts.
    Vector3 position = m_currentPosition + (m_velocity + m_frameVelocity) * dt;
    m_frameVelocity = {};
    ApplyPosition(position);
    // Must run before m_currentPosition is replaced: gravity goes by the height at the start of
    // the step, so a piece that leaves the floor isn't slowed in its first step.
    UpdateVelocity(dt);
    m_currentPosition = position;
    if (sprite() && !onGround && !isFalling) sprite()->HeightOffGround = additionalHeightBoost + position.z;

    if (!doesDecay) return;
    m_velocity *= UsualFrames::Left(0.97f);
    // Ends the slide, which would otherwise only come closer and closer to zero.
    if (m_velocity.Magnitude() < 0.5f) {
        doesDecay = false;
        m_velocity = {};
    }
}

void DebrisObject::UpdateVelocity(float adjustedDeltaTime) {
    // An override of 0 means the usual 10, not weightlessness.
    if (m_currentPosition.z > 0) m_velocity.z -= (GravityOverride != 0 ? GravityOverride : 10) * adjustedDeltaTime;
}

void DebrisObject::ApplyPosition(Vector3 position) {
    // Height is shown as a shift upwards: y 4 at height 1.5 is drawn at y 5.5. The depth of the
    // transform stays as it was.
    Vector3 place(position.x, position.y + position.z, transform()->Position().z);
    bool hasShadow = sprite() && shadowSprite;
    if (hasShadow || (shouldUseSRBMotion && m_isPickupObject)) place = WithZ(Quantize(place, kPixel), place.z);
    transform()->SetPosition(place);
    if (hasShadow) PlaceShadow(position.z);
    if (shouldUseSRBMotion && specRigidbody()) specRigidbody()->Reinitialize();
}

void DebrisObject::PlaceShadow(float height) {
    Transform* shadow = shadowSprite->transform();
    Vector3 below(sprite()->WorldBottomCenter().x, transform()->Position().y + kPixel, shadow->Position().z);
    shadowSprite->PlaceAtPositionByAnchor(below, spkBaseSprite::Anchor::MiddleCenter);
    // Takes the height off again so that the shadow stays on the ground: with the piece drawn at
    // 5.5 and height 1.5, the anchor goes from 5.5625 to 4.0625.
    Vector3 place = shadow->Position() - Vector3(0, height, 0);
    shadow->SetPosition(WithZ(Quantize(place, kPixel), place.z));
}

void DebrisObject::KeepDistanceToOtherPickups() {
    constexpr float kDistance = 1.5f, kPush = 0.5f;
    // Currency starts no push, yet another pickup can still push it.
    if (GetComponent<CurrencyPickup>()) return;
    auto centerOf = [](const DebrisObject& debris) {
        return debris.sprite() ? debris.sprite()->WorldCenter()
                               : XY(debris.transform()->Position()) + Vector2(0.5f, 0.5f);
    };
    for (const Ref<DebrisObject>& other : StaticReferenceManager::AllDebris) {
        if (!other || other == this || !other->m_isPickupObject || !other->onGround) continue;
        Vector2 apart = centerOf(*this) - centerOf(*other);
        if (apart.SqrMagnitude() >= kDistance * kDistance) continue;
        ApplyFrameVelocity(apart.Normalized() * kPush);
        other->ApplyFrameVelocity(apart.Normalized() * -kPush);
    }
}
