/*
 * Seals a room for a fight, first making sure, where it has runtime event data, that clearing the
 * enemies unseals it.
 */
#include "dungeon/rooms/ExtraFight.h"

#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"

void ExtraFight::ShutIn(RoomHandler* room) {
    // The check avoids a second unsealing event.
    if (RuntimePrototypeRoomData* events = room->area->runtimePrototypeData; events && !events->DoesUnsealOnClear())
        events->roomEvents.push_back(
            {RoomEventTriggerCondition::ON_ENEMIES_CLEARED, RoomEventTriggerAction::UNSEAL_ROOM});
    room->SealRoom();
}
