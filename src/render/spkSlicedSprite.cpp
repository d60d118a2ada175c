#include "render/spkSlicedSprite.h"

#include "render/spkSpriteCollectionData.h"

CLASS(spkSlicedSprite, spkBaseSprite, _dimensions, _anchor, _anchorOffset, _borderOnly, _tileStretchedSprites,
      _createBoxCollider, borderTop, borderBottom, borderLeft, borderRight, borderCornerBottom);

void spkSlicedSprite::SetDimensions(Vector2 dimensions) { NotBuiltYet(); }
void spkSlicedSprite::SetAnchor(Anchor anchor) { NotBuiltYet(); }
void spkSlicedSprite::SetAnchorOffset(Vector2 anchorOffset) { NotBuiltYet(); }
void spkSlicedSprite::SetBorderOnly(bool borderOnly) { NotBuiltYet(); }
void spkSlicedSprite::SetTileStretchedSprites(bool tileStretchedSprites) { NotBuiltYet(); }
void spkSlicedSprite::SetBorder(float left, float bottom, float right, float top) { NotBuiltYet(); }
void spkSlicedSprite::Build() { NotBuiltYet(); }
void spkSlicedSprite::UpdateMaterial() { NotBuiltYet(); }
void spkSlicedSprite::UpdateColors() { NotBuiltYet(); }
void spkSlicedSprite::UpdateVertices() { NotBuiltYet(); }
void spkSlicedSprite::UpdateGeometry() { NotBuiltYet(); }
int spkSlicedSprite::GetCurrentVertexCount() const { return NotBuiltYet(); }
