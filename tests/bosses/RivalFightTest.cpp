/*
 * Tests the rival's fight in three parts: the knights that wake as he loses health, the shields
 * that he throws and then charges through, and the pillars that he breaks. Each test begins the
 * fight, places the player eight units below him and skips the intro. After that the first works
 * through his health, the second picks his attacks one after the other, and the third switches his
 * behaviour off and moves him by hand.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/shots/Projectile.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/ThingMemory.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"

using RivalFightTest = BossFight;

TEST_F(RivalFightTest, RivalWakesHisKnightsAsHeLosesHealth) {
    Begin("rival");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    // The knights are in the room from the start, so their number says nothing. What changes is
    // whether their behaviour runs, and he himself is left out of the count.
    auto countAwake = [&] {
        int awake = 0;
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            awake += enemy != boss && enemy->behaviorSpeculator()->IsEnabled();
        return awake;
    };
    RunFrames(60);
    EXPECT_EQ(countAwake(), 0);
    for (int knights : {1, 2}) {
        // If the hits land in full, the first leaves 0.49 of his health and the second 0.18, with
        // one more knight awake each time.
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

TEST_F(RivalFightTest, RivalRidesDownHisOwnShields) {
    Begin("rival");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    BecomeTarget();
    LeaveAttack("throw");
    RunUntil([&] { return StaticReferenceManager::AllProjectiles().size() >= 80; });
    LeaveAttack("charge");
    RunFrames(200);
    // Remembers where a shot was. The reference turns empty when the shot is destroyed, and such a
    // shot doesn't count as moved.
    struct Shot {
        Ref<SpeculativeRigidbody> body;
        Vector2 place;
        bool HasMoved() const { return body && Vector2::Distance(body->UnitCenter(), place) > 0.1f; }
    };
    std::vector<Shot> shields;
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        shields.push_back({shot->specRigidbody(), shot->specRigidbody()->UnitCenter()});
    RunFrames(5);
    // Only shields that have stayed in place for five frames are kept. Without this, shots still
    // in flight would pass for shields pushed by the charge.
    std::erase_if(shields, [](const Shot& shot) { return !shot.body || shot.HasMoved(); });
    EXPECT_GE(shields.size(), 40) << "they stand where they are in the way";
    RunUntil([&] { return boss->specRigidbody()->Velocity.Magnitude() > 10; });
    RunFrames(15);
    EXPECT_GE(std::ranges::count_if(shields, &Shot::HasMoved), 15);
}

// Whoever goes on with a saved run finds its rubble, and a fight that begins anew has it again.
TEST_F(RivalFightTest, APillarThatRivalRidesDownLiesUntilHisFightBeginsAnew) {
    Begin("rival");
    player->WarpToPoint(boss->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    // With his own behaviour off, nothing but the velocity set below moves him.
    boss->behaviorSpeculator()->InterruptAndDisable();
    std::vector<spkBaseSprite*> pillars;
    for (spkBaseSprite* picture : FindAll<spkBaseSprite>())
        if (picture->Name() == "MinePillar(Clone)") pillars.push_back(picture);
    ASSERT_EQ(pillars.size(), 4u);
    // Besides telling whether the pillar is whole, each call checks that its collider and its
    // upright drawing agree with the picture.
    auto stands = [](const spkBaseSprite* pillar) {
        const bool isWhole = pillar->GetCurrentSpriteDef()->name == "whole";
        EXPECT_EQ(pillar->GetComponent<SpeculativeRigidbody>()->IsEnabled(), isWhole);
        EXPECT_EQ(pillar->IsPerpendicular(), isWhole);
        return isWhole;
    };
    boss->transform()->SetPosition(pillars[0]->transform()->Position() + Vector3(6, 0.5f, 0));
    boss->specRigidbody()->Reinitialize();
    boss->BehaviorOverridesVelocity = true;
    // He starts six units to the right. At 60 frames a second, 25 frames at 13 units a second make
    // about 5.4 units, which brings his body into the pillar.
    boss->BehaviorVelocity = {-13, 0};
    RunFrames(25);
    boss->BehaviorVelocity = {};
    EXPECT_FALSE(stands(pillars[0]));

    auto memoryOf = [](const spkBaseSprite* pillar) -> Component& {
        return *pillar->GetComponent<DungeonPlaceableBehaviour>();
    };
    EXPECT_TRUE(stands(pillars[1]));
    // The broken pillar's memory is given to one that was never touched, which must then lie in
    // rubble too, as after loading a saved run.
    ThingMemory::GiveBack(memoryOf(pillars[1]), ThingMemory::Take(memoryOf(pillars[0])));
    EXPECT_FALSE(stands(pillars[1]));

    // The reset has to raise both the pillar that was ridden down and the one that only got its
    // memory.
    room->OnDarkSoulsReset();
    for (const spkBaseSprite* pillar : pillars) EXPECT_TRUE(stands(pillar));
}
