#include "player/PlayerController.h"

void PlayerController::TriggerDarkSoulsReset(bool dropItems, int cursedHealthMaximum) { NotBuiltYet(); }
void PlayerController::ContinueDarkSoulResetCoop() { NotBuiltYet(); }
void PlayerController::HandleDarkSoulsHollowTransition(bool isHollow) { NotBuiltYet(); }
void PlayerController::DropPileOfSouls() { NotBuiltYet(); }
void PlayerController::HandleCloneItem(ExtraLifeItem* source) { NotBuiltYet(); }
void PlayerController::DoCloneEffect() { NotBuiltYet(); }
Routine PlayerController::HandleCloneEffect() { return NotBuiltYet(); }
