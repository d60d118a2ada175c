/*
 * Registers the fog with all its public fields, so radius and targetRadius are listed beside the
 * fixed speeds and rates.
 */
#include "bosses/DimensionFogController.h"

CLASS(DimensionFogController, OrvikBehaviour, radius, minRadius, growSpeed, contractSpeed, targetRadius, particleSystem,
      emissionRatePerArea, speedPerRadius, bitsParticleSystem, bitsEmissionRatePerRadius);

void DimensionFogController::EachFrame() { NotBuiltYet(); }
