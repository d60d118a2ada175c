/*
 * Declares the synergy and its factor as a RECORD, which names no base.
 */
#include "items/NumericSynergyMultiplier.h"

#include "items/CustomSynergyType.h"
RECORD(NumericSynergyMultiplier, RequiredSynergy, SynergyMultiplier);
