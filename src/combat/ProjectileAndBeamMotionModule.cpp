/*
 * Registers the motion module that OrbitProjectileMotionModule builds on, without fields of its
 * own.
 */
#include "combat/ProjectileAndBeamMotionModule.h"

CLASS(ProjectileAndBeamMotionModule, ProjectileMotionModule);
