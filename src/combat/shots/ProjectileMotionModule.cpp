/*
 * Names ProjectileMotionModule and its base to the CLASS macro.
 */
#include "combat/shots/ProjectileMotionModule.h"

CLASS(ProjectileMotionModule, Object);
