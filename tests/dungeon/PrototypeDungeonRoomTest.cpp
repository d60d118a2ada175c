/*
 * Checks how a room drawn in characters becomes a PrototypeDungeonRoom, and how it behaves when it
 * is stored, edited and mirrored. Several tests draw a small room, change it, and compare the
 * cells, pits, exits and objects that must stay in step. Rows are written from north to south
 * while y grows northwards. Cells are counted from inside the outer wall, but exits count the wall
 * too, so the same place is (0, 0) as a cell and (1, 1) as an exit position.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/prototypes/DrawnRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "engine/content/Pack.h"
#include "engine/content/Resources.h"
#include "engine/math/Random.h"

using enum DungeonDataDirection;

// Hall holds the drawing and some letters of its own, and names Letters for the shared ones. Both
// define d and e, so the checks show which wins: d must be Hall's wall, not a second pit.
TEST(PrototypeDungeonRoomTest, RoomsAreDrawnInCharacters) {
    Pack::Make("rooms", {{"Hall.asset.yaml", R"(
type: DrawnRoom
GUID: hall
rows:
  - "#####bb##"
  - "#~w.W..$#"
  - "A..oo..e#"
  - "A.wo...d#"
  - "#########"
letters: Letters
exits: {b: {exitGroup: B, exitType: EXIT_ONLY}}
objects:
  e: {enemyBehaviourGuid: nobody, layer: 1}
cells:
  d: {state: WALL, diagonalWallType: NORTHEAST}
)"},
                         {"Letters.asset.yaml",
                          "{type: RoomLetters, enemies: {w: somebody}, objects: {e: {spawnChance: 0}}, "
                          "cells: {\"~\": {state: FLOOR, doesDamage: true}, d: {state: PIT}}}"}});
    auto* room = Resources::Load<PrototypeDungeonRoom>("rooms:Hall");
    ASSERT_TRUE(room);
    // The drawing is 9 by 5 with its outer wall, which leaves 7 by 3 cells. Counting from 0 at the
    // upper left, column c of row r is cell (c - 1, 3 - r), so the d in column 7 of row 3 is (6,
    // 0).
    EXPECT_EQ(IntVector2(room->Width(), room->Height()), IntVector2(7, 3));
    EXPECT_EQ(room->GetCellDataAtPoint(6, 0)->diagonalWallType, DiagonalWallType::NORTHEAST);
    EXPECT_TRUE(room->GetCellDataAtPoint(0, 2)->doesDamage) << "ground that all rooms of the floor know";
    EXPECT_EQ(room->rewardChestSpawnPosition, IntVector2(6, 2));
    ASSERT_EQ(room->pits.size(), 1u);
    EXPECT_EQ(room->pits[0].containedCells.size(), 3u);
    EXPECT_FALSE(room->GetCellDataAtPoint(6, 1)->IsOccupied());
    EXPECT_TRUE(room->GetCellDataAtPoint(6, 1)->IsOccupiedAtLayer(0));
    // The lower w is drawn at (1, 0), right above the south wall, but is stored one cell higher,
    // at (1, 1).
    EXPECT_EQ(room->placedObjectPositions, (std::vector<Vector2>{{1, 1}, {1, 2}})) << "no enemy stands behind a wall";
    EXPECT_EQ(room->placedObjects[0]->enemyBehaviourGuid, "somebody");
    const PrototypeRoomObjectLayer& wave = *room->additionalObjectLayers[0];
    EXPECT_TRUE(wave.layerIsReinforcementLayer);
    EXPECT_EQ(wave.placedObjectBasePositions, (std::vector<Vector2>{{3, 2}, {6, 1}}));
    EXPECT_EQ(wave.placedObjects[1]->enemyBehaviourGuid, "nobody") << "what the room says goes before its letters";

    ASSERT_EQ(room->exitData.exits.size(), 2u);
    const PrototypeRoomExit* west = room->exitData.exits[0];
    EXPECT_EQ(west->exitDirection, WEST);
    EXPECT_EQ(west->containedCells, (std::vector<Vector2>{{0, 1}, {0, 2}}));
    const PrototypeRoomExit* north = room->exitData.exits[1];
    EXPECT_EQ(north->exitDirection, NORTH);
    EXPECT_EQ(north->exitGroup, PrototypeRoomExitExitGroup::B);
    EXPECT_TRUE(room->GetExitsMatchingDirection(NORTH, PrototypeRoomExitExitType::ENTRANCE_ONLY).empty());
    EXPECT_EQ(room->GetExitsMatchingDirection(WEST, PrototypeRoomExitExitType::ENTRANCE_ONLY).size(), 1u);
}

TEST(PrototypeDungeonRoomTest, CorridorsBeginAtExits) {
    struct Case {
        DungeonDataDirection direction;
        std::vector<Vector2> cells;
        int length;
        IntVector2 attachPoint, origin, halfway;
    };
    // The attach point is the lowest or leftmost cell, in whatever order the cells are listed. To
    // the east, a length of 5 reaches from x = 8 to 8 + 5 - 1 = 12, with 10 halfway. In the north
    // and south cases the halfway point is the origin itself, and even a length of 1 leads from y
    // = 9 to 11.
    for (const Case& each : {Case{EAST, {{8, 3}, {8, 4}, {8, 2}}, 5, {8, 2}, {12, 2}, {10, 2}},
                             Case{NORTH, {{4, 9}, {3, 9}}, 1, {3, 9}, {3, 11}, {3, 11}},
                             Case{SOUTH, {{5, 0}}, 3, {5, 0}, {5, -3}, {5, -3}}}) {
        auto exit = New<PrototypeRoomExit>(each.direction, Vector2());
        exit->containedCells = each.cells;
        EXPECT_EQ(exit->GetExitAttachPoint(), each.attachPoint);
        EXPECT_EQ(exit->GetExitOrigin(each.length), each.origin);
        EXPECT_EQ(exit->GetHalfExitAttachPoint(each.length), each.halfway);
        EXPECT_EQ(exit->exitLength, 3);
    }
}

TEST(PrototypeDungeonRoomTest, TakesUpItsWallsToo) {
    Random::Seed(5);
    float next = Random::Value();
    Random::Seed(5);
    auto room =
        DrawnRoom::Create("Cell", {"#######", "#.....#", "#.....#", "#.....#", "#.....#", "#.....#", "#######"});
    EXPECT_EQ(Random::Value(), next);  // making it has disturbed nobody
    const std::vector<IntVector2>* footprint = room->GetCellRepresentationIncFacewalls();
    ASSERT_TRUE(footprint);
    // Five by five cells grow to seven columns and nine rows, with one row of wall below and three
    // above: 7 * 9 = 63.
    EXPECT_EQ(footprint->size(), 63u);
    for (IntVector2 cell : *footprint) EXPECT_TRUE(cell.IsWithin({-1, -1}, {5, 7}));

    // The footprint is reached through a pointer into data that the update may rewrite, so only a
    // copy can show a change.
    std::vector<IntVector2> before = *footprint;
    room->UpdatePrecalculatedData();
    EXPECT_EQ(*footprint, before);
    ExpectError("IS MISSING PRECALCULATED DATA");
    EXPECT_FALSE(New<PrototypeDungeonRoom>()->GetCellRepresentationIncFacewalls());
}

TEST(PrototypeDungeonRoomTest, StaysTheSameWhenStored) {
    auto room = DrawnRoom::Create("Store", {"#####", "#.o.#", "#.#.#", "#####"});
    // In a room three cells wide, (0, 1) has the index 1 * 3 + 0 = 3. Only this cell with its
    // light stamp is listed; the plain wall and pit are not.
    room->GetCellDataAtPoint(0, 1)->lightStampIndex = 2;
    room->StoreCells();
    EXPECT_EQ(room->m_serializedCellDataIndices, std::vector{3});
    std::vector<PrototypeDungeonRoomCellData> cells = room->FullCellData();
    room->PrototypeDungeonRoom::WhenLoaded();
    EXPECT_EQ(room->FullCellData(), cells);
}

TEST(PrototypeDungeonRoomTest, PitsJoinAndPart) {
    auto room = DrawnRoom::Create("Pits", {"#######", "#o...o#", "#o...o#", "#######"});
    EXPECT_EQ(room->pits.size(), 2u);
    // Two pits of two cells and a bridge of three make one pit of 7. Without (2, 0) it falls into
    // two of three cells, so a removal must look again at what still touches.
    IntVector2 bridge[] = {{1, 0}, {2, 0}, {3, 0}};
    room->HandlePitCellsAddition(bridge);
    ASSERT_EQ(room->pits.size(), 1u);
    EXPECT_EQ(room->pits[0].containedCells.size(), 7u);
    room->HandlePitCellsRemoval(std::array{IntVector2(2, 0)});
    EXPECT_EQ(room->pits.size(), 2u);
    EXPECT_EQ(room->GetPitEntryFromPosition({1, 0})->containedCells.size(), 3u);
}

TEST(PrototypeDungeonRoomTest, ExitsAndObjectsFollowTheCells) {
    auto room = DrawnRoom::Create("Edited", {"#####", "#...A", "#...#", "#...#", "#####"});
    auto object = New<PrototypePlacedObjectData>();
    object->contentsBasePosition = {1, 2};
    object->linkedTriggerAreaIDs = {0, 1, 2};
    room->placedObjects = {object};
    room->placedObjectPositions = {{1, 2}};
    room->exitData.exits[0]->exitGroup = PrototypeRoomExitExitGroup::C;

    // The room grows from 3 to 5 columns and its content moves 2 to the right. The object goes
    // from (1, 2) to (3, 2), both in itself and in placedObjectPositions, and the exit from (4, 3)
    // to (6, 3).
    room->TranslateAndResize(5, 3, 2, 0);
    EXPECT_EQ(room->GetCellDataAtPoint(1, 1)->state, CellType::WALL);
    EXPECT_EQ(room->GetExitDataAtPoint(6, 3)->exitGroup, PrototypeRoomExitExitGroup::C);
    EXPECT_TRUE(room->CheckRegionOccupied(3, 2, 1, 1));
    room->DeleteRow(0);
    EXPECT_EQ(room->Height(), 2);
    EXPECT_EQ(object->contentsBasePosition, Vector2(3, 1));
    EXPECT_EQ(room->placedObjectPositions[0], Vector2(3, 1));
    EXPECT_TRUE(room->GetExitDataAtPoint(6, 2));
    room->DeleteRow(1);
    EXPECT_FALSE(room->GetExitDataAtPoint(6, 2));

    for (int i = 0; i < 3; ++i) room->AddEventTriggerArea({});
    // The ids are indices of areas: the link to 1 is dropped, and 2 becomes 1.
    room->RemoveEventTriggerArea(room->eventTriggerAreas[1]);
    EXPECT_EQ(object->linkedTriggerAreaIDs, (std::vector{0, 1}));
}

TEST(PrototypeDungeonRoomTest, MirrorsEverythingInIt) {
    auto room = DrawnRoom::Create("Left", {"#######", "#....$#", "#..o..A", "#######"});
    room->GUID = "left";
    room->GetCellDataAtPoint(0, 0)->diagonalWallType = DiagonalWallType::NORTHEAST;
    auto mover = New<PrototypePlacedObjectData>();
    mover->contentsBasePosition = {1, 0};
    // A position is the left edge of an object, so its width counts when it is mirrored: in a room
    // of 5, x = 1 with a width of 3 becomes 5 - 1 - 3 = 1. The path node has to follow the same
    // rule, as it would land on 3 if it were mirrored like a single cell.
    mover->fieldData = {{.fieldName = "ZavirConfigurableWidth", .floatValue = 3}};
    mover->assignedPathIDx = 0;
    room->placedObjects = {mover};
    room->placedObjectPositions = {{1, 0}};
    EXPECT_TRUE(PrototypeDungeonRoom::IsValidMirrorTarget(room));
    room->paths = {New<SerializedPath>(IntVector2(1, 0))};
    EXPECT_FALSE(PrototypeDungeonRoom::IsValidMirrorTarget(room));

    Ref<PrototypeDungeonRoom> mirror = PrototypeDungeonRoom::MirrorRoom(room);
    EXPECT_EQ(mirror->MirrorSource, room);
    EXPECT_EQ(mirror->GUID, "");
    EXPECT_EQ(mirror->GetCellDataAtPoint(4, 0)->diagonalWallType, DiagonalWallType::NORTHWEST);
    EXPECT_EQ(mirror->rewardChestSpawnPosition, IntVector2(0, 1));
    EXPECT_TRUE(mirror->GetPitEntryFromPosition({2, 0}));
    EXPECT_EQ(mirror->GetExitDataAtPoint(0, 1)->exitDirection, WEST);
    EXPECT_EQ(mirror->placedObjects[0]->contentsBasePosition, Vector2(1, 0));
    EXPECT_EQ(mirror->placedObjectPositions[0], Vector2(1, 0));
    EXPECT_EQ(mirror->paths[0]->nodes[0].position, IntVector2(1, 0));
    EXPECT_EQ(room->placedObjects[0], mover);
    EXPECT_TRUE(mirror->GetCellRepresentationIncFacewalls());
}

// The top of a wall hides half of the cell behind it, which leaves too little room to come in from the side.
TEST(PrototypeDungeonRoomTest, NoWallStandsRightBelowAnUpperDoor) {
    int rooms = 0;
    for (const std::string& pack : Pack::AllNames()) {
        if (!pack.starts_with("dungeons/")) continue;
        for (const DrawnRoom* room : Pack::Open(pack)->LoadEach<DrawnRoom>()) {
            ++rooms;
            // Whatever is not # in the top row counts as a door, and row 2 is the second row of
            // cells below it. Each room needs at least three rows, with row 2 as long as row 0.
            for (size_t x = 0; x < room->rows[0].size(); ++x)
                EXPECT_FALSE(room->rows[0][x] != '#' && room->rows[2][x] == '#') << pack << " " << room->Name();
        }
    }
    // Without this the test would also pass if no room were found.
    EXPECT_GT(rooms, 50);
}
