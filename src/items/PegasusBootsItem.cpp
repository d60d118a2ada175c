/*
 * Declares PegasusBootsItem with RollChangingItem as its base; the FlagItem layer between them is
 * not named.
 */
#include "items/PegasusBootsItem.h"

CLASS(PegasusBootsItem, RollChangingItem);
