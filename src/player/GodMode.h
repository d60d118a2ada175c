#pragma once

// What testers may switch on.
struct GodMode {
    static inline bool GOD_MODE_ON = false;      // players can't be hurt
    static inline bool GOD_MODE_AddAtk = false;  // and kill at once
};
