#pragma once
#include "engine/Core.h"

class OrvikBehaviour;
class PlayerController;

// How the run is won after the last boss: it goes out in a flash, the credits roll, and the past is as it should be.
namespace PastEnding {
// The camera stays where it is, without the map.
void LeaveKillCam();
void Blast(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place);
// Completes its death.
void RemoveBoss(const OrvikBehaviour& boss);
void Flash();

// From where the boss was, to the picture of the past.
Routine RollCredits(Vector2 bossCenter);
Routine DelayBeforeNight();
// His shape, turning as it falls. Null when there is none.
GameObject* MakeFallingPlayer(PlayerController& player);
// The shot arrives there, and the player after it.
Routine ShowShot();
// The sun sets on the island.
Routine SinkIsland();
void OpenVictoryPage();
}  // namespace PastEnding
