/*
 * Names the fields of a synergy's stat buff to the RECORD macro.
 */
#include "items/TimedSynergyStatBuff.h"

#include "items/CustomSynergyType.h"

RECORD(TimedSynergyStatBuff, RequiredSynergy, statToBoost, modifyType, amount, duration);
