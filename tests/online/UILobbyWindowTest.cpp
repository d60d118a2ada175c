/*
 * Opens the lobby window over a test level and checks how it yields to the game around it: it
 * hides under a menu overlay, closes when the next level loads, and keeps its buttons below the
 * top of the picture on several screen shapes. The constructor does the loading and opening, so
 * each test starts with a visible window.
 */
#include "online/UILobbyWindow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/IntVector2.h"
#include "core/OrvikCameraUtility.h"
#include "core/Overlays.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Display.h"
#include "engine/math/Rect.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/LayoutRect.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/UILobbyRightTopGroup.h"
#include "run/OrvikResources.h"

namespace {
class UILobbyWindowTest : public testing::Test {
protected:
    UILobbyWindowTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        RunFrames(5);
        GameEntry::UI()->OpenWindow(UIWindowId::Lobby);
        RunFrames(2);
        window = As<UILobbyWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Lobby));
    }
    UILobbyWindow* window;
};
}  // namespace

TEST_F(UILobbyWindowTest, HidesWithTheControlsAndGoesWithTheLevel) {
    EXPECT_EQ(window->thisGroup->alpha, 1);
    Overlay overlay;
    overlay.Open(window, OverlayPlace::Menu);
    RunFrames(2);
    EXPECT_EQ(window->thisGroup->alpha, 0);
    // Being invisible isn't enough: a group with zero alpha could still take clicks meant for the
    // menu above it.
    EXPECT_FALSE(window->thisGroup->interactable);
    overlay.Close();
    // No frame runs before the next check, so the window has to close while the event is being
    // fired.
    GameEntry::Event()->FireNow(nullptr, New<LoadNextLevelEvent>().Get());
    EXPECT_FALSE(GameEntry::UI()->IsUIWindowOpened(UIWindowId::Lobby));
}

// Which stands in the upper tenth of the game's picture, also where that doesn't fill the screen.
TEST_F(UILobbyWindowTest, ItsButtonsLeaveThePurseFree) {
    const auto* first = window->m_RightTopGroup->m_BtnFriend->GetComponent<LayoutRect>();
    for (const IntVector2 size :
         {IntVector2(1024, 768), IntVector2(1280, 800), IntVector2(2560, 1080), IntVector2(1280, 720)}) {
        Display::Resize(size.x, size.y);
        RunFrames(3);
        // The picture's rectangle is in fractions of the screen, so the button's upper edge, in
        // pixels, is divided by the height. Where the picture fills a screen 720 high, the limit
        // is 0.9, or pixel 648.
        const Rect picture = OrvikCameraUtility::GetRect();
        const float top = first->ScreenArea()->YMax() / static_cast<float>(size.y);
        EXPECT_LT(top, picture.YMax() - picture.height / 10) << size.x << " by " << size.y;
    }
}
