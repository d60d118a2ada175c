#pragma once
#include "engine/Core.h"

class Sprite;
class SpriteRenderer;

// Shows over the other peer's player what he does instead of playing.
class RemotePlayerStateShowSystem : public Component {
public:
    Ref<GameObject> stateObj;
    Ref<SpriteRenderer> stateSprite;
    std::vector<Ref<Sprite>> allPlayStateSprite;  // one for each state

    void CheckPlayerState();
};
