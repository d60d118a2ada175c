/*
 * Registers qvTouchInfo under Object without naming members of it.
 */
#include "guikit/qvTouchInfo.h"

CLASS(qvTouchInfo, Object);
