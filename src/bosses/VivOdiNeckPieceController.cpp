/*
 * Lists for CLASS the three sprites, the flip threshold, the two curves and the idle timing of a
 * neck piece.
 */
#include "bosses/VivOdiNeckPieceController.h"

CLASS(VivOdiNeckPieceController, OrvikBehaviour, leftSprite, forwardSprite, rightSprite, flipThreshold, xCurve, yCurve,
      idleTime, idleOffset);

void VivOdiNeckPieceController::UpdateHeadDelta(Vector2 headDelta) { NotBuiltYet(); }
void VivOdiNeckPieceController::EachFrame() { NotBuiltYet(); }
