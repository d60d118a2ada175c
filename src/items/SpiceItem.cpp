/*
 * Registers the spice item and looks up the weight for a number of spices.
 */
#include "items/SpiceItem.h"

CLASS(SpiceItem, PlayerItem, FirstTimeStatModifiers, SecondTimeStatModifiers, ThirdTimeStatModifiers,
      FourthAndBeyondStatModifiers);

float SpiceItem::GetSpiceWeight(int spiceCount) {
    const float weights[] = {0, ONE_SPICE_WEIGHT, TWO_SPICE_WEIGHT, THREE_SPICE_WEIGHT, FOUR_PLUS_SPICE_WEIGHT};
    // The count is the index: -1 gives the weight of 0, and 7 that of 4.
    return weights[std::clamp(spiceCount, 0, 4)];
}
