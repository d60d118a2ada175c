#include "world/TelevisionQuestController.h"

void TelevisionQuestController::RemoveMaintenanceRoomBackpack() { NotBuiltYet(); }
void TelevisionQuestController::HandlePuzzleSetup() { NotBuiltYet(); }
