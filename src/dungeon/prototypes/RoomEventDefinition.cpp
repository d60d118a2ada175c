/*
 * Lists a room event's fields for RECORD and looks for the event that unseals a cleared room.
 */
#include "dungeon/prototypes/RoomEventDefinition.h"

RECORD(RoomEventDefinition, condition, action);

bool RoomEventDefinition::DoesUnsealOnClear(std::span<const RoomEventDefinition> events) {
    // One event must hold both values; an empty list gives false.
    return std::ranges::any_of(events, [](const RoomEventDefinition& event) {
        return event.condition == RoomEventTriggerCondition::ON_ENEMIES_CLEARED &&
               event.action == RoomEventTriggerAction::UNSEAL_ROOM;
    });
}
