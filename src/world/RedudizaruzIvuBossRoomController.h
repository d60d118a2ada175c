#pragma once
#include "engine/Core.h"

class spkSpriteAnimator;

// Where the rat fights first, above its machine.
class RedudizaruzIvuBossRoomController : public Component {
public:
    Ref<spkSpriteAnimator> grateAnimator;

    void OpenGrate();
    void EnablePitfalls(bool value);
    void PitfallIntoRazerUvevOdaRoomForNet();
};
