/*
 * Lists the fields of a part in RECORD and then those of the controller in CLASS, whose Tailgun
 * and Radome are such parts.
 */
#include "bosses/RazerUvevOdaController.h"

#include "actors/AIAnimator.h"
#include "input/AutoAimTarget.h"

RECORD(RazerUvevOdaControllerRedorEduzPart, AIAnimator, HealthPercentage, PixelCollider, DeathPixelCollider, AttackName,
       AutoAimer, BodyDamageOnDeath);
CLASS(RazerUvevOdaController, OrvikBehaviour, Tailgun, Radome, MinBodyDamageHealth, IconAttackName,
      IconAttackProbability);
