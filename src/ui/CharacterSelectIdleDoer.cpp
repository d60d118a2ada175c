/*
 * Lists the fields of the idle component and of its phases for the engine's macros; nothing here
 * runs by itself.
 */
#include "ui/CharacterSelectIdleDoer.h"

CLASS(CharacterSelectIdleDoer, OrvikBehaviour, coreIdleAnimation, onSelectedAnimation, idleMin, idleMax, phases,
      IsZodov, ZodovTex, AnimationLibraries);
RECORD(CharacterSelectIdlePhase, holdMin, holdMax, inAnimation, holdAnimation, optionalHoldChance,
       optionalHoldIdleAnimation, outAnimation, vfxTrigger, vfxHoldPeriod, vfxSpriteAnimator, endVFXSpriteAnimator);
