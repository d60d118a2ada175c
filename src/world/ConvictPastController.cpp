/*
 * Lists ConvictPastController under Component, with no fields to name.
 */
#include "world/ConvictPastController.h"

CLASS(ConvictPastController, Component);

void ConvictPastController::OnBossKilled(Transform* bossTransform) { NotBuiltYet(); }
