#pragma once
#include "engine/Core.h"

class Material;
class PlayerController;
class Texture;
class spkSpriteAnimation;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// Makes a player look like another character after each animation.
class CharacterAnimationRandomizer : public Component {
public:
    std::vector<Ref<spkSpriteAnimation>> AnimationLibraries;
    std::vector<Color> PrimaryColors;  // one for each library
    Ref<Texture> CosmicTex;

    void AddOverrideAnimLibrary(spkSpriteAnimation* library);
    void RemoveOverrideAnimLibrary(spkSpriteAnimation* library);

    void WhenStarted() override;

private:
    void HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    Ref<PlayerController> m_player;
    Ref<Material> m_material;
};
