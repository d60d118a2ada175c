#pragma once
#include "engine/Core.h"

class CellArea;

// A room while the game is played.
class RoomHandler : public Object {
public:
    Ref<CellArea> area;
};
