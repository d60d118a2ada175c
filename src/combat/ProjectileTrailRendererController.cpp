/*
 * Registers the controller with its two trail renderers and the desired length.
 */
#include "combat/ProjectileTrailRendererController.h"

CLASS(ProjectileTrailRendererController, OrvikBehaviour, trailRenderer, customTrailRenderer, desiredLength);

void ProjectileTrailRendererController::Stop() { NotBuiltYet(); }
