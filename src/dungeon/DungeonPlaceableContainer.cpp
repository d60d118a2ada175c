/*
 * When created, finds the room and cell it stands in, has its table make an object there and
 * registers what the object offers with that room.
 */
#include "dungeon/DungeonPlaceableContainer.h"

#include "core/GameObjectExtensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceable.h"
#include "dungeon/RoomHandler.h"
#include "items/IPlayerInteractable.h"
#include "run/GameManager.h"
#include "world/SurfaceDecorator.h"

CLASS(DungeonPlaceableContainer, Component, placeable);

void DungeonPlaceableContainer::WhenCreated() {
    IntVector2 cell = ToIntVector2(transform()->Position());
    RoomHandler* room = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(cell);
    int variantIndex;
    // The table wants a cell relative to the room: with the room's corner at (40, 20), cell (43,
    // 25) becomes (3, 5).
    GameObject* made =
        placeable->InstantiateObject(room, cell - room->area->basePosition, variantIndex, -1, false, false);
    if (!made) return;
    for (IPlayerInteractable* thing : GetInterfacesInChildren<IPlayerInteractable>(made))
        room->RegisterInteractable(thing);
    if (auto* decorator = made->GetComponent<SurfaceDecorator>()) decorator->Decorate(room);
}
