/*
 * Lists the fields of the door and of its door modules for the class macros, and decides whether a
 * door counts as open when visibility is tested.
 */
#include "dungeon/DungeonDoorController.h"

#include "input/InputFunctionInteractKeyType.h"

RECORD(DungeonDoorControllerDoorModule, animator, openDepth, closedDepth, openPerpendicular, horizontalFlips,
       openAnimationName, closeAnimationName, AOAnimatorsToDisable);
CLASS(DungeonDoorController, PersistentVFXManagerBehaviour, doorMode, doorClosesAfterEveryOpen, hasEverBeenOpen,
      doorModules, hideSealAnimators, sealAnimators, sealChainAnimators, sealVFX, unsealDistanceMaximum,
      unsealedVFXOverride, sealAnimationName, unsealAnimationName, playerNearSealedAnimationName,
      SupportsSubsidiaryDoors, northSouth, isLocked, lockIsBusted, usesUnsealScreenShake, unsealScreenShake);

bool DungeonDoorController::IsOpenForVisibilityTest() const {
    // Asked before the seal, so a door of this kind passes even while sealed.
    if (OnlyUnseals()) return true;
    // A seal overrules the rest. A door that closes after every opening keeps counting as open
    // once it has been opened, even while shut.
    return !isSealed && (m_open || (hasEverBeenOpen && doorClosesAfterEveryOpen));
}

void DungeonDoorController::WhenStarted() { NotBuiltYet(); }
void DungeonDoorController::EachFrame() { NotBuiltYet(); }
void DungeonDoorController::WhenDestroyed() { NotBuiltYet(); }
