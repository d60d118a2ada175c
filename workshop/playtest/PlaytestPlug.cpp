#include "playtest/PlaytestPlug.h"

#include "dungeon/rooms/RoomHandler.h"
#include "guikit/qvButton.h"
#include "playtest/PlaytestClock.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PauseMenuController.h"

// In one of the first rooms or much later, on short floors and long ones: while he fights there, takes what he has won,
// or is on his way to the next room.
bool PlaytestPlug::IsPulled(const PlaytestSight& sight) {
    constexpr int kFramesPerSecond = 60, kLongestStay = 30 * kFramesPerSecond, kRooms = 8, kMostRooms = 12;
    if (!m_order.isKilled) return false;
    if (m_order.killedAfter > 0) return PlaytestClock::Now() >= m_order.killedAfter * kFramesPerSecond;
    const bool isNew = sight.room && !GameManager::Instance()->IsFoyer() && sight.room != m_room;
    if (isNew) m_room = sight.room, ++m_rooms;
    if (isNew && m_frame < 0 && (m_random.Next(0, kRooms) == 0 || m_rooms == kMostRooms))
        m_frame = PlaytestClock::Now() + m_random.Next(0, kLongestStay);
    return m_frame >= 0 && PlaytestClock::Now() >= m_frame;
}

// Where no menu opens, as in a boss's entrance, he closes the window.
bool PlaytestPlug::GoThroughMenu() {
    constexpr int kPace = 15, kPatience = 240;
    if (++m_framesInMenu > kPatience || m_hasAnswered) return true;
    if (m_framesInMenu % kPace != 0 || !GameUIRoot::HasInstance()) return false;
    GameUIRoot* hud = GameUIRoot::Instance();
    if (hud->IsAskingAreYouSure()) {
        hud->SelectAreYouSureOption(true);
        m_hasAnswered = true;
    } else if (hud->IsPausePanelOpened()) {
        MenuPages::PauseMenu()->QuitGameButton->SimulateClick();
    } else {
        GameManager::Instance()->Pause();
    }
    return false;
}
