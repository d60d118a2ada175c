#include "bosses/RedudizaruzIvuDeathController.h"

CLASS(RedudizaruzIvuDeathController, OrvikBehaviour);

void RedudizaruzIvuDeathController::NetFun() { NotBuiltYet(); }
void RedudizaruzIvuDeathController::WhenStarted() { NotBuiltYet(); }
