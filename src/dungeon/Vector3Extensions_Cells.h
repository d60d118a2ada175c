#pragma once
#include "core/Vector3Extensions.h"

class CellData;
class RoomHandler;

namespace Vector3Extensions {
// What of the current floor lies there. Null outside of it and between floors.
CellData* GetCell(Vector2 position);
// The room that the cell belongs to, else the nearest one.
RoomHandler* GetAbsoluteRoom(Vector2 position);
}  // namespace Vector3Extensions
