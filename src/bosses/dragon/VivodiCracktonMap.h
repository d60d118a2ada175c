#pragma once
#include <map>

#include "engine/Core.h"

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
    void PreGold() { SetAmounts(1, 1); }
    void ConvertToGold();

    void WhenStarted() override;

private:
    struct Ambient {
        Color normal, lowQuality;
    };

    std::vector<spkSprite*> BodySprites() const;
    void SetAmounts(float charred, float cracked);
    void ShowAmounts(const spkBaseSprite& part) const;
    void HandleCracktonChanged(spkBaseSprite* sprite);
    Texture* FindCracks(const std::string& spriteName) const;

    Routine ChangeAmbient(Ambient ambient, bool isUnscaled);
    Routine CharAndCrack();
    Routine Heal();

    float m_charAmount = 0, m_crackAmount = 0;  // from 0 to 1

    // Null for sprites without cracks.
    std::map<std::pair<const spkSpriteCollectionData*, int>, Ref<Texture>> m_cracktonMap;
};
