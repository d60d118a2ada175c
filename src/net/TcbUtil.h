#pragma once
#include "engine/core/Routine.h"

// The game's login at its own backend.
struct TcbUtil {
    // Whether the last one succeeded.
    static inline bool Wir_GetInitData_Result = false;

    static Routine Login();
};
