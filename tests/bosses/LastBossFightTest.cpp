/*
 * Plays the "lastboss" scene to its end in three ways: form after form, resumed with two forms
 * already beaten, and with the past flag set. The BossFight fixture holds `player` and `boss`, and
 * each case must point `boss` at the current enemy before it damages or inspects it. Time passes
 * only through the frame-running helpers, so each check sees the state after a known number of
 * frames or a met condition.
 */
#include <gtest/gtest.h>

#include "BossFight.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "state/IRemembers.h"
#include "view/camera/CameraController.h"
#include "world/pasts/ClockhairController.h"

using LastBossFightTest = BossFight;

// Each form drops the players into the room of the next; only the clock ends the last one.
TEST_F(LastBossFightTest, TheLastBossFallsThroughItsThreeForms) {
    Begin("lastboss");
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // Waits for the next intro, takes the enemy of that name as `boss`, and watches it for 900
    // frames. It keeps the largest number of active shots seen in one frame: counts of 3, 12 and 7
    // leave 12, which passes, while a peak of 9 fails.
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
    // Only the first form needs a warp to start its fight; the later ones follow from the kill
    // before them.
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy->ActorName == "Dize") player->WarpToPoint(enemy->CenterPosition() - Vector2(0, 8));
    face("Dize");
    Kill(boss);
    face("Derovodo");
    EXPECT_EQ(camera->OverrideZoomScale(), 0.75f);
    InputFeed::Key(KeyCode::W, true);
    RunFrames(120);
    InputFeed::Key(KeyCode::W, false);
    EXPECT_FALSE(player->IsFalling()) << "it keeps its pit for itself";
    Kill(boss);
    face("Vadedurodo");
    EXPECT_EQ(camera->OverrideZoomScale(), 1);

    Kill(boss);
    RunUntil([] { return FindFirst<ClockhairController>(); });
    RunFrames(300);
    // Without this check a boss that vanished too early would skip the aiming loop, and the test
    // would pass though no shot was fired.
    ASSERT_TRUE(boss) << "nobody has aimed yet";
    InputFeed::MouseButton(0, true);
    for (int i = 0; i < 900 && boss; ++i) {
        // The aim point is worked out anew in each frame, in case boss or camera moves. A sprite
        // centre of (10, 20) gives the goal (10.375, 19), and a viewport x of 0.5 on a display
        // 1920 wide puts the mouse at 960.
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

// Whoever goes on with a run that was saved after two of them comes to the third by the empty room of the first.
TEST_F(LastBossFightTest, BeatenFormsStillLeadOn) {
    Begin("lastboss");
    Ref<AIActor> first;
    // The loop runs over a copy, so its iterators stay valid should removing an enemy change the
    // shared list.
    for (AIActor* enemy :
         std::vector(StaticReferenceManager::AllEnemies.begin(), StaticReferenceManager::AllEnemies.end())) {
        if (!enemy || (enemy->ActorName != "Dize" && enemy->ActorName != "Derovodo")) continue;
        if (enemy->ActorName == "Dize") first = enemy;
        enemy->parentRoom->DeregisterEnemy(enemy, true);
        enemy->GetComponent<IRemembers>()->GoOnAsRemembered();
    }
    player->WarpToPoint(first->CenterPosition() - Vector2(0, 8));
    RunUntil([] { return GameManager::IsBossIntro; });
    for (AIActor* enemy : player->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) boss = enemy;
    ASSERT_TRUE(boss);
    EXPECT_EQ(boss->ActorName, "Vadedurodo");
    SkipIntro();
    RunUntil([this] { return player->CurrentInputState() == PlayerInputState::AllInput; });
}

// In the marksman's past there are two of them, and nothing comes after them.
TEST_F(LastBossFightTest, TheLastOfTwoLamplightersEndsTheRun) {
    // Set before the scene is loaded, so that whatever reads it during loading already finds it.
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
    // One death must not end the fight: after 900 more frames the survivor still lives and the
    // flag is still unset.
    RunFrames(900);
    EXPECT_TRUE(boss->healthHaver()->IsAlive());
    EXPECT_FALSE(stats->GetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED));

    Kill(boss);
    RunUntil([&] { return !boss; });
    EXPECT_TRUE(stats->GetFlag(TombrelFlags::ZORUVEZADE_PAST_KILLED));
    EXPECT_FALSE(GameManager::IsBossIntro);
}
