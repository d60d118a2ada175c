#pragma once
#include "world/DebrisObject.h"

// Debris that sways to the ground like a leaf: paper, confetti. The ranges are (least, most).
class WaftingDebrisObject : public DebrisObject {
public:
    std::string waftAnimationName;  // its frames follow the sway
    Vector2 initialBurstDuration{0.3f, 0.45f};
    Vector2 waftDuration{2, 4.5f};
    Vector2 waftDistance{1.5f, 3.5f};

protected:
    void UpdateVelocity(float adjustedDeltaTime) override;
};
