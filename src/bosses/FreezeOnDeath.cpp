/*
 * Registers the freezing with its three animations and shatter effect; IsDeathFrozen is state and
 * not listed.
 */
#include "bosses/FreezeOnDeath.h"

CLASS(FreezeOnDeath, OrvikBehaviour, deathFreezeAnim, deathShatterAnim, deathInstantShatterAnim, shatterVfx);

void FreezeOnDeath::HandleDisintegration() { NotBuiltYet(); }
void FreezeOnDeath::WhenStarted() { NotBuiltYet(); }
void FreezeOnDeath::WhenDestroyed() { NotBuiltYet(); }
