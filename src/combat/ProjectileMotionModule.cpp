/*
 * Registers the class under Object as the base of ProjectileAndBeamMotionModule, without fields.
 */
#include "combat/ProjectileMotionModule.h"

CLASS(ProjectileMotionModule, Object);
