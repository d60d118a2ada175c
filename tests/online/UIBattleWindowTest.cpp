/*
 * Opens the battle window through the real UI component and checks what its player sees and is
 * asked: a partner's timed call, tips, messages and the partner's panel. Most tests share a
 * fixture that builds a game manager and the GameEntry prefab, then act on the window's static
 * instance and let time pass with RunFrames, where 60 frames make a second. The callbacks of a
 * call write words into a string, which shows whether it was answered, how and how often. One test
 * loads a level instead, because its rule depends on a hero in combat.
 */
#include "net/NetPlayerFiringSyncProcess.h"
#include "online/UIBattleWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "app/GameEntry.h"
#include "app/UICommonFlyTextWindow.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/content/Resources.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/LayoutRect.h"
#include "input/ShareItem.h"
#include "input/UseItemAndShareBtn.h"
#include "online/UIRemotePlayerInfo.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

namespace {
class UIBattleWindowTest : public testing::Test {
protected:
    UIBattleWindowTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
        for (int i = 0; i < 3; ++i) {  // it is closed and opened around every pause
            GameEntry::UI()->OpenWindow(UIWindowId::Battle);
            RunFrames();
            // The last round leaves the window open, so each test starts after two complete cycles
            // of opening and closing.
            if (i < 2) GameEntry::UI()->CloseWindow(UIWindowId::Battle);
        }
    }
    static UIBattleWindow& Window() { return *UIBattleWindow::Instance(); }
    // The callbacks append instead of assigning, so an answer given twice would read "yes yes ".
    // They hold the string by reference, so it has to live as long as the call can still be
    // answered.
    static void Call(std::string& answers) {
        Window().SetShowBeCallTeam("?", 10, [&] { answers += "yes "; }, [&] { answers += "no "; });
    }
};
}  // namespace

TEST_F(UIBattleWindowTest, CalledPlayerAnswersOrComes) {
    std::string answers;
    Call(answers);
    // No frame has run since the call, so the full ten must be on the button from the start.
    EXPECT_TRUE(Window().okBtnText->text.ends_with("[10]"));
    Window().noBtn->Click();
    EXPECT_FALSE(Window().BeCallTeamIsShow());
    Call(answers);
    Time::SetTimeScale(0);  // a pause doesn't stop the clock
    // 570 frames are 9.5 seconds. The half second that is left is rounded down to 0 while the call
    // is still open, so the label reaches zero before the answer falls.
    RunFrames(9 * 60 + 30);
    EXPECT_TRUE(Window().okBtnText->text.ends_with("[0]"));
    EXPECT_EQ(answers, "no ");
    // One more second passes the limit of ten, and a call that nobody answered counts as accepted.
    RunFrames(60);
    EXPECT_EQ(answers, "no yes ");
    EXPECT_FALSE(Window().BeCallTeamIsShow());
}

TEST_F(UIBattleWindowTest, WhoDeclinesWithHisPadOffersNothing) {
    const Ref<InputDevice> pad = New<InputDevice>("pad");
    InputManager::Attach(pad);
    UseItemAndShareBtn& buttons = *Window().useItemAndShareBtn;
    buttons.gameObject()->SetActive(true);
    std::string answers;
    // Plays one press of the stick and tells whether the share bar began to fill. The bar is read
    // before the stick is let go, as the press is over after that. If a call is open, the same
    // press also declines it and then goes on for ten frames, which must not count as an offer.
    const auto isOffering = [&] {
        buttons.SetShareBtnShow(true);  // he stands before a find
        RunFrames(2);
        pad->SetControl(InputControlType::LeftStickButton, 1);
        RunFrames();
        if (Window().BeCallTeamIsShow()) Window().noBtn->Click();  // as the pad does
        RunFrames(10);
        const bool isFilling = buttons.shareBtn->bar->fillAmount > 0;
        pad->SetControl(InputControlType::LeftStickButton, 0);
        RunFrames(2);
        return isFilling;
    };
    EXPECT_TRUE(isOffering());
    Call(answers);
    EXPECT_FALSE(isOffering());
    EXPECT_EQ(answers, "no ");
    // The declining press blocks only itself: once the stick was released, the next press offers
    // again.
    EXPECT_TRUE(isOffering());
}

// Sticks are pressed in haste there, and both for a blank. Whoever holds one means it.
TEST(UIBattleWindowOnFloorTest, ATapOfThePadAnswersNoCallInAFight) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    const Ref<InputDevice> pad = New<InputDevice>("pad");
    InputManager::Attach(pad);
    RunFrames(5);
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    UIBattleWindow& window = *UIBattleWindow::Instance();
    // Holds the stick for the given number of frames and returns the answer, or an empty string if
    // the press gave none. Such a call is still open then, so it is closed before the string that
    // its callbacks write to goes out of scope.
    const auto answer = [&](int frames) {
        std::string given;
        window.SetShowBeCallTeam("?", 10, [&] { given = "yes"; }, [&] { given = "no"; });
        RunFrames(2);
        pad->SetControl(InputControlType::LeftStickButton, 1);
        RunFrames(frames);
        pad->SetControl(InputControlType::LeftStickButton, 0);
        RunFrames(2);
        window.CloseBeCallTeam();
        return given;
    };
    EXPECT_EQ(answer(5), "yes");
    const PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    AIActor::Spawn(OrvikResources::Load<AIActor>("Enemies/Grub"), hero->CenterPosition() + Vector2(6, 0),
                   hero->CurrentRoom());
    RunFrames(2);
    ASSERT_TRUE(hero->IsInCombat());
    // The tap of five frames that meant yes in peace gives no answer here. The press of 40 frames
    // does, and it means no.
    EXPECT_EQ(answer(5), "");
    EXPECT_EQ(answer(40), "no");
}

// He would be led to where his partner stood on the last one: outside.
TEST_F(UIBattleWindowTest, NobodyIsCalledToAnotherFloor) {
    std::string answers;
    Call(answers);
    // This object is new and was told nothing of the window, so clearing the level has to find the
    // open call by itself.
    New<NetPlayerFiringSyncProcess>()->ClearLevelData();
    // Eleven seconds are more than the call's ten, so an empty string proves that it was dropped
    // and didn't run out into a yes.
    RunFrames(11 * 60);
    EXPECT_EQ(answers, "");
}

TEST_F(UIBattleWindowTest, WhoReadsALessonIsAskedAfterIt) {
    std::string answers;
    Call(answers);
    GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {true, 10});
    // Twelve seconds would have used up the call's ten. It is still open because its clock stands
    // while the tutorial is.
    RunFrames(12 * 60);
    EXPECT_TRUE(Window().BeCallTeamIsShow());
    GameEntry::UI()->CloseWindow(UIWindowId::Tutorial);
    // Nearly all ten seconds are left when the tutorial closes: after nine there is no answer yet,
    // after eleven there is.
    RunFrames(9 * 60);
    EXPECT_EQ(answers, "");
    RunFrames(2 * 60);
    EXPECT_EQ(answers, "yes ");
}

TEST_F(UIBattleWindowTest, MessageLeavesTheCallReadable) {
    std::string answers;
    UIComponent* ui = GameEntry::UI();
    ui->OpenWindow(UIWindowId::Tutorial, {true, 10});  // messages keep out of its way, at the upper edge
    UIExtension::OpenFlyTextWindow(ui, "!", {}, 0.3f, 3);
    // The message is already up when the call comes, so it has to give way to it, not merely start
    // in a free place.
    RunFrames(60);
    Call(answers);
    RunFrames(2);
    const auto* message = As<UICommonFlyTextWindow>(ui->GetUIWindow(UIWindowId::CommonFlyText));
    const std::optional<Rect> its = message->m_PanelGo->GetComponent<LayoutRect>()->ScreenArea(),
                              call = Window().node1->GetComponent<LayoutRect>()->ScreenArea();
    ASSERT_TRUE(its && call);
    // Screen areas count upward, so the message's upper edge has to lie below the call's lower
    // one.
    EXPECT_LT(its->YMax(), call->y);
}

TEST_F(UIBattleWindowTest, NewTipStaysAsLongAsTheFirst) {
    Window().ShowTips("first");
    RunFrames(60);
    // The second tip comes after 60 frames and must start the time anew. At frame 120 it is still
    // up, at 140 it is gone; with the first tip's time it would have vanished before the check at
    // 120.
    Window().ShowTips("second");
    RunFrames(60);
    EXPECT_TRUE(Window().node3->IsActive());
    EXPECT_EQ(Window().tips3Text->text, "second");
    RunFrames(20);
    EXPECT_FALSE(Window().node3->IsActive());
}

TEST_F(UIBattleWindowTest, PanelTellsHowAGhostComesBack) {
    GameObject* asleep = GameObject::Create("Asleep");
    // The parent is off before the rogue is made, so he can be read as the second player without
    // being active in the scene.
    asleep->SetActive(false);
    auto* other = GameObject::Instantiate(OrvikResources::Load("PlayerRogue"), asleep->transform())
                      ->GetComponent<PlayerController>();
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    GameManager::Instance()->SetSecondaryPlayer(other);
    Window().partner->SetActive(true);
    UIRemotePlayerInfo& panel = *UIRemotePlayerInfo::Instance();
    // The last round checks the way back: a revived partner's counts must return.
    for (const bool isGhost : {false, true, false}) {
        other->IsGhost = isGhost;
        panel.EachFrame();
        EXPECT_EQ(panel.wayBack->gameObject()->IsActive(), isGhost);
        EXPECT_EQ(panel.counts->IsActive(), !isGhost);
    }
}

TEST_F(UIBattleWindowTest, PanelShowsThePartnersHeartsAsLongAsThereIsRoom) {
    Window().partner->SetActive(true);  // until the window's next frame: nobody is there
    UIRemotePlayerInfo& panel = *UIRemotePlayerInfo::Instance();
    // Counts the pictures of one kind. They are siblings and told apart by their sprite, and the
    // sample counts too if it is switched on, so a count of zero means that it is hidden as well.
    const auto shown = [](const Ref<Image>& kind) {
        const auto isOne = [&](const Transform* picture) {
            // The window switches the whole panel off in its own frame, so each object's own
            // switch is asked, not whether its parents are on.
            return picture->gameObject()->IsActiveSelf() &&
                   picture->gameObject()->GetComponent<Image>()->sprite == kind->sprite;
        };
        return std::ranges::count_if(kind->transform()->Parent()->Children(), isOne);
    };
    struct Case {
        float maxHp, hp;
        int armor, blanks;
        bool arePictures, flashes;
    };
    // Armour counts against the warning: without any hearts, 8 of it keep the panel steady and 1
    // makes it flash, as half a heart without armour does. The second and third case need 3 and 11
    // pictures, which fit; 12 hearts, 6 armour and 2 blanks would be 20, so numbers take their
    // place.
    for (const Case& one : {Case{3, 2.5f, 1, 2, true, false},
                            {3, 0.5f, 0, 0, true, true},
                            {0, 0, 8, 3, true, false},
                            {0, 0, 1, 3, true, true},
                            {12, 12, 6, 2, false, false}}) {
        panel.UpdateShow(one.maxHp, one.hp, one.armor, one.blanks);
        EXPECT_EQ(panel.pictures->IsActiveSelf(), one.arePictures);
        EXPECT_EQ(panel.numbers->IsActiveSelf(), !one.arePictures);
        // A single look could meet a flashing panel at full strength, so the lowest alpha of 40
        // frames decides.
        float palest = 1;
        for (int i = 0; i < 40; ++i) {
            RunFrames();
            panel.EachFrame();
            palest = std::min(palest, panel.counts->GetComponent<CanvasGroup>()->alpha);
        }
        EXPECT_EQ(palest < 1, one.flashes);
        if (!one.arePictures) continue;
        EXPECT_EQ(shown(panel.armorImage), one.armor);
        EXPECT_EQ(shown(panel.blankImage), one.blanks);
        // Lost hearts keep their picture: 0.5 of 3 still shows three.
        EXPECT_EQ(shown(panel.heartImage), std::ceil(one.maxHp));
    }
}
