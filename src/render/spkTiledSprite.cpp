#include "render/spkTiledSprite.h"

#include "render/spkSpriteCollectionData.h"

CLASS(spkTiledSprite, spkBaseSprite, _dimensions, _anchor, _createBoxCollider);

void spkTiledSprite::SetDimensions(Vector2 dimensions) { NotBuiltYet(); }
void spkTiledSprite::SetAnchor(Anchor anchor) { NotBuiltYet(); }
void spkTiledSprite::Build() { NotBuiltYet(); }
void spkTiledSprite::UpdateMaterial() { NotBuiltYet(); }
void spkTiledSprite::UpdateColors() { NotBuiltYet(); }
void spkTiledSprite::UpdateVertices() { NotBuiltYet(); }
void spkTiledSprite::UpdateGeometry() { NotBuiltYet(); }
int spkTiledSprite::GetCurrentVertexCount() const { return NotBuiltYet(); }
