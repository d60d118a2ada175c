/*
 * Declares a kind of ephemeral object that knows its room and can carry a limit on how many lie
 * there.
 */
#pragma once
#include "world/EphemeralObject.h"

class RoomHandler;

// A mark on the floor.
class DecalObject : public EphemeralObject {
public:
    bool IsRoomLimited = false;
    int MaxNumberInRoom = 5;

    static void ClearPerLevelData();

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    Ref<RoomHandler> m_parent;
};
