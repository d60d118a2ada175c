#include "modes/PunchoutPlayerController.h"

#include "modes/PunchoutPlayerControllerDeathState.h"

CLASS(PunchoutPlayerController, PunchoutGameActor, PlayerUiSprite, waitPlayerFaceBase);

bool PunchoutPlayerController::IsDead() const {
    return dynamic_cast<PunchoutPlayerControllerDeathState*>(State()) != nullptr;
}
void PunchoutPlayerController::ManualUpdate() { NotBuiltYet(); }
void PunchoutPlayerController::Hit(bool isLeft, float damage, int starsUsed, bool skipProcessing) { NotBuiltYet(); }
void PunchoutPlayerController::Win() { NotBuiltYet(); }
void PunchoutPlayerController::SetVfxIsAboveCharacter(bool value) { NotBuiltYet(); }
void PunchoutPlayerController::UpdateHPBar() { NotBuiltYet(); }
void PunchoutPlayerController::DelayRecoverHP() { NotBuiltYet(); }
