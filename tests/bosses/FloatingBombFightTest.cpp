/*
 * Watches the "bomb" boss in free play, then at the end of its fuse, and at last runs two of its
 * patterns by hand. Before the patterns start, its behaviour is stopped and other enemies and
 * shots are removed, so that what is counted afterwards comes from the pattern. Places are
 * measured from the lower left corner of the room.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/RewardPedestal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

using FloatingBombFightTest = BossFight;

TEST_F(FloatingBombFightTest, TheFloatingBombLobsFlamesAndSquibsIntoItsRoom) {
    Begin("bomb");
    player->WarpToPoint(boss->CenterPosition() - Vector2(8, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    const Vector2 corner = room->area->UnitBottomLeft();
    // Deliberately set the wrong way round, so that the first frame replaces both. At the end they
    // hold the outermost places of the boss, about 6 and 20 units from the left wall.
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

    BecomeTarget();
    // Losing a quarter of its full health lights the fuse.
    Hit(boss, 0.25f * boss->healthHaver()->GetMaxHealth());
    RunUntil([&] { return boss->aiAnimator()->IsPlaying("fuse"); });
    // The two counts follow each other: fewer than 100 shots while the fuse burns for 120 frames,
    // then more than 200 in the next 60. The burst has to come at the end and not before.
    EXPECT_LT(CountShots(120), 100);
    EXPECT_GT(CountShots(60), 200) << "it has burnt down";

    boss->behaviorSpeculator()->InterruptAndDisable();
    // Squibs from the free play would spoil the later count. With them gone, at least 3 enemies
    // means the boss and two or more new ones.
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
    // Splits the width into four strips after taking 1 unit off at each side. A room 30 wide gives
    // (30 - 2) / 4 = 7, and a flame at x = 16 falls into strip (16 - 1) / 7 = 2, the third. An
    // index past the last strip makes at() throw and so fails the test.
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
