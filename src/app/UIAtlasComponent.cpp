/*
 * Finds icons by name or by number. A number first becomes a name through the records of the
 * configuration text, and the name a sprite through the table that is filled at the start. Where
 * this fails for the atlas "Icon", the picture is cut from the current look of the pickup with
 * that number and kept for the next time.
 */
#include "app/UIAtlasComponent.h"

#include "engine/content/TextAsset.h"
#include "engine/core/JsonRecords.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Sprite.h"
#include "items/PickupObject.h"
#include "render/spkSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/PickupObjectDatabase.h"

RECORD(UISpriteInfo, configId, spriteName);
CLASS(UIAtlasComponent, ComponentBase, spriteConfigTextAsset, allSprites);

void UIAtlasComponent::WhenStarted() {
    if (spriteConfigTextAsset) ReadJson(spriteConfigTextAsset->Text(), m_SpriteInfos);
    // Of two sprites with the same name, the later one counts.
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

Sprite* UIAtlasComponent::GetSpriteByConfigId(int configId, const std::string& atlasName) {
    Sprite* sprite = GetSpriteByName(GetSpriteNameById(configId), atlasName);
    // Only "Icon" falls back to the pickup's look; with other atlases the result is null.
    return sprite || atlasName != "Icon" ? sprite : GetSpriteOfPickup(configId);
}

Ref<Sprite> UIAtlasComponent::MakeSprite(const spkSpriteDefinition* look) {
    if (!look || !look->material || !look->material->MainTexture()) return nullptr;
    auto sprite = New<Sprite>(look->material->MainTexture());
    const Vector2 size(sprite->texture->Width(), sprite->texture->Height());
    // Corners 0 and 3 are opposite ones, as fractions of the texture. On one of 256 by 128, (0.25,
    // 0.5) and (0.5, 0.75) become (64, 64) and (128, 96), a rect 64 wide and 32 high.
    const Vector2 lower = look->uvs[0] * size, upper = look->uvs[3] * size;
    sprite->rect = {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
    return sprite;
}

Sprite* UIAtlasComponent::GetSpriteOfPickup(int pickupId) {
    if (const Ref<Sprite>* known = m_pickupSprites.Find(pickupId)) return *known;
    const PickupObject* pickup = PickupObjectDatabase::GetById(pickupId);
    const Ref<Sprite> sprite =
        MakeSprite(pickup && pickup->sprite() ? pickup->sprite()->GetCurrentSpriteDef() : nullptr);
    // The table keeps the sprite alive for the plain pointer that is returned. Failures aren't
    // kept, so the next call tries again.
    if (sprite) m_pickupSprites[pickupId] = sprite;
    return sprite;
}
