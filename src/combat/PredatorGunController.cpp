/*
 * Registers the controller with its homing radius, its turning speed and its lock-on effect.
 */
#include "combat/PredatorGunController.h"

CLASS(PredatorGunController, Component, HomingRadius, HomingAngularVelocity, LockOnVFX);
