#pragma once
#include "dungeon/rooms/DungeonDoorControllerDoorModule.h"
#include "engine/math/Rect.h"
#include "items/UsualInteractable.h"
#include "state/IRemembers.h"
#include "state/IUsableOnce.h"
#include "view/ScreenShakeSettings.h"
#include "world/effects/PersistentVFXManagerBehaviour.h"

class DungeonDoorSubsidiaryBlocker;
class PlayerController;
class PressurePlate;
class RoomHandler;
class RuntimeExitDefinition;
class spkSpriteAnimationClip;
struct CollisionData;

// COMPLEX and SINGLE_DOOR have leaves that open when a player walks into them; sealing a SINGLE_DOOR makes its leaves
// solid. The others have no leaves: they always count as open, and are only sealed and unsealed.
ENUM(DungeonDoorControllerDungeonDoorMode, COMPLEX = 0, BOSS_DOOR_ONLY_UNSEALS = 1, SINGLE_DOOR = 2,
     ONE_WAY_DOOR_ONLY_UNSEALS = 3, FINAL_BOSS_DOOR = 4);

// A door between two rooms. Besides being open or closed it may be sealed, by bars that come up while a room fights,
// and locked, until a player brings a key.
//
// Each section has its own source file, such as DungeonDoorController_Seal.cpp.
class DungeonDoorController : public PersistentVFXManagerBehaviour,
                              public UsualInteractable,
                              public IUsableOnce,
                              public IRemembers {
public:
    using DungeonDoorMode = DungeonDoorControllerDungeonDoorMode;
    using DoorModule = DungeonDoorControllerDoorModule;

    DungeonDoorMode doorMode = DungeonDoorMode::COMPLEX;
    bool northSouth = true;  // players pass it northwards or southwards

    // Set by the exit in which it stands.
    Ref<RuntimeExitDefinition> exitDefinition;
    Ref<RoomHandler> upstreamRoom;
    Ref<RoomHandler> downstreamRoom;
    bool OneWayDoor = false;
    bool SupportsSubsidiaryDoors = true;
    Ref<DungeonDoorSubsidiaryBlocker> subsidiaryBlocker;  // the second barrier of the exit, and its second door
    Ref<DungeonDoorController> subsidiaryDoor;
    Ref<DungeonDoorController> parentDoor;  // of the second door, the first one

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

    // --- Leaves ---

    std::vector<DoorModule> doorModules;
    bool doorClosesAfterEveryOpen = false;
    bool hasEverBeenOpen = false;

    bool IsOpen() const { return OnlyUnseals() || m_open; }
    // Whether a room behind it can be seen.
    bool IsOpenForVisibilityTest() const;
    // Flipped opens it to the other side, for players who come from the north or the east.
    void Open(bool flipped);
    void Close();

    // --- Seal ---

    bool isSealed = false;                              // doors of bosses begin so
    std::vector<Ref<spkSpriteAnimator>> sealAnimators;  // the bars
    std::vector<Ref<spkSpriteAnimator>> sealChainAnimators;
    std::vector<Ref<spkSpriteAnimator>> sealVFX;
    bool hideSealAnimators = true;  // once the bars are open
    std::string sealAnimationName;
    std::string unsealAnimationName;
    std::string playerNearSealedAnimationName;
    float unsealDistanceMaximum = -1;  // within which a player opens a boss's door; any when not above 0
    Ref<GameObject> unsealedVFXOverride;
    bool usesUnsealScreenShake = false;
    ScreenShakeSettings unsealScreenShake;
    bool KeepBossDoorSealed = false;

    bool IsSealed() const { return isSealed; }
    // Bars that a fight has raised stand only while it lasts: who comes to it is shut in anew.
    void GoOnAsRemembered() override {
        if (!std::exchange(isSealed, true) || !OnlyUnseals()) SetIsSealed(false);
    }
    void SetIsSealed(bool value);
    // Without any motion, sound or message.
    void SetSealedSilently(bool v) { isSealed = v; }
    void DoSeal(RoomHandler* sourceRoom);
    void DoUnseal(RoomHandler* sourceRoom);
    void UnsealInternal(bool needSendNet);
    // Unseals when the plate is pressed for the first time.
    void AssignPressurePlate(PressurePlate* source);

    // --- Lock ---

    Ref<spkSpriteAnimator> LockAnimator;
    Ref<spkSpriteAnimator> ChainsAnimator;
    bool isLocked = false;
    bool lockIsBusted = false;  // takes no key any more

    void BecomeLockedDoor();
    void ForceBecomeLockedDoor();
    void FlipLockToOtherSide();
    void Unlock();
    void BreakLock();
    bool IsUsedUp() const override { return !isLocked; }
    void UseUp() override { Unlock(); }

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

    // --- Co-op: players go through together ---

    // What the other peer's door did.
    void Net_OpenDoor(Vector2 targetVec, bool northSouth);
    void OpenForNet();
    void UnsealForNet(Vector3 pos, bool haveBoss);
    // Null when none is that near.
    static DungeonDoorController* Nearest(Vector3 place, float reach);
    // To a client who has come back to the floor: they open there too.
    static void TellOpenDoors(uint64_t clientId);
    bool IsBossDoor() const {
        return doorMode == DungeonDoorMode::FINAL_BOSS_DOOR || doorMode == DungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS;
    }

private:
    spkBaseSprite* Picture() const override;
    float OutlineDistance() const override { return 0.05f; }
    bool OnlyUnseals() const {
        return doorMode != DungeonDoorMode::COMPLEX && doorMode != DungeonDoorMode::SINGLE_DOOR;
    }

    void UpdateNearClip();

    // --- Leaves ---

    enum class Contact { Collision, EnterTrigger, StayInTrigger };

    void HookUpLeaves();
    void SetState(bool openState, bool flipped);
    void OpenLeaf(int index, bool flipped);
    void CloseLeaf(int index);
    void TellRenderer() const;
    Routine DelayedReclose();
    bool IsLocalPlayerInside() const;

    void OnEnterTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* leaf, CollisionData* collision);
    void OnStayInTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* leaf, CollisionData* collision);
    void OnRigidbodyCollision(CollisionData* collision);
    void CheckForPlayerCollision(SpeculativeRigidbody* other, Vector2 normal, Contact contact);
    // Opens it for players, and leads them in together where a fight awaits them.
    void LetIn(bool flipped);
    // Whether somebody comes from the north or the east.
    bool IsFlipped(Vector2 normal) const { return northSouth ? normal.y < 0 : normal.x < 0; }

    // Heights change with the clips, so that players walk behind and before the leaves.
    void UpdateDoorDepths();
    void OnAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) { UpdateDoorDepths(); }
    void OnCloseAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void AnimationDepthLerp(int leafIndex, float targetDepth, const spkSpriteAnimationClip* clip, bool isTopLeaf);
    Routine DepthLerp(int leafIndex, float targetDepth, float duration, bool isTopLeaf);

    // Of the leaves' bodies, and of their sprites.
    Rect GetSRBBoundingBox() const;
    Vector2 GetSRBAveragePosition() const;
    Vector2 GetModuleAveragePosition() const;
    float GetDistanceToPlayer(const SpeculativeRigidbody* playerRigidbody) const;
    float DistanceToNearestPlayer() const;  // infinite when there is none

    bool m_open = false;
    bool m_openIsFlipped = false;
    bool m_isDestroyed = false;  // broken open for good

    // --- Seal ---

    void SealInternal();
    void ShutBars();
    void OpenBars();
    void SinkOneWayDoor();
    void SlideBars(Vector3 delta, bool endsOpen);
    void TellPeerOfBossDoor() const;
    void HandlePressurePlate(PressurePlate* source);
    void OnSealAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    void OnUnsealAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    Routine ShowUnsealedEffect();
    Routine MoveTransformSmoothly(Ref<Transform> target, Vector3 delta, float duration, bool endsOpen);
    Routine DelayedLayerChange(Ref<GameObject> target, int layer, float delay);
    void UnsealForNearPlayers();
    bool MayUnsealFor(const PlayerController* player) const;

    bool m_wasOpenWhenSealed = false;
    bool m_finalBossDoorHasOpened = false;
    bool m_hasGC = false;  // has shown unsealedVFXOverride

    // --- Lock ---

    void LockAtStart();
    void UpdateLock();
    void SpitOnce();

    bool m_lockHasApproached = false;
    bool m_lockHasLaughed = false;
    bool m_lockHasSpit = false;

    // --- Co-op ---

    // Whether a contact may open the door, as far as the partner is concerned.
    bool MayOpenWithPartner(PlayerController* player, Contact contact);
    bool IsAway(const PlayerController* player) const;
    void WaitForPartner();
    void OpenForBoth(const PlayerController& player, float secondsTogether);
    Routine DoCoopArrowWhilePlayerIsNear(Ref<PlayerController> nearPlayer);
    void HandleNetPlayers(bool flipped);
    void HandleCoopPlayers(bool flipped);
    void WalkThrough(PlayerController* player, Vector2 offset, bool startsLater) const;

    std::vector<Ref<PlayerController>> m_passPlayerList;  // who have reached it
    float timer = 0;                                      // how long one has waited at it
    bool isSendTag = false;                               // the partner was called meanwhile
    bool m_isCoopArrowing = false;
};
