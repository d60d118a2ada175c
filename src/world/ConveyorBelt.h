#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

// Carries what stands on it.
class ConveyorBelt : public DungeonPlaceableBehaviour {
public:
    float ConveyorWidth = 4;  // cells
    float ConveyorHeight = 3;
    float VelocityX = 0;
    float VelocityY = 0;
    bool IsHorizontal = false;
    std::vector<Ref<spkBaseSprite>> ShadowObjects;  // its frame
    std::vector<Ref<spkSpriteAnimator>> ModuleAnimators;
    std::vector<std::string> NegativeVelocityAnims;
    std::vector<std::string> PositiveVelocityAnims;

    // After the room has set the fields.
    void PostFieldConfiguration(RoomHandler* room);
};
