/*
 * Turns an item's quality into its base shop price with a plain switch that keeps no state, so a
 * price is changed at its constant and not here.
 */
#include "dungeon/cells/GlobalDungeonData.h"

#include "items/PickupObject.h"

int GlobalDungeonData::GetBasePrice(PickupObjectItemQuality quality) {
    using enum PickupObjectItemQuality;
    switch (quality) {
        case COMMON: return COMMON_BASE_PRICE;
        case D: return D_BASE_PRICE;
        case C: return C_BASE_PRICE;
        case B: return B_BASE_PRICE;
        case A: return A_BASE_PRICE;
        case S: return S_BASE_PRICE;
        default: Log::Error("Invalid quality : {0} in GetBasePrice", ToText(quality)); return S_BASE_PRICE;
    }
}
