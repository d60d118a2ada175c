/*
 * Declares AIActorDebuffEffect to the class system as a plain child of AIActorBuffEffect.
 */
#include "actors/AIActorDebuffEffect.h"

CLASS(AIActorDebuffEffect, AIActorBuffEffect);
