#pragma once
#include "items/RollChangingItem.h"

// Lets its holder roll twice.
class PegasusBootsItem : public FlagItem<PegasusBootsItem, RollChangingItem> {};
