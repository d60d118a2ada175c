/*
 * Drives the tank fight in stages that build on each other. First the tank charges by its own
 * behaviours while the test records its speed, its damage multiplier and the crash sound. Then the
 * behaviours are switched off, so that single bullets and a hand-driven ram can be tried on the
 * pillars undisturbed. The kill and its aftermath come last, since the earlier stages need the
 * boss for its bullet bank and its body.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/AudioRecord.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

using TankFightTest = BossFight;

TEST_F(TankFightTest, TankRamsWhoStandsInItsLaneAndBreaksThePillarsOfItsHall) {
    Begin("tank");
    auto* crew = boss->transform()->Find("Guy")->gameObject();
    player->WarpToPoint(boss->CenterPosition() - Vector2(12, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    // The crew is hidden when the intro starts and appears during it, so the wait below has to
    // come before SkipIntro.
    EXPECT_FALSE(crew->IsActiveSelf());
    EXPECT_EQ(boss->aiAnimator()->FacingDirection(), -90);
    RunUntil([&] { return crew->IsActiveSelf(); });
    SkipIntro();

    float mostHurt = 1;
    bool isCrashHeard = false;
    // Offers the player as a target at the given place, watches 600 frames and returns the
    // velocity of the fastest one. It also leaves its findings in mostHurt, which it resets, and
    // in isCrashHeard, which it doesn't.
    auto charge = [&](Vector2 place) {
        player->WarpToPoint(place);
        float fastest = 0;
        mostHurt = 1;
        Vector2 way;
        for (int i = 0; i < 600; ++i) {
            RunFrames();
            mostHurt = std::max(mostHurt, boss->healthHaver()->AllDamageMultiplier);
            isCrashHeard |= std::ranges::any_of(AudioRecord::LastFrame(), [](const PostedSound& sound) {
                return sound.event == "Play_BOSS_tank_crash_01";
            });
            const Vector2 velocity = boss->specRigidbody()->Velocity;
            // Strictly greater, so the first velocity at top speed is kept and slower movement
            // after the crash can't replace it.
            if (velocity.Magnitude() > fastest) way = velocity, fastest = velocity.Magnitude();
            // Since fastest never falls, the player is held there for the rest of the frames.
            if (fastest > 10) player->WarpToPoint(place + Vector2(2, 5));  // out of its lane
        }
        return way;
    };
    boss->aiAnimator()->SetFacingDirection(0);
    // The tank faces east and the player is 10 units to the west, so a velocity of -15 means
    // driving in reverse.
    EXPECT_EQ(charge(boss->CenterPosition() - Vector2(10, 0)), Vector2(-15, 0)) << "it may go backwards";
    EXPECT_EQ(mostHurt, 1.5f) << "it was stuck";
    EXPECT_TRUE(isCrashHeard);
    EXPECT_EQ(boss->CollisionKnockbackStrength, 40) << "it has given the settings of its charge back";

    boss->behaviorSpeculator()->InterruptAndDisable();
    boss->BehaviorVelocity = {};
    // The lambda below reads this variable by reference, so it reports on whichever pillar was
    // assigned last.
    Ref<spkBaseSprite> pillar;
    auto state = [&] { return pillar->GetCurrentSpriteDef()->name; };
    for (spkBaseSprite* picture : FindAll<spkBaseSprite>()) {
        if (picture->Name() != "MinePillar(Clone)") continue;
        pillar = picture;
        // Without this break the search would go on to the last pillar, whatever its state.
        if (state() != "damaged" && state() != "destroyed") break;  // the fight has spared it
    }
    // To the right of the pillar, so that bullets fired at 180 degrees fly into it.
    const Vector2 side = Vector2(pillar->transform()->Position()) + Vector2(5, 0.5f);
    auto fire = [&](const char* bullet) {
        boss->bulletBank()->CreateProjectileFromBank(side, 180, bullet);
        RunFrames(60);
    };
    // The intact picture is taken from the pillar itself; the first bullet must leave it as it
    // was.
    const std::string whole = state();
    fire("guyBullet");
    EXPECT_EQ(state(), whole);
    fire("fastBullet");
    EXPECT_EQ(state(), "damaged");
    fire("scatterBullet");
    EXPECT_EQ(state(), "destroyed");
    EXPECT_FALSE(pillar->GetComponent<SpeculativeRigidbody>()->IsEnabled());

    // Looks for another pillar that still stands. If there were none, the destroyed one would stay
    // assigned and the assertion below would end the test.
    for (spkBaseSprite* picture : FindAll<spkBaseSprite>())
        if (picture->Name() == "MinePillar(Clone)" && picture->GetCurrentSpriteDef()->name != "destroyed")
            pillar = picture;
    ASSERT_NE(state(), "destroyed");
    boss->transform()->SetPosition(pillar->transform()->Position() + Vector3(-4, 1, 0));
    boss->specRigidbody()->Reinitialize();
    // With the behaviours off, the test steers the tank itself through BehaviorVelocity.
    boss->BehaviorOverridesVelocity = true;
    boss->BehaviorVelocity = {15, 0};
    RunFrames(20);
    EXPECT_EQ(state(), "destroyed") << "it is rammed";
    EXPECT_GT(boss->CenterPosition().x, pillar->transform()->Position().x) << "and doesn't stop the engine";
    boss->BehaviorVelocity = {};

    Kill(boss);
    RunUntil([&] { return !boss; });
    RunFrames(120);
    EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(TombrelFlags::BOSSKILLED_TANK));
    EXPECT_FALSE(room->IsSealed());
    EXPECT_TRUE(FindFirst<RewardPedestal>());
}
