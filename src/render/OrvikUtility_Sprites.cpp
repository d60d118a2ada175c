/*
 * Supplies the point by which GetClosestToPosition in the header measures each candidate.
 */
#include "render/OrvikUtility_Sprites.h"

#include "core/OrvikBehaviour.h"
#include "render/spkBaseSprite.h"

Vector2 OrvikUtility::CenterOf(const OrvikBehaviour* behaviour) {
    const spkBaseSprite* sprite = behaviour->sprite();
    // Without a sprite the transform's position is used, with its z dropped.
    return sprite ? sprite->WorldCenter() : Vector2(behaviour->transform()->Position());
}
