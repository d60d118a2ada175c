#pragma once
#include "combat/ProceduralDataPoint.h"
#include "engine/core/Asset.h"

// What differs from one copy of a gun to the next.
class ProceduralGunData : public Asset {
public:
    ProceduralDataPoint ammoData;
    ProceduralDataPoint damageData;
    ProceduralDataPoint cooldownData;
};
