#pragma once
#include "dungeon/IPlaceConfigurable.h"
#include "engine/Core.h"

// Keeps the wall behind it free of other decoration.
class PlacedWallDecorator : public Component, public IPlaceConfigurable {
public:
    int wallClearanceXStart = 0;  // cells, from its own
    int wallClearanceYStart = 1;
    int wallClearanceWidth = 1;
    int wallClearanceHeight = 2;
    bool ignoreWallDrawing = false;
    bool ignoresBorders = false;

    void ConfigureOnPlacement(RoomHandler* room) override;
};
