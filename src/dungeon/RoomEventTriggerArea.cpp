/*
 * Passes a trigger on to the events of an area, in the order of the list and with the same index
 * for each.
 */
#include "dungeon/RoomEventTriggerArea.h"

#include "dungeon/IEventTriggerable.h"
#include "dungeon/PrototypeEventTriggerArea.h"

CLASS(RoomEventTriggerArea, Object);

// Empty entries are skipped. The size is read anew on each pass, so an event that is appended
// while another one is triggered gets its turn in the same call.
void RoomEventTriggerArea::Trigger(int eventIndex) {
    for (size_t i = 0; i < events.size(); ++i)
        if (IEventTriggerable* event = events[i]) event->Trigger(eventIndex);
}

RoomEventTriggerArea::RoomEventTriggerArea(const PrototypeEventTriggerArea* prototype, IntVector2 basePosition) {
    NotBuiltYet();
}
void RoomEventTriggerArea::AddGameObject(GameObject* g) { NotBuiltYet(); }
