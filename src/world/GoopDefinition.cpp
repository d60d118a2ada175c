/*
 * Names GoopDefinition in a CLASS list with Asset as base.
 */
#include "world/GoopDefinition.h"

CLASS(GoopDefinition, Asset);
