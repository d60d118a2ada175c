#include "render/spkSpriteDefinition.h"

#include "engine/gfx/Material.h"

RECORD(spkSpriteDefinition, name, boundsDataCenter, boundsDataExtents, untrimmedBoundsDataCenter,
       untrimmedBoundsDataExtents, texelSize, position0, position1, position2, position3, uvs, material, flipped,
       complexGeometry, colliderType, collisionLayer, colliderVertices, metadata);

bool spkSpriteDefinition::IsTileSquare() const { return NotBuiltYet(); }
