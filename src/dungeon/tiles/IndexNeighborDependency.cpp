/*
 * Names two fields of the class and its base, Object.
 */
#include "dungeon/tiles/IndexNeighborDependency.h"

CLASS(IndexNeighborDependency, Object, neighborDirection, neighborIndex);
