#include "run/MidGameGunData.h"

RECORD(MidGameGunData, PickupID, CurrentAmmo, SerializedData, DuctTapedGunIDs);

MidGameGunData::MidGameGunData(Gun* gun) { NotBuiltYet(); }
