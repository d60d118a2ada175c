/*
 * Keeps a shared list of these objects from creation to destruction, and passes the real frame
 * time on to InvariantUpdate.
 */
#include "run/ClusteredTimeInvariantBehaviour.h"

#include "run/StaticReferenceManager.h"

CLASS(ClusteredTimeInvariantBehaviour, OrvikBehaviour);

void ClusteredTimeInvariantBehaviour::DoUpdate(float realDeltaTime) {
    m_deltaTime = realDeltaTime;
    InvariantUpdate(realDeltaTime);
}

void ClusteredTimeInvariantBehaviour::WhenCreated() {
    StaticReferenceManager::AllClusteredTimeInvariantBehaviours.push_back(this);
}

void ClusteredTimeInvariantBehaviour::WhenDestroyed() {
    // The list holds plain pointers, so one left behind would dangle.
    std::erase(StaticReferenceManager::AllClusteredTimeInvariantBehaviours, this);
    OrvikBehaviour::WhenDestroyed();
}
