#pragma once
#include "core/ComponentBase.h"
#include "engine/core/Dictionary.h"

class Sprite;
struct spkSpriteDefinition;
class TextAsset;

// An entry of the text that gives icons their numbers: [{"configId": 7, "spriteName": "Sword"}].
struct UISpriteInfo {
    int configId = 0;
    std::string spriteName;
};

// The icons of the online layer, by name or by the number that its tables have for them.
class UIAtlasComponent : public ComponentBase {
public:
    Ref<TextAsset> spriteConfigTextAsset;
    std::vector<Ref<Sprite>> allSprites;

    // Empty when there is none.
    std::string GetSpriteNameById(int configId) const;
    // Null when there is none. The atlas is "Icon"; guns and items that have none there are shown as they look in the
    // game.
    Sprite* GetSpriteByName(const std::string& spriteName, const std::string& atlasName) const;
    Sprite* GetSpriteByConfigId(int configId, const std::string& atlasName);

    // A picture of the game for a canvas; null without one.
    static Ref<Sprite> MakeSprite(const spkSpriteDefinition* look);

    void WhenStarted() override;

private:
    Sprite* GetSpriteOfPickup(int pickupId);

    std::vector<UISpriteInfo> m_SpriteInfos;
    Dictionary<std::string, Ref<Sprite>> spriteCache;
    Dictionary<int, Ref<Sprite>> m_pickupSprites;
};
