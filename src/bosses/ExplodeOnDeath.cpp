#include "bosses/ExplodeOnDeath.h"

CLASS(ExplodeOnDeath, OnDeathBehavior, explosionData, immuneToIBombApp, LinearChainExplosion, ChainDuration,
      ChainDistance, ChainNumExplosions, ChainIsReversed, ChainTargetSprite, LinearChainExplosionData);

void ExplodeOnDeath::OnTrigger(Vector2 dirVec) { NotBuiltYet(); }
