#include "core/TimeInvariantBehaviour.h"

#include "core/OrvikTime.h"
#include "core/StaticReferenceManager.h"
#include "run/GameManager.h"

CLASS(EarlyUpdater, Component);
FRAME_ORDER(EarlyUpdater, FrameOrder::Clock);
CLASS(TimeInvariantBehaviour, OrvikBehaviour);
FRAME_ORDER(TimeInvariantBehaviour, FrameOrder::TimeInvariant);
CLASS(ClusteredTimeInvariantBehaviour, OrvikBehaviour);

void EarlyUpdater::WhenCreated() { OrvikTime::CacheDeltaTimeForFrame(); }
void EarlyUpdater::EachFrame() { OrvikTime::CacheDeltaTimeForFrame(); }

void TimeInvariantBehaviour::EachFrame() {
    m_deltaTime = GameManager::INVARIANT_DELTA_TIME;
    InvariantUpdate(m_deltaTime);
}

void ClusteredTimeInvariantBehaviour::DoUpdate(float realDeltaTime) {
    m_deltaTime = realDeltaTime;
    InvariantUpdate(realDeltaTime);
}

void ClusteredTimeInvariantBehaviour::WhenCreated() {
    StaticReferenceManager::AllClusteredTimeInvariantBehaviours.push_back(this);
}

void ClusteredTimeInvariantBehaviour::WhenDestroyed() {
    std::erase(StaticReferenceManager::AllClusteredTimeInvariantBehaviours, this);
    OrvikBehaviour::WhenDestroyed();
}
