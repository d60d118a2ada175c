#include "world/PlacedWallDecorator.h"

CLASS(PlacedWallDecorator, Component, wallClearanceXStart, wallClearanceYStart, wallClearanceWidth, wallClearanceHeight,
      ignoreWallDrawing, ignoresBorders);

void PlacedWallDecorator::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
