#pragma once
#include "engine/Core.h"

class spkSpriteAnimator;

// The end of a past: the world decays, the players fall through time, and the credits roll.
class TimeTubeCreditsController : public Object {
public:
    static inline bool IsTimeTubing = false;
    bool ForceNoTimefallForCoop = false;  // only the primary player falls

    // The decay begins at a point of the world. An animator may be given that vanishes after its last frame, and the
    // index of the player who was shot, or -1. Shattering quickly ends before the diorama of the past instead of the
    // panel.
    Routine HandleTimeTubeCredits(Vector2 decayCenter, bool skipCredits,
                                  Ref<spkSpriteAnimator> optionalAnimatorToDisable, int shotPlayerID,
                                  bool quickEndShatter = false);
    void ClearDebris();
    void CleanupDize();

    // Make what will be needed later.
    static void AcquireTunnelInstanceInAdvance();
    static void AcquirePastDioramaInAdvance();
    static inline Ref<GameObject> PreAcquiredTunnelInstance;
    static inline Ref<GameObject> PreAcquiredPastDiorama;
    static void ClearPerLevelData();
};
