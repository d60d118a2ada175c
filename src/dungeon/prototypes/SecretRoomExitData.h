#pragma once
#include "core/DungeonDataDirection.h"

// What keeps players from walking through the exit of a secret room before they have found it.
struct SecretRoomExitData {
    Ref<GameObject> colliderObject;
    DungeonDataDirection exitDirection{};
};
