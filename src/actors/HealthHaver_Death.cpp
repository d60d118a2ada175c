#include "actors/HealthHaver.h"

void HealthHaver::Die(Vector2 finalDamageDirection, bool isMultiplayerSync) { NotBuiltYet(); }
void HealthHaver::CallOnPreDeath(Vector2 finalDamageDirection) { NotBuiltYet(); }
std::string HealthHaver::GetDeathClip(float damageAngle) const { return NotBuiltYet(); }
void HealthHaver::DeathAnimationComplete(spkSpriteAnimator* spriteAnimator, spkSpriteAnimationClip* clip) {
    NotBuiltYet();
}
void HealthHaver::FinalizeDeath(bool needNetSanyc, Vector2 finalDamageDirection) { NotBuiltYet(); }
void HealthHaver::ManualDestroy() { NotBuiltYet(); }
void HealthHaver::DieSpawnBullet() { NotBuiltYet(); }
void HealthHaver::DieSpawnBulletForNet(const BulletScriptSelector& deathBulletScript) { NotBuiltYet(); }
void HealthHaver::EndBossState(bool triggerKillCam) { NotBuiltYet(); }
void HealthHaver::DeathEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame) {
    NotBuiltYet();
}
void HealthHaver::BulletScriptEventTriggered(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame) {
    NotBuiltYet();
}
