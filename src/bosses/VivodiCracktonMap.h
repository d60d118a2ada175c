#pragma once
#include <map>

#include "engine/Core.h"

class RoomHandler;
class Texture;
class spkBaseSprite;
class spkSprite;
class spkSpriteCollectionData;

// The cracks in the dragon's hide: it chars and breaks, or heals and turns to gold.
class VivodiCracktonMap : public Component {
public:
    std::vector<Ref<Texture>> crackSprites;  // each named like its sprite, with a word for the crack within

    void ConvertToCrackton();
    // Breaks it at once.
    void PreGold();
    void ConvertToGold();

    void WhenStarted() override;

private:
    struct Ambient {
        Color normal, lowQuality;
    };

    std::vector<spkSprite*> BodySprites() const;
    static void SetAmounts(const std::vector<Ref<spkSprite>>& parts, std::optional<float> charred, float cracked);
    void HandleCracktonChanged(spkBaseSprite* sprite);
    Texture* FindCracks(const std::string& spriteName) const;

    Routine ChangeAmbient(Ambient ambient, bool isUnscaled);
    Routine CharAndCrack();
    Routine Heal();

    // Null for sprites without cracks.
    std::map<std::pair<const spkSpriteCollectionData*, int>, Ref<Texture>> m_cracktonMap;
};
