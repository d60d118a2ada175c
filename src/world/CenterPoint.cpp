/*
 * Finds a thing's middle by trying its body, then its sprite, then its transform, so a thing with
 * neither of the first two still has an answer.
 */
#include "world/CenterPoint.h"

#include "core/OrvikBehaviour.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

Vector2 CenterPointOf(const OrvikBehaviour& thing) {
    if (thing.specRigidbody()) return thing.specRigidbody()->GetUnitCenter(ColliderType::HitBox);
    return thing.sprite() ? thing.sprite()->WorldCenter() : Vector2(thing.transform()->Position());
}
