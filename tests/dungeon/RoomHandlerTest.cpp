/*
 * Puts a RoomHandler through fights, waves of reinforcements, the shutting of doors and the search
 * for free places. The fixture loads a test level, takes its entrance as the room, and offers
 * helpers that add enemies, waves and doors to it. Enemies are taken off with DeregisterEnemy;
 * when the last one that counts is gone, the room either brings a waiting wave or calls
 * OnEnemiesCleared, which the tests count. What the room does over time shows only after
 * RunFrames. The test of the outline polygon at the end needs no level.
 */
#include "dungeon/rooms/RoomHandler.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "dungeon/Dungeon.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "dungeon/rooms/ShutRoomWatch.h"
#include "engine/net/Network.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"

using ActiveEnemyType = RoomHandlerActiveEnemyType;
using Condition = RoomEventTriggerCondition;

static constexpr const char* kWick = "5b1f0c3a7d2e4986a04c9be71d35f812";

class RoomHandlerTest : public testing::Test {
protected:
    RoomHandlerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // The level has to run before the dungeon, its data and the player are asked for.
        RunFrames();
        data = GameManager::Instance()->Dungeon()->data;
        player = GameManager::Instance()->PrimaryPlayer();
        room = data->Entrance;
        finder = GameObject::Create("Ways")->AddComponent<Pathfinder>();
        finder->Initialize(data);
    }

    AIActor* AddEnemy(IntVector2 cell = {30, 8}) {
        return AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(kWick), cell, room);
    }

    // Later enemies, which come on an event.
    void AddWave(Condition condition, int size, const std::string& guid = kWick) {
        auto layer = New<PrototypeRoomObjectLayer>();
        layer->layerIsReinforcementLayer = true;
        layer->reinforcementTriggerCondition = condition;
        // Objects and their positions are parallel lists, so both grow together. The enemies stand
        // in a column from (30, 2) upwards.
        for (int i = 0; i < size; ++i) {
            auto object = New<PrototypePlacedObjectData>();
            object->enemyBehaviourGuid = guid;
            layer->placedObjects.push_back(object);
            layer->placedObjectBasePositions.push_back({30, 2.0f + i});
        }
        room->remainingReinforcementLayers.push_back(layer);
    }

    DungeonDoorController* AddDoor(IntVector2 cell, RoomHandler* behind = nullptr) {
        auto* door = GameObject::Instantiate(OrvikResources::Load("dungeons/base_castle:Doors/Gate"), cell.ToVector3())
                         ->GetComponent<DungeonDoorController>();
        // The rooms are set before the frames run, so the door knows them when it starts. Only the
        // fixture's room lists the door; the one behind it, which may be null, is not told.
        door->upstreamRoom = room;
        door->downstreamRoom = behind;
        room->connectedDoors.push_back(door);
        RunFrames();
        return door;
    }

    DungeonData* data;
    PlayerController* player;
    RoomHandler* room;
    Pathfinder* finder;
};

namespace {
// Counts calls instead of noting just one, so that a room cleared twice is noticed as well.
struct ClearCounter : Object {
    int count = 0;
    void Count() { ++count; }
};
}  // namespace
CLASS(ClearCounter, Object);

TEST_F(RoomHandlerTest, IsClearWhenNobodyIsLeftWhoCounts) {
    auto clears = New<ClearCounter>();
    room->OnEnemiesCleared.Add<&ClearCounter::Count>(clears);
    AIActor *first = AddEnemy(), *second = AddEnemy({32, 8}), *harmless = AddEnemy({34, 8});
    harmless->IgnoreForRoomClear = true;
    ASSERT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::All), 3);
    EXPECT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::RoomClear), 2);

    // The same enemy is taken off twice. The second call finds it already gone and must not clear
    // the room while another still stands.
    room->DeregisterEnemy(first, true);
    room->DeregisterEnemy(first, false);
    EXPECT_EQ(clears->count, 0);
    AddWave(Condition::ON_ENEMIES_CLEARED, 2);
    // Nobody who counts is left now, but the waiting wave comes within this call and takes the
    // place of the clear.
    room->DeregisterEnemy(second, false);
    EXPECT_EQ(clears->count, 0) << "a wave came instead";
    EXPECT_TRUE(room->remainingReinforcementLayers.empty());
    ASSERT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::RoomClear), 2);
    // Each call takes an enemy off the room, so the loop relies on GetActiveEnemies giving a list
    // that these calls leave alone.
    for (AIActor* enemy : room->GetActiveEnemies(ActiveEnemyType::RoomClear)) room->DeregisterEnemy(enemy, false);
    EXPECT_EQ(clears->count, 1);
    EXPECT_TRUE(room->HasActiveEnemies(ActiveEnemyType::All));
}

TEST_F(RoomHandlerTest, WhatWasWonBeforeTheRunWasSavedStaysSo) {
    room->DeregisterEnemy(AddEnemy(), true);
    AddWave(Condition::ON_HALF_ENEMY_HP_DEPLETED, 2);
    AddWave(Condition::NPC_TRIGGER_A, 1);
    AddWave(Condition::ON_ENEMIES_CLEARED, 2);
    // From here on the waves that belong to the fight must not come, neither for lost health nor
    // for a cleared room. The one that an NPC triggers is no part of the fight and stays
    // available.
    room->GoOnAsWon();
    room->DeregisterEnemy(AddEnemy(), false);
    EXPECT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::All), 0);
    EXPECT_TRUE(room->TriggerReinforcementLayersOnEvent(Condition::NPC_TRIGGER_A, true));
}

TEST_F(RoomHandlerTest, IsWonWhenTheLastOneCeasesToCount) {
    auto clears = New<ClearCounter>();
    room->OnEnemiesCleared.Add<&ClearCounter::Count>(clears);
    room->area->IsProceduralRoom = true;
    AIActor *enemy = AddEnemy(), *hand = AddEnemy({32, 8});
    room->SealRoom();
    room->DeregisterEnemy(enemy, false);
    RunFrames(2);
    EXPECT_EQ(clears->count, 0);
    AddWave(Condition::ON_ENEMIES_CLEARED, 1, "9ed58d5bc7e26725900a66008ac3a4da");  // who counts nowhere else
    // Nobody is deregistered here, so no call tells the room that its last enemy has stopped
    // counting. It has to find out by itself in the frames that follow.
    hand->IgnoreForRoomClear = true;
    RunFrames(2);
    EXPECT_EQ(clears->count, 0) << "a wave has come";
    EXPECT_TRUE(room->IsSealed());
    const RoomHandler::EnemyList wave = room->GetActiveEnemies(ActiveEnemyType::RoomClear);
    ASSERT_EQ(wave.size(), 1u);
    room->DeregisterEnemy(wave[0], false);
    RunFrames(2);
    EXPECT_EQ(clears->count, 1);
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(RoomHandlerTest, BeginsAnewWithAllThatWasHiddenThere) {
    PickupObject* key = PickupObjectDatabase::GetById(GlobalItemIds::Key);
    ASSERT_TRUE(key);
    AddEnemy()->AdditionalSimpleItemDrops = {key};
    room->SealRoom();
    room->npcSealState = RoomHandlerNPCSealState::SealAll;
    // The player is moved elsewhere first, so that the room is reset with nobody in it.
    player->ForceChangeRoom(New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(4, 4), 0)));
    room->ResetPredefinedRoomLikeDarkSouls();
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(room->ActiveEnemies().empty());
    // The enemy that carried the key is gone and none has come in its place, so the key has to lie
    // in the world instead of being lost.
    EXPECT_TRUE(FindFirst<DuzEvudirPickup>()) << "nobody waits there who could have it";
}

TEST_F(RoomHandlerTest, IsClearForGuestsWhenTheHostSaysSo) {
    auto clears = New<ClearCounter>();
    room->OnEnemiesCleared.Add<&ClearCounter::Count>(clears);
    AIActor* last = AddEnemy();
    AddWave(Condition::ON_ENEMIES_CLEARED, 1);
    auto* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();
    portal->NetProcessMgr = New<NetProcessMgr>();
    portal->NetProcessMgr->IsMultiPlayerMode = true;
    Network::SetRole(false, true, 2);
    // A guest uses up the wave but neither brings it nor reports a clear, as the host decides
    // both. CheckHaveEnemy then stands for the host's word that nobody is left.
    room->DeregisterEnemy(last, false);
    EXPECT_EQ(clears->count, 0) << "the host's wave is on its way";
    EXPECT_TRUE(room->remainingReinforcementLayers.empty());
    room->CheckHaveEnemy();
    EXPECT_EQ(clears->count, 1);
    // The role is static and would carry over into later tests. The checks above are EXPECTs, so
    // this line is reached even when one of them fails.
    Network::SetRole(false, false);
}

TEST_F(RoomHandlerTest, IsNotClearWhenItsEnemiesAreReplaced) {
    auto clears = New<ClearCounter>();
    room->OnEnemiesCleared.Add<&ClearCounter::Count>(clears);
    room->area->PrototypeRoomCategory = PrototypeDungeonRoomRoomCategory::NORMAL;
    Ref<AIActor> replaced = AddEnemy();
    const Ref<PickupObject> key = PickupObjectDatabase::GetById(GlobalItemIds::Key);
    replaced->AdditionalSimpleItemDrops = {key};
    AddEnemy({32, 8});
    AddWave(Condition::ON_ENEMIES_CLEARED, 1);
    Dungeon* floor = GameManager::Instance()->Dungeon();
    HollwinEnemyReplacementTier tier;
    tier.TargetTileset = floor->tileIndices.tilesetId;
    // A chance above 1 makes the replacement certain, whatever is rolled.
    tier.ChanceToReplace = 2;
    tier.TargetAllNonSignatureEnemies = tier.RemoveAllOtherEnemies = true;
    tier.ReplacementGuids = {kWick};
    GameManager::Instance()->EnemyReplacementTiers = {tier};
    floor->FloorReached();
    RunFrames();
    // The Ref reads as empty once its enemy is destroyed. One enemy is replaced and the other
    // removed, which leaves a single one with the key of the first. For a moment nobody may have
    // been left, yet that must neither clear the room nor call the wave.
    EXPECT_FALSE(replaced);
    ASSERT_EQ(room->ActiveEnemies().size(), 1u);
    EXPECT_EQ(room->ActiveEnemies()[0]->AdditionalSimpleItemDrops, std::vector{key});
    EXPECT_EQ(clears->count, 0);
    EXPECT_EQ(room->remainingReinforcementLayers.size(), 1u);
}

TEST_F(RoomHandlerTest, BringsWavesAsItsEnemiesLoseHealth) {
    for (int i = 0; i < 5; ++i) AddEnemy({25 + i * 2, 8});
    // Those taken off before the fight must not count as lost health. Of the five that remain, two
    // gone are 40 percent, and no wave comes; if the three counted as well, it would be 5 of 8,
    // and the half would be passed too early.
    for (int i = 0; i < 3; ++i) room->DeregisterEnemy(AddEnemy({25 + i * 2, 10}), true);  // before anybody comes
    AddWave(Condition::ON_HALF_ENEMY_HP_DEPLETED, 1);
    AddWave(Condition::ON_NINETY_PERCENT_ENEMY_HP_DEPLETED, 1);
    auto removeOne = [&] { room->DeregisterEnemy(room->ActiveEnemies().front(), false); };
    removeOne(), removeOne();
    EXPECT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::All), 3);
    // Three of five are 60 percent: the first wave comes, and 2 + 1 = 3 enemies are there again.
    // The wave for ninety percent keeps waiting.
    removeOne();
    EXPECT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::All), 3) << "one has come";
    EXPECT_EQ(room->remainingReinforcementLayers.size(), 1u);
}

TEST_F(RoomHandlerTest, IsNotClearWhileAWaveWaitsForItsTime) {
    auto clears = New<ClearCounter>();
    room->OnEnemiesCleared.Add<&ClearCounter::Count>(clears);
    AIActor* first = AddEnemy();
    AddWave(Condition::TIMER, 1);
    room->remainingReinforcementLayers.front()->delayTime = 9;
    room->PlayerEnter(player);
    RunFrames(5);
    // Only a few frames have passed, far less than the delay. With nobody left the room does not
    // wait for the time to run out, but it must not count as clear in between either.
    room->DeregisterEnemy(first, false);
    EXPECT_EQ(clears->count, 0);
    EXPECT_TRUE(room->IsSealed());
    EXPECT_TRUE(player->IsInCombat()) << "it comes at once when nobody is left, and the fight goes on";
    RunFrames(5);
    ASSERT_EQ(room->GetActiveEnemiesCount(ActiveEnemyType::RoomClear), 1);
    room->DeregisterEnemy(room->ActiveEnemies().front(), false);
    EXPECT_EQ(clears->count, 1);
}

TEST_F(RoomHandlerTest, ShutsItsDoorsWhileItFights) {
    DungeonDoorController* door = AddDoor({20, 14});
    AIActor* enemy = AddEnemy();
    door->Open(false);
    ASSERT_TRUE(door->IsOpen());
    EXPECT_TRUE(room->WillSealOnEntry());
    room->PlayerEnter(player);
    EXPECT_TRUE(room->IsSealed());
    EXPECT_TRUE(door->IsSealed());
    EXPECT_FALSE(door->IsOpen());
    EXPECT_FALSE(room->CanTeleportFromRoom());
    // A sealed door ignores attempts to open it.
    door->Open(false);
    EXPECT_FALSE(door->IsOpen());

    RunFrames(60);  // until it is awake
    // The enemy is killed by damage instead of being deregistered by hand, so the whole way from
    // its death to the open door is tested.
    enemy->healthHaver()->ApplyDamage(1000, {}, "Test");
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_FALSE(door->IsSealed());
    EXPECT_TRUE(door->IsOpen()) << "as it was before";
}

TEST_F(RoomHandlerTest, ShutsNobodyOutWithWhomItFights) {
    AIActor* enemy = AddEnemy();
    const IntVector2 doorway = enemy->GridPosition();
    (*data)[doorway]->isExitCell = true;
    // The cells beside the doorway are marked as connected, so that the enemy has somewhere to go.
    for (int x = 30; x < 36; ++x) (*data)[{x, 8}]->isGridConnected = true;
    room->PlayerEnter(player);
    RunFrames(60);
    EXPECT_NE(enemy->GridPosition(), doorway);

    // The room is opened first, so that the next entry begins a new fight.
    room->UnsealRoom(false);
    enemy->transform()->SetPosition(doorway.ToVector3());  // after somebody who left
    // The body has to take over the new position of the transform, or the grid position would
    // still be the old one.
    enemy->specRigidbody()->Reinitialize();
    ASSERT_EQ(enemy->GridPosition(), doorway);
    room->PlayerEnter(player);
    EXPECT_NE(enemy->GridPosition(), doorway);
}

// Of the doors that lead back to the entrance and of those that lead on, which are shut and which open again.
TEST_F(RoomHandlerTest, HoldsDoorsAsScenesWantThem) {
    using enum RoomHandlerNPCSealState;
    auto makeRoom = [](int distance) {
        auto made = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(1, 1), 0));
        made->distanceFromEntrance = distance;
        return made;
    };
    // Distance decides which way a door leads: the room is at 1, so the door to the room at 0
    // leads back and the one to the room at 2 leads on.
    room->distanceFromEntrance = 1;
    Ref<RoomHandler> before = makeRoom(0), after = makeRoom(2);
    DungeonDoorController *back = AddDoor({10, 14}, before), *on = AddDoor({20, 14}, after);
    struct {
        RoomHandlerNPCSealState state;
        bool sealsBack, sealsOn, keepsBack, keepsOn;
    } cases[] = {{SealNone, true, true, false, false},
                 {SealAll, true, true, true, true},
                 {SealPrior, true, true, true, false},
                 {SealNext, false, true, false, true}};
    // The first pair of flags holds while the room is sealed, the second after it was opened.
    // SealPrior shuts both doors for the fight and then keeps only the one back; SealNext never
    // shuts the one back and keeps the one that leads on.
    for (const auto& test : cases) {
        room->npcSealState = test.state;
        room->SealRoom();
        EXPECT_EQ(back->IsSealed(), test.sealsBack) << ToText(test.state);
        EXPECT_EQ(on->IsSealed(), test.sealsOn) << ToText(test.state);
        room->UnsealRoom(false);
        EXPECT_EQ(back->IsSealed(), test.keepsBack) << ToText(test.state);
        EXPECT_EQ(on->IsSealed(), test.keepsOn) << ToText(test.state);
        // Doors that were kept shut have to open before the next case, so the hold is lifted and
        // the room is marked as sealed and opened once more.
        room->npcSealState = SealNone;
        room->SetIsSealed();
        room->UnsealRoom(false);
        EXPECT_FALSE(back->IsSealed() || on->IsSealed());
    }
}

// However it came to that.
TEST_F(RoomHandlerTest, OpensWhenNothingGoesOnInIt) {
    constexpr int kSecond = 60;
    GameManager::Instance()->Dungeon()->gameObject()->AddComponent<ShutRoomWatch>();
    DungeonDoorController* door = AddDoor({20, 14});
    auto clears = New<ClearCounter>();  // as a gate that waits for the victory
    room->OnEnemiesCleared.Add<&ClearCounter::Count>(clears);
    struct {
        const char* cause;
        bool hasEnemy, isSealed;
        RoomHandlerNPCSealState state;
        int seconds;
    } cases[] = {{"a scene that never ended", false, true, RoomHandlerNPCSealState::SealAll, 30},
                 {"a door that was shut by itself", false, false, RoomHandlerNPCSealState::SealNone, 30},
                 {"an enemy out of reach", true, true, RoomHandlerNPCSealState::SealNone, 90}};
    for (const auto& test : cases) {
        AIActor* enemy = test.hasEnemy ? AddEnemy() : nullptr;
        // An inactive enemy still counts for the room, but does nothing and cannot be fought.
        if (enemy) enemy->gameObject()->SetActive(false);
        room->npcSealState = test.state;
        test.isSealed ? room->SealRoom() : door->SetIsSealed(true);
        // Stops two seconds short of the limit, and the next run ends two seconds past it. For 30
        // seconds that means still shut after 28 and open after 32.
        RunFrames((test.seconds - 2) * kSecond);
        EXPECT_TRUE(door->IsSealed() && clears->count == 0) << test.cause;
        if (!enemy) ExpectError("was shut for nothing, and opens by itself");
        RunFrames(4 * kSecond);
        EXPECT_FALSE(door->IsSealed() || room->IsSealed()) << test.cause;
        // The count is set back to 0, so each case has to bring exactly one clear of its own, even
        // where there was no enemy.
        EXPECT_EQ(std::exchange(clears->count, 0), 1) << test.cause;
        if (enemy) EXPECT_FALSE(room->WillSealOnEntry()) << "else he would be shut in again";
    }

    AddEnemy()->gameObject()->SetActive(false);
    // No door is shut in this part, so that the enemy has gone is the sign that the watch has
    // stepped in.
    room->CompletelyPreventLeaving = true;  // where the drill's waves come, there are no doors
    RunFrames(88 * kSecond);
    EXPECT_TRUE(room->HasActiveEnemies(ActiveEnemyType::RoomClear));
    RunFrames(4 * kSecond);
    EXPECT_FALSE(room->HasActiveEnemies(ActiveEnemyType::RoomClear));
}

TEST_F(RoomHandlerTest, FindsPlaces) {
    // The middle of the room, and away from the pit there.
    auto isFloor = [&](IntVector2 cell, IntVector2 size) {
        // Goes through the area row by row from its lower left cell: with a size of 3 by 2, i = 4
        // is the offset (1, 1).
        for (int i = 0; i < size.x * size.y; ++i)
            if (data->GetCellTypeSafe(cell + IntVector2(i % size.x, i / size.x)) != CellType::FLOOR) return false;
        return true;
    };
    const IntVector2 size(3, 2);
    for (int i = 0; i < 20; ++i) {
        std::optional<IntVector2> cell = room->GetRandomAvailableCell(size, CellTypes::FLOOR);
        ASSERT_TRUE(cell);
        EXPECT_TRUE(isFloor(*cell, size)) << cell->ToString();
    }
    EXPECT_EQ(room->GetNearestAvailableCell({10.4f, 9.2f}, IntVector2::One(), CellTypes::FLOOR), IntVector2(10, 9));
    auto isLight = [](IntVector2 cell) { return static_cast<float>(cell.x); };
    // The weight is the column, and the lightest place wins: x = 1 is the first column where the
    // area fits.
    EXPECT_EQ(room->GetRandomWeightedAvailableCell(size, CellTypes::FLOOR, false, {}, isLight, 0)->x, 1);

    bool success;
    EXPECT_TRUE(isFloor(room->GetCenteredVisibleClearSpot(3, 2, success, true), size));
    EXPECT_TRUE(success);
    // Nothing this wide fits, so only the flag tells that the cell returned is of no use.
    room->GetCenteredVisibleClearSpot(100, 2, success, true);
    EXPECT_FALSE(success);

    // A chest has room around it, and doesn't land on the player.
    IntVector2 chest = room->GetBestRewardLocation({2, 1}, player->CenterPosition(), true);
    // One free cell on either side and two rows below the chest are asked for: 4 by 3 cells from
    // one to the left and two down.
    EXPECT_TRUE(isFloor(chest - IntVector2(1, 2), {4, 3}));
    const SpeculativeRigidbody& body = *player->specRigidbody();
    EXPECT_FALSE(IntVector2::AABBOverlap(chest, {2, 1}, IntVector2(body.UnitBottomLeft()), {1, 1}));

    // Nor before an exit.
    const IntVector2 exit = chest + IntVector2::Up();
    (*data)[exit]->isExitCell = true;
    chest = room->GetBestRewardLocation({2, 1}, player->CenterPosition(), true);
    EXPECT_FALSE(IntVector2::AABBOverlap(chest - IntVector2::One(), {4, 3}, exit, {1, 1}));

    // Nor before a bridge, of which it would be the end.
    const IntVector2 bridge = chest + IntVector2::Up();
    // Pits on both sides leave a single cell to walk on above the chest. The earlier exit stays
    // marked, so the places are used up step by step.
    for (int x : {-1, 1, 2}) (*data)[bridge + IntVector2(x, 0)]->type = CellType::PIT;
    chest = room->GetBestRewardLocation({2, 1}, player->CenterPosition(), true);
    EXPECT_FALSE(IntVector2::AABBOverlap(chest - IntVector2::One(), {4, 3}, bridge, {1, 1}));
}

// As one who has sunk into the floor: shots that look for somebody went there.
TEST_F(RoomHandlerTest, NobodyLooksForWhoIsGone) {
    AIActor* enemy = AddEnemy();
    float distance;
    EXPECT_EQ(room->GetNearestEnemy(player->CenterPosition(), distance, true, true), enemy);
    // The enemy is still registered with the room; the flag alone has to keep it from being found.
    enemy->IsGone = true;
    EXPECT_FALSE(room->GetNearestEnemy(player->CenterPosition(), distance, true, true));
}

TEST_F(RoomHandlerTest, BecomesDarkForAFight) {
    room->BecomeTerrifyingDarkRoom(0, 0.1f, 1, "");
    EXPECT_FALSE(room->IsDarkAndTerrifying) << "there is nobody to fight";
    AddEnemy();
    room->BecomeTerrifyingDarkRoom(0, 0.1f, 1, "");
    EXPECT_TRUE(room->IsDarkAndTerrifying);
    EXPECT_TRUE(GameManager::Instance()->Dungeon()->PlayerIsLight);
    room->EndTerrifyingDarkRoom(0, 0.1f, 1, "");
    EXPECT_FALSE(room->IsDarkAndTerrifying);
    EXPECT_FALSE(GameManager::Instance()->Dungeon()->PlayerIsLight);

    player->ForceChangeRoom(room);
    room->BecomeTerrifyingDarkRoom(0, 0.1f, 1, "");
    auto outside = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(1, 1), 0));
    // The player is already in the other room when this one hears of the exit. Nobody ends the
    // darkness by a call here, so the room has to do it by itself within the 70 frames.
    player->ForceChangeRoom(outside);
    room->PlayerExit(player);
    RunFrames(70);
    EXPECT_FALSE(room->IsDarkAndTerrifying) << "nobody is there any more";
    EXPECT_FALSE(GameManager::Instance()->Dungeon()->PlayerIsLight);
}

// Corners move inwards; the upper edge still belongs to the outline.
TEST(RoomHandlerBoundingPolygonTest, KeepsInside) {
    // Corners move along the diagonal, so a distance of the square root of 2 is 1 on each axis:
    // (0, 0) becomes (1, 1) and (10, 10) becomes (9, 9).
    RoomHandlerBoundingPolygon outline({{0, 0}, {0, 10}, {10, 10}, {10, 0}}, std::sqrt(2.0f));
    EXPECT_EQ(outline.m_points[0], Vector2(1, 1));
    EXPECT_EQ(outline.m_points[2], Vector2(9, 9));
    RoomHandlerBoundingPolygon square({{0, 0}, {0, 10}, {10, 10}, {10, 0}});
    // Of two opposite edges only one belongs to the outline: y = 10 is inside and y = 0 is not.
    EXPECT_TRUE(square.ContainsPoint({5, 10}));
    EXPECT_FALSE(square.ContainsPoint({5, 0}));
    EXPECT_FALSE(square.ContainsPoint({11, 5}));
}
