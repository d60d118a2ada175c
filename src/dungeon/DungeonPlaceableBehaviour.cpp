/*
 * Hands its own game object to DungeonPlaceableUtility to be placed in a room, finds the room it
 * stands in, and frees the cells under it. The three instantiate methods differ only in which
 * options they pass on and which they fix. Freeing the cells relies on m_placedPosition, while the
 * room lookup goes by the transform, so the two must agree for the right room to be flagged.
 */
#include "dungeon/DungeonPlaceableBehaviour.h"

#include "actors/AIActor.h"
#include "ai/Pathfinder.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "run/GameManager.h"

CLASS(DungeonPlaceableBehaviour, OrvikBehaviour, placeableWidth, placeableHeight, difficulty, isPassable);
DungeonPlaceableBehaviour* OrvikBehaviour::dungeonPlaceable() const { return Sibling(&OrvikCache::dungeonPlaceable); }

// The direction is not used: the result is the same for all of them. Deferral is fixed to false
// and both path values to -1.
GameObject* DungeonPlaceableBehaviour::InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                                                    DungeonDataDirection direction) {
    return DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        gameObject(), targetRoom, location, false, AIActorAwakenAnimationType::Default, false, false, -1, -1);
}

// Passes on the caller's deferral and path values, and fixes the other options as the directional
// version does.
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

// Null without a dungeon or its data. Since the lookup falls back to the nearest room, a position
// in no room's own cells can still give one.
RoomHandler* DungeonPlaceableBehaviour::GetAbsoluteParentRoom() const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (!dungeon || !dungeon->data) return nullptr;
    // Rounded because a position may sit a hair below its cell: 11.98 becomes 12, where flooring
    // would give the neighbouring cell 11.
    return dungeon->data->GetAbsoluteRoomFromPosition(ToIntVector2(transform()->Position(), VectorConversions::Round));
}

// Needs a dungeon with data, which is not checked here as it is in GetAbsoluteParentRoom. The
// field isPassable stays as it was.
void DungeonPlaceableBehaviour::SetAreaPassable() {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    // The footprint grows right and up from the placed position: 2 by 3 at (10, 5) frees x 10 to
    // 11 and y 5 to 7. Cells outside the grid are skipped.
    for (int x = 0; x < placeableWidth; ++x)
        for (int y = 0; y < placeableHeight; ++y)
            if (CellData* cell = data->GetCellSafe(m_placedPosition + IntVector2(x, y))) cell->isOccupied = false;
    // Comes after the loop, so the cells are already free when the room is flagged. The check
    // allows for scenes without a pathfinder.
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->FlagRoomAsDirty(GetAbsoluteParentRoom());
}
