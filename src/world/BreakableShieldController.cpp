/*
 * Registers the shield with the names of its five animations and the longest time it may stand.
 */
#include "world/BreakableShieldController.h"

CLASS(BreakableShieldController, OrvikBehaviour, introAnimation, idleAnimation, idleBreak1Animation,
      idleBreak2Animation, idleBreak3Animation, maxDuration);

void BreakableShieldController::Initialize(Gun* sourceGun) { NotBuiltYet(); }
void BreakableShieldController::Deactivate() { NotBuiltYet(); }
