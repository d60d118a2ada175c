/*
 * Names the fields of both records; SelectByWeight() hands over to NotBuiltYet() without using its
 * generator.
 */
#include "core/WeightedIntCollection.h"

RECORD(WeightedInt, annotation, value, weight, additionalPrerequisites);
RECORD(WeightedIntCollection, elements);

int WeightedIntCollection::SelectByWeight(RandomGenerator* generatorRandom) const { return NotBuiltYet(); }
