#pragma once
#include <deque>

#include "core/OrvikBehaviour.h"

class Exploder;

// The floor's explosions, which wait for each other.
class ExplosionManager : public OrvikBehaviour {
public:
    // Made at the first use.
    static ExplosionManager* Instance();
    static void ClearPerLevelData() { m_instance = nullptr; }

    int QueueCount() const { return static_cast<int>(m_queue.size()); }
    void Queue(Exploder* exploder);
    // Its turn has come.
    bool IsExploderReady(const Exploder* exploder);
    void Dequeue();

    void EachFrame() override;

private:
    static constexpr float c_explosionStaggerDelay = 0.125f;

    static inline Ref<ExplosionManager> m_instance;

    std::deque<Ref<Exploder>> m_queue;
    float m_timer = 0;  // until the next one
};
