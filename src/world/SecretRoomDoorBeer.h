#pragma once
#include "dungeon/SecretRoomExitData.h"
#include "engine/Core.h"

class DungeonDoorSubsidiaryBlocker;
class RoomHandler;
class RuntimeExitDefinition;
class SecretRoomManager;

// A wall that isn't one, at an exit of a secret room.
class SecretRoomDoorBeer : public Component {
public:
    // Of the floor.
    static inline std::vector<Ref<SecretRoomDoorBeer>> AllSecretRoomDoors;

    Ref<DungeonDoorSubsidiaryBlocker> subsidiaryBlocker;
    Ref<RuntimeExitDefinition> exitDef;
    Ref<RoomHandler> linkedRoom;  // outside
    Ref<SecretRoomManager> manager;
    SecretRoomExitData collider;

    void BreakOpen();
};
