#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/SpiralPointLayoutHandler.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/ExitCorridor.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"

namespace {
constexpr int PER_ROOM_HALLWAY_EXTENSION_MAX = 4;
constexpr int PER_LAYOUT_HALLWAY_EXTENSION_MAX = 12;
constexpr int kExtensionOfCorner = 3;  // so that the two corridors have a corner between them

bool IsHorizontal(const RuntimeRoomExitData* exit) {
    DungeonDataDirection direction = exit->referencedExit->exitDirection;
    return direction == DungeonDataDirection::EAST || direction == DungeonDataDirection::WEST;
}

// The pairs of lengths below the limit, along diagonals from (0, 1) on.
std::vector<IntVector2> ExtensionsBelow(int limit) {
    std::vector<IntVector2> extensions;
    for (int diagonal = 1; diagonal <= 2 * limit - 2; ++diagonal) {
        IntVector2 extension(std::clamp(diagonal - limit, 0, limit - 1), std::clamp(diagonal, 0, limit - 1));
        int count = diagonal <= limit ? diagonal : 2 * limit - diagonal;
        for (int i = 0; i < count; ++i) extensions.push_back(extension + IntVector2(1, -1) * i);
    }
    return extensions;
}
}  // namespace

IntVector2 VavovaveLayoutManager::BaseToMeet(const RuntimeRoomExitData* newExit, IntVector2 previousBase,
                                             const RuntimeRoomExitData* previousExit) {
    return previousBase + previousExit->ExitOrigin() - newExit->ExitOrigin();
}

// --- Rooms ---

template <class AreExitsClear>
bool VavovaveLayoutManager::FitsAtSomeLength(const PrototypeDungeonRoom* newRoom, RuntimeRoomExitData* newExit,
                                             IntVector2 previousBase, RuntimeRoomExitData* previousExit,
                                             const AreExitsClear& areExitsClear) const {
    static const std::vector<IntVector2> s_extensions = ExtensionsBelow(PER_ROOM_HALLWAY_EXTENSION_MAX);
    const std::vector<IntVector2>* cells = newRoom->GetCellRepresentationIncFacewalls();
    if (!cells) return false;
    bool hasCorner = IsHorizontal(newExit) != IsHorizontal(previousExit);
    newExit->jointedExit = previousExit->jointedExit = false;
    for (IntVector2 extension : s_extensions) {
        newExit->additionalExitLength = extension.x + (hasCorner ? kExtensionOfCorner : 0);
        previousExit->additionalExitLength = extension.y;
        IntVector2 newBase = BaseToMeet(newExit, previousBase, previousExit);
        if (!areExitsClear(newBase) || !IsFree(*cells, newBase)) continue;
        newExit->jointedExit = previousExit->jointedExit = hasCorner;
        return true;
    }
    return false;
}

bool VavovaveLayoutManager::CanPlaceRoomAtAttachPointByExit(const PrototypeDungeonRoom* newRoom,
                                                            RuntimeRoomExitData* newExit, IntVector2 previousBase,
                                                            RuntimeRoomExitData* previousExit) const {
    return FitsAtSomeLength(newRoom, newExit, previousBase, previousExit,
                            [&](IntVector2 newBase) { return CheckExitClearForPlacement(newExit, newBase); });
}

bool VavovaveLayoutManager::CanPlaceRoomAtAttachPointByExit2(const PrototypeDungeonRoom* newRoom,
                                                             RuntimeRoomExitData* newExit, IntVector2 previousBase,
                                                             RuntimeRoomExitData* previousExit) const {
    return FitsAtSomeLength(newRoom, newExit, previousBase, previousExit, [&](IntVector2 newBase) {
        return CanPlaceExit(newExit, newBase) && CanPlaceExit(previousExit, previousBase);
    });
}

bool VavovaveLayoutManager::CanPlaceRoomAtAttachPointByExit(const PrototypeDungeonRoom* newRoom,
                                                            PrototypeRoomExit* exit, IntVector2 attachPoint) const {
    auto newExit = New<RuntimeRoomExitData>(exit);
    IntVector2 newBase = attachPoint + IntVector2::One() - newExit->ExitOrigin();
    const std::vector<IntVector2>* cells = newRoom->GetCellRepresentationIncFacewalls();
    return cells && CheckExitClearForPlacement(newExit, newBase) && IsFree(*cells, newBase);
}

bool VavovaveLayoutManager::CanPlaceExit(const RuntimeRoomExitData* exit, IntVector2 base) const {
    return IsFree(GetExitRectCells(exit, base));
}

bool VavovaveLayoutManager::CheckExitClearForPlacement(const RuntimeRoomExitData* exit, IntVector2 base) const {
    constexpr int kStepsAtRoom = 3;  // which are as free as the room
    return std::ranges::all_of(CorridorOf(exit, base, kStepsAtRoom), [this](IntVector2 cell) {
        return !m_occupiedCells.Contains(cell) && IsFree(kLayoutCardinals, cell);
    });
}

VavovaveLayoutManager::Box VavovaveLayoutManager::GetExitRectCells(const RuntimeRoomExitData* exit, IntVector2 base) {
    constexpr int kStepsAtRoom = 3;
    DungeonDataDirection direction = exit->referencedExit->exitDirection;
    int length = exit->TotalExitLength();
    if (exit->jointedExit) length += direction == DungeonDataDirection::WEST ? 1 : 2;

    IntVector2 first = IntVector2::MaxValue(), last = IntVector2::MinValue();
    for (Vector2 cell : exit->referencedExit->containedCells) {
        first = IntVector2::Min(first, IntVector2(cell));
        last = IntVector2::Max(last, IntVector2(cell));
    }
    IntVector2 step = DungeonData::GetIntVector2FromDirection(direction);
    IntVector2 nearEnd = first - IntVector2::One() + base + step * kStepsAtRoom;
    IntVector2 farEnd = last + IntVector2::One() + base + step * std::max(kStepsAtRoom + 1, length);

    bool needsFacewalls = exit->jointedExit || IsHorizontal(exit);
    IntVector2 marginLow = needsFacewalls ? IntVector2(2, 2) : IntVector2(1, 0);
    IntVector2 marginHigh = needsFacewalls ? IntVector2(2, 3) : IntVector2(1, 0);
    return {IntVector2::Min(nearEnd, farEnd) - marginLow, IntVector2::Max(nearEnd, farEnd) + marginHigh};
}

// --- Whole canvases ---

Routine VavovaveLayoutManager::CanPlaceLayoutAtPoint(Ref<VavovaveLayoutManager> layout,
                                                     Ref<RuntimeRoomExitData> staticExit,
                                                     Ref<RuntimeRoomExitData> newExit, IntVector2 staticBase,
                                                     IntVector2 newBase) {
    static const std::vector<IntVector2> s_extensions = ExtensionsBelow(PER_LAYOUT_HALLWAY_EXTENSION_MAX);
    CanPlaceLayoutAtPointSuccess = false;
    bool hasCorner = IsHorizontal(newExit) != IsHorizontal(staticExit);
    newExit->jointedExit = staticExit->jointedExit = hasCorner;
    std::vector<IntVector2> problemCells;  // they were in the way before, and are likely to be so again
    for (IntVector2 extension : s_extensions) {
        staticExit->additionalExitLength = extension.x;
        newExit->additionalExitLength = extension.y + (hasCorner ? kExtensionOfCorner : 0);
        IntVector2 translation = BaseToMeet(newExit, staticBase, staticExit) - newBase;
        Box staticBox = GetExitRectCells(staticExit, staticBase);
        Box newBox = GetExitRectCells(newExit, newBase + translation);
        if (!CheckExitsAgainstDisparateLayouts(layout, staticBox, newBox, translation)) continue;
        if (!IsFree(problemCells, translation)) continue;

        std::optional<IntVector2> problem;
        for (IntVector2 cell : layout->m_occupiedCells) {
            if (!m_occupiedCells.Contains(cell + translation)) continue;
            problem = cell;
            break;
        }
        if (!problem) {
            CanPlaceLayoutAtPointSuccess = true;
            co_return;
        }
        problemCells.push_back(*problem);
        co_await NextFrame();
    }
}

bool VavovaveLayoutManager::CheckExitsAgainstDisparateLayouts(const VavovaveLayoutManager* other, const Box& staticExit,
                                                              const Box& newExit, IntVector2 translation) const {
    return IsFree(staticExit) && IsFree(newExit) && other->IsFree(staticExit + -translation) &&
           other->IsFree(newExit + -translation);
}

// --- Canvases that lie apart ---

std::optional<IntVector2> VavovaveLayoutManager::FindNearestValidLocationForLayout2(
    const VavovaveLayoutManager* layout, const RuntimeRoomExitData* staticExit, const RuntimeRoomExitData* newExit,
    IntVector2 staticBase, IntVector2 newBase) const {
    constexpr int SEARCH_DISTANCE_LAYOUT = 3, kMaxSteps = 5000;
    constexpr IntVector2 kSides[] = {{1, -1}, {-1, -1}, {-1, 1}, {1, 1}};
    IntVector2 offset = BaseToMeet(newExit, staticBase, staticExit) - newBase;
    std::vector<IntVector2> spiral = {offset};
    for (int ring = 1; std::ssize(spiral) < kMaxSteps; ++ring) {
        offset += IntVector2(0, -SEARCH_DISTANCE_LAYOUT);
        for (IntVector2 side : kSides)
            for (int i = 0; i < ring; ++i) spiral.push_back(offset -= side * SEARCH_DISTANCE_LAYOUT);
    }
    spiral.resize(kMaxSteps);
    return SpiralPointLayoutHandler(ComputeRectangleDecomposition(), layout->ComputeRectangleDecomposition(), spiral)
        .FindFirstFree();
}

std::vector<IntRect> VavovaveLayoutManager::ComputeRectangleDecomposition() const {
    std::vector<IntRect> rectangles;
    Cells covered;
    for (IntVector2 corner : m_occupiedCells) {
        if (covered.Contains(corner)) continue;
        IntVector2 size = IntVector2::One();
        while (m_occupiedCells.Contains(corner + size.WithX(0))) ++size.y;
        auto isColumnOccupied = [&](int x) {
            for (int y = 0; y < size.y; ++y)
                if (!m_occupiedCells.Contains(corner + IntVector2(x, y))) return false;
            return true;
        };
        while (isColumnOccupied(size.x)) ++size.x;
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y) covered.Add(corner + IntVector2(x, y));
        rectangles.push_back({corner.x, corner.y, size.x, size.y});
    }
    std::ranges::stable_sort(rectangles, std::ranges::greater(), &IntRect::Area);
    return rectangles;
}
