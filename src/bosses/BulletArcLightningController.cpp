/*
 * Registers the lightning piece directly as a Component and lists no fields. Its centre, speed,
 * owner's name, angles and starting radius come in through Initialize instead, and a later centre
 * through UpdateCenter.
 */
#include "bosses/BulletArcLightningController.h"

CLASS(BulletArcLightningController, Component);

void BulletArcLightningController::Initialize(Vector2 centerPoint, float velocity, const std::string& OwnerName,
                                              float startAngle, float endAngle, float startRadius) {
    NotBuiltYet();
}
void BulletArcLightningController::UpdateCenter(Vector2 newCenter) { NotBuiltYet(); }
void BulletArcLightningController::EachFrame() { NotBuiltYet(); }
void BulletArcLightningController::OnDespawned() { NotBuiltYet(); }
