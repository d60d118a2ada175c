/*
 * Plays the "dragon" fight from the first step into its hall to the death of its heart, with
 * further tests for the reach of its head, its second form, its hatchling and its challenge. The
 * long first test is a chain in which each stage needs the one before: the camera, the closed way
 * back, the knife, the end of the first phase, the hidden heart and at last the kill. Killing the
 * boss once does not end it but moves it on, so the tests look at its health limits or at a new
 * intro before they strike again.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "bosses/dragon/VivOdiKnifeController.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "items/allies/BabyVivodiController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "ui/GameUIRoot.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/VivOdiRoomPlaceable.h"

using DragonFightTest = BossFight;
using DragonChallengeTest = BossChallenge;

TEST_F(DragonFightTest, DragonDiesOnlyOfItsHeart) {
    Begin("dragon");
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const Vector2 outside = player->CenterPosition();
    // The first pass merely steps back outside; the second switches the room off as well, so the
    // zoom has to return even when the hall is no longer active.
    for (bool isFarAway : {false, true}) {
        // The x parts add up to the middle of the room, and y lies 6 units above its lower edge.
        // With a corner at (10, 20) and a middle at x = 30 this gives (10 + 20, 20 + 6) = (30,
        // 26).
        player->WarpToPoint(room->area->UnitBottomLeft() +
                            Vector2(room->area->UnitCenter().x - room->area->UnitBottomLeft().x, 6));
        RunFrames(3);
        EXPECT_LT(camera->OverrideZoomScale(), 1) << "the hall opens up";
        player->WarpToPoint(outside);
        if (isFarAway) {
            room->ForcedActiveState = false;
            EXPECT_TRUE(room->SetRoomActive(false));
        }
        RunFrames(3);
        EXPECT_EQ(camera->OverrideZoomScale(), 1) << "whoever turns back sees as much as before";
    }
    // Takes back the forced state of the second pass; the fight needs the hall to be active again.
    room->ForcedActiveState.reset();
    room->SetRoomActive(true);
    WalkIn();
    SkipIntro();
    const float floor = room->area->UnitBottomLeft().y + VivOdiRoomPlaceable::HallHeight;
    player->WarpToPoint({room->area->UnitCenter().x, floor + 3});
    InputFeed::Key(KeyCode::S, true);
    RunFrames(90);
    InputFeed::Key(KeyCode::S, false);
    EXPECT_GE(player->CenterPosition().y, floor) << "there is no way back";

    // Gives the first knife among the active enemies, or null if there is none. It serves to wait
    // for the knife and, later on, to see that it is gone.
    auto findKnife = [&] {
        auto enemies = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
        auto knife =
            std::ranges::find_if(enemies, [](AIActor* enemy) { return VivOdiKnifeController::IsKnife(enemy); });
        return knife == enemies.end() ? nullptr : knife->Get();
    };
    // At 180 degrees it flies to the left, and once it sticks it has to face 0, back into the
    // room.
    boss->bulletBank()->CreateProjectileFromBank({room->area->UnitCenter().x, floor + 5}, 180, "knife");
    RunUntil([&] { return findKnife(); });
    EXPECT_EQ(findKnife()->aiAnimator()->FacingDirection(), 0) << "it sticks in the left wall";

    auto* health = boss->healthHaver();
    Kill(boss);
    // The kill stops at the health that triggers the last phase. The checks that follow compare
    // with this value to tell a hit that counts from one that does not.
    const float heart = health->GetCurrentHealth();
    EXPECT_EQ(heart, boss->GetComponent<VivOdiController>()->NearDeathTriggerHealth);
    RunFrames(5);
    // Names the collider that is struck, because the same 10 points of damage may count on one
    // part of the body and not on another.
    auto hit = [&](int collider) {
        health->ApplyDamage(10, {}, "Test", {}, {}, false, boss->specRigidbody()->PixelColliders[collider]);
    };
    hit(1);
    EXPECT_EQ(health->GetCurrentHealth(), heart) << "the heart is hidden";
    RunFrames(60);
    EXPECT_FALSE(findKnife());

    // The lower limit has fallen to 0, so from here on a hit could be deadly. The shot below tests
    // the moment between this and the heart becoming vulnerable.
    RunUntil([&] { return health->minimumHealth == 0; });
    player->BossKillingMode.Hold(player);
    auto* shot =
        SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition(), Quaternion::Euler(0, 0, 90))
            ->GetComponent<Projectile>();
    shot->SetOwner(player);
    // The long range keeps the shot from ending on its way, and its damage is far above the 10
    // points of the other hits.
    shot->baseData.damage = shot->baseData.range = 1000;
    shot->SendInDirection({0, 1}, true);
    RunFrames(5);
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning) << "it can't be hurt now";

    RunUntil([&] { return health->IsVulnerable(); });
    // The side comes first and must leave the health as it was, so the loss after the second hit
    // can be put down to the heart alone.
    hit(2);
    EXPECT_EQ(health->GetCurrentHealth(), heart) << "that was its side";
    hit(1);
    EXPECT_LT(health->GetCurrentHealth(), heart);

    VivOdiRoomPlaceable* hall = FindFirst<VivOdiRoomPlaceable>();
    hall->transform()->SetPosition({-5, -5});  // its corner may lie nearer to another room
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(hall->deathBridgeExtended);
    EXPECT_TRUE(FindObject("VivOdiSkull(Clone)"));
    EXPECT_TRUE(GameUIRoot::Instance()->IsCoreUIVisible());
    EXPECT_EQ(GameManager::Instance()->MainCameraController()->OverrideZoomScale(), 1);
}

TEST_F(DragonFightTest, DragonsHeadKeepsToItsTrunkUnlessItIsSentAway) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    boss->behaviorSpeculator()->InterruptAndDisable();
    auto* dragon = boss->GetComponent<VivOdiController>();
    auto place = [&] { return Vector2(dragon->head->transform()->Position()); };
    // The head's middle lies 3.625 units to the right of the boss's own position. For a boss at x
    // = 20 that is 23.625, and the head should stop at 17.625 and at 29.625.
    const float middle = boss->transform()->Position().x + 3.625f;
    for (float side : {-1, 1}) {
        // The target lies 15 units to either side, well beyond the 6 units that the head may go,
        // so it is the limit that is measured and not the target.
        dragon->OverrideTargetX = side * 15;
        RunFrames(400);
        EXPECT_NEAR(place().x, middle + side * 6, 0.1f);
    }
    // The loop has left the head 6 units to the right. This point lies 10 to the left, farther out
    // than the limit found above, so an override position must be exempt from it.
    const Vector2 away = {middle - 10, place().y + 2};
    dragon->head->OverrideDesiredPosition = away;
    // Asked before a frame has passed: a new goal must not count as reached until the head has got
    // there.
    EXPECT_FALSE(dragon->head->ReachedOverridePosition());
    RunFrames(300);
    EXPECT_TRUE(dragon->head->ReachedOverridePosition());
    EXPECT_LT(Vector2::Distance(place(), away), 0.5f);
}

TEST_F(DragonFightTest, DragonTurnsToGoldWhenItHasFoundItsChild) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    // Has to be set before the kill, which then leads to a second intro in place of the end.
    boss->GetComponent<VivOdiController>()->HasConvertedBaby = true;
    Kill(boss);
    RunUntil([] { return GameManager::IsBossIntro; });
    EXPECT_FALSE(boss);
    SkipIntro();
    // The old boss is gone, so the fixture's reference is pointed at the enemy that has an intro
    // of its own. The kill and the waiting below then deal with the new form.
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy->GetComponent<GenericIntroDoer>()) boss = enemy;
    ASSERT_TRUE(boss);
    // The new form starts with full health and takes over none of the damage dealt to the first.
    EXPECT_EQ(boss->healthHaver()->GetCurrentHealthPercentage(), 1);

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(DragonFightTest, DragonTakesItsHatchlingBack) {
    Begin("dragon");
    WalkIn();
    // Counted before the pickup: an equal number later on means that the item has been taken from
    // the player again.
    const size_t items = player->passiveItems.size();
    auto* item = GameObject::Instantiate(OrvikResources::Load("Items/Hatchling"))->GetComponent<PassiveItem>();
    item->Pickup(player);
    SkipIntro();
    auto* hatchling = FindFirst<BabyVivodiController>();
    RunUntil([&] { return hatchling->IsEnemy(); });
    RunFrames(2);
    EXPECT_TRUE(player->orbitals.empty());
    EXPECT_EQ(player->passiveItems.size(), items);
    bool hasFired = false;
    for (int i = 0; i < 600 && !hasFired; ++i) {
        RunFrames();
        // The name alone would also fit a flame from elsewhere, so it has to be within 1 unit of
        // the hatchling too. Empty entries are skipped before their name is read.
        for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
            hasFired |= shot && shot->gameObject()->Name() == "EmberSmall(Clone)" &&
                        Vector2::Distance(shot->transform()->Position(), hatchling->transform()->Position()) < 1;
    }
    EXPECT_TRUE(hasFired);
    RunUntil([&] { return Vector2::Distance(hatchling->transform()->Position(), hatchling->EnemyTargetPos) < 8; });
}

TEST_F(DragonChallengeTest, DragonHurriesMostWithBothPistols) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    ExpectChallenge("Hot Temper");
    BecomeTarget();
    LeaveAttack("both pistols");
    std::set<float> speeds;
    // Gathers each different speed of 900 frames. The comparison asks for exactly these two, so a
    // single frame at the plain speed of 1 would fail it. Both values are exact in binary, which
    // lets floats be compared without a tolerance.
    for (int i = 0; i < 900; ++i, RunFrames()) speeds.insert(boss->LocalTimeScale);
    EXPECT_EQ(speeds, (std::set{1.25f, 1.5f}));

    BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), {"VivOdiFlameBreath1"});
    RunFrames(30);
    int bouncing = 0;
    // Each shot that carries the modifier adds 1. The script is started by hand so that there are
    // flames to look at.
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        bouncing += shot->GetComponent<BounceProjModifier>() != nullptr;
    EXPECT_GT(bouncing, 0);
}
