/*
 * Plays the challenge mode in an arena: how challenges are chosen when a fight begins, how they
 * end with it, and what single ones do to the player, the enemies and time. The usual path is
 * Begin(), which turns the mode on, then Offer(), which narrows the choice, then an enemy and a
 * few frames to start the fight. Offer() has to come before the fight, because the choice is made
 * as combat begins. The mode and the time scale are shared by the whole game, so a challenge must
 * put back what it changes. The last test uses NewChallengeManager, which is given its challenges
 * as word numbers.
 */
#include "modes/ChallengeManager.h"

#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "cloud/WordChallengeWordType.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "modes/ChallengeModifier.h"
#include "modes/NewChallengeManager.h"
#include "modes/ZoneControlChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "run/GameOptions.h"
#include "run/RunFloor.h"
#include "world/breakables/FlippableCover.h"
#include "world/traps/ForgeHammerController.h"

class ChallengeManagerTest : public Arena {
protected:
    ChallengeManagerTest() {
        // Slowed time at the reveal would disturb Time::TimeScale(), which tests below compare
        // with exact numbers.
        GameManager::Options()->SLOW_TIME_ON_CHALLENGE_MODE_REVEAL = false;
        // Whether a challenge is valid can depend on the tileset: AHammerComesAlong switches to
        // FORGEVREL and its challenge no longer is.
        GameManager::Instance()->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::CASTLEVREL;
    }
    // A change of mode replaces the manager, and the two frames give the old one time to go and
    // the new one to appear. Asking for the mode that is already on keeps the manager. Pointers
    // from before a change must not be used after it.
    ChallengeManager* Begin(ChallengeModeType mode = ChallengeModeType::ChallengeMode) {
        ChallengeManager::SetChallengeModeType(mode);
        RunFrames(2);
        return ChallengeManager::Instance();
    }
    // The only ones that may be chosen, as many as the fight has place for.
    static void Offer(ChallengeManager* manager, const std::vector<std::string>& names, int count) {
        // The same number twice leaves nothing to chance in how many are wanted. Fewer begin when
        // the names run out or exclude each other: ChallengesLastForAFight asks for 3 and gets 2.
        As<RunFloor>(GameManager::Instance()->dungeonFloors[1])->challenges = {count, count};
        manager->PossibleChallenges.clear();
        for (const std::string& name : names) {
            ChallengeDataEntry entry;
            entry.challenge = OrvikResources::Load("Challenges/" + name)->GetComponent<ChallengeModifier>();
            manager->PossibleChallenges.push_back(entry);
        }
    }
    void KillAll() {
        for (const Ref<AIActor>& enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            enemy->healthHaver()->ApplyDamage(1000, {}, "test");
    }
};

TEST_F(ChallengeManagerTest, IsThereWhileItsModeIsOn) {
    EXPECT_EQ(ChallengeManager::ChallengeModeType(), ChallengeModeType::None);
    // The Ref turns false once its object is destroyed, which is how the test sees below that mega
    // mode has not kept the old manager.
    const Ref<ChallengeManager> first = Begin();
    EXPECT_TRUE(ChallengeManager::CHALLENGE_MODE_ACTIVE);
    EXPECT_EQ(Begin(), first.Get());  // it is on already

    ChallengeManager::SetChallengeModeType(ChallengeModeType::ChallengeMegaMode);
    EXPECT_EQ(ChallengeManager::ChallengeModeType(), ChallengeModeType::ChallengeMegaMode);
    RunFrames(2);
    EXPECT_FALSE(first);
    EXPECT_TRUE(ChallengeManager::CHALLENGE_MODE_ACTIVE);
    Begin(ChallengeModeType::None);
    EXPECT_EQ(ChallengeManager::ChallengeModeType(), ChallengeModeType::None);
    EXPECT_FALSE(ChallengeManager::CHALLENGE_MODE_ACTIVE);

    // This mode is an exception: choosing it leaves CHALLENGE_MODE_ACTIVE off.
    Begin(ChallengeModeType::DezezoroDeroTemporary);
    EXPECT_FALSE(ChallengeManager::CHALLENGE_MODE_ACTIVE);
}

TEST_F(ChallengeManagerTest, ChallengesLastForAFight) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"Stress", "Trail", "Chessboard"}, 3);
    MakeEnemy({4, 0});
    RunFrames(2);
    // Each of them only once; the trail and the chessboard don't go together.
    ASSERT_EQ(manager->ActiveChallenges().size(), 2u);
    const Ref<ChallengeModifier> challenge = manager->ActiveChallenges()[0];
    KillAll();
    // Sixty frames let the room notice that the fight is over and the challenge object go; the Ref
    // must be empty afterwards.
    RunFrames(60);
    EXPECT_TRUE(manager->ActiveChallenges().empty());
    EXPECT_FALSE(challenge);

    manager->SuppressChallengeStart = true;
    MakeEnemy({4, 0});
    RunFrames(2);
    EXPECT_TRUE(manager->ActiveChallenges().empty());
}

TEST_F(ChallengeManagerTest, CostsAndFloorsLimitTheChoice) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"Stress", "Overheat"}, 2);
    using Tileset = GlobalDungeonDataValidTilesets;
    // Gives Stress a cost of 3 on sixteen tilesets, one for each bit from 1 to 32768, with the two
    // lists running in step. Only 2 may be spent, so Stress is too dear and Overheat, shown as
    // "Hot Barrels", is chosen alone.
    for (int bit = 1; bit <= 32768; bit *= 2) {
        manager->PossibleChallenges[0].tilesetsWithCustomValues.push_back(static_cast<Tileset>(bit));
        manager->PossibleChallenges[0].CustomValues.push_back(3);
    }
    // Called directly, so no enemy is needed. Each call chooses anew, and the second one below
    // also drops what the first had started.
    manager->EnteredCombat();
    ASSERT_EQ(manager->ActiveChallenges().size(), 1u);
    EXPECT_EQ(manager->ActiveChallenges()[0]->DisplayName, "Hot Barrels");
    // 65535 is the sum of those sixteen bits, so Overheat is now shut out as well, and with Stress
    // still too dear nothing is left.
    manager->PossibleChallenges[1].excludedTilesets = static_cast<Tileset>(65535);
    manager->EnteredCombat();
    EXPECT_TRUE(manager->ActiveChallenges().empty());
}

// Each begins, works for a while with an enemy that dies, and takes back what it has changed.
TEST_F(ChallengeManagerTest, EveryChallengeCanBePlayed) {
    ChallengeManager* manager = Begin();
    // This must be a copy, because Offer() clears PossibleChallenges in each round of the loop.
    const std::vector<ChallengeDataEntry> all = manager->PossibleChallenges;
    ASSERT_FALSE(all.empty());
    // The player stands through 482 frames of every challenge played and must not die on the way.
    player->healthHaver()->SetIsVulnerable(false, "test");
    for (const ChallengeDataEntry& entry : all) {
        SCOPED_TRACE(entry.Annotation);
        if (!entry.challenge->IsValid(player->CurrentRoom())) continue;
        // The object's name is also its path under "Challenges/", so Offer() can load it again.
        Offer(manager, {entry.challenge->Name()}, 1);
        MakeEnemy({4, 0});
        RunFrames(2);
        EXPECT_EQ(manager->ActiveChallenges().size(), 1u);
        RunFrames(300);
        for (int wave = 0; wave < 3; wave++) {  // ghosts may follow
            KillAll();
            RunFrames(60);
        }
        EXPECT_TRUE(manager->ActiveChallenges().empty());
        EXPECT_FALSE(GameManager::PVP_ENABLED);
        EXPECT_EQ(Time::TimeScale(), 1);
    }
}

TEST_F(ChallengeManagerTest, WhoWasHurtDiesOfTheNextHit) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"Stress"}, 1);
    MakeEnemy({4, 0});
    RunFrames(3);
    // Called by hand, so the test needs no enemy that really hits.
    player->OnReceivedDamage(player);
    EXPECT_TRUE(player->healthHaver()->NextShotKills);
    // 310 frames are five seconds at 60 frames a second and ten frames to spare, by which time the
    // danger has passed.
    RunFrames(5 * 60 + 10);
    EXPECT_FALSE(player->healthHaver()->NextShotKills);
}

TEST_F(ChallengeManagerTest, RollsMakeTheGameFaster) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"Quickstep"}, 1);
    MakeEnemy({4, 0});
    RunFrames(3);
    // Ten rolls add 0.25, which is 0.025 each. At that rate thirty would make 1.75, so the second
    // check shows that the speed stops rising at 1.5.
    for (int i = 0; i < 10; i++) player->OnPreBrindlecrest(player);
    EXPECT_NEAR(Time::TimeScale(), 1.25f, 0.001f);
    for (int i = 0; i < 20; i++) player->OnPreBrindlecrest(player);
    EXPECT_NEAR(Time::TimeScale(), 1.5f, 0.001f);
    // The enemy is still alive: ForceStop() ends the challenge in the middle of the fight, and the
    // speed has to go back to 1 then too.
    manager->ForceStop();
    RunFrames();
    EXPECT_EQ(Time::TimeScale(), 1);
}

TEST_F(ChallengeManagerTest, RollsMakeTheGameFasterForWhoWaitsForNobody) {
    auto* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();  // as on a level of the week
    RunFrames();
    portal->NetProcessMgr = New<NetProcessMgr>();
    portal->NetProcessMgr->IsMultiPlayerMode = true;
    // The flag is set without Begin(), so no challenge is at work and the test is about OrvikTime
    // alone. In a session a multiplier of 1.25 counts, while 0, which would halt the game, leaves
    // the scale at 1.
    ChallengeManager::CHALLENGE_MODE_ACTIVE = true;
    OrvikTime::RegisterTimeScaleMultiplier(1.25f, player->gameObject());
    EXPECT_EQ(Time::TimeScale(), 1.25f);
    OrvikTime::SetTimeScaleMultiplier(0, player->gameObject());
    EXPECT_EQ(Time::TimeScale(), 1) << "a session never stands still";
}

TEST_F(ChallengeManagerTest, OnlyTheKingCanBeHurt) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"King"}, 1);
    // Held back until both enemies are there, or the challenge would begin with the first one
    // alone.
    manager->SuppressChallengeStart = true;
    HealthHaver* enemies[] = {MakeEnemy({4, 0})->healthHaver(), MakeEnemy({-4, 0})->healthHaver()};
    manager->SuppressChallengeStart = false;
    // A new start has to lift the old protection first. If it didn't and the other enemy became
    // king, both would be protected and the flags equal.
    for (int begun = 1; begun <= 2; ++begun) {  // also anew in the same fight
        manager->EnteredCombat();
        RunFrames(2);
        ASSERT_NE(enemies[0]->PreventAllDamage, enemies[1]->PreventAllDamage) << begun;
    }
    // The king is the one without protection: if enemy 0 is protected, it is enemy 1. His death
    // makes the other one vulnerable.
    const int king = enemies[0]->PreventAllDamage ? 1 : 0;
    enemies[king]->ApplyDamage(1000, {}, "test");
    RunFrames(2);
    EXPECT_FALSE(enemies[1 - king]->PreventAllDamage);
}

TEST_F(ChallengeManagerTest, NobodyDiesOfStandingStillOnHisOwnTrail) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"Trail"}, 1);
    // The living enemy keeps the fight and its trail going, but with its behaviour off it does
    // nothing that could be mistaken for harm from the trail.
    MakeEnemy({9, 0})->behaviorSpeculator()->SetEnabled(false);
    // Without this, full health at the end would prove nothing.
    player->healthHaver()->SetIsVulnerable(true, "test");
    RunFrames(600);
    EXPECT_EQ(player->healthHaver()->GetCurrentHealthPercentage(), 1);
    EXPECT_EQ(player->CurrentPoisonMeterValue, 0);
}

TEST_F(ChallengeManagerTest, TheMarkedOneIsLast) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"LastMark"}, 1);
    manager->SuppressChallengeStart = true;
    HealthHaver* enemies[] = {MakeEnemy({4, 0})->healthHaver(), MakeEnemy({-4, 0})->healthHaver()};
    manager->SuppressChallengeStart = false;
    manager->EnteredCombat();
    RunFrames(2);
    ASSERT_NE(enemies[0]->PreventAllDamage, enemies[1]->PreventAllDamage);
    // The reverse of the king: here the protected enemy is the marked one, and it can be hurt once
    // the other is dead.
    const int last = enemies[0]->PreventAllDamage ? 0 : 1;
    enemies[1 - last]->ApplyDamage(1000, {}, "test");
    RunFrames(60);
    EXPECT_FALSE(enemies[last]->PreventAllDamage);
}

TEST_F(ChallengeManagerTest, AHammerComesAlong) {
    ChallengeManager* manager = Begin();
    Offer(manager, {"Hammer"}, 1);
    MakeEnemy({4, 0});
    RunFrames(2);
    ASSERT_EQ(manager->ActiveChallenges().size(), 1u);
    const auto* hammer = FindFirst<ForgeHammerController>();
    ASSERT_TRUE(hammer);
    EXPECT_EQ(hammer->MaxTimeBetweenAttacks, 3);

    // Only the answer of IsValid() is checked here; the challenge that is already running isn't
    // stopped.
    GameManager::Instance()->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::FORGEVREL;
    EXPECT_FALSE(manager->ActiveChallenges()[0]->IsValid(player->CurrentRoom()));
}

TEST_F(ChallengeManagerTest, GunsWorkNearBoxes) {
    const auto* boxes = OrvikResources::Load("Challenges/Boxes")->GetComponent<ZoneControlChallengeModifier>();
    // The pairs fit one box for every thirty cells begun: 60 cells make 2, 61 make 3, 91 make 4
    // and 301 make 11. By that rule 900 would make 30, but the number stays at 11.
    const std::pair<int, int> counts[] = {{60, 2}, {61, 3}, {90, 3}, {91, 4}, {301, 11}, {900, 11}};  // cells, boxes
    for (const auto& [cells, count] : counts) EXPECT_EQ(boxes->CountBoxes(cells), count) << cells;

    ChallengeManager* manager = Begin();
    Offer(manager, {"Boxes"}, 1);
    MakeEnemy({4, 0});
    RunFrames(3);
    auto* box = FindFirst<FlippableCover>();
    ASSERT_TRUE(box);
    // The circle is centred on the box, so after a step of 1 to the right its x must be the old
    // middle plus 1.
    const float middle = box->specRigidbody()->UnitCenter().x;
    box->MoveTo(box->specRigidbody()->Position().UnitPosition() + Vector2(1, 0));
    EXPECT_FLOAT_EQ(box->outlineNorth->transform()->Position().x, middle + 1) << "The circle goes along";
    // Puts the player just below the box, inside the circle, where the gun stays free while the
    // challenge runs.
    player->WarpToPoint(box->specRigidbody()->UnitCenter() - Vector2(0.5f, 2));
    RunFrames(2);
    EXPECT_FALSE(player->IsGunLocked.Value());
    manager->ForceStop();
    RunFrames(120);
    EXPECT_FALSE(player->IsGunLocked.Value());
    EXPECT_FALSE(FindFirst<FlippableCover>());
}

// Whoever left the first room before its boxes had gone could never fire again, and the next fight shut him in.
TEST_F(ChallengeManagerTest, WordsOfTheWeekComeWithEachFight) {
    NewChallengeManager* week = NewChallengeManager::Instance();
    // One word brings a trail that lasts for the floor, the other boxes that last for a fight. So
    // one challenge is active between fights and two during them.
    week->TriggerNewChallenges(
        {static_cast<int>(WordChallengeWordType::死亡毒液), static_cast<int>(WordChallengeWordType::补给圈)});
    RunFrames(2);
    EXPECT_EQ(week->ActiveChallenges().size(), 1u) << "A trail lasts for the floor";
    EXPECT_FALSE(player->IsGunLocked.Value());
    // The second round shows that the boxes come back after they have been cleared away, and that
    // the gun is free again each time.
    for (int fight = 0; fight < 2; ++fight) {
        MakeEnemy({4, 0});
        RunFrames(3);
        EXPECT_EQ(week->ActiveChallenges().size(), 2u);
        EXPECT_TRUE(FindFirst<FlippableCover>());
        KillAll();
        RunFrames(120);
        EXPECT_EQ(week->ActiveChallenges().size(), 1u);
        EXPECT_FALSE(player->IsGunLocked.Value());
        EXPECT_FALSE(FindFirst<FlippableCover>());
    }
    // Winning a fight doesn't end the trail, so it is stopped here.
    week->ForceStop();
}
