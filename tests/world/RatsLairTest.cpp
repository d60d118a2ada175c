/*
 * Checks the maze, the row of rooms, the rooms of portals, the hoard and the trapdoor, each in a
 * scene of its own that Begin loads. EnterRoom changes the hero's room by force, while WalkOut
 * only moves him to the end of a passage and leaves the rest to the room. The right ways are asked
 * of the maze or of GameManager and not written down here, so the tests hold for other solutions
 * too.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeRoomExit.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/scene/Scene.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/InteractableLock.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/elevators/WarpWingPortalController.h"
#include "world/secrets/RedudizaruzIvuMazeSystemController.h"

using Direction = DungeonDataDirection;

// Until the hero has been brought to where the scene begins.
static void Begin(const char* scene) {
    Scenes::Load(scene);
    WaitForFloor();
    RunFrames(60);
}

static GameManager& Game() { return *GameManager::Instance(); }

static RoomHandler* FindRoom(const std::string& name) {
    // Several rooms can share a name; the first one wins, and null means there is none.
    for (RoomHandler* room : Game().Dungeon()->data->rooms)
        if (room->GetRoomName() == name) return room;
    return nullptr;
}

static void EnterRoom(RoomHandler* room) {
    PlayerController* hero = Game().PrimaryPlayer();
    hero->WarpToPoint(room->GetCenterCell().ToCenterVector2());
    // Sets the room at once instead of waiting until his new place is noticed. Whoever listens to
    // the change may then move him on within the three frames.
    hero->ForceChangeRoom(room);
    RunFrames(3);
}

// As if he had walked through the passage on that side.
static std::string LeaveTowards(Direction side) {
    const RoomHandler* room = Game().PrimaryPlayer()->CurrentRoom();
    for (const auto& [exit, definition] : room->exitDefinitionsByExit) {
        if (definition->GetDirectionFromRoom(room) != side) continue;
        // The room may be at either end of the passage, so the one at the other end is taken.
        EnterRoom(definition->upstreamRoom == room ? definition->downstreamRoom : definition->upstreamRoom);
        // Asked anew, since the maze may have sent him elsewhere than through that passage.
        return Game().PrimaryPlayer()->CurrentRoom()->GetRoomName();
    }
    return "nowhere";
}

TEST(RatsLairTest, OnlyOneWayLeadsThroughTheMaze) {
    constexpr const char *kRoom = "RAT_MAZE", *kFirst = "RAT_MAZE_FIRST", *kTrap = "RedudizaruzIvu_FailRoom";
    Begin("maze");
    RoomHandler* entrance = Game().Dungeon()->data->Entrance;
    auto* maze = FindFirst<RedudizaruzIvuMazeSystemController>();
    ASSERT_TRUE(maze);
    // Neither number is a room of the maze, and the cases below have to work as if nothing had
    // been said.
    for (int room : {-1, 100}) maze->HandleContinuance(Game().PrimaryPlayer(), room);  // as a peer might say

    struct Case {
        std::string steps;  // r is right, x wrong
        const char* end;
    };
    // Six right steps in a row lead out. One wrong step starts the count again, so rrx needs six
    // more. After a second wrong one the next step ends in the trap, right or wrong: the third in
    // xxr, the fourth in xrxr and xrxx.
    for (const Case& way : {Case{"rrrrrr", "Threshold"}, Case{"xrrrrrr", "Threshold"}, Case{"rrxrrrrrr", "Threshold"},
                            Case{"rrr", kRoom}, Case{"xxr", kTrap}, Case{"xrxr", kTrap}, Case{"xrxx", kTrap}}) {
        // Going back to the entrance and in again by the first room starts each case afresh.
        EnterRoom(entrance);
        EnterRoom(FindRoom(kFirst));
        std::string name;
        for (char step : way.steps) {
            // There must be a right way before each step, so a case can't have ended in the trap
            // or at the goal too early.
            ASSERT_TRUE(maze->RightWay()) << way.steps;
            const Direction right = *maze->RightWay();
            // A wrong way is north, or south where north is right. Both are taken to have an exit,
            // else the name would be nowhere.
            name = LeaveTowards(step == 'r' ? right : right == Direction::NORTH ? Direction::SOUTH : Direction::NORTH);
        }
        EXPECT_EQ(name, way.end) << way.steps;
        // The view makes this compare the text and not two pointers.
        EXPECT_EQ(maze->IsActive(), way.end == std::string_view(kRoom)) << way.steps;
    }
}

// To the end of the passage on that side; the room takes him from there.
static std::string WalkOut(Direction side) {
    PlayerController* hero = Game().PrimaryPlayer();
    const RoomHandler* room = hero->CurrentRoom();
    const Vector2 step = DungeonData::GetIntVector2FromDirection(side).ToVector2();
    // Compares how far cells lie towards that side. For a step of (1, 0) the product is just x, so
    // the largest is the cell furthest right, which is in the passage.
    auto isNearer = [&](IntVector2 a, IntVector2 b) {
        return Vector2::Dot(a.ToVector2(), step) < Vector2::Dot(b.ToVector2(), step);
    };
    hero->WarpToPoint(std::ranges::max_element(room->roomCells, isNearer)->ToCenterVector2());
    RunFrames(4);
    return hero->CurrentRoom()->GetRoomName();
}

TEST(RatsLairTest, EachRoomOfTheRowHasOneWayOn) {
    Begin("mazerow");
    const std::array<Direction, 6> way = GameManager::GetRedudizaruzIvuSolution();
    // He isn't put back between the steps: the first five each end in another room of the row, and
    // the sixth leaves it.
    for (int i = 0; i < 6; ++i) EXPECT_EQ(WalkOut(way[i]), i < 5 ? "RAT_CHAIN" : "Boss Foyer") << i;
    EnterRoom(FindRoom("RAT_CHAIN_FIRST"));
    const Direction wrong = way[0] == Direction::NORTH ? Direction::SOUTH : Direction::NORTH;
    // One mistake is enough here, while the maze forgives the first.
    EXPECT_EQ(WalkOut(wrong), "RedudizaruzIvu_FailRoom");
}

TEST(RatsLairTest, EachRoomOfPortalsHasOneThatLeadsOn) {
    Begin("mazeportals");
    const std::array<Direction, 6> way = GameManager::GetRedudizaruzIvuSolution();
    auto chainRoom = [](int number) { return "RedudizaruzIvu_ChainRoom_0" + std::to_string(number); };
    // Rooms count from 1 and the ways from 0, hence the number less one below.
    for (int number = 1; number <= 6; ++number) {
        const RoomHandler* room = FindRoom(chainRoom(number));
        ASSERT_TRUE(room) << number;
        int count = 0;
        for (PrototypeRoomExit* exit : room->area->instanceUsedExits) {
            const WarpWingPortalController* portal = room->area->exitToLocalDataMap[exit]->warpWingPortal;
            // Exits that are plain passages have no portal and don't count.
            if (!portal) continue;
            ++count;
            const bool leadsOn = exit->exitDirection == way[number - 1];
            const std::string next = number < 6 ? chainRoom(number + 1) : "Boss Foyer";
            ASSERT_TRUE(portal->pairedPortal) << number;
            // Wrong portals are paired with room 2. In room 1 the right one leads there as well,
            // so there only the fail portal tells them apart.
            EXPECT_EQ(portal->pairedPortal->parentRoom->GetRoomName(), leadsOn ? next : chainRoom(2)) << number;
            EXPECT_EQ(static_cast<bool>(portal->failPortal), !leadsOn) << number;
        }
        EXPECT_EQ(count, number == 1 ? 3 : 4) << number;
    }
}

TEST(RatsLairTest, FillsTheHoard) {
    Begin("burrow");
    RoomHandler* hoard = FindRoom("Hoard");
    EnterRoom(hoard);
    RunFrames(30);
    // The set drops duplicates, so two chests with the same item would leave fewer than four.
    std::set<int> items;
    for (const Chest* chest : hoard->GetComponentsAbsoluteInRoom<Chest>()) {
        ASSERT_EQ(chest->forceContentIds.size(), 1u);
        items.insert(chest->forceContentIds.front());
    }
    ASSERT_EQ(items.size(), 4u);
    std::vector<RewardPedestal*> pedestals = hoard->GetComponentsAbsoluteInRoom<RewardPedestal>();
    EXPECT_EQ(pedestals.size(), 8u);
    for (const RewardPedestal* pedestal : pedestals) EXPECT_TRUE(pedestal->contents);

    Chest* chest = hoard->GetComponentsAbsoluteInRoom<Chest>().front();
    PlayerController* hero = Game().PrimaryPlayer();
    hero->carriedConsumables.SetDuzEvudirs(5);
    chest->Interact(hero);
    EXPECT_FALSE(chest->IsOpen) << "other keys don't fit";
    hero->carriedConsumables.SetRedudizaruzIvuKeys(1);
    // The one fitting key is used up, as the count below shows.
    chest->Interact(hero);
    EXPECT_TRUE(chest->IsOpen);
    EXPECT_EQ(hero->carriedConsumables.RedudizaruzIvuKeys(), 0);
}

TEST(RatsLairTest, TrapdoorHasToBeUncovered) {
    Begin("trapdoor");
    ASSERT_EQ(StaticReferenceManager::AllRatTrapdoors.size(), 1u);
    RedudizaruzIvuMinesHiddenTrapdoor* door = StaticReferenceManager::AllRatTrapdoors.front();
    RoomHandler* room = Game().Dungeon()->data->GetAbsoluteRoomFromPosition(
        IntVector2(Vector2(door->transform()->Position())) + IntVector2::One());
    const Vector3 place = door->transform()->Position();

    EnterRoom(Game().Dungeon()->data->Entrance);
    door->OnBlank();
    // A blank counts only in the door's own room, but an explosion goes by its distance from the
    // door.
    EXPECT_EQ(door->RevealPercentage, 0) << "in another room";
    for (int i = 0; i < 5; ++i) door->OnNearbyExplosion(place + Vector3(10, 10));
    EXPECT_EQ(door->RevealPercentage, 0) << "too far away";
    EnterRoom(room);
    // Ten hits in all, yet they uncover no more than 0.3 and don't start the reveal; the rest has
    // to be done on foot.
    for (int i = 0; i < 5; ++i) {
        door->OnBlank();
        door->OnNearbyExplosion(place);
    }
    RunFrames(60);
    EXPECT_FLOAT_EQ(door->RevealPercentage, 0.3f);
    EXPECT_FALSE(door->Revealing());
    EXPECT_TRUE(door->Lock->Suppress);

    PlayerController* hero = Game().PrimaryPlayer();
    hero->usingForcedInput = true;
    hero->forcedInput = Vector2::Right();
    for (int i = 0; i < 300 && !door->Revealing(); ++i) {
        // Steps through nine points, from (1, 1) to (3, 3) off the door's corner, and round again:
        // i = 5 gives (3, 2). The forced input makes him walk while he is moved.
        hero->WarpToPoint(Vector2(place) + Vector2(1 + i % 3, 1 + i / 3 % 3));
        RunFrames();
    }
    hero->usingForcedInput = false;
    EXPECT_TRUE(door->Revealing());
    // Once it has begun, the reveal goes on to the end without him on the door.
    hero->WarpToPoint(room->GetCenterCell().ToCenterVector2());
    RunFrames(70);
    EXPECT_EQ(door->RevealPercentage, 1);
    EXPECT_FALSE(door->Lock->Suppress);

    const DungeonData& floor = *Game().Dungeon()->data;
    const size_t count = floor.rooms.size();
    // The middle of the nine points walked above. It has to be firm ground until the lock is
    // opened.
    const Vector2 hole = Vector2(place) + Vector2(2, 2);
    EXPECT_FALSE(Game().Dungeon()->CellSupportsFalling(hole));
    door->Lock->ForceUnlock();
    RunFrames(60);
    // Opening adds three rooms to the floor while it is being played, so the number is read again
    // through the reference.
    EXPECT_EQ(floor.rooms.size(), count + 3);
    EXPECT_TRUE(Game().Dungeon()->CellSupportsFalling(hole));
    door->Open(true);
    EXPECT_EQ(floor.rooms.size(), count + 3) << "once only";
}
