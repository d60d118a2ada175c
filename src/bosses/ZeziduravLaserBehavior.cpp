/*
 * Lists for CLASS the settings of the beam attack: how it tracks, how long it charges and fires,
 * and how fast it turns. Two catch-up groups and one overshoot group follow, each with a flag of
 * its own that is false by default.
 */
#include "bosses/ZeziduravLaserBehavior.h"

CLASS(ZeziduravLaserBehavior, BasicAttackBehavior, trackingType, initialAimOffset, chargeTime, firingTime, maxTurnRate,
      turnRateAcceleration, useDegreeCatchUp, minDegreesForCatchUp, degreeCatchUpSpeed, useUnitCatchUp,
      minUnitForCatchUp, maxUnitForCatchUp, unitCatchUpSpeed, useUnitOvershoot, minUnitForOvershoot, unitOvershootTime,
      unitOvershootSpeed);

void ZeziduravLaserBehavior::Start() { NotBuiltYet(); }
void ZeziduravLaserBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult ZeziduravLaserBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult ZeziduravLaserBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void ZeziduravLaserBehavior::EndContinuousUpdate() { NotBuiltYet(); }
