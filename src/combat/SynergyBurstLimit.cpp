#include "combat/SynergyBurstLimit.h"

#include "items/CustomSynergyType.h"

RECORD(SynergyBurstLimit, RequiredSynergy, limit);
