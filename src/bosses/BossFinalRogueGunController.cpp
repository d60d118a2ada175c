/*
 * Registers the gun controller with its ship, its fire type and its two delays.
 */
#include "bosses/BossFinalRogueGunController.h"

CLASS(BossFinalRogueGunController, OrvikBehaviour, ship, fireType, initialDelay, delay);

void BossFinalRogueGunController::WhenStarted() { NotBuiltYet(); }
void BossFinalRogueGunController::EachFrame() { NotBuiltYet(); }
