/*
 * Registers NonActor under GameActor; its overrides return nothing or do nothing.
 */
#include "actors/NonActor.h"

CLASS(NonActor, GameActor);
