#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/StaticReferenceManager.h"
#include "dungeon/Dungeon.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "input/CameraController.h"
#include "input/InputManagerEx.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "text/PlayerCommentInteractable.h"
#include "ui/DezavazovivController.h"
#include "world/GuidePastController.h"

// The heroes' pasts, each from its beginning to the book's victory page.
class PastFightTest : public testing::Test {
protected:
    void Begin(const char* scene) {
        Scenes::Load(scene);
        RunUntil([] {
            Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
            return floor && floor->FrameDungeonGenerationFinished >= 0 && !GameManager::Instance()->IsLoadingLevel();
        });
        RunFrames(60);
        player = GameManager::Instance()->PrimaryPlayer();
        player->healthHaver()->PreventAllDamage = true;
    }

    // Reads whatever is said meanwhile.
    template <class Condition>
    void RunUntil(Condition condition) {
        constexpr int kPatience = 6000, kPause = 20;
        for (int i = 0; i < kPatience && !condition(); ++i) {
            if (i % kPause < 2) InputFeed::Key(KeyCode::E, i % kPause == 0);
            RunFrames();
        }
        InputFeed::Key(KeyCode::E, false);
        ASSERT_TRUE(condition());
    }

    void SkipIntro() {
        InputManagerEx::isNeedSkip = true;
        RunUntil([] { return !GameManager::IsBossIntro; });
    }

    static AIActor* FindBoss() {
        for (AIActor* enemy : StaticReferenceManager::AllEnemies)
            if (enemy->healthHaver()->IsBoss()) return enemy;
        return nullptr;
    }

    static void ExpectShots(int frames, size_t count) {
        size_t shots = 0;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            shots = std::max<size_t>(shots, StaticReferenceManager::AllProjectiles().size());
        }
        EXPECT_GT(shots, count);
    }

    static void Kill(AIActor* enemy) {
        enemy->healthHaver()->ApplyDamage(10000, {}, "Test", {}, {}, true, nullptr, true);
    }

    void ExpectVictory(TombrelFlags flag) {
        RunUntil([] { return DezavazovivController::Instance()->IsOpen(); });
        EXPECT_TRUE(GameStatsManager::Instance()->GetFlag(flag));
    }

    Ref<PlayerController> player;
};

TEST_F(PastFightTest, GuideMeetsTheDoctorAndHisMachine) {
    Begin("pastguide");
    const Ref boss = FindBoss();
    EXPECT_FALSE(boss->gameObject()->IsActive());
    auto* mirror = FindFirst<PlayerCommentInteractable>();
    player->WarpToPoint(mirror->specRigidbody()->UnitCenter() - Vector2(0, 1.5f));
    RunFrames(10);
    mirror->Interact(player);
    RunUntil([] { return GameManager::IsBossIntro; });
    EXPECT_TRUE(boss->gameObject()->IsActive());
    EXPECT_FALSE(FindObject("FakeBullet(Clone)"));
    const Vector2 place = boss->transform()->Position();
    for (int i = 0; i < 600 && boss->transform()->Position().y < place.y + 5; ++i) RunFrames();
    SkipIntro();
    EXPECT_LT(Vector2::Distance(boss->transform()->Position(), place), 0.5f) << "it doesn't stay in the air";
    ExpectShots(900, 20);

    const Ref doctor = GuidePastController::FindDoctor();
    Kill(boss);
    EXPECT_TRUE(doctor->IsDead());
    ExpectVictory(TombrelFlags::BOSSKILLED_GUIDE_PAST);
}

TEST_F(PastFightTest, PilotFliesAgainstTheCollectors) {
    Begin("pastpilot");
    EXPECT_TRUE(As<PlayerSpaceshipController>(player.Get()));
    const Ref boss = FindBoss();
    EXPECT_FALSE(boss->gameObject()->IsActive());
    RunUntil([] { return GameManager::IsBossIntro; });
    SkipIntro();
    ExpectShots(900, 20);

    // He can't leave the view.
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const float x = camera->OverridePosition.x;
    InputFeed::Key(KeyCode::D, true);
    RunFrames(300);
    InputFeed::Key(KeyCode::D, false);
    EXPECT_TRUE(camera->PointIsVisible(player->CenterPosition()));
    EXPECT_NEAR(camera->OverridePosition.x, x, 0.1f);

    Kill(boss);
    RunUntil([&] { return !boss; });
    ExpectVictory(TombrelFlags::BOSSKILLED_ROGUE_PAST);
}
