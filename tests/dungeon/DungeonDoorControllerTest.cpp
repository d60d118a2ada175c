/*
 * Plays a gate in a running level: the fixture loads the level, takes its player and entrance room
 * and places a gate at (12, 12) that belongs to that room. Tests change the door's state by its
 * methods, let frames pass so that doors and bodies can react, and then steer the player with key
 * input. The outcome is read from the door's state and from how far north the player has come.
 * Sealing, locking and plain closing are separate states, and several tests combine them to see
 * which one holds the door.
 */
#include "dungeon/rooms/DungeonDoorController.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/Input.h"
#include "items/ThingMemory.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/SpawnManager.h"

class DungeonDoorControllerTest : public testing::Test {
protected:
    DungeonDoorControllerTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames();
        player = GameManager::Instance()->PrimaryPlayer();
        room = GameManager::Instance()->Dungeon()->data->Entrance;
        door = GameObject::Instantiate(OrvikResources::Load("dungeons/base_castle:Doors/Gate"), {12, 12})
                   ->GetComponent<DungeonDoorController>();
        // The room is set before the next frames run, so the door already knows it in them; the
        // lock test later looks the door up through this room.
        door->upstreamRoom = room;
        RunFrames();
    }

    void Walk(KeyCode way) {
        InputFeed::Key(way, true);
        RunFrames(50);
        // The key is released and frames run once more, so that the next step doesn't begin with
        // the player still walking.
        InputFeed::Key(way, false);
        RunFrames();
    }
    // Up to the door, or through it.
    void WalkNorth() {
        // Starts south of the gate at y = 12. Only a player who has passed 12.5 counts as behind
        // it, so one stopped at the door isn't taken for one who went through.
        player->WarpToPoint({12.25f, 10.5f});
        Walk(KeyCode::W);
    }
    bool IsPlayerBehind() const { return player->transform()->Position().y > 12.5f; }

    PlayerController* player;
    RoomHandler* room;
    DungeonDoorController* door;
};

TEST_F(DungeonDoorControllerTest, OpensForPlayersButNotWhileSealedOrLocked) {
    door->SetIsSealed(true);
    RunFrames(30);
    WalkNorth();
    EXPECT_FALSE(door->IsOpen() || IsPlayerBehind());
    door->SetIsSealed(false);
    // Gives the unsealing time to finish before the lock is tried, so that the next refusal comes
    // from the lock alone.
    RunFrames(30);

    door->isLocked = true;
    door->ForceBecomeLockedDoor();
    WalkNorth();
    EXPECT_FALSE(door->IsOpen() || IsPlayerBehind());
    // A locked door can be found in its room as something to interact with. Once unlocked it must
    // be gone from there, which the same question checks below.
    EXPECT_EQ(room->GetNearestInteractable(player->CenterPosition(), 1, player), door);
    // With a count of 0 the lock stays. With 2 it opens and exactly one is spent, leaving 1.
    player->carriedConsumables.SetDuzEvudirs(0);
    door->Interact(player);
    EXPECT_TRUE(door->isLocked);
    player->carriedConsumables.SetDuzEvudirs(2);
    door->Interact(player);
    EXPECT_FALSE(door->isLocked);
    EXPECT_EQ(player->carriedConsumables.DuzEvudirs(), 1);
    EXPECT_EQ(room->GetNearestInteractable(player->CenterPosition(), 1, player), nullptr);

    WalkNorth();
    EXPECT_TRUE(door->IsOpen());
    EXPECT_TRUE(IsPlayerBehind());
}

TEST_F(DungeonDoorControllerTest, LosesItsLockToShotsThatFit) {
    door->isLocked = true;
    door->ForceBecomeLockedDoor();
    // Without this the last check would also pass for a door that never had a lock animator.
    ASSERT_TRUE(door->LockAnimator);
    // The shot starts two units south of the gate and is turned by 90 degrees, which points it
    // north at the door. It is owned by the player.
    auto* shot = SpawnManager::SpawnProjectile(OrvikResources::Load("Projectiles/Jackpot"), {13, 10},
                                               Quaternion::Euler(0, 0, 90), true)
                     ->GetComponent<Projectile>();
    shot->SetOwnerSafe(player, "Player");
    RunFrames(120);
    EXPECT_TRUE(door->IsOpen());
    EXPECT_FALSE(door->LockAnimator) << "it would hang in the open doorway";
}

TEST_F(DungeonDoorControllerTest, OpensAfterAFightIfThePartnerHasOpenedItBefore) {
    door->isLocked = true;  // which he has shot to pieces
    door->SetIsSealed(true);
    // The request comes while the door is sealed, so it can't open yet, but it must not be lost:
    // unsealing alone opens the door, with nobody walking up to it.
    door->OpenForNet();
    EXPECT_FALSE(door->IsOpen());
    door->SetIsSealed(false);
    EXPECT_TRUE(door->IsOpen());
}

// Each of two players may fight on one side of it.
TEST_F(DungeonDoorControllerTest, OpensAgainAfterTheRoomsOnBothSidesHaveSealedIt) {
    door->Open(false);
    door->DoSeal(room);
    // The second seal meets a door that is already closed and must not overwrite the memory that
    // it was open before the first. Seals aren't counted either: one DoUnseal undoes both.
    door->DoSeal(room);
    EXPECT_FALSE(door->IsOpen());
    door->DoUnseal(room);
    EXPECT_TRUE(door->IsOpen());
}

TEST_F(DungeonDoorControllerTest, StaysSolidForWhomTheNextDoorHasLedOn) {
    constexpr Vector2 kNorth(0, 2);
    player->WarpToPoint({12.25f, 9});
    door->Net_OpenDoor(kNorth, false);
    RunFrames(15);
    // The player is moved by force after the door was opened over the net. Whatever let him pass
    // then must have ended, since the sealed door has to stop him afterwards.
    player->ForceMoveInDirectionUntilThreshold(kNorth, 9, 0, 0.1f, {});
    RunFrames(15);
    door->SetIsSealed(true);
    RunFrames(30);
    WalkNorth();
    EXPECT_FALSE(IsPlayerBehind());
}

TEST_F(DungeonDoorControllerTest, LetsGoWhomItClosesOn) {
    door->Open(false);
    RunFrames(40);
    // This is inside the doorway but short of the 12.5 that counts as behind, so he has to move on
    // for the test to pass.
    player->WarpToPoint({12.25f, 12.25f});
    door->Close();
    door->isLocked = true;  // so that he can't open it again
    InputFeed::Key(KeyCode::W, true);
    RunFrames(30);
    InputFeed::Key(KeyCode::W, false);
    EXPECT_TRUE(IsPlayerBehind());
}

// Bars and arch would hide him.
TEST_F(DungeonDoorControllerTest, KeepsPlayersFromBehindItsBarsButHoldsNobodyThere) {
    constexpr float kBars = 12.5f, kArch = 14.25f;
    const auto feet = [this] { return player->specRigidbody()->UnitBottom(); };
    // The first place is in front of the bars, the others lie between bars and arch. Each round
    // opens the door again to undo the seal of the round before.
    for (const float place : {12.3f, 12.6f, 13.0f, 13.7f, 14.2f}) {
        SCOPED_TRACE(place);
        door->SetIsSealed(false);
        door->Open(false);
        RunFrames(40);
        player->WarpToPoint({12.25f, place});
        door->SetIsSealed(true);
        if (place > kBars) {
            Walk(KeyCode::S);
            EXPECT_GT(feet(), kBars) << "he has left the fight";
        }
        // The way north is free even from between bars and arch, but the way back is not: coming
        // south again he must stop within half a unit above the arch.
        Walk(KeyCode::W);
        EXPECT_GT(feet(), kArch + 1) << "he was caught";
        Walk(KeyCode::S);
        EXPECT_GT(feet(), kArch);
        EXPECT_LT(feet(), kArch + 0.5f);
    }
    door->SetIsSealed(false);
    RunFrames(40);
    Walk(KeyCode::S);
    EXPECT_LT(feet(), kBars);
}

// As for whoever comes back to the floor while his partner fights behind it.
TEST_F(DungeonDoorControllerTest, RemembersNoBarsOfAFight) {
    door->SetIsSealed(true);
    // The memory is taken while the door is sealed and given back when it isn't, so a seal stored
    // in it would show at once.
    const std::vector<Value> memory = ThingMemory::Take(*door);
    door->SetIsSealed(false);
    RunFrames(30);
    ThingMemory::GiveBack(*door, memory);
    EXPECT_FALSE(door->IsSealed());
    WalkNorth();
    EXPECT_TRUE(IsPlayerBehind());
}

TEST_F(DungeonDoorControllerTest, ClosesBehindPlayersWhenItShall) {
    door->doorClosesAfterEveryOpen = true;
    WalkNorth();
    RunFrames(10);
    EXPECT_TRUE(IsPlayerBehind());
    EXPECT_FALSE(door->IsOpen());
    // Having been opened once is enough for this question, even though IsOpen is false again.
    EXPECT_TRUE(door->IsOpenForVisibilityTest()) << "players know what is behind";
}

// A boss's door opens by itself for those who have nothing left to fight.
TEST_F(DungeonDoorControllerTest, LetsPlayersLeaveABoss) {
    door->doorMode = DungeonDoorControllerDungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS;
    door->KeepBossDoorSealed = true;
    door->SetSealedSilently(true);
    // Nobody calls for the unsealing: the door watches KeepBossDoorSealed itself and must notice
    // the change within two frames.
    RunFrames(2);
    EXPECT_TRUE(door->IsSealed());
    door->KeepBossDoorSealed = false;
    RunFrames(2);
    EXPECT_FALSE(door->IsSealed());
}
