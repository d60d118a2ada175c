#pragma once
#include "engine/core/Enum.h"

ENUM(TextAlignment, Left = 0, Center = 1, Right = 2);
ENUM(qvVerticalAlignment, Top = 0, Middle = 1, Bottom = 2);
// What texts grow with; in the hand, as far as eyes need it.
ENUM(qvTextScaleMode, None = 0, ControlSize = 1, ScreenResolution = 2, InHand = 3);
