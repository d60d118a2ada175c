/*
 * Generates floors and plays on them, to check their layout, doors, enemies, money and the rooms
 * added later. The first test calls the generator directly, while the others load the scene
 * "castle" and wait for the hero to stand on the floor. Where a certain floor is needed, the run
 * seed or the assigned enemies are set before the level is loaded, since they shape what is
 * generated. Tests that walk or shoot feed keys and frames into the game and release the keys
 * again. The managers are shared instances, so the dungeon is fetched from them after a load, not
 * before.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/flow/LoopDungeonGenerator.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/prototypes/DrawnRoom.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/DungeonDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"

// The floors, as players get them.
TEST(CastleTest, IsLaidOutWithEverySeed) {
    GameManager::EnsureExistence();
    GameStatsManager::Load(1);
    GameManager::Instance()->SetIsLoadingLevel(true);
    for (const char* name : {"Base_Castle", "Base_Tombrel", "Base_Mines"}) {
        Dungeon* floor = DungeonDatabase::GetOrLoadByName(name);
        GameManager::Instance()->CurrentlyGeneratingDungeonPrefab = floor;  // it asks for the bosses of this floor
        for (int seed = 1; seed <= 20; ++seed) {
            Ref<DungeonData> data = New<LoopDungeonGenerator>(floor, seed, true)->GenerateDungeonLayout();
            // An assertion, because the lines below read the data and could not go on without a
            // layout.
            ASSERT_TRUE(data) << name << " " << seed;
            EXPECT_GE(data->rooms.size(), 13u) << name << " " << seed;
            EXPECT_GE(data->Exit->distanceFromEntrance, 6) << name << " " << seed;
            // No boss room may be directly connected to a secret room.
            for (const RoomHandler* room : data->rooms)
                if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS)
                    for (const RoomHandler* neighbor : room->connectedRooms)
                        EXPECT_NE(neighbor->area->PrototypeRoomCategory, PrototypeDungeonRoomRoomCategory::SECRET);
        }
    }
}

TEST(CastleTest, CanBeWalkedThroughFromTheHeroOn) {
    Scenes::Load("castle");
    WaitForFloor();
    constexpr const char* kFloors[] = {"tt_castle", "tt5", "tt_mines"};
    // Six rounds take each of the three floors twice, with different seeds: the first floor gets
    // run seeds 1 and 4.
    for (int seed = 0; seed < 6; ++seed) {
        GameManager* game = GameManager::Instance();
        // The seed has to be set before the level is loaded, or this floor would still be made
        // from the previous one.
        game->SetCurrentRunSeed(seed + 1);
        game->LoadCustomLevel(kFloors[seed % std::size(kFloors)]);
        WaitForFloor();
        // Each load brings another dungeon, so this reference is taken inside the loop and after
        // the wait.
        const DungeonData& data = *game->Dungeon()->data;
        EXPECT_EQ(game->PrimaryPlayer()->CurrentRoom(), data.Entrance);
        EXPECT_TRUE(data.Exit->IsOnCriticalPath);
        for (const RoomHandler* room : data.rooms) {
            EXPECT_FALSE(room->area->prototypeRoom()) << "it is finished";
            const bool isApart = room->GetRoomName() == "Black Market";  // nobody walks there
            // Exactly one side may be true. Rooms on the critical path and the one that lies apart
            // have no wing, and the rest must belong to one.
            EXPECT_NE(room->IsOnCriticalPath || isApart, room->DungeonWingID >= 0) << room->GetRoomName();
            if (room->GetRoomName() == "Outlook") continue;  // a portal leads to a part of it
            // A cell that is neither wall nor hideout has to be connected to the grid, or there
            // would be floor that nobody can reach.
            for (IntVector2 cell : room->roomCells)
                EXPECT_TRUE(data[cell]->isGridConnected || data.isWall(cell) || data[cell]->isWallMimicHideout)
                    << seed << " " << room->GetRoomName() << " " << cell.ToString();
        }
    }
}

TEST(CastleTest, LeadsFromBossToBossInTheirRush) {
    Scenes::Load("castle");
    WaitForFloor();
    GameManager* game = GameManager::Instance();
    // The mode is set before the first of these floors is loaded, so that all five are loaded
    // under it.
    game->SetCurrentGameMode(GameManager::GameMode::BOSSRUSH);
    for (int floor = 1; floor <= 5; ++floor) {
        game->InstantLoadBossRushFloor(floor);
        WaitForFloor();
        const auto& rooms = game->Dungeon()->data->rooms;
        EXPECT_LE(rooms.size(), 4u) << floor;  // with a passage where the first two doors lie apart
        EXPECT_TRUE(std::ranges::any_of(rooms, [](const RoomHandler* room) {
            return room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
        })) << floor;
    }
}

// Many still press up, which has led them down here.
TEST(CastleTest, KeepsArrivalsFromLeavingThroughTheGate) {
    Scenes::Load("castle");
    WaitForFloor();
    InputFeed::Key(KeyCode::W, true);
    RunFrames(180);
    InputFeed::Key(KeyCode::W, false);
    GameManager* game = GameManager::Instance();
    // The collider's center, cut down to whole numbers, names the cell in which the player stands
    // after three seconds of pressing up at sixty frames.
    const Vector2 feet = game->PrimaryPlayer()->specRigidbody()->UnitCenter();
    EXPECT_FALSE(game->Dungeon()->data->isWall(IntVector2(static_cast<int>(feet.x), static_cast<int>(feet.y))));
}

// Fires for the same number of frames beside the upper wall and then away from it, and expects the
// same number of shots. The gun is reloaded before both counts, so that neither starts with a
// partly empty clip.
TEST(CastleTest, LetsPlayersFireAsFastAlongItsWalls) {
    Scenes::Load("castle");
    WaitForFloor();
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    Gun* gun = player->CurrentGun();
    auto hold = [](KeyCode key, int frames) {
        InputFeed::Key(key, true);
        RunFrames(frames);
        InputFeed::Key(key, false);
    };
    auto countShots = [&] {
        gun->ForceImmediateReload();
        const int before = gun->ammo;
        for (int frame = 0; frame < 60; ++frame) {
            // The aim is set again in each frame because it is relative to the player. It stays 20
            // units to the left wherever he stands.
            player->forceAimPoint = player->CenterPosition() + Vector2(-20, 0);
            // Down for 3 frames and up for 5, which makes 8 presses in the 60 frames.
            InputFeed::MouseButton(0, frame % 8 < 3);  // faster than the gun
            RunFrames();
        }
        InputFeed::MouseButton(0, false);
        return before - gun->ammo;
    };
    // Up to the wall, a pause, then a little to the left along it. The way down later leads off
    // the wall for the second count.
    hold(KeyCode::W, 120);
    RunFrames(60);
    hold(KeyCode::A, 15);
    const int besideWall = countShots();
    const Vector2 barrel = gun->barrelOffset->Position();
    // Makes sure that the first count was really taken with the barrel in front of the wall's
    // lower face. Otherwise the comparison would say nothing about walls.
    EXPECT_TRUE(data.isFaceWallLower(static_cast<int>(barrel.x), static_cast<int>(barrel.y)));
    hold(KeyCode::S, 15);
    RunFrames(60);
    EXPECT_EQ(besideWall, countShots());
    // Without this, a gun that never fired would pass with 0 equal to 0.
    EXPECT_GE(besideWall, 3);
}

TEST(CastleTest, GetsFurtherRoomsWhileItIsPlayed) {
    Scenes::Load("castle");
    WaitForFloor();
    Dungeon* floor = GameManager::Instance()->Dungeon();
    DungeonData& data = *floor->data;
    // Read before the rooms are added, since their expected place is counted from the old width.
    int width = floor->Width();

    // The openings marked A face each other, at the right edge of one room and the left edge of
    // the other. Both rooms are placed at the same height, so a straight passage can join them.
    Ref<DrawnRoom> cave = DrawnRoom::Create("Cave", {"######", "#....A", "#....A", "#....#", "######"});
    Ref<DrawnRoom> den = DrawnRoom::Create("Den", {"######", "A....#", "A....#", "#....#", "######"});
    std::array<PrototypeDungeonRoom*, 2> prototypes = {cave, den};
    for (PrototypeDungeonRoom* room : prototypes) room->exitData.exits[0]->exitLength = 3;
    const std::array<IntVector2, 2> places = {IntVector2(0, 2), IntVector2(16, 2)};
    std::vector<RoomHandler*> rooms =
        floor->AddRuntimeRoomCluster(prototypes, places, {}, DungeonDataLightGenerationStyle::STANDARD);
    ASSERT_EQ(rooms.size(), 2u);
    EXPECT_EQ(rooms[0]->area->basePosition, IntVector2(width + 6, 6));
    // Rooms that are added together share one tilemap of their own.
    EXPECT_EQ(rooms[0]->OverrideTilemap, rooms[1]->OverrideTilemap);
    Ref<Path> path;
    // One step in from the corner, because the corner itself is wall.
    IntVector2 step(1, 1), goal = rooms[1]->area->basePosition + step;
    ASSERT_TRUE(Pathfinder::Instance()->GetPath(rooms[0]->area->basePosition + step, goal, path));
    // Having a path is not enough: it must end at the goal in the second room and not on the way
    // there.
    EXPECT_TRUE(path->WillReachFinalGoal);

    // A copy shows what the original does.
    const CellArea& entrance = *data.Entrance->area;
    // The copy gets a border of 2 tiles, which is why its tiles are read at x + 2 and y + 2. Its
    // cells lie in the same grid as the original's and are found from the copy's own base
    // position.
    RoomHandler* copy = floor->RuntimeDuplicateChunk(entrance.basePosition, entrance.dimensions, 2, nullptr, false);
    for (int x = 0; x < entrance.dimensions.x; ++x) {
        for (int y = 0; y < entrance.dimensions.y; ++y) {
            IntVector2 cell(x, y), original = entrance.basePosition + cell;
            EXPECT_EQ(data[copy->area->basePosition + cell]->type, data[original]->type);
            // The cell types could agree while the pictures differ, so the tiles are compared on
            // each layer of the main map.
            for (int layer = 0; layer < std::ssize(floor->MainTilemap()->layers); ++layer)
                EXPECT_EQ(copy->OverrideTilemap->GetTile(x + 2, y + 2, layer),
                          floor->MainTilemap()->GetTile(original.x, original.y, layer));
        }
    }
}

TEST(CastleTest, GivesItsMoneyToItsEnemies) {
    auto rewards = New<RewardManager>();
    auto floorRewards = New<FloorRewardData>();
    floorRewards->AverageCurrencyDropsThisFloor = 60;
    // No deviation and no chance of gold coins take chance out of the sum, so that exactly the
    // average of 60 has to be handed out.
    floorRewards->CurrencyDropsStandardDeviation = 0;
    rewards->FloorRewardData = {floorRewards};
    rewards->NormalGoldCoinChance = rewards->PowerfulGoldCoinChance = rewards->BossGoldCoinChance = 0;
    // Has to be in place before the scene loads, because the money is assigned to the enemies
    // while the floor is made.
    GameManager::Instance()->CurrentRewardManager = GameManager::Instance()->OriginalRewardManager = rewards;
    Scenes::Load("castle");
    WaitForFloor();
    int money = 0;
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies) money += enemy->AssignedCurrencyToDrop;
    EXPECT_EQ(money, 60);
}

// From one room to the other, around the corner where the passage has one.
static bool CanPass(const DungeonDoorController& door, RoomHandler* from, RoomHandler* to) {
    // The keys go clockwise from up, so that half of a direction's value is the index of its key.
    constexpr KeyCode kKeys[] = {KeyCode::W, KeyCode::D, KeyCode::S, KeyCode::A};
    const RuntimeExitDefinition* exit = door.exitDefinition;
    int out = static_cast<int>(exit->GetDirectionFromRoom(from)) / 2;
    // The exit's direction as seen from the target room points out of it, so it is turned by half
    // a circle. Values of 2 and 6 make both keys D, a straight passage, while 2 and 4 make D and
    // then W, a bend.
    int in = (static_cast<int>(exit->GetDirectionFromRoom(to)) / 2 + 2) % 4;
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    bool isVertical = out % 2 == 0;
    player->WarpToPoint(from->GetCellAdjacentToExit(exit).ToVector2(isVertical ? 0.25f : 0, isVertical ? 0.1f : 0.6f));
    // The loops below stop as soon as the current room is the target. If the player still counted
    // as being there from an earlier walk, they would end before he had moved.
    player->ForceChangeRoom(from);
    for (int key : {out, in}) {
        InputFeed::Key(kKeys[key], true);
        // Gives each key up to 120 frames. If the first already led into the room, the second is
        // pressed without walking on.
        for (int i = 0; i < 120 && player->CurrentRoom() != to; ++i) RunFrames();
        InputFeed::Key(kKeys[key], false);
        // One frame lets the game see the release before the next key goes down.
        RunFrames();
    }
    return player->CurrentRoom() == to;
}

// Of the passage's barriers, the one at the room's own mouth, so that the passage is no safe place.
static bool IsMouthShut(const DungeonDoorController& door, const RoomHandler& room) {
    std::vector<std::pair<float, bool>> barriers;
    auto add = [&](const Component* barrier, bool isSealed) {
        const Vector2 place = barrier->transform()->Position();
        barriers.emplace_back(Vector2::Distance(place, room.area->Center()), isSealed);
    };
    add(&door, door.IsSealed());
    if (door.subsidiaryDoor) add(door.subsidiaryDoor.Get(), door.subsidiaryDoor->IsSealed());
    if (door.subsidiaryBlocker) add(door.subsidiaryBlocker.Get(), door.subsidiaryBlocker->isSealed);
    // Pairs compare by distance first. At equal distances the open barrier comes first, so the
    // mouth counts as open. The door itself is always in the list, so it is never empty.
    return std::ranges::min(barriers).second;
}

// Through a door into a room with enemies, until it has been won.
TEST(CastleTest, ShutsPlayersInWithItsEnemies) {
    Scenes::Load("castle");
    WaitForFloor();
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    DungeonDoorController* door = data.Entrance->connectedDoors.at(0);
    RoomHandler* room = door->downstreamRoom;
    ASSERT_TRUE(room->HasActiveEnemies(RoomHandlerActiveEnemyType::RoomClear)) << "the seed gives another floor now";

    EXPECT_TRUE(CanPass(*door, data.Entrance, room));
    // Half a second at sixty frames for the barriers to close behind the player.
    RunFrames(30);
    EXPECT_TRUE(door->hasEverBeenOpen);
    EXPECT_TRUE(IsMouthShut(*door, *room));

    // The player stands among the enemies for many frames and must not die before the room is won.
    player->healthHaver()->PreventAllDamage = true;
    // Killing the enemies can bring in the next wave, so this is repeated until the room opens.
    // Ten rounds are the limit, so that a room that stays sealed fails the test and does not hang
    // it.
    for (int wave = 0; wave < 10 && room->IsSealed(); ++wave) {
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandlerActiveEnemyType::All))
            if (enemy) enemy->healthHaver()->ApplyDamage(1000, {}, "Test");
        RunFrames(60);
    }
    EXPECT_FALSE(room->IsSealed());
    EXPECT_FALSE(IsMouthShut(*door, *room));
    EXPECT_EQ(player->NumRoomsCleared, 1);
}

// The same floor without and with them.
TEST(CastleTest, HidesEnemiesInItsWallsAndAddsRareOnes) {
    constexpr const char *kKnocker = "7b2e19a51dc641698a47fe68d446de77", *kBlot = "6755562538c14c6c8473f54964942a4d";
    constexpr GlobalDungeonDataValidTilesets kCastle = GlobalDungeonDataValidTilesets::CASTLEVREL;
    auto rewards = New<RewardManager>();
    rewards->FloorRewardData = {New<FloorRewardData>()};
    rewards->WallMimicChances.EnemyGuid = kKnocker;
    rewards->DuzevudirsChances.EnemyGuid = kBlot;
    GameManager* game = GameManager::Instance();
    game->CurrentRewardManager = game->OriginalRewardManager = rewards;
    game->EnemyReplacementTiers.clear();  // others might take their places
    Scenes::Load("castle");
    // Counts the living list of all enemies at the moment of the call, so it is used only after
    // the floor is ready.
    auto count = [](const char* guid) {
        return std::ranges::count_if(StaticReferenceManager::AllEnemies,
                                     [guid](const AIActor* enemy) { return enemy->EnemyGuid == guid; });
    };
    std::array<int, 2> knockers, blots;
    for (int i = 0; i < 2; ++i) {
        // The first time this waits for the scene's own floor, the second time for one that is
        // already there, which costs only the frames for the fall.
        WaitForFloor();
        GameStatsManager::Instance()->SetFlag(TombrelFlags::BOSSKILLED_VIVODI, true);  // spares no enemies
        game->SetCurrentRunSeed(5);
        // These assignments belong to the next load: 0 and 0 in the first round, 2 and 1 in the
        // second.
        MetaInjectionData::WallMimicsAssignedToFloors[kCastle] = 2 * i;
        MetaInjectionData::DuzevudirsAssignedToFloors[kCastle] = i;
        game->LoadCustomLevel("tt_castle");
        WaitForFloor();
        knockers[i] = count(kKnocker);
        blots[i] = count(kBlot);
    }
    EXPECT_EQ(knockers[1] - knockers[0], 2);
    EXPECT_EQ(blots[1] - blots[0], 1);
}

// As when the last one of a fight burns to death after everybody was taken out of it.
TEST(CastleTest, AWaveWhereNobodyIsBelongsToItsRoom) {
    Scenes::Load("castle");
    WaitForFloor();
    RunFrames(60);
    int waves = 0;
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms) {
        // Only rooms that still have a wave to come and whose objects are switched off are of
        // interest here.
        if (room->remainingReinforcementLayers.empty() || room->hierarchyParent->gameObject()->IsActive()) continue;
        const size_t before = room->ActiveEnemies().size();
        room->TriggerNextReinforcementLayer();
        // No frame is run in between, so the new enemies must be listed in the room by the time
        // the call returns.
        EXPECT_GT(room->ActiveEnemies().size(), before) << room->GetRoomName();
        ++waves;
    }
    // If no room was fit for the check, the loop would have proved nothing.
    EXPECT_GT(waves, 0);
}

// Empties the rooms of enemies, so that nothing seals the doors, and then walks through the doors
// of each room. A door that both of its rooms list is tried in both directions.
TEST(CastleTest, HasDoorsThatLeadThrough) {
    Scenes::Load("castle");
    WaitForFloor();
    GameManager::Instance()->SetCurrentRunSeed(5);  // there, some passages are bent
    GameManager::Instance()->LoadCustomLevel("tt_castle");
    WaitForFloor();
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    for (RoomHandler* room : data.rooms) {
        // The waves go first, so that none is left to be called in when the last enemy is taken
        // out.
        room->ClearReinforcementLayers();
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandlerActiveEnemyType::All)) {
            if (!enemy) continue;  // new players are spared some
            // The enemy leaves the room's list before its object is destroyed, so the room does
            // not go on counting it.
            room->DeregisterEnemy(enemy, true);
            enemy->gameObject()->Destroy();
        }
    }
    // Lets the destruction take effect before the first walk.
    RunFrames();
    for (RoomHandler* room : data.rooms) {
        for (DungeonDoorController* door : room->connectedDoors) {
            // A door knows its two rooms as upstream and downstream, and either of them can be the
            // one from which it is reached here.
            RoomHandler* other = door->upstreamRoom == room ? door->downstreamRoom : door->upstreamRoom;
            if (door->isLocked) door->Unlock();
            EXPECT_TRUE(CanPass(*door, room, other)) << room->GetRoomName() << " to " << other->GetRoomName();
        }
    }
}
