/*
 * Checks the main online window and what shares the screen with it: connection bars, the wait for
 * the host, the chat, and buttons that must keep clear of thumbs and of each other. Tests for
 * phones and tablets build an OnTouchScreen, which sets the screen's size and density, loads a
 * level and opens the window, and puts the screen back when it goes. They then change a setting or
 * the state of the game, run some frames for the layout to follow, and compare rectangles in
 * screen pixels. Fights are started by spawning an enemy beside the hero.
 */
#include "online/UIMainWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "app/WindowFitter.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/input/TouchStickControl.h"
#include "engine/platform/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "input/Fingers.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/SettingData.h"
#include "input/SettingKeyData.h"
#include "input/SettingService.h"
#include "input/ShareItem.h"
#include "input/UseItemAndShareBtn.h"
#include "online/ChatMessgeService.h"
#include "online/UIBattleWindow.h"
#include "online/UIMainChatGroup.h"
#include "online/UIMainLeftTopGroup.h"
#include "online/UIMainRoleInfo.h"
#include "online/UIWaitHostPanel.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

namespace {
// Enough for windows that need neither a floor nor a hero. It opens none itself.
struct UIMainWindowTest : testing::Test {
    UIMainWindowTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(2);
    }
};
}  // namespace

TEST_F(UIMainWindowTest, BarsAndColoursTellHowGoodAConnectionIs) {
    GameEntry::UI()->OpenWindow(UIWindowId::Main);
    auto* window = As<UIMainWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Main));
    UIMainNetItem* link = window->m_LeftTopGroup->m_MainRoleInfo->m_NetItem;
    struct Case {
        int ping, bars;
        float green;
    };
    // The values stand on both sides of each limit: four bars up to 120, three up to 250, two from
    // 251 on. Past 360 the number stays at two and only the colour gets worse, with no green left
    // in it.
    for (const Case& one : {Case{0, 4, 0.94f},
                            {120, 4, 0.94f},
                            {121, 3, 0.94f},
                            {250, 3, 0.94f},
                            {251, 2, 0.92f},
                            {360, 2, 0.92f},
                            {361, 2, 0},
                            {1000, 2, 0}}) {
        link->SetInfo(one.ping);
        const auto shown = std::ranges::count_if(
            link->m_NetGos, [](const Ref<Image>& bar) { return bar->gameObject()->IsActiveSelf(); });
        EXPECT_EQ(shown, one.bars) << one.ping;
        EXPECT_NEAR(link->m_NetGos[0]->color.g, one.green, 0.01f) << one.ping;
    }
}

TEST_F(UIMainWindowTest, TheHostIsWaitedForInWholeSeconds) {
    auto* panel = As<UIWaitHostPanel>(GameEntry::UI()->GetUIWindow(UIWindowId::WaitHostPanel));
    const auto isOpen = [] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::WaitHostPanel); };
    UIExtension::OpenWaitHostWindow(GameEntry::UI(), 1.5f);
    RunFrames(5);
    // Five frames leave about 1.4 of the 1.5 seconds, shown as 1. After 65 frames some 0.4 are
    // left, shown as 0 with the window still open, and after 105 the time is over.
    EXPECT_EQ(panel->timeShow->text, "1");
    RunFrames(60);
    EXPECT_EQ(panel->timeShow->text, "0");
    EXPECT_TRUE(isOpen());
    RunFrames(40);
    EXPECT_FALSE(isOpen());
    // A wait of no length mustn't leave the window standing.
    UIExtension::OpenWaitHostWindow(GameEntry::UI(), 0);
    RunFrames(2);
    EXPECT_FALSE(isOpen());
}

namespace {
// The window over a floor, on a screen that fingers use.
struct OnTouchScreen {
    // Size and density are set before anything is loaded, so the prefabs start on the screen they
    // are tested for. The finger rests there during the first five frames, so that the game starts
    // with touch in use, and is lifted before the window opens.
    OnTouchScreen(int width, int height, int dots) {
        Display::Resize(width, height);
        Screen::SetDotsPerInch(dots);
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        InputFeed::TouchDown(0, {10, 10});
        RunFrames(5);
        InputFeed::TouchUp(0);
        GameEntry::UI()->OpenWindow(UIWindowId::Main);
        window = As<UIMainWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Main));
    }
    // Display and Screen are shared by all tests, so those that follow get their old values back.
    ~OnTouchScreen() {
        Display::Resize(m_width, m_height);
        Screen::SetDotsPerInch(m_dots);
    }

    UIMainWindow* window = nullptr;

private:
    // These are initialised before the constructor's body runs, so they hold the values from
    // before its Resize.
    int m_width = Display::Width(), m_height = Display::Height(), m_dots = Screen::DotsPerInch();
};
}  // namespace

TEST(UIMainWindowOnPhonesTest, ItsSizeDoesNotDependOnWhereThePartnerWalks) {
    const OnTouchScreen phone(1334, 750, 326);
    UIMainWindow* window = phone.window;
    RunFrames(5);
    // Taken before the name is added, as the size that must not change.
    const float growth = window->transform()->LocalScale().x;
    EXPECT_GT(growth, 1.2f);
    // A copy of the partner's name is moved about inside the window. If the window were fitted
    // around everything in it, a name far below or to the left would make it shrink.
    GameObject* name = GameObject::Instantiate(window->partnerName->gameObject(), window->transform());
    name->SetActive(true);
    for (const Vector2 place : {Vector2(), Vector2(0, -400), Vector2(-800, 0)}) {
        name->GetComponent<LayoutRect>()->SetAnchoredPosition(place);
        RunFrames(2);
        EXPECT_EQ(window->transform()->LocalScale().x, growth);
    }
}

TEST(UIMainWindowOnPhonesTest, LongNamesFindTheirRoom) {
    const OnTouchScreen phone(1334, 750, 326);
    const UIMainLeftTopGroup* players = phone.window->m_LeftTopGroup;
    // The short name comes second, so the card is also checked after it was laid out for a long
    // one.
    for (const char* name : {"Bertholdino", "Al"}) {
        players->m_OtherOnlineRoleInfo->SetRoleName(name);
        for (const bool isHub : {true, false}) {
            GameManager::Instance()->SetIsFoyer(isHub);
            RunFrames(5);
            Label& onCard = *players->m_OtherOnlineRoleInfo->m_TextName;
            // In the hub the name has to fit completely. On floors this isn't asked, since the
            // card has to leave room there.
            if (isHub) EXPECT_GE(onCard.Width(), InHand::WidthOf(onCard));
        }
        // The inner loop ended on a floor, so this is the width for a floor: that of the whole
        // group, whatever the length of the name.
        EXPECT_EQ(players->m_OtherOnlineRoleInfo->GetComponent<LayoutRect>()->Width(),
                  players->GetComponent<LayoutRect>()->Width())
            << "on floors hearts stand beside them";
    }
}

// Left-handers put roll and blank where the book and the bag usually are.
TEST(UIMainWindowOnPhonesTest, BookAndBagKeepOffMovedControls) {
    const OnTouchScreen phone(1200, 540, 203);
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    const auto* battle = As<UIBattleWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Battle));
    const SettingData* settings = SettingService::Instnace()->SettingData();
    // The second argument is the screen that the position was chosen on, here the same 1200 by
    // 540, so the places are plain pixels.
    settings->RightRollKeyData()->SetPosition({110, 285}, {1200, 540});
    settings->BlankKeyData()->SetPosition({260, 285}, {1200, 540});
    for (const bool areMoved : {true, false}) {
        // The second round goes back to the defaults, which shows that the buttons return, and
        // also removes the moved places from the shared settings.
        if (!areMoved) SettingService::Instnace()->ResetDefaultSetting();
        InputManagerEx::Instance()->ApplySettingKeyData();
        RunFrames(3);
        // The buttons belong to two windows, and both have to give way to the same controls.
        for (const Button* button : {phone.window->bookBtn.Get(), battle->bookBtn.Get(), battle->m_BtnMenuBag.Get()}) {
            const std::optional<Rect> area = button->GetComponent<LayoutRect>()->ScreenArea();
            ASSERT_TRUE(area) << button->Name();
            // With roll centred at 110, all three must start to the right of 130. With the default
            // places they must be back at the left.
            EXPECT_EQ(area->x > 130, areMoved) << button->Name();
            for (const Rect& control : ThumbRoom::Controls()) EXPECT_FALSE(area->Overlaps(control)) << button->Name();
        }
    }
}

TEST(UIMainWindowOnPhonesTest, TheSecondRollButtonLiesFree) {
    const OnTouchScreen phone(1200, 540, 203);
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    const auto* battle = As<UIBattleWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Battle));
    SettingData* settings = SettingService::Instnace()->SettingData();
    // Only the difference counts, so the test doesn't depend on how many controls there are
    // otherwise.
    const size_t before = ThumbRoom::Controls().size();
    settings->IsLeftRoll = true;
    InputManagerEx::Instance()->ApplySettingKeyData();
    RunFrames(3);
    EXPECT_EQ(ThumbRoom::Controls().size(), before + 1);
    // The place is the button's middle, so 45 to each side makes a square of 90 pixels.
    const Vector2 middle = SettingService::PlaceOf(*settings->LeftRollKeyData()), half(45, 45);
    const Rect roll = Rect::FromMinMax(middle - half, middle + half);
    battle->partner->SetActive(true);
    // The parts are run by hand to take their places at once. A whole frame would let the window
    // hide the panel again, as there is no partner.
    for (const Ref<Component>& part : battle->partner->Components()) part->EachFrame();
    EXPECT_FALSE(battle->partner->GetComponent<LayoutRect>()->ScreenArea()->Overlaps(roll));
    for (const Button* button : {phone.window->bookBtn.Get(), battle->bookBtn.Get(), battle->m_BtnMenuBag.Get()})
        EXPECT_LT(button->GetComponent<LayoutRect>()->ScreenArea()->x, 200) << "needn't give way";
    // This place is a middle as well, so the item card is taken as 100 by 60 pixels around it.
    const Vector2 itemCard = SettingService::PlaceOf(*settings->OldUseItemBtnData()), itsHalf(50, 30);
    EXPECT_FALSE(Rect::FromMinMax(itemCard - itsHalf, itemCard + itsHalf).Overlaps(roll));
    const Vector2 stick = SettingService::PlaceOf(*settings->LeftJoystickKeyData());
    // Circles of 64 and 45 pixels around the two middles don't touch if these are more than 109
    // apart.
    EXPECT_GT(Vector2::Distance(stick, middle), 64 + 45);
    // The settings belong to a shared service and outlive this test.
    settings->IsLeftRoll = false;
}

TEST(UIMainWindowOnPhonesTest, TheTeammateStandsOffTheHeroesToChooseFrom) {
    const OnTouchScreen phone(1334, 750, 326);
    const UIMainLeftTopGroup* players = phone.window->m_LeftTopGroup;
    const auto areaOf = [](const Ref<UIMainRoleInfo>& role) { return *role->GetComponent<LayoutRect>()->ScreenArea(); };
    players->m_OtherOnlineRoleInfo->SetRoleName("Bertholdino the Great");
    GameManager::Instance()->SetIsFoyer(true);
    for (const bool isChoosing : {true, false}) {
        GameManager::Instance()->IsSelectingCharacter = isChoosing;
        RunFrames(5);
        const Rect own = areaOf(players->m_MainRoleInfo), other = areaOf(players->m_OtherOnlineRoleInfo);
        // Each comparison must match the state both ways: beside the own card while heroes are
        // chosen, and below it otherwise, where y counts upward.
        EXPECT_EQ(other.x >= own.XMax(), isChoosing);
        EXPECT_EQ(other.YMax() <= own.y, !isChoosing);
        EXPECT_LT(other.XMax(), 1110) << "where the money stands";
    }
}

TEST(UIMainWindowOnPhonesTest, AnItemInHandMakesNoOtherButtonSmaller) {
    const OnTouchScreen phone(1334, 750, 326);
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    auto* window = As<UIBattleWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Battle));
    // Switches the item and runs the fitters directly, so no frame of the game comes between the
    // change and the measurement. Each call sets the state it needs, so the order in which the two
    // calls of one comparison are evaluated doesn't matter.
    const auto growthWith = [window](bool hasItem) {
        window->useItemAndShareBtn->useItemNode->gameObject()->SetActive(hasItem);
        for (WindowFitter* fitter : FindAll<WindowFitter>()) fitter->EachFrame();
        return window->transform()->LocalScale().x;
    };
    // Proves that the window is enlarged at all. Without this, the equality below would also hold
    // for one that is never fitted.
    EXPECT_GT(growthWith(false), 1.5f);
    EXPECT_EQ(growthWith(true), growthWith(false));
}

TEST(UIMainWindowOnPhonesTest, ThumbsFindTheButtonThatSharesBesideTheHand) {
    const OnTouchScreen phone(1334, 750, 326);
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    auto* buttons = As<UIBattleWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Battle))->useItemAndShareBtn.Get();
    const InputManagerEx& controls = *InputManagerEx::Instance();
    GameManager::Instance()->PrimaryPlayer()->SetInputOverride("test");  // he would hide it for what he stands before
    controls.ShareItem->gameObject()->SetActive(true);
    buttons->SetShareBtnShow(true);
    RunFrames(5);
    const Rect share = *buttons->shareBtn->GetComponent<LayoutRect>()->ScreenArea();
    // The hand is known in world units and the share button in pixels, so the middle of the hand's
    // left edge is taken through the touch camera before they are compared.
    const Rect hand = controls.FuncBtnControl->WorldRect();
    const Vector2 left(controls.TouchCamera->WorldToScreen(Vector2(hand.x, hand.Center().y)));
    // Near and beside are two conditions: the distance alone would also allow a button that covers
    // the hand.
    EXPECT_LT(Vector2::Distance(share.Center(), left), 1.5f * share.width);
    EXPECT_LT(share.XMax(), left.x);

    InputFeed::TouchDown(1, share.Center());
    int shared = 0;
    // Adds one for each frame in which sharing is asked for. The finger stays down for 90 frames,
    // yet the sum must be 1: a long hold shares once and doesn't repeat.
    for (int i = 0; i < 90; ++i, RunFrames()) shared += buttons->shareBtn->IsNeedShare;
    InputFeed::TouchUp(1);
    EXPECT_EQ(shared, 1);

    auto isTold = [] { return GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonFlyText); };
    // A hold that succeeded needs no explanation. The tap of five frames further down does, and
    // brings up the message.
    EXPECT_FALSE(isTold());
    InputFeed::TouchDown(1, share.Center());
    RunFrames(5);
    InputFeed::TouchUp(1);
    RunFrames(5);
    EXPECT_TRUE(isTold()) << "that it must be held";
}

TEST(UIMainWindowOnComputersTest, TheHeartGoesOnceWhatItSharesIsTaken) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
    RunFrames(5);
    // The case needs a game without touch controls, so the test stops here if there are any.
    ASSERT_FALSE(InputManagerEx::Instance());
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    auto* buttons = As<UIBattleWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Battle))->useItemAndShareBtn.Get();
    // Shown by hand, with nothing set up to be shared, so the button has to notice this and go by
    // itself.
    buttons->SetShareBtnShow(true);
    RunFrames(5);
    EXPECT_FALSE(buttons->shareBtn->gameObject()->IsActive());
}

TEST(UIMainWindowOnPhonesTest, GhostsSeeNoHandThatWouldTakeSomething) {
    const OnTouchScreen phone(1334, 750, 326);
    InputFunctionInteractKeyController* button = InputFunctionInteractKeyController::Instance();
    button->UpdateView(InputFunctionInteractKeyType::Do);  // he fell before something
    GameManager::Instance()->PrimaryPlayer()->PublicBecomeGhost();
    RunFrames(2);
    // What was on the button before he fell must not stay: the ghost's hand is back at its default
    // within two frames.
    EXPECT_EQ(button->CurrentKeyType(), InputFunctionInteractKeyType::Default);
}

TEST(UIMainChatGroupTest, OnATabletItsButtonStandsBelowThePartnersHearts) {
    const OnTouchScreen tablet(2048, 1536, 264);
    tablet.window->chatFoldGroup->SetActive(true);
    tablet.window->chatBtn->gameObject()->SetActive(true);
    GameEntry::UI()->OpenWindow(UIWindowId::Battle);
    RunFrames(5);
    GameObject* hearts = As<UIBattleWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Battle))->partner;
    hearts->SetActive(true);  // nobody shows them in a game for one
    for (const Ref<Component>& part : hearts->Components()) part->EachFrame();
    const std::optional<Rect> shown = hearts->GetComponent<LayoutRect>()->ScreenArea(),
                              button = tablet.window->chatBtn->GetComponent<LayoutRect>()->ScreenArea();
    ASSERT_TRUE(shown && button);
    // The areas are compared before another frame can hide the hearts. Touching edges are allowed.
    EXPECT_LE(button->YMax(), shown->y);
}

TEST(UIMainChatGroupTest, OnATabletLongLinesPassAboveTheStick) {
    const OnTouchScreen tablet(2048, 1536, 264);
    UIMainWindow* window = tablet.window;
    window->chatFoldGroup->SetActive(true);
    window->m_ChatGroup->gameObject()->SetActive(true);
    // Pieces of 16 characters are added to the 4 here until there are at least 150: ten of them
    // make 164, enough for a line that has to wrap or scroll.
    std::string line = "Ann:";
    while (line.size() < 150) line += "shall we go on? ";
    ChatMessgeService::Instnace()->OnCommonMessageGet(line);
    RunFrames(30);

    const ScrollList* lines = window->m_ChatGroup->m_Scroller;
    // After half a second the list still stands at one end. Ten seconds later it has moved to the
    // other.
    EXPECT_EQ(lines->PositionFactor().y, 0);
    const std::optional<Rect> paper = window->m_ChatGroup->GetComponent<LayoutRect>()->ScreenArea();
    const std::vector<Rect> thumbs = ThumbRoom::Controls();
    // Without any controls the loop below would check nothing and pass.
    ASSERT_TRUE(paper && !thumbs.empty());
    for (const Rect& thumb : thumbs) EXPECT_FALSE(paper->Overlaps(thumb));
    RunFrames(600);
    EXPECT_EQ(lines->PositionFactor().y, 1);
}

TEST(UIMainChatGroupTest, WhatWasReadIsGoneInAFight) {
    const OnTouchScreen phone(1334, 750, 326);
    UIMainChatGroup* chat = phone.window->m_ChatGroup;
    phone.window->chatFoldGroup->SetActive(true);
    chat->gameObject()->SetActive(true);
    ChatMessgeService::Instnace()->OnCommonMessageGet("Ann: down we go");
    RunFrames(620);
    // Ten seconds without a new line leave the chat faint, but not gone, as long as there is no
    // fight.
    EXPECT_EQ(chat->canvasGroup->alpha, 0.2f);
    const PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), hero->specRigidbody()->UnitCenter() + Vector2(4, 0),
                   hero->CurrentRoom());
    RunFrames(2);
    ASSERT_TRUE(hero->IsInCombat());

    // Switching the object off and on must not count as a wish to read. Hide and Show further down
    // do, and bring full strength even in the fight.
    chat->gameObject()->SetActive(false);  // as for a boss's card
    chat->gameObject()->SetActive(true);
    RunFrames(1);
    EXPECT_EQ(chat->canvasGroup->alpha, 0);
    chat->Hide();
    chat->Show();  // by its button
    RunFrames(1);
    EXPECT_EQ(chat->canvasGroup->alpha, 1);
}

TEST(UIMainChatGroupTest, AThumbThatSteersInAFightWritesNoLine) {
    const OnTouchScreen phone(1334, 750, 326);
    UIMainChatGroup* chat = phone.window->m_ChatGroup;
    phone.window->chatFoldGroup->SetActive(true);
    chat->gameObject()->SetActive(true);
    ChatMessgeService::Instnace()->OnCommonMessageGet("Ann: down we go");
    RunFrames(10);
    const std::optional<Rect> paper = chat->GetComponent<LayoutRect>()->ScreenArea();
    ASSERT_TRUE(paper);
    // Touches the middle of the chat and tells whether the left stick took that finger. This is
    // read before the finger is lifted, when the stick would let go. Both calls use the same
    // point, so only the fight can change the result.
    const auto steers = [&] {
        InputFeed::TouchDown(1, paper->Center());
        RunFrames(3);
        const bool isHeld = InputManagerEx::Instance()->LeftStickControl->HasTouch();
        InputFeed::TouchUp(1);
        RunFrames(3);
        return isHeld;
    };
    EXPECT_FALSE(steers()) << "he may want to write";
    const PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), hero->specRigidbody()->UnitCenter() + Vector2(4, 0),
                   hero->CurrentRoom());
    RunFrames(2);
    ASSERT_TRUE(hero->IsInCombat());
    EXPECT_TRUE(steers());
}
