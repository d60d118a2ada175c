#include "dungeon/flow/VavovaveLayoutManager.h"

#include "dungeon/cells/IntRect.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/ExitCorridor.h"
#include "dungeon/rooms/RoomHandler.h"

CLASS(VavovaveLayoutManager, Object);

namespace {
template <class Action>
void ForEachCellWithWalls(IntVector2 cell, const Action& action) {
    action(cell);
    for (IntVector2 offset : kLayoutCardinals) action(cell + offset);
}

// Authored rooms know their walls.
template <class Action>
void ForEachCellOf(const CellArea* area, const Action& action) {
    if (const PrototypeDungeonRoom* room = area->prototypeRoom()) {
        if (const std::vector<IntVector2>* cells = room->GetCellRepresentationIncFacewalls())
            for (IntVector2 cell : *cells) action(area->basePosition + cell);
    } else if (!area->proceduralCells.empty()) {
        for (IntVector2 cell : area->proceduralCells) ForEachCellWithWalls(area->basePosition + cell, action);
    } else {
        for (int x = 0; x < area->dimensions.x; ++x)
            for (int y = 0; y < area->dimensions.y; ++y)
                ForEachCellWithWalls(area->basePosition + IntVector2(x, y), action);
    }
}
}  // namespace

// --- Life ---

VavovaveLayoutManager::VavovaveLayoutManager() {
    if (PooledResizedHashsets.empty()) return;
    m_occupiedCells = std::move(PooledResizedHashsets.back());
    PooledResizedHashsets.pop_back();
}

VavovaveLayoutManager::~VavovaveLayoutManager() {
    constexpr int kPoolSize = 11;
    for (const Ref<RoomHandler>& room : m_allRooms) Object::Empty(room);
    m_occupiedCells.Clear();
    if (PooledResizedHashsets.size() < kPoolSize) PooledResizedHashsets.push_back(std::exchange(m_occupiedCells, {}));
}

// --- Putting things down ---

void VavovaveLayoutManager::StampCellAreaToLayout(RoomHandler* room, bool unstamp) {
    Ref<RoomHandler> stamped = room;  // the list may be what keeps it
    if (unstamp)
        std::erase(m_allRooms, stamped);
    else
        m_allRooms.push_back(stamped);
    ForEachCellOf(room->area, [&](IntVector2 cell) { Stamp(cell, unstamp); });
}

void VavovaveLayoutManager::Stamp(IntVector2 cell, bool unstamp) {
    if (unstamp)
        m_occupiedCells.Remove(cell);
    else
        m_occupiedCells.Add(cell);
}

void VavovaveLayoutManager::StampComplexExitToLayout(const RuntimeRoomExitData* exit, const CellArea* area,
                                                     bool unstamp) {
    for (IntVector2 cell : CorridorOf(exit, area->basePosition))
        ForEachCellWithWalls(cell, [&](IntVector2 covered) { Stamp(covered, unstamp); });
}

void VavovaveLayoutManager::StampComplexExitTemporary(const RuntimeRoomExitData* exit, const CellArea* area) {
    constexpr int kNearest = 5;
    for (IntVector2 cell : CorridorOf(exit, area->basePosition)) {
        m_temporaryPathfindingWalls.Add(cell);
        for (IntVector2 offset : std::span(kLayoutCardinals).first(kNearest))
            m_temporaryPathfindingWalls.Add(cell + offset);
    }
}

void VavovaveLayoutManager::HandleOffsetRooms(IntVector2 offset) {
    m_currentOffset += offset;
    for (RoomHandler* room : m_allRooms) room->area->basePosition += offset;
}

void VavovaveLayoutManager::MergeLayout(VavovaveLayoutManager* other) {
    std::ranges::move(other->TakeRooms(), std::back_inserter(m_allRooms));
    for (IntVector2 cell : other->m_occupiedCells) m_occupiedCells.Add(cell + other->m_currentOffset);
}

// --- Size ---

IntVector2 VavovaveLayoutManager::GetMinimumCellPosition() const {
    IntVector2 minimum = IntVector2::MaxValue();
    for (IntVector2 cell : m_occupiedCells) minimum = IntVector2::Min(minimum, cell);
    return minimum;
}

IntVector2 VavovaveLayoutManager::GetMaximumCellPosition() const {
    IntVector2 maximum = IntVector2::MinValue();
    for (IntVector2 cell : m_occupiedCells) maximum = IntVector2::Max(maximum, cell);
    return maximum;
}

IntVector2 VavovaveLayoutManager::NegativeDimensions() const {
    return IntVector2::Max({}, -IntVector2::Min({}, GetMinimumCellPosition()));
}

IntVector2 VavovaveLayoutManager::PositiveDimensions() const { return IntVector2::Max({}, GetMaximumCellPosition()); }

IntVector2 VavovaveLayoutManager::GetSafelyBoundedMinimumCellPosition() const {
    IntVector2 minimum = GetMinimumCellPosition();
    for (RoomHandler* room : m_allRooms) minimum = IntVector2::Min(minimum, room->area->basePosition);
    return minimum;
}

IntVector2 VavovaveLayoutManager::GetSafelyBoundedMaximumCellPosition() const {
    IntVector2 maximum = GetMaximumCellPosition();
    for (RoomHandler* room : m_allRooms)
        maximum = IntVector2::Max(maximum, room->area->basePosition + room->area->dimensions);
    return maximum;
}

// --- Whether there is room for something ---

bool VavovaveLayoutManager::CanPlaceRawCellPositions(std::span<const IntVector2> positions) const {
    return std::ranges::all_of(positions, [this](IntVector2 cell) { return IsFree(kLayoutPathCardinals, cell); });
}

bool VavovaveLayoutManager::CanPlaceRectangle(const IntRect& rectangle) const {
    return IsFree(Box{rectangle.Min() - IntVector2::One(), rectangle.Max() + IntVector2::One()});
}

bool VavovaveLayoutManager::IsFree(const Box& box) const {
    for (int x = box.low.x; x < box.high.x; ++x)
        for (int y = box.low.y; y < box.high.y; ++y)
            if (m_occupiedCells.Contains({x, y})) return false;
    return true;
}

bool VavovaveLayoutManager::IsFree(std::span<const IntVector2> cells, IntVector2 offset) const {
    return std::ranges::none_of(cells, [&](IntVector2 cell) { return m_occupiedCells.Contains(cell + offset); });
}
