#pragma once
#include "engine/Core.h"

// What testers may switch on.
class GodModeManager : public Component {
public:
    static inline bool GOD_MODE_ON = false;      // players can't be hurt
    static inline bool GOD_MODE_AddAtk = false;  // and kill at once
};
