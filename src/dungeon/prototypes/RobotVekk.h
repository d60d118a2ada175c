#pragma once
#include "core/IntVector2.h"

class Dungeon;
class PrototypeDungeonRoom;
struct RobotVekkIdea;

// Makes up rooms while a floor is generated, for the rectangles that the layout leaves without an authored one. What it
// makes follows from the idea, the size, the floor's tileset and the states of Random and of the run's stream.
namespace RobotVekk {
Ref<PrototypeDungeonRoom> RuntimeProcessIdea(const RobotVekkIdea& idea, IntVector2 desiredDimensions);
// The floor's own or the one that all share.
const RobotVekkIdea& IdeaOf(const Dungeon& floor);
}  // namespace RobotVekk
