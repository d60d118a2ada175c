#pragma once
#include "engine/Core.h"

class SpeculativeRigidbody;
class spkBaseSprite;
class spkSpriteAnimator;

// One leaf of a door.
struct DungeonDoorControllerDoorModule {
    Ref<spkSpriteAnimator> animator;
    float openDepth = 0;
    float closedDepth = 0;
    bool openPerpendicular = true;  // the open leaf stands upright
    bool horizontalFlips = true;    // it is mirrored when the door opens to the other side
    std::string openAnimationName;
    std::string closeAnimationName;
    std::vector<Ref<spkSpriteAnimator>> AOAnimatorsToDisable;  // shadows that go while it is open

    Ref<spkBaseSprite> sprite;
    Ref<SpeculativeRigidbody> rigidbody;
    bool isLerping = false;
};
