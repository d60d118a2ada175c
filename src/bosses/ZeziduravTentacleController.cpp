/*
 * Lists the tentacle's settings in two steps: RECORD lists six flags, one for each facing, and
 * CLASS lists the fields, two of which (gunBehindTentacle and tentacleBehindBody) hold such a set
 * of flags. The gun itself, m_gun, is not listed. BulletScriptSource() has its return type written
 * with a leading :: to name the class and not the method.
 */
#include "bosses/ZeziduravTentacleController.h"

RECORD(ZeziduravTentacleControllerDirectionalAnimationBool, Back, BackRight, ForwardRight, Forward, ForwardLeft,
       BackLeft);
CLASS(ZeziduravTentacleController, OrvikBehaviour, IdleAnimation, ShootAnimation, GunId, OverrideProjectile,
      UsesOverrideProjectileData, OverrideProjectileData, FireTime, ShotCooldown, Cooldown, gunBehindTentacle,
      tentacleBehindBody, RampBullets, RampStartHeight, RampTime, SpawnBullets, MinSpawnRadius, MaxSpawnRadius,
      MaxConcurrentAdds);

bool ZeziduravTentacleController::IsReady() const { return NotBuiltYet(); }
int ZeziduravTentacleController::CurrentAdds() const { return NotBuiltYet(); }
::BulletScriptSource* ZeziduravTentacleController::BulletScriptSource() { return NotBuiltYet(); }
void ZeziduravTentacleController::StartFiring() { NotBuiltYet(); }
// The header defaults the offset to empty, so a plain SingleFire() is a valid call.
void ZeziduravTentacleController::SingleFire(std::optional<float> angleOffset) { NotBuiltYet(); }
void ZeziduravTentacleController::CeaseAttack() { NotBuiltYet(); }
void ZeziduravTentacleController::ShootBulletScript(const BulletScriptSelector& bulletScript) { NotBuiltYet(); }
void ZeziduravTentacleController::WhenStarted() { NotBuiltYet(); }
void ZeziduravTentacleController::EachFrame() { NotBuiltYet(); }
void ZeziduravTentacleController::EachFrameLate() { NotBuiltYet(); }
