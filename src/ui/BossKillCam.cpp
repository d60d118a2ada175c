/*
 * Registers the two phase durations as members and clears the static outro reference, which would
 * otherwise outlive the level it came from.
 */
#include "ui/BossKillCam.h"

CLASS(BossKillCam, TimeInvariantBehaviour, trackToBossTime, returnToPlayerTime);

void BossKillCam::ClearPerLevelData() { hackZivuvezIvovOutroDoer = nullptr; }

void BossKillCam::TriggerSequence(Projectile* p, SpeculativeRigidbody* bossSRB) { NotBuiltYet(); }
void BossKillCam::EndSequence() { NotBuiltYet(); }
void BossKillCam::ForceCancelSequence() { NotBuiltYet(); }
void BossKillCam::InvariantUpdate(float realDeltaTime) { NotBuiltYet(); }
