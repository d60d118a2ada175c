/*
 * Names GuidePastController in a CLASS list without fields of its own.
 */
#include "world/GuidePastController.h"

CLASS(GuidePastController, Component);

void GuidePastController::OnBossKilled() { NotBuiltYet(); }
