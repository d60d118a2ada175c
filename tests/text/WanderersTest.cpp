/*
 * Plays through meetings with characters who stand on a floor: a bet, a guided walk, a mapping
 * errand and a locked cell. A test begins with Enter, which loads a scene with a fixed seed and
 * fills hero. Find then puts him beside a character, Converse runs the talk, and the state of the
 * character's script or a saved flag tells the outcome. Clear kills a room's enemies through their
 * own health, so their deaths run as deaths by damage do.
 */
#include <gtest/gtest.h>

#include "../dungeon/CastleFloor.h"
#include "Conversation.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "items/pickups/NPCCellKeyItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "world/InteractableLock.h"
#include "world/quests/AncientPistolController.h"

// Those who rest on a floor and want something of it.
namespace {
class WanderersTest : public testing::Test {
protected:
    // Begins in this room.
    void Enter(const char* scene, const std::string& room) {
        // Comes before the load, since a seed given later could not shape the floor that the load
        // brings.
        GameManager::Instance()->SetCurrentRunSeed(1);
        Scenes::Load(scene);
        WaitForFloor();
        hero = GameManager::Instance()->PrimaryPlayer();
        // Gives up after 600 rounds without failing, so a wrong room name shows only in the checks
        // that follow.
        for (int i = 0; i < 600 && hero->CurrentRoom()->GetRoomName() != room; ++i) RunFrames();
        RunFrames(30);
        // He stands among enemies in Clear and must not die there.
        hero->healthHaver()->SetIsVulnerable(false, "test");
    }
    // Stands beside him afterwards.
    TalkDoerLite* Find(const char* name) {
        // The names compared end in "(Clone)", so callers pass the bare name, and an object
        // without that ending is passed over.
        for (TalkDoerLite* found : FindAll<TalkDoerLite>(true))
            if (found->Name() == name + std::string("(Clone)")) {
                StandIn(Vector2(found->transform()->Position()) - Vector2(0, 1.5f));
                return found;
            }
        // He has not been moved in this case.
        return nullptr;
    }
    void StandIn(Vector2 place) {
        hero->WarpToPoint(place);
        RunFrames(60);
    }
    void Clear(RoomHandler* room) {
        StandIn(room->GetCenteredVisibleClearSpot(2, 2).ToVector2());
        // Killing one wave may bring the next, so the room is asked again each time. Ten rounds
        // are the limit: a room that never empties fails the check below instead of hanging the
        // test.
        for (int wave = 0; wave < 10 && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear); ++wave) {
            RunFrames(60);
            // Goes through a copy, as deaths may change the room's own list. An enemy may also
            // vanish through the death of another, hence the check of the reference.
            for (const Ref<AIActor>& enemy : std::vector(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)))
                if (enemy) enemy->healthHaver()->ApplyDamage(100000, Vector2::Zero(), "test");
            RunFrames(60);
        }
        EXPECT_FALSE(room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear));
    }

    Ref<PlayerController> hero;
};
}  // namespace

TEST_F(WanderersTest, TheKingLosesHisBetWhenTheRoomIsCleared) {
    Enter("bets", "DuelKing");
    TalkDoerLite* king = Find("DuelKing");
    ASSERT_TRUE(king);
    Converse(king, hero);
    EXPECT_EQ(StateOf(king), "Fight");
    king->Interact(hero);  // says nothing meanwhile, and holds nobody up
    EXPECT_FALSE(hero->IsTalking);
    // The fight is not in the king's own room but in the one that room names as injectionTarget.
    Clear(king->GetAbsoluteParentRoom()->injectionTarget);
    EXPECT_EQ(StateOf(king), "Lost his bet");

    // Comes last because the squire's mode is done only once the bet is settled.
    TalkDoerLite* squire = Find("DuelSquire");
    Converse(squire, hero);
    EXPECT_EQ(*squire->scriptrailFsm()->FindVariable<std::string>("currentMode"), "modeDone");
}

TEST_F(WanderersTest, ThePistolFollowsToWhereItHung) {
    Enter("bets", "DuelKing");
    TalkDoerLite* pistol = Find("AncientPistol");
    ASSERT_TRUE(pistol);
    // No closed door may bar the pistol's way from room to room.
    for (DungeonDoorController* door : FindAll<DungeonDoorController>(true)) door->Open(false);
    Converse(pistol, hero);
    // Kept by value, so the loop still has its three rooms if the controller changes its list
    // meanwhile.
    const auto rooms = pistol->GetComponent<AncientPistolController>()->RoomSequence;
    EXPECT_EQ(rooms.size(), 3u);
    for (const Ref<RoomHandler>& room : rooms) Clear(room);
    for (int i = 0; i < 60 && StateOf(pistol) != "Arrived"; ++i) RunFrames(60);  // it is slow
    EXPECT_EQ(StateOf(pistol), "Arrived");
    // Clearing left the hero in the middle of a room, so he has to go to the pistol before he can
    // talk to it.
    StandIn(pistol->specRigidbody()->UnitCenter() - Vector2(0, 1.5f));
    pistol->Interact(hero);
    // One frame into the talk, before Converse carries it to its end, the pistol must already
    // stand still.
    RunFrames();
    EXPECT_EQ(pistol->specRigidbody()->Velocity, Vector2()) << "It walks on while it talks";
    Converse(pistol, hero);
    EXPECT_EQ(StateOf(pistol), "Gone");
}

TEST_F(WanderersTest, TheAdventurerWaitsForTheWholeFloor) {
    Enter("bets", "DuelKing");
    TalkDoerLite* adventurer = Find("LostAdventurer");
    ASSERT_TRUE(adventurer);
    Converse(adventurer, hero);
    // With rooms still hidden the talk changes nothing; the same talk after all are revealed sends
    // him off and sets the flag.
    EXPECT_EQ(StateOf(adventurer), "Idle");
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms) room->SetRevealedOnMap(true);
    Converse(adventurer, hero);
    EXPECT_EQ(StateOf(adventurer), "Gone");
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::LOST_ADVENTURER_HELPED_CASTLE));
}

TEST_F(WanderersTest, ACellsKeyStaysWithItsBearerWhenTheRunGoesOn) {
    Enter("cells", "CellMerchant");
    const auto* lock = FindFirst<InteractableLock>();
    ASSERT_TRUE(lock);
    // Each copy of the lock starts under another seed, 0 to 7, so a random choice of bearer gets
    // eight chances to fall on a second enemy. The count below must still be one.
    for (int program = 0; program < 8; ++program) {
        Random::Seed(program);
        GameObject::Instantiate(lock->gameObject(), lock->transform()->Position());
        RunFrames(3);
    }
    const auto hasKey = [](const AIActor* enemy) { return !enemy->AdditionalSimpleItemDrops.empty(); };
    EXPECT_EQ(std::ranges::count_if(StaticReferenceManager::AllEnemies, hasKey), 1);
}

TEST_F(WanderersTest, WhoSitsInACellIsFreedWithAKeyFromTheFloor) {
    Enter("cells", "CellMerchant");
    // Cleared first, so that finding it set at the end proves this unlocking did it.
    GameStatsManager::Instance()->SetFlag(TombrelFlags::META_SHOP_ACTIVE_IN_FOYER, false);
    auto* lock = FindFirst<InteractableLock>();
    ASSERT_TRUE(lock);
    lock->Interact(hero);
    EXPECT_TRUE(lock->IsLocked);

    // The key is looked for only after the fights, since an enemy carries it.
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms)
        if (room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) Clear(room);
    auto* key = FindFirst<NPCCellKeyItem>();
    ASSERT_TRUE(key);
    key->Pickup(hero);
    // Called for its side effect: it brings the hero back from the last cleared room to the cell.
    Find("JailedMerchant");
    lock->Interact(hero);
    RunFrames(120);
    EXPECT_FALSE(lock->IsLocked);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::META_SHOP_ACTIVE_IN_FOYER));
}
