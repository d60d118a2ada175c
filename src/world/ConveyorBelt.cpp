/*
 * Lists the belt's size, velocity, direction and animation fields with its base,
 * DungeonPlaceableBehaviour.
 */
#include "world/ConveyorBelt.h"

CLASS(ConveyorBelt, DungeonPlaceableBehaviour, ConveyorWidth, ConveyorHeight, VelocityX, VelocityY, IsHorizontal,
      ShadowObjects, ModuleAnimators, NegativeVelocityAnims, PositiveVelocityAnims);

void ConveyorBelt::PostFieldConfiguration(RoomHandler* room) { NotBuiltYet(); }
