#include "actors/AIBulletBank.h"

CLASS(AIBulletBank, OrvikBehaviour, Bullets, useDefaultBulletIfMissing, transforms, rampBullets, rampStartHeight,
      rampTime, OverrideGun);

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

GameObject* AIBulletBank::CreateProjectileFromBank(Vector2 position, float direction, const std::string& bulletName,
                                                   const std::string& spawnTransform, bool suppressVfx,
                                                   bool firstBulletOfAttack, bool forceBlackBullet) {
    return NotBuiltYet();
}
AIBulletBankEntry* AIBulletBank::GetBullet(const std::string& bulletName) { return NotBuiltYet(); }
void AIBulletBank::SpawnShellCasingAtPosition(Entry& bankEntry) { NotBuiltYet(); }
GameObject* AIBulletBank::SoundChild() { return NotBuiltYet(); }
void AIBulletBank::WhenCreated() { NotBuiltYet(); }
void AIBulletBank::WhenStarted() { NotBuiltYet(); }
void AIBulletBank::EachFrame() { NotBuiltYet(); }
void AIBulletBank::EachFrameLate() { NotBuiltYet(); }
