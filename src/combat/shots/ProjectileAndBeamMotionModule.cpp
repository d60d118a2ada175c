/*
 * Registers the motion module under its base type; subclasses supply the bone offsets.
 */
#include "combat/shots/ProjectileAndBeamMotionModule.h"

CLASS(ProjectileAndBeamMotionModule, ProjectileMotionModule);
