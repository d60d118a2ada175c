#pragma once
#include "engine/core/Event.h"

class qvButton;
class qvControl;

// What somebody does with any control, by whatever means.
struct qvUse {
    static inline Event<void(qvControl* control)> OnFocusMoved;
    static inline Event<void(qvButton* button)> OnPressed;
};
