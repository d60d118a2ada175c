#include "combat/HomingModifier.h"

CLASS(HomingModifier, OrvikBehaviour, HomingRadius, AngularVelocity);
