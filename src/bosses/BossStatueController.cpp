/*
 * Registers a statue and the record that describes its look at one level. The fields listed are
 * the settings for landing, shooting and transforming; what the patterns set, such as State,
 * Target and QueuedBulletScript, is not among them, nor are the private level and landing timer.
 */
#include "bosses/BossStatueController.h"

// The record has its own entry because levelData in the class below is a list of it.
RECORD(BossStatueControllerLevelData, idleSprite, idleAnim, fireAnim, deathAnim, EyeTrailVFX);
CLASS(BossStatueController, OrvikBehaviour, shadowSprite, landVfx, attackVfx, shootPoint, levelData, transformVfx,
      transformPoints, transformDelay, transformMidDelay, duvoTransformAnim, duvoExplosionTransform, duvoExplosionVfx,
      duvoFireworksTransform, duvoFireworkdsVfx, duvoPostTransformDelay);

Vector2 BossStatueController::Position() const { return NotBuiltYet(); }
Vector2 BossStatueController::GroundPosition() const { return NotBuiltYet(); }
float BossStatueController::DistancetoTarget() const { return NotBuiltYet(); }
// Returns a reference, so it needs an actual LevelData to refer to, which the Empty form supplies.
const BossStatueController::LevelData& BossStatueController::CurrentLevel() const {
    return NotBuiltYet::Empty<BossStatueController::LevelData>();
}
void BossStatueController::LevelUp() { NotBuiltYet(); }
void BossStatueController::SetLevelData(const std::vector<LevelData>& datas) { NotBuiltYet(); }
void BossStatueController::ClearQueuedAttacks() { NotBuiltYet(); }
void BossStatueController::ForceStopBulletScript() { NotBuiltYet(); }
void BossStatueController::ClearBullets(Vector2 centerPoint) { NotBuiltYet(); }
void BossStatueController::WhenCreated() { NotBuiltYet(); }
void BossStatueController::WhenStarted() { NotBuiltYet(); }
void BossStatueController::EachFrame() { NotBuiltYet(); }
void BossStatueController::WhenDestroyed() { NotBuiltYet(); }
