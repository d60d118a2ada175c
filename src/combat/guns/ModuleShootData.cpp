/*
 * Registers the class by name and base, listing none of its fields.
 */
#include "combat/guns/ModuleShootData.h"

CLASS(ModuleShootData, Object);
