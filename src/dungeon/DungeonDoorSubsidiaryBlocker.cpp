/*
 * Lists the blocker's fields for the class macro. Its three methods only call NotBuiltYet, so none
 * of them changes isSealed or a renderer in its own body.
 */
#include "dungeon/DungeonDoorSubsidiaryBlocker.h"

CLASS(DungeonDoorSubsidiaryBlocker, OrvikBehaviour, hideSealAnimators, sealAnimator, chainAnimator, sealVFX,
      unsealDistanceMaximum, unsealedVFXOverride, sealAnimationName, sealChainAnimationName, unsealAnimationName,
      unsealChainAnimationName, playerNearSealedAnimationName, playerNearChainAnimationName, isSealed, northSouth,
      usesUnsealScreenShake, unsealScreenShake);

void DungeonDoorSubsidiaryBlocker::Seal() { NotBuiltYet(); }
void DungeonDoorSubsidiaryBlocker::Unseal() { NotBuiltYet(); }
void DungeonDoorSubsidiaryBlocker::ToggleRenderers(bool visible) { NotBuiltYet(); }
