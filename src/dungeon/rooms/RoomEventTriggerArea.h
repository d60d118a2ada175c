#pragma once
#include "core/IntVector2.h"
#include "engine/core/Dictionary.h"

class PrototypeEventTriggerArea;
struct IEventTriggerable;

// Cells of a room that set objects off while a player stands on one of them.
class RoomEventTriggerArea : public Object {
public:
    RoomEventTriggerArea() = default;
    RoomEventTriggerArea(const PrototypeEventTriggerArea* prototype, IntVector2 basePosition);

    HashSet<IntVector2> triggerCells;
    IntVector2 initialPosition;  // the first of them
    std::vector<InterfaceRef<IEventTriggerable>> events;
    Ref<GameObject> tempDataObject;  // which the objects of the area share

    void AddGameObject(GameObject* g);
    void Trigger(int eventIndex);
};
