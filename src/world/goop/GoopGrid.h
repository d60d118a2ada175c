#pragma once
#include "core/Vector2Extensions.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// One cell of goop. Times are seconds.
struct GoopPositionData {
    IntVector2 goopPosition;
    float remainingLifespan = 0;
    float remainingFreezeTimer = 0;
    float remainingTimeTilSelfIgnition = 0;
    float remainingElectrifiedTime = 0;
    float remainingElecTimer = 0;  // until the next spark
    float remainingFireTimer = 0;  // until the next flame
    float totalOnFireTime = 0;     // in which fire or frost gets ready to spread
    int lastSourceID = -1;
    int frameGooped = -1;
    uint32_t elecTriggerSemaphore = 0;  // the last wave of electricity that came by

    uint8_t NeighborsAsInt = 0;  // the sides with goop of the same kind, clockwise from the north as the highest bit
    uint8_t GoopUpdateBin = 0;
    bool IsOnFire = false;
    bool IsElectrified = false;
    bool IsFrozen = false;
    bool hasBeenFrozen = false;  // frost doesn't spread to it again
    bool HasPlayedFireIntro = false;
    bool HasPlayedFireOutro = false;
    bool lifespanOverridden = false;  // it ages whatever its kind does
    bool eternal = false;             // no other kind covers it
    bool selfIgnites = false;

    bool HasNeighbor(int direction) const { return NeighborsAsInt >> (7 - direction) & 1; }
    void SetNeighbor(int direction, bool isThere) {
        uint8_t bit = 1 << (7 - direction);
        NeighborsAsInt = isThere ? NeighborsAsInt | bit : NeighborsAsInt & ~bit;
    }
    bool IsSurrounded() const { return NeighborsAsInt == 255; }
};

struct DeadlyDeadlyGoopManager::Chunk {
    IntVector2 position;  // in chunks
    bool isDirty = false;
    int cellCount = 0;
    Ref<MeshRenderer> renderer;
    std::array<int, kChunkCells * kChunkCells> cells;  // where they are in the manager's list; -1 for none

    explicit Chunk(IntVector2 position) : position(position) { cells.fill(-1); }
    int& At(IntVector2 cell) { return cells[cell.y % kChunkCells * kChunkCells + cell.x % kChunkCells]; }
};

namespace GoopGrid {
constexpr float kCellSize = DeadlyDeadlyGoopManager::GOOP_GRID_SIZE;

inline IntVector2 CellAt(Vector2 position) { return ToIntVector2(position / kCellSize); }
constexpr Vector2 CornerOf(IntVector2 cell) { return cell.ToVector2() * kCellSize; }

// The cells of a box.
template <class Action>
void ForEachCell(Vector2 min, Vector2 max, Action action) {
    IntVector2 first = CellAt(min), end = ToIntVector2(max / kCellSize, VectorConversions::Ceil);
    for (int x = first.x; x < end.x; ++x)
        for (int y = first.y; y < end.y; ++y) action(IntVector2(x, y));
}

// Those of the box around a circle, with the distance of their corners from its centre, in cells.
template <class Action>
void ForEachCellAround(Vector2 center, float radius, Action action) {
    ForEachCell(center - Vector2(radius, radius), center + Vector2(radius, radius),
                [&](IntVector2 cell) { action(cell, (cell.ToVector2() - center / kCellSize).Magnitude()); });
}
}  // namespace GoopGrid
