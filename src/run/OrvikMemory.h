#pragma once

// The moments at which the game may pause to clean up. There is nothing to collect here, but boss intros skip a frame
// by the time since the last one.
namespace OrvikMemory {
// Real time of the last clean-up, in seconds.
extern float LastGcTime;

void DoCollect();
void MaybeDoCollect();
// Whether the last one is longer ago than this.
bool CheckTime(float threshold);
void HandleBossCardSkip();
void HandleBossCardFlashAnticipation();
void HandleRoomEntered(int numOfEnemies);
void HandleGamePaused();
void HandleTeleportation();
}  // namespace OrvikMemory
