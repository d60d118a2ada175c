/*
 * Registers a component without listed fields; OnBossKilled takes the boss's transform.
 */
#include "world/RobotPastController.h"

CLASS(RobotPastController, Component);

void RobotPastController::OnBossKilled(Transform* bossTransform) { NotBuiltYet(); }
