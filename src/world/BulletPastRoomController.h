#pragma once
#include "engine/Core.h"

ENUM(BulletPastRoomControllerBulletRoomCategory, ROOM_A = 0, ROOM_B = 1, ROOM_C = 2, ROOM_D = 3);

// A room of the bullet's past.
class BulletPastRoomController : public Component {
public:
    using BulletRoomCategory = BulletPastRoomControllerBulletRoomCategory;

    BulletRoomCategory RoomIdentifier = BulletRoomCategory::ROOM_A;

    Routine HandleVirereIntro(Ref<Transform> bossTransform);
    Routine HandleVirereDeath(Ref<Transform> bossTransform);
    // Only in the last room.
    void TriggerBulletmanEnding();
};
