#pragma once
#include "core/IntVector2.h"
#include "engine/core/Class.h"

class DungeonData;
class PixelCollider;
class RoomHandler;
class SpeculativeRigidbody;

// Cells that are in the way: those under a body or one of its colliders, or a rectangle. The room's path finder knows
// them from the beginning until Clear.
class OccupiedCells : public Object {
public:
    OccupiedCells() = default;
    OccupiedCells(SpeculativeRigidbody* specRigidbody, RoomHandler* room);
    OccupiedCells(SpeculativeRigidbody* specRigidbody, PixelCollider* pixelCollider, RoomHandler* room);
    OccupiedCells(IntVector2 basePosition, IntVector2 dimensions, RoomHandler* room);

    // Marks the cells on the grid.
    void FlagCells();
    // Those that it has marked, also in doorways, which belong to no room. Others may stand there, too, and mark them
    // again.
    void FreeCells();
    // After it has moved.
    void UpdateCells();
    void Clear();

    // Whether the floor has all cells on which that body would stand there, as a partner may say.
    static bool HasCells(const SpeculativeRigidbody& body, Vector2 place);

private:
    RoomHandler* RoomHere() const;
    void MarkCells(const DungeonData& floor, bool isOccupied) const;

    Ref<RoomHandler> m_cachedRoom;
    Ref<SpeculativeRigidbody> m_specRigidbody;
    Ref<PixelCollider> m_pixelCollider;
    IntVector2 m_customBasePosition;  // without a collider
    IntVector2 m_customDimensions;
    IntVector2 m_markedMin, m_markedEnd;
};
