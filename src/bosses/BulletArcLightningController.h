#pragma once
#include "engine/Core.h"

// A piece of a ring of lightning that grows from a point.
class BulletArcLightningController : public Component {
public:
    void Initialize(Vector2 centerPoint, float velocity, const std::string& OwnerName, float startAngle, float endAngle,
                    float startRadius);
    void UpdateCenter(Vector2 newCenter);

    void EachFrame() override;
    void OnDespawned() override;
};
