/*
 * Makes an object something that aiming can be drawn to, and lists it with the room it starts in.
 * Its state and place come from its body's hitbox, or from the object itself if it has no body or
 * ForceUseTransform is set.
 */
#include "input/AutoAimTarget.h"

#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

CLASS(AutoAimTarget, OrvikBehaviour, ForceUseTransform, IgnoreForSuperAutoAim, MinDistForSuperAutoAim);

bool AutoAimTarget::IsValid() const {
    if (IsDestroyed() || !IsEnabled()) return false;
    SpeculativeRigidbody* body = specRigidbody();
    if (!body || ForceUseTransform) return IsActive();
    // With a body in use, the body must be enabled and have a hitbox, since AimCenter takes its
    // centre from there.
    return body->IsEnabled() && body->HitboxPixelCollider();
}

Vector2 AutoAimTarget::AimCenter() const {
    SpeculativeRigidbody* body = specRigidbody();
    if (!body || ForceUseTransform) return transform()->Position();
    return body->GetUnitCenter(ColliderType::HitBox);
}

// The body's velocity counts even when ForceUseTransform is set.
Vector2 AutoAimTarget::Velocity() const { return specRigidbody() ? specRigidbody()->Velocity : Vector2(); }

void AutoAimTarget::WhenStarted() {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon) return;
    const Vector2 center = AimCenter();
    // Rounds down to the cell, so (12.7, 3.2) asks for (12, 3). This is done once; an object that
    // moves on stays with its first room.
    m_parentRoom = dungeon->GetRoomFromPosition({Mathf::FloorToInt(center.x), Mathf::FloorToInt(center.y)});
    if (m_parentRoom) m_parentRoom->RegisterAutoAimTarget(this);
}

void AutoAimTarget::WhenDestroyed() {
    if (m_parentRoom) m_parentRoom->DeregisterAutoAimTarget(this);
    OrvikBehaviour::WhenDestroyed();
}
