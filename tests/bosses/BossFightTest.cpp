#include <gtest/gtest.h>

#include <numeric>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/brothers/BroController.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "bosses/dragon/VivOdiKnifeController.h"
#include "bosses/enemies/DimensionFogController.h"
#include "bosses/gorgon/RivaraDeathController.h"
#include "bosses/gull/ZivuvezIvovIntroDoer.h"
#include "bosses/keeper/ZeziduravBounceRocket.h"
#include "bosses/keeper/ZeziduravController.h"
#include "bosses/rat/RazerUvevOdaController.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaBodyPickupController.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "bosses/statues/BossStatuesController.h"
#include "bosses/tower/TowerBossController.h"
#include "bosses/tower/TowerBossParts.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/BounceProjModifier.h"
#include "combat/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/StaticReferenceManager.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/Input.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "items/PassiveItem.h"
#include "items/allies/BabyVivodiController.h"
#include "items/loot/RewardPedestal.h"
#include "modes/ChallengeManager.h"
#include "modes/ChallengeModifier.h"
#include "modes/PunchoutController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/camera/CameraController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/TextBoxManager.h"
#include "ui/BossKillCam.h"
#include "ui/ClockhairController.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/TimeTubeCreditsController.h"
#include "world/SleepingCrowd.h"
#include "world/SpawnManager.h"
#include "world/VivOdiRoomPlaceable.h"
#include "world/breakables/MajorBreakable.h"

// The castle's bosses, as players meet them.
class BossFightTest : public testing::Test {
protected:
    void Begin(const char* scene) {
        Scenes::Load(scene);
        RunUntil([] {
            Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
            return floor && floor->FrameDungeonGenerationFinished >= 0 && !GameManager::Instance()->IsLoadingLevel();
        });
        RunFrames(60);  // the hero falls in
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy->healthHaver()->IsBoss()) boss = enemy;
        ASSERT_TRUE(boss);
        room = boss->parentRoom;
        player = GameManager::Instance()->PrimaryPlayer();
        player->healthHaver()->PreventAllDamage = true;
    }

    template <class Condition>
    void RunUntil(Condition condition) {
        for (int i = 0; i < 2000 && !condition(); ++i) RunFrames();
        ASSERT_TRUE(condition());
    }

    void WalkIn() {
        RoomHandler* entrance = GameManager::Instance()->Dungeon()->data->Entrance;
        player->WarpToPoint(
            entrance->GetCellAdjacentToExit(entrance->connectedDoors.at(0)->exitDefinition).ToVector2(0.25f, 0.1f));
        InputFeed::Key(KeyCode::W, true);
        RunUntil([] { return GameManager::IsBossIntro; });
        InputFeed::Key(KeyCode::W, false);
    }

    void SkipIntro() {
        RunFrames(10);
        InputManagerEx::isNeedSkip = true;
        RunUntil([] { return !GameManager::IsBossIntro; });
    }

    void LoseBossInIntro(int frames) {
        player->WarpToPoint(boss->CenterPosition() - Vector2(5, 5));
        RunUntil([] { return GameManager::IsBossIntro; });
        RunFrames(frames);
        boss->gameObject()->Destroy();
        RunFrames(30);
        EXPECT_FALSE(GameManager::IsBossIntro || GameManager::Instance()->PreventPausing());
        EXPECT_FALSE(player->IsInputOverridden());
        EXPECT_EQ(Time::TimeScale(), 1);
    }

    // From now on the boss has only this one.
    void LeaveAttack(const std::string& nickName) {
        for (AttackBehaviorBase* behavior : boss->behaviorSpeculator()->AttackBehaviors)
            if (auto* group = As<AttackBehaviorGroup>(behavior))
                for (auto& attack : group->AttackBehaviors) attack->Probability = attack->NickName == nickName ? 1 : 0;
    }

    static void Hit(AIActor* enemy, float damage) {
        enemy->healthHaver()->ApplyDamage(damage, {}, "Test", {}, {}, true, nullptr, true);
    }
    static void Wound(AIActor* enemy) { Hit(enemy, 0.6f * enemy->healthHaver()->GetMaxHealth()); }
    static void Kill(AIActor* enemy) { Hit(enemy, 10000); }

    // Presses on through what is said.
    template <class Condition>
    static void HearStoryUntil(Condition isOver) {
        for (int i = 0; i < 6000 && !isOver(); ++i) {
            InputFeed::Key(KeyCode::Space, i % 20 < 10);
            RunFrames();
        }
        InputFeed::Key(KeyCode::Space, false);
        ASSERT_TRUE(isOver());
    }
    static bool AreCreditsRolling() {
        const DezavazovivController* book = DezavazovivController::Instance();
        return TimeTubeCreditsController::IsTimeTubing || (book && book->IsOpen());
    }
    // Whoever can't be hurt at all is no target.
    void BecomeTarget() const {
        player->healthHaver()->PreventAllDamage = false;
        player->healthHaver()->SetIsVulnerable(false, "Test");
    }
    int CountShots(int frames) {
        int shots = 0;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        }
        return shots;
    }
    static void ExpectVictory(PlayableCharacters hero, TombrelFlags flag) {
        const GameStatsManager* stats = GameStatsManager::Instance();
        EXPECT_TRUE(stats->GetCharacterSpecificFlag(hero, CharacterSpecificTombrelFlags::KILLED_PAST));
        EXPECT_TRUE(stats->GetFlag(flag));
        EXPECT_EQ(stats->GetPlayerStatValue(TrackedStats::TIMES_KILLED_PAST), 1);
    }

    Ref<AIActor> boss;
    Ref<RoomHandler> room;
    Ref<PlayerController> player;
};

TEST_F(BossFightTest, BeginsWithAnIntroAndEndsWithAReward) {
    Begin("boss");
    WalkIn();
    float entrance = player->CenterPosition().y;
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
    EXPECT_TRUE(StaticReferenceManager::AllProjectiles().empty());
    RunUntil([] { return !BossKillCam::BossDeathCamRunning; });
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

TEST_F(BossFightTest, FollowsNoShotAfterOneThatMissed) {
    Begin("boss");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    auto isNextShotFollowed = [&] {
        auto* shot = SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition(), {});
        GameUIRoot::Instance()->TriggerBossKillCam(shot->GetComponent<Projectile>(), boss->specRigidbody());
        const bool isFollowed = BossKillCam::BossDeathCamRunning;
        SpawnManager::Despawn(shot);
        RunFrames(5);
        return isFollowed;
    };
    EXPECT_TRUE(isNextShotFollowed());
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning);
    EXPECT_FALSE(isNextShotFollowed()) << "he could hardly move";
    Kill(boss);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
}

TEST_F(BossFightTest, FollowsNoShotForMoreThanAFewSeconds) {
    Begin("boss");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    auto* shot =
        SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition(), {})->GetComponent<Projectile>();
    shot->baseData.speed = 0;
    shot->UpdateSpeed();
    GameUIRoot::Instance()->TriggerBossKillCam(shot, boss->specRigidbody());
    RunFrames(120);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    RunFrames(300);
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning) << "a bubble floats for a minute, in which he can't move";
    EXPECT_TRUE(shot->gameObject()->IsActive());
}

// Online the next form may wait before the camera has left the last one.
TEST_F(BossFightTest, TakesOnlyThoseOfItsRoomAlong) {
    Begin("boss");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    RoomHandler* next = GameManager::Instance()->Dungeon()->data->Entrance;
    ASSERT_NE(room, next);
    const Vector2 place = next->area->UnitCenter();
    const Ref<AIActor> last = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), place, room),
                       first = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), place, next);
    GameUIRoot::Instance()->TriggerBossKillCam(nullptr, boss->specRigidbody());
    RunFrames(5);
    EXPECT_TRUE(!last || last->healthHaver()->IsDead());
    player->WarpToPoint(place);
    RunFrames(10);
    EXPECT_EQ(player->CurrentRoom(), next);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    EXPECT_TRUE(first && first->healthHaver()->IsAlive());
}

// However far it is.
TEST_F(BossFightTest, HoldsNobodyWhenItGoesInItsIntro) {
    Begin("boss");
    LoseBossInIntro(1);

    GameUIRoot::Instance()->TriggerBossKillCam(nullptr, nullptr);
    RunFrames(30);
    ASSERT_TRUE(player->IsInputOverridden());
    GameObject::Destroy(FindFirst<BossKillCam>());  // with its floor
    RunFrames();
    EXPECT_FALSE(player->IsInputOverridden() || player->SuppressEffectUpdates);
    EXPECT_TRUE(player->healthHaver()->IsVulnerable());
}

TEST_F(BossFightTest, GullHoldsNobodyWhenItGoesInItsIntro) {
    Begin("gull");
    LoseBossInIntro(100);
}

TEST_F(BossFightTest, LetsPlayersSkipTheIntro) {
    Begin("boss");
    WalkIn();
    RunFrames(10);
    InputManagerEx::isNeedSkip = true;
    constexpr int kWayBack = 90;
    RunFrames(kWayBack);
    EXPECT_FALSE(GameManager::IsBossIntro);
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
    boss->GetComponent<GenericIntroDoer>()->TriggerSequence(player, false);
    RunFrames(5);
    EXPECT_FALSE(GameManager::IsBossIntro) << "it comes only once";
}

// Online, the partner may have ended it before this peer has heard of its beginning.
class PartnersIntroTest : public BossFightTest, public testing::WithParamInterface<const char*> {};
TEST_P(PartnersIntroTest, EndsWithHis) {
    Begin(GetParam());
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 6));
    RunUntil([] { return GameManager::IsBossIntro; });
    if (auto* intro = boss->GetComponent<GenericIntroDoer>())
        intro->EndSequenceForNet();
    else
        boss->GetComponent<ZivuvezIvovIntroDoer>()->EndSequenceForNet();
    RunFrames(10);
    EXPECT_FALSE(GameManager::IsBossIntro);
    EXPECT_EQ(Time::TimeScale(), 1);
    EXPECT_EQ(boss->State, AIActor::ActorState::Normal);
}
INSTANTIATE_TEST_SUITE_P(Both, PartnersIntroTest, testing::Values("boss", "gull"));

TEST_F(BossFightTest, DoorMimicStandsInItsGateAndBarsItForTheFight) {
    Begin("doormimic");
    const Vector2 place = boss->transform()->Position();
    WalkIn();
    auto* gate = FindObject("TombrelBossDoor(Clone)")->GetComponent<DungeonDoorController>();
    const Vector2 doorway = gate->transform()->Position();
    RunUntil([&] { return Vector2::Distance(boss->transform()->Position(), doorway) < 2; });
    const float facing = boss->aiAnimator()->FacingDirection();
    RunFrames(150);
    EXPECT_NE(boss->aiAnimator()->FacingDirection(), facing) << "it turns to whoever came in";

    SkipIntro();
    EXPECT_EQ(Vector2(boss->transform()->Position()), place);
    auto* bars = FindFirst<DungeonDoorSubsidiaryBlocker>();
    ASSERT_TRUE(bars);
    EXPECT_TRUE(bars->isSealed);
    EXPECT_LT(Vector2::Distance(bars->transform()->Position(), doorway), 1.5f);
    Kill(boss);
    RunFrames(30);
    EXPECT_FALSE(bars->isSealed);
}

TEST_F(BossFightTest, TwinsRageWhenTheyAreAlone) {
    Begin("brothers");
    WalkIn();
    RunUntil([] { return !GameManager::IsBossIntro; });
    Ref<AIActor> other = BroController::GetOtherBro(boss->gameObject())->aiActor();
    EXPECT_GT(Vector2::Distance(boss->CenterPosition(), other->CenterPosition()), 2);
    other->healthHaver()->ForceSetCurrentHealth(40);
    RunFrames(120);

    Kill(boss);
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning);
    RunUntil([&] { return other->healthHaver()->GetCurrentHealth() > 150; });
    RunUntil([&] { return other->MovementSpeed == 5; });
    EXPECT_TRUE(other->behaviorSpeculator()->IsEnabled());
    EXPECT_FALSE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_BULLET_BROS));

    Kill(other);
    EXPECT_TRUE(BossKillCam::BossDeathCamRunning);
    RunUntil([&] { return !room->IsSealed(); });
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_BULLET_BROS));
}

TEST_F(BossFightTest, HoldsPlayersInItsRoomUntilTheLastBossIsDead) {
    Begin("brothers");
    WalkIn();
    SkipIntro();
    const Ref<AIActor> other = BroController::GetOtherBro(boss->gameObject())->aiActor();
    const Vector2 beforeDoor(player->transform()->Position().x, room->area->UnitBottomLeft().y + 1);
    auto stepsIntoDoorway = [&] {
        player->WarpToPoint(beforeDoor);
        InputFeed::Key(KeyCode::S, true);
        RunFrames(40);
        InputFeed::Key(KeyCode::S, false);
        return player->specRigidbody()->UnitBottom() < room->area->UnitBottomLeft().y;
    };
    EXPECT_FALSE(stepsIntoDoorway());
    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(stepsIntoDoorway()) << "his brother fights on";
    Kill(other);
    RunUntil([&] { return !room->IsSealed() && !BossKillCam::BossDeathCamRunning; });
    RunFrames(60);
    EXPECT_TRUE(stepsIntoDoorway());
}

TEST_F(BossFightTest, DragonDiesOnlyOfItsHeart) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    const float floor = room->area->UnitBottomLeft().y + VivOdiRoomPlaceable::HallHeight;
    player->WarpToPoint({room->area->UnitCenter().x, floor + 3});
    InputFeed::Key(KeyCode::S, true);
    RunFrames(90);
    InputFeed::Key(KeyCode::S, false);
    EXPECT_GE(player->CenterPosition().y, floor) << "there is no way back";

    auto findKnife = [&] {
        auto enemies = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
        auto knife =
            std::ranges::find_if(enemies, [](AIActor* enemy) { return VivOdiKnifeController::IsKnife(enemy); });
        return knife == enemies.end() ? nullptr : knife->Get();
    };
    boss->bulletBank()->CreateProjectileFromBank({room->area->UnitCenter().x, floor + 5}, 180, "knife");
    RunUntil([&] { return findKnife(); });
    EXPECT_EQ(findKnife()->aiAnimator()->FacingDirection(), 0) << "it sticks in the left wall";

    auto* health = boss->healthHaver();
    Kill(boss);
    const float heart = health->GetCurrentHealth();
    EXPECT_EQ(heart, boss->GetComponent<VivOdiController>()->NearDeathTriggerHealth);
    RunFrames(5);
    auto hit = [&](int collider) {
        health->ApplyDamage(10, {}, "Test", {}, {}, false, boss->specRigidbody()->PixelColliders[collider]);
    };
    hit(1);
    EXPECT_EQ(health->GetCurrentHealth(), heart) << "the heart is hidden";
    RunFrames(60);
    EXPECT_FALSE(findKnife());

    RunUntil([&] { return health->minimumHealth == 0; });
    player->BossKillingMode = true;
    auto* shot =
        SpawnManager::SpawnProjectile("Projectiles/Shard", player->CenterPosition(), Quaternion::Euler(0, 0, 90))
            ->GetComponent<Projectile>();
    shot->SetOwner(player);
    shot->baseData.damage = shot->baseData.range = 1000;
    shot->SendInDirection({0, 1}, true);
    RunFrames(5);
    EXPECT_FALSE(BossKillCam::BossDeathCamRunning) << "it can't be hurt now";

    RunUntil([&] { return health->IsVulnerable(); });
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
    EXPECT_EQ(GameManager::Instance()->MainCameraController()->OverrideZoomScale, 1);
}

TEST_F(BossFightTest, DragonsHeadKeepsToItsTrunkUnlessItIsSentAway) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    boss->behaviorSpeculator()->InterruptAndDisable();
    auto* dragon = boss->GetComponent<VivOdiController>();
    auto place = [&] { return Vector2(dragon->head->transform()->Position()); };
    const float middle = boss->transform()->Position().x + 3.625f;
    for (float side : {-1, 1}) {
        dragon->OverrideTargetX = side * 15;
        RunFrames(400);
        EXPECT_NEAR(place().x, middle + side * 6, 0.1f);
    }
    const Vector2 away = {middle - 10, place().y + 2};
    dragon->head->OverrideDesiredPosition = away;
    EXPECT_FALSE(dragon->head->ReachedOverridePosition());
    RunFrames(300);
    EXPECT_TRUE(dragon->head->ReachedOverridePosition());
    EXPECT_LT(Vector2::Distance(place(), away), 0.5f);
}

TEST_F(BossFightTest, DragonTurnsToGoldWhenItHasFoundItsChild) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    boss->GetComponent<VivOdiController>()->HasConvertedBaby = true;
    Kill(boss);
    RunUntil([] { return GameManager::IsBossIntro; });
    EXPECT_FALSE(boss);
    SkipIntro();
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy->GetComponent<GenericIntroDoer>()) boss = enemy;
    ASSERT_TRUE(boss);
    EXPECT_EQ(boss->healthHaver()->GetCurrentHealthPercentage(), 1);

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(BossFightTest, DragonTakesItsHatchlingBack) {
    Begin("dragon");
    WalkIn();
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
        for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
            hasFired |= shot && shot->gameObject()->Name() == "EmberSmall(Clone)" &&
                        Vector2::Distance(shot->transform()->Position(), hatchling->transform()->Position()) < 1;
    }
    EXPECT_TRUE(hasFired);
    RunUntil([&] { return Vector2::Distance(hatchling->transform()->Position(), hatchling->EnemyTargetPos) < 8; });
}

// Each that dies makes the others stronger; the last one takes the group along.
TEST_F(BossFightTest, StatuesFightAsOne) {
    Scenes::Load("statues");
    RunUntil([] {
        return GameManager::HasInstance() && GameManager::Instance()->Dungeon() && FindFirst<BossStatuesController>() &&
               !GameManager::Instance()->IsLoadingLevel();
    });
    RunFrames(60);
    Ref group = FindFirst<BossStatuesController>();
    player = GameManager::Instance()->PrimaryPlayer();
    player->healthHaver()->PreventAllDamage = true;
    room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(group->PatternCenter()));
    player->WarpToPoint(group->PatternCenter() - Vector2(8, 0));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
    const std::vector<Ref<BossStatueController>> statues = group->allStatues;
    int shots = 0, airborne = 0;
    for (int i = 0; i < 600; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        airborne += !statues[0]->IsGrounded;
    }
    EXPECT_GT(shots, 20);
    EXPECT_GT(airborne, 100);

    for (size_t i = 0; i < statues.size(); ++i) {
        EXPECT_EQ(group->NumLivingStatues, 4 - static_cast<int>(i));
        Kill(statues[i]->aiActor());
        RunFrames(400);
        if (i == 2) EXPECT_TRUE(statues[3]->IsDuvo());
    }
    RunUntil([&] { return !group; });
    RunFrames(200);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_STATUES));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, TheGreatEyeSweepsItsBeamAndFiresItsTentacles) {
    Begin("eyes");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
    auto* eye = boss->GetComponent<ZeziduravController>();
    Wound(boss);  // it keeps its rockets for then
    int rockets = 0, shots = 0;
    float turned = 0, lastAngle = 0;
    bool wasFiring = false;
    // It chooses among its attacks by chance.
    for (int i = 0; i < 9000 && (shots <= 5 || rockets <= 60 || turned <= 20); ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        if (FindFirst<ZeziduravBounceRocket>()) ++rockets;
        if (eye->FiringLaser() && wasFiring) turned += std::abs(Mathf::DeltaAngle(lastAngle, eye->LaserAngle()));
        wasFiring = eye->FiringLaser();
        lastAngle = eye->LaserAngle();
    }
    EXPECT_GT(shots, 5);
    EXPECT_GT(rockets, 60);
    EXPECT_GT(turned, 20) << "the beam follows the player";

    const auto waitForBeam = [&] {
        for (int i = 0; i < 9000 && !eye->FiringLaser(); ++i) RunFrames();
        ASSERT_TRUE(eye->FiringLaser());
    };
    waitForBeam();
    RunUntil([&] { return !eye->FiringLaser(); });
    RunFrames(10);
    EXPECT_TRUE(boss->aiAnimator()->IsIdle());
    EXPECT_FALSE(boss->aiAnimator()->LockFacingDirection);

    waitForBeam();
    RunFrames(30);
    Kill(boss);
    EXPECT_FALSE(eye->FiringLaser());
    EXPECT_FALSE(eye->LaserBeam());
    RunUntil([&] { return !boss; });
    RunFrames(200);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_ZEZIDURAV));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, TwoGreatEyesLeaveNineRewards) {
    Begin("doubled");
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 5));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(GameManager::Instance()->Dungeon()->IsGlitchDungeon);
    const auto eyes = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    ASSERT_EQ(eyes.size(), 2u);
    for (AIActor* eye : eyes) Kill(eye);
    RunUntil([&] { return !room->IsSealed(); });
    RunFrames(60);
    EXPECT_EQ(FindAll<RewardPedestal>().size(), 9u + 1) << "and the one for who was never hit";
}

TEST_F(BossFightTest, OnlookersCryForTheGreatEye) {
    Begin("eyes");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto* original = OrvikResources::Load("Enemies/Onlooker")->GetComponent<AIActor>();
    const Ref eye = AIActor::Spawn(original, boss->CenterPosition() - Vector2(4, 0), room, true);
    RunFrames(60);
    EXPECT_FALSE(eye->IgnoreForRoomClear);
    Kill(boss);
    RunUntil([&] { return !room->IsSealed(); });
    ASSERT_TRUE(eye);
    EXPECT_TRUE(eye->aiAnimator()->IsPlaying("cry"));
}

TEST_F(BossFightTest, TheGreatBlobLeavesWhatLivedInIt) {
    Begin("blob");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
    int shots = 0;
    for (int i = 0; i < 1200; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
    }
    EXPECT_GT(shots, 20);

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(FindObject("Dudirivid Scaler"));
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_DUDIRIVID));
    const auto left = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    ASSERT_EQ(left.size(), 1u);
    EXPECT_TRUE(left[0]->PreventAutoKillOnBossDeath);
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

// Nobody gets past it until it is dead; then a way leads through it.
TEST_F(BossFightTest, CupboardDrivesPlayersDownItsRoom) {
    Begin("cupboard");
    WalkIn();
    SkipIntro();
    RunFrames(60);
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    EXPECT_TRUE(camera->ManualControl());
    const float top = boss->specRigidbody()->UnitBottom(), view = camera->OverridePosition.y;
    InputFeed::Key(KeyCode::W, true);
    int shots = 0;
    for (int i = 0; i < 900; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        ASSERT_LT(player->specRigidbody()->UnitBottom(), boss->specRigidbody()->UnitBottom() + 0.5f);
    }
    InputFeed::Key(KeyCode::W, false);
    EXPECT_GT(shots, 20);
    EXPECT_LT(boss->specRigidbody()->UnitBottom(), top - 2);
    EXPECT_LT(camera->OverridePosition.y, view - 2);

    GameObject* remains = boss->gameObject();
    SpeculativeRigidbody* body = boss->specRigidbody();
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_TRUE(remains->IsActive());
    EXPECT_FALSE(body->PixelColliders[0]->Enabled);
    EXPECT_TRUE(body->PixelColliders[2]->Enabled);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, RivalWakesHisKnightsAsHeLosesHealth) {
    Begin("rival");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto countAwake = [&] {
        int awake = 0;
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            awake += enemy != boss && enemy->behaviorSpeculator()->IsEnabled();
        return awake;
    };
    RunFrames(60);
    EXPECT_EQ(countAwake(), 0);
    for (int knights : {1, 2}) {
        Hit(boss, (knights == 1 ? 0.51f : 0.31f) * boss->healthHaver()->GetMaxHealth());
        RunFrames(2);
        EXPECT_EQ(countAwake(), knights);
    }
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::TUTORIAL_KILLED_ZIRIDIRS_RIVAL));
}

TEST_F(BossFightTest, BellHidesBelowOneOfManyAndTakesBackItsMines) {
    Begin("bell");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto others = [&] {
        std::vector<AIActor*> enemies;
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy != boss && enemy->healthHaver()->IsAlive()) enemies.push_back(enemy);
        return enemies;
    };
    LeaveAttack("shells");
    for (bool isFound : {true, false}) {
        RunUntil([&] { return others().size() == 5; });
        LeaveAttack("");
        RunFrames(90);
        StaticReferenceManager::DestroyAllProjectiles();
        const std::vector<AIActor*> bells = others();
        AIActor* right =
            *std::ranges::find_if(bells, [](AIActor* bell) { return !bell->healthHaver()->spawnBulletScript; });
        const Vector2 place = right->specRigidbody()->UnitBottomCenter();
        if (isFound) {
            Kill(right);
            EXPECT_LT(Vector2::Distance(boss->specRigidbody()->UnitBottomCenter(), place), 1);
        }
        RunUntil([&] { return others().empty(); });
        EXPECT_EQ(StaticReferenceManager::AllProjectiles().size(), isFound ? 0u : 4u * 23);
        RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
        EXPECT_FALSE(boss->IsGone);
        LeaveAttack("shells");
    }
    LeaveAttack("");

    player->WarpToPoint(corner + Vector2(1, 1));
    BulletScriptSelector script;
    script.scriptTypeName = "ZozeZediraMineCircle1";
    BulletScriptSource* source = BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
    size_t mines = 0;
    for (; !source->IsEnded(); RunFrames()) mines = std::max(mines, others().size());
    EXPECT_LE(mines, 9u);
    EXPECT_GE(mines, 6u);  // the walls may catch those of the widest ring
    EXPECT_TRUE(others().empty());

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, TheFloatingBombLobsFlamesAndSquibsIntoItsRoom) {
    Begin("bomb");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    const Vector2 corner = room->area->UnitBottomLeft();
    float left = 100, right = 0;
    int shots = 0;
    for (int i = 0; i < 900; ++i) {
        RunFrames();
        const float x = boss->specRigidbody()->UnitCenter().x - corner.x;
        left = std::min(left, x);
        right = std::max(right, x);
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
    }
    EXPECT_GT(shots, 8);
    EXPECT_NEAR(left, 6, 1);
    EXPECT_NEAR(right, 20, 1);

    boss->behaviorSpeculator()->InterruptAndDisable();
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy != boss) enemy->EraseFromExistence();
    StaticReferenceManager::DestroyAllProjectiles();
    player->WarpToPoint(corner + Vector2(1, 1));
    auto start = [&](const char* pattern) {
        BulletScriptSelector script;
        script.scriptTypeName = pattern;
        BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
    };
    start("ZovedoduFlames1");
    RunFrames(150);
    std::array<int, 4> flames = {};
    const float quarter = (room->area->dimensions.x - 2) / 4.0f;
    for (Projectile* flame : StaticReferenceManager::AllProjectiles()) {
        const Vector2 place = Vector2(flame->transform()->Position()) - corner;
        ++flames.at(static_cast<size_t>((place.x - 1) / quarter));
        EXPECT_GT(place.y, 4.7f);
        EXPECT_LT(place.y, 10.9f);  // the last tick of the flight is still a little above the floor
    }
    // Some land on what stands in the hall, but none of its quarters is safe.
    for (int count : flames) EXPECT_GE(count, 1);
    EXPECT_GE(std::accumulate(flames.begin(), flames.end(), 0), 12);

    start("ZovedoduBots1");
    RunFrames(100);
    EXPECT_GE(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size(), 3u);

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, GorgonDivesStaresAndTurnsToStone) {
    Begin("gorgon");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 6));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    LeaveAttack("dive");
    RunUntil([&] { return boss->IsGone; });
    Kill(boss);
    ASSERT_TRUE(boss->healthHaver()->IsAlive());
    const Vector2 corner = room->area->UnitBottomLeft(), farCorner = room->area->UnitTopRight();
    player->WarpToPoint(corner + Vector2(1, 1));
    while (boss->IsGone) {
        RunFrames();
        const PixelCollider& body = *boss->specRigidbody()->PrimaryPixelCollider();
        ASSERT_TRUE(body.UnitLeft() >= corner.x && body.UnitBottom() >= corner.y && body.UnitRight() <= farCorner.x &&
                    body.UnitTop() <= farCorner.y);
    }
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });

    InputFeed::MoveMouse({1270, 360});  // he looks to the right
    LeaveAttack("gaze");
    for (bool looksAtHer : {true, false}) {
        RunUntil([&] { return boss->aiAnimator()->IsPlaying("gaze"); });
        player->WarpToPoint(boss->CenterPosition() + Vector2(looksAtHer ? -5 : 5, 0));
        player->CurrentStoneGunTimer = 0;
        bool isStone = false;
        for (; boss->aiAnimator()->IsPlaying("gaze"); RunFrames()) isStone |= player->CurrentStoneGunTimer > 0;
        EXPECT_EQ(isStone, looksAtHer);
    }

    player->WarpToPoint(corner + Vector2(1, 1));
    Kill(boss);
    RunUntil([&] { return !boss; });
    Ref<RivaraDeathController> statue = FindFirst<RivaraDeathController>();
    ASSERT_TRUE(statue);
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    player->CurrentStoneGunTimer = 0;
    player->WarpToPoint(statue->specRigidbody()->UnitCenter() - Vector2(3, 0));
    InputFeed::MouseButton(0, true);
    RunUntil([&] { return !statue; });
}

TEST_F(BossFightTest, PriestMeltsIntoTheDarkAndShootsOutOfIt) {
    Begin("priest");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunUntil([] { return !GameManager::IsBossIntro; });
    LeaveAttack("darkness");
    RunUntil([&] { return room->IsDarkAndTerrifying; });
    EXPECT_FALSE(boss->specRigidbody()->IsEnabled()) << "nobody can hit him there";
    size_t shots = 0;
    for (int i = 0; i < 300; ++i, RunFrames()) shots = std::max(shots, StaticReferenceManager::AllProjectiles().size());
    EXPECT_GT(shots, 25u);

    Kill(boss);  // by a flame that he took along
    RunUntil([&] { return !room->IsDarkAndTerrifying; });
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, SkullRollsUntilItHasHitFourWallsAndLeavesNoCannonBalls) {
    Begin("skull");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    LeaveAttack("roll");
    RunUntil([&] { return boss->aiAnimator()->IsPlaying("roll"); });
    StaticReferenceManager::DestroyAllProjectiles();
    size_t fired = 0, flying = 0;
    while (boss->aiAnimator()->IsPlaying("roll") || boss->aiAnimator()->IsPlaying("roll_stop")) {
        RunFrames();
        const size_t now = StaticReferenceManager::AllProjectiles().size();
        if (now > flying) fired += now - flying;
        flying = now;
    }
    EXPECT_NEAR(fired, 4 * 90, 40);
    LeaveAttack("");
    const Vector2 stop = boss->CenterPosition();
    const bool isLeft = stop.x < room->area->UnitCenter().x;
    player->WarpToPoint({isLeft ? room->area->UnitTopRight().x - 3 : corner.x + 3, stop.y});
    RunFrames(120);
    EXPECT_GT(Vector2::Distance(boss->CenterPosition(), stop), 1) << "it goes on by itself";

    LeaveAttack("darkness");
    auto countBalls = [] {
        return std::ranges::count_if(StaticReferenceManager::AllProjectiles(), [](const Projectile* projectile) {
            return projectile->gameObject()->Name() == "SkullCannon(Clone)";
        });
    };
    RunUntil([&] { return countBalls() > 2; });
    EXPECT_FALSE(boss->sprite()->renderer()->IsEnabled());
    EXPECT_TRUE(boss->transform()->Find("RoomPowder")->GetComponent<Renderer>()->IsEnabled()) << "it has become powder";
    Kill(boss);
    EXPECT_TRUE(boss->healthHaver()->IsAlive()) << "it isn't there";
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
    EXPECT_EQ(countBalls(), 0);
    EXPECT_FALSE(room->IsDarkAndTerrifying);

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

// --- The heroes' pasts, whose ends are told ---

TEST_F(BossFightTest, TheWatchIsCompleteOnceTheGateIsShut) {
    Begin("pastsoldier");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 9));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    const auto* fog = FindFirst<DimensionFogController>();
    int shots = 0;
    float widest = 0;
    for (int i = 0; i < 1500; ++i) {
        RunFrames();
        shots = std::max(shots, static_cast<int>(StaticReferenceManager::AllProjectiles().size()));
        widest = std::max(widest, fog->radius);
    }
    EXPECT_GT(shots, 40);
    EXPECT_EQ(widest, 11);

    Kill(boss);
    RunUntil([&] { return !boss; });
    HearStoryUntil(AreCreditsRolling);
    ExpectVictory(PlayableCharacters::Soldier, TombrelFlags::BOSSKILLED_SOLDIER_PAST);
}

TEST_F(BossFightTest, ZarodPaysAndTheConvictDrivesOff) {
    Begin("pastconvict");
    HearStoryUntil([&] { return !player->IsInputOverridden(); });
    const auto waiters = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    EXPECT_EQ(std::ranges::count_if(waiters, [](const AIActor* enemy) { return !enemy->healthHaver()->IsBoss(); }), 4);
    for (AIActor* enemy : waiters)
        if (enemy != boss) Kill(enemy);

    auto* zarod = FindObject("ZarodAtTheBar");
    player->WarpToPoint(Vector2(zarod->transform()->Position()) - Vector2(1, 6));
    HearStoryUntil([] { return GameManager::IsBossIntro; });
    EXPECT_LT(Vector2::Distance(boss->transform()->Position(), zarod->transform()->Position()), 0.1f);
    SkipIntro();
    BecomeTarget();
    EXPECT_GT(CountShots(1800), 20);

    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy != boss) enemy->EraseFromExistence();
    LeaveAttack("waiters");
    auto helpers = [&] { return room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All); };
    RunUntil([&] { return helpers().size() == 3; });
    Ref waiter = helpers()[0] == boss ? helpers()[1] : helpers()[0];
    const float ground = waiter->transform()->Position().y;
    RunUntil([&] { return waiter->transform()->Position().y > ground + 6; });
    EXPECT_TRUE(waiter->IsGone) << "he comes down a rope";
    RunFrames(150);
    EXPECT_FALSE(waiter->IsGone);
    EXPECT_TRUE(waiter->healthHaver()->IsVulnerable());

    Kill(boss);
    RunFrames(400);
    EXPECT_TRUE(zarod->IsActive()) << "he lies there";
    EXPECT_FALSE(boss) << "who stands in him couldn't get out";
    auto* car = FindObject("Car");
    const float place = car->transform()->Position().x;
    player->WarpToPoint(Vector2(car->transform()->Position()) + Vector2(-0.5f, 1));
    RunUntil([&] { return AreCreditsRolling(); });
    EXPECT_NEAR(car->transform()->Position().x, place + 30, 0.1f);
    ExpectVictory(PlayableCharacters::Convict, TombrelFlags::BOSSKILLED_CONVICT_PAST);
}

TEST_F(BossFightTest, TheRobotSaysGoodNightToTheSleepers) {
    Begin("pastrobot");
    HearStoryUntil([&] { return !player->IsInputOverridden(); });
    const Vector2 throne = FindObject("Regent")->transform()->Position();
    player->WarpToPoint(throne - Vector2(0, 11));
    HearStoryUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    EXPECT_GT(CountShots(1800), 20);
    auto* crowd = FindFirst<SleepingCrowd>();
    EXPECT_FALSE(crowd->RobotsOff);

    LeaveAttack("oil");
    const auto* lamp = boss->GetComponent<AIBeamShooter>();
    RunUntil([&] { return lamp->IsFiringLaser(); });
    int arcs = 1;
    float lit = 0;
    bool wasLit = true;
    for (int i = 0; i < 180; ++i, wasLit = lamp->IsFiringLaser()) {
        const float angle = lamp->LaserAngle();
        RunFrames();
        if (wasLit) lit += std::abs(Mathf::DeltaAngle(angle, lamp->LaserAngle()));
        arcs += lamp->IsFiringLaser() && !wasLit;
    }
    EXPECT_EQ(arcs, 3);
    EXPECT_NEAR(lit, 180, 35) << "every other sixth of the circle";

    Kill(boss);
    HearStoryUntil([&] { return crowd->RobotsOff; });
    RunFrames(200);
    EXPECT_EQ(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size(), 10u) << "what lives comes back";
    HearStoryUntil(AreCreditsRolling);
    ExpectVictory(PlayableCharacters::Robot, TombrelFlags::BOSSKILLED_ROBOT_PAST);
}

TEST_F(BossFightTest, BunkerFiresAlongItsFrontAndStaysAsAnObstacle) {
    Begin("bunker");
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 10));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    boss->behaviorSpeculator()->InterruptAndDisable();
    const Vector2 front = boss->transform()->Find("Front")->Position();
    BulletScriptSource::Run(boss->transform()->Find("Front")->gameObject(), boss->bulletBank(), {"BunkerArc1"});
    RunFrames(2);
    float left = 0, right = 0;
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles()) {
        left = std::min(left, shot->transform()->Position().x - front.x);
        right = std::max(right, shot->transform()->Position().x - front.x);
    }
    EXPECT_NEAR(left, -3.25f, 0.3f);
    EXPECT_NEAR(right, 3.25f, 0.3f);
    RunFrames(40);
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        EXPECT_LT(shot->transform()->Position().y, front.y);

    GameObject* ruin = boss->gameObject();
    SpeculativeRigidbody* body = boss->specRigidbody();
    const Vector3 place = ruin->transform()->Position();
    const float height = body->UnitHeight();
    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(60);
    EXPECT_TRUE(ruin->IsActive());
    EXPECT_EQ(ruin->transform()->Position(), place);
    EXPECT_EQ(body->PixelColliders.size(), 1u);
    EXPECT_LT(body->UnitHeight(), height);
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(BossFightTest, GullCannotDieBeforeItsLastStand) {
    Begin("gull");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunFrames(60);
    EXPECT_FALSE(boss->renderer()->IsEnabled()) << "a copy plays the intro";
    SkipIntro();
    EXPECT_TRUE(boss->renderer()->IsEnabled());
    EXPECT_FALSE(FindObject("gull_placeholder"));

    Kill(boss);
    RunFrames(2);
    ASSERT_TRUE(boss->healthHaver()->IsAlive());
    const Vector2 place = room->area->UnitBottomLeft() + Vector2(19, 13);
    RunUntil([&] { return boss->healthHaver()->minimumHealth == 0; });
    EXPECT_LT(Vector2::Distance(boss->specRigidbody()->UnitCenter(), place), 0.5f);
    RunFrames(60);
    EXPECT_GT(StaticReferenceManager::AllProjectiles().size(), 2);

    Kill(boss);
    RunUntil([] { return !BossKillCam::BossDeathCamRunning; });
    RunFrames(30);
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindObject("Crow(Clone)"));
    constexpr int kCarriedAway = 12 * 60;
    RunFrames(kCarriedAway);
    EXPECT_FALSE(boss->renderer()->IsEnabled());
}

TEST_F(BossFightTest, TowerCanBeHurtOnlyWithoutItsFuses) {
    Begin("tower");
    for (bool isNear : {false, true}) {
        boss->gameObject()->SetActive(isNear);
        RunFrames(2);
    }
    player->WarpToPoint(boss->CenterPosition() - Vector2(4, 12));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    boss->behaviorSpeculator()->InterruptAndDisable();
    auto* tower = boss->GetComponent<TowerBossController>();
    std::vector<TowerBossBatteryController*> batteries = FindAll<TowerBossBatteryController>();
    std::ranges::sort(batteries, {}, [](const auto* battery) { return battery->transform()->Position().x; });
    auto destroy = [&](const OrvikBehaviour* part) {
        RunUntil([&] { return part->healthHaver()->IsVulnerable(); });
        part->healthHaver()->ApplyDamage(1000, {}, "Test");
        RunFrames(2);
    };
    const std::array irises = {tower->irisLeft.Get(), tower->irisRight.Get()};
    auto openCockpit = [&](bool isSwapped) {
        for (size_t side : {0, 1}) {
            EXPECT_FALSE(boss->healthHaver()->IsVulnerable());
            destroy(batteries[side]);
            EXPECT_FALSE(batteries[side]->IsVulnerable());
            TowerBossIrisController* iris = irises[isSwapped ? 1 - side : side];
            ASSERT_TRUE(iris->IsOpen());
            destroy(iris);
            EXPECT_FALSE(iris->IsOpen());
        }
        EXPECT_TRUE(boss->healthHaver()->IsVulnerable());
    };

    destroy(batteries[0]);
    RunFrames(10 * 60 + 5);
    EXPECT_FALSE(irises[0]->IsOpen()) << "it shuts again";
    openCockpit(false);
    EXPECT_TRUE(room->IsSealed());
    Wound(boss);
    RunFrames(2);
    EXPECT_EQ(tower->currentPhase, TowerBossController::TowerBossPhase::PHASE_TWO);
    openCockpit(true);
    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(BossFightTest, TankRamsWhoStandsInItsLaneAndBreaksThePillarsOfItsHall) {
    Begin("tank");
    auto* crew = boss->transform()->Find("Guy")->gameObject();
    player->WarpToPoint(boss->CenterPosition() - Vector2(12, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    EXPECT_FALSE(crew->IsActiveSelf());
    EXPECT_EQ(boss->aiAnimator()->FacingDirection(), -90);
    RunUntil([&] { return crew->IsActiveSelf(); });
    SkipIntro();

    auto charge = [&](Vector2 place) {
        player->WarpToPoint(place);
        float fastest = 0;
        Vector2 way;
        for (int i = 0; i < 600; ++i) {
            RunFrames();
            const Vector2 velocity = boss->specRigidbody()->Velocity;
            if (velocity.Magnitude() > fastest) way = velocity, fastest = velocity.Magnitude();
        }
        return way;
    };
    boss->aiAnimator()->SetFacingDirection(0);
    EXPECT_EQ(charge(boss->CenterPosition() - Vector2(10, 0)), Vector2(-15, 0)) << "it may go backwards";
    EXPECT_EQ(boss->CollisionKnockbackStrength, 40) << "it has given the settings of its charge back";

    boss->behaviorSpeculator()->InterruptAndDisable();
    boss->BehaviorVelocity = {};
    Ref<spkBaseSprite> pillar = FindObject("MinePillar(Clone)")->GetComponent<spkBaseSprite>();
    auto state = [&] { return pillar->GetCurrentSpriteDef()->name; };
    const Vector2 side = Vector2(pillar->transform()->Position()) + Vector2(5, 0.5f);
    auto fire = [&](const char* bullet) {
        boss->bulletBank()->CreateProjectileFromBank(side, 180, bullet);
        RunFrames(60);
    };
    const std::string whole = state();
    fire("guyBullet");
    EXPECT_EQ(state(), whole);
    fire("fastBullet");
    EXPECT_EQ(state(), "damaged");
    fire("scatterBullet");
    EXPECT_EQ(state(), "destroyed");
    EXPECT_FALSE(pillar->GetComponent<SpeculativeRigidbody>()->IsEnabled());

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_TANK));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}

TEST_F(BossFightTest, BeginsAnewForThoseWhoEscapedFromIt) {
    Begin("boss");
    WalkIn();
    SkipIntro();
    player->EscapeRoom(PlayerController::EscapeSealedRoomStyle::ESCAPE_SPIN, true, nullptr);
    RunUntil([&] { return !boss && player->CurrentRoom() != room; });
    RunFrames(120);
    WalkIn();
    SkipIntro();
    EXPECT_TRUE(room->IsSealed());
}

TEST_F(BossFightTest, SnakeFollowsItsHeadAndGrowsWithWhatItEats) {
    Begin("snake");
    auto* head = boss->GetComponent<RozidivuvaHeadController>();
    player->WarpToPoint(boss->CenterPosition() - Vector2(14, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    const Vector2 start = boss->transform()->Position();
    float reach = 0;
    for (int i = 0; i < 300; ++i) {
        RunFrames();
        reach = std::max(reach, std::abs(boss->transform()->Position().x - start.x));
    }
    EXPECT_NEAR(reach, 8, 0.3f) << "it draws an eight";
    SkipIntro();
    RunFrames(300);
    const size_t length = head->Body.size();
    EXPECT_EQ(length, 8);
    for (const RozidivuvaSegment* part = head; part->next; part = part->next) {
        const float spacing = part->attachRadius + part->next->attachRadius;
        EXPECT_NEAR(part->next->PathDist - part->PathDist, spacing, 0.01f);
        EXPECT_LT(Vector2::Distance(part->center->Position(), part->next->center->Position()), spacing + 0.1f);
    }

    auto* last = As<RozidivuvaBodyController>(head->Body.back().Get());
    last->majorBreakable()->Break({});
    last->Fire({"RozidivuvaCircleBursts1"});
    EXPECT_FALSE(last->IsShooting());

    Hit(boss, 0.25f * boss->healthHaver()->GetMaxHealth());
    const float health = boss->healthHaver()->GetCurrentHealth();
    RunFrames(2);
    EXPECT_EQ(head->AvailablePickups.Count(), 1);
    RunUntil([&] { return head->Body.size() > length; });
    EXPECT_GT(boss->healthHaver()->GetCurrentHealth(), health);
    EXPECT_EQ(head->next->previous, head);

    RunFrames(5);
    Kill(boss);  // with its mouth full
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_TRUE(FindAll<RozidivuvaSegment>().empty());
    EXPECT_TRUE(FindAll<RozidivuvaBodyPickupController>().empty());
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_ROZIDIVUVA));
    EXPECT_FALSE(room->IsSealed());
}

TEST_F(BossFightTest, SnakeFindsItsWayAroundTheFurnace) {
    Begin("snake");
    player->WarpToPoint(boss->CenterPosition() - Vector2(14, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    const Vector2 corner = room->area->UnitBottomLeft();
    boss->transform()->SetPosition(corner + Vector2(9, 20));
    boss->specRigidbody()->Reinitialize();
    player->WarpToPoint(corner + Vector2(31, 20));
    constexpr int kLongEnough = 1200;
    int frames = 0;
    while (++frames < kLongEnough && Vector2::Distance(boss->CenterPosition(), player->CenterPosition()) > 5)
        RunFrames();
    EXPECT_LT(frames, kLongEnough);
}

// Each form drops the players into the room of the next; only the clock ends the last one.
TEST_F(BossFightTest, TheLastBossFallsThroughItsThreeForms) {
    Begin("lastboss");
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    auto face = [&](const char* name) {
        RunUntil([] { return GameManager::IsBossIntro; });
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy && enemy->ActorName == name) boss = enemy;
        EXPECT_EQ(player->CurrentRoom(), boss->parentRoom);
        SkipIntro();
        long shots = 0;
        for (int i = 0; i < 900; ++i) {
            RunFrames();
            shots = std::max(
                shots, std::ranges::count_if(StaticReferenceManager::AllProjectiles(),
                                             [](const auto& shot) { return shot && shot->gameObject()->IsActive(); }));
        }
        EXPECT_GT(shots, 9) << name;
        EXPECT_TRUE(boss->healthHaver()->IsAlive());
    };
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy->ActorName == "Dize") player->WarpToPoint(enemy->CenterPosition() - Vector2(0, 8));
    face("Dize");
    Kill(boss);
    face("Derovodo");
    EXPECT_EQ(camera->OverrideZoomScale, 0.75f);
    InputFeed::Key(KeyCode::W, true);
    RunFrames(120);
    InputFeed::Key(KeyCode::W, false);
    EXPECT_FALSE(player->IsFalling()) << "it keeps its pit for itself";
    Kill(boss);
    face("Vadedurodo");
    EXPECT_EQ(camera->OverrideZoomScale, 1);

    Kill(boss);
    RunUntil([] { return FindFirst<ClockhairController>(); });
    RunFrames(300);
    ASSERT_TRUE(boss) << "nobody has aimed yet";
    InputFeed::MouseButton(0, true);
    for (int i = 0; i < 900 && boss; ++i) {
        const Vector2 goal = boss->sprite()->WorldCenter() - Vector2(-0.375f, 1);
        const Vector2 view = camera->Camera()->WorldToViewport(goal);
        InputFeed::MoveMouse({view.x * Display::Width(), view.y * Display::Height()});
        RunFrames();
    }
    InputFeed::MouseButton(0, false);
    EXPECT_FALSE(boss);
    EXPECT_TRUE(
        GameStatsManager::Instance()->GetCharacterSpecificFlag(CharacterSpecificTombrelFlags::CLEARED_BULLET_HELL));
}

TEST_F(BossFightTest, TheGreatRatFightsInHisHallInHisMachineAndInTheRing) {
    Begin("rat");
    auto face = [&](const char* name) {
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy && enemy->ActorName == name) boss = enemy;
        room = boss->parentRoom;
    };
    face("Redudizaruz Ivu");
    const Vector2 hall = room->area->UnitBottomLeft();
    player->WarpToPoint(hall + Vector2(18, 5));
    RunUntil([&] { return TextBoxManager::HasTextBox(boss->transform()); });
    HearStoryUntil([] { return !GameManager::IsBossIntro; });
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::HAS_ATTEMPTED_THIEVING_RAT));

    Hit(boss, 0.4f * boss->healthHaver()->GetMaxHealth());
    RunUntil([&] { return !boss->healthHaver()->IsVulnerable(); });
    RunUntil([&] { return boss->healthHaver()->IsVulnerable(); });
    EXPECT_NEAR(boss->specRigidbody()->UnitCenter().y, hall.y + 35, 3) << "he has run on to the next chamber";
    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_TRUE(player->healthHaver()->IsAlive());
    player->WarpToPoint(hall + Vector2(18, 12));
    RunUntil([] { return GameManager::IsBossIntro; });

    face("Razer Uvev Oda");
    EXPECT_EQ(player->CurrentRoom(), room);
    SkipIntro();
    RunFrames(90);
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    EXPECT_EQ(camera->OverrideZoomScale, 0.66f);
    const auto* machine = boss->GetComponent<RazerUvevOdaController>();
    const float health = boss->healthHaver()->GetMaxHealth();
    boss->healthHaver()->ApplyDamage(0.12f * health, {}, "Test", {}, {}, true,
                                     boss->specRigidbody()->PixelColliders[machine->Tailgun.PixelCollider], true);
    RunUntil([&] { return machine->IsTailgunDestroyed(); });
    EXPECT_FALSE(machine->IsRadomeDestroyed());
    EXPECT_NEAR(boss->healthHaver()->GetCurrentHealth(), 0.78f * health, 1) << "that hurt the rest, too";
    RunUntil([&] { return boss->behaviorSpeculator()->IsEnabled(); });

    Kill(boss);
    RunUntil([] { return PunchoutController::IsActive; });
    RunFrames(120);
    PunchoutController::Instance()->DoWinFade(true);
    RunUntil([] { return !PunchoutController::Instance(); });
    EXPECT_FALSE(boss);
    EXPECT_EQ(camera->OverrideZoomScale, 1);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_REDUDIZARUZIVU));
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(23, 14.5f));
    RunUntil([&] { return player->CurrentRoom()->GetRoomName() == "Hoard"; });
}

TEST_F(BossFightTest, TheRatsMachineTakesItsWheelsAndItsReticleBack) {
    Begin("ratmachine");
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->ActorName == "Razer Uvev Oda") boss = enemy;
    boss->behaviorSpeculator()->InterruptAndDisable();
    RunFrames(60);
    auto shots = [] {
        return std::ranges::count_if(StaticReferenceManager::AllProjectiles(),
                                     [](const auto& shot) { return shot && shot->gameObject()->IsActive(); });
    };
    struct {
        const char* pattern;
        int frames;
        long bullets, left;  // when it is stopped
    } cases[] = {
        {"RazerUvevOdaSpinners1", 50, 8 * (21 + 16) + 11 + 21 + 11, 0},
        {"RazerUvevOdaTailgun1", 100, 29, 0},
        {"RazerUvevOdaMissiles1", 29, 16, 16},
    };
    for (const auto& test : cases) {
        BulletScriptSelector script;
        script.scriptTypeName = test.pattern;
        BulletScriptSource* source = BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), script);
        RunFrames(test.frames);
        EXPECT_EQ(shots(), test.bullets) << test.pattern;
        source->ForceStop();
        RunFrames(3);
        EXPECT_EQ(shots(), test.left) << test.pattern;
    }
}

TEST_F(BossFightTest, HearseHoversAboveThePlayerAndLeavesOnlyTheWayDown) {
    Begin("helicopter");
    const Vector2 corner = room->area->UnitBottomLeft();
    player->WarpToPoint(corner + Vector2(20, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    RunUntil([&] { return TextBoxManager::HasTextBox(boss->transform()); });
    RunUntil([&] { return !TextBoxManager::HasTextBox(boss->transform()); });
    RunFrames(60);
    EXPECT_TRUE(GameManager::IsBossIntro);  // until somebody presses a button
    InputFeed::Key(KeyCode::Space, true);
    RunFrames();
    InputFeed::Key(KeyCode::Space, false);
    RunUntil([] { return !GameManager::IsBossIntro; });
    CameraController* camera = GameManager::Instance()->MainCameraController();
    EXPECT_EQ(camera->OverrideZoomScale, 0.75f);

    auto height = [&] { return boss->specRigidbody()->UnitCenter().y - player->specRigidbody()->UnitCenter().y; };
    for (float y : {4, 18}) {
        player->WarpToPoint(corner + Vector2(20, y));
        RunFrames(300);
        EXPECT_NEAR(height(), 7, 2.5f);
    }

    boss->behaviorSpeculator()->InterruptAndDisable();
    StaticReferenceManager::DestroyAllProjectiles();
    BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), {"HelicopterFlames1"});
    RunFrames(130);
    std::map<int, int> lanes;
    for (Projectile* flame : StaticReferenceManager::AllProjectiles())
        ++lanes[static_cast<int>(std::round(flame->transform()->Position().x))];
    EXPECT_EQ(lanes.size(), 4u);
    for (const auto& [x, flames] : lanes) EXPECT_GT(flames, 5) << "some end at the walls between them";

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_EQ(camera->OverrideZoomScale, 1);
    EXPECT_TRUE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
    player->SetIsFlying(true, "Test");
    player->WarpToPoint(corner + Vector2(20, 32));
    RunUntil([] { return GameManager::Instance()->IsLoadingLevel(); });
}

// Online, the other peer may take it away before its last explosion.
TEST_F(BossFightTest, HelicoptersPitsLeadOnHoweverItGoes) {
    Begin("helicopter");
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(20, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    Kill(boss);
    RunFrames(30);
    boss->gameObject()->Destroy();
    RunFrames(3);
    EXPECT_EQ(player->LevelToLoadOnPitfall, "tt_forge");
}

// Online, whoever comes first brings the other one along.
class BossGateTest : public BossFightTest, public testing::WithParamInterface<std::pair<const char*, KeyCode>> {};
TEST_P(BossGateTest, LetsThoseThroughWhoAreBroughtToIt) {
    Begin(GetParam().first);
    const std::vector<DungeonDoorController*> doors = FindAll<DungeonDoorController>(true);
    const auto gate = std::ranges::find_if(doors, &DungeonDoorController::IsBossDoor);
    ASSERT_NE(gate, doors.end());
    const Vector2 place = (*gate)->transform()->Find("Foyer")->Position();
    (*gate)->UnsealForNet(place, true);
    InputFeed::Key(GetParam().second, true);
    RunFrames(150);
    InputFeed::Key(GetParam().second, false);
    EXPECT_GT(Vector2::Distance(player->CenterPosition(), place), 3);
}
INSTANTIATE_TEST_SUITE_P(Both, BossGateTest,
                         testing::Values(std::pair("boss", KeyCode::W), std::pair("tank", KeyCode::D)));

// --- Challenges ---

class BossChallengeTest : public BossFightTest {
protected:
    void Begin(const char* scene) {
        BossFightTest::Begin(scene);
        // Whoever a wall hides on the way would be a fight of its own.
        for (AIActor* enemy : std::vector<Ref<AIActor>>(StaticReferenceManager::AllEnemies.begin(),
                                                        StaticReferenceManager::AllEnemies.end()))
            if (enemy && enemy->parentRoom != room) enemy->EraseFromExistence(true);
        ChallengeManager::SetChallengeModeType(ChallengeModeType::ChallengeMode);
        RunFrames(2);
    }
    static void ExpectChallenge(const std::string& name) {
        const auto& challenges = ChallengeManager::Instance()->ActiveChallenges();
        ASSERT_EQ(challenges.size(), 1u);
        EXPECT_EQ(challenges[0]->DisplayName, name);
    }
};

TEST_F(BossChallengeTest, DragonHurriesMostWithBothPistols) {
    Begin("dragon");
    WalkIn();
    SkipIntro();
    ExpectChallenge("Hot Temper");
    BecomeTarget();
    LeaveAttack("both pistols");
    std::set<float> speeds;
    for (int i = 0; i < 900; ++i, RunFrames()) speeds.insert(boss->LocalTimeScale);
    EXPECT_EQ(speeds, (std::set{1.25f, 1.5f}));

    BulletScriptSource::Run(boss->gameObject(), boss->bulletBank(), {"VivOdiFlameBreath1"});
    RunFrames(30);
    int bouncing = 0;
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        bouncing += shot->GetComponent<BounceProjModifier>() != nullptr;
    EXPECT_GT(bouncing, 0);
}

TEST_F(BossChallengeTest, CandlesComeWithThePriestsLight) {
    Begin("priest");
    player->WarpToPoint(room->area->UnitBottomLeft() + Vector2(4, 4));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    ExpectChallenge("Evening Service");
    RunUntil([&] { return room->IsDarkAndTerrifying; });
    EXPECT_EQ(room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All), 1);
    RunUntil([&] { return !room->IsDarkAndTerrifying; });
    const auto enemies = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    EXPECT_EQ(enemies.size(), 7u);
    for (const AIActor* enemy : enemies)
        EXPECT_LE(Vector2::Distance(enemy->CenterPosition(), boss->CenterPosition()), 21);
}

TEST_F(BossChallengeTest, MarksmenRideOnTheCupboard) {
    Begin("cupboard");
    WalkIn();
    SkipIntro();
    ExpectChallenge("Top Shelf");
    BecomeTarget();
    RunFrames(10);
    std::vector<Ref<AIActor>> snipers;
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy != boss) snipers.push_back(enemy);
    ASSERT_EQ(snipers.size(), 2u);
    auto place = [&] { return snipers[0]->specRigidbody()->UnitCenter() - boss->specRigidbody()->UnitCenter(); };
    const Vector2 seat = place();
    const float top = boss->specRigidbody()->UnitBottom();
    snipers[0]->healthHaver()->ApplyDamage(1000, {0, 30}, "Test");
    LeaveAttack("none");
    RunFrames(300);
    ASSERT_TRUE(snipers[0]);
    EXPECT_LT(boss->specRigidbody()->UnitBottom(), top - 0.5f);
    EXPECT_LT(Vector2::Distance(place(), seat), 0.1f);
    EXPECT_GT(CountShots(300), 0);

    Kill(boss);
    RunUntil([&] { return !boss && !snipers[0] && !snipers[1]; });
    RunFrames(120);
    EXPECT_FALSE(room->IsSealed());
}

// In the marksman's past there are two of them, and nothing comes after them.
TEST_F(BossFightTest, TheLastOfTwoLamplightersEndsTheRun) {
    GameManager::IsZoruvezadePast = true;
    Begin("lastboss");
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy->ActorName == "Dize") boss = enemy;
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    auto findOther = [&]() -> AIActor* {
        for (AIActor* enemy : boss->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy != boss && enemy->healthHaver()->IsAlive()) return enemy;
        return nullptr;
    };
    Ref<AIActor> other = findOther();
    ASSERT_TRUE(other);
    EXPECT_TRUE(other->IsBlackPhantom());
    EXPECT_FALSE(boss->IsBlackPhantom());
    RunFrames(300);
    EXPECT_EQ(other->State, AIActor::ActorState::Normal);
    EXPECT_FALSE(other->IsGone);
    GameStatsManager* stats = GameStatsManager::Instance();
    Kill(other);
    RunFrames(900);
    EXPECT_TRUE(boss->healthHaver()->IsAlive());
    EXPECT_FALSE(stats->GetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED));

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_TRUE(stats->GetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED));
    EXPECT_FALSE(GameManager::IsBossIntro);
}
