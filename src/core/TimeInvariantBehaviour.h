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

// The same for numerous objects: the game manager updates them all in one walk.
class ClusteredTimeInvariantBehaviour : public OrvikBehaviour {
public:
    void DoUpdate(float realDeltaTime);
    virtual void InvariantUpdate(float realDeltaTime) {}

    // Overriding methods call these.
    void WhenCreated() override;
    void WhenDestroyed() override;

protected:
    float m_deltaTime = 0;
};
