/*
 * Lists the record's fields and copies them; both copy operations in the header go through SetAll.
 */
#include "combat/shots/ProjectileData.h"

RECORD(ProjectileData, damage, speed, range, force, damping, UsesCustomAccelerationCurve, AccelerationCurve,
       CustomAccelerationCurveDuration, IgnoreAccelCurveTime, onDestroyBulletScript);

// Skips IgnoreAccelCurveTime: a copy-constructed object keeps 0, an assigned one its former value,
// while moves carry it over.
void ProjectileData::SetAll(const ProjectileData& other) {
    damage = other.damage;
    speed = other.speed;
    range = other.range;
    force = other.force;
    damping = other.damping;
    UsesCustomAccelerationCurve = other.UsesCustomAccelerationCurve;
    AccelerationCurve = other.AccelerationCurve;
    CustomAccelerationCurveDuration = other.CustomAccelerationCurveDuration;
    onDestroyBulletScript = other.onDestroyBulletScript;
}
