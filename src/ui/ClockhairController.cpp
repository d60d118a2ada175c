/*
 * Names the clock's three durations, the pivots of its three hands and their animators to the
 * engine's class macro; the two flags about motion stay out of that list.
 */
#include "ui/ClockhairController.h"

CLASS(ClockhairController, Component, ClockhairInDuration, ClockhairSpinDuration, ClockhairPauseBeforeShot,
      hourHandPivot, minuteHandPivot, secondHandPivot, hourAnimator, minuteAnimator, secondAnimator);

void ClockhairController::SetMotionType(float motionType) { NotBuiltYet(); }
void ClockhairController::SpinToSessionStart(float duration) { NotBuiltYet(); }
void ClockhairController::UpdateDesat(bool shouldDesat, float desatRadiusUV) { NotBuiltYet(); }
Routine ClockhairController::WipeoutDistortionAndFade(float duration) { return NotBuiltYet(); }
