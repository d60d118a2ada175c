/*
 * Spaces explosions out in time: exploders line up in a queue, ask whether they are ready, and
 * leave through Dequeue, which starts the delay for the next one.
 */
#include "world/explosions/ExplosionManager.h"

#include "core/OrvikTime.h"
#include "world/explosions/Exploder.h"

CLASS(ExplosionManager, OrvikBehaviour);

ExplosionManager* ExplosionManager::Instance() {
    if (!m_instance) m_instance = GameObject::Create("_ExplosionManager")->AddComponent<ExplosionManager>();
    return m_instance;
}

void ExplosionManager::Queue(Exploder* exploder) { m_queue.emplace_back(exploder); }

bool ExplosionManager::IsExploderReady(const Exploder* exploder) {
    // Some may have ended with their object.
    while (!m_queue.empty() && !m_queue.front()) m_queue.pop_front();
    // An empty queue answers yes even while the timer runs; otherwise only the front exploder may
    // go.
    return m_queue.empty() || (m_queue.front() == exploder && m_timer <= 0);
}

void ExplosionManager::Dequeue() {
    if (!m_queue.empty()) m_queue.pop_front();
    m_timer = c_explosionStaggerDelay;
}

void ExplosionManager::EachFrame() {
    if (m_timer > 0) m_timer -= OrvikTime::DeltaTime();
}
