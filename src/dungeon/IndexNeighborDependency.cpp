/*
 * Registers a plain object with two fields, a neighbour's direction and index.
 */
#include "dungeon/IndexNeighborDependency.h"

CLASS(IndexNeighborDependency, Object, neighborDirection, neighborIndex);
