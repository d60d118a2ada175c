/*
 * Decides whether a target's centre lies inside an attack's arc or rectangle, both placed relative
 * to an origin that the caller passes in.
 */
#include "ai/ShootBehaviorFiringAreaStyle.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"

CLASS(ShootBehaviorFiringAreaStyle, Object, targetAreaOrigin);
CLASS(ShootBehaviorArcFiringArea, ShootBehaviorFiringAreaStyle, StartAngle, SweepAngle);
CLASS(ShootBehaviorRectFiringArea, ShootBehaviorFiringAreaStyle, AreaOriginOffset, AreaDimensions);

bool ShootBehaviorArcFiringArea::TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const {
    return OrvikMathCollege::IsAngleWithinSweepArea(ToAngle(targetCenter - origin), StartAngle, SweepAngle);
}

bool ShootBehaviorRectFiringArea::TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const {
    // A negative dimension moves the corner: offset 0 and width -3 span x from -3 to 0.
    Vector2 corner = origin + AreaOriginOffset + Vector2::Min(AreaDimensions, {});
    return IsWithin(targetCenter, corner, corner + Abs(AreaDimensions));
}
