/*
 * Names RazerUvevOdaDeathController in CLASS with the match's prefab and the settings of the
 * explosions.
 */
#include "bosses/RazerUvevOdaDeathController.h"

CLASS(RazerUvevOdaDeathController, OrvikBehaviour, PunchoutMinigamePrefab, explosionVfx, explosionMidDelay,
      explosionCount);

void RazerUvevOdaDeathController::WhenStarted() { NotBuiltYet(); }
void RazerUvevOdaDeathController::WhenDestroyed() { NotBuiltYet(); }
