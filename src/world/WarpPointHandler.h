#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// Two with the same letter belong together.
ENUM(WarpPointHandlerWarpTargetType, WARP_A = 0, WARP_B = 1, WARP_C = 2, WARP_D = 3, WARP_E = 4, WARP_F = 5, WARP_G = 6,
     WARP_H = 7, WARP_I = 8);

// A door that leads to another place of the floor.
class WarpPointHandler : public OrvikBehaviour {
public:
    using WarpTargetType = WarpPointHandlerWarpTargetType;

    bool DISABLED_TEMPORARILY = false;
    WarpTargetType warpTarget = WarpTargetType::WARP_A;
    bool OnlyReceiver = false;
    Ref<MajorBreakable> OptionalCover;
    Vector2 AdditionalSpawnOffset;  // of those who arrive here
    Vector2 spawnOffset;            // of those who go from here

    // Each says how long to wait.
    Event<float(PlayerController* player)> OnPreWarp;
    Event<float(PlayerController* player)> OnWarping;
    Event<float(PlayerController* player)> OnWarpDone;

    // Anywhere; until it ends, no other door leads anywhere.
    static inline bool m_justWarped = false;
    // Whatever the letters are.
    void SetTarget(WarpPointHandler* target);
    void SyncWarpToForNet();
    // The run of both ends in a victory.
    static void GameOver();
};
