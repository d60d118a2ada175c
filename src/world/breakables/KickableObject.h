#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/UsualInteractable.h"

class DeadlyDeadlyGoopManager;
class GoopDefinition;
class PixelCollider;
class spkSpriteAnimationClip;
struct CollisionData;

// A barrel that rolls away when it is kicked. Arrays of animations are for north, east, south and west.
class KickableObject : public DungeonPlaceableBehaviour, public UsualInteractable, public IPlaceConfigurable {
public:
    float rollSpeed = 3;
    std::array<std::string, 4> rollAnimations;
    std::array<std::string, 4> impactAnimations;
    bool leavesGoopTrail = false;
    Ref<GoopDefinition> goopType;
    float goopFrequency = 0.05f;
    float goopRadius = 1;
    bool triggersBreakTimer = false;
    float breakTimerLength = 3;
    Ref<GameObject> timerVFX;
    bool RollingDestroysSafely = true;
    std::string RollingBreakAnim = "red_barrel_break";
    bool AllowTopWallTraversal = false;

    // Zero before the first kick.
    IntVector2 LastDirKicked() const { return m_lastDirectionKicked.value_or(IntVector2()); }
    // No longer to be used by players.
    void ForceDeregister();
    // It rolls slowly, and over the edge of the hearth.
    void PrepareForFire();
    // Into the fire, which the account remembers.
    void AttachFirePlace();

    // Known to both peers. The one whose player kicked it last decides when it stops.
    uint64_t NetObjectId = 0;
    std::string NetRoom;
    void Kick_Net(IntVector2 dir, int quadrant);
    void StopRolling_Net(bool bounceBack);

    void ConfigureOnPlacement(RoomHandler* room) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;

    void WhenStarted() override;
    void EachFrame() override;

private:
    bool UnderMyCtl() const;
    RoomHandler* RoomHere() const;

    // --- Rolling ---
    // Away from the body, and the number of this direction.
    IntVector2 GetFlipDirection(const SpeculativeRigidbody* kicker, int& quadrant) const;
    void Kick(SpeculativeRigidbody* kicker);
    void PrepareToRoll();
    void Roll(IntVector2 dir, int quadrant);
    void PlayRoll(int quadrant, bool goesOn);
    void StopRolling(bool bounceBack);
    bool IsRollAnimation() const;
    Routine HandleBounceback();
    Routine HandleBreakTimer();
    Routine CheckPlayRoll();

    // --- What is in its way ---
    bool IsPitAt(IntVector2 pixel) const;
    void NoPits(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset, bool& validLocation);
    void OnRollingCollision(CollisionData* collision);
    void OnPreCollision(SpeculativeRigidbody* myBody, PixelCollider* myCollider, SpeculativeRigidbody* otherBody,
                        PixelCollider* otherCollider);
    void OnPlayerCollision(CollisionData* collision);
    void FreeStuckPlayer(const CollisionData* collision);

    // --- What players see ---
    void ClearOutlines();
    void UpdateOutline();
    void LeaveTrail();
    void CheckForFireplace();

    Ref<RoomHandler> m_room;
    Ref<DeadlyDeadlyGoopManager> m_goopManager;
    float m_goopElapsed = 0;
    int m_seizing = 0;  // contacts that don't stop it
    bool m_isBouncingBack = false;
    bool m_timerIsActive = false;
    std::optional<IntVector2> m_lastDirectionKicked;
    bool m_shouldDisplayOutline = false;
    Ref<PlayerController> m_lastInteractingPlayer;
    std::optional<DungeonDataDirection> m_lastOutlineDirection;
    int m_lastSpriteId = -1;
};
