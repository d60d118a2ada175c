/*
 * Lists center and extents, not corners, as the record's fields.
 */
#include "engine/math/Bounds.h"

#include "engine/core/Class.h"

RECORD(Bounds, center, extents);
