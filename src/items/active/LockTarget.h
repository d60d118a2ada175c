#pragma once

class DungeonDoorController;
class InteractableLock;
class PlayerController;
struct IPlayerInteractable;

// The lock, the locked door or the locked chest beside a player, as far as it can be opened without a key; else null.
IPlayerInteractable* FindLockTarget(PlayerController* user);
// Also where the partner plays.
void UnlockForBoth(DungeonDoorController& door);
void BreakLockForBoth(DungeonDoorController& door);
void BreakLockForBoth(InteractableLock& lock);
