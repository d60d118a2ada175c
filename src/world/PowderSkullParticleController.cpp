/*
 * Lists the animator, the turning child and the velocity share for the class.
 */
#include "world/PowderSkullParticleController.h"

CLASS(PowderSkullParticleController, OrvikBehaviour, ParentAnimator, RotationChild, VelocityFraction);
