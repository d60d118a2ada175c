#pragma once
#include "core/UIWindowId.h"
#include "engine/Core.h"

struct UICommonConfirmData;

// The questions of the confirm windows, in each one after the other. What the player has asked for himself comes at
// once, or after the one that is open; news from others also waits for the end of a fight.
class Questions {
public:
    static void Ask(const Ref<UICommonConfirmData>& question);
    // One that had to make way comes again before all others.
    static void PutOff(const Ref<UICommonConfirmData>& question);
    // Those that have not been shown yet.
    static void Forget(UIWindowId window);
    // Once a frame: the next one, as soon as it may come.
    static void GoOn();
};
