#include "core/WeightedGameObjectCollection.h"

RECORD(WeightedGameObjectCollection);
