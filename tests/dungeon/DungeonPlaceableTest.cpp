/*
 * Checks how a table of variants picks the object to place in a room. The fixture loads a level
 * for its player and entrance room, and Add fills an empty table with named prefabs, so that a
 * result can be told by its name. The choice depends on the player's curse, on the room's distance
 * from the entrance or on a direction, and each test varies one of these.
 */
#include "dungeon/prototypes/DungeonPlaceable.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

class DungeonPlaceableTest : public testing::Test {
protected:
    DungeonPlaceableTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        room = GameManager::Instance()->Dungeon()->data->Entrance;
    }

    void Add(const std::string& name, PlaceableDifficulty difficulty = PlaceableDifficulty::BASE) {
        GameObject* prefab = GameObject::Create(name);
        prefab->AddComponent<DungeonPlaceableBehaviour>()->difficulty = difficulty;
        auto variant = New<DungeonPlaceableVariant>();
        variant->nonDatabasePlaceable = prefab;
        table->variantTiers.push_back(variant);
    }

    // What the table gives in many attempts.
    std::set<std::string> ChooseOften() {
        std::set<std::string> names;
        // The choice is random, so the set of names over many attempts shows what is possible at
        // all.
        for (int i = 0; i < 100; ++i)
            if (DungeonPlaceableVariant* variant = table->SelectFromTiersFull())
                names.insert(variant->nonDatabasePlaceable->Name());
        return names;
    }

    // Curse is read from the primary player's stats, so the base value is set there and the next
    // choice already follows it.
    static void SetCurse(float curse) {
        PlayerStats& stats = *GameManager::Instance()->PrimaryPlayer()->stats;
        stats.SetBaseStatValue(PlayerStatsStatType::Curse, curse, GameManager::Instance()->PrimaryPlayer());
    }

    RoomHandler* room;
    Ref<DungeonPlaceable> table = New<DungeonPlaceable>();
};

TEST_F(DungeonPlaceableTest, GivesHarderThingsToTheCursed) {
    using Names = std::set<std::string>;
    Add("easy", PlaceableDifficulty::BASE);
    Add("hard", PlaceableDifficulty::HARD);
    EXPECT_EQ(ChooseOften(), (Names{"easy", "hard"}));
    // A little curse changes nothing yet. At 5 the easy variant drops out.
    SetCurse(2);
    EXPECT_EQ(ChooseOften(), (Names{"easy", "hard"}));
    SetCurse(5);
    EXPECT_EQ(ChooseOften(), Names{"hard"});
    // A curse of 10 asks for the hardest tier, but the table has none, so the hard variant is
    // taken instead of nothing. As soon as a hardest one is added, it alone is chosen.
    SetCurse(10);
    EXPECT_EQ(ChooseOften(), Names{"hard"}) << "there is nothing harder";
    Add("hardest", PlaceableDifficulty::HARDEST);
    EXPECT_EQ(ChooseOften(), Names{"hardest"});
}

TEST_F(DungeonPlaceableTest, KeepsLaterVariantsForLaterRooms) {
    for (const char* name : {"first", "second", "third"}) Add(name);
    table->roomSequential = true;
    // At distance 3 the first call takes index 1, the second of three variants. The second call
    // differs only in its argument 2 and places nothing, although a third variant exists.
    room->distanceFromEntrance = 3;
    int index;
    EXPECT_TRUE(table->InstantiateObject(room, {3, 3}, index, 1, false, false));
    EXPECT_EQ(index, 1);
    EXPECT_FALSE(table->InstantiateObject(room, {3, 3}, index, 2, false, false));
}

TEST_F(DungeonPlaceableTest, FindsTheDoorForEachSide) {
    using enum DungeonDataDirection;
    auto nameFor = [&](DungeonPlaceable* placeable, DungeonDataDirection direction) {
        const GameObject* placed = placeable->InstantiateObjectDirectional(room, {3, 3}, direction);
        return placed ? placed->Name() : "";
    };
    auto* gates = OrvikResources::Load<DungeonPlaceable>("dungeons/base_castle:Doors/Gates");
    // These gates share one variant between opposite sides, unlike the table below.
    for (DungeonDataDirection direction : {NORTH, SOUTH}) EXPECT_EQ(nameFor(gates, direction), "Gate(Clone)");
    for (DungeonDataDirection direction : {EAST, WEST}) EXPECT_EQ(nameFor(gates, direction), "SideGate(Clone)");

    // Four variants are taken in the order north, east, south, west. A diagonal has no variant, so
    // nothing is placed.
    for (const char* name : {"north", "east", "south", "west"}) Add(name);
    EXPECT_EQ(nameFor(table, SOUTH), "south(Clone)");
    EXPECT_EQ(nameFor(table, WEST), "west(Clone)");
    EXPECT_EQ(nameFor(table, NORTHEAST), "");
}
