#pragma once
#include "core/OrvikBehaviour.h"

// Refreshes the frame's time before anything else runs.
class EarlyUpdater : public Component {
public:
    void WhenCreated() override;
    void EachFrame() override;
};

// Goes on while the game's time is slowed or stopped.
class TimeInvariantBehaviour : public OrvikBehaviour {
public:
    virtual void InvariantUpdate(float realDeltaTime) {}
    void EachFrame() override;

protected:
    float m_deltaTime = 0;
};
