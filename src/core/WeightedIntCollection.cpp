#include "core/WeightedIntCollection.h"

RECORD(WeightedIntCollection);
