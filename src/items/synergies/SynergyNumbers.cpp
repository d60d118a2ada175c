/*
 * Lists the fields of the two records that hold a synergy's numbers.
 */
#include "items/synergies/SynergyNumbers.h"

#include "items/synergies/CustomSynergyType.h"

RECORD(NumericSynergyMultiplier, RequiredSynergy, SynergyMultiplier);
RECORD(TimedSynergyStatBuff, RequiredSynergy, statToBoost, modifyType, amount, duration);
