/*
 * Checks how a peer's copies of enemies follow the host: their health, deaths, appearance and
 * attacks. The fixture hosts a session in one process, spawns enemies as the host and then
 * switches the role to guest, so that messages handed straight to the sync classes are taken as
 * the host's. Tests of a host who leaves switch the role back halfway, and the copies must then
 * carry on alone. Behaviours are driven by class and function name, as the host would repeat them.
 * The destructor takes the host's role again before it disconnects.
 */
#include "net/MonsterStateNbe.h"

#include "SessionFixture.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/serpent/RozidivuvaBodyController.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "bosses/tower/TowerBossController.h"
#include "bosses/tower/TowerBossParts.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/gfx/Renderer.h"
#include "net/GameNetPortal.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetMonsterStateSyncProcess.h"
#include "net/NetProcessMgr.h"
#include "net/PlacedSpawnInfos.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

namespace {
// An enemy of the session, whose host says what the test wants.
struct MonsterStateNbeTest : SessionFixture {
    AIActor* enemy = nullptr;

    MonsterStateNbeTest() : SessionFixture(1) {
        TakeSeat(1);
        StartWorld();
        GameNetPortal::Instance()->StartHost("127.0.0.1", kPort);
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        // Told by hand, before the first enemy is spawned.
        GameManager::OnNetLevelFullyLoaded();
        enemy = AddAnother();
        // Comes last, since the spawning above is the host's work. From here on a test is a guest
        // unless it says otherwise.
        Network::SetRole(false, true);
    }
    AIActor* AddAnother(const char* name = "Enemies/Wick") {
        RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
        AIActor* added = AIActor::Spawn(OrvikResources::Load<AIActor>(name), IntVector2(12, 8), room);
        // The room's id is set before the spawn is sent, so that the message can name the room.
        added->NetRoom = room->NetGuid;
        GameNetPortal::Instance()->NetProcessMgr->SendSpawnMonster(added, {});
        // An id of zero means that the enemy isn't known to the session yet, and messages find
        // their enemy by this id.
        EXPECT_TRUE(Wait([&] { return added->NetObjID != 0; }));
        return added;
    }
    // Awake, and after the hero.
    AIActor* AddOfHost(const char* name) {
        // Spawning needs the host's role. It is given up before the frames run, so the enemy wakes
        // as a guest's copy.
        Network::SetRole(true, true);
        AIActor* added = AddAnother(name);
        Network::SetRole(false, true);
        RunFrames(5);
        added->PlayerTarget = GameManager::Instance()->PrimaryPlayer();
        return added;
    }
    ~MonsterStateNbeTest() override {
        Network::SetRole(true, true);
        GameNetPortal::Instance()->RequestDisconnect();
    }
    // Tells of an enemy that stands where it is, awake, visible and solid, so that the health is
    // what changes. The two frames let the message take effect.
    void Hear(float health) const {
        MonsterSyncInfo info;
        info.bindNetObjID = enemy->NetObjID;
        info.pos = enemy->transform()->Position();
        info.currentHP = health;
        info.allBoolValue = kMonsterActive | kMonsterRenderersOn | kMonsterCollides | kMonsterIsBoss | kMonsterIsDrawn;
        NetMonsterStateSyncProcess::DirectInstance->MonsterSyncInfo(info);
        RunFrames(2);
    }
};
}  // namespace

// The host hears of it later.
TEST_F(MonsterStateNbeTest, ABossWhoHasDiedHereStaysDead) {
    const HealthHaver& health = *enemy->healthHaver();
    Hear(2);
    EXPECT_EQ(health.GetCurrentHealth(), 2);
    enemy->healthHaver()->ForceSetCurrentHealth(0);
    // The host still believes in 2 health, which must not bring the dead boss back.
    Hear(2);
    EXPECT_TRUE(health.IsDead());
}

// Also who had not yet appeared here.
TEST_F(MonsterStateNbeTest, WhoFellAtTheHostsLiesHereToo) {
    // Copied beforehand, as the enemy may be gone after the call. The corpse has to show the last
    // frame of the death clip, though no frame runs in between.
    const spkSpriteAnimationFrame last = enemy->spriteAnimator()->GetClipByName("death")->frames.back();
    NetCreateDestroyMonsterProcess::DirectInstance->DeSpawnMonster(enemy->NetObjID,
                                                                   {.isDie = true, .needDestory = true});
    ASSERT_EQ(StaticReferenceManager::AllCorpses.size(), 1u);
    EXPECT_EQ(StaticReferenceManager::AllCorpses[0]->GetComponent<spkBaseSprite>()->spriteId(), last.spriteId);
}

// Bosses burst on each side for themselves, and one of them is done first.
TEST_F(MonsterStateNbeTest, WhoStillDiesHereWhenTheHostEndsHimDiesOnce) {
    // A reference that turns false once the enemy is destroyed, so the test can tell whether he is
    // still there.
    const Ref<AIActor> dying = enemy;
    // Without the wish to destroy him at once, he stays for his own death, already dead and no
    // longer vulnerable.
    NetCreateDestroyMonsterProcess::DirectInstance->DeSpawnMonster(enemy->NetObjID, {.isDie = true});
    RunFrames(5);
    ASSERT_TRUE(dying);
    EXPECT_TRUE(dying->healthHaver()->IsDead()) << "he would fight on";
    EXPECT_FALSE(dying->healthHaver()->IsVulnerable()) << "a shot at where he lies would kill him again";
    // Ends the death by hand. A second corpse would mean that the host's word and his own death
    // had each left one.
    dying->healthHaver()->DeathAnimationComplete();
    EXPECT_EQ(StaticReferenceManager::AllCorpses.size(), 1u);
}

TEST_F(MonsterStateNbeTest, WhoWasRolledOverStaysFlat) {
    // The clip he is playing stands for the flat one, so his present sprite is what the corpse has
    // to keep instead of the end of the usual death.
    enemy->OverrideBrindlecrestDeath = enemy->spriteAnimator()->currentClip->name;
    const int flat = enemy->GetComponent<spkBaseSprite>()->spriteId();
    NetCreateDestroyMonsterProcess::DirectInstance->DeSpawnMonster(enemy->NetObjID,
                                                                   {.isDie = true, .needDestory = true});
    ASSERT_EQ(StaticReferenceManager::AllCorpses.size(), 1u);
    EXPECT_EQ(StaticReferenceManager::AllCorpses[0]->GetComponent<spkBaseSprite>()->spriteId(), flat);
}

// Its room would stay shut. The host's own word travels a frame later than that of others.
TEST_F(MonsterStateNbeTest, WhoDiesWhileItsCopyIsLostIsDead) {
    Network::SetRole(true, true);
    for (const bool isLostFirst : {false, true}) {
        // The first round uses up the fixture's enemy, so the second needs another.
        const Ref<AIActor> dying = isLostFirst ? AddAnother() : enemy;
        MonsterStateNbe* state = nullptr;
        ASSERT_TRUE(MonsterStateNbe::GetMonsterNbe(dying->NetObjID, state));
        dying->healthHaver()->ForceSetCurrentHealth(0);
        dying->healthHaver()->FinalizeDeath(true, {});
        // Either the network copy vanishes with nothing said, or it hears that the enemy is to be
        // destroyed. In both cases the enemy itself must be gone in the end.
        if (isLostFirst)
            state->gameObject()->DestroyNow();
        else
            state->OnDestroyMonsterServerRpc({.needDestory = true});
        RunFrames(200);
        EXPECT_FALSE(dying) << isLostFirst;
    }
}

// An enemy that burst out of a statue as it died played the clip of that instead.
TEST_F(MonsterStateNbeTest, WhoseDeathIsReplacedByAnotherClipIsDeadAllTheSame) {
    Network::SetRole(true, true);
    const Ref<AIActor> dying = enemy;
    dying->healthHaver()->ApplyDamage(1000, {}, "test");
    // Without listeners the end of the clip tells nobody anything, just as if another clip had
    // taken its place. The enemy has to be gone within 720 frames even so.
    dying->spriteAnimator()->AnimationCompleted.Clear();
    RunFrames(720);
    EXPECT_FALSE(dying);
}

// The host has told that it was hidden, or seen and not yet there, and his program has ended.
TEST_F(MonsterStateNbeTest, WhoCameIntoSightAsTheHostLeftCanBeFought) {
    AIActor* other = AddOfHost("Enemies/Wick");
    // The fixture's enemy is told of as hidden, the other as drawn; both are still marked as gone.
    for (AIActor* coming : {enemy, other}) {
        coming->SetHasBeenEngaged(true);
        MonsterSyncInfo told;
        told.bindNetObjID = coming->NetObjID;
        told.pos = coming->transform()->Position();
        told.allBoolValue =
            kMonsterActive | kMonsterGone | (coming == other ? kMonsterRenderersOn | kMonsterIsDrawn : 0);
        NetMonsterStateSyncProcess::DirectInstance->MonsterSyncInfo(told);
    }
    RunFrames(240);  // here they have come long since
    // As long as this peer is a guest, the host's last word holds, even though the local
    // appearance is over.
    EXPECT_TRUE(enemy->IsGone && other->IsGone);
    // Now nobody is left to say that they have arrived, so this peer has to finish it: state,
    // drawing and collisions.
    Network::SetRole(true, true);
    RunFrames(240);
    for (const AIActor* coming : {enemy, other}) {
        EXPECT_EQ(coming->State, AIActor::ActorState::Normal);
        EXPECT_TRUE(coming->toggleRenderRecordBool && coming->specRigidbody()->CollideWithOthers && !coming->IsGone);
    }
}

// Each peer makes the waves of a room itself, when it is the host.
TEST_F(MonsterStateNbeTest, AWaveThatHadYetToComeGoesWithItsHost) {
    Network::SetRole(true, true);
    const Ref<AIActor> here = AddAnother(), coming = AddAnother();
    // Deferred and inactive is how a wave that is still to come looks. The other enemy is neither
    // and has to survive the same call.
    coming->IsDeferConfiguration = true;
    coming->gameObject()->SetActive(false);
    NetCreateDestroyMonsterProcess::DirectInstance->DropWaves();
    RunFrames(2);
    EXPECT_TRUE(here);
    EXPECT_FALSE(coming);
}

// The host has told of its beginning, and his program has ended.
TEST_F(MonsterStateNbeTest, AnAttackEndsWithTheHost) {
    AIActor* charging = AddOfHost("Enemies/Rind");
    AIActor* vanishing = AddOfHost("Enemies/Cinder");
    // Read before the charge begins, because the charge changes it and its return is the sign that
    // the charge is over.
    const float usual = charging->CollisionKnockbackStrength;
    NetMonsterStateSyncProcess::MonsetrSkills(charging, {.className = "ChargeBehavior", .funName = "Charging"});
    NetMonsterStateSyncProcess::MonsetrSkills(vanishing, {.className = "TeleportBehavior",
                                                          .funName = "UseSkill12",
                                                          .additionalContrastParameter = "ForgeHammerCircle1"});
    ASSERT_TRUE(charging->BehaviorOverridesVelocity);
    EXPECT_NE(charging->CollisionKnockbackStrength, usual);
    // The teleport has hidden this one. If it stopped here with the host, the enemy would stay
    // unseen and untouchable.
    ASSERT_FALSE(vanishing->renderer()->IsEnabled());
    Network::SetRole(true, true);
    // As host this peer has to end both attacks by itself; no further message comes.
    EXPECT_TRUE(Wait([&] { return charging->CollisionKnockbackStrength == usual && !vanishing->IsGone; }));
    EXPECT_FALSE(charging->BehaviorOverridesVelocity);
    EXPECT_TRUE(vanishing->renderer()->IsEnabled());
    EXPECT_TRUE(vanishing->specRigidbody()->CollideWithOthers);
}

// A Busby's only one, which another makes a series.
TEST_F(MonsterStateNbeTest, AnAttackWithinAnotherIsTheHosts) {
    AIActor* guard = AddOfHost("Enemies/Busby");
    // Counted before the attack, since projectiles of others may be about already.
    const size_t shots = StaticReferenceManager::AllProjectiles().size();
    NetMonsterStateSyncProcess::MonsetrSkills(guard, {.className = "ShootGunBehavior", .funName = "Fire"});
    RunFrames(2);
    EXPECT_GT(StaticReferenceManager::AllProjectiles().size(), shots);
}

// Where it goes, and what stops it.
// Its copy had yet to land, and could not die.
TEST_F(MonsterStateNbeTest, TheGullsLastStandIsTheHosts) {
    AIActor* gull = AddOfHost("Enemies/ZivuvezIvov");
    // A minimum of 1 keeps the health from reaching zero. The step the host names has to lift it,
    // wherever the copy is in its own course.
    ASSERT_EQ(gull->healthHaver()->minimumHealth, 1);
    NetMonsterStateSyncProcess::MonsetrSkills(gull,
                                              {.className = "ZivuvezIvovLastStandBehavior", .funName = "UseSkill3"});
    EXPECT_EQ(gull->healthHaver()->minimumHealth, 0);
}

TEST_F(MonsterStateNbeTest, AChargeIsTheHosts) {
    // Enemies are spawned at 12, 8, so the hero stands to the right of them and the charge has a
    // clear direction.
    GameManager::Instance()->PrimaryPlayer()->WarpToPoint({19, 8});
    AIActor* twin = AddOfHost("Enemies/RizozaRuduPepper");
    for (const char* step : {"UseSkill", "StartPriming", "StartCharging"})
        NetMonsterStateSyncProcess::MonsetrSkills(twin, {.className = "BulletBroRepositionBehavior", .funName = step});
    const Vector2 way = twin->PlayerTarget->CenterPosition() - twin->CenterPosition();
    // Both are unit vectors, so more than 0.9 means less than about 26 degrees off the way to the
    // hero.
    EXPECT_GT(Vector2::Dot(twin->BehaviorVelocity.Normalized(), way.Normalized()), 0.9f);

    AIActor* knight = AddOfHost("Enemies/ZiridirsRival");
    NetMonsterStateSyncProcess::MonsetrSkills(knight, {.className = "ChargeBehavior", .funName = "Charging"});
    EXPECT_NEAR(knight->BehaviorVelocity.Magnitude(), 13, 0.01f) << "by which his shields know him";

    AIActor* tank = AddOfHost("Enemies/VareDezudad");
    for (const char* step : {"UseSkill2", "UseSkill3"})
        NetMonsterStateSyncProcess::MonsetrSkills(tank, {.className = "VareDezudadChargeBehavior", .funName = step});
    // An empty collision stands for the wall that stops the charge; the damage multiplier has to
    // be 1 after it.
    CollisionData wall;
    tank->specRigidbody()->OnCollision(&wall);
    EXPECT_EQ(tank->healthHaver()->AllDamageMultiplier, 1);
}

// Its target stands on the other side for the guest, and the host's last words come late.
TEST_F(MonsterStateNbeTest, AStepOfTheRatsMachineIsTheHosts) {
    // The hero is to the left of the machine, which stands at about 12, while the host says that
    // it moves right. A copy that judged by its own target would go the wrong way.
    GameManager::Instance()->PrimaryPlayer()->WarpToPoint({4, 8});
    AIActor* machine = AddOfHost("Enemies/RazerUvevOda");
    const float place = machine->transform()->Position().x;
    auto repeat = [&](const char* step) {
        NetMonsterStateSyncProcess::MonsetrSkills(machine, {.className = "RazerUvevOdaMoveBehavior", .funName = step});
    };
    // The first step has time to play out, the second is cut off after 5 frames. Each has to end
    // exactly one unit further, so the end of the step must make up for what is missing.
    for (const int frames : {90, 5}) {
        const float before = machine->transform()->Position().x;
        repeat("UseSkill");
        NetMonsterStateSyncProcess::DirectInstance->MonsterSyncAniInfo(
            machine, {.flag = kPlayUntilFinished, .aniName = "move_right"});
        for (int i = 0; i < frames; ++i) {
            repeat("UseSkill2");
            RunFrames();
        }
        repeat("EndContinuousUpdate");
        EXPECT_FLOAT_EQ(machine->transform()->Position().x, before + 1) << "after " << frames << " frames";
    }
    // Two steps of one unit each, with nothing gained or lost between them.
    EXPECT_FLOAT_EQ(machine->transform()->Position().x, place + 2);
}

// The host's frames are longer or shorter than those in which his steps are heard.
TEST_F(MonsterStateNbeTest, AStepTakesAsLongAsAtTheHost) {
    // Seconds that each attack is driven. At 60, 30 and 90 steps a second this makes 36, 18 and 54
    // steps, each of which carries its own length.
    constexpr float kTime = 0.6f;
    PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    const struct {
        const char *enemy, *behavior, *beginning, *step;
        // Reads what the steps have added up to. For the second enemy it also sets the hero's
        // timer back to zero, so that the next rate doesn't start with the sum of the last.
        std::function<float(const AIActor&)> outcome;
    } cases[] = {{"Enemies/DorezAzuvuvUzava", "DorezAzuvuvUzavaArmosBehavior", "UseSkill", "UseSkill2",
                  [](const AIActor& skull) { return Vector2Extensions::ToAngle(skull.BehaviorVelocity); }},
                 {"Enemies/Rivara", "RivaraStoneEyesBehavior", "UseSkill6", "UseSkill",
                  [&](const AIActor&) { return std::exchange(hero->CurrentStoneGunTimer, 0.0f); }}};
    for (const auto& [name, behavior, beginning, step, outcome] : cases) {
        AIActor* enemy = AddOfHost(name);
        // Seven units to the right of the enemy, afresh for each case, so that the direction to
        // the hero is known.
        hero->WarpToPoint(enemy->CenterPosition() + Vector2(7, 0));
        // Holds the result of the first rate, 60, by which the other two are measured.
        std::optional<float> usual;
        for (const int rate : {60, 30, 90}) {
            // Passes the length of a step with every message; a copy that used its own frame time
            // would get another result at each rate.
            auto repeat = [&, &behavior = behavior](const char* function) {
                NetMonsterStateSyncProcess::MonsetrSkills(enemy, {.className = behavior,
                                                                  .funName = function,
                                                                  .frameTime = 1.0f / static_cast<float>(rate),
                                                                  .decisionTime = 1.0f / static_cast<float>(rate)});
            };
            repeat(beginning);
            for (int i = 0; i < std::lround(kTime * static_cast<float>(rate)); ++i) repeat(step);
            const float result = outcome(*enemy);
            if (!usual) usual = result;
            // A step that did nothing would give zero at each rate, and the comparison below would
            // then pass.
            EXPECT_NE(result, 0) << name << " at " << rate;
            EXPECT_NEAR(result, *usual, 0.1f) << name << " at " << rate;
        }
    }
}

// It may be a moment behind in its animation, or its head elsewhere.
TEST_F(MonsterStateNbeTest, WhatTheHostBeginsBeginsWhereverTheCopyIs) {
    // Each case names the steps the host sends and how to see that the attack runs. For the
    // serpent, one beginning and three repeats have to leave three segments of its body shooting.
    const struct {
        const char *enemy, *behavior;
        std::vector<const char*> steps;
        std::function<bool(AIActor&)> hasBegun;
    } cases[] = {{"Enemies/Doormat", "ConsumeTargetBehavior", {"Tell"}, [](AIActor& mat) { return mat.IsGone; }},
                 {"Enemies/VivOdi",
                  "VivOdiHeadShootBehavior",
                  {"UseSkill", "UseSkill2"},
                  [](AIActor& dragon) {
                      const GameObject* neck = dragon.GetComponent<VivOdiController>()->neck;
                      return neck->GetComponent<EngineAnimation>()->IsPlaying("VivOdiHeadSweep1");
                  }},
                 {"Enemies/Rozidivuva",
                  "RozidivuvaShootBehavior",
                  {"UseSkill", "UseSkill2", "UseSkill2", "UseSkill2"},
                  [](AIActor& serpent) {
                      return std::ranges::count_if(serpent.GetComponent<RozidivuvaHeadController>()->Body,
                                                   [](RozidivuvaSegment* part) {
                                                       // Parts of another class give null here and aren't
                                                       // counted.
                                                       const auto* segment = As<RozidivuvaBodyController>(part);
                                                       return segment && segment->IsShooting();
                                                   }) == 3;
                  }}};
    for (const auto& [name, behavior, steps, hasBegun] : cases) {
        AIActor* enemy = AddOfHost(name);
        // Asked beforehand as well, else an enemy already in that state would pass without hearing
        // anything. No frame runs after the steps, so they must take effect at once.
        EXPECT_FALSE(hasBegun(*enemy)) << name;
        for (const char* step : steps)
            NetMonsterStateSyncProcess::MonsetrSkills(enemy, {.className = behavior, .funName = step});
        EXPECT_TRUE(hasBegun(*enemy)) << name;
    }
}

// Else each would have batteries and shutters of his own, and a guest alone could never open the host's.
TEST_F(MonsterStateNbeTest, TheNightLightsBatteriesAndFusesAreTheHosts) {
    // Left and right by their index, at x 6 and 18, and placed before the boss is spawned.
    std::array<TowerBossBatteryController*, 2> batteries{};
    for (const int side : {0, 1})
        batteries[side] =
            GameObject::Instantiate(OrvikResources::Load("Props/TowerBattery"), Vector3(6 + 12.0f * side, 4, 4))
                ->GetComponent<TowerBossBatteryController>();
    AIActor* boss = AddOfHost("Enemies/TowerBoss");
    auto* tower = boss->GetComponent<TowerBossController>();
    // Bits of one number that holds the whole state of the fight. The left battery with both fuses
    // is 1 + 16 + 32 = 49.
    constexpr int kLeftBattery = 1, kRightBattery = 2, kLeftOpen = 4, kLeftFuse = 16, kRightFuse = 32,
                  kSecondPhase = 64;
    tower->BecomeAs(kLeftBattery | kLeftFuse | kRightFuse);
    // Long enough for a copy that took turns by its own clock to have moved on to the other
    // battery.
    RunFrames(6 * 60);
    EXPECT_TRUE(batteries[0]->IsVulnerable()) << "the host hasn't said that it is the other one's turn";
    batteries[0]->healthHaver()->ApplyDamage(1000, {}, "Test");
    RunFrames(2);
    // The battery is destroyed here, but the shutter waits for the host to name it open.
    EXPECT_FALSE(tower->irisLeft->IsOpen());

    // These come to 54, 32, 0 and 114. What is told must be read back unchanged, also when it
    // jumps to the second phase, and the boss can be hurt when no part is left.
    for (const int parts : {kRightBattery | kLeftOpen | kLeftFuse | kRightFuse, kRightFuse, 0,
                            kSecondPhase | kRightBattery | kLeftFuse | kRightFuse}) {
        tower->BecomeAs(parts);
        EXPECT_EQ(tower->Parts(), parts);
        EXPECT_EQ(boss->healthHaver()->vulnerable, parts == 0);
    }
}
