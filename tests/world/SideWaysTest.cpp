/*
 * Walks the side entrances from a loaded floor to the level behind them: the hearth and its hatch
 * to the sewer, the crest door to the cathedral. Each test loads its floor, finds the one object
 * it needs, puts the hero beside or on it and waits for the level's name to change. What a player
 * would do over minutes, such as finding keys or the crest, is set directly, while the last step
 * into the opening is really taken.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/HealthHaver.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/ThingMemory.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "world/InteractableLock.h"
#include "world/breakables/FireplaceController.h"
#include "world/breakables/KickableObject.h"
#include "world/elevators/CrestDoorController.h"
#include "world/secrets/SecretFloorInteractableController.h"

namespace {
PlayerController* Hero() { return GameManager::Instance()->PrimaryPlayer(); }

// Looks after each frame and stops as soon as the level is reached, with 300 frames as the limit.
// The check after the loop turns a timeout into a failure that shows where the hero was instead.
void WaitForLevel(const std::string& name) {
    for (int i = 0; i < 300 && GameManager::CurrentLevelName != name; ++i) RunFrames();
    EXPECT_EQ(GameManager::CurrentLevelName, name);
}
}  // namespace

// Each way beside the main road, from an ordinary floor on.
TEST(SideWaysTest, TheHearthLeadsToTheSewer) {
    Scenes::Load("castle");
    WaitForFloor();
    auto* fireplace = FindFirst<FireplaceController>();
    ASSERT_TRUE(fireplace);
    auto* hatch = FindFirst<SecretFloorInteractableController>();
    ASSERT_TRUE(hatch);
    const RoomHandler* room = GetAbsoluteRoom(hatch->transform()->Position());
    EXPECT_TRUE(room->IsSecretRoom());
    KickableObject* drum = nullptr;  // stands somewhere on the floor in place of a barrel
    // Matched by the start of the name, so that anything appended to it does no harm. If there are
    // several, the last one found is used.
    for (KickableObject* kickable : FindAll<KickableObject>())
        if (kickable->Name().starts_with("WaterBarrel")) drum = kickable;
    ASSERT_TRUE(drum);
    drum->transform()->SetPosition(fireplace->transform()->Position() + Vector3(4, -2, 0));
    // The drum was moved through its transform, so its body must be set up anew at that place
    // before it is kicked.
    drum->specRigidbody()->Reinitialize();
    drum->Kick_Net({0, 1}, 0);
    RunFrames(120);
    EXPECT_FALSE(fireplace->FireObject->IsActive());
    // With the fire out, using the hearth uncovers the hatch's room, which then no longer counts
    // as secret.
    fireplace->Interact(Hero());
    RunFrames(10);
    EXPECT_FALSE(room->IsSecretRoom());

    // Below the hatch, so that walking up leads him into it. The locks are opened without keys,
    // and the frames after give the hatch time to open.
    Hero()->WarpToPoint(hatch->transform()->Position() + Vector3(1.5f, -1.5f, 0));
    for (InteractableLock* lock : hatch->WorldLocks) lock->ForceUnlock();
    RunFrames(90);
    Hero()->usingForcedInput = true;  // in he goes
    Hero()->forcedInput = Vector2::Up();
    WaitForLevel("tt_sewer");
}

// Whoever stands between the button and the hatch touches both.
TEST(SideWaysTest, TheSewerTakesWhoWouldRatherGoOnThanKeepTheRun) {
    Scenes::Load("castle");
    WaitForFloor();
    auto* hatch = FindFirst<SecretFloorInteractableController>();
    ASSERT_TRUE(hatch);
    for (InteractableLock* lock : hatch->WorldLocks) lock->ForceUnlock();
    hatch->SwitchToCryoElevator();
    Hero()->WarpToPoint(hatch->transform()->Position() + Vector3(-1, 0.5f, 0));
    RunFrames(90);
    // The elevator was called and is then called off, so the hatch must lead to the sewer again.
    // He stands one unit left of its position and walks right.
    hatch->RescindCryoElevator();
    Hero()->usingForcedInput = true;
    Hero()->forcedInput = Vector2::Right();
    WaitForLevel("tt_sewer");
}

TEST(SideWaysTest, TheCrestLeadsToTheCathedral) {
    Scenes::Load("tomb");
    WaitForFloor();
    auto* door = FindFirst<CrestDoorController>();
    ASSERT_TRUE(door);
    LootEngine::GivePrefabToPlayer(PickupObjectDatabase::GetById(305)->gameObject(), Hero());
    RunFrames(2);
    EXPECT_TRUE(Hero()->healthHaver()->HasCrest);
    // A reference, so that UnitBottom() gives the new height after the lid has moved, while the
    // old one is kept in before.
    const SpeculativeRigidbody& lid = *door->SarcoRigidbody;
    const float before = lid.UnitBottom();
    Hero()->WarpToPoint(lid.UnitBottomCenter() - Vector2(0.5f, 1));  // in its way
    RunFrames(2);
    // Starts the opening directly. The lid must slide down its two full units although the hero
    // stands there, and the crest is used up by it.
    door->StartRoutine(door, door->Open());
    RunFrames(300);
    EXPECT_NEAR(lid.UnitBottom(), before - 2, 0.1f);
    EXPECT_FALSE(Hero()->healthHaver()->HasCrest);
    Hero()->WarpToPoint(door->specRigidbody()->UnitCenter());
    WaitForLevel("tt_cathedral");
}

TEST(SideWaysTest, TheCrestHasOpenedTheWayForGood) {
    Scenes::Load("tomb");
    WaitForFloor();
    auto* door = FindFirst<CrestDoorController>();
    ASSERT_TRUE(door);
    // Hands the door the state it would have kept from an earlier visit. No crest is given in this
    // test, so the way must be open through that alone.
    ThingMemory::GiveBack(*door, {true});  // the run goes on another day
    RunFrames(2);
    Hero()->WarpToPoint(door->specRigidbody()->UnitCenter());
    WaitForLevel("tt_cathedral");
}
