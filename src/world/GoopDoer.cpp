/*
 * Names the settings of GoopDoer in a CLASS list, spelled as in its header, while GoopItUp passes
 * straight on to NotBuiltYet().
 */
#include "world/GoopDoer.h"

CLASS(GoopDoer, OrvikBehaviour, goopDefinition, positionSource, goopCenter, updateTiming, updateFrequency, isTimed,
      goopTime, updateOnPreDeath, updateOnDeath, updateOnAnimFrames, updateOnCollision, updateOnGrounded,
      updateOnDestroy, defaultGoopRadius, suppressSplashes, goopSizeVaries, varyCycleTime, radiusMin, radiusMax,
      goopSizeRandom, UsesDispersalParticles, DispersalDensity, DispersalMinCoherency, DispersalMaxCoherency,
      DispersalParticleSystemPrefab);

void GoopDoer::GoopItUp() { NotBuiltYet(); }
