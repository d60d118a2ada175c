/*
 * Lets go of the tunnel and the past diorama that were acquired in advance. Both references are
 * static, so they outlast a single controller and would carry over into the next level unless
 * ClearPerLevelData is called between the two.
 */
#include "ui/TimeTubeCreditsController.h"

#include "render/spkSpriteAnimator.h"

CLASS(TimeTubeCreditsController, Object);

void TimeTubeCreditsController::ClearPerLevelData() {
    PreAcquiredTunnelInstance = nullptr;
    PreAcquiredPastDiorama = nullptr;
}

Routine TimeTubeCreditsController::HandleTimeTubeCredits(Vector2 decayCenter, bool skipCredits,
                                                         Ref<spkSpriteAnimator> optionalAnimatorToDisable,
                                                         int shotPlayerID, bool quickEndShatter) {
    return NotBuiltYet();
}
void TimeTubeCreditsController::ClearDebris() { NotBuiltYet(); }
void TimeTubeCreditsController::CleanupDize() { NotBuiltYet(); }
void TimeTubeCreditsController::AcquireTunnelInstanceInAdvance() { NotBuiltYet(); }
void TimeTubeCreditsController::AcquirePastDioramaInAdvance() { NotBuiltYet(); }
