/*
 * Registers the effect state class; its methods are in the header.
 */
#include "actors/RuntimeGameActorEffectData.h"

CLASS(RuntimeGameActorEffectData, Object);
