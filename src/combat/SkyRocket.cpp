/*
 * Names SkyRocket's base and its fields for ascent, hang, descent, landing and explosion to the
 * CLASS macro.
 */
#include "combat/SkyRocket.h"

CLASS(SkyRocket, OrvikBehaviour, AscentTime, AscentCurve, HangTime, DescentTime, DescentCurve, MaxHeight, DownSprite,
      Variance, LeadPercentage, LandingTargetSprite, DoExplosion, ExplosionData, IgnoreExplosionQueues, SpawnVfx,
      SpawnObject, MaxSpriteHeight);

void SkyRocket::DieInAir() { NotBuiltYet(); }
