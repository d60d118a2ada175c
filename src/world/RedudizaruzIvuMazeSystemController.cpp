#include "world/RedudizaruzIvuMazeSystemController.h"

CLASS(RedudizaruzIvuMazeSystemController, DungeonPlaceableBehaviour);

void RedudizaruzIvuMazeSystemController::HandleContinuance(PlayerController* cp, int newLivingRoomIndex) {
    NotBuiltYet();
}
void RedudizaruzIvuMazeSystemController::HandleFailure(PlayerController* cp) { NotBuiltYet(); }
void RedudizaruzIvuMazeSystemController::HandleVictory(PlayerController* cp) { NotBuiltYet(); }
