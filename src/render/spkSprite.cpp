#include "render/spkSprite.h"

#include "render/spkSpriteCollectionData.h"

CLASS(spkSprite, spkBaseSprite, ApplyEmissivePropertyBlock, GenerateUV2, LockUV2OnFrameOne, StaticPositions);

void spkSprite::Build() { NotBuiltYet(); }
void spkSprite::UpdateMaterial() { NotBuiltYet(); }
void spkSprite::UpdateColors() { NotBuiltYet(); }
void spkSprite::UpdateVertices() { NotBuiltYet(); }
void spkSprite::UpdateGeometry() { NotBuiltYet(); }
int spkSprite::GetCurrentVertexCount() const { return NotBuiltYet(); }
