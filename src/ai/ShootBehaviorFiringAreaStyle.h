#pragma once
#include "engine/Core.h"

ENUM(ShootBehaviorTargetAreaOrigin, HitboxCenter = 0, ShootPoint = 1);

// Where a target must be for an attack to begin.
class ShootBehaviorFiringAreaStyle : public Object {
public:
    using TargetAreaOrigin = ShootBehaviorTargetAreaOrigin;

    TargetAreaOrigin targetAreaOrigin = TargetAreaOrigin::HitboxCenter;

    virtual bool TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const = 0;
};

class ShootBehaviorArcFiringArea : public ShootBehaviorFiringAreaStyle {
public:
    float StartAngle = 0;
    float SweepAngle = 0;

    bool TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const override;
};

class ShootBehaviorRectFiringArea : public ShootBehaviorFiringAreaStyle {
public:
    Vector2 AreaOriginOffset;
    Vector2 AreaDimensions;  // negative ones extend to the other side

    bool TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const override;
};
