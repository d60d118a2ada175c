/*
 * Runs enemy patterns by name in a PatternBank and checks how many bullets they fire, when, and
 * where those stand or go. Each case gets a bank of its own, so bullets and ticks are counted from
 * zero. The last two tests act on single bullets instead: they destroy or remove them by hand and
 * check what follows, be it a burst or the end of the attack.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "PatternBank.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"

using namespace Orvik::BulletScript;

static PatternBank* NewBank() { return GameObject::Create()->AddComponent<PatternBank>(); }

TEST(EnemyPatternsTest, FireWholeVolleysInTime) {
    struct {
        const char* pattern;
        int ticks;  // in which the last bullet comes
        size_t bullets;
    } cases[] = {
        {"AngryBookBasicAttack1", 32, 32},
        {"AngryBookBasicAttack2", 30, 30},
        {"AngryBookBasicAttack3", 26, 26},
        {"AngryBookGreenClover1", 60, 60},
        {"BabyVivodiBurst1", 16, 7},
        {"FrostletBasicAttack2", 46, 6},
        {"RozadariroDeathBurst1", 20, 80},
        {"BulletShotgunManBlueBasicAttack1", 41, 9},
        {"BulletShotgunExecutionerManDeathBurst1", 56, 18},
        {"DiceletFrostletAttack1", 61, 18},
        {"DiceletCriticalHit1", 61, 30},
        {"IronKnightCone", 21, 45},
        {"MimicBlackMiniguns1", 145, 172},
        {"PedestalMimicThrowStuff1", 81, 22},
        {"MetBurst1", 103, 12},
        {"PhaseSpiderWeb1", 19, 46},
        {"R2G2Burst1", 51, 6},
        {"ZevirovTwoHeads1", 145, 6 * 13 - 4},
        {"HellFaceFire1", 149, 11 + 38 + 44},
        {"PhantomVirereArc1", 16, 57},
        {"PhantomVirereNonReflect1", 149, 30},
        {"SpikeMaidenSustain1", 61, 36},
        {"ShotgunExecutionerChain1", 61, 63},
        {"SpectreGroupShot", 121, 8},
        {"TutorialKnightBurstAttack1", 106, 72},
        {"WallMimicSlam1", 11, 21 + 18},
    };
    for (const auto& test : cases) {
        PatternBank* bank = NewBank();
        bank->Start(test.pattern);
        // The count must be short one tick before the given tick and full in it, so a volley that
        // comes early, late or with a bullet too many fails.
        bank->RunTicks(test.ticks - 1);
        EXPECT_LT(bank->fired.size(), test.bullets) << test.pattern;
        bank->RunTicks(1);
        EXPECT_EQ(bank->fired.size(), test.bullets) << test.pattern;
    }
}

TEST(EnemyPatternsTest, FiguresStandStillAndLeaveTogether) {
    PatternBank* bank = NewBank();
    bank->player = {0, -20};
    bank->Start("AngryBookBasicAttack2");
    bank->RunTicks(44);
    for (const Bullet* bullet : bank->fired) EXPECT_EQ(bullet->Speed, 0);
    EXPECT_EQ(bank->fired[10]->Position, bank->fired[9]->Position);  // where two strokes meet
    bank->RunTicks(3);
    for (const Bullet* bullet : bank->fired) {
        EXPECT_EQ(bullet->Speed, 12);
        // Straight down is the way from the origin to the player at (0, -20).
        EXPECT_NEAR(bullet->Direction, -90, 6);
    }
}

TEST(EnemyPatternsTest, WallsStayStraight) {
    PatternBank* bank = NewBank();
    bank->Start("FleshCubeImpact1");
    bank->RunTicks(60);
    ASSERT_EQ(bank->fired.size(), 44u);
    // The first 11 bullets are one wall: bullet 5 stands in the middle at height 0, and bullets 0
    // and 10 at -9 and 9.
    for (int i = 0; i < 11; ++i) {
        EXPECT_NEAR(bank->fired[i]->Position.x, bank->fired[5]->Position.x, 0.01f);
        EXPECT_NEAR(bank->fired[i]->Position.y, (i - 5) * 1.8f, 0.05f);
    }
}

TEST(EnemyPatternsTest, TheDieKeepsItsShapeAndAimsAheadOfDistantPlayers) {
    for (float distance : {3, 10}) {
        PatternBank* bank = NewBank();
        bank->player = {distance, 0};
        bank->playerVelocity = {0, 4};
        bank->Start("DiceletDice1");
        bank->RunTicks(40);
        ASSERT_EQ(bank->fired.size(), 26u);
        Vector2 center;
        // The mean of the first 20 bullets serves as the die's centre, from which bullet 0 must
        // still be 2.2 away after 40 ticks.
        for (int i = 0; i < 20; ++i) center += bank->fired[i]->Position / 20;
        EXPECT_NEAR(Vector2::Distance(bank->fired[0]->Position, center), 2.2f, 0.01f);
        // The player moves upwards at 4, so a lead shows as an angle above 10; at distance 3 the
        // angle must stay at 10 or less.
        EXPECT_EQ(ToAngle(center) > 10, distance > 4.5f) << distance;
    }
}

TEST(EnemyPatternsTest, BurstsComeWithTheEndOfABulletUnlessItIsPrevented) {
    struct {
        const char* pattern;
        size_t children;
    } cases[] = {{"BubbleLizardBubble1", 1}, {"GungrubManAttack1", 6},       {"BirdEggVomit1", 108},
                 {"BirdEggVomit2", 12},      {"IronKnightSpectreCone1", 18}, {"MimicIntroFire1", 8},
                 {"ShopkeepBlast1", 16}};
    for (const auto& test : cases) {
        for (bool allowsSpawns : {true, false}) {
            PatternBank* bank = NewBank();
            bank->Start(test.pattern);
            bank->RunTicks(1);
            // Counted before the destruction, because the children are added to the same list.
            const size_t before = bank->fired.size();
            // The one that bursts is the last, or leads the last four.
            Bullet* bullet = bank->fired[std::string(test.pattern) == "ShopkeepBlast1" ? before - 4 : before - 1];
            // The last argument decides whether children may come: BirdEggVomit1 adds 108 with it
            // and none without it.
            bullet->HandleBulletDestruction(DestroyType::HitTile, nullptr, allowsSpawns);
            EXPECT_EQ(bank->fired.size() - before, allowsSpawns ? test.children : 0) << test.pattern;
        }
    }
}

TEST(EnemyPatternsTest, AttacksEndWhenWhatTheyWaitForIsDestroyedOrCaught) {
    const struct {
        const char* pattern;
        int ticks;
        std::vector<size_t> bullets;
    } cases[] = {{"ShotgunExecutionerChain1", 62, {0, 21, 42}}, {"MindreaverDisruption1", 2, {0}}};
    for (const auto& test : cases) {
        for (bool isCaught : {false, true}) {
            PatternBank* bank = NewBank();
            bank->Start(test.pattern);
            // By tick 62 all 63 bullets of the chain are out; 0, 21 and 42 each begin a third of
            // them.
            bank->RunTicks(test.ticks);
            for (size_t i : test.bullets) {
                auto* mover = GameObject::Create()->AddComponent<BulletScriptBehavior>();
                // Set directly rather than through the mover's Initialize, which would advance the
                // bullet.
                mover->bullet = bank->fired[i];
                if (isCaught)
                    mover->RemoveBullet();
                else
                    mover->HandleBulletDestruction(DestroyType::DieInAir, nullptr, true);
            }
            // An attack that still waited for one of the lost bullets would not have ended by
            // then.
            bank->RunTicks(130);
            EXPECT_TRUE(bank->pattern->IsEnded()) << test.pattern << isCaught;
        }
    }
}
