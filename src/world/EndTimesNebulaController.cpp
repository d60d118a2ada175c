/*
 * Registers the nebula's camera, clouds, parallax and background. NebulaRegisteredVisuals is not
 * in the list.
 */
#include "world/EndTimesNebulaController.h"

CLASS(EndTimesNebulaController, Component, NebulaCamera, NebulaClouds, CloudParallaxFactor, BGQuad);

void EndTimesNebulaController::BecomeActive() { NotBuiltYet(); }
void EndTimesNebulaController::BecomePartiallyActive() { NotBuiltYet(); }
void EndTimesNebulaController::BecomeInactive(bool destroy) { NotBuiltYet(); }
