#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"

class CartTurretController;
class GameActor;
class MineCartNbe;
class ParticleSystem;
class PathMover;
class PixelCollider;
class RunningRoutine;
struct CollisionData;

enum class MineCartControllerCartOccupationState : int { EMPTY = 0, PLAYER = 1, ENEMY = 2, CARGO = 3 };

// A cart on rails, in which players, enemies or things ride. Players speed it up by pushing along the rails, and brake
// by pushing back. It pushes other carts and hurts what is in its way. In a session the host moves it.
//
// Each section has its own source file, such as MineCartController_Riders.cpp.
class MineCartController : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    using CartOccupationState = MineCartControllerCartOccupationState;

    MineCartController();

    bool ForceActive = false;  // runs without a rider
    bool IsOnlyPlayerMinecart = false;
    bool AlwaysMoving = false;
    Ref<spkSpriteAnimator> childAnimator;  // the front, which hides the riders' feet
    Ref<Transform> attachTransform;        // where riders sit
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

    RoomHandler* Room() const { return m_room; }
    bool IsOnlyMinecartInRoom() const { return m_minecartsInRoom.size() == 1; }

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

    // --- Motion ---

    // At least its greatest speed.
    void ApplyVelocity(float speed);
    void WarpToNearestPointOnPath(Vector2 targetPoint);
    bool IsReachableFromPosition(Vector2 targetPoint) const;

    // --- Riders ---

    CartOccupationState occupation = CartOccupationState::EMPTY;
    // When somebody got out of any of them: the same press doesn't lead him into the next one.
    static inline int FrameOfLeaving = -1;
    GameActor* Rider() const { return m_first.rider; }
    void BecomeOccupied(PlayerController* player);
    void BecomeOccupied(AIActor* enemy);
    void Evacuate(bool doRoll = false, bool isPitfalling = false);
    void EvacuateSecondary(bool doRoll = false, bool isPitfalling = false);
    void EvacuateSpecificPlayer(PlayerController* p, bool usePitfallLogic = false);
    void ForceUpdatePositions() { EnsureRiderPosition(); }

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

    // --- Looks ---

    // Slower than usual below 1.
    void SetAnimation(const std::string& animationName, float clipFpsFraction);

    // --- Known to both peers ---

    uint64_t NetObjectId = 0;
    std::string NetRoom;
    int assignedPathIDx = 0;
    int assignedPathStartNode = 0;
    bool recordHavePlayer = false;  // while it isn't part of the session
    int recordWhoInMineCart = 0;
    void NetInteract();

private:
    // One behind the other.
    struct Seat {
        Vector2 offset;
        Ref<GameActor> rider;
        float elapsed = 0;  // since he got in
        Ref<RunningRoutine> glide;
    };
    // What a rider wants.
    struct Steering {
        bool leaves = false;
        Vector2 move;
        bool rolls = false;
        bool mayRollOut = true;
    };

    Routine Begin();
    MineCartNbe* Record() const;  // of the session; null without one
    bool IsRiddenOnRecord() const;

    // Motion.
    void Rest();
    void MoveCargo(bool isPlayerNear);
    void MoveRiders();
    float EasedSpeed(float elapsed) const;
    Steering ReadSteering(const PlayerController& rider) const;
    void HandlePlayerRiderInput(Seat& seat);
    void Accelerate(Vector2 moveInput);
    void RollInside(PlayerController& rider) const;
    void BrakeBehind(Vector2 way);
    void HandleCornerReached(Vector2 directionFromPreviousNode, Vector2 directionToNextNode, bool hasNextNode);
    void HandlePushCarts();
    static bool IsAhead(const MineCartController& other, const MineCartController& pusher);
    MineCartController* CheckWillHitMineCart();
    void HandlePreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                     SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void HandleRigidbodyCollision(CollisionData* rigidbodyCollision);
    void HandlePitFall(Vector2 lastDirection);
    Routine StartFallAnimation(IntVector2 direction);
    Routine DelayedWarpToStart();

    // Riders.
    void BecomeCargoOccupied();
    void PutCargoIntoCart();
    void TakeSeat(Seat& seat, GameActor* rider);
    void Glide(Seat& seat, Vector2 sourceOffset);
    Routine HandleLerpCameraPlayerPosition(Ref<PlayerController> targetPlayer, Vector2 sourceOffset);
    void GetOut(const Seat& seat, bool doRoll);
    void LeaveSeat(Seat& seat, bool doRoll, bool isPitfalling);
    void ReleasePlayer(Seat& seat, PlayerController& player, bool doRoll, bool isPitfalling);
    void BecomeEmpty();
    void EnsureRiderPosition();
    void RollIn(PlayerController* player);
    void DestroyMineCart();
    void RemoveOutlines(bool deparent = false);

    // Looks.
    void HandleTurnAnimation(Vector2 directionFromPreviousNode, Vector2 directionToNextNode);
    void TurnBeforeCorner();
    void UpdateAnimations();
    void UpdateSound(bool isPlayerNear);
    void StopSound();
    void UpdateSparksTransforms();

    Ref<CartTurretController> m_turret;
    Seat m_first, m_second;
    Ref<PathMover> m_pathMover;
    bool m_handlingQueuedAnimation = false;  // a turn
    Ref<RoomHandler> m_room;
    std::vector<MineCartController*> m_minecartsInRoom;
    float m_justRolledInTimer = 0;  // until then nobody gets out by the button that began the roll
    bool m_hasHandledCornerAnimation = false;
    bool m_wasPushedThisFrame = false;
    Ref<SpeculativeRigidbody> m_pusher;
    float m_lastAccelVector = 0;
};
