/*
 * Bends the flight of a projectile towards the nearest target in its room by changing its
 * velocity. From its start until it is destroyed, the component listens to the projectile's
 * ModifyVelocity; its handler picks the target and leaves the turning to Steer. Steer keeps no
 * state of its own, so it can also turn a projectile that has no such component.
 */
#include "combat/modifiers/HomingModifier.h"

#include "actors/AIActor.h"
#include "actors/TargetOfAllies.h"
#include "combat/shots/HelixProjectile.h"
#include "combat/shots/ProjectileMotionModule.h"
#include "combat/shots/SwingingProjectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"

CLASS(HomingModifier, OrvikBehaviour, HomingRadius, AngularVelocity);

HomingModifier* HomingModifier::Of(Projectile* projectile) {
    if (auto* homing = projectile->GetComponent<HomingModifier>()) return homing;
    auto* homing = projectile->gameObject()->AddComponent<HomingModifier>();
    // With a radius of 0 every distance is too far for Steer, so the velocity stays as it is until
    // the caller raises both values.
    homing->HomingRadius = homing->AngularVelocity = 0;
    return homing;
}

void HomingModifier::AssignProjectile(Projectile* source) { m_projectile = source; }

void HomingModifier::WhenStarted() {
    // A projectile assigned before the start takes precedence over the one on the same object.
    if (!m_projectile) m_projectile = projectile();
    if (m_projectile) m_projectile->ModifyVelocity.Add<&HomingModifier::ModifyVelocity>(this);
}
void HomingModifier::WhenDestroyed() {
    if (m_projectile) m_projectile->ModifyVelocity.Remove<&HomingModifier::ModifyVelocity>(this);
    OrvikBehaviour::WhenDestroyed();
}

Vector2 HomingModifier::ModifyVelocity(Vector2 inVel) {
    const RoomHandler* room = GetAbsoluteRoom(m_projectile->LastPosition);
    if (!room) return inVel;
    Vector2 place = sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
    std::optional<Vector2> nearest;
    for (const AIActor* enemy : room->ActiveEnemies()) {
        if (!enemy || !IsTargetOfAllies(*enemy) || enemy->IsGone) continue;
        Vector2 way = enemy->CenterPosition() - place;
        // Squared lengths are enough to compare; whether the nearest is near enough is left to
        // Steer.
        if (!nearest || way.SqrMagnitude() < nearest->SqrMagnitude()) nearest = way;
    }
    return nearest ? Steer(*m_projectile, inVel, *nearest, HomingRadius, AngularVelocity) : inVel;
}

Vector2 HomingModifier::Steer(Projectile& source, Vector2 velocity, Vector2 way, float radius, float angularVelocity) {
    float distance = way.Magnitude();
    // This also keeps a radius of 0 from reaching the division below, and a zero velocity has no
    // angle to turn.
    if (distance >= radius || velocity == Vector2()) return velocity;
    const auto* swinging = As<SwingingProjectile>(&source);
    const bool turnsItsLine = swinging && swinging->IsSwinging();  // which its next swing doesn't change
    float angle = turnsItsLine ? source.transform()->EulerAngles().z : ToAngle(velocity);
    // The turn grows from nothing at the edge to the full rate at the target: with radius 2,
    // distance 0.5, 180 degrees a second and a frame of 0.02 seconds it is 0.75 * 180 * 0.02 = 2.7
    // degrees.
    float maxTurn = (1 - distance / radius) * angularVelocity * source.LocalDeltaTime();
    float turned = Mathf::MoveTowardsAngle(angle, ToAngle(way), maxTurn);
    if (source.OverrideMotionModule) source.OverrideMotionModule->AdjustRightVector(turned - angle);
    if (auto* helix = As<HelixProjectile>(&source)) {
        // A helix takes the turn into its own axis, so its velocity goes back unturned.
        helix->AdjustRightVector(turned - angle);
        return velocity;
    }
    if (source.shouldRotate || turnsItsLine) source.transform()->SetEulerAngles({0, 0, turned});
    return Rotate(velocity, turned - angle);
}
