/*
 * Names to CLASS the settings for when an effect leaves its parent, stops emitting and is
 * destroyed. ForceInit and StopEmitting go to NotBuiltYet.
 */
#include "world/ParticleKiller.h"

CLASS(ParticleKiller, Component, deparent, parentPosition, parentRotation, parentScale, parentPositionYDepth,
      destroyAfterTimer, destroyTimer, disableEmitterOnParentDeath, destroyOnNoParticlesRemaining,
      destroyAfterStartLifetime, disableEmitterOnParentGrounded, overrideXRotation, xRotation, transferToSubEmitter,
      transferToSubEmitterTimer, subEmitter);

void ParticleKiller::ForceInit() { NotBuiltYet(); }
void ParticleKiller::StopEmitting() { NotBuiltYet(); }
