/*
 * Names the death controller in CLASS and ties NetFun to a network event.
 */
#include "bosses/RedudizaruzIvuDeathController.h"
#include "net/WorldEvent.h"

CLASS(RedudizaruzIvuDeathController, OrvikBehaviour);

// Being static, it is set up once for the program, not for each boss.
static const WorldEvent<> s_death("RatDieOpenDoorSync", EventPath::ToAll, &RedudizaruzIvuDeathController::NetFun);

void RedudizaruzIvuDeathController::NetFun() { NotBuiltYet(); }
void RedudizaruzIvuDeathController::WhenStarted() { NotBuiltYet(); }
