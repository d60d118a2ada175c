/*
 * Builds rooms with RobotVekk and its features, and checks what ends up in their cells. Develop
 * runs a single feature over a whole room, and Draw turns the result into text that can be
 * compared with a drawing. The last test has RuntimeProcessIdea make whole rooms from the same
 * idea. Choices come from the generator in OrvikRandom, so it must be seeded before anything is
 * built.
 */
#include "dungeon/prototypes/RobotVekk.h"

#include <gtest/gtest.h>

#include "core/OrvikRandom.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/RobotRoomFeature.h"
#include "dungeon/prototypes/RobotVekkIdea.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "engine/content/Pack.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"

using FeatureType = RobotVekkRobotFeatureType;

class RobotVekkTest : public testing::Test {
protected:
    RobotVekkTest() {
        GameManager::EnsureExistence();
        std::string traps = "type: DungeonPlaceable\nvariantTiers:\n";
        // Twelve equal tiers, so that a tier chosen by any index from 0 to 11 is there.
        for (int i = 0; i < 12; ++i) traps += "  - {nonDatabasePlaceable: Trap}\n";
        Pack::Make("orvik_resources_001",
                   {{"Trap.template.yaml", "components: [DungeonPlaceableBehaviour]"},
                    {"RobotVekkTraps.asset.yaml", traps},
                    {"RobotTableHorizontal.asset.yaml", "{type: DungeonPlaceable, width: 2, height: 1}"},
                    {"RobotTableVertical.asset.yaml", "{type: DungeonPlaceable, width: 1, height: 2}"}});
        OrvikRandom::InitializeWithSeed(1);
    }
    // The generator is reached through a static call and would otherwise outlast the fixture with
    // its seed.
    ~RobotVekkTest() override { OrvikRandom::GeneratorRandom().reset(); }

    // From the north; # is a wall, o a pit, and digits are the numbers of objects.
    static std::string Draw(PrototypeDungeonRoom* room) {
        std::string text;
        for (int y = room->Height() - 1; y >= 0; --y) {
            for (int x = 0; x < room->Width(); ++x) {
                const PrototypeDungeonRoomCellData& cell = *room->GetCellDataAtPoint(x, y);
                char type = cell.state == CellType::WALL ? '#' : cell.state == CellType::PIT ? 'o' : '.';
                // An object hides the ground below it, and one that covers several cells shows its
                // digit in each. Digits end at index 9; later ones become the characters that
                // follow, which still serves to compare two drawings.
                text += cell.IsOccupied() ? static_cast<char>('0' + cell.placedObjectJorrickIndex) : type;
            }
            text += '\n';
        }
        return text;
    }

    Ref<PrototypeDungeonRoom> Develop(FeatureType type, IntVector2 size) {
        auto room = New<PrototypeDungeonRoom>();
        room->m_width = size.x;
        room->m_height = size.y;
        std::unique_ptr<RobotRoomFeature> feature = RobotRoomFeature::GetFeatureFromType(type);
        // The feature takes its zone from here, so this has to come before Develop.
        feature->LocalDimensions = size;
        feature->Develop(room, idea);
        return room;
    }

    RobotVekkIdea idea{.UseWallSawblades = true, .UseFloorSpikeTraps = true, .UseMineCarts = true};
};

TEST_F(RobotVekkTest, FeaturesFillTheirZones) {
    struct Case {
        FeatureType type;
        IntVector2 size;
        std::string drawing;
    };
    // Numbers show the order of placing. The square goes column by column from the south and
    // leaves out its middle: 0, 1, 2 at x = 2, then 3 and 4, then 5 to 7. The plus lays its row
    // first, 0 to 4, then the cells south and north of its centre. Each upright table covers two
    // cells, so its digit appears twice.
    for (const Case& expected : std::vector<Case>{
             {FeatureType::COLUMN_SAWBLADE,
              {8, 8},
              "........\n........\n........\n...##...\n...0#...\n........\n........\n........\n"},
             {FeatureType::TRAP_SQUARE, {7, 7}, ".......\n.......\n..247..\n..1.6..\n..035..\n.......\n.......\n"},
             {FeatureType::TRAP_PLUS, {5, 3}, "..6..\n01234\n..5..\n"},
             {FeatureType::PIT_INNER,
              {10, 8},
              "..........\n..........\n...oooo...\n...oooo...\n...oooo...\n...oooo...\n..........\n..........\n"},
             {FeatureType::TABLES_EDGE,
              {12, 8},
              "............\n............\n............\n...0....1...\n...0....1...\n............\n............\n......"
              "......\n"},
         })
        EXPECT_EQ(Draw(Develop(expected.type, expected.size)), expected.drawing);
}

TEST_F(RobotVekkTest, MoversFollowTheirPaths) {
    Ref<PrototypeDungeonRoom> room = Develop(FeatureType::MINES_DOUBLE_CART, {9, 9});
    ASSERT_EQ(room->paths.size(), 1u);
    std::vector<IntVector2> nodes;
    for (const SerializedPathNode& node : room->paths[0]->nodes) nodes.push_back(node.position);
    EXPECT_EQ(nodes, (std::vector<IntVector2>{{1, 1}, {8, 1}, {8, 8}, {1, 8}}));
    ASSERT_EQ(room->placedObjects.size(), 2u);
    EXPECT_EQ(room->placedObjects[1]->assignedPathIDx, 0);
    // Both carts share the one path. The second must stand on the very node at which it is to
    // start, or it would jump when it begins to move.
    EXPECT_EQ(nodes[room->placedObjects[1]->assignedPathStartNode].ToVector2(), room->placedObjectPositions[1]);
}

TEST_F(RobotVekkTest, RoomsHaveEnemiesWhereTheyCanStand) {
    auto enemy = New<DungeonPlaceable>();
    enemy->width = enemy->height = 1;
    idea.ValidEasyEnemyPlaceables = {enemy};
    int enemies = 0;
    for (IntVector2 size : {IntVector2(4, 4), {7, 7}, {10, 5}, {5, 10}, {16, 12}, {25, 14}}) {
        for (int seed = 0; seed < 20; ++seed) {
            OrvikRandom::InitializeWithSeed(seed);
            Ref<PrototypeDungeonRoom> room = RobotVekk::RuntimeProcessIdea(idea, size);
            ASSERT_EQ(IntVector2(room->Width(), room->Height()), size);
            EXPECT_TRUE(room->DoesUnsealOnClear());
            for (const PrototypePlacedObjectData* object : room->placedObjects) {
                // Compared by identity: traps and tables are in the same list and are passed over.
                if (object->placeableContents != enemy) continue;
                ++enemies;
                IntVector2 cell(object->contentsBasePosition);
                EXPECT_EQ(room->GetCellDataAtPoint(cell.x, cell.y)->state, CellType::FLOOR);
                EXPECT_NE(room->GetCellDataAtPoint(cell.x, cell.y - 1)->state, CellType::WALL);
            }
            // The same seed has to give the same room again, so nothing in the making may draw on
            // another source of chance.
            OrvikRandom::InitializeWithSeed(seed);
            EXPECT_EQ(Draw(RobotVekk::RuntimeProcessIdea(idea, size)), Draw(room));
        }
    }
    // Six sizes with 20 seeds make 120 rooms. This keeps the checks in the loop from passing
    // merely because hardly any enemies were placed.
    EXPECT_GT(enemies, 200);
}
