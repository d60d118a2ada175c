#include "app/UIAtlasComponent.h"

#include "engine/content/TextAsset.h"
#include "engine/gfx/Sprite.h"

CLASS(UIAtlasComponent, ComponentBase, spriteConfigTextAsset, allSprites);

std::string UIAtlasComponent::GetSpriteNameById(int configId) const { return NotBuiltYet(); }
Sprite* UIAtlasComponent::GetSpriteByName(const std::string& spriteName, const std::string& atlasName) const {
    return NotBuiltYet();
}
Sprite* UIAtlasComponent::GetSpriteByConfigId(int configId, const std::string& atlasName) const {
    return NotBuiltYet();
}
