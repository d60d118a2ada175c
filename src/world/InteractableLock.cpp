#include "world/InteractableLock.h"

#include "input/InputFunctionInteractKeyType.h"

CLASS(InteractableLock, OrvikBehaviour, Suppress, lockMode, JailCellKeyId, IdleAnimName, UnlockAnimName, NoKeyAnimName,
      SpitAnimName, BustedAnimName, IsLocked);

void InteractableLock::ForceUnlock() { NotBuiltYet(); }
void InteractableLock::ForceUnlockForNet() { NotBuiltYet(); }
void InteractableLock::BreakLock() { NotBuiltYet(); }
float InteractableLock::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void InteractableLock::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void InteractableLock::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void InteractableLock::Interact(PlayerController* player) { NotBuiltYet(); }
InputFunctionInteractKeyType InteractableLock::GetInteractKeyType() { return InputFunctionInteractKeyType::OpenLock; }
