#pragma once
#include "core/IntVector2.h"

class RoomHandler;

// Slides the objects of a whole room to another place. The floor's cells stay.
class RoomMotionHandler : public Component {
public:
    float c_roomSpeed = 3;  // cells a second

    Ref<RoomHandler> parentRoom;
    IntVector2 currentCellPosition;  // of the room's corner

    void Initialize(RoomHandler* room);
    // Ignored while the room moves.
    void TriggerMoveTo(IntVector2 targetPosition);

private:
    Routine HandleMove(IntVector2 targetPosition);

    float m_zOffset = 0;  // depth beyond that of the place on the floor
    bool m_isMoving = false;
};
