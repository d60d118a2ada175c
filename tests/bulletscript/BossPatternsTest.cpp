/*
 * Runs boss patterns by name on a PatternBank and measures the bullets they fire, mostly without a
 * boss or a level. A test starts a pattern, advances it by ticks and reads the bank: fired keeps
 * the bullets in the order of firing, even after they are gone, while Flying leaves those out.
 * Many checks therefore pick bullets by index and depend on that order. Positions are measured
 * from the origin, where the patterns start, and unless a test moves the player, he is straight
 * below, in the direction of -90 degrees.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "PatternBank.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/content/Resources.h"
#include "run/OrvikResources.h"
#include "world/breakables/MajorBreakable.h"

using namespace Orvik::BulletScript;

// A fresh object for each pattern, so that the bullets of one case don't end up in the list of
// another. The tests leave it in place, so the raw pointer holds.
static PatternBank* NewBank() { return GameObject::Create()->AddComponent<PatternBank>(); }

TEST(BossPatternsTest, FiresWholeVolleysInTime) {
    // Counts are written the way the volleys are made up: 1 + 8 + 64 stands for 73 bullets in
    // three parts, and 30 + 3 * 80 + 21 for tick 291.
    struct {
        const char* pattern;
        int ticks;  // in which the last bullet comes
        size_t bullets;
        bool endsOnBlank;
    } cases[] = {
        {"ZivudaZivaDirectedFireLeft", 47, 6, false},
        {"ZivudaZivaDirectedFireDownRightHard", 35, 12, false},
        {"ZivudaZivaQuadShot1", 11, 76, false},
        {"ZivudaZivaHomingBurst1", 111, 19 + 38, false},
        {"ZivudaZivaBigBulletUp1", 72, 1 + 8 + 64, false},
        {"ZivudaZivaCrazySpin1", 175, 29 * 6 + 64, false},
        {"ZivudaZivaHomingRing1", 1, 24, true},
        {"ZivudaZivaSlam1", 1, 36, true},
        {"ZivudaZivaSlamHard1", 1, 48, true},
        {"ZivudaZivaSuck1", 270, 120 + 8, true},
        {"ZivuvezIvovFanBursts1", 76, 40, false},
        {"ZivuvezIvovFanSpray1", 139, 24, false},
        {"ZivuvezIvovCrossingSprays1", 189, 96, false},
        {"ZivuvezIvovLandingWaves1", 21, 32, false},
        {"RozidivuvaRandomLeadShots1", 91, 10, false},
        {"BunkerArc1", 61, 42, false},
        {"BunkerDirectFire1", 113, 15, false},
        {"BunkerTriangleWave1", 46, 16, false},
        {"VareDezudadAreaDenial1", 481, 1 + 9 * 12 + 36 + 36, false},
        {"VareDezudadGuySpray1", 247, 42, false},
        {"VareDezudadScatterShot1", 31, 1 + 16, false},
        {"RizozaRuduAngryAttack1", 81, 18, false},
        {"RizozaRuduRows1", 81, 3 * 3 * 4, false},
        {"RizozaRuduSweepAttack1", 85, 15, false},
        {"RizozaRuduTridentAttack1", 71, 9, false},
        {"ZeziduravWave1", 106, 49, false},
        {"ZezizIduvShelves1", 181, 4 * 20, false},  // each board has a hole
        {"DudirividBouncingRings1", 281, 8 * 21, false},
        {"DudirividFirehose1", 210, 210, false},
        {"DudirividMoveSpray1", 88, 30, false},
        {"DudirividSlam1", 1, 128, false},
        {"DudirividSplitAttack1", 271, 32 + 10, false},
        {"BossFinalMarineBelch1", 55, 50, false},
        {"BossFinalMarineSpinFire1", 201, 25 * 6 + 64, false},
        {"BossFinalConvictSpinFire1", 48, 2 * 48, false},
        {"BossFinalConvictWalkAndShoot1", 298, 100, false},
        {"BossFinalRogueCountdown1", 226, 15 + 15 + 10 + 16, true},
        {"BossFinalRogueInterest1", 226, 3 * (1 + 3 + 9), false},
        {"BossFinalRobotM16", 59, 23 * 5, false},
        {"BossFinalRobotUzi1", 277, 70 * 2 + 24, false},
        {"DizeNormalShoot1", 177, 18, false},
        {"DizeSpinFire1", 355, 360, false},
        {"DizeSpinFire2", 394, 696, false},
        {"DerovodoAntiJetpack1", 31, 30 + 29 + 30 + 29, true},
        {"DerovodoDonkeyKong1", 187, 3 * (25 + 20), false},
        {"DerovodoPoundLeft1", 120, 12 + 30 + 60, false},
        {"DerovodoSmokeRings1", 136, 4 * 24, true},
        {"DerovodoSpew1", 231, 40 * 5, false},
        {"VadedurodoSweep1", 270, 270 * 3, false},
        {"DorezAzuvuvUzavaCannonVolley1", 51, 5, false},
        {"DorezAzuvuvUzavaEyesRandom1", 298, 100, false},
        {"DorezAzuvuvUzavaRollSlam1", 11, 90, false},
        {"RivaraScream1", 301, 16 * 64, true},
        {"RivaraScream2", 301, 8 * 27 + 8 * 24, true},  // in every other ring each way has a hole less
        {"RivaraSpinFire1", 169, 29 * 6, false},
        {"RivaraUziFireLeft", 60, 120, false},
        {"ZiridirsRivalMagic1", 30 + 3 * 80 + 21, 4 * 31, false},
        {"ZiridirsRivalShieldSlam1", 1, 65 + 6, true},
        {"ZiridirsRivalShieldSlam2", 41, 65 + 12, true},
        {"ZozeZediraBong1", 90, 180, false},
        {"ZozeZediraShoot1", 121, 180, false},
        {"ZozeZediraSoundWaves1", 214, 4 * 18 + 9, false},
        {"ZovoVidaziCrossRandom1", 240, 240, false},
        {"ZovoVidaziCrossSprinkler1", 209, 210, false},
        {"ZovoVidaziMergoWave1", 61, 15, false},
        {"ZovoVidaziSweepBoth1", 15, 30, false},
        {"VivOdiFlameBreath1", 238, 80, false},
        {"VivOdiFlameBreath2", 239, 120 + 3 * 12, false},
        {"VivOdiFlameKnifeSpray1", 23, 12, false},
        {"VivOdiWingFlap1", 233, 60, true},
        {"VivOdiAntiJetpack1", 31, 30 + 29 + 30 + 29, true},
        {"VivOdiGlockDirected2", 1, 14, false},
        {"VivOdiGlockDirectedHardLeft2", 1, 28, false},
        {"RazerUvevOdaIconStomp1", 261, 9 * 16, false},
        {"RazerUvevOdaJumpPound1", 81, 3 * 86, false},
        {"RazerUvevOdaSidePoundRight1", 37, 39, false},
        {"RedudizaruzIvuSpinFire1", 75, 23 * 6, false},
        {"VivOdiKnifeDaggers1", 43, 3, false},  // the player stands still: most of the seven would fly the same way
    };
    for (const auto& test : cases) {
        PatternBank* bank = NewBank();
        bank->Start(test.pattern);
        // Pins down the last bullet to the exact tick. With 111 ticks and 19 + 38 bullets, fewer
        // than 57 may be there after 110 ticks and exactly 57 after one more. Where ticks is 1,
        // this runs none at all and shows that Start alone doesn't complete the volley.
        bank->RunTicks(test.ticks - 1);
        EXPECT_LT(bank->fired.size(), test.bullets) << test.pattern;
        bank->RunTicks(1);
        EXPECT_EQ(bank->fired.size(), test.bullets) << test.pattern;
        EXPECT_EQ(bank->pattern->EndOnBlank, test.endsOnBlank) << test.pattern;
        // Time for the pattern to finish: it has to end within these 100 ticks and must not add a
        // late bullet.
        bank->RunTicks(100);
        EXPECT_TRUE(bank->pattern->IsEnded()) << test.pattern;
        EXPECT_EQ(bank->fired.size(), test.bullets) << test.pattern;
    }
}

// It can be flown through, or dodged from within.
TEST(BossPatternsTest, TheZeroOfTheCountdownComesToRestRoundThePilotAndBursts) {
    PatternBank* bank = NewBank();
    bank->player = {3, -12};
    bank->Start("BossFinalRogueCountdown1");
    // The last of the 56 bullets comes at tick 226; the rest of the 375 ticks lets the figure
    // reach its place.
    bank->RunTicks(226 + 45 + 104);
    const auto distances = [&] {
        std::vector<float> all;
        // The zero is the last volley, 16 bullets with the indexes 40 to 55.
        for (size_t i = bank->fired.size() - 16; i < bank->fired.size(); ++i)
            all.push_back(Vector2::Distance(bank->fired[i]->Position, bank->player));
        return all;
    };
    const std::vector<float> before = distances();
    // None is within 2 units of the pilot and none as far as 4.5, so he is enclosed but not hit.
    EXPECT_GT(std::ranges::min(before), 2);
    EXPECT_LT(std::ranges::max(before), 4.5f);
    bank->RunTicks(80);
    // The distances are measured afresh here; in 80 ticks each bullet must have moved off by more
    // than 2 units.
    for (size_t i = 0; i < before.size(); ++i) EXPECT_GT(distances()[i], before[i] + 2) << i;
}

TEST(BossPatternsTest, TheShellsOfTheTankSendTheirSplintersBackUnlessTheyAreCleared) {
    PatternBank* bank = NewBank();
    bank->Start("VareDezudadRebound1");
    bank->RunTicks(30);
    ASSERT_EQ(bank->fired.size(), 2);
    // True as the last argument stands for a cleared shell, which leaves no splinters; false,
    // below, brings four.
    bank->fired[0]->OnBulletDestruction(DestroyType::DieInAir, nullptr, true);
    EXPECT_EQ(bank->fired.size(), 2);
    bank->fired[1]->OnBulletDestruction(DestroyType::HitTile, nullptr, false);
    ASSERT_EQ(bank->fired.size(), 2 + 4);
    // More than 130 degrees from the shell's own direction is less than 50 from straight back.
    for (size_t i = 2; i < bank->fired.size(); ++i)
        EXPECT_GT(OrvikMathCollege::AbsAngleBetween(bank->fired[i]->Direction, bank->fired[1]->Direction), 130) << i;
}

TEST(BossPatternsTest, HardLinesPartSideways) {
    for (bool isHard : {false, true}) {
        PatternBank* bank = NewBank();
        bank->Start(isHard ? "ZivudaZivaQuadShotHard1" : "ZivudaZivaQuadShot1");
        bank->RunTicks(100);
        for (size_t i = 0; i < 4; ++i) {  // from the first muzzle straight down, so that its left is in the east
            // The muzzle is at x = -1.25, so adding 1.25 gives the distance from the straight
            // line. In the hard pattern odd bullets end up 2 units to the east and even ones 2 to
            // the west; in the plain one all four stay at 0.
            float aside = bank->fired[i]->Position.x + 1.25f;
            EXPECT_NEAR(aside, isHard ? (i % 2 ? 2 : -2) : 0, 0.3f) << i;
        }
    }
}

TEST(BossPatternsTest, TheRingOfSmokeStaysRoundAndFollows) {
    PatternBank* bank = NewBank();
    bank->player = {30, 0};
    bank->Start("ZivudaZivaHomingRing1");
    // Starts at the origin, so the first round checks that the ring has come nearer to the player
    // than the place it was fired from.
    Vector2 before;
    // Run one after the other, so the second look is after 300 ticks in all.
    for (int ticks : {60, 240}) {
        bank->RunTicks(ticks);
        Vector2 center;
        // The mean of the 24 positions, which is the true centre only as long as the ring is whole
        // and even.
        for (const Bullet* bullet : bank->fired) center += bullet->Position / 24;
        for (size_t i = 0; i < 24; ++i) {
            // The index wraps round, so the last bullet is compared with the first; 24 equal steps
            // make 360 / 24 = 15 degrees.
            Vector2 arm = bank->fired[i]->Position - center, next = bank->fired[(i + 1) % 24]->Position - center;
            EXPECT_NEAR(arm.Magnitude(), 2, 0.01f);
            EXPECT_NEAR(OrvikMathCollege::AbsAngleBetween(ToAngle(arm), ToAngle(next)), 15, 0.1f);
        }
        EXPECT_LT(Vector2::Distance(center, bank->player), Vector2::Distance(before, bank->player));
        EXPECT_TRUE(bank->fired[0]->ForceBlackBullet);
        before = center;
    }
}

TEST(BossPatternsTest, TheTailHangsDownSwingsAndIsLetGo) {
    PatternBank* bank = NewBank();
    bank->player = {0, -8};
    bank->Start("RedudizaruzIvuTail1");
    bank->RunTicks(60);
    ASSERT_EQ(bank->fired.size(), 33);
    // The index grows from the root to the tip, so each bullet has to be lower than the one
    // before.
    for (size_t i = 1; i < 33; ++i) EXPECT_LT(bank->fired[i]->Position.y, bank->fired[i - 1]->Position.y) << i;
    // After 227 ticks the tail is still held and the bullet looked at has no speed of its own. By
    // tick 292 the pattern has ended and all 33 fly off at 18 to 22.
    bank->RunTicks(167);
    EXPECT_FALSE(bank->pattern->IsEnded());
    EXPECT_EQ(bank->fired[5]->Speed, 0);
    bank->RunTicks(65);
    EXPECT_TRUE(bank->pattern->IsEnded());
    for (const Bullet* bullet : bank->fired) EXPECT_NEAR(bullet->Speed, 20, 2);
}

TEST(BossPatternsTest, TheRingsRushBackToWhereTheyCameFrom) {
    PatternBank* bank = NewBank();
    bank->Start("ZivudaZivaSuck1");
    bank->RunTicks(110);
    for (size_t i = 0; i < 120; ++i) {
        // The division of integers puts six bullets on each ring: bullet 47 belongs to ring 7 and
        // is 7 units out. Ring 0 is lifted to 1, so the first twelve bullets share that distance.
        float ring = std::max(1.0f, static_cast<float>(i / 6));
        EXPECT_NEAR(bank->fired[i]->Position.Magnitude(), ring, 0.01f) << i;
    }
    bank->RunTicks(1);
    // One tick after the turn the three innermost rings have already arrived, which leaves 120 -
    // 18 = 102.
    EXPECT_EQ(bank->Flying().size(), 120u - 3 * 6);
    bank->RunTicks(239);
    // Stops at 120, because the 8 bullets that the pattern fires last aren't part of the rings.
    for (size_t i = 0; i < 120; ++i) EXPECT_TRUE(bank->fired[i]->Destroyed) << i;
}

TEST(BossPatternsTest, TheWavesOfASlamRushOffInTurn) {
    PatternBank* bank = NewBank();
    bank->Start("DudirividSlam1");
    for (int wave = 0; wave < 4; ++wave) {
        // The looks are at ticks 1, 41, 81 and 121. All 128 bullets exist from the first, 32 to a
        // wave, but a wave creeps at 0.7 until its turn comes. At tick 41 the first wave is past 5
        // while the second still waits.
        bank->RunTicks(wave == 0 ? 1 : 40);
        EXPECT_FLOAT_EQ(bank->fired[32 * wave]->Speed, 0.7f) << wave;
        if (wave > 0) EXPECT_GT(bank->fired[32 * (wave - 1)]->Speed, 5) << wave;
    }
}

TEST(BossPatternsTest, TheRollingBallCurlsDownAndKeepsItsSpeed) {
    PatternBank* bank = NewBank();
    bank->Start("ZovedoduBall1");
    bank->RunTicks(1);
    Bullet* ball = bank->fired.at(0);
    EXPECT_LT(ball->Speed, 4);
    bank->RunTicks(61);
    EXPECT_NEAR(ball->Speed, 12, 0.001f);
    // The ball may curl to anywhere from -54 to -20 degrees; the hundredth on either side is for
    // rounding.
    EXPECT_GE(ball->Direction, -54.01f);
    EXPECT_LE(ball->Direction, -19.99f);
    // A speed that differs from 12 on purpose, so that the 12 below can only come from
    // OnForceRemoved.
    ball->Speed = 5;
    ball->OnForceRemoved();
    EXPECT_FLOAT_EQ(ball->Speed, 12);
}

TEST(BossPatternsTest, TheBombFiresRingsAndFansWithOrWithoutAGapForThePlayer) {
    std::map<size_t, float> nearest;  // to the player's direction, by the number of bullets
    // The pattern picks one of three shapes at random, so it is run often enough for all of them
    // to turn up. Were they equally likely, missing one in 60 runs would be next to impossible.
    for (int i = 0; i < 60; ++i) {
        PatternBank* bank = NewBank();
        bank->Start("ZovedoduRandomSimple1");
        bank->RunTicks(1);
        float best = 360;
        for (Bullet* bullet : bank->fired)
            best = std::min(best, OrvikMathCollege::AbsAngleBetween(bullet->Direction, -90));
        // A later run with the same number of bullets overwrites the earlier one.
        nearest[bank->fired.size()] = best;
    }
    ASSERT_EQ(nearest.size(), 3u);
    EXPECT_TRUE(nearest.contains(10));
    // The fan of five has a bullet right on the player's line. The fan of four has none nearer
    // than 8.75 degrees, which is the gap he can stand in.
    EXPECT_NEAR(nearest[5], 0, 0.01f);
    EXPECT_NEAR(nearest[4], 8.75f, 0.01f);
}

TEST(BossPatternsTest, DropsReturnToWhereTheyBurstUnlessTheyAreTooFar) {
    PatternBank* bank = NewBank();
    bank->Start("DudirividSplitAttack1");
    bank->RunTicks(240);
    // Keeps the direction of each drop and changes only its distance, to 8 units.
    for (Bullet* bullet : bank->fired) bullet->Position = bullet->Position.Normalized() * 8;  // as walls keep them near
    bank->fired[0]->Position = {60, 0};
    bank->RunTicks(110);
    // The size is read after the 110 ticks, so drops that were fired meanwhile have to be near as
    // well. Bullet 0 is left out, as it was put 60 units away; it goes on outwards and is
    // destroyed instead of turning back.
    for (size_t i = 1; i < bank->fired.size(); ++i) EXPECT_LT(bank->fired[i]->Position.Magnitude(), 2.8f) << i;
    EXPECT_TRUE(bank->fired[0]->Destroyed);
    EXPECT_GT(bank->fired[0]->Position.x, 60);
    bank->RunTicks(10);
    EXPECT_TRUE(bank->Flying().empty());
}

TEST(BossPatternsTest, BigBulletsBurstUnlessThatIsForbidden) {
    for (bool mayBurst : {false, true}) {
        PatternBank* bank = NewBank();
        bank->player = {-10, 3.5625f};
        bank->Start("ZivudaZivaBigBulletUpHard1");
        // The first bullet is already there after Start. True lets it burst here, the reverse of
        // the last argument of OnBulletDestruction in the test of the shells.
        bank->fired[0]->HandleBulletDestruction(DestroyType::HitTile, nullptr, mayBurst);
        EXPECT_EQ(bank->fired.size(), mayBurst ? 9u : 1u);
        // The player is to the left, at 180 degrees, so the eight splinters cover at most 120
        // degrees to either side of him.
        for (size_t i = 1; i < bank->fired.size(); ++i)  // an arc around the player
            EXPECT_LE(OrvikMathCollege::AbsAngleBetween(bank->fired[i]->Direction, 180), 120.1f);
    }
}

TEST(BossPatternsTest, ChainsCrawlAlongTheAxesUntilTheyAreBroken) {
    PatternBank* bank = NewBank();
    bank->player = {3, -10};
    bank->Start("RozidivuvaNibblesBullets1");
    ASSERT_EQ(bank->fired.size(), 8u);
    bank->RunTicks(60);  // before the first turn
    for (size_t i = 0; i < bank->fired.size(); ++i) {
        EXPECT_NEAR(bank->fired[i]->Position.x, 0, 0.001f);
        // Link 0 leads at the bottom, and each further one follows 0.6 units above it: link 5 is 3
        // units higher than the head.
        EXPECT_NEAR(bank->fired[i]->Position.y, bank->fired[0]->Position.y + 0.6f * static_cast<float>(i), 0.001f);
    }
    bank->fired[5]->Vanish();
    bank->RunTicks(3);
    // Links 6 and 7 vanish with link 5, which leaves 0 to 4.
    EXPECT_EQ(bank->Flying().size(), 5u) << "those behind it go, too";
    bank->RunTicks(360);
    EXPECT_TRUE(bank->Flying().empty());
}

TEST(BossPatternsTest, SweepsFollowHowThePlayerRuns) {
    for (float speed : {0.0f, 5.0f, -5.0f}) {  // below the boss, to the right and to the left
        PatternBank* bank = NewBank();
        // Nothing but the velocity differs between the cases; the player's place stays the same.
        bank->playerVelocity = {speed, 0};
        bank->Start("RizozaRuduSweepAttack1");
        bank->RunTicks(90);
        // Last bullet against first of the 15. Clamping keeps the sign meaningful across the full
        // turn: a raw difference of 300 becomes -60. A standing player gets the same sweep as one
        // who runs to the right.
        float turn = OrvikMathCollege::ClampAngle180(bank->fired[14]->Direction - bank->fired[0]->Direction);
        EXPECT_NEAR(turn, speed < 0 ? -60 : 60, 0.01f) << speed;
    }
}

TEST(BossPatternsTest, PistolsFireAsTheHandPoints) {
    struct {
        // The angle at which the hand is held. Near the player's direction it brings the full fan,
        // otherwise one aimed bullet and a ring. The last two cases close in on the limit: -90.9
        // still gives nine bullets, -91 gives 1 + 12.
        float hand;
        const char* pattern;
        size_t fan, ring;  // bullets of either kind
    } cases[] = {
        {0, "VivOdiGlockDirected1", 1, 12},         {-90, "VivOdiGlockDirected1", 9, 0},
        {0, "VivOdiGlockDirectedHardLeft1", 1, 24}, {-90, "VivOdiGlockDirectedHardLeft1", 16, 0},
        {-91, "VivOdiGlockDirectedRight1", 1, 12},  {-90.9f, "VivOdiGlockDirectedRight1", 9, 0},
    };
    for (const auto& test : cases) {
        PatternBank* bank = NewBank();
        bank->Start(test.pattern, test.hand);
        // The two kinds are told apart by the suffix of their bank name, so whatever lacks it
        // counts as part of the fan.
        const size_t spinning = std::ranges::count_if(
            bank->fired, [](const Ref<Bullet>& bullet) { return bullet->BankName.ends_with("_spin"); });
        EXPECT_EQ(spinning, test.ring) << test.pattern << " at " << test.hand;
        EXPECT_EQ(bank->fired.size() - spinning, test.fan) << test.pattern << " at " << test.hand;
    }
}

TEST(BossPatternsTest, RocketsBurstWhereverTheyEnd) {
    for (auto [pattern, bullets] : {std::pair("VivOdiRocket1", 137), std::pair("VivOdiRocket2", 147)}) {
        PatternBank* bank = NewBank();
        bank->Start(pattern);
        ASSERT_EQ(bank->fired.size(), 1u);
        // Vanishing without any hit has to set off the burst, too; all its bullets come within
        // this call.
        bank->fired[0]->Vanish();
        EXPECT_EQ(bank->fired.size(), 1u + bullets) << pattern;
        bank->RunTicks(60);
        for (const Bullet* bullet : bank->Flying("default_novfx")) EXPECT_NEAR(bullet->Speed, 12, 0.01f) << pattern;
    }
}

TEST(BossPatternsTest, CurtainLeavesRoundGaps) {
    constexpr int kRow = 19, kTicksBetweenRows = 16;
    for (const char* pattern : {"VivOdiNegativeSpace1", "VivOdiNegativeSpace2"}) {
        PatternBank* bank = NewBank();
        bank->Start(pattern);
        float widestGap = 0;
        for (int row = 0; row < 20; ++row) {
            // Marks where this row begins in the list, since the bullets of earlier rows stay in
            // it.
            const size_t before = bank->fired.size();
            bank->RunTicks(kTicksBetweenRows);
            ASSERT_GE(bank->fired.size(), before + kRow) << pattern;
            std::vector<float> places;
            // Takes only the first 19 of the new bullets; any that follow in the same 16 ticks
            // don't belong to the row and would narrow its gaps.
            for (size_t i = before; i < before + kRow; ++i) places.push_back(bank->fired[i]->Position.x);
            // Neighbours in the list needn't be neighbours in space, and the gaps are only right
            // from left to right.
            std::ranges::sort(places);
            for (int i = 1; i < kRow; ++i) widestGap = std::max(widestGap, places[i] - places[i - 1]);
        }
        // The widest of all 20 rows counts, so a single row has to reach the full width of about 8
        // while none goes beyond 9.
        EXPECT_NEAR(widestGap, 8, 1) << pattern;
    }
}

TEST(BossPatternsTest, TheLastBossFiresWholeShapesAtOnce) {
    struct {
        const char* pattern;
        size_t bullets;
    } cases[] = {
        {"DizeBurst1", 48},
        {"DizeQuickDrawBurstShot1", 5},
        {"DizeQuickDrawHomingShot1", 1},
        {"VadedurodoBasicSwingLeft1", 11},
        {"VadedurodoBasicSwingRight1", 11},
        {"VadedurodoMorphBoomerang1", 43},
        {"VadedurodoMorphGun1", 23},
        {"VadedurodoMorphMissile1", 37},
    };
    for (const auto& test : cases) {
        PatternBank* bank = NewBank();
        // No tick is run after this: the whole shape has to be fired, and the pattern over, within
        // Start.
        bank->Start(test.pattern);
        EXPECT_EQ(bank->fired.size(), test.bullets) << test.pattern;
        EXPECT_TRUE(bank->pattern->IsEnded()) << test.pattern;
    }
}

TEST(BossPatternsTest, ChainsGoWhenTheLastBossBreaksOff) {
    for (const char* pattern : {"VadedurodoCarnageSpin1", "VadedurodoCarnageWalls1"}) {
        PatternBank* bank = NewBank();
        bank->Start(pattern);
        bank->RunTicks(50);
        EXPECT_GT(bank->Flying().size(), 80) << pattern;
        // The chains lose their tips before the pattern stops, so the links are left without
        // either.
        for (Bullet* tip : bank->Flying("carnageTip")) tip->Vanish();
        bank->pattern->ForceEnd();
        bank->pattern->Destroyed = true;
        bank->RunTicks(300);
        // A link with no speed would hang in the air for good. Others may still fly, as long as
        // they move.
        EXPECT_TRUE(std::ranges::none_of(bank->Flying(), [](const Bullet* link) { return link->Speed == 0; }))
            << pattern;
    }
}

TEST(BossPatternsTest, ThePieLeavesOutTheSliceOfThePlayer) {
    constexpr size_t kBullets = 56 * 14;
    // The slice is 45 degrees wide, which leaves 315 for the 56 rays of 14 bullets.
    constexpr float kHalfSlice = 22.5f;
    PatternBank* bank = NewBank();
    bank->Start("VadedurodoNegativeSpacePie1");
    bank->RunTicks(95);
    ASSERT_EQ(bank->fired.size(), kBullets);
    // The pie is centred on the origin, so the angle of a position is the angle of its ray.
    for (const Bullet* bullet : bank->fired)
        EXPECT_GE(OrvikMathCollege::AbsAngleBetween(ToAngle(bullet->Position), -90), kHalfSlice - 0.1f);

    int ticks = 95;
    // Counts the ticks until the pattern ends by itself, which has to be between 852 and 1046. The
    // limit of 2000 keeps the loop finite if it never does.
    for (; !bank->pattern->IsEnded() && ticks < 2000; ++ticks) bank->RunTicks(1);
    EXPECT_GE(ticks, 96 + 756);
    EXPECT_LE(ticks, 96 + 948 + 2);
    std::vector<float> angles;  // of the rays, which are apart again
    // The bullets of a ray follow one another in the list, so every 14th starts a new one: 56
    // angles in all.
    for (size_t i = 0; i < kBullets; i += 14) angles.push_back(ToAngle(bank->fired[i]->Position));
    std::ranges::sort(angles);
    int gaps = 0;
    for (size_t i = 0; i < angles.size(); ++i) {
        // Wraps from the last ray to the first, or a gap there would be missed. The 56 rays have
        // 55 steps of about 5.73 degrees between them, and the one step above 40 is the slice left
        // open.
        const float step = OrvikMathCollege::AbsAngleBetween(angles[i], angles[(i + 1) % angles.size()]);
        if (step > 40)
            ++gaps;
        else
            EXPECT_NEAR(step, 315.0f / 55, 0.1f);
    }
    EXPECT_EQ(gaps, 1);
}

// As long as they are whole.
TEST(BossPatternsTest, LookingGlassesFireAtWhoStandsBeforeThem) {
    // This pattern fires from objects that stand in the world, so it needs a level and a real
    // glass.
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames(2);
    auto* model = Resources::Load<GameObject>("dungeons/past_guide:LookingGlass");
    GameObject* glass = GameObject::Instantiate(model, Vector3(12, 8, 8));
    RunFrames();
    PatternBank* bank = NewBank();
    // Straight below the glass, so that the middle one of the three bullets must fly at -90
    // degrees.
    bank->player = {12, 2};
    bank->Start("BossFinalGuideGlasses1");
    bank->RunTicks(45);
    EXPECT_TRUE(bank->fired.empty()) << "before one has seen that they light up";
    // The shots come on tick 46 exactly: none after 45, three after one more.
    bank->RunTicks(1);
    ASSERT_EQ(bank->fired.size(), 3u);
    EXPECT_LT(Vector2::Distance(bank->fired[1]->Position, {12, 8}), 1.5f);
    EXPECT_NEAR(bank->fired[1]->Direction, -90, 0.1f);

    glass->GetComponent<MajorBreakable>()->Break({0, 1});
    // Lets the break take effect before the pattern goes on; the count then has to stay at three.
    RunFrames(2);
    bank->RunTicks(60);
    EXPECT_EQ(bank->fired.size(), 3u);
}
