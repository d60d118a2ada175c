#include "actors/DustUpVFX.h"

RECORD(DustUpVFX, runDustup, waterDustup, additionalWaterDustup, rollNorthDustup, rollNorthEastDustup, rollEastDustup,
       rollSouthEastDustup, rollSouthDustup, rollSouthWestDustup, rollWestDustup, rollNorthWestDustup, rollLandDustup);

void DustUpVFX::InstantiateDodgeDustup(Vector2 velocity, Vector3 worldPosition) const { NotBuiltYet(); }
void DustUpVFX::InstantiateLandDustup(Vector3 worldPosition) const { NotBuiltYet(); }
