#pragma once
#include "core/IntVector2.h"

// Cells of a pit that hold whoever walks there, as long as something covers them.
void HoldFloor(IntVector2 corner, IntVector2 size, bool holds);
