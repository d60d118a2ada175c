/*
 * Lists the fields of Margins for RECORD, in their declared order.
 */
#include "engine/widgets/Alignment.h"

#include "engine/core/Class.h"

RECORD(Margins, left, top, right, bottom);
