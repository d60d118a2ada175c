#pragma once
#include "engine/Core.h"

class Texture;
class qvTextureSprite;

// Shows textures one after another.
class OrvikQVTextureAnimator : public Component {
public:
    std::vector<Ref<Texture>> textures;
    float fps = 1;
    bool IsOneShot = false;
    float OneShotDelayTime = 0;    // hidden for so long
    bool randomLoop = false;       // in no order
    bool timeless = false;         // goes on while the game's time stands still
    int arbitraryLoopTarget = -1;  // where it begins again

    void WhenStarted() override;
    void WhenEnabled() override;
    void EachFrame() override;

private:
    void Advance();
    void ShowFrame();

    Ref<qvTextureSprite> m_sprite;
    float m_elapsed = 0;
    int m_currentFrame = 0;
};
