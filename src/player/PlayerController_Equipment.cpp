#include "player/PlayerController.h"

void PlayerController::SetUpRandomStartingEquipment(int seed) { NotBuiltYet(); }
void PlayerController::UpdateRandomStartingEquipmentCoop(bool shouldUseRandom) { NotBuiltYet(); }
void PlayerController::ReinitializeGuns() { NotBuiltYet(); }
void PlayerController::ResetToFactorySettings(bool includeFullHeal, bool useFinalFightGuns, bool forceAllItems) {
    NotBuiltYet();
}
