/*
 * Covers what a boss fight does around the fight itself: intro, kill camera, sealed room, reward,
 * escape, and the calls made for online partners. The tests follow the same path, Begin, then
 * WalkIn or a warp, then the end of the intro, and look at shared state such as the time scale,
 * the intro flag and the kill camera's flag. Most load the king's scene; others take the brothers,
 * the gull or the tank where two bosses, another intro or another way in matter. Several break off
 * a sequence halfway to see that the player gets his control back.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/brothers/BroController.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/gull/ZivuvezIvovIntroDoer.h"
#include "combat/shots/Projectile.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/InputManagerEx.h"
#include "items/loot/RewardPedestal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "ui/BossCardUIController.h"
#include "ui/GameUIRoot.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"

// What all bosses have in common, mostly seen in the king.
using BossFightTest = BossFight;

TEST_F(BossFightTest, BeginsWithAnIntroAndEndsWithAReward) {
    Begin("boss");
    WalkIn();
    float entrance = player->CenterPosition().y;
    // Time stands still during the intro, yet the camera and the hero still have to move in the
    // frames that follow.
    EXPECT_EQ(Time::TimeScale(), 0);
    EXPECT_FALSE(GameUIRoot::Instance()->IsCoreUIVisible());
    EXPECT_EQ(boss->State, AIActor::ActorState::Inactive);
    CameraController* camera = GameManager::Instance()->MainCameraController();
    RunUntil([&] { return camera->PointIsVisible(boss->CenterPosition()); });
    EXPECT_GT(player->CenterPosition().y, entrance + 1) << "he walks in";

    RunUntil([] { return !GameManager::IsBossIntro; });
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_TRUE(GameUIRoot::Instance()->IsCoreUIVisible());
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
    EXPECT_TRUE(room->IsSealed());
    // The last collider of the curtain bars the way on. It is looked up once here and checked
    // again after the fight, when it must be off.
    const auto* curtain = FindObject("KingsCurtain(Clone)")->GetComponent<SpeculativeRigidbody>();
    EXPECT_TRUE(curtain->PixelColliders.back()->Enabled);
    int shots = 0;
    for (int i = 0; i < 600; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
    }
    EXPECT_GT(shots, 5);

    Kill(boss);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    RunFrames(20);
    EXPECT_LT(Time::TimeScale(), 0.5f);
    // The boss's death also clears the shots still in the air, so none can hit the player during
    // the slow camera.
    EXPECT_TRUE(StaticReferenceManager::AllProjectiles().empty());
    RunUntil([] { return !BossKillCam::BossDeathCamRunning; });
    // The camera may be done before the boss object is gone, so both are waited for before looking
    // at what is left.
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_TRUE(FindObject("ZivudaZivaThrone(Clone)"));
    EXPECT_FALSE(curtain->PixelColliders.back()->Enabled) << "the way on is free";
    EXPECT_TRUE(FindObject("zivuda ziva light"));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    EXPECT_FALSE(camera->ManualControl());
}

TEST_F(BossFightTest, DoesNothingThreeTimesRunning) {
    Begin("boss");
    WalkIn();
    SkipIntro();
    player->healthHaver()->SetIsVulnerable(false, "test");
    const AttackBehaviorGroup* attacks = boss->behaviorSpeculator()->AttackBehaviorGroup();
    std::string last;
    int count = 0, repeats = 0, most = 0;
    const AttackBehaviorBase* running = nullptr;
    for (int i = 0; i < 3000; ++i) {
        RunFrames();
        const AttackBehaviorBase* now = attacks->CurrentBehavior();
        // Lets only the start of an attack through. With frames showing X, X, none, X the second X
        // equals the one stored before and is skipped, the empty frame resets the store, and the
        // last X counts as a second start.
        if (now == std::exchange(running, now) || !now) continue;
        // For starts X, X, Y this gives 1, 2, 1, so most ends at 2, the highest allowed.
        repeats = now->groupNickname == last ? repeats + 1 : 1;
        last = now->groupNickname;
        most = std::max(most, repeats);
        ++count;
    }
    EXPECT_LE(most, 2);
    EXPECT_GT(count, 15) << "nor does he rest for long";
}

TEST_F(BossFightTest, FollowsNoShotAfterOneThatMissed) {
    Begin("boss");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    // Shows the camera a shot and takes it away before it can arrive, which is a miss. The frames
    // at the end let the camera notice and let go.
    auto isNextShotFollowed = [&] {
        auto* shot = SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition(), {});
        BossKillCam::Show(shot->GetComponent<Projectile>(), boss->specRigidbody());
        const bool isFollowed = BossKillCam::BossDeathCamRunning;
        SpawnManager::Despawn(shot);
        RunFrames(5);
        return isFollowed;
    };
    EXPECT_TRUE(isNextShotFollowed());
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning);
    // One miss is enough to refuse later shots, or the player would be stopped again and again.
    EXPECT_FALSE(isNextShotFollowed()) << "he could hardly move";
    Kill(boss);
    // A real death must still be shown; the refusal holds for shots only.
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
}

TEST_F(BossFightTest, FollowsNoShotForMoreThanAFewSeconds) {
    Begin("boss");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    auto* shot =
        SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition(), {})->GetComponent<Projectile>();
    // A shot that stands still never arrives, so only a time limit can end the camera.
    shot->baseData.speed = 0;
    shot->UpdateSpeed();
    BossKillCam::Show(shot, boss->specRigidbody());
    RunFrames(120);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    RunFrames(300);
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning) << "a bubble floats for a minute, in which he can't move";
    // The shot is still there, so the camera stopped because of the time and not because it lost
    // what it followed.
    EXPECT_TRUE(shot->gameObject()->IsActive());
}

TEST_F(BossFightTest, NeedsNobodyWhoShowsIt) {
    Begin("boss");
    // Takes away the interface and the map before the intro, so intro, fight and death all have to
    // run without them.
    GameUIRoot::Instance()->gameObject()->Destroy();
    if (FloorMap::Instance()) FloorMap::Instance()->gameObject()->Destroy();
    RunFrames();
    ASSERT_FALSE(Hud::Instance());
    ASSERT_FALSE(FloorMap::Instance());
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    // Damage and a change of gun are things the interface would normally show.
    player->healthHaver()->ApplyDamage(0.5f, {}, "test");
    player->ChangeGun(1);
    RunFrames(60);
    Kill(boss);
    RunUntil([] { return !BossKillCam::BossDeathCamRunning; });
    // Waits for the room as well: it has to open even though nobody displays the end of the fight.
    RunUntil([&] { return !boss && !room->IsSealed(); });
    EXPECT_FALSE(player->IsInputOverridden());
}

// Online the next form may wait before the camera has left the last one.
TEST_F(BossFightTest, TakesOnlyThoseOfItsRoomAlong) {
    Begin("boss");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    RoomHandler* next = GameManager::Instance()->Dungeon()->data->Entrance;
    ASSERT_NE(room, next);
    const Vector2 place = next->area->UnitCenter();
    // Both stand at the same place in the next room, and only the room they are assigned to
    // differs. So the boss's end must go by that room and not by position.
    const Ref<AIActor> last = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), place, room),
                       first = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), place, next);
    BossKillCam::Show(nullptr, boss->specRigidbody());
    RunFrames(5);
    // A dead enemy may already have been removed, which leaves the reference empty; either counts.
    EXPECT_TRUE(!last || last->healthHaver()->IsDead());
    player->WarpToPoint(place);
    RunFrames(10);
    EXPECT_EQ(player->CurrentRoom(), next);
    // The camera has to be still at work here, otherwise the enemy's survival would say nothing
    // about entering the next room too early.
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    EXPECT_TRUE(first && first->healthHaver()->IsAlive());
}

// However far it is.
TEST_F(BossFightTest, HoldsNobodyWhenItGoesInItsIntro) {
    Begin("boss");
    // One frame into the intro the boss disappears, when hardly anything has been set up.
    LoseBossInIntro(1);

    BossKillCam::Show(nullptr, nullptr);
    RunFrames(30);
    // Makes sure that the player really is held before the camera is destroyed; without that the
    // checks below would pass for nothing.
    ASSERT_TRUE(player->IsInputOverridden());
    // The camera has no chance to finish, so its removal alone must return control, effects and
    // vulnerability.
    GameObject::Destroy(FindFirst<BossKillCam>());  // with its floor
    RunFrames();
    EXPECT_FALSE(player->IsInputOverridden() || player->SuppressEffectUpdates);
    EXPECT_TRUE(player->healthHaver()->IsVulnerable());
}

TEST_F(BossFightTest, LetsPlayersSkipTheIntro) {
    Begin("boss");
    WalkIn();
    RunFrames(10);
    InputManagerEx::isNeedSkip = true;
    // Long enough for the camera to return after the skip; the intro must be over by then.
    constexpr int kWayBack = 90;
    RunFrames(kWayBack);
    EXPECT_FALSE(GameManager::IsBossIntro);
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
    // Starts the sequence directly, past whatever normally triggers it, so the refusal must come
    // from the intro itself.
    boss->GetComponent<GenericIntroDoer>()->TriggerSequence(player, false);
    RunFrames(5);
    EXPECT_FALSE(GameManager::IsBossIntro) << "it comes only once";
}

// Online, the partner may have ended it before this peer has heard of its beginning.
class PartnersIntroTest : public BossFight, public testing::WithParamInterface<const char*> {};
TEST_P(PartnersIntroTest, EndsWithHis) {
    Begin(GetParam());
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 6));
    RunUntil([] { return GameManager::IsBossIntro; });
    // The gull has its own kind of intro instead of the common one, and both must answer the call
    // from the partner's side.
    if (auto* intro = boss->GetComponent<GenericIntroDoer>())
        intro->EndSequenceForNet();
    else
        boss->GetComponent<ZivuvezIvovIntroDoer>()->EndSequenceForNet();
    RunFrames(10);
    EXPECT_FALSE(GameManager::IsBossIntro);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
}

TEST_P(PartnersIntroTest, ShowsTheDeadNoCard) {
    Begin(GetParam());
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 6));
    // Waits for the card itself, since the intro begins earlier and dying then would not test that
    // the card is taken away.
    RunUntil([] { return FindFirst<BossCardUIController>(); });
    player->healthHaver()->NextShotKills = true;
    // Begin still protects him from damage, but this blow has to kill, as the assertion on his
    // death confirms.
    player->healthHaver()->ApplyDamage(1, {}, "test", CoreDamageTypes::None, DamageCategory::Unstoppable, true);
    RunFrames(5);
    EXPECT_TRUE(player->healthHaver()->IsDead());
    EXPECT_FALSE(FindFirst<BossCardUIController>() || GameManager::IsBossIntro);
    // The intro ends here without the usual return to play: the interface stays hidden and time
    // stays stopped for the death.
    EXPECT_FALSE(GameUIRoot::Instance()->IsCoreUIVisible());
    EXPECT_EQ(Time::TimeScale(), 0) << "he dies in peace";
}
INSTANTIATE_TEST_SUITE_P(Both, PartnersIntroTest, testing::Values("boss", "gull"));

TEST_F(BossFightTest, HoldsPlayersInItsRoomUntilTheLastBossIsDead) {
    Begin("brothers");
    WalkIn();
    SkipIntro();
    const Ref<AIActor> other = BroController::GetOtherBro(boss->gameObject())->aiActor();
    // One unit above the room's lower edge, in line with the way he came in, so a walk down leads
    // straight to the door.
    const Vector2 beforeDoor(player->transform()->Position().x, room->area->UnitBottomLeft().y + 1);
    // Says whether the feet get below the room's lower edge. It warps back first, so each call
    // starts from the same place whatever happened before.
    auto stepsIntoDoorway = [&] {
        player->WarpToPoint(beforeDoor);
        InputFeed::Key(KeyCode::S, true);
        RunFrames(40);
        InputFeed::Key(KeyCode::S, false);
        return player->specRigidbody()->UnitBottom() < room->area->UnitBottomLeft().y;
    };
    EXPECT_FALSE(stepsIntoDoorway());
    // With its own behaviour off nothing else steers the boss, and the speed set below pushes it
    // down at the door for all 40 frames.
    boss->behaviorSpeculator()->InterruptAndDisable();
    boss->WarpTargetPos(beforeDoor);
    boss->BehaviorOverridesVelocity = true;
    boss->BehaviorVelocity = {0, -9};
    RunFrames(40);
    EXPECT_GE(boss->specRigidbody()->UnitBottom(), room->area->UnitBottomLeft().y) << "nor does he leave";
    Kill(boss);
    RunUntil([&] { return !boss; });
    // The room may only open when the second brother is dead as well.
    EXPECT_FALSE(stepsIntoDoorway()) << "his brother fights on";
    Kill(other);
    RunUntil([&] { return !room->IsSealed() && !BossKillCam::BossDeathCamRunning; });
    RunFrames(60);
    EXPECT_TRUE(stepsIntoDoorway());
}

TEST_F(BossFightTest, BeginsAnewForThoseWhoEscapedFromIt) {
    Begin("boss");
    WalkIn();
    SkipIntro();
    player->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true, nullptr);
    // Waits until the boss has been removed and the player is outside, so that the next walk
    // starts a new fight and doesn't continue the old one.
    RunUntil([&] { return !boss && player->CurrentRoom() != room; });
    RunFrames(120);
    // From here boss is empty, which is fine as walking in and skipping don't use it.
    WalkIn();
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
}

// Online, whoever comes first brings the other one along, out of the menu, too.
class BossGateTest : public BossFight, public testing::WithParamInterface<std::pair<const char*, KeyCode>> {};
// The key in the parameter is the direction that leads on from the gate in that scene: W for the
// king, D for the tank.
TEST_P(BossGateTest, LetsThoseThroughWhoAreBroughtToIt) {
    Begin(GetParam().first);
    const std::vector<DungeonDoorController*> doors = FindAll<DungeonDoorController>(true);
    const auto gate = std::ranges::find_if(doors, &DungeonDoorController::IsBossDoor);
    ASSERT_NE(gate, doors.end());
    const Vector2 place = (*gate)->transform()->Find("Foyer")->Position();
    // He sits in the menu when the call comes, and must be able to walk afterwards all the same.
    GameManager::Instance()->Pause();
    RunFrames(30);
    // Opening the gate for the partner must not move this player; only the separate warp below
    // may.
    const Vector3 before = player->transform()->Position();
    (*gate)->UnsealForNet(place, true);
    EXPECT_EQ(player->transform()->Position(), before)
        << "he is in the room already, and may have things to take there";
    GameManager::Instance()->MainPlayerWarpBossRoomPoint(place, true);
    InputFeed::Key(GetParam().second, true);
    RunFrames(150);
    InputFeed::Key(GetParam().second, false);
    // Being more than 3 units away shows that he walked on and is neither paused nor stuck in the
    // gate.
    EXPECT_GT(Vector2::Distance(player->CenterPosition(), place), 3);
}
INSTANTIATE_TEST_SUITE_P(Both, BossGateTest,
                         testing::Values(std::pair("boss", KeyCode::W), std::pair("tank", KeyCode::D)));
