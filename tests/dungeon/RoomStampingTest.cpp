/*
 * Stamps small drawn rooms into a floor of solid wall and checks what becomes of the cells. A room
 * is first placed, which only lists it with the floor, then joined to another if a passage is
 * wanted, and at last written, which changes the cells. The results are read back from the floor,
 * as a picture or cell by cell, or from the room's own handler. The floor is new for each test, so
 * expected coordinates follow from where the rooms were placed.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DrawnRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/content/Pack.h"
#include "run/GameManager.h"
#include "showroom/HandMadeRoom.h"

namespace {
using FloorType = CellVisualDataCellFloorType;

// Authored rooms come into the cells of a floor that is all wall.
class RoomStampingTest : public testing::Test {
protected:
    // Everything starts as wall, 30 by 16 cells, so whatever else a test finds has come from a
    // room. The one material stands at index 0, where a test later changes it.
    RoomStampingTest() {
        GameManager::EnsureExistence();
        floor = GameObject::Create("Floor")->AddComponent<Dungeon>();
        floor->data = GridOf(CellRows(16, std::string(30, '#')));
        floor->roomMaterialDefinitions = {New<DungeonMaterial>()};
    }

    // The size leaves out the outer ring of the drawing: "Left" is drawn 7 by 6 but covers 5 by 4
    // cells from its base, with its walls around them. No cell changes here, so rooms can still be
    // joined before they are written.
    RoomHandler* Place(DrawnRoom* prototype, IntVector2 at) {
        auto area = New<CellArea>(at, IntVector2(prototype->Width(), prototype->Height()), 0);
        area->SetPrototypeRoom(prototype);
        return floor->data->rooms.emplace_back(New<RoomHandler>(area));
    }

    // By their first exits.
    static void Join(RoomHandler* first, RoomHandler* second) {
        // Both exits must exist before either can be linked to the other, hence the two loops.
        // Each prototype needs at least one exit.
        std::array<Ref<RuntimeRoomExitData>, 2> exits;
        for (int i = 0; i < 2; ++i)
            exits[i] = New<RuntimeRoomExitData>((i == 0 ? first : second)->area->prototypeRoom()->exitData.exits[0]);
        for (int i = 0; i < 2; ++i) {
            exits[i]->linkedExit = exits[1 - i];
            // Three cells from each side make the passage of six in the first test: x = 8 to 10
            // and 11 to 13.
            exits[i]->referencedExit->exitLength = 3;
        }
        first->RegisterConnectedRoom(second, exits[0]);
        second->RegisterConnectedRoom(first, exits[1]);
    }

    // + is a passage.
    CellRows Picture(IntVector2 corner, IntVector2 size) const {
        CellRows rows;
        // The highest y comes first, so that the result reads like a drawing with north on top.
        for (int y = corner.y + size.y - 1; y >= corner.y; --y) {
            std::string& row = rows.emplace_back();
            for (int x = corner.x; x < corner.x + size.x; ++x) {
                const CellData& cell = *floor->data->GetCellSafe(x, y);
                // An exit cell shows as + whatever its type, because it is asked about first.
                row += cell.isExitCell               ? '+'
                       : cell.type == CellType::WALL ? '#'
                       : cell.type == CellType::PIT  ? 'o'
                                                     : '.';
            }
        }
        return rows;
    }

    Dungeon* floor;
};
}  // namespace

TEST_F(RoomStampingTest, RoomsAndThePassageBetweenThemComeIntoTheFloor) {
    Ref<DrawnRoom> left = DrawnRoom::Create("Left", {"#######", "#.....#", "#.o...A", "#.....A", "#.....#", "#######"});
    Ref<DrawnRoom> right = DrawnRoom::Create("Right", {"######", "A....#", "A....#", "######"});
    RoomHandler *first = Place(left, {3, 5}), *second = Place(right, {14, 6});
    second->distanceFromEntrance = 1;
    Join(first, second);
    first->WriteRoomData(floor->data);
    second->WriteRoomData(floor->data);
    EXPECT_EQ(Picture({2, 4}, {17, 6}), (CellRows{"#################",  //
                                                  "#.....###########",  //
                                                  "#.o...++++++....#",  //
                                                  "#.....++++++....#",  //
                                                  "#.....###########",  //
                                                  "#################"}));
    EXPECT_EQ(first->GetExitDefinitionForConnectedRoom(second), second->GetExitDefinitionForConnectedRoom(first));
    EXPECT_TRUE(first->Epicenter.IsWithin({4, 6}, {7, 7})) << first->Epicenter.ToString();
    EXPECT_TRUE(first->ContainsPosition({8, 7}));
    EXPECT_EQ(floor->data->GetCellSafe(3, 11)->nearestRoom, first) << "the wall behind its face";
    // The floor of the room ends at y = 8, three rows below this cell, yet the distance is 1: the
    // two rows of the wall's face do not count.
    EXPECT_EQ(floor->data->GetCellSafe(3, 11)->distanceFromNearestRoom, 1);
}

TEST_F(RoomStampingTest, CellsFollowTheMaterialAndTheExitsThatAreUsed) {
    auto room = New<DrawnRoom>();
    room->SetName("Special");
    PrototypeDungeonRoomCellData cell;
    cell.state = CellType::FLOOR;
    for (auto [name, type] : {std::pair("i", FloorType::Ice), {"w", FloorType::Water}}) {
        cell.appearance.OverrideFloorType = type;
        room->cells[name] = cell;
    }
    // Assigning the whole cell drops the water left over from the loop.
    cell = {.state = CellType::FLOOR, .conditionalOnParentExit = true, .parentExitIndex = 0};
    room->cells["u"] = cell;
    cell.conditionalCellIsPit = true;
    room->cells["p"] = cell;
    room->cells["b"] = {.state = CellType::WALL, .breakable = true};
    room->rows = {"##A####", "#iwupb#", "#.....#", "#######"};
    room->WhenLoaded();

    Place(room, {3, 3})->WriteRoomData(floor->data);
    // Nothing is joined to this room, so exit 0 is not in use and the conditional cells do not
    // become floor: u at x = 5 is wall and p at x = 6 is a pit. The breakable wall b at x = 7
    // comes out as floor.
    EXPECT_EQ(Picture({2, 3}, {7, 2}), (CellRows{"#..#o.#", "#.....#"}));
    auto typeAt = [this](int x) { return floor->data->GetCellSafe(x, 4)->cellVisualData.floorType; };
    EXPECT_EQ(typeAt(3), FloorType::Stone) << "the material has no ice";
    EXPECT_EQ(typeAt(4), FloorType::Water);

    // The floor type is settled while a room is written, so the change shows in a room placed
    // afterwards.
    floor->roomMaterialDefinitions[0]->supportsIceSquares = true;
    Place(room, {13, 3})->WriteRoomData(floor->data);
    EXPECT_EQ(typeAt(13), FloorType::Ice);
}

TEST_F(RoomStampingTest, WhatComesWithAWaveStandsThereFromTheBeginning) {
    GameObject* crate = LoadTemplate(
        "{name: Crate, components: [DungeonPlaceableBehaviour: {isPassable: false, "
        "placeableWidth: 2}]}");
    Ref<DrawnRoom> hall = DrawnRoom::Create("Hall", {"########", "#......#", "#......#", "########"});
    auto wave = New<PrototypeRoomObjectLayer>();
    wave->layerIsReinforcementLayer = true;
    for (const char* guid : {"5b1f0c3a7d2e4986a04c9be71d35f812", "", "5b1f0c3a7d2e4986a04c9be71d35f812"}) {
        auto object = New<PrototypePlacedObjectData>();
        object->enemyBehaviourGuid = guid;
        if (object->enemyBehaviourGuid.empty())
            object->nonenemyBehaviour = crate->GetComponent<DungeonPlaceableBehaviour>();
        wave->placedObjects.push_back(object);
        wave->placedObjectBasePositions.emplace_back(3, 1);
    }
    hall->additionalObjectLayers = {wave};

    RoomHandler* room = Place(hall, {5, 5});
    room->WriteRoomData(floor->data);
    ASSERT_EQ(room->remainingReinforcementLayers.size(), 1u);
    // Two of the three objects wait in the wave; the crate is already a child of the room.
    EXPECT_EQ(room->remainingReinforcementLayers[0]->placedObjects.size(), 2u);
    ASSERT_EQ(room->hierarchyParent->ChildCount(), 1);
    // Base (5, 5) and position (3, 1) give (8, 6), with y repeated as depth. Being two wide, the
    // crate blocks x = 8 and 9 but not 10.
    EXPECT_EQ(room->hierarchyParent->Child(0)->Position(), Vector3(8, 6, 6));
    EXPECT_FALSE(floor->data->GetCellSafe(9, 6)->IsPassable());
    EXPECT_TRUE(floor->data->GetCellSafe(10, 6)->IsPassable());
}

TEST_F(RoomStampingTest, LightsHangOnLongWallsAndAreSpacedOut) {
    // The lights are in cells of the room, where y = 4 is the uppermost of five rows. A width of 9
    // holds two lights, 4 apart, and a width of 3 holds none.
    struct {
        int width, radius;
        std::vector<IntVector2> lights;  // of the northern wall
    } cases[] = {{9, 4, {{2, 4}, {6, 4}}}, {5, 3, {{2, 4}}}, {3, 3, {}}};
    int x = 2;
    for (const auto& [width, radius, lights] : cases) {
        std::string wall(width + 2, '#'), row = "#" + std::string(width, '.') + "#";
        Ref<DrawnRoom> prototype = DrawnRoom::Create("Room", {wall, row, row, row, row, row, wall});
        RoomHandler* room = Place(prototype, {x, 4});
        room->WriteRoomData(floor->data);
        TilemapDecoSettings deco;
        deco.lightOverlapRadius = radius;
        deco.nearestAllowedLight = 1;
        std::vector<IntVector2> found = room->GatherOptimalLightPositions(deco);
        std::erase_if(found, [](IntVector2 light) { return light.y != 4 || light.x == 0; });
        EXPECT_EQ(found, lights) << width;
        // Two columns of wall stay between neighbours: the rooms start at x = 2, 13 and 20, and
        // the last one ends at 22, within the floor.
        x += width + 2;
    }
}
