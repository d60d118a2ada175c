/*
 * Plays through the pause and options menus of a loaded level with key presses and button clicks,
 * then checks focus, visibility, stored options and key bindings. The fixture loads the level and
 * fetches the two menus; the tests usually walk from the game into a page and assert along the
 * way. Nothing waits for a signal: a fixed number of frames runs after an input, and the checks
 * count on the menus having settled by then.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "engine/net/Network.h"
#include "guikit/qvButton.h"
#include "guikit/qvDropdown.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvListbox.h"
#include "guikit/qvPanel.h"
#include "guikit/qvProgressBar.h"
#include "guikit/qvScrollPanel.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/KeyboardBindingMenuOption.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OptionTables.h"
#include "ui/menus/OrvikOptionsMenuItem.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"
#include "ui/menus/PauseMenuController.h"
#include "ui/menus/PreOptionsMenuController.h"

using enum OrvikOptionsMenuItemOrvikOptionsOptionType;

namespace {
// Loads the level anew for each test. The three pointers are borrowed from the game, and the
// fixture deletes none of them.
class OptionsMenuTest : public testing::Test {
protected:
    OptionsMenuTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(8);
        menu = MenuPages::OptionsMenu();
        pause = MenuPages::PauseMenu();
        options = GameManager::Options();
    }

    // The key is down for one default run of frames and up for `frames` more, so the menus see
    // both the press and the release. The frames afterwards give them time to open or close; the
    // book gets 400.
    static void Press(KeyCode key, int frames = 20) {
        InputFeed::Key(key, true);
        RunFrames();
        InputFeed::Key(key, false);
        RunFrames(frames);
    }
    // As the player does: from the game.
    void Open(qvScrollPanel* tab) {
        // The way in goes through the pause menu, which therefore lies beneath the page: an Escape
        // that leaves the page lands there and not in the game.
        Press(KeyCode::Escape);
        pause->OptionsButton->DoClick();
        RunFrames(20);
        menu->PreOptionsMenu->ToggleToPanel(tab);
        RunFrames(20);
    }
    OrvikOptionsMenuItem* Row(OptionTables::OptionType option) const {
        // Passing true asks for inactive children too, as in Unity, so hidden rows are found. An
        // option without a row gives null, which the tests don't check for.
        for (auto* row : menu->gameObject()->GetComponentsInChildren<OrvikOptionsMenuItem>(true))
            if (row->optionType == option) return row;
        return nullptr;
    }

    FullOptionsMenuController* menu;
    PauseMenuController* pause;
    GameOptions* options;
};
}  // namespace

TEST_F(OptionsMenuTest, PausesOnResumeThoughTheHeroIsWalking) {
    // S is held from before the pause until well into it. A held key must not move the focus, so
    // the first control keeps it for 60 frames; S counts only once it is released and pressed
    // anew.
    InputFeed::Key(KeyCode::S, true);
    RunFrames(60);
    Press(KeyCode::Escape);
    const qvControl* first = qvGUIManager::ActiveControl();
    ASSERT_TRUE(first);
    RunFrames(60);
    EXPECT_EQ(qvGUIManager::ActiveControl(), first);
    InputFeed::Key(KeyCode::S, false);
    RunFrames();
    Press(KeyCode::S);
    EXPECT_NE(qvGUIManager::ActiveControl(), first);
}

TEST_F(OptionsMenuTest, RowsShowAndStoreValues) {
    // Each entry holds the share of the bar at the start, the share written, the field behind it
    // and the value expected there. The scales differ: a quarter of the bar is a volume of 25, the
    // whole bar a gamma of 1.5, half of it a shake multiplier of 1.
    struct {
        OptionTables::OptionType option;
        float first, moved;
        float GameOptions::* field;
        float stored;
    } const bars[] = {{MUSIC_VOLUME, 0.8f, 0.25f, &GameOptions::m_musicVolume, 25},
                      {GAMMA, 0.5f, 1, &GameOptions::m_gamma, 1.5f},
                      {SCREEN_SHAKE_AMOUNT, 0.2f, 0.5f, &GameOptions::m_screenShakeMultiplier, 1},
                      {CONTROLLER_AIM_ASSIST_AMOUNT, 0.8f, 1, &GameOptions::controllerAimAssistMultiplier, 1.25f},
                      {CONTROLLER_AIM_LOOK, 0.8f, 0.4f, &GameOptions::controllerAimLookMultiplier, 0.5f},
                      {DISPLAY_SAFE_AREA, 1, 0.6f, &GameOptions::DisplaySafeArea, 0.96f}};
    for (const auto& bar : bars) {
        EXPECT_NEAR(*OptionTables::ReadBar(bar.option, *options), bar.first, 0.001f) << ToText(bar.option);
        OptionTables::WriteBar(bar.option, *options, bar.moved);
        EXPECT_NEAR(options->*bar.field, bar.stored, 0.001f) << ToText(bar.option);
    }

    OptionTables::WriteChoice(SHADER_QUALITY, *options, 1);
    EXPECT_EQ(options->m_shaderQuality, GameOptions::GenericHighMedLowOption::VERY_LOW);
    // 45 is none of the rates the row steps through, which are 30, 60 and 90, yet it must read as
    // a choice, here number 1.
    options->gameFps = 45;
    EXPECT_EQ(OptionTables::ReadChoice(GAME_FPS, *options), 1);
    OptionTables::WriteChoice(CAMERA_SCALE, *options, 3);
    EXPECT_EQ(options->cameraScale, 3);
    // Every row shows what it has stored.
    for (int value : EnumNamesOf<OptionTables::OptionType>().Values()) {
        const auto type = static_cast<OptionTables::OptionType>(value);
        // Walking the enum's values covers a newly added option as well. Those for which
        // ReadChoice tests false are passed over, like the three named here.
        if (!OptionTables::ReadChoice(type, *options) || type == MONITOR_SELECT || type == LANGUAGE ||
            type == SAVE_SLOT)
            continue;
        OptionTables::WriteChoice(type, *options, 1);
        EXPECT_EQ(OptionTables::ReadChoice(type, *options), 1) << ToText(type);
    }
}

TEST_F(OptionsMenuTest, EachButtonLeadsToThePageOfItsName) {
    for (qvButton* button : menu->PreOptionsMenu->allBtn) {
        if (button == menu->PreOptionsMenu->returnBtn) continue;
        Press(KeyCode::Escape);
        pause->OptionsButton->DoClick();
        RunFrames(20);
        button->DoClick();
        RunFrames(20);
        // The controls button doesn't follow the naming: it opens the key bindings, so that page
        // is fetched directly.
        const bool changesKeys = button == menu->PreOptionsMenu->TabControlsSelector;
        EXPECT_TRUE((changesKeys ? menu->TabKeyboardBindings.Get() : menu->PageNamed(button->Name()))->IsVisible());
        EXPECT_EQ(menu->title->Text(), button->Text());
        Press(KeyCode::Escape);  // to the pause menu
        Press(KeyCode::Escape);  // to the game
    }
}

TEST_F(OptionsMenuTest, AsksBeforeItForgetsChanges) {
    Open(menu->TabVideo);
    ASSERT_TRUE(menu->IsVisible());
    Press(KeyCode::Escape);  // nothing has changed
    EXPECT_FALSE(menu->IsVisible());
    EXPECT_TRUE(GameUIRoot::Instance()->PauseMenuPanel->IsVisible());
    EXPECT_TRUE(GameManager::Instance()->IsPaused());

    pause->OptionsButton->DoClick();
    RunFrames(20);
    menu->PreOptionsMenu->ToggleToPanel(menu->TabAudio);
    RunFrames(20);
    EXPECT_TRUE(Row(MUSIC_VOLUME)->IsFouce);
    // One press takes the volume from 80 to 75. The bar leaves a hundredth free at either end, so
    // three quarters show as 0.01 + 0.98 * 0.75 = 0.745.
    Press(KeyCode::LeftArrow);
    EXPECT_NEAR(options->m_musicVolume, 75, 0.01f);
    EXPECT_NEAR(Row(MUSIC_VOLUME)->fillbarControl->Value(), 0.01f + 0.98f * 0.75f, 0.001f);

    // The first round drops the change, and the volume is 80 again. The page is then reopened and
    // the same press makes it 75, which the second round keeps before it leaves the loop.
    for (bool keeps : {false, true}) {
        Press(KeyCode::Escape);
        ASSERT_TRUE(GameUIRoot::Instance()->AreYouSurePanel->IsVisible());
        GameUIRoot::Instance()->SelectAreYouSureOption(keeps);
        RunFrames(20);
        EXPECT_NEAR(options->m_musicVolume, keeps ? 75 : 80, 0.01f);
        EXPECT_FALSE(menu->IsVisible());
        if (keeps) break;
        pause->AudioButton->DoClick();
        RunFrames(20);
        Press(KeyCode::LeftArrow);
    }
    Press(KeyCode::Escape);
    EXPECT_FALSE(GameManager::Instance()->IsPaused());
    EXPECT_FALSE(qvGUIManager::GetModalControl());
}

// The guest parts ways with the host, who plays on; the host may end the run. Each opening chooses anew.
TEST_F(OptionsMenuTest, ThePauseMenuLeadsBothOutOfTheRun) {
    auto* portal = GameObject::Create("Portal")->AddComponent<GameNetPortal>();
    portal->NetProcessMgr = New<NetProcessMgr>();
    Press(KeyCode::Escape);
    const std::string hostsExit = pause->ExitToMainMenuButton->Text();
    // The order has a guest opening twice in a row and changes of role both ways, so a text or
    // place left over from the opening before would show.
    for (const bool isGuest : {true, true, false, true, false}) {
        portal->NetProcessMgr->IsMultiPlayerMode = isGuest;
        // The role holds only while ShowOpen runs and is put back before the next frame, so the
        // menu has to settle on its exit text within that call.
        Network::SetRole(false, isGuest);
        pause->ShowOpen();
        Network::SetRole(false, false);
        portal->NetProcessMgr->IsMultiPlayerMode = false;
        pause->SetDefaultFocus();
        RunFrames(20);

        EXPECT_EQ(pause->ExitToMainMenuButton->Text() != hostsExit, isGuest) << pause->ExitToMainMenuButton->Text();
        const std::vector<qvButton*> column = {pause->ReturnToGameButton, pause->BestiaryButton, pause->OptionsButton,
                                               pause->ExitToMainMenuButton, pause->QuitGameButton};
        // The gap between the first two buttons is the measure for the others, so the column may
        // have neither a hole nor an overlap, whichever exit it shows. The focus must start at the
        // top and move one button per press.
        const float step = column[1]->RelativePosition().y - column[0]->RelativePosition().y;
        for (size_t i = 0; i < column.size(); ++i) {
            EXPECT_TRUE(column[i]->HasFocus()) << column[i]->Name();
            if (i > 0) EXPECT_NEAR(column[i]->RelativePosition().y - column[i - 1]->RelativePosition().y, step, 0.1f);
            Press(KeyCode::DownArrow);
        }
    }
}

TEST_F(OptionsMenuTest, EscapeGoesOneLevelBack) {
    GameManager* game = GameManager::Instance();
    const auto isBookOpen = [] {
        return DezavazovivController::HasInstance() && DezavazovivController::Instance()->IsOpen();
    };
    const auto isMenuOpen = [] { return GameUIRoot::Instance()->PauseMenuPanel->IsVisible(); };
    constexpr int kBookTime = 400;

    Press(KeyCode::I, kBookTime);  // from the game into the book
    ASSERT_TRUE(isBookOpen());
    Press(KeyCode::Escape, kBookTime);
    EXPECT_FALSE(isBookOpen() || isMenuOpen() || game->IsPaused());

    Press(KeyCode::Escape);
    // Opened from the pause menu, the book lies above it, so one Escape leads back there with the
    // game still paused. Opened from the game, it led straight back to the game.
    pause->BestiaryButton->DoClick();
    RunFrames(kBookTime);
    ASSERT_TRUE(isBookOpen());
    Press(KeyCode::Escape, kBookTime);
    EXPECT_TRUE(!isBookOpen() && isMenuOpen() && game->IsPaused());
    Press(KeyCode::Escape);
    EXPECT_FALSE(isMenuOpen() || game->IsPaused());

    Open(menu->TabVideo);
    qvDropdown* list = Row(RESOLUTION)->list;
    list->Focus();
    list->OpenPopup();
    RunFrames(3);
    const int before = list->SelectedIndex();
    // The press has to change the selection, so it goes up unless the first entry is selected. A
    // list of one entry would fail the ASSERT below.
    Press(before > 0 ? KeyCode::UpArrow : KeyCode::DownArrow);
    ASSERT_NE(list->SelectedIndex(), before);
    Press(KeyCode::Escape);  // the list as it was, but not its page
    EXPECT_FALSE(list->Popup());
    EXPECT_EQ(list->SelectedIndex(), before);
    EXPECT_TRUE(menu->IsVisible());
}

TEST_F(OptionsMenuTest, RowsAreLedThroughByKeys) {
    Open(menu->TabVideo);
    OrvikOptionsMenuItem* rate = Row(GAME_FPS);
    Press(KeyCode::DownArrow);
    ASSERT_TRUE(rate->IsFouce);
    // The rates form a ring of 30, 60 and 90. Three presses go once around it, so the step from 90
    // back to 30 is tested too.
    const int rates[] = {90, 30, 60};  // round and round
    for (int expected : rates) {
        Press(KeyCode::RightArrow);
        EXPECT_EQ(options->gameFps, expected);
    }
    Row(SMALL_UI)->Self()->Focus();
    Press(KeyCode::Return);
    EXPECT_TRUE(options->SmallUIEnabled);
    // Past the last row to the buttons, and back.
    Press(KeyCode::DownArrow);
    Press(KeyCode::DownArrow);
    EXPECT_TRUE(menu->PrimaryConfirmButton->HasFocus());
    Press(KeyCode::UpArrow);
    EXPECT_TRUE(Row(COOP_SCREEN_SHAKE_AMOUNT)->IsFouce);
}

TEST_F(OptionsMenuTest, KeysLeadFromWhatIsReadToTheButtonsAndBack) {
    Open(menu->TabGameplay);
    for (void (FullOptionsMenuController::*show)() :
         {&FullOptionsMenuController::ToggleToHowToPlay, &FullOptionsMenuController::ToggleToCredits}) {
        (menu->*show)();
        RunFrames(5);
        const Ref<qvControl> text = qvGUIManager::ActiveControl();
        // The number of presses depends on how far the text can scroll. The limit of 100 makes the
        // test fail instead of hanging if the focus never leaves the text.
        for (int i = 0; i < 100 && text->HasFocus(); ++i) Press(KeyCode::DownArrow, 2);  // it scrolls first
        EXPECT_TRUE(menu->PrimaryConfirmButton->HasFocus());
        Press(KeyCode::UpArrow);
        EXPECT_TRUE(text->HasFocus());
    }
}

TEST_F(OptionsMenuTest, SaveSlotsAreOfTheHub) {
    Open(menu->TabGameplay);
    const OrvikOptionsMenuItem* before = Row(LOOT_PROFILE);
    // The disabled row stays on the page, so its neighbours must be linked past it. Up and down
    // are separate fields, hence a check for each direction.
    EXPECT_FALSE(Row(SAVE_SLOT)->Self()->IsEnabled());
    EXPECT_EQ(before->down, Row(HOW_TO_PLAY)->Self());
    EXPECT_EQ(Row(HOW_TO_PLAY)->up, before->Self());
}

TEST_F(OptionsMenuTest, AnotherKeyTakesTheAction) {
    using enum TombrelActionsTombrelActionType;
    Open(menu->TabGameplay);
    Row(EDIT_KEYBOARD_BINDINGS)->DoSelectedAction();
    RunFrames(20);
    TombrelActions* actions = OrvikInput::PrimaryPlayerInstance()->ActiveActions();
    auto lineOf = [this](TombrelActionsTombrelActionType action) -> KeyboardBindingMenuOption* {
        for (auto* line : menu->TabKeyboardBindings->gameObject()->GetComponentsInChildren<KeyboardBindingMenuOption>())
            if (line->ActionType == action) return line;
        return nullptr;
    };
    EXPECT_EQ(lineOf(Reload)->KeyButton->Text(), "R");
    auto click = [](qvButton* button) {
        button->Focus();
        button->DoClick();
        RunFrames(3);
    };

    click(lineOf(Reload)->KeyButton);
    EXPECT_TRUE(menu->ModalKeyBindingDialog->IsVisible());
    Press(KeyCode::Escape);  // cancels, and does nothing else
    EXPECT_FALSE(menu->ModalKeyBindingDialog->IsVisible());
    EXPECT_TRUE(menu->IsVisible());
    EXPECT_EQ(lineOf(Reload)->KeyButton->Text(), "R");

    click(lineOf(Reload)->KeyButton);
    InputFeed::Key(KeyCode::LeftAlt, true);
    Press(KeyCode::Return);  // with Alt it is for the window
    InputFeed::Key(KeyCode::LeftAlt, false);
    RunFrames(2);
    EXPECT_TRUE(menu->ModalKeyBindingDialog->IsVisible()) << "it waits on";
    // E belongs to Interact and R to Reload. Giving E to Reload hands R to Interact, so the two
    // trade keys and neither goes without. The Escape that dismisses the message must not close
    // the page as well.
    Press(KeyCode::E, 30);  // interacts until now
    EXPECT_TRUE(menu->ModalKeyBindingDialog->IsVisible()) << "it says what becomes of that";
    Press(KeyCode::Escape);  // whoever has read it
    EXPECT_FALSE(menu->ModalKeyBindingDialog->IsVisible());
    EXPECT_TRUE(menu->IsVisible());
    EXPECT_EQ(lineOf(Reload)->KeyButton->Text(), "E");
    EXPECT_EQ(lineOf(Interact)->KeyButton->Text(), "R");
    EXPECT_FALSE(actions->InteractAction.HasBinding(KeyCode::E));
    EXPECT_EQ(options->m_currentControlPreset, GameOptions::ControlPreset::CUSTOM);
    EXPECT_TRUE(lineOf(Reload)->KeyButton->HasFocus());

    click(lineOf(Reload)->AltKeyButton);
    Press(KeyCode::T, 30);
    EXPECT_EQ(lineOf(Reload)->AltKeyButton->Text(), "T");
    // The focus is on the alternate button after the binding, so Delete clears that key alone and
    // E stays.
    Press(KeyCode::Delete);
    EXPECT_EQ(lineOf(Reload)->AltKeyButton->Text(), "-");
    EXPECT_EQ(lineOf(Reload)->KeyButton->Text(), "E");

    // Nobody is left without a key for using things.
    lineOf(Interact)->KeyButton->Focus();
    Press(KeyCode::Delete);
    EXPECT_EQ(lineOf(Interact)->KeyButton->Text(), "R");
    click(lineOf(Reload)->AltKeyButton);
    // Reload's alternate slot is empty and has nothing to trade for R, so taking R would leave
    // Interact bare. The dialog refuses and waits. F may be taken, although DropGun loses it.
    Press(KeyCode::R, 30);
    EXPECT_TRUE(menu->ModalKeyBindingDialog->IsVisible()) << "it waits for another one";
    Press(KeyCode::F, 240);  // a key has one job, also that of dropping guns
    EXPECT_FALSE(actions->DropGunAction.HasBinding(KeyCode::F));
}

// The keys go on from the row, not from the list.
TEST_F(OptionsMenuTest, TwoPlayersHaveTheSameKeysAndMouse) {
    using enum TombrelActionsTombrelActionType;
    Open(menu->TabKeyboardBindings);
    GameManager::Instance()->SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    OrvikInput::GetInstanceForPlayer(1);
    RunFrames(2);
    for (auto* line : menu->TabKeyboardBindings->gameObject()->GetComponentsInChildren<KeyboardBindingMenuOption>())
        if (line->ActionType == Brindlecrest) line->KeyButton->DoClick();
    RunFrames(3);
    // R and the right mouse button change places: the action of the clicked line gets R, and
    // Reload gets the button. Both halves are checked for both players, since the change is made
    // only once, in one menu.
    Press(KeyCode::R, 240);  // which reloads until now
    for (const int player : {0, 1}) {
        const TombrelActions& actions = *OrvikInput::GetInstanceForPlayer(player)->ActiveActions();
        EXPECT_TRUE(actions.BrindlecrestAction.HasBinding(KeyCode::R));
        EXPECT_TRUE(actions.ReloadAction.HasBinding(MouseControl::RightButton));
        EXPECT_FALSE(actions.BrindlecrestAction.HasBinding(MouseControl::RightButton));
    }
}

TEST_F(OptionsMenuTest, TakesAChoiceFromAListThatOpens) {
    options->m_preferredFullscreenMode = GameOptions::PreferredFullscreenMode::WINDOWED;
    Open(menu->TabVideo);
    OrvikOptionsMenuItem* row = Row(RESOLUTION);
    row->InitializeFromOptions();
    // The test needs an entry that isn't selected yet: the second if the first is selected,
    // otherwise the first. That takes at least two.
    ASSERT_GT(row->labelOptions.size(), 1u);
    const int chosen = row->SelectedIndex() == 0 ? 1 : 0;
    const std::string size = row->labelOptions[chosen];
    row->list->Focus();
    row->list->OpenPopup();
    RunFrames(2);
    Press(KeyCode::Escape);
    EXPECT_FALSE(row->list->Popup());
    EXPECT_TRUE(menu->IsVisible()) << "only the list closes";
    row->list->OpenPopup();
    row->list->Popup()->SetSelectedIndex(chosen);
    RunFrames(2);
    Press(KeyCode::Return);
    EXPECT_FALSE(row->list->Popup());
    EXPECT_EQ(Format("{0} x {1}", options->preferredResolutionX, options->preferredResolutionY), size);
    EXPECT_TRUE(row->IsFouce);
}
