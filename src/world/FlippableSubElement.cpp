#include "world/FlippableSubElement.h"

#include "render/spkSpriteAnimator.h"
#include "world/GoopDefinition.h"

CLASS(FlippableSubElement, Object, elementStyle, isMandatory, onlyOneOfThese, spawnChance, flipDelay, requiresDirection,
      requiredDirection, targetAnimator, northAnimation, eastAnimation, southAnimation, westAnimation,
      additionalHeightModification, goopToUse, goopConeLength, goopConeArc, goopCurve, goopDuration);
