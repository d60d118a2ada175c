/*
 * Names the rectangle's four fields to RECORD, corner before size.
 */
#include "engine/math/Rect.h"

#include "engine/core/Class.h"

RECORD(Rect, x, y, width, height);
