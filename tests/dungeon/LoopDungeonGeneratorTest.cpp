/*
 * Generates floors from small plans made in memory and checks the layouts without building a
 * playable level. The fixture fills a room table and a flow, and tests add nodes or modifiers to
 * it before they generate. Draw turns the result into a map of characters, on which CountParts
 * looks for separate areas and ExpectSound for overlaps, unreached rooms and exits that don't
 * meet. The same map, as text, also gives the hash that shows whether a seed still leads to the
 * same floor.
 */
#include "dungeon/flow/LoopDungeonGenerator.h"

#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/VavovaveDungeonGenerator.h"
#include "dungeon/prototypes/DrawnRoom.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "dungeon/rooms/ExitCorridor.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

using Category = PrototypeDungeonRoomRoomCategory;
using Placement = ProceduralFlowModifierDataFlowModifierPlacementType;

// The table and the flow are made by their initializers before the constructor body runs, which
// relies on that, while hub and floor are set within it. Each test gets a fixture of its own, so
// nodes it adds don't reach the others.
class LoopDungeonGeneratorTest : public testing::Test {
protected:
    LoopDungeonGeneratorTest() {
        GameObject* object = GameObject::Create("Floor");
        object->SetActive(false);
        floor = object->AddComponent<Dungeon>();
        GameManager::EnsureExistence();
        GameStatsManager::Load(1);
        flow->SetName("Flow");
        flow->fallbackRoomTable = table;
        // There is no BOSS, SECRET or SPECIAL room among these, so tests that want one bring a
        // room of their own.
        for (auto [category, width, height] :
             std::initializer_list<std::tuple<Category, int, int>>{{Category::ENTRANCE, 8, 6},
                                                                   {Category::EXIT, 7, 7},
                                                                   {Category::HUB, 18, 14},
                                                                   {Category::REWARD, 9, 9},
                                                                   {Category::CONNECTOR, 5, 5},
                                                                   {Category::CONNECTOR, 12, 5},
                                                                   {Category::NORMAL, 12, 10},
                                                                   {Category::NORMAL, 16, 9},
                                                                   {Category::NORMAL, 10, 16},
                                                                   {Category::NORMAL, 20, 12},
                                                                   {Category::NORMAL, 14, 14},
                                                                   {Category::NORMAL, 22, 16},
                                                                   {Category::NORMAL, 11, 12},
                                                                   {Category::NORMAL, 13, 20}}) {
            auto entry = New<WeightedRoom>();
            entry->room = MakeRoom(category, width, height);
            entry->weight = 1;
            table->includedRooms.Add(entry);
        }
        PlanFloor();
    }

    // With exits on all sides, and an enemy.
    static Ref<PrototypeDungeonRoom> MakeRoom(Category category, int width, int height) {
        // A room of 12 by 10 becomes 12 rows of 14 characters, with the outer ones as its wall.
        // Exits are two cells wide: here NN and SS stand at columns 3 and 4, and W at both ends of
        // rows 5 and 6. Rooms wider than 13 get a second pair at column 13.
        std::vector<std::string> rows(height + 2, "#" + std::string(width, '.') + "#");
        rows.front() = rows.back() = std::string(width + 2, '#');
        for (int x = 3; x < width; x += 10) rows.front().replace(x, 2, "NN"), rows.back().replace(x, 2, "SS");
        for (int i : {0, 1}) rows[height / 2 + i].front() = rows[height / 2 + i].back() = 'W';
        Ref<DrawnRoom> room = DrawnRoom::Create(ToText(category) + std::to_string(width), rows);
        room->category = category;
        auto enemy = New<PrototypePlacedObjectData>();
        enemy->enemyBehaviourGuid = "5b1f0c3a7d2e4986a04c9be71d35f812";
        room->placedObjects.push_back(enemy);
        room->placedObjectPositions.push_back({2, 2});
        return room;
    }

    DungeonFlowNode* AddNode(DungeonFlowNode* parent, Category category) {
        auto node = New<DungeonFlowNode>();
        // The number of nodes so far serves as the guid, so the first is "0" and none comes twice
        // while nodes are only added. Loops refer to their target by it.
        node->guidAsString = std::to_string(flow->AllNodes().size());
        node->roomCategory = category;
        flow->AddNodeToFlow(node, parent);
        // The local reference ends here, so the pointer is good for as long as the flow keeps the
        // node. A null parent leaves the node without one, as for the entrance.
        return node;
    }

    // A loop of six rooms with the hub, from which two chains lead away.
    void PlanFloor() {
        // The nodes are 0 entrance, 1 normal, 2 hub, 3 to 7 the rest of the loop, 8 to 10 the
        // chain from the hub to the reward, and 11 and 12 the chain from the last room of the loop
        // to the exit. That makes 13, the inner calls of a nested AddNode coming first.
        DungeonFlowNode* entrance = AddNode(nullptr, Category::ENTRANCE);
        flow->SetFirstNode(entrance);
        hub = AddNode(AddNode(entrance, Category::NORMAL), Category::HUB);
        DungeonFlowNode* loop = hub;
        for (Category category :
             {Category::NORMAL, Category::CONNECTOR, Category::NORMAL, Category::NORMAL, Category::CONNECTOR})
            loop = AddNode(loop, category);
        loop->loopTargetNodeGuid = hub->guidAsString;
        AddNode(AddNode(AddNode(hub, Category::NORMAL), Category::CONNECTOR), Category::REWARD);
        AddNode(AddNode(loop, Category::NORMAL), Category::EXIT);
    }

    Ref<LoopDungeonGenerator> MakeGenerator(int seed) {
        GameManager::Instance()->SetCurrentRunSeed(seed);  // a new seed also plans the run, with draws of its own
        auto generator = New<LoopDungeonGenerator>(floor, seed, true);
        generator->AssignFlow(flow);
        return generator;
    }
    Ref<DungeonData> Generate(int seed) { return MakeGenerator(seed)->GenerateDungeonLayout(); }

    Ref<GenericRoomTable> table = New<GenericRoomTable>();
    Ref<DungeonFlow> flow = New<DungeonFlow>();
    DungeonFlowNode* hub;
    Dungeon* floor;
};

// From the south: rooms by letters, corridors as +, walls as #, and ! where things overlap.
static std::vector<std::string> Draw(const DungeonData* floor) {
    // Row 0 is the south, and a cell is found at rows[y][x]. Cells that exist start as walls and
    // the others stay blank, so what the rooms draw afterwards can be told from both.
    std::vector<std::string> rows(floor->Height(), std::string(floor->Width(), ' '));
    for (int x = 0; x < floor->Width(); ++x)
        for (int y = 0; y < floor->Height(); ++y)
            if (floor->GetCellSafe(x, y)) rows[y][x] = '#';
    char letter = 'a';
    for (const RoomHandler* room : floor->rooms) {
        auto draw = [&](IntVector2 cell, char drawn, std::string_view over) {
            char& character = rows.at(cell.y).at(cell.x);
            // Only characters listed in over may be replaced. Letters and blanks are in no list,
            // so two rooms on one cell, a corridor through a room or a room outside the existing
            // cells all show as an exclamation mark. Corridors may lie on each other, since both
            // rooms at an exit draw theirs.
            character = over.find(character) != std::string_view::npos ? drawn : '!';
        };
        IntVector2 base = room->area->basePosition;
        std::vector<IntVector2> cells = room->area->proceduralCells;
        // Rooms without cells of their own count as full rectangles. Hallways list their cells,
        // relative to the base position like those of the rectangle.
        if (cells.empty())
            for (int x = 0; x < room->area->dimensions.x; ++x)
                for (int y = 0; y < room->area->dimensions.y; ++y) cells.push_back({x, y});
        // Hallways and other corridors begin where a corridor ends.
        for (IntVector2 cell : cells) draw(base + cell, letter, room->area->IsProceduralRoom ? "#+" : "#");
        for (auto [exit, data] : room->area->exitToLocalDataMap)
            for (IntVector2 cell : CorridorOf(data, base)) draw(cell, '+', "#+");
        letter = letter == 'z' ? 'A' : static_cast<char>(letter + 1);
    }
    return rows;
}

// How many parts of the floor can't be reached from each other on foot.
static int CountParts(std::vector<std::string> rows) {
    // The rows come as a copy because the count fills in each part with walls as it goes, so that
    // no later cell counts it again. Neighbors are looked up without regard to the edge, so the
    // map needs walls or blanks all around it.
    int parts = 0;
    auto isOpen = [&](IntVector2 cell) { return rows[cell.y][cell.x] != '#' && rows[cell.y][cell.x] != ' '; };
    for (int x = 0; x < std::ssize(rows[0]); ++x) {
        for (int y = 0; y < std::ssize(rows); ++y) {
            if (!isOpen({x, y})) continue;
            ++parts;
            std::vector<IntVector2> open = {{x, y}};
            while (!open.empty()) {
                IntVector2 cell = open.back();
                open.pop_back();
                // A cell can be pushed by several neighbors before its turn comes. By then it may
                // be a wall already, and is skipped.
                if (!isOpen(cell)) continue;
                rows[cell.y][cell.x] = '#';
                for (IntVector2 step : IntVector2::Cardinals()) open.push_back(cell + step);
            }
        }
    }
    return parts;
}

static std::string ToText(const std::vector<std::string>& rows) {
    std::string text;
    // Row 0 is the south, so the rows are written from the last to the first and north is on top
    // when a failure shows the map.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) text += *row + "\n";
    return text;
}

static void ExpectSound(const DungeonData* floor, int parts = 1) {
    ASSERT_TRUE(floor);
    std::vector<std::string> rows = Draw(floor);
    std::string text = ToText(rows);
    EXPECT_EQ(text.find('!'), std::string::npos) << text;
    EXPECT_EQ(CountParts(rows), parts) << text;
    EXPECT_EQ(floor->Entrance->area->PrototypeRoomCategory, Category::ENTRANCE);
    EXPECT_EQ(floor->Exit->area->PrototypeRoomCategory, Category::EXIT);
    for (const RoomHandler* room : floor->rooms) {
        // Only the entrance may have distance 0. A room that was never reached and kept 0 or less
        // would fail here.
        EXPECT_GT(room->distanceFromEntrance, room == floor->Entrance ? -1 : 0);
        for (auto [exit, data] : room->area->exitToLocalDataMap) {
            const RoomHandler* neighbor = *room->connectedRoomsByExit.Find(exit);
            // An exit with no partner has nothing to be compared with, and the start of a warp
            // wing leads to a part that lies elsewhere.
            if (!data->linkedExit || data->isWarpWingStart) continue;
            // Both rooms at a connection have to place its exit on the same cell of the floor,
            // each counting from its own base position.
            EXPECT_EQ(room->area->basePosition + data->ExitOrigin(),
                      neighbor->area->basePosition + data->linkedExit->ExitOrigin())
                << text;
        }
    }
}

TEST_F(LoopDungeonGeneratorTest, FloorsAreSoundWhateverTheSeed) {
    // It stops at the first seed that fails, so one fault doesn't print a hundred maps.
    for (int seed = 1; seed <= 100 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Ref<DungeonData> data = Generate(seed);
        ExpectSound(data);
        EXPECT_EQ(data->rooms.size(), flow->AllNodes().size() + 1);  // with the hallway that closes the loop
    }
}

TEST_F(LoopDungeonGeneratorTest, NoBossIsBehindSecrets) {
    auto addTo = [this](DungeonFlowNode* parent, Category category) {
        DungeonFlowNode* node = AddNode(parent, category);
        // The table has no rooms of these categories, so without a room of its own the node would
        // have none to take, and the floor could fail for the wrong reason.
        node->overrideExactRoom = MakeRoom(category, 9, 9);
        return node;
    };
    addTo(hub, Category::BOSS);
    DungeonFlowNode* secret = addTo(hub, Category::SECRET);
    EXPECT_TRUE(Generate(1));

    // The boss beside the secret room was fine. This one is reached from the hub only through the
    // secret room, with a normal room in between, so being further away doesn't help it.
    addTo(AddNode(secret, Category::NORMAL), Category::BOSS);
    ExpectError("No floor could be laid out");
    EXPECT_FALSE(Generate(1));
}

TEST_F(LoopDungeonGeneratorTest, TheSeedDecides) {
    auto fingerprint = [](const DungeonData* data) {
        // The hash covers the drawn map alone: shapes, places and the order of the rooms, which
        // their letters show, but not the enemies. Products wrap around at 32 bits, which is well
        // defined for unsigned numbers.
        uint32_t hash = 2166136261;
        for (char character : ToText(Draw(data))) hash = (hash ^ static_cast<uint8_t>(character)) * 16777619;
        return hash;
    };
    EXPECT_EQ(fingerprint(Generate(1)), 3072994361);
    EXPECT_EQ(fingerprint(Generate(2)), 488695652);
    // Bit by bit, while others draw numbers.
    Ref<LoopDungeonGenerator> generator = MakeGenerator(2);
    // The numbers drawn from Random between the steps must not change the floor, so it has to
    // match the one that seed 2 gave in one go. The result is in DeferredGeneratedData, as the
    // routine itself returns none.
    Routine generation = generator->GenerateDungeonLayoutDeferred();
    while (generation.Step()) Random::Value();
    EXPECT_EQ(fingerprint(generator->DeferredGeneratedData), 488695652);
}

// Whoever leaves meanwhile takes nothing of it along: what remains would be found when the program ends.
TEST_F(LoopDungeonGeneratorTest, MayBeGivenUpAtAnyMoment) {
    bool isDone = false;
    // The first round drops the routine before its first step, the next after one, and so on until
    // a round gets to the end. Each round starts anew with seed 2, so every place where the
    // routine pauses is left once.
    for (int steps = 0; !isDone; ++steps) {
        Ref<LoopDungeonGenerator> generator = MakeGenerator(2);
        Routine generation = generator->GenerateDungeonLayoutDeferred();
        for (int i = 0; i < steps && !isDone; ++i) isDone = !generation.Step();
    }
}

TEST_F(LoopDungeonGeneratorTest, LargeFloorsHaveSeveralLoopsAndWings) {
    // The second hub starts a loop of five rooms, itself included, and also leads to a wing of
    // two.
    DungeonFlowNode* secondHub = AddNode(AddNode(hub, Category::NORMAL), Category::HUB);
    DungeonFlowNode* loop = secondHub;
    for (int i = 0; i < 4; ++i) loop = AddNode(loop, Category::NORMAL);
    loop->loopTargetNodeGuid = secondHub->guidAsString;
    DungeonFlowNode* wing = AddNode(secondHub, Category::NORMAL);
    wing->isWarpWingEntrance = true;
    AddNode(wing, Category::REWARD);
    // A chain that ends at a room of the first loop, which a hallway has to join if it can.
    DungeonFlowNode* chain = AddNode(AddNode(hub, Category::NORMAL), Category::NORMAL);
    chain->loopTargetNodeGuid = flow->AllNodes()[5]->guidAsString;
    std::set<size_t> hallways;
    for (int seed = 1; seed <= 20; ++seed) {
        Ref<DungeonData> data = Generate(seed);
        // The wing can't be reached on foot from the rest, so two separate parts are right here.
        ExpectSound(data, 2);
        hallways.insert(data->rooms.size() - flow->AllNodes().size());
    }
    // The two loops take a hallway each, and the chain takes a third where one fits. Both counts
    // have to turn up among the 20 seeds, which shows that joining the chain is tried and that a
    // floor may also do without.
    EXPECT_EQ(hallways, (std::set<size_t>{2, 3}));
}

TEST_F(LoopDungeonGeneratorTest, RoomsAreAdded) {
    auto modifier = New<ProceduralFlowModifierData>();
    modifier->exactRoom = MakeRoom(Category::SPECIAL, 10, 8);
    modifier->exactSecondaryRoom = MakeRoom(Category::SPECIAL, 11, 8);
    modifier->framedCombatNodes = 1;
    flow->flowInjectionData = {modifier};
    for (auto [placement, isNextTo] :
         std::initializer_list<std::pair<Placement, Category>>{{Placement::BEFORE_ANY_COMBAT_ROOM, Category::NORMAL},
                                                               {Placement::END_OF_CHAIN, Category::REWARD},
                                                               {Placement::HUB_ADJACENT_NO_LINK, Category::HUB},
                                                               {Placement::COMBAT_FRAME, Category::NORMAL}}) {
        SCOPED_TRACE(static_cast<int>(placement));
        // The flow holds the same modifier throughout, and replacing its rules tries one placement
        // at a time with the same seed.
        modifier->placementRules = {placement};
        Ref<DungeonData> data = Generate(3);
        ExpectSound(data);
        auto added = std::ranges::find_if(data->rooms, [&](const Ref<RoomHandler>& room) {
            return room->area->prototypeRoom() == modifier->exactRoom.Get();
        });
        // The search gives the end of the list if the room is missing, which must not be
        // dereferenced below, so the test has to stop here.
        ASSERT_NE(added, data->rooms.end());
        EXPECT_TRUE(std::ranges::any_of((*added)->connectedRooms, [&](const Ref<RoomHandler>& room) {
            return room->area->PrototypeRoomCategory == isNextTo;
        }));
    }
}

TEST_F(LoopDungeonGeneratorTest, FloorsCanGrowDepthFirst) {
    // AddNode works on the flow of the fixture, so the new one has to take its place before the
    // first node is added. The old plan is left out entirely.
    flow = New<DungeonFlow>();
    flow->fallbackRoomTable = table;
    DungeonFlowNode* first = AddNode(nullptr, Category::NORMAL);
    flow->SetFirstNode(first);
    AddNode(AddNode(AddNode(first, Category::NORMAL), Category::HUB), Category::EXIT);
    // It has no parent, since the generator itself decides where a cap goes, among nodes that
    // receive them.
    DungeonFlowNode* cap = AddNode(nullptr, Category::REWARD);
    cap->capSubchain = cap->limitedCopiesOfSubchain = true;
    first->receivesCaps = true;
    VavovaveDungeonGenSettings settings{.flows = {flow}};
    settings.mandatoryExtraRooms = {{MakeRoom(Category::SPECIAL, 10, 8)}};
    auto generator = New<VavovaveDungeonGenerator>(settings);
    for (int seed = 1; seed <= 50; ++seed) {
        // This generator is given no seed and is used for all rounds, so seeding the shared random
        // numbers is what makes a round repeatable.
        OrvikRandom::InitializeWithSeed(seed);
        Ref<DungeonData> data = generator->GenerateDungeonLayout();
        ExpectSound(data);
        // Four nodes lead from the first room to the exit, and with the entrance and the extra
        // room that makes six. The cap would be a seventh, but isn't certain, hence at least.
        EXPECT_GE(data->rooms.size(), 6u);  // with the entrance and the extra room, and mostly the cap
    }
}
