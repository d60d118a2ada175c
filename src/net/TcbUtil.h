#pragma once
#include "engine/core/Routine.h"

// The game's login at its own backend.
struct TcbUtil {
    // Whether the last one succeeded.
    static inline bool Wir_GetInitData_Result = false;
    // It had no answer. Nobody waits for it: the reports are kept, and it is tried again.
    static inline bool IsOwed = false;

    static Routine Login();
};
