#pragma once
#include "engine/Core.h"

// Tells all characters when the player chooses another mode.
struct TalkDoerLiteManager {
    static void Init();
    static void Clear();
};
