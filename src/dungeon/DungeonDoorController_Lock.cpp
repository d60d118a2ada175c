/*
 * Door methods for locks and interaction, each made up of one call to NotBuiltYet. Those with a
 * result pass on what the call gives, and the reference shouldBeFlipped is not written in the
 * body, so no caller should read a decision from it.
 */
#include "dungeon/DungeonDoorController.h"

void DungeonDoorController::BecomeLockedDoor() { NotBuiltYet(); }

void DungeonDoorController::ForceBecomeLockedDoor() { NotBuiltYet(); }

void DungeonDoorController::FlipLockToOtherSide() { NotBuiltYet(); }

void DungeonDoorController::Unlock() { NotBuiltYet(); }

void DungeonDoorController::BreakLock() { NotBuiltYet(); }

float DungeonDoorController::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }

void DungeonDoorController::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }

void DungeonDoorController::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }

void DungeonDoorController::Interact(PlayerController* interactor) { NotBuiltYet(); }

std::string DungeonDoorController::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    return NotBuiltYet();
}

float DungeonDoorController::GetOverrideMaxDistance() { return NotBuiltYet(); }

InputFunctionInteractKeyType DungeonDoorController::GetInteractKeyType() { return NotBuiltYet(); }
