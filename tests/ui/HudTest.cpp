#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/Gun.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSlider.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTiledSprite.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"

namespace {
// A hero in a room, and what the HUD shows of him.
class HudTest : public testing::Test {
protected:
    HudTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        health = player->healthHaver();
        hud = GameUIRoot::Instance();
        hearts = hud->heartControllers[0];
    }
    // A letter for each: full, half, empty, armour, crest.
    std::string Row() const {
        std::string row;
        for (const qvSprite* heart : hearts->extantHearts)
            row += heart->SpriteName() == "heart_full_001" ? 'f' : heart->SpriteName() == "heart_half_001" ? 'h' : 'e';
        for (const qvSprite* piece : hearts->extantArmors) row += piece->SpriteName() == "crest_001" ? 'c' : 'a';
        return row;
    }

    PlayerController* player;
    HealthHaver* health;
    GameUIRoot* hud;
    GameUIHeartController* hearts;
};
}  // namespace

TEST_F(HudTest, HeartsAndArmorShowTheHealth) {
    struct {
        float maximum, current, armor;
        bool hasCrest, nextShotKills;
        const char* row;
    } const cases[] = {
        {4, 2.5f, 0, false, false, "ffhe"}, {4, 4, 1.5f, false, false, "ffffaa"}, {3, 2.5f, 0, false, false, "ffh"},
        {2, 2, 3, true, false, "ffaac"},    {2, 2, 3, true, true, "he"},          {3, 0, 1, false, false, "eeea"},
    };
    for (const auto& at : cases) {
        health->SetHealthMaximum(at.maximum);
        health->ForceSetCurrentHealth(at.current);
        health->SetArmor(at.armor);
        health->HasCrest = at.hasCrest;
        health->NextShotKills = at.nextShotKills;
        hearts->UpdateHealth(health);
        EXPECT_EQ(Row(), at.row);
    }
    health->NextShotKills = false;
}

TEST_F(HudTest, ItStandsInARowAndLeavesWhileAReasonIsLeft) {
    std::vector<Ref<qvSprite>>& row = hearts->extantHearts;
    ASSERT_EQ(row.size(), 3u);
    const float left = row[0]->GetAbsolutePosition().x;
    EXPECT_GT(left, 0);
    EXPECT_EQ(row[2]->GetAbsolutePosition().x - left, 2 * (row[0]->Width() + 3));

    hud->HideCoreUI("a");
    hud->HideCoreUI("b");
    RunFrames(20);
    EXPECT_LT(row[2]->GetAbsolutePosition().x, -row[2]->Width());
    hud->ShowCoreUI("a");
    RunFrames(20);
    EXPECT_LT(row[0]->GetAbsolutePosition().x, 0);
    hud->ShowCoreUI("b");
    RunFrames(20);
    EXPECT_EQ(row[0]->GetAbsolutePosition().x, left);
}

TEST_F(HudTest, CountersFollowWhatThePlayerCarries) {
    player->carriedConsumables.SetCurrency(47);
    player->SetBlanks(1);
    EXPECT_EQ(hud->p_playerCoinLabel->Text(), "47");
    EXPECT_EQ(hud->blankControllers[0]->extantBlanks.size(), 1u);
    const float below = hud->p_playerCoinLabel->GetAbsolutePosition().y;
    player->SetBlanks(0);
    EXPECT_TRUE(hud->blankControllers[0]->extantBlanks.empty());
    EXPECT_LT(hud->p_playerCoinLabel->GetAbsolutePosition().y, below);
}

TEST_F(HudTest, ShotsAreSpentAndComeBackWithTheReload) {
    Gun* gun = player->CurrentGun();
    const GameUIAmmoController& shown = *hud->ammoControllers[0];
    const float full = shown.DefaultAmmoFGSprite()->Height();
    gun->SetClipShotsRemaining(gun->ClipCapacity() / 2);
    RunFrames();
    EXPECT_EQ(shown.CurrentAmmoLeftCount->Text(), std::to_string(gun->ClipCapacity() / 2));
    EXPECT_EQ(shown.DefaultAmmoFGSprite()->Height(), full / 2);

    ASSERT_TRUE(gun->Reload());
    const GameUIReloadBarController& bar = *hud->p_playerReloadBar;
    RunFrames();
    EXPECT_TRUE(bar.progressSlider->IsVisible());
    RunFrames(300);
    EXPECT_FALSE(bar.progressSlider->IsVisible());
    EXPECT_EQ(shown.DefaultAmmoFGSprite()->Height(), full);
}

TEST_F(HudTest, APressInTheWindowEndsTheReload) {
    GameUIReloadBarController& bar = *hud->p_playerReloadBar;
    struct {
        float value;
        bool helps;
    } const cases[] = {{63, false}, {64, true}, {67, true}, {68, false}};
    for (const auto& at : cases) {
        hud->StartPlayerReloadBar(player, {}, 1);
        EXPECT_TRUE(bar.IsActiveReloadGracePeriod());
        bar.progressSlider->SetValue(at.value);
        EXPECT_FALSE(bar.IsActiveReloadGracePeriod());
        EXPECT_EQ(bar.AttemptActiveReload(), at.helps) << at.value;
        EXPECT_EQ(bar.ReloadIsActive(), !at.helps);
        bar.CancelReload();
        RunFrames(2);
    }
}

TEST_F(HudTest, LabelsStayHiddenWhileAReasonIsLeft) {
    Ref<GameObject> label = hud->RegisterDefaultLabel(player->transform(), {0, 2}, "12");
    const auto* panel = label->GetComponent<qvPanel>();
    RunFrames(30);
    EXPECT_GT(panel->Width(), 10);
    hud->ToggleAllDefaultLabels(false, "pause");
    hud->ToggleAllDefaultLabels(false, "minimap");
    hud->ToggleAllDefaultLabels(true, "pause");
    EXPECT_FALSE(panel->IsVisible());
    hud->ToggleAllDefaultLabels(true, "minimap");
    EXPECT_TRUE(panel->IsVisible());
    EXPECT_TRUE(hud->TransformHasDefaultLabel(player->transform()));
    hud->DeregisterDefaultLabel(player->transform());
    EXPECT_FALSE(hud->TransformHasDefaultLabel(player->transform()));
    RunFrames();
    EXPECT_FALSE(label);
}

TEST_F(HudTest, DamageNumbersFadeAndAreUsedAgain) {
    auto countLabels = [this] { return hud->gameObject()->GetComponentsInChildren<qvLabel>(true).size(); };
    const size_t before = countLabels();
    hud->DoDamageNumber(player->transform()->Position(), 1, 12);
    hud->DoDamageNumber(player->transform()->Position(), 1, 7);
    EXPECT_EQ(countLabels(), before + 2);
    RunFrames(100);
    hud->DoDamageNumber(player->transform()->Position(), 1, 3);
    EXPECT_EQ(countLabels(), before + 2);
}

TEST_F(HudTest, AWordOverThePlayerTellsOfAFullGun) {
    hud->InformNeedsReload(player, {}, 1, "#RELOAD_FULL");
    RunFrames(2);
    qvLabel& label = *hud->p_needsReloadLabel;
    EXPECT_TRUE(label.IsVisible());
    EXPECT_FALSE(label.Text().empty());
    EXPECT_NE(label.Text()[0], '#');
    Vector2 screen = hud->Manager()->GetScreenSize(), place = label.GetAbsolutePosition() + label.size / 2;
    EXPECT_NEAR(place.x, screen.x / 2, 60);
    EXPECT_NEAR(place.y, screen.y / 2 - 80, 60);
    RunFrames(70);
    EXPECT_FALSE(label.IsVisible());
}
