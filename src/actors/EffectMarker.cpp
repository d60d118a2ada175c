/*
 * Places the picture of a status effect on its carrier. Create makes it a child of the carrier and
 * picks a first position from the sprite, or from the hitbox for a boss; Follow, called afterwards
 * as the carrier moves, sets it by the hitbox.
 */
#include "actors/EffectMarker.h"

#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "engine/gfx/Renderer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

// The effect must have an OverheadVFX. The result is null for a carrier without a sprite, so
// callers have to check it.
spkBaseSprite* EffectMarker::Create(const OrvikBehaviour& carrier, const GameActorEffect& effect, bool isVisible) {
    spkBaseSprite* sprite = carrier.sprite();
    if (!sprite) return nullptr;
    spkBaseSprite* marker =
        GameObject::Instantiate(effect.OverheadVFX, Vector3(), {}, carrier.transform())->GetComponent<spkBaseSprite>();
    if (carrier.healthHaver() && carrier.healthHaver()->IsBoss()) {
        marker->transform()->SetPosition(carrier.specRigidbody()->HitboxPixelCollider()->UnitTopCenter());
    } else {
        Bounds bounds = sprite->GetBounds();
        // The edge is added to the carrier's height, so the bounds are taken relative to him: at
        // height 10 with a quantized edge of 1.5 the marker stands at 11.5.
        Vector2 edge = OrvikUtility::QuantizeVector(Vector2(effect.PlaysVFXOnActor ? bounds.Min() : bounds.Max()));
        marker->transform()->SetPosition({sprite->WorldCenter().x, carrier.transform()->Position().y + edge.y});
    }
    marker->HeightOffGround = 0.5f;
    sprite->AttachRenderer(marker);
    // In a room that is switched off it has none yet.
    if (Renderer* picture = marker->GetComponent<Renderer>()) picture->SetEnabled(isVisible);
    return marker;
}

void EffectMarker::Follow(spkBaseSprite* marker, const OrvikBehaviour& carrier, const GameActorEffect& effect) {
    // Stays the position for a carrier without a body or hitbox.
    Vector2 position = carrier.transform()->Position();
    if (const PixelCollider* hitbox =
            carrier.specRigidbody() ? carrier.specRigidbody()->HitboxPixelCollider() : nullptr)
        position =
            OrvikUtility::QuantizeVector(effect.PlaysVFXOnActor ? hitbox->UnitBottomCenter() : hitbox->UnitTopCenter());
    marker->transform()->SetPosition(position);
}
