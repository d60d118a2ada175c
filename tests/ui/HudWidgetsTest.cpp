/*
 * Drives the HUD of a running level with counted frames and fed input, and checks what the player
 * would see of it. Tests on the fixture start from a freshly instantiated level and reach the
 * widgets through the GameUIRoot it leaves behind. A call, an option or a key press often shows
 * its effect only frames later, which is why RunFrames stands between most steps and what is
 * expected of them. The test of notches needs no level and opens a display of its own.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSlicedSprite.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "ui/ConversationBarController.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUITool.h"
#include "ui/LevelNameUIManager.h"
#include "world/effects/QVGentleBob.h"

namespace {
class HudWidgetsTest : public testing::Test {
protected:
    HudWidgetsTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        hud = GameUIRoot::Instance();
    }
    GameUIRoot* hud;
};
}  // namespace

TEST_F(HudWidgetsTest, TheClockOfTheRunStandsBelowTheMoney) {
    auto* time = hud->transform()->Find("Speedrun Clock/Shown/Time")->GetComponent<qvLabel>();
    RunFrames(2);
    EXPECT_FALSE(time->IsVisible());
    GameManager::Options()->SpeedrunMode = true;
    RunFrames(2);
    EXPECT_TRUE(time->IsVisible());
    EXPECT_EQ(time->Text(), "0:00:00");
    // Only the length is compared, so the digits may be anything: "0:00:00" has 7 characters, and
    // the centiseconds add 3.
    GameManager::Options()->DisplaySpeedrunCentiseconds = true;
    RunFrames(2);
    EXPECT_EQ(time->Text().size(), 10u) << time->Text();
    qvControl* money = hud->p_playerCoinLabel->Parent();
    // y grows downwards here, so the money's y plus its height is its lower edge. What remains is
    // the gap to the clock, which may be 2 to 4.
    const float distance = time->GetAbsolutePosition().y - money->GetAbsolutePosition().y - money->Height();
    EXPECT_NEAR(distance, 3, 1);
}

TEST_F(HudWidgetsTest, TheFloorsNameComesAndGoes) {
    LevelNameUIManager& banner = *hud->levelNameUI;
    auto* panel = banner.GetComponent<qvPanel>();
    Dungeon* floor = GameManager::Instance()->Dungeon();
    floor->DungeonFloorLevelTextOverride = "";
    banner.ShowLevelName(floor);
    RunFrames(10);
    banner.BanishLevelNameText();
    RunFrames(120);
    EXPECT_FALSE(panel->IsVisible());

    // The same banner is shown again, so being banished must not outlast one showing. After 75
    // frames it is caught in the middle of a fade, between 0.4 and 0.6.
    banner.ShowLevelName(floor);
    RunFrames(75);
    EXPECT_TRUE(panel->IsVisible());
    EXPECT_NEAR(panel->Opacity(), 0.5f, 0.1f);
    EXPECT_FALSE(banner.levelNumberLabel->IsVisible());
    EXPECT_GE(banner.levelNameShadow->Width(), 40);
    RunFrames(300);
    EXPECT_FALSE(panel->IsVisible());

    // In the showing before, the panel was still visible after 75 frames, so its absence two
    // frames later points to the flag and not to the time.
    banner.ShowLevelName(floor);
    RunFrames(75);
    GameManager::Instance()->IsSelectingCharacter = true;
    RunFrames(2);
    EXPECT_FALSE(panel->IsVisible()) << "heroes to choose from need its place";
}

TEST_F(HudWidgetsTest, AnswersAreChosenByAFinger) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const ConversationBarController& bar = *hud->ConversationBar;
    // Has to be read before the options are displayed, because the bar then shifts this label by
    // 24.
    const float first = bar.textOption1->RelativePosition().y;
    ASSERT_TRUE(hud->DisplayPlayerConversationOptions(player, {"Yes", "No"}));
    // A call while answers are pending is refused and must leave them as they are: the second
    // option, which "Who?" alone wouldn't need, is still expected below.
    EXPECT_FALSE(hud->DisplayPlayerConversationOptions(player, {"Who?"}));
    RunFrames(30);
    EXPECT_EQ(bar.textOption1->RelativePosition().y, first + 24);
    EXPECT_TRUE(bar.textOption2->IsVisible());
    EXPECT_FALSE(bar.textOption3->IsVisible());

    int answer;
    EXPECT_FALSE(hud->GetPlayerConversationResponse(answer));
    const Rect place = bar.textOption2->GetScreenRect();
    const float height = static_cast<float>(Display::Height());
    // The rectangle counts y from the top and the mouse from the bottom. On a screen 1080 high, an
    // option at y 800 with a height of 40 has its middle at 1080 - 800 - 20 = 260.
    InputFeed::MoveMouse({place.x + 20, height - place.y - place.height / 2});
    RunFrames(2);
    // The marked answer is written even while none is given yet, so the result is dropped here and
    // only the index looked at.
    hud->GetPlayerConversationResponse(answer);
    EXPECT_EQ(answer, 1);
    InputFeed::Key(KeyCode::W, true);
    RunFrames(5);
    InputFeed::Key(KeyCode::W, false);
    hud->GetPlayerConversationResponse(answer);
    EXPECT_EQ(answer, 0) << "a mouse that lies still leaves the choice to the keys";
    // The pointer still lies on the second option, so the click gives 1 although the keys have
    // just marked 0.
    InputFeed::MouseButton(0, true);
    RunFrames(2);
    InputFeed::MouseButton(0, false);
    EXPECT_TRUE(hud->GetPlayerConversationResponse(answer));
    EXPECT_EQ(answer, 1);
    RunFrames(30);
    EXPECT_FALSE(bar.IsActive());
    EXPECT_FALSE(bar.textOption1->IsVisible());
}

TEST_F(HudWidgetsTest, AnswersAreNotChosenByWhoeverStillWalks) {
    int answer;
    InputFeed::Key(KeyCode::S, true);
    RunFrames(60);
    ASSERT_TRUE(hud->DisplayPlayerConversationOptions(GameManager::Instance()->PrimaryPlayer(), {"Yes", "No"}));
    // The first round has S held since before the options came, and it must not move the choice.
    // Only after it was let go and pressed anew does the second round find 1.
    for (const int chosen : {0, 1}) {
        RunFrames(60);
        hud->GetPlayerConversationResponse(answer);
        EXPECT_EQ(answer, chosen);
        InputFeed::Key(KeyCode::S, false);
        RunFrames(2);
        InputFeed::Key(KeyCode::S, true);
    }
    InputFeed::Key(KeyCode::S, false);
}

// Whoever taps on through a talk, or comes back from the menu, hasn't read them.
TEST_F(HudWidgetsTest, AnswersAreGivenByPressesThatAreMeantForThem) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    int answer;
    const auto tapSecond = [this] {
        const Rect place = hud->ConversationBar->textOption2->GetScreenRect();
        InputFeed::TouchDown(1, {place.Center().x, static_cast<float>(Display::Height()) - place.Center().y});
        RunFrames(2);
        InputFeed::TouchUp(1);
        RunFrames(3);
    };
    InputFeed::TouchDown(0, {200, 200});  // a thumb still lies where he has steered
    RunFrames(5);
    ASSERT_TRUE(hud->DisplayPlayerConversationOptions(player, {"Yes", "No"}));
    // A round takes 12 + 2 + 3 = 17 frames. So short a rest between taps must not make the next
    // one count; the tap that is accepted at the end follows 60 frames without a press.
    for (int i = 0; i < 4; ++i) {
        RunFrames(12);
        tapSecond();
    }
    EXPECT_FALSE(hud->GetPlayerConversationResponse(answer)) << "however long he goes on";

    GameManager::Instance()->Pause();
    RunFrames(30);
    // The first round looks while the game is paused and then leaves the menu by Return; the
    // second looks after that, since the same Return must not have answered, and stops before
    // pressing it again.
    for (const bool isPaused : {true, false}) {
        EXPECT_EQ(GameManager::Instance()->IsPaused(), isPaused);
        EXPECT_FALSE(hud->GetPlayerConversationResponse(answer));
        if (!isPaused) break;
        InputFeed::Key(KeyCode::Return, true);  // on "Return to game"
        RunFrames(2);
        InputFeed::Key(KeyCode::Return, false);
        RunFrames(60);
    }
    // Touch 0 was never lifted, so a thumb at rest must not keep another finger from answering.
    tapSecond();
    EXPECT_TRUE(hud->GetPlayerConversationResponse(answer));
    EXPECT_EQ(answer, 1);
}

TEST_F(HudWidgetsTest, ThingsBobAroundTheirPlace) {
    auto* bob = GameObject::Create("Bell")->AddComponent<QVGentleBob>();
    float least = 0, most = 0;
    for (int i = 0; i < 150; ++i) {
        RunFrames();
        least = std::min(least, bob->transform()->Position().y);
        most = std::max(most, bob->transform()->Position().y);
    }
    // 6 / 16 is 0.375. The 150 frames have to contain both a highest and a lowest point, or one of
    // the two would fall short.
    EXPECT_NEAR(least, -6 / 16.0f, 0.01f);
    EXPECT_NEAR(most, 6 / 16.0f, 0.01f);
}

TEST_F(HudWidgetsTest, WhoDiesInTheDemoMayLiveOn) {
    HealthHaver* health = GameManager::Instance()->PrimaryPlayer()->healthHaver();
    // Lowered first, so that full health at the end shows what the button did.
    health->ForceSetCurrentHealth(0.5f);
    GameManager::Instance()->PauseRaw();
    hud->DisplayUndiePanel();
    RunFrames(2);
    hud->undiePanel->transform()->Find("Live")->GetComponent<qvButton>()->DoClick();
    RunFrames(2);
    EXPECT_EQ(health->GetCurrentHealth(), health->GetMaxHealth());
    EXPECT_FALSE(hud->undiePanel->IsActive());
    EXPECT_FALSE(GameManager::Instance()->IsPaused());
}

TEST(GameUIToolTest, FindsNotches) {
    using Kind = GameUITool::ScreenKind;
    Display::Open({.kind = DisplayKind::None, .width = 2400, .height = 1080});
    const Rect whole(0, 0, 2400, 1080);
    // The right notch is what the safe area leaves of the width: 2400 - 80 - 2240 = 80 in the
    // second case, 2400 - 80 - 2320 = 0 in the third and 2400 - 2340 = 60 in the last.
    struct {
        Rect safe;
        Kind kind;
        float left, right;
    } const cases[] = {
        {whole, Kind::NoNotch, 0, 0},
        {{80, 0, 2240, 1080}, Kind::LeftAndRightIsNotch, 80, 80},
        {{80, 0, 2320, 1080}, Kind::LeftIsNotch, 80, 0},
        {{0, 0, 2340, 1080}, Kind::RightIsNotch, 0, 60},
    };
    for (const auto& at : cases) {
        Display::SetSafeArea(at.safe);
        GameUITool::Instnace()->Detect();
        EXPECT_EQ(GameUITool::ScreenType(), at.kind);
        EXPECT_EQ(GameUITool::IsNotch(), at.kind != Kind::NoNotch);
        EXPECT_EQ(GameUITool::LeftNotchHeight(), at.left);
        EXPECT_EQ(GameUITool::RightNotchHeight(), at.right);
    }
    Display::SetSafeArea(whole);
    Display::Close();
}
