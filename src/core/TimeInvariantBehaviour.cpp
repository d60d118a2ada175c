/*
 * Runs two components at set places in the frame: one caches its time, the other passes a time of
 * its own to InvariantUpdate().
 */
#include "core/TimeInvariantBehaviour.h"

#include "core/OrvikTime.h"

CLASS(EarlyUpdater, Component);
FRAME_ORDER(EarlyUpdater, FrameOrder::Clock);
CLASS(TimeInvariantBehaviour, OrvikBehaviour);
FRAME_ORDER(TimeInvariantBehaviour, FrameOrder::TimeInvariant);

// Caches at creation too, so that a time is there before the first EachFrame().
void EarlyUpdater::WhenCreated() { OrvikTime::CacheDeltaTimeForFrame(); }
void EarlyUpdater::EachFrame() { OrvikTime::CacheDeltaTimeForFrame(); }

// A subclass that overrides this must call it, or InvariantUpdate() no longer runs and m_deltaTime
// stays as it was.
void TimeInvariantBehaviour::EachFrame() {
    m_deltaTime = OrvikTime::INVARIANT_DELTA_TIME;
    InvariantUpdate(m_deltaTime);
}
