#pragma once
#include "world/debris/DebrisObject.h"

// Debris that sways to the ground like a leaf: paper, confetti. The ranges are (least, most).
class WaftingDebrisObject : public DebrisObject {
public:
    std::string waftAnimationName;  // its frames follow the sway
    Vector2 initialBurstDuration{0.3f, 0.45f};
    Vector2 waftDuration{2, 4.5f};
    Vector2 waftDistance{1.5f, 3.5f};

    void OnDespawned() override;

protected:
    void UpdateVelocity(float adjustedDeltaTime) override;

private:
    void Rise(float dt);
    void Sway(float dt);
    void ShowSwayFrame();

    bool m_initialized = false;
    Vector3 m_cachedInitialVelocity;
    float m_peakElapsed = 0, m_peakDuration = 0;
    bool m_hasHitPeak = false;
    float m_waftElapsed = 0, m_waftPeriod = 0, m_waftDistance = 0;
    int m_coplanarSign = 1;  // of the sway's depth
};
