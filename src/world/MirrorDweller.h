#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// Somebody's reflection: seen only where the glass of a mirror is.
class MirrorDweller : public OrvikBehaviour {
public:
    Ref<spkBaseSprite> TargetSprite;  // goes before the player
    Ref<PlayerController> TargetPlayer;
    Ref<spkBaseSprite> MirrorSprite;  // the glass
    bool UsesOverrideTintColor = false;
    Color OverrideTintColor;

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    void Reflect(const spkBaseSprite& target, int spriteId, Vector2 place);
};
