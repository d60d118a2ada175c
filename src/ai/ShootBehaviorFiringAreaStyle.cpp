#include "ai/ShootBehaviorFiringAreaStyle.h"

CLASS(ShootBehaviorFiringAreaStyle, Object, targetAreaOrigin);
CLASS(ShootBehaviorArcFiringArea, ShootBehaviorFiringAreaStyle, StartAngle, SweepAngle);
CLASS(ShootBehaviorRectFiringArea, ShootBehaviorFiringAreaStyle, AreaOriginOffset, AreaDimensions);

bool ShootBehaviorArcFiringArea::TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const {
    return NotBuiltYet();
}
bool ShootBehaviorRectFiringArea::TargetInFiringArea(Vector2 origin, Vector2 targetCenter) const {
    return NotBuiltYet();
}
