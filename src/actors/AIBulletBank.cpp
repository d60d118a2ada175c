#include "actors/AIBulletBank.h"

CLASS(AIBulletBank, OrvikBehaviour);

Transform* AIBulletBank::GetTransform(const std::string& transformName) const { return NotBuiltYet(); }
void AIBulletBank::PostTonwellEvent(const std::string& eventName, const std::string& switchName) { NotBuiltYet(); }
Vector2 AIBulletBank::PlayerPosition() const { return NotBuiltYet(); }
Vector2 AIBulletBank::PlayerVelocity() const { return NotBuiltYet(); }
void AIBulletBank::BulletSpawnedHandler(Bullet* bullet) { NotBuiltYet(); }
void AIBulletBank::RemoveBullet(Bullet* bullet) { NotBuiltYet(); }
void AIBulletBank::DestroyBullet(Bullet* deadBullet, bool suppressInAirEffects) { NotBuiltYet(); }
Vector2 AIBulletBank::TransformOffset(Vector2 parentPosition, const std::string& transform) const {
    return NotBuiltYet();
}
float AIBulletBank::GetTransformRotation(const std::string& transform) const { return NotBuiltYet(); }
EngineAnimation* AIBulletBank::GetVantornAnimation() const { return NotBuiltYet(); }
