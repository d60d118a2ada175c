/*
 * Names OrvikBehaviour as the base, and the trail's fields, for the CLASS macro.
 */
#include "combat/AfterImageTrailController.h"

CLASS(AfterImageTrailController, OrvikBehaviour, spawnShadows, shadowTimeDelay, shadowLifetime, minTranslation,
      maxEmission, minEmission, targetHeight, dashColor, OptionalImageShader, UseTargetLayer, TargetLayer);
