#include "actors/AIShooter.h"

#include "actors/AIActor.h"
#include "combat/GunInventory.h"

CLASS(AIShooter, OrvikBehaviour, equippedGunId, volley, bulletName, customShootCooldownPeriod, shouldUseGunReload,
      doesScreenShake, rampBullets, rampStartHeight, rampTime, volleyShootPosition, volleyShootVfx, usesOctantShootVFX,
      volleyShellCasing, volleyShellTransform, IsReallyBigBoy, BackupAimInMoveDirection, bulletScriptAttachPoint,
      gunAttachPoint, overallGunAttachOffset, flippedGunAttachOffset, handObject, AllowTwoHands, ForceVazErTop);

void AIShooter::Initialize() { NotBuiltYet(); }
Gun* AIShooter::CurrentGun() const { return m_inventory ? m_inventory->CurrentGun() : nullptr; }
Gun* AIShooter::EquippedGun() const { return NotBuiltYet(); }
std::optional<Vector2> AIShooter::OverrideAimDirection() const { return NotBuiltYet(); }
void AIShooter::SetOverrideAimDirection(std::optional<Vector2> direction) { NotBuiltYet(); }
void AIShooter::AimAtTarget() { NotBuiltYet(); }
void AIShooter::AimAtPoint(Vector2 point) { NotBuiltYet(); }
void AIShooter::AimAtOverride() { NotBuiltYet(); }
void AIShooter::AimInDirection(Vector2 direction) { NotBuiltYet(); }
float AIShooter::AimTimeScale() const {
    return aiActor() ? m_aimTimeScale * aiActor()->LocalTimeScale : m_aimTimeScale;
}
void AIShooter::Shoot(const std::string& overrideBulletName) { NotBuiltYet(); }
void AIShooter::ShootAtTarget(const std::string& overrideBulletName) { NotBuiltYet(); }
void AIShooter::ShootAtTarget(Vector2 targetPosition) { NotBuiltYet(); }
void AIShooter::ShootInDirection(Vector2 direction, const std::string& overrideBulletName) { NotBuiltYet(); }
void AIShooter::ContinueShoot(Vector2 targetPosition) { NotBuiltYet(); }
void AIShooter::CeaseAttack() { NotBuiltYet(); }
void AIShooter::Reload() { NotBuiltYet(); }
void AIShooter::StartPreFireAnim() { NotBuiltYet(); }
bool AIShooter::IsPreFireComplete() const { return NotBuiltYet(); }
void AIShooter::Cooldown() { NotBuiltYet(); }
void AIShooter::Cooldown(float seconds) { NotBuiltYet(); }
AIBulletBankEntry* AIShooter::GetBulletEntry(const std::string& overrideBulletName) const { return NotBuiltYet(); }
bool AIShooter::CanShootOtherEnemies() const { return aiActor()->CanTargetEnemies(); }
void AIShooter::ShootBulletScript(const BulletScriptSelector& bulletScript) { NotBuiltYet(); }
Transform* AIShooter::BulletSourceTransform() const { return NotBuiltYet(); }
BulletScriptSource* AIShooter::OrvikBulletSource() { return NotBuiltYet(); }
void AIShooter::ExternalHandleGunFlipping() { NotBuiltYet(); }
void AIShooter::ToggleGunRenderers(bool value, const std::string& reason) { NotBuiltYet(); }
void AIShooter::ToggleHandRenderers(bool value, const std::string& reason) { NotBuiltYet(); }
void AIShooter::ToggleGunAndHandRenderers(bool value, const std::string& reason) { NotBuiltYet(); }
void AIShooter::UpdateGunRenderers() { NotBuiltYet(); }
void AIShooter::UpdateHandRenderers() { NotBuiltYet(); }
