/*
 * Declares AIActorDummy to the class system, with the two fields it adds.
 */
#include "actors/AIActorDummy.h"

CLASS(AIActorDummy, AIActor, isInBossTab, realPrefab);
