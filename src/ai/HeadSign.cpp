/*
 * Puts an effect above a creature's sprite, moves it along and takes it away again.
 */
#include "ai/HeadSign.h"

#include "actors/AIActor.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"

spkSpriteAnimator* HeadSign::Show(AIActor* actor, std::string_view effectName) {
    // Effects are placed from the creature's centre, so this is the height from there to the
    // sprite's top.
    Vector3 offset(0, actor->sprite()->WorldTopCenter().y - actor->CenterPosition().y);
    GameObject* effect = actor->PlayEffectOnActor(ResourceCache::Acquire(effectName), offset, true, true);
    return effect ? effect->GetComponent<spkSpriteAnimator>() : nullptr;
}

void HeadSign::Follow(const AIActor* actor, const spkSpriteAnimator* sign) {
    Vector2 top = actor->sprite()->WorldTopCenter();
    // Keeps the sign's own z, and so its depth.
    sign->transform()->SetPosition({top.x, top.y, sign->transform()->Position().z});
}

void HeadSign::Remove(Ref<spkSpriteAnimator>& sign) {
    if (sign) SpawnManager::Despawn(sign->gameObject());
    // Clears the caller's reference, so a second Remove does nothing.
    sign = nullptr;
}
