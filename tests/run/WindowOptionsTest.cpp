/*
 * Opens a window through SDL's offscreen driver and checks its size and place after changes by
 * hand, through the menu, through WindowOptions and by a shrinking screen. After a change the
 * tests run rounds of events and frames before they read the result. WindowPlace carries the
 * remembered size from one Start to the next. The last test needs no window, as it asks
 * WindowPlace::Fit alone.
 */
#include "run/WindowOptions.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "engine/platform/Screen.h"
#include "engine/platform/SystemEvents.h"
#include "engine/platform/WindowPlace.h"
#include "guikit/qvButton.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"
#include "ui/menus/PreOptionsMenuController.h"

namespace {
// A window as players have it, on a screen of 1024 x 768 that nobody sees.
class WindowOptionsTest : public testing::Test {
protected:
    WindowOptionsTest() {
        // Both settings must stand before SDL starts its video part, which chooses the driver
        // then; the static below does so once for all tests.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
        // The driver loses memory of its own when it is unloaded, so it stays.
        static const bool hasDriver = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
        EXPECT_TRUE(hasDriver) << SDL_GetError();
        Start();
    }
    ~WindowOptionsTest() override {
        Display::Close();
        unsetenv("SDL_VIDEODRIVER");
    }

    static void Start() {
        DisplayOptions options;
        WindowPlace::Recall(options);
        ASSERT_TRUE(Display::Open(options));
        Display::SetDrawing(false);
    }
    // Events go first in each round, so that the frames after them see what SDL reported.
    static void RunFramesWithEvents(int count = 30) {
        for (int i = 0; i < count; ++i) {
            SystemEvents::Handle(false);
            RunFrames();
        }
    }
    static void Press(KeyCode key) {
        InputFeed::Key(key, true);
        RunFramesWithEvents(2);
        InputFeed::Key(key, false);
        RunFramesWithEvents(8);
    }
    static void ResizeByHand(int width, int height) {
        SDL_SetWindowSize(Display::Window(), width, height);
        RunFramesWithEvents();
    }
    static std::string Size() { return Format("{0} x {1}", Display::Width(), Display::Height()); }
};
}  // namespace

// In the midst of a frame, as every button of the GUI.
TEST_F(WindowOptionsTest, TheGunStaysAtTheEdgeWhateverIsChosenInAPause) {
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFramesWithEvents();
    // A share of the width, so that windows of different sizes compare: a right edge at 912 of 960
    // gives 0.05.
    auto distance = [] {
        auto* gun = GameUIRoot::Instance()->ammoControllers[0]->GetComponent<qvPanel>();
        return 1 - gun->GetScreenRect().XMax() / static_cast<float>(Display::Width());
    };
    const float before = distance();
    Press(KeyCode::Escape);
    MenuPages::PauseMenu()->OptionsButton->DoClick();
    RunFramesWithEvents();
    FullOptionsMenuController* menu = MenuPages::OptionsMenu();
    menu->PreOptionsMenu->ToggleToPanel(menu->TabVideo);
    RunFramesWithEvents();
    for (int i = 0; i < 3; ++i) Press(KeyCode::DownArrow);
    Display::SetDrawing(true);
    // The first press makes it fullscreen and the second brings the window back, so the distance
    // is measured in the same mode as before.
    for (const bool isFullscreen : {true, false}) {
        Press(KeyCode::RightArrow);
        ASSERT_EQ(Screen::IsFullscreen(), isFullscreen);
    }
    Display::SetDrawing(false);
    GameManager::Instance()->Unpause();
    RunFramesWithEvents();
    EXPECT_NEAR(distance(), before, 0.02f);
}

// The size to return to is the one just before the first choice: neither what stood when Remember
// was called nor the chosen 640 x 360.
TEST_F(WindowOptionsTest, WhoeverCancelsGetsTheWindowThatHeHadBeforeHisChoice) {
    WindowOptions::Remember();
    ResizeByHand(900, 600);
    WindowOptions::GoBack();
    RunFramesWithEvents();
    EXPECT_EQ(Size(), "900 x 600") << "nothing was chosen";
    WindowOptions::SetSize(640, 360);
    RunFramesWithEvents();
    WindowOptions::SetFullscreen(true);
    RunFramesWithEvents();
    EXPECT_EQ(Size(), "1024 x 768");
    WindowOptions::GoBack();
    RunFramesWithEvents();
    EXPECT_EQ(Size(), "900 x 600");
}

TEST_F(WindowOptionsTest, TheNextStartFindsTheWindowAsItWasLeft) {
    EXPECT_EQ(Size(), "960 x 540") << "the first one suits the screen";
    ResizeByHand(900, 600);
    Start();
    EXPECT_EQ(Size(), "900 x 600");
    Screen::SetFullscreen(true);
    RunFramesWithEvents();
    Start();
    EXPECT_TRUE(Screen::IsFullscreen());
    DisplayOptions remembered;
    // In fullscreen the remembered width stays that of the window, not the 1024 of the screen.
    WindowPlace::Recall(remembered);
    EXPECT_EQ(remembered.width, 900) << "to which it comes back";
}

// A window that no longer fits at its place is centred: (700 - 640) / 2 = 30 and (400 - 360) / 2 =
// 20. If it is too large for the room it shrinks as well, from 900 x 600 to 480 x 270. One that
// still fits stays, and so does one that already reached over the edge.
TEST_F(WindowOptionsTest, WhereAScreenBecomesSmallerTheWindowMovesIntoWhatIsLeft) {
    constexpr int kSecond = 70;
    const struct {
        SDL_Rect before;
        const char* room;
        SDL_Rect after;
    } cases[] = {{{300, 300, 640, 360}, "0,0,700,400", {30, 20, 640, 360}},
                 {{100, 100, 900, 600}, "0,0,800,600", {160, 165, 480, 270}},
                 {{100, 100, 640, 360}, "0,0,800,600", {100, 100, 640, 360}},
                 {{-300, 100, 900, 600}, "0,0,800,768", {-300, 100, 900, 600}}};  // as the player has put it
    for (const auto& [before, room, after] : cases) {
        SDL_SetWindowPosition(Display::Window(), before.x, before.y);
        SDL_SetWindowSize(Display::Window(), before.w, before.h);
        RunFramesWithEvents(kSecond);
        SDL_SetHint(SDL_HINT_DISPLAY_USABLE_BOUNDS, room);
        RunFramesWithEvents(kSecond);
        SDL_Rect place;
        SDL_GetWindowPosition(Display::Window(), &place.x, &place.y);
        SDL_GetWindowSize(Display::Window(), &place.w, &place.h);
        EXPECT_TRUE(SDL_RectEquals(&place, &after))
            << room << ": " << Format("{0},{1} {2} x {3}", place.x, place.y, place.w, place.h);
        DisplayOptions remembered;
        WindowPlace::Recall(remembered);
        EXPECT_EQ(remembered.width, before.w) << "for a screen with room for it";
        // Gives the next case the whole screen back before its window is placed.
        SDL_SetHint(SDL_HINT_DISPLAY_USABLE_BOUNDS, nullptr);
    }
}

// Without a wish the result is the largest multiple of 480 x 270 that is smaller than the room:
// 1920 x 1080 gives 3 times, as 4 times would fill it. The single size is the least, even in 400 x
// 300. A wish that has room is kept, else it is replaced in the same way.
TEST(WindowPlaceTest, AWindowHasRoomOnItsScreen) {
    const struct {
        Resolution wanted, room, given;
    } cases[] = {{{}, {1920, 1080}, {1440, 810}},        {{}, {3840, 2160}, {3360, 1890}},
                 {{}, {1024, 768}, {960, 540}},          {{}, {1366, 728}, {960, 540}},
                 {{}, {400, 300}, {480, 270}},           {{1600, 900}, {1920, 1040}, {1600, 900}},
                 {{1600, 900}, {1280, 1024}, {960, 540}}};
    for (const auto& [wanted, room, given] : cases)
        EXPECT_EQ(WindowPlace::Fit(wanted, room), given) << room.width << " x " << room.height;
}
