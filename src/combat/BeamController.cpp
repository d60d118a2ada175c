/*
 * Names OrvikBehaviour as the base and six fields for the CLASS macro. The methods return what
 * NotBuiltYet() yields, which must convert to a pointer, a bool and a vector.
 */
#include "combat/BeamController.h"

CLASS(BeamController, OrvikBehaviour, knocksShooterBack, knockbackStrength, usesChargeDelay, chargeDelay,
      statusEffectChance, statusEffectAccumulateMultiplier);

BeamController* BeamController::FreeFireBeam(Projectile* projectileToSpawn, PlayerController* source, float targetAngle,
                                             float duration, bool skipChargeTime) {
    return NotBuiltYet();
}
bool BeamController::HandleChanceTick() { return NotBuiltYet(); }
std::vector<SpeculativeRigidbody*> BeamController::GetIgnoreRigidbodies() const { return NotBuiltYet(); }
