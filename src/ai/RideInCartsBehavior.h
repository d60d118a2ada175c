#pragma once
#include "ai/MovementBehaviorBase.h"

// Gets into the mine carts of the room.
class RideInCartsBehavior : public MovementBehaviorBase {
public:
    void Upkeep() override;
    BehaviorResult Update() override;
};
