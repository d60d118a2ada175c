#include "world/OccupiedCells.h"

OccupiedCells::OccupiedCells(SpeculativeRigidbody* specRigidbody, RoomHandler* room) { NotBuiltYet(); }
OccupiedCells::OccupiedCells(SpeculativeRigidbody* specRigidbody, PixelCollider* pixelCollider, RoomHandler* room) {
    NotBuiltYet();
}
OccupiedCells::OccupiedCells(IntVector2 basePosition, IntVector2 dimensions, RoomHandler* room) { NotBuiltYet(); }
void OccupiedCells::FlagCells() { NotBuiltYet(); }
void OccupiedCells::UpdateCells() { NotBuiltYet(); }
void OccupiedCells::Clear() { NotBuiltYet(); }
