#include "dungeon/DungeonPlaceableBehaviour.h"

CLASS(DungeonPlaceableBehaviour, OrvikBehaviour, placeableWidth, placeableHeight, difficulty, isPassable);

GameObject* DungeonPlaceableBehaviour::InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                                                    DungeonDataDirection direction) {
    return NotBuiltYet();
}

GameObject* DungeonPlaceableBehaviour::InstantiateObject(RoomHandler* targetRoom, IntVector2 location,
                                                         bool deferConfiguration, int assignedPathIDx,
                                                         int assignedPathStartNode) {
    return NotBuiltYet();
}

GameObject* DungeonPlaceableBehaviour::InstantiateObjectOnlyActors(RoomHandler* targetRoom, IntVector2 location,
                                                                   bool deferConfiguration) {
    return NotBuiltYet();
}

RoomHandler* DungeonPlaceableBehaviour::GetAbsoluteParentRoom() const { return NotBuiltYet(); }

void DungeonPlaceableBehaviour::SetAreaPassable() { NotBuiltYet(); }
