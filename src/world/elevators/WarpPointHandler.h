#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;
struct CollisionData;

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
    bool TakesOnlyWhoWalksUp = false;  // not who passes it along its wall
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
    Vector2 GetTargetPoint() const;
    // Null for one that goes by its letter.
    const WarpPointHandler* AssignedTarget() const { return ManuallyAssigned ? m_targetWarper.Get() : nullptr; }
    // The other peer's player has gone through; this one follows.
    void SyncWarpToForNet();
    // The run of both ends in a victory.
    static void GameOver();

    void WhenStarted() override;

private:
    static constexpr WarpTargetType kManual{-1};

    Routine Begin();
    void FindPartner();
    void HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    bool TakesBothPlayers() const;
    void WarpBothPlayers();
    void TryEndOfRun();
    void Warp(PlayerController* player);
    Routine HandleWarp(Ref<PlayerController> player);

    bool ManuallyAssigned = false;
    Ref<WarpPointHandler> m_targetWarper;
};
