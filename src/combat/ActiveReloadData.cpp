/*
 * Gives the RECORD macro all eight fields of ActiveReloadData, under their member names.
 */
#include "combat/ActiveReloadData.h"

RECORD(ActiveReloadData, damageMultiply, knockbackMultiply, usesOverrideAngleVariance, overrideAngleVariance,
       reloadSpeedMultiplier, ActiveReloadStacks, ActiveReloadIncrementsTier, MaxTier);
