/*
 * Registers the trap with its footprint record and lengthens the time for which it is disabled.
 */
#include "world/BasicTrapController.h"

RECORD(PlaceableFootprintBuffer, left, bottom, right, top);
CLASS(BasicTrapController, TrapController, triggerMethod, triggerTimerDelay, triggerTimerDelay1, triggerTimerOffset,
      footprintBuffer, damagesFlyingPlayers, triggerOnBlank, triggerOnExplosion, animateChildren, triggerAnimName,
      triggerDelay, activeAnimName, activeVfx, activeTime, resetAnimName, resetDelay, damageMethod, damage, damageTypes,
      IgnitesGoop, LocalTimeScale);

void BasicTrapController::TemporarilyDisableTrap(float disableTime) {
    // The longer time wins: with 5 left, a call with 2 keeps 5 and a call with 8 gives 8.
    m_disabledTimer = std::max(m_disabledTimer, disableTime);
}
Vector2 BasicTrapController::CenterPoint() const { return NotBuiltYet(); }
void BasicTrapController::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void BasicTrapController::TriggerTrap(SpeculativeRigidbody* target) { NotBuiltYet(); }
