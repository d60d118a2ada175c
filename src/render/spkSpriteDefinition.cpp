/*
 * Lists the fields of sprite definitions and their attach points, and decides from the collider
 * vertices whether a tile is solid all over.
 */
#include "render/spkSpriteDefinition.h"

#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "render/TilesetIndexMetadata.h"

RECORD(spkSpriteDefinitionAttachPoint, name, position, angle);
// materialInst is left out of this list; only material and materialId stand for the material here.
RECORD(spkSpriteDefinition, name, boundsDataCenter, boundsDataExtents, untrimmedBoundsDataCenter,
       untrimmedBoundsDataExtents, texelSize, position0, position1, position2, position3, uvs, material, materialId,
       flipped, complexGeometry, physicsEngine, colliderType, collisionLayer, colliderVertices, metadata);

// Two vertices are a box's centre and half size: 0.5 and 0.5 make it reach from 0 to 1. Eight are
// an outline, where each x must be about 0 or 1. Any other count, none included, gives false.
bool spkSpriteDefinition::IsTileSquare() const {
    auto isHalf = [](Vector3 v) { return Mathf::Approximately(v.x, 0.5f) && Mathf::Approximately(v.y, 0.5f); };
    auto isAtSide = [](Vector3 v) { return Mathf::Approximately(v.x, 0) || Mathf::Approximately(v.x, 1); };
    if (colliderVertices.size() == 2) return std::ranges::all_of(colliderVertices, isHalf);
    return colliderVertices.size() == 8 && std::ranges::all_of(colliderVertices, isAtSide);
}
