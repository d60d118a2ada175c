/*
 * Holds the one static call that takes an idea and desired dimensions and returns a room as a Ref.
 */
#include "dungeon/RobotVekk.h"

Ref<PrototypeDungeonRoom> RobotVekk::RuntimeProcessIdea(const RobotVekkIdea& idea, IntVector2 desiredDimensions) {
    return NotBuiltYet();
}
