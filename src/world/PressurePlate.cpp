/*
 * Lists the trigger switches and both animation names; ignoreViceClient stays off the list.
 */
#include "world/PressurePlate.h"

CLASS(PressurePlate, OrvikBehaviour, PlayersCanTrigger, EnemiesCanTrigger, ArbitraryObjectsCanTrigger, CanUnpress,
      depressAnimationName, unpressAnimationName);
