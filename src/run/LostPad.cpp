/*
 * Pauses the game when a hero has lost his pad and tells the players so. In an online session time
 * isn't stopped and only the notice appears. While pausing is prevented, a routine waits and then
 * calls PauseFor again.
 */
#include "run/LostPad.h"

#include "core/shown/HeroNotice.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/KeysLesson.h"

void LostPad::Say(const std::string& text) {
    if (Hud* hud = Hud::Instance()) hud->ShowNoticeInMenu(text);
}

static FreeRoutine PauseAfterScene(Ref<const PlayerController> player) {
    while (player && GameManager::Instance()->PreventPausing()) co_await NextFrame();
    // The pad may be back by now, and then there is nothing to pause for.
    if (player && !KeysLesson::HasPad(*player)) LostPad::PauseFor(*player);
}

void LostPad::PauseFor(const PlayerController& player) {
    GameManager& game = *GameManager::Instance();
    const bool stopsTime = !GameNetPortal::IsMultiplayerMode();
    if (stopsTime && game.PreventPausing()) {
        game.StartRoutine(PauseAfterScene(&player));
        return;
    }
    if (stopsTime && !game.IsPaused() && GamePause::MayBegin()) {
        game.LastPausingPlayerID = player.PlayerIDX;
        game.Pause();
    }
    Hud* hud = Hud::Instance();
    // Asked only after Pause, which may have opened the panel.
    const bool isInMenu = hud && hud->IsPausePanelOpened();
    if (isInMenu) Say(HeroNotice::Text("#T_PAD_GONE", player));
    // The options lie above the menu's own line.
    if (!isInMenu || hud->HasOpenPauseSubmenu()) HeroNotice::Show("#T_PAD_GONE", player, 8);
}

FreeRoutine LostPad::PauseOnArrival(Ref<PlayerController> player) {
    // There may be no level yet, so a missing game counts as still on the way.
    const auto isOnTheWay = [] {
        const GameManager* game = GameManager::InLevel();
        return !game || game->PreventPausing() || Dungeon::IsGenerating;
    };
    while (player && isOnTheWay()) co_await NextFrame();
    co_await Seconds(1);
    // Checked after the wait, since the hero, the mode or the pad may have changed meanwhile.
    if (player && GameManager::IsLocalCoop() && !KeysLesson::HasPad(*player)) PauseFor(*player);
}
