#include "render/spkClippedSprite.h"

#include "render/spkSpriteCollectionData.h"

CLASS(spkClippedSprite, spkBaseSprite, _clipBottomLeft, _clipTopRight, _createBoxCollider);

void spkClippedSprite::SetClipBottomLeft(Vector2 clipBottomLeft) { NotBuiltYet(); }
void spkClippedSprite::SetClipTopRight(Vector2 clipTopRight) { NotBuiltYet(); }
void spkClippedSprite::Build() { NotBuiltYet(); }
void spkClippedSprite::UpdateMaterial() { NotBuiltYet(); }
void spkClippedSprite::UpdateColors() { NotBuiltYet(); }
void spkClippedSprite::UpdateVertices() { NotBuiltYet(); }
void spkClippedSprite::UpdateGeometry() { NotBuiltYet(); }
int spkClippedSprite::GetCurrentVertexCount() const { return NotBuiltYet(); }
