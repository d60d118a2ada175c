#include "actors/StatModifier.h"

CLASS(StatModifier, Object, statToBoost, modifyType, amount, hasBeenOwnerlessProcessed, ignoredForSaveData,
      isMeatBunBuff);
