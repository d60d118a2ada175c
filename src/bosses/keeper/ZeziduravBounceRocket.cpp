/*
 * Weakens a rocket's turning after each bounce and lets it recover along a curve, and passes its
 * destruction on to rockets nearby. WhenStarted hooks the two handlers to the projectile and its
 * bounce modifier; HandleBounce only restarts a timer, and EachFrame turns that timer into an
 * angular acceleration. On destruction, Reach gives the distance and SetOff forces a collision on
 * each rocket within it, which may in turn run the same handler there.
 */
#include "bosses/keeper/ZeziduravBounceRocket.h"

#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/RobotechProjectile.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/LinearCastResult.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(ZeziduravBounceRocket, OrvikBehaviour, modifiedAccelertionFactor, modifiedAccelerationTime,
      modifiedAccelerationCurve);

void ZeziduravBounceRocket::WhenStarted() {
    m_projectile = GetComponent<RobotechProjectile>();
    if (!m_projectile) return;
    m_projectile->OnDestruction.Add<&ZeziduravBounceRocket::HandleDestruction>(this);
    auto* bouncer = GetComponent<BounceProjModifier>();
    // Without a bounce modifier the rocket still sets off others, but its turning is never
    // changed.
    if (!bouncer) return;
    bouncer->OnBounce.Add<&ZeziduravBounceRocket::HandleBounce>(this);
    m_endAcceleration = m_projectile->angularAcceleration;
    // With a factor of 0.5, a rocket that turns at 100 starts again at 50 after a bounce.
    m_startAcceleration = m_endAcceleration * modifiedAccelertionFactor;
}

// A bounce during the recovery starts it over from the weak end.
void ZeziduravBounceRocket::HandleBounce() {
    m_modifyingAcceleration = true;
    m_modifiedAccelerationTimer = 0;
}

void ZeziduravBounceRocket::EachFrame() {
    if (!m_modifyingAcceleration || !m_projectile) return;
    m_modifiedAccelerationTimer += OrvikTime::DeltaTime();
    // The frame that passes the time limit still writes once, so the acceleration ends at exactly
    // its first value and not at the last point read from the curve.
    m_modifyingAcceleration = m_modifiedAccelerationTimer <= modifiedAccelerationTime;
    m_projectile->angularAcceleration =
        m_modifyingAcceleration
            ? Mathf::Lerp(m_startAcceleration, m_endAcceleration,
                          modifiedAccelerationCurve.Evaluate(m_modifiedAccelerationTimer / modifiedAccelerationTime))
            : m_endAcceleration;
}

void ZeziduravBounceRocket::HandleDestruction(Projectile*) {
    // Marked before anything else, because SetOff can lead back here through another rocket. The
    // mark keeps this one out of its own search and out of theirs, so a chain cannot run in
    // circles.
    m_destroyed = true;
    if (!GetComponent<ExplosiveModifier>()) return;
    const float reach = Reach();
    for (ZeziduravBounceRocket* other : FindAll<ZeziduravBounceRocket>())
        if (!other->m_destroyed && other->m_projectile &&
            Vector2::Distance(other->specRigidbody()->UnitCenter(), specRigidbody()->UnitCenter()) < reach)
            SetOff(*other);
}

// Measured from centre to centre: the push radius plus this rocket's own radius, which counts only
// for a circular collider. The caller has to make sure that there is an ExplosiveModifier.
float ZeziduravBounceRocket::Reach() const {
    const ExplosionData* explosion = GetComponent<ExplosiveModifier>()->explosionData;
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    const bool isCircle = collider->ColliderGenerationMode == PixelCollider::PixelColliderGeneration::Circle;
    const float radius = isCircle ? PhysicsEngine::PixelToUnit(collider->ManualDiameter) / 2 : 0;
    return (explosion ? explosion->pushRadius : 0) + radius;
}

void ZeziduravBounceRocket::SetOff(ZeziduravBounceRocket& other) const {
    const Vector2 center = specRigidbody()->UnitCenter(), othersCenter = other.specRigidbody()->UnitCenter();
    std::unique_ptr<LinearCastResult> contact = LinearCastResult::Pool.Allocate();
    // The collision is told from the other rocket's side, so "My" is its collider. With this one
    // at (4, 0) and the other at (0, 0), the contact is (2, 0) and the normal points along +x,
    // towards this one.
    contact->Contact = (center + othersCenter) * 0.5f;
    contact->Normal = center - othersCenter;
    contact->MyPixelCollider = other.specRigidbody()->PrimaryPixelCollider();
    contact->OtherPixelCollider = specRigidbody()->PrimaryPixelCollider();
    other.m_projectile->ForceCollision(specRigidbody(), *contact);
    LinearCastResult::Pool.Free(contact);
}
