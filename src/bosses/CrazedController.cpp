/*
 * Registers the controller with its tell, its charge and run settings, and the behaviour it names.
 */
#include "bosses/CrazedController.h"

CLASS(CrazedController, OrvikBehaviour, TellAnimation, SpecifyTellDuration, TellDuration, DoCharge, CrazedAnimaton,
      CrazedRunSpeed, EnableBehavior, BehaviorName, TriggerWhenLastEnemy, DisableHitAnims);

void CrazedController::GoCrazed() { NotBuiltYet(); }
void CrazedController::EachFrame() { NotBuiltYet(); }
