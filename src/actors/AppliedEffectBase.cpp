/*
 * Spawns an effect at its object's position and ties its sprite to the object's own.
 */
#include "actors/AppliedEffectBase.h"

#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(AppliedEffectBase, Component);

// Never pooled, because it may end as debris.
GameObject* AppliedEffectBase::SpawnVFXOnTarget(GameObject* vfx) const {
    GameObject* shown = vfx ? SpawnManager::SpawnVFX(vfx, transform()->Position(), {}, true) : nullptr;
    auto* sprite = shown ? shown->GetComponent<spkBaseSprite>() : nullptr;
    auto* targetSprite = GetComponent<spkBaseSprite>();
    // Without a sprite on both sides the effect still stays and is returned, only unattached.
    if (!sprite || !targetSprite) return shown;
    targetSprite->AttachRenderer(sprite);
    sprite->HeightOffGround = 0.1f;
    sprite->SetIsPerpendicular(true);
    sprite->SetUsesOverrideMaterial(true);
    return shown;
}
