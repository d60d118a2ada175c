#pragma once
#include "engine/Core.h"

class PlayerController;
enum class GlobalDungeonDataValidTilesets : int;

// What all ways off a floor do.
namespace LevelExit {

// The picture goes, and the HUD with it.
void FadeOut(float duration);
void StopPlayers(const std::vector<Ref<PlayerController>>& players);
// Saves the run as it goes on at that floor, and returns to the choice of the character.
void SaveAndLeave(GlobalDungeonDataValidTilesets nextFloor, float delay);

}  // namespace LevelExit
