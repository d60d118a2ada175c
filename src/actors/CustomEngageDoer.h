#pragma once
#include "core/OrvikBehaviour.h"

// How a special enemy begins to fight, in place of the usual awakening. The enemy starts it, waits until it is
// finished, and lets it clean up.
class CustomEngageDoer : public OrvikBehaviour {
public:
    virtual void StartIntro() {}
    virtual bool IsFinished() const { return true; }
    virtual void OnCleanup() {}

protected:
    // In real seconds.
    static Routine TimeInvariantWait(float duration);
};
