#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"

class GoopDefinition;

// A barrel that rolls away when it is kicked. Arrays of animations are for north, east, south and west.
class KickableObject : public DungeonPlaceableBehaviour, public IPlayerInteractable, public IPlaceConfigurable {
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
    IntVector2 LastDirKicked() const { return m_lastDirectionKicked; }
    // No longer to be used by players.
    void ForceDeregister();
    // Into the fire, which the account remembers.
    void AttachFirePlace();

    // Known to both peers.
    uint64_t NetObjectId = 0;
    std::string NetRoom;
    void Kick_Net(IntVector2 dir, int quadrant);
    void StopRolling_Net(bool bounceBack);

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

private:
    IntVector2 m_lastDirectionKicked;
};
