/*
 * Turns a prototype's trigger cells into floor cells and passes triggers on to the objects linked
 * to them. The constructor fixes the cells and initialPosition, which AddGameObject needs
 * afterwards to reserve space for hanging objects; Trigger then calls the objects in the order in
 * which they were added.
 */
#include "dungeon/rooms/RoomEventTriggerArea.h"

#include "core/GameObjectExtensions.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedObjects.h"
#include "dungeon/prototypes/PrototypeEventTriggerArea.h"
#include "run/GameManager.h"
#include "world/breakables/HangingObjectController.h"

CLASS(RoomEventTriggerArea, Object);

void RoomEventTriggerArea::Trigger(int eventIndex) {
    // Going by index stays valid even if a triggered object adds another to the list.
    for (size_t i = 0; i < events.size(); ++i)
        if (IEventTriggerable* event = events[i]) event->Trigger(eventIndex);
}

RoomEventTriggerArea::RoomEventTriggerArea(const PrototypeEventTriggerArea* prototype, IntVector2 basePosition) {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    for (Vector2 authored : prototype->triggerCells) {
        IntVector2 position = ToIntVector2(authored, VectorConversions::Round) + basePosition;
        if (CellData* cell = data[position]) cell->cellVisualData.containsObjectSpaceStamp = true;
        // Must come before the Add, while the set is still empty for the first cell.
        if (triggerCells.IsEmpty()) initialPosition = position;
        triggerCells.Add(position);
    }
}

void RoomEventTriggerArea::AddGameObject(GameObject* g) {
    auto* event = GameObjectExtensions::GetInterfaceInChildren<IEventTriggerable>(g);
    if (!event) return;
    events.push_back(event);
    if (!dynamic_cast<HangingObjectController*>(event)) return;
    // What holds the object takes up two cells of the wall and the floor before it.
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    // From an initialPosition of (5, 8) this marks x 5 to 6 and y 8 to 10.
    for (int x = 0; x < 2; ++x)
        for (int y = 0; y < 3; ++y)
            if (CellData* cell = data[initialPosition + IntVector2(x, y)])
                cell->cellVisualData.containsWallSpaceStamp = cell->cellVisualData.containsObjectSpaceStamp = true;
}
