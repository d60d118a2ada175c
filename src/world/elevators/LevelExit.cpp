/*
 * Gathers independent steps for leaving a floor: darkening the picture, holding the players, and
 * saving before the return to the character selection. Nothing is kept between the calls.
 */
#include "world/elevators/LevelExit.h"

#include "core/shown/Hud.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"

void LevelExit::FadeOut(float duration) {
    if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(duration);
    Hud::Hide();
}

void LevelExit::StopPlayers(const std::vector<Ref<PlayerController>>& players) {
    for (PlayerController* player : players)
        if (player) HoldUntilNextFloor(*player);
}

void LevelExit::SaveAndLeave(GlobalDungeonDataValidTilesets nextFloor, float delay) {
    // The save comes first, while the run is still loaded.
    GameManager::DoMidgameSave(nextFloor);
    GameManager::Instance()->DelayedLoadCharacterSelect(delay, true);
}
