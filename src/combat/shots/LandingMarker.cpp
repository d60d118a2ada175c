/*
 * Spawns the marker, refreshes its sprite's depth and fits its default clip to the given seconds;
 * a marker that has no sprite or animator is still returned.
 */
#include "combat/shots/LandingMarker.h"

#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"

GameObject* ShowLandingMarker(GameObject* original, Vector2 place, float seconds) {
    GameObject* marker = original ? SpawnManager::SpawnVFX(original, place) : nullptr;
    if (!marker) return nullptr;
    if (auto* sprite = marker->GetComponentInChildren<spkBaseSprite>()) sprite->UpdateZDepth();
    if (auto* animator = marker->GetComponentInChildren<spkSpriteAnimator>())
        animator->PlayAndForceTime(animator->DefaultClip(), seconds);
    return marker;
}
