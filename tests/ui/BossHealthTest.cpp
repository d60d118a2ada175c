/*
 * Checks the health bar of bosses: how it fills, follows their health, is shared by two of them
 * and fades when the player is beneath it. The fixture loads a test level and takes the bar from
 * its GameUIRoot. The bosses are bare objects with 100 health, so a single boss's fill is his
 * health divided by 100. The bar moves over several frames, so the tests let a chosen number pass
 * before they look.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSlicedSprite.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "ui/GameUIBossHealthController.h"
#include "ui/GameUIRoot.h"
#include "view/camera/CameraController.h"

namespace {
class BossHealthTest : public testing::Test {
protected:
    BossHealthTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // The root has to be up before the bar can be taken from it.
        RunFrames(5);
        bar = GameUIRoot::Instance()->bossController;
    }
    static HealthHaver* MakeBoss() {
        auto* boss = GameObject::Create("Boss")->AddComponent<HealthHaver>();
        boss->SetHealthMaximum(100);
        boss->ForceSetCurrentHealth(100);
        return boss;
    }
    float Fill(size_t index) const { return bar->barSprites[index]->FillAmount(); }

    GameUIBossHealthController* bar;
};
}  // namespace

TEST_F(BossHealthTest, TheBarFillsFollowsAndIsPutAway) {
    EXPECT_FALSE(GameUIRoot::Instance()->BossHealthBarVisible());
    HealthHaver* boss = MakeBoss();
    bar->RegisterBossHealthHaver(boss, "Candelabrus");
    // Registering the same boss again must not add a second part to the bar.
    bar->RegisterBossHealthHaver(boss);
    EXPECT_EQ(bar->barSprites.size(), 1u);
    RunFrames(45);
    EXPECT_TRUE(bar->IsActive());
    EXPECT_EQ(bar->bossNameLabel->Text(), "Candelabrus");
    // The first filling takes about 90 frames, so it is half done after 45.
    EXPECT_NEAR(Fill(0), 0.5f, 0.05f);
    RunFrames(60);
    EXPECT_FLOAT_EQ(Fill(0), 1);
    boss->ForceSetCurrentHealth(40);
    RunFrames(2);
    // Damage shows almost at once, unlike healing: from 0.4 the bar has come only halfway to 0.8
    // after 45 frames.
    EXPECT_FLOAT_EQ(Fill(0), 0.4f);
    boss->ForceSetCurrentHealth(80);
    RunFrames(45);
    EXPECT_NEAR(Fill(0), 0.6f, 0.05f) << "it heals slowly";

    bar->DeregisterBossHealthHaver(boss);
    RunFrames(100);
    // He still has 80 health, so the bar empties because he was deregistered. Only
    // DisableBossHealth then hides it.
    EXPECT_FLOAT_EQ(Fill(0), 0);
    bar->DisableBossHealth();
    EXPECT_FALSE(bar->IsActive());
    EXPECT_FALSE(bar->tankSprite->IsVisible());
}

TEST_F(BossHealthTest, TwoBossesShareTheBar) {
    HealthHaver *first = MakeBoss(), *second = MakeBoss();
    bar->RegisterBossHealthHaver(first);
    bar->RegisterBossHealthHaver(second);
    RunFrames(100);
    // Both are at full health, but each has only half of the bar to fill.
    EXPECT_FLOAT_EQ(Fill(0), 0.5f);
    EXPECT_FLOAT_EQ(Fill(1), 0.5f);
    const qvSlicedSprite& half = *bar->barSprites[0];
    // Each sprite is as wide as the whole bar, and the second starts at its middle.
    EXPECT_NEAR(bar->barSprites[1]->RelativePosition().x - bar->barSprites[0]->RelativePosition().x, half.Width() / 2,
                1);
    bar->DeregisterBossHealthHaver(first);
    RunFrames(2);
    EXPECT_FLOAT_EQ(Fill(0), 0);
    // The one who is left keeps his half and doesn't spread over the bar.
    EXPECT_FLOAT_EQ(Fill(1), 0.5f);
}

TEST_F(BossHealthTest, ItFadesOverAPlayer) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    RunFrames(30);
    EXPECT_FLOAT_EQ(bar->Opacity, 1);
    CameraController* camera = GameManager::Instance()->MainCameraController();
    camera->OverridePosition = camera->transform()->Position();
    // Holds the camera where it is; if it followed the player, he would not move on the screen.
    camera->SetManualControl(camera, true, false);
    player->transform()->SetPosition(player->transform()->Position() + Vector3(0, -8));
    // The body has to take over the new place, as the transform was moved without it.
    player->specRigidbody()->Reinitialize();
    RunFrames(6);
    // Caught on the way down, to show that the bar fades gradually.
    EXPECT_NEAR(bar->Opacity, 0.8f, 0.05f);
    RunFrames(30);
    EXPECT_FLOAT_EQ(bar->Opacity, bar->MinOpacity);
}
