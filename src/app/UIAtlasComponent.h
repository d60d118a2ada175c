#pragma once
#include "app/ComponentBase.h"

class Sprite;
class TextAsset;

// The icons of the online layer, by name or by the number that its tables have for them.
class UIAtlasComponent : public ComponentBase {
public:
    Ref<TextAsset> spriteConfigTextAsset;
    std::vector<Ref<Sprite>> allSprites;

    // Empty when there is none.
    std::string GetSpriteNameById(int configId) const;
    // Null when there is none. The atlas is "Icon".
    Sprite* GetSpriteByName(const std::string& spriteName, const std::string& atlasName) const;
    Sprite* GetSpriteByConfigId(int configId, const std::string& atlasName) const;
};
