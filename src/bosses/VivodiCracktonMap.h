#pragma once
#include "engine/Core.h"

class Texture;

// The cracks in the dragon's hide, which glow, char and turn to gold.
class VivodiCracktonMap : public Component {
public:
    std::vector<Ref<Texture>> crackSprites;  // each named like its sprite, with a word for the crack within

    void ConvertToCrackton();
    void PreGold();
    void ConvertToGold();

    void WhenStarted() override;
};
