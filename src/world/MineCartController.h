#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/IPlayerInteractable.h"

enum class MineCartControllerCartOccupationState : int { EMPTY = 0, PLAYER = 1, ENEMY = 2, CARGO = 3 };

// A cart on rails, in which players, enemies or things ride. It pushes and hurts what is in its way.
class MineCartController : public DungeonPlaceableBehaviour, public IPlayerInteractable {
public:
    using CartOccupationState = MineCartControllerCartOccupationState;

    bool ForceActive = false;  // runs without a rider
    bool IsOnlyPlayerMinecart = false;
    bool AlwaysMoving = false;
    Ref<spkSpriteAnimator> childAnimator;
    Ref<Transform> attachTransform;  // where riders sit
    Ref<SpeculativeRigidbody> carriedCargo;
    bool MoveCarriedCargoIntoCart = true;
    std::string HorizontalAnimationName;
    std::string VerticalAnimationName;
    float KnockbackStrengthPlayer = 3;  // for each unit of its speed
    float KnockbackStrengthEnemy = 10;
    float MaxSpeed = 7;
    float TimeToMaxSpeed = 1;
    Ref<Transform> Sparks_A;
    Ref<Transform> Sparks_B;

    CartOccupationState occupation = CartOccupationState::EMPTY;
    void BecomeOccupied(PlayerController* player);
    void BecomeOccupied(AIActor* enemy);
    void Evacuate(bool doRoll = false, bool isPitfalling = false);
    void EvacuateSpecificPlayer(PlayerController* p, bool usePitfallLogic = false);
    bool IsReachableFromPosition(Vector2 targetPoint) const;
    // Slower than usual below 1.
    void SetAnimation(const std::string& animationName, float clipFpsFraction);

    // Known to both peers.
    uint64_t NetObjectId = 0;
    std::string NetRoom;
    int assignedPathIDx = 0;
    int assignedPathStartNode = 0;
    bool recordHavePlayer = false;  // while it isn't part of the session
    int recordWhoInMineCart = 0;
    void NetInteract();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
