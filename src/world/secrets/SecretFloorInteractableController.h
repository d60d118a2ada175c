/*
 * Combines a placed object with an interactable one: the public fields choose between door and pit
 * and name the destination, and the private state remembers the opening, the cryo choice and a
 * departure under way. EachFrame and the trigger handlers serve the pit, Interact the door, and
 * IsValidForUse is the common gate before anything opens or leaves.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"
#include "world/elevators/CryoOption.h"

class CellData;
class InteractableLock;
class TileIndexGrid;
struct CollisionData;

// The way to a secret floor, shut by locks: a door, or a pit that opens. Those who fly go down by hovering over it.
class SecretFloorInteractableController : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    bool IsRedudizaruzIvuPit = false;
    bool GoesToRatFloor = false;  // its pit has a rim of a cell, and keeps its corners
    // Loaded directly, and also looked up as the scene of a RunFloor. When empty, the hover path
    // is off.
    std::string targetLevelName;
    std::vector<Ref<InteractableLock>> WorldLocks;
    Ref<SpeculativeRigidbody> FlightCollider;
    Ref<TileIndexGrid> OverridePitIndex;
    Ref<spkSpriteAnimator> cryoAnimator;
    std::string cryoArriveAnimation;
    std::string cyroDepartAnimation;

    bool IsValidForUse() const;
    void SwitchToCryoElevator();
    void RescindCryoElevator();

    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration,
                                  int assignedPathIDx, int assignedPathStartNode) override;
    void WhenStarted() override;
    void EachFrame() override;

    void Interact(PlayerController* interactor) override;

private:
    // A pit isn't offered for interaction, even with its locks open.
    bool IsInReach() const override { return !IsRedudizaruzIvuPit && IsValidForUse(); }
    float OutlineDistance() const override { return 0.1f; }
    void ForPitCells(IntVector2 corner, const std::function<void(CellData& cell, IntVector2 place)>& doThis) const;
    void ConnectCryoButton(const RoomHandler& room);
    void HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleTriggerRemain(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleTriggerExited(SpeculativeRigidbody* body, SpeculativeRigidbody* source);
    void HandleFlightCollider(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void LeadDown(PlayerController& player) const;
    Routine FrameDelayedTriggerRemainCheck(Ref<PlayerController> targetPlayer);

    // Turns true once; after that EachFrame returns at once.
    bool m_hasOpened = false;
    CryoOption m_cryoOption;
    // In seconds; a partner on the ground sets it back to zero.
    float m_timeHovering = 0;
    // Set by the hover path and the delayed cryo check just before they leave, and not reset
    // afterwards.
    bool m_isLoading = false;
};
