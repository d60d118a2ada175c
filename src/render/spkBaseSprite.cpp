#include "render/spkBaseSprite.h"

#include "engine/gfx/Material.h"
#include "render/spkSpriteCollectionData.h"

CLASS(spkBaseSprite, PersistentVFXBehaviour, collection, _spriteId, _color, _scale, automaticallyManagesDepth,
      ignoresTiltworldDepth, depthUsesTrimmedBounds, HeightOffGround, AdditionalFlatForwardPercentage,
      AdditionalPerpForwardPercentage, CachedPerpState, renderLayer, allowDefaultLayer, OverrideMaterialMode,
      attachParent, independentOrientation);

spkSpriteCollectionData* spkBaseSprite::Collection() const { return NotBuiltYet(); }
int spkBaseSprite::spriteId() const { return NotBuiltYet(); }
void spkBaseSprite::SetSpriteId(int spriteId) { NotBuiltYet(); }
void spkBaseSprite::SetSprite(spkSpriteCollectionData* newCollection, int newSpriteId) { NotBuiltYet(); }
bool spkBaseSprite::SetSprite(const std::string& spriteName) { return NotBuiltYet(); }
bool spkBaseSprite::SetSprite(spkSpriteCollectionData* newCollection, const std::string& spriteName) {
    return NotBuiltYet();
}
int spkBaseSprite::GetSpriteIdByName(const std::string& name) const { return NotBuiltYet(); }
const spkSpriteDefinition* spkBaseSprite::GetCurrentSpriteDef() const { return NotBuiltYet(); }
const spkSpriteDefinition* spkBaseSprite::GetTrueCurrentSpriteDef() const { return NotBuiltYet(); }
void spkBaseSprite::SetColor(Color color) { NotBuiltYet(); }
void spkBaseSprite::SetScale(Vector3 scale) { NotBuiltYet(); }
void spkBaseSprite::SetFlipX(bool flipX) { NotBuiltYet(); }
void spkBaseSprite::SetFlipY(bool flipY) { NotBuiltYet(); }
int spkBaseSprite::SortingOrder() const { return NotBuiltYet(); }
void spkBaseSprite::SetSortingOrder(int sortingOrder) { NotBuiltYet(); }
void spkBaseSprite::SetUsesOverrideMaterial(bool usesOverrideMaterial) { NotBuiltYet(); }
bool spkBaseSprite::IsPerpendicular() const { return NotBuiltYet(); }
void spkBaseSprite::SetIsPerpendicular(bool isPerpendicular) { NotBuiltYet(); }
bool spkBaseSprite::ShouldDoTilt() const { return NotBuiltYet(); }
void spkBaseSprite::SetShouldDoTilt(bool shouldDoTilt) { NotBuiltYet(); }
Bounds spkBaseSprite::GetBounds() const { return NotBuiltYet(); }
Bounds spkBaseSprite::GetUntrimmedBounds() const { return NotBuiltYet(); }
Vector2 spkBaseSprite::GetRelativePositionFromAnchor(Anchor anchor) const { return NotBuiltYet(); }
IntVector2 spkBaseSprite::GetAnchorPixelOffset() const { return NotBuiltYet(); }
void spkBaseSprite::PlaceAtPositionByAnchor(Vector3 position, Anchor anchor) { NotBuiltYet(); }
void spkBaseSprite::PlaceAtLocalPositionByAnchor(Vector3 position, Anchor anchor) { NotBuiltYet(); }
void spkBaseSprite::UpdateZDepth() { NotBuiltYet(); }
void spkBaseSprite::AttachRenderer(spkBaseSprite* attachment) { NotBuiltYet(); }
void spkBaseSprite::DetachRenderer(spkBaseSprite* attachment) { NotBuiltYet(); }
GameObject* spkBaseSprite::PlayEffectOnSprite(GameObject* effect, Vector3 offset, bool attached) {
    return NotBuiltYet();
}
void spkBaseSprite::ForceRotationRebuild() { NotBuiltYet(); }
void spkBaseSprite::ForceUpdateMaterial() { NotBuiltYet(); }
void spkBaseSprite::ForceBuild() { NotBuiltYet(); }
bool spkBaseSprite::UsesSpriteCollection(spkSpriteCollectionData* spriteCollection) const { return NotBuiltYet(); }
spkBaseSprite* spkBaseSprite::AddComponent(const ClassInfo& type, GameObject* gameObject,
                                           spkSpriteCollectionData* collection, int spriteId) {
    return NotBuiltYet();
}
spkBaseSprite* spkBaseSprite::AddComponent(const ClassInfo& type, GameObject* gameObject,
                                           spkSpriteCollectionData* collection, const std::string& spriteName) {
    return NotBuiltYet();
}
Vector2 spkBaseSprite::WorldPositionOf(Anchor anchor) const { return NotBuiltYet(); }
