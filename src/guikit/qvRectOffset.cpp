/*
 * Lists the four sides of qvRectOffset for the RECORD macro.
 */
#include "guikit/qvRectOffset.h"

RECORD(qvRectOffset, left, right, top, bottom);
