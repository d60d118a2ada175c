/*
 * Names the two fields of IndexNeighborDependency to the CLASS macro; the index is -1 until it is
 * set.
 */
#include "render/IndexNeighborDependency.h"

CLASS(IndexNeighborDependency, Object, neighborDirection, neighborIndex);
