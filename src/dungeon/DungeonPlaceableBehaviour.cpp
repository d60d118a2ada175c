#include "dungeon/DungeonPlaceableBehaviour.h"

#include "actors/AIActor.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableUtility.h"

CLASS(DungeonPlaceableBehaviour, OrvikBehaviour, placeableWidth, placeableHeight, difficulty, isPassable);

GameObject* DungeonPlaceableBehaviour::InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                                                    DungeonDataDirection direction) {
    return DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        gameObject(), targetRoom, location, false, AIActorAwakenAnimationType::Default, false, false, -1, -1);
}

GameObject* DungeonPlaceableBehaviour::InstantiateObject(RoomHandler* targetRoom, IntVector2 location,
                                                         bool deferConfiguration, int assignedPathIDx,
                                                         int assignedPathStartNode) {
    return DungeonPlaceableUtility::InstantiateDungeonPlaceable(gameObject(), targetRoom, location, deferConfiguration,
                                                                AIActorAwakenAnimationType::Default, false, false,
                                                                assignedPathIDx, assignedPathStartNode);
}

GameObject* DungeonPlaceableBehaviour::InstantiateObjectOnlyActors(RoomHandler* targetRoom, IntVector2 location,
                                                                   bool deferConfiguration) {
    return DungeonPlaceableUtility::InstantiateDungeonPlaceableOnlyActors(gameObject(), targetRoom, location,
                                                                          deferConfiguration);
}

RoomHandler* DungeonPlaceableBehaviour::GetAbsoluteParentRoom() const {
    return GetAbsoluteRoom(transform()->Position());
}

void DungeonPlaceableBehaviour::SetAreaPassable() { NotBuiltYet(); }
