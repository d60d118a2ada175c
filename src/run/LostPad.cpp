#include "run/LostPad.h"

#include "dungeon/Dungeon.h"
#include "guikit/qvScrollPanel.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "ui/GameUIRoot.h"
#include "ui/HeroNotice.h"
#include "ui/KeysLesson.h"
#include "ui/menus/PauseMenuController.h"

void LostPad::Say(const std::string& text) {
    const GameUIRoot* hud = GameUIRoot::Instance();
    if (hud && hud->PauseMenuPanel) hud->PauseMenuPanel->GetComponent<PauseMenuController>()->ShowNotice(text);
}

void LostPad::PauseFor(const PlayerController& player) {
    GameManager& game = *GameManager::Instance();
    const bool stopsTime = !GameNetPortal::IsMultiplayerMode();
    if (stopsTime && !game.IsPaused() && GamePause::MayBegin()) {
        game.LastPausingPlayerID = player.PlayerIDX;
        game.Pause();
    }
    GameUIRoot* hud = GameUIRoot::HasInstance() ? GameUIRoot::Instance() : nullptr;
    const bool isInMenu = hud && hud->IsPausePanelOpened();
    if (isInMenu) Say(HeroNotice::Text("#T_PAD_GONE", player));
    // The options lie above the menu's own line.
    if (!isInMenu || hud->HasOpenPauseSubmenu()) HeroNotice::Show("#T_PAD_GONE", player, 8);
}

FreeRoutine LostPad::PauseOnArrival(Ref<PlayerController> player) {
    const auto isOnTheWay = [] {
        const GameManager* game = GameManager::InLevel();
        return !game || game->PreventPausing() || Dungeon::IsGenerating;
    };
    while (player && isOnTheWay()) co_await NextFrame();
    co_await Seconds(1);
    if (player && GameManager::IsLocalCoop() && !KeysLesson::HasPad(*player)) PauseFor(*player);
}
