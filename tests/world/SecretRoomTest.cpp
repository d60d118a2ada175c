/*
 * Checks how hidden rooms open and what has to change with them: the room's own state, its cells,
 * the ceiling over it and the body of its door. SecretRoomManager ties these together, whether a
 * blast, a talk or a partner's find sets it off. The tests with the face feed it parts and keys
 * over many frames, since its talk goes on only as frames run. One test drops a part into a pit,
 * because a part lost there would leave the face unsatisfied.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../dungeon/CastleFloor.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/ThingMemory.h"
#include "items/passive/RationItem.h"
#include "items/pickups/CarriedPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "text/TextBoxManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/secrets/ComplexSecretRoomTrigger.h"
#include "world/secrets/SecretRoomDoorBeer.h"
#include "world/secrets/SecretRoomManager.h"

TEST(SecretRoomTest, IsHiddenUntilAnExplosionBreaksItsWall) {
    Scenes::Load("traps");
    WaitForFloor();
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    auto secret = std::ranges::find_if(data.rooms, [](const RoomHandler* room) { return room->IsSecretRoom(); });
    // Checked before the iterator is followed. It points into the floor's own list, so it holds
    // only as long as no room is added or removed there.
    ASSERT_NE(secret, data.rooms.end());
    SecretRoomManager* manager = (*secret)->secretRoomManager;
    ASSERT_EQ(manager->doorObjects.size(), 1u);
    SecretRoomDoorBeer* door = manager->doorObjects[0];
    // Kept from before the opening, so that the same cell can be seen to lose its mark.
    const CellData* inside = data[(*secret)->GetCenterCell()];
    EXPECT_TRUE(inside->isSecretRoomCell);
    EXPECT_TRUE(manager->ceilingRenderer->IsEnabled());

    auto* wall = door->collider.colliderObject->GetComponent<MajorBreakable>();
    // Five blows of 1000 that are no explosion must leave the last hit point, or plain shots could
    // open the room.
    for (int i = 0; i < 5; ++i) wall->ApplyDamage(1000, {0, 1}, false);
    EXPECT_EQ(wall->HitPoints, 1);
    wall->ApplyDamage(1000, {0, 1}, false, true);  // an explosion that spares such walls
    EXPECT_FALSE(manager->IsOpen());

    // Read beforehand, since the count may hold finds of earlier tests; only the difference
    // matters.
    const float found = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::SECRET_ROOMS_FOUND);
    wall->ApplyDamage(1000, {0, 1}, false, true, true);
    EXPECT_TRUE(manager->IsOpen());
    EXPECT_FALSE((*secret)->IsSecretRoom());
    EXPECT_FALSE(inside->isSecretRoomCell);
    EXPECT_FALSE(manager->ceilingRenderer->IsEnabled());
    EXPECT_FALSE(door->ColliderBody()->IsEnabled());
    // Opening what is already open must not count as another find, so the total stays at found +
    // 1.
    manager->SetIsOpen(true);
    EXPECT_EQ(GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::SECRET_ROOMS_FOUND), found + 1);
    RunFrames(60);
}

TEST(SecretRoomTest, AFaceInTheWallOpensForWhatItLacks) {
    Scenes::Load("wallface");
    WaitForFloor();
    RunFrames(120);
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    auto* face = FindFirst<ComplexSecretRoomTrigger>();
    ASSERT_TRUE(face);
    // What the face asks for is hidden with enemies, so it is gathered from their drops instead of
    // being named here.
    std::vector<Ref<PickupObject>> parts;
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
        parts.insert(parts.end(), enemy->AdditionalSimpleItemDrops.begin(), enemy->AdditionalSimpleItemDrops.end());
    ASSERT_EQ(parts.size(), 2u);

    constexpr int kSnitchBrick = 1161;
    GameObject::Instantiate(PickupObjectDatabase::GetById(kSnitchBrick)->gameObject())
        ->GetComponent<PickupObject>()
        ->Pickup(hero);
    // Has the hero enter the room on the near side again and looks for the hint's effect by name.
    // An effect left over from an earlier call would count too, so it must have gone by the last
    // one.
    auto isHinted = [&] {
        face->referencedSecretRoom->doorObjects[0]->linkedRoom->Entered(hero);
        RunFrames();
        return FindObject("VFX_SnitchBrick(Clone)") != nullptr;
    };
    EXPECT_TRUE(isHinted());

    // Held for three frames so that the press is noticed, then let go, with 40 frames for the text
    // to move on.
    auto press = [] {
        InputFeed::Key(KeyCode::Return, true);
        RunFrames(3);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(40);
    };
    auto talk = [&] {
        face->Interact(hero);
        RunFrames(5);
        for (int i = 0; i < 4; ++i) press();
    };
    // One part at a time: at the start of each round the room must still be shut, so the first
    // part alone is not enough.
    for (const Ref<PickupObject>& part : parts) {
        EXPECT_FALSE(face->referencedSecretRoom->IsOpen());
        GameObject::Instantiate(part->gameObject(), hero->transform()->Position())
            ->GetComponent<PickupObject>()
            ->Pickup(hero);
        // The face's saved state has to differ once a part is handed over; the same values would
        // mean that a resumed run forgets the gift.
        const std::vector<Value> before = ThingMemory::Take(*face);
        talk();
        EXPECT_TRUE(hero->additionalItems.empty());
        EXPECT_NE(ThingMemory::Take(*face), before) << "and nobody could bring it again when the run goes on";
    }
    EXPECT_TRUE(face->referencedSecretRoom->IsOpen());
    EXPECT_FALSE(isHinted()) << "everybody sees it now";
}

TEST(SecretRoomTest, WhoGoesOnInTheTalkOfTheFaceDoesNothingElseByIt) {
    Scenes::Load("wallface");
    WaitForFloor();
    RunFrames(120);
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    // The handler is passed as a plain function pointer and can capture nothing, so its counter is
    // static. It outlives the test and is therefore set back to zero first.
    static int s_uses;
    s_uses = 0;
    hero->GetEquippedWith(GameObject::Create("Item")->AddComponent<RationItem>(), true);
    hero->OnUsedPlayerItem.Add<+[](PlayerController*, PlayerItem*) { ++s_uses; }>();
    hero->healthHaver()->ApplyDamage(1, {}, "a hit");  // else it is of no use
    InputFeed::MoveMouse({900, 400});
    RunFrames(60);
    const Gun& gun = *hero->CurrentGun();
    const int shots = gun.ClipShotsRemaining();
    // Does with the mouse button or the space bar just what a player would: two frames down,
    // twenty frames up.
    const auto press = [](bool isClick) {
        const auto feed = [=](bool isDown) {
            isClick ? InputFeed::MouseButton(0, isDown) : InputFeed::Key(KeyCode::Space, isDown);
        };
        feed(true);
        RunFrames(2);
        feed(false);
        RunFrames(20);
    };
    // Either key has to close the talk by itself, so each gets a talk of its own.
    for (const bool isClick : {true, false}) {
        FindFirst<ComplexSecretRoomTrigger>()->Interact(hero);
        RunFrames(5);
        EXPECT_TRUE(TextBoxManager::ExtantTextBoxVisible());
        press(isClick);
        EXPECT_FALSE(TextBoxManager::ExtantTextBoxVisible());
    }
    EXPECT_EQ(gun.ClipShotsRemaining(), shots);
    EXPECT_EQ(s_uses, 0);
    // The same two presses without a talk must now fire and use the item. Without this, the checks
    // above could pass because the keys did nothing at all.
    press(true);
    press(false);
    EXPECT_LT(gun.ClipShotsRemaining(), shots);
    EXPECT_EQ(s_uses, 1);
}

TEST(SecretRoomTest, PitsGiveBackWhatTheFaceLacks) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(5);
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    // Turns 6 by 6 cells, x from 26 to 31 and y from 3 to 8, into a pit; the eye starts at 29, 6,
    // well inside it.
    for (int x = 26; x < 32; ++x)
        for (int y = 3; y < 9; ++y) floor.data->GetCellSafe(x, y)->type = CellType::PIT;
    const Ref<GameObject> eye = GameObject::Instantiate(OrvikResources::Load("Items/StoneEye"), Vector3(29, 6, 0));
    auto* debris = eye->AddComponent<DebrisObject>();
    RunFrames();
    debris->Trigger({}, 0.1f);
    RunFrames(120);
    // The reference turns false once the eye is destroyed, so the part must be gone as an object
    // and come back as a carried pickup.
    EXPECT_FALSE(eye);
    EXPECT_TRUE(FindFirst<CarriedPickup>());
}

TEST(SecretRoomTest, IsOpenForThePartnerOfWhoeverFindsIt) {
    Scenes::Load("traps");
    WaitForFloor();
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    const Ref<RoomHandler> secret = *std::ranges::find_if(rooms, &RoomHandler::IsSecretRoom);
    SecretRoomManager* manager = secret->secretRoomManager;
    // Must have the same effect as a blast on the room and on its door, though nobody has touched
    // the wall.
    manager->OpenForPartner(0);
    EXPECT_FALSE(secret->IsSecretRoom());
    EXPECT_FALSE(manager->doorObjects[0]->ColliderBody()->IsEnabled());
    // The wall's object and its breakable part must still be there 600 frames later, because the
    // call below goes through both.
    RunFrames(600);
    // An explosion later on finds nothing of its wall.
    manager->doorObjects[0]->collider.colliderObject->GetComponent<MajorBreakable>()->Break({0, 1});
}
