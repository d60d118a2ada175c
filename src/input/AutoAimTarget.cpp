#include "input/AutoAimTarget.h"

#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(AutoAimTarget, OrvikBehaviour, ForceUseTransform, IgnoreForSuperAutoAim, MinDistForSuperAutoAim);

bool AutoAimTarget::IsValid() const {
    if (IsDestroyed()) return false;
    SpeculativeRigidbody* body = specRigidbody();
    if (!body || ForceUseTransform) return IsActive();
    return body->IsEnabled() && body->HitboxPixelCollider();
}

Vector2 AutoAimTarget::AimCenter() const {
    SpeculativeRigidbody* body = specRigidbody();
    if (!body || ForceUseTransform) return transform()->Position();
    return body->GetUnitCenter(ColliderType::HitBox);
}

Vector2 AutoAimTarget::Velocity() const { return specRigidbody() ? specRigidbody()->Velocity : Vector2(); }

void AutoAimTarget::WhenStarted() { NotBuiltYet(); }
void AutoAimTarget::WhenDestroyed() { NotBuiltYet(); }
