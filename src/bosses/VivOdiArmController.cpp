/*
 * Lists the arm's shoulder, balls, hand and offsets for CLASS; clipping has separate entry points
 * for arm and hand.
 */
#include "bosses/VivOdiArmController.h"

CLASS(VivOdiArmController, OrvikBehaviour, shoulder, balls, hand, offsets);

void VivOdiArmController::SetClipArmSprites(bool clip) { NotBuiltYet(); }
void VivOdiArmController::SetClipHandSprite(bool clip) { NotBuiltYet(); }
void VivOdiArmController::WhenStarted() { NotBuiltYet(); }
