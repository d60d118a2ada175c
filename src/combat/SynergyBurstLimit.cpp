/*
 * Names SynergyBurstLimit's two fields, RequiredSynergy and limit, to the RECORD macro.
 */
#include "combat/SynergyBurstLimit.h"

#include "items/synergies/CustomSynergyType.h"

RECORD(SynergyBurstLimit, RequiredSynergy, limit);
