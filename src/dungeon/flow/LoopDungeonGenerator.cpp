/*
 * Turns a flow into a finished floor. The constructor sets the run's seed and draws a flow;
 * GenerateDungeonLayoutDeferred then runs series of attempts, each attempt with a fresh
 * LoopFlowBuilder, until one yields a layout that hides no boss behind a secret room. MakeFloor
 * shifts that layout into a grid that starts at zero, puts walls around it, hands its rooms to a
 * DungeonData and counts the distances from the entrance last. A flow assigned by hand has to come
 * before the generation, which reads m_assignedFlow as it goes.
 */
#include "dungeon/flow/LoopDungeonGenerator.h"

#include <deque>
#include "run/DataCenterComponent.h"

#include "dungeon/Dungeon.h"
#include "dungeon/InSlices.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikMemory.h"

CLASS(LoopDungeonGenerator, Object);

LoopDungeonGenerator::LoopDungeonGenerator(Dungeon* d, int dungeonSeed, bool ignoreDiff)
    : m_patternSettings(d->PatternSettings) {
    GameManager* game = GameManager::Instance();
    // Comes before the flow is drawn below, since one seed has to give the same floor.
    game->SetCurrentRunSeed(dungeonSeed);
    if (GameNetPortal::IsMultiplayerMode()) {  // both peers plan the run anew, so that they agree
        MetaInjectionData::ClearBlueprint();
        if (game->GlobalInjectionData) game->GlobalInjectionData->PreprocessRun(false);
    }
    m_assignedFlow = m_patternSettings.GetRandomFlow(ignoreDiff);
    GameManager::SEED_LABEL = std::to_string(dungeonSeed);
}
LoopDungeonGenerator::~LoopDungeonGenerator() = default;

// --- Flows ---

void LoopDungeonGenerator::AssignFlow(DungeonFlow* flow) {
    m_assignedFlow = flow;
    // Set for null as well: the generation then ends at once, without a floor.
    m_forceAssignedFlow = true;
    if (flow) Log::Message("CORVANE =>  设置固定的地牢流配置：{0}", flow->Name());
}

void LoopDungeonGenerator::GetNewFlowForIteration() {
    // An assigned flow stays for all series; a retry then differs only in its draws.
    if (m_forceAssignedFlow) return;
    m_assignedFlow = m_patternSettings.GetRandomFlow(false);
    Log::Message("CORVANE =>  随机新的地牢流配置：{0}", m_assignedFlow->Name());
}

// --- Attempts ---

DungeonData* LoopDungeonGenerator::GenerateDungeonLayout() {
    // The same routine as the deferred way, so both make the same draws in the same order. The
    // pointer is borrowed from DeferredGeneratedData, which keeps the floor alive.
    GenerateDungeonLayoutDeferred().RunToEnd();
    return DeferredGeneratedData;
}

Routine LoopDungeonGenerator::GenerateDungeonLayoutDeferred() {
    // With 50 attempts in each series, that makes 500 layouts at most, or 50 in the debug mode.
    constexpr int kMaxSeries = 10;
    if (!m_assignedFlow) co_return;  // the floor is made by hand
    for (int series = 0; series < (RAPID_DEBUG_ITERATION_MODE ? 1 : kMaxSeries); ++series) {
        Ref<VavovaveLayoutManager> layout;
        co_await MakeAttempts(&layout);
        if (layout) {
            // Noted only once a layout stands, so flows that failed don't count as met.
            if (!DataCenterComponent::IsMultiplayerMode())
                GameStatsManager::Instance()->EncounterFlow(m_assignedFlow->Name());
            DeferredGeneratedData = MakeFloor(layout);
            co_return;
        }
        GetNewFlowForIteration();
        co_await NextFrame();
    }
    Log::Error("No floor could be laid out with the flow {0}.", m_assignedFlow->Name());
}

static bool IsOfCategory(const RoomHandler* room, PrototypeDungeonRoomRoomCategory category) {
    return room->area->PrototypeRoomCategory == category;
}

// The bosses that one comes to from the entrance.
static int CountBossesInReach(const std::vector<Ref<RoomHandler>>& rooms, bool goesThroughSecrets) {
    using enum PrototypeDungeonRoomRoomCategory;
    // Serves as queue and as record of visited rooms at once. It is walked by index because
    // push_back may move its elements; the inner loop runs over the room's own connections, which
    // stay put.
    std::vector<const RoomHandler*> reached;
    for (const RoomHandler* room : rooms)
        if (IsOfCategory(room, ENTRANCE)) reached.push_back(room);
    for (size_t i = 0; i < reached.size(); ++i)
        for (const RoomHandler* next : reached[i]->connectedRooms)
            if (std::ranges::find(reached, next) == reached.end() &&
                (goesThroughSecrets || !IsOfCategory(next, SECRET)))
                reached.push_back(next);
    return static_cast<int>(
        std::ranges::count_if(reached, [](const RoomHandler* room) { return IsOfCategory(room, BOSS); }));
}

// Whoever doesn't find the secret would never leave the floor.
static bool HidesBoss(const std::vector<Ref<RoomHandler>>& rooms) {
    // With entrance, secret and boss in a row, the counts are 0 and 1, so the boss is hidden. A
    // second way around the secret makes them 1 and 1. A boss that can't be reached at all gives 0
    // and 0 and doesn't count as hidden.
    return CountBossesInReach(rooms, false) < CountBossesInReach(rooms, true);
}

Routine LoopDungeonGenerator::MakeAttempts(Ref<VavovaveLayoutManager>* layout) {
    constexpr int kMaxAttempts = 50;
    OrvikMemory::DoCollect();
    NUM_FAILS_COMPOSITE_REGENERATION = NUM_FAILS_COMPOSITE_ATTACHMENT = 0;
    for (int attempt = 0; attempt < kMaxAttempts && !*layout; ++attempt) {
        // The builder keeps the rooms it has used and the groups it has merged, so each attempt
        // needs a new one.
        auto builder = New<LoopFlowBuilder>(m_assignedFlow);
        co_await InSlices(builder->DeferredBuild());
        *layout = builder->DeferredGeneratedLayout;
        // Dropping the layout keeps the loop going; the attempt is spent, but neither failure
        // counter rises.
        if (*layout && HidesBoss((*layout)->Rooms())) *layout = nullptr;
        co_await NextFrame();
    }
    OrvikMemory::DoCollect();
}

// --- The floor ---

namespace {
// More than the wall thickness of 7, so that walls end inside the grid: the layout's minimum lands
// on 10 and walls from there reach down to 3.
constexpr int kMargin = 10;  // cells around the layout

// How far each cell is from the nearest occupied one, by straight and diagonal steps.
class DistanceField {
public:
    DistanceField(IntVector2 size, const VavovaveLayoutManager* layout, IntVector2 offset)
        : m_size(size), m_distances(size.x * size.y, kFar) {
        // At doesn't check its argument, so the offset has to bring each occupied cell into the
        // grid.
        for (IntVector2 cell : layout->OccupiedCells()) At(cell + offset) = 0;
        // What lies before a cell in the order of the walk is known by then; the way back brings the rest.
        for (int i = 0; i < std::ssize(m_distances); ++i) Relax({i % size.x, i / size.x}, 1);
        // With (5, 5) occupied, the first pass reaches (6, 5) and (4, 6), and this one (4, 5) and
        // (6, 4).
        for (int i = static_cast<int>(m_distances.size()) - 1; i >= 0; --i) Relax({i % size.x, i / size.x}, -1);
    }
    // Row by row, in the order of the two walks: at a width of 30, (4, 2) is element 64.
    float& At(IntVector2 cell) { return m_distances[cell.y * m_size.x + cell.x]; }

private:
    static constexpr float kFar = 1000000;

    void Relax(IntVector2 cell, int direction) {
        constexpr float kDiagonalStep = 1.414f;
        constexpr IntVector2 kBefore[] = {{-1, 0}, {0, -1}, {-1, -1}, {1, -1}};
        for (IntVector2 step : kBefore) {
            IntVector2 neighbor = cell + step * direction;
            // Without this, an x of -1 would read the last cell of the previous row, and a y of -1
            // would leave the vector.
            if (!neighbor.IsWithin({}, m_size - IntVector2::One())) continue;
            float distance = At(neighbor) + (step.x != 0 && step.y != 0 ? kDiagonalStep : 1);
            At(cell) = std::min(At(cell), distance);
        }
    }

    IntVector2 m_size;
    std::vector<float> m_distances;
};

// Walls, wherever something is near. The rooms write themselves into them later.
DungeonData::Columns CreateCellDataIntelligently(const VavovaveLayoutManager* layout, IntVector2 size,
                                                 IntVector2 offset) {
    // Straight out, the seventh cell is still wall. Diagonally it ends after 4 steps, which make
    // 5.656, since 5 make 7.07. Cells farther away stay null, so readers of the columns have to
    // expect that.
    constexpr float kWallThickness = 7;
    DistanceField distances(size, layout, offset);
    DungeonData::Columns cells(size.x, std::vector<Ref<CellData>>(size.y));
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (distances.At({x, y}) <= kWallThickness) cells[x][y] = New<CellData>(x, y, CellType::WALL);
    return cells;
}

RoomHandler* LastOfCategory(const std::vector<Ref<RoomHandler>>& rooms, PrototypeDungeonRoomRoomCategory category,
                            RoomHandler* otherwise) {
    // Overwrites the fallback with each match, so the last one wins. Rooms without a prototype are
    // passed over.
    for (RoomHandler* room : rooms)
        if (room->area->prototypeRoom() && room->area->prototypeRoom()->category == category) otherwise = room;
    return otherwise;
}
}  // namespace

Ref<DungeonData> LoopDungeonGenerator::MakeFloor(VavovaveLayoutManager* layout) const {
    // The bounds are read before HandleOffsetRooms moves the rooms.
    IntVector2 minimum = layout->GetSafelyBoundedMinimumCellPosition();
    IntVector2 span = layout->GetSafelyBoundedMaximumCellPosition() - minimum;
    IntVector2 offset = IntVector2(kMargin, kMargin) - minimum;
    layout->HandleOffsetRooms(offset);
    // From (-12, 4) to (40, 30) the span is (52, 26), the offset (22, 6) and the size (72, 46).
    // The maximum lands on (62, 36), with 9 cells left beyond it.
    IntVector2 size = span + IntVector2(2 * kMargin, 2 * kMargin);
    auto floor = New<DungeonData>(CreateCellDataIntelligently(layout, size, offset));

    const std::vector<Ref<RoomHandler>> rooms = layout->TakeRooms();
    for (const RoomHandler* room : rooms)
        for (const Ref<RoomHandler>& connected : room->connectedRooms)
            if (std::ranges::find(rooms, connected) == rooms.end())
                Log::Warning("{0} is not in the list!!!!!!", connected->GetRoomName());
    floor->InitializeCoreData(rooms);
    // There has to be at least one room: front() and back() are evaluated even when a room of the
    // category exists.
    floor->Entrance = LastOfCategory(rooms, PrototypeDungeonRoomRoomCategory::ENTRANCE, rooms.front());
    floor->Exit = LastOfCategory(rooms, PrototypeDungeonRoomRoomCategory::EXIT, rooms.back());
    RecalculateRoomDistances(floor->Entrance);
    return floor;
}

// A room that is reached on several ways at once keeps the distance of the last one.
void LoopDungeonGenerator::RecalculateRoomDistances(RoomHandler* entrance) {
    std::deque<std::pair<RoomHandler*, int>> queue = {{entrance, 0}};
    HashSet<RoomHandler*> visited;
    while (!queue.empty()) {
        auto [room, distance] = queue.front();
        // The pair was copied above, as this destroys the one in the queue.
        queue.pop_front();
        room->distanceFromEntrance = distance;
        // Marked when taken out, not when queued. If A leads to B and C, and B to C, then C is
        // queued with 1 by A and with 2 by B, and ends up with 2.
        visited.Add(room);
        for (RoomHandler* connected : room->connectedRooms)
            if (!visited.Contains(connected)) queue.emplace_back(connected, distance + 1);
    }
}
