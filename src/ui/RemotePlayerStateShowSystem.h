#pragma once
#include "engine/Core.h"

class PlayerStateNbe;
class Sprite;
class SpriteRenderer;

// Shows over the other peer's player what he does instead of playing.
class RemotePlayerStateShowSystem : public Component {
public:
    Ref<GameObject> stateObj;
    Ref<SpriteRenderer> stateSprite;
    std::vector<Ref<Sprite>> allPlayStateSprite;  // one for each state

    void EachFrameLate() override { CheckPlayerState(); }
    void CheckPlayerState();

private:
    static PlayerStateNbe* FindPartner();
};
