/*
 * Spawns an explosion at a place and ties its sprite to the boss's, so that the two are sorted
 * together. Without an effect, or without a sprite on it, nothing is attached.
 */
#include "bosses/BossExplosions.h"

#include "core/OrvikBehaviour.h"
#include "core/Vector2Extensions.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

void ExplodeOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place) {
    GameObject* explosion = vfx ? SpawnManager::SpawnVFX(vfx, Vector2Extensions::ToVector3ZUp(place)) : nullptr;
    auto* picture = explosion ? explosion->GetComponent<spkBaseSprite>() : nullptr;
    if (!picture) return;
    picture->HeightOffGround = 0.8f;
    boss.sprite()->AttachRenderer(picture);
    // Comes last, so that the new depth takes in the height and the attachment set just before.
    boss.sprite()->UpdateZDepth();
}
