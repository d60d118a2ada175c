#pragma once
#include "core/IntVector2.h"

class PrototypeDungeonRoom;
struct RobotVekkIdea;

// Makes up rooms while a floor is generated.
struct RobotVekk {
    static Ref<PrototypeDungeonRoom> RuntimeProcessIdea(const RobotVekkIdea& idea, IntVector2 desiredDimensions);
};
