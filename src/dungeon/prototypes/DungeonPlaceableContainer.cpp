/*
 * When created, it finds the room under its own position, has the placeable instantiate an object
 * at that spot and then ties the object to the room. Its interactables are registered first, then
 * its surfaces are decorated.
 */
#include "core/GameObjectExtensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/IPlayerInteractable.h"
#include "run/GameManager.h"
#include "world/breakables/SurfaceDecorator.h"

class DungeonPlaceable;

// Has one object of the table placed where it stands.
class DungeonPlaceableContainer : public Component {
public:
    Ref<DungeonPlaceable> placeable;

    void WhenCreated() override;
};

CLASS(DungeonPlaceableContainer, Component, placeable);

void DungeonPlaceableContainer::WhenCreated() {
    IntVector2 cell = ToIntVector2(transform()->Position());
    RoomHandler* room = GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(cell);
    int variantIndex;
    // The placeable gets the cell relative to the room: at cell (12, 7), in a room whose area
    // starts at (10, 5), that is (2, 2).
    GameObject* made =
        placeable->InstantiateObject(room, cell - room->area->basePosition, variantIndex, -1, false, false);
    if (!made) return;
    for (IPlayerInteractable* thing : GetInterfacesInChildren<IPlayerInteractable>(made))
        room->RegisterInteractable(thing);
    if (auto* decorator = made->GetComponent<SurfaceDecorator>()) decorator->Decorate(room);
}
