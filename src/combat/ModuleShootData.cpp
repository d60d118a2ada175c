/*
 * Registers this class directly under Object, with no fields in the list.
 */
#include "combat/ModuleShootData.h"

CLASS(ModuleShootData, Object);
