#pragma once
#include "engine/Core.h"

// Turns the players' menu actions into keys for the focused control below its object.
class CtrlwiseInputAdapter : public Component {
public:
    // Every device that is connected drives the menus.
    static inline bool CurrentlyUsingAllDevices = false;

    // For this frame and the next few.
    static bool SkipInputForRestOfFrame() { return s_framesToSkip > 0; }
    static void SetSkipInputForRestOfFrame(bool value) { s_framesToSkip = value ? std::max(s_framesToSkip, 5) : 0; }

    void EachFrame() override;
    void EachFrameLate() override { s_framesToSkip = std::max(0, s_framesToSkip - 1); }

private:
    static inline int s_framesToSkip = 0;
};
