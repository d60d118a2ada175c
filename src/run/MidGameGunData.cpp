#include "run/MidGamePlayerData.h"

#include "combat/Gun.h"
#include "run/MidGameItemState.h"

RECORD(MidGameGunData, PickupID, CurrentAmmo, SerializedData, DuctTapedGunIDs);

MidGameGunData::MidGameGunData(Gun* gun)
    : PickupID(gun->PickupObjectId),
      CurrentAmmo(gun->CurrentAmmo()),
      SerializedData(MidGameItemState::Take(gun)),
      DuctTapedGunIDs(gun->DuctTapeMergedGunIDs) {}
