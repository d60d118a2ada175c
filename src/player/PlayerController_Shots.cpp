#include "player/PlayerController.h"

#include "player/PlayerStats.h"

void PlayerController::DoPostProcessProjectile(Projectile* projectile) { NotBuiltYet(); }
void PlayerController::DoPostProcessBeam(BeamController* beam) { NotBuiltYet(); }
void PlayerController::DoPostProcessBeamTick(BeamController* beam, SpeculativeRigidbody* hitRigidbody, float tickRate) {
    NotBuiltYet();
}
void PlayerController::SpawnShadowBullet(Projectile* projectile, bool shadowColoration) { NotBuiltYet(); }
float PlayerController::BulletScaleModifier() const {
    return stats->GetStatValue(PlayerStats::StatType::PlayerBulletScale);
}
void PlayerController::OnDidDamage(float damageDone, bool fatal, HealthHaver* target) { NotBuiltYet(); }
void PlayerController::OnAnyEnemyTookAnyDamage(float damageDone, bool fatal, HealthHaver* target) { NotBuiltYet(); }
void PlayerController::HandleShadowBulletStat(Projectile* projectile) { NotBuiltYet(); }
Routine PlayerController::SpawnShadowBullet(Ref<Projectile> projectile, float additionalDelay, bool shadowColoration) {
    return NotBuiltYet();
}
