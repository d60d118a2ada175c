#pragma once
#include "engine/Core.h"

class Texture;
class spkSpriteAnimation;

// Makes a player look like another character after each animation.
class CharacterAnimationRandomizer : public Component {
public:
    std::vector<Ref<spkSpriteAnimation>> AnimationLibraries;
    std::vector<Color> PrimaryColors;  // one for each library
    Ref<Texture> CosmicTex;

    void AddOverrideAnimLibrary(spkSpriteAnimation* library);
    void RemoveOverrideAnimLibrary(spkSpriteAnimation* library);
};
