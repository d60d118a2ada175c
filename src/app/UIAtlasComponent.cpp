#include "app/UIAtlasComponent.h"

#include "engine/content/JsonRecords.h"
#include "engine/content/TextAsset.h"
#include "engine/gfx/Sprite.h"

RECORD(UISpriteInfo, configId, spriteName);
CLASS(UIAtlasComponent, ComponentBase, spriteConfigTextAsset, allSprites);

void UIAtlasComponent::WhenStarted() {
    if (spriteConfigTextAsset) ReadJson(spriteConfigTextAsset->Text(), m_SpriteInfos);
    for (const Ref<Sprite>& sprite : allSprites) spriteCache[sprite->Name()] = sprite;
}

std::string UIAtlasComponent::GetSpriteNameById(int configId) const {
    auto found = std::ranges::find(m_SpriteInfos, configId, &UISpriteInfo::configId);
    return found == m_SpriteInfos.end() ? "" : found->spriteName;
}

Sprite* UIAtlasComponent::GetSpriteByName(const std::string& spriteName, const std::string& atlasName) const {
    const Ref<Sprite>* sprite = atlasName == "Icon" ? spriteCache.Find(spriteName) : nullptr;
    return sprite ? sprite->Get() : nullptr;
}

Sprite* UIAtlasComponent::GetSpriteByConfigId(int configId, const std::string& atlasName) const {
    return GetSpriteByName(GetSpriteNameById(configId), atlasName);
}
