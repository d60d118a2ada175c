/*
 * Registers the shortcut record and the elevator component that holds a list of such records. The
 * header only declares TombrelFlags ahead, so its definition is included here. CurrentIndex is
 * static, one value for all elevators, and isn't among the registered fields.
 */
#include "world/ShortcutElevatorController.h"

#include "run/TombrelFlags.h"

RECORD(ShortcutDefinition, targetLevelName, requiredFlag, sherpaTextKey, elevatorFloorSpriteName, IsBossRush,
       IsSuperBossRush);
CLASS(ShortcutElevatorController, OrvikBehaviour, definedShortcuts, elevatorFloorSprite, RotateLeftPlate,
      RotateRightPlate, PlayerBlocker, BossRushTriggerZone, RotatorBase, RotatorShells, Elevator, ElevatorFloor);

void ShortcutElevatorController::SetBossRushPaymentValid() { NotBuiltYet(); }
void ShortcutElevatorController::NetworkSyncIndex(int index) { NotBuiltYet(); }
void ShortcutElevatorController::NetworkRotate(const std::string& rotateAnim, const std::string& rotateAnimShells,
                                               int change, int specificAvailableToUse) {
    NotBuiltYet();
}
void ShortcutElevatorController::NetworkTriggerShortcut() { NotBuiltYet(); }
