/*
 * Lists for CLASS the eye, the beam, the firing ellipse and the charge effects of the boss. Its
 * methods fall into two sets: the laser calls, which work with a time or an angle, and the
 * tentacle calls, which are handed the tentacles they concern.
 */
#include "bosses/ZeziduravController.h"

CLASS(ZeziduravController, OrvikBehaviour, eyeSprite, pupilTransform, pupilSprite, beamTransform, chargeUpVfx,
      chargeDownVfx, beamModule, firingEllipseCenter, firingEllipseA, firingEllipseB, GlitchWorldHealthModifier);

void ZeziduravController::PrechargeFiringLaser() { NotBuiltYet(); }
void ZeziduravController::ChargeFiringLaser(float time) { NotBuiltYet(); }
void ZeziduravController::StartFiringLaser(float laserAngle) { NotBuiltYet(); }
void ZeziduravController::StopFiringLaser() { NotBuiltYet(); }
void ZeziduravController::SetLaserAngle(float angle) { NotBuiltYet(); }
Vector2 ZeziduravController::LaserFiringCenter() const { return NotBuiltYet(); }
void ZeziduravController::StartFiringTentacles(const Tentacles& tentacles) { NotBuiltYet(); }
// The offset is optional, as in ZeziduravTentacleController::SingleFire; an empty one is not the
// same as 0.
void ZeziduravController::SingleFireTentacle(const Tentacles& tentacles, std::optional<float> angleOffset) {
    NotBuiltYet();
}
void ZeziduravController::StopFiringTentacles(const Tentacles& tentacles) { NotBuiltYet(); }
void ZeziduravController::WhenStarted() { NotBuiltYet(); }
// The late frame hook is used here, with no plain EachFrame beside it.
void ZeziduravController::EachFrameLate() { NotBuiltYet(); }
void ZeziduravController::WhenDestroyed() { NotBuiltYet(); }
