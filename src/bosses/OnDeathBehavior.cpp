/*
 * Names OnDeathBehavior in CLASS with the three fields that its subclasses inherit.
 */
#include "bosses/OnDeathBehavior.h"

CLASS(OnDeathBehavior, OrvikBehaviour, deathType, preDeathDelay, triggerName);

void OnDeathBehavior::WhenStarted() { NotBuiltYet(); }
void OnDeathBehavior::WhenDestroyed() { NotBuiltYet(); }
