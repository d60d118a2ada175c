/*
 * Registers the settings of one part of a flippable cover: its chance, delay, direction,
 * animations and goop.
 */
#include "world/FlippableSubElement.h"

CLASS(FlippableSubElement, Object, elementStyle, isMandatory, onlyOneOfThese, spawnChance, flipDelay, requiresDirection,
      requiredDirection, targetAnimator, northAnimation, eastAnimation, southAnimation, westAnimation,
      additionalHeightModification, goopToUse, goopConeLength, goopConeArc, goopCurve, goopDuration);
