/*
 * Makes the passive item known through CLASS, with no fields of its own.
 */
#include "items/AmazingChestAheadItem.h"

CLASS(AmazingChestAheadItem, PassiveItem);
