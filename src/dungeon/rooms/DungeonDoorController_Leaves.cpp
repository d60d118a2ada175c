/*
 * Moves a door's leaves between open and closed and decides which touches may do so. Triggers and
 * collisions on the leaf bodies run through CheckForPlayerCollision to LetIn and Open, and
 * SetState then plays the clips, switches the bodies and starts a depth routine per leaf.
 * HookUpLeaves has to run first, because it fills in the sprite and rigidbody of each leaf and
 * subscribes the touch handlers. m_open is the shared state: the depth routines read it while they
 * run, so it changes before they start. Seal and lock are obstacles to Open but not to Close.
 */
#include "actors/HealthHaver.h"
#include "combat/modifiers/KeyProjModifier.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "input/OrvikInput.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/BecomeSolid.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"

// Of the top of doors to the side, which players pass below.
static constexpr float kTopHeight = -5.25f;

// Stores each leaf's sprite and body for the other methods, which test them for null and skip
// leaves that lack one. Bars of sideways COMPLEX doors are also taken off their parent sprite and
// given a height of 0 of their own.
void DungeonDoorController::HookUpLeaves() {
    for (DoorModule& leaf : doorModules) {
        leaf.sprite = leaf.animator->Sprite();
        leaf.sprite->depthUsesTrimmedBounds = true;
        leaf.sprite->UpdateZDepth();
        leaf.animator->AnimationCompleted.Add<&DungeonDoorController::OnAnimationCompleted>(this);
        leaf.rigidbody = leaf.animator->specRigidbody();
        if (!leaf.rigidbody) continue;
        leaf.rigidbody->OnEnterTrigger.Add<&DungeonDoorController::OnEnterTrigger>(this);
        leaf.rigidbody->OnTriggerCollision.Add<&DungeonDoorController::OnStayInTrigger>(this);
        leaf.rigidbody->OnRigidbodyCollision.Add<&DungeonDoorController::OnRigidbodyCollision>(this);
    }
    // Comes after the loop because leaves without a stored sprite are passed over.
    UpdateDoorDepths();
    if (doorMode != DungeonDoorMode::COMPLEX || northSouth) return;
    for (const spkSpriteAnimator* bars : sealAnimators) {
        spkBaseSprite* sprite = bars ? bars->Sprite() : nullptr;
        if (!sprite) continue;
        if (sprite->attachParent) sprite->attachParent->DetachRenderer(sprite);
        sprite->automaticallyManagesDepth = true;
        sprite->depthUsesTrimmedBounds = false;
        sprite->HeightOffGround = 0;
    }
}

// --- Opening and closing ---

DungeonDoorController* DungeonDoorController::Nearest(Vector3 place, float reach) {
    // The reach shrinks to the distance of each closer door. With a reach of 5 and doors at 4, 2
    // and 3, it becomes 4, then 2, and the door at 3 is refused. A door exactly at the reach does
    // not count, the first of two equally near ones wins, and null means that none was close
    // enough.
    DungeonDoorController* nearest = nullptr;
    for (DungeonDoorController* door : FindAll<DungeonDoorController>(true)) {
        const float distance = Vector3::Distance(door->transform()->Position(), place);
        if (distance >= reach) continue;
        reach = distance;
        nearest = door;
    }
    return nearest;
}

// Opening it tells the other peer again, where it is open already.
static const PlayerEvent<Vector3> s_open({2656614127, 746643392}, [](Vector3 place) {
    if (DungeonDoorController* door = DungeonDoorController::Nearest(place, 5)) door->OpenForNet();
});

// The other peer may have seen the end of a fight earlier, or shot at a lock that this one has missed.
void DungeonDoorController::OpenForNet() {
    // Open refuses a sealed door, so the wish is noted here and UnsealInternal opens the door when
    // the seal goes.
    if (isSealed) m_wasOpenWhenSealed = true;
    // Has to precede Open, which also refuses a locked door.
    Unlock();
    if (!IsOpen()) Open(false);
}

// Does nothing if the door is already open, which ends the exchange of messages between peers. The
// side is not sent: a peer opens its own door with flipped as false.
void DungeonDoorController::Open(bool flipped) {
    if (OnlyUnseals() || isSealed || isLocked || m_isDestroyed || m_open) return;
    Audio::Post("play_OBJ_door_open_01", gameObject());
    SetState(true, flipped);
    if (doorClosesAfterEveryOpen) StartRoutine(DelayedReclose());
    s_open.Tell(transform()->Position());
}

// Works on a locked door too, and SealInternal relies on it to shut the leaves before the bars. A
// door marked as destroyed stays as it is.
void DungeonDoorController::Close() {
    if (!OnlyUnseals() && !m_isDestroyed && m_open) SetState(false, false);
}

// Both fields are set before the loop because CloseLeaf reads m_openIsFlipped and the depth
// routines read m_open.
void DungeonDoorController::SetState(bool openState, bool flipped) {
    if (openState) hasEverBeenOpen = true;
    TriggerPersistentVFXClear();
    m_open = openState;
    // Closing leaves this alone, so that the closing clip and the mirroring match the side to
    // which the door was opened.
    if (openState) m_openIsFlipped = flipped;
    for (int i = 0; i < std::ssize(doorModules); ++i) {
        const DoorModule& leaf = doorModules[i];
        if (!northSouth && leaf.horizontalFlips && leaf.sprite) leaf.sprite->SetFlipX(m_openIsFlipped);
        if (openState)
            OpenLeaf(i, flipped);
        else
            CloseLeaf(i);
    }
    TellRenderer();
}

// Clips are named after the side from which players usually come.
static std::string ClipForSide(std::string name, bool isFromOtherSide) {
    // Only the first "_north" is exchanged: "open_north" becomes "open_south" for the other side.
    // A name without it comes back unchanged, so such a leaf plays the same clip both ways.
    const std::string usual = "_north", other = "_south";
    size_t at = isFromOtherSide ? name.find(usual) : std::string::npos;
    return at == std::string::npos ? name : name.replace(at, usual.size(), other);
}

// A leaf without the named clip still loses its body and changes depth, so it can be passed all
// the same.
void DungeonDoorController::OpenLeaf(int index, bool flipped) {
    const DoorModule& leaf = doorModules[index];
    // A door may be opened again while it is still closing. The handler left from that would
    // otherwise take the end of the opening clip for the end of closing and undo the mirroring.
    leaf.animator->AnimationCompleted.Remove<&DungeonDoorController::OnCloseAnimationCompleted>(this);
    spkSpriteAnimationClip* clip =
        leaf.animator->GetClipByName(ClipForSide(leaf.openAnimationName, northSouth && flipped));
    if (clip) leaf.animator->Play(clip);
    for (spkSpriteAnimator* shadow : leaf.AOAnimatorsToDisable)
        if (shadow) shadow->PlayAndDisableObject();
    if (leaf.rigidbody) leaf.rigidbody->SetEnabled(false);
    // The first leaf of a sideways door is the top one, which ends at kTopHeight instead of its
    // openDepth.
    AnimationDepthLerp(index, leaf.openDepth, clip, index == 0 && !northSouth);
}

void DungeonDoorController::CloseLeaf(int index) {
    const DoorModule& leaf = doorModules[index];
    spkSpriteAnimationClip* clip =
        leaf.animator->GetClipByName(ClipForSide(leaf.closeAnimationName, northSouth && m_openIsFlipped));
    if (clip) {
        leaf.animator->Play(clip);
        leaf.animator->AnimationCompleted.Add<&DungeonDoorController::OnCloseAnimationCompleted>(this);
    } else {
        // Without a closing clip there is no end to wait for, so the leaf jumps to its first
        // frame.
        leaf.animator->StopAndResetFrame();
    }
    for (spkSpriteAnimator* shadow : leaf.AOAnimatorsToDisable) {
        if (!shadow) continue;
        // Opening disabled these objects after their clip, so they are switched on before their
        // frame is reset.
        shadow->gameObject()->SetActive(true);
        shadow->StopAndResetFrame();
    }
    if (leaf.rigidbody) BecomeSolid(leaf.rigidbody);
    AnimationDepthLerp(index, leaf.closedDepth, clip, false);
}

// Runs once per closing and takes itself off, or it would also answer to later clips. The
// mirroring is undone only now because the closing clip still has to be seen from the side to
// which the leaf swung.
void DungeonDoorController::OnCloseAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    animator->AnimationCompleted.Remove<&DungeonDoorController::OnCloseAnimationCompleted>(this);
    if (animator->Sprite()->FlipX()) animator->Sprite()->SetFlipX(false);
}

// The passage is lit, or not, with the rooms that are known.
void DungeonDoorController::TellRenderer() const {
    Pixelator* pixelator = Pixelator::Instance();
    if (!pixelator) return;
    for (RoomHandler* room : {upstreamRoom.Get(), downstreamRoom.Get()})
        if (room && room->visibility() != RoomHandlerVisibilityStatus::OBSCURED)
            pixelator->ProcessRoomAdditionalExits(ToIntVector2(transform()->Position()), room, false);
}

Routine DungeonDoorController::DelayedReclose() {
    // Gives the player a moment to step in, then looks once a frame until no leaf overlaps the
    // primary player. If something else has closed the door meanwhile, Close finds m_open false
    // and does nothing.
    co_await Seconds(0.1f);
    while (IsLocalPlayerInside()) co_await NextFrame();
    Close();
}

// Asks the physics engine about each collider of each leaf body. Players other than the primary
// one do not keep the door open.
bool DungeonDoorController::IsLocalPlayerInside() const {
    for (const DoorModule& leaf : doorModules) {
        if (!leaf.rigidbody) continue;
        for (PixelCollider* collider : leaf.rigidbody->PixelColliders) {
            for (const SpeculativeRigidbody* body : PhysicsEngine::Instance()->GetOverlappingRigidbodies(collider)) {
                const auto* player = body ? body->GetComponent<PlayerController>() : nullptr;
                if (player && player->IsPrimaryPlayer()) return true;
            }
        }
    }
    return false;
}

// --- Who touches it ---

void DungeonDoorController::OnEnterTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* leaf,
                                           CollisionData* collision) {
    // A trigger brings no normal that is used here, so the way from the player to the leaf stands
    // in for it. A player at (0, 0) and a leaf at (0, 2) give (0, 2), which is not scaled to
    // length 1.
    CheckForPlayerCollision(other, leaf->UnitCenter() - other->UnitCenter(), Contact::EnterTrigger);
}

void DungeonDoorController::OnStayInTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* leaf,
                                            CollisionData* collision) {
    CheckForPlayerCollision(other, leaf->UnitCenter() - other->UnitCenter(), Contact::StayInTrigger);
}

void DungeonDoorController::OnRigidbodyCollision(CollisionData* collision) {
    SpeculativeRigidbody* other = collision->OtherRigidbody;
    CheckForPlayerCollision(other, collision->Normal, Contact::Collision);
    // A seal protects the lock from shots. The body may be null, which CheckForPlayerCollision
    // tests only for itself.
    if (isSealed || !isLocked || !other) return;
    bool isKeyBullet = other->GetComponent<DuzEvudir>();
    // Either component unlocks the door, but only DuzEvudir goes on to open it and to count in the
    // statistics.
    if (isKeyBullet || other->GetComponent<KeyProjModifier>()) Unlock();
    if (!isKeyBullet) return;
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::DOORS_UNLOCKED_WITH_KEY_BULLETS, 1);
    Open(IsFlipped(collision->Normal));
    // Set after Open, which refuses a destroyed door. From here on Close refuses as well, so the
    // door stays open for good.
    m_isDestroyed = true;
}

static bool IsSinglePlay() { return !GameNetPortal::IsMultiplayerMode() && !GameManager::IsLocalCoop(); }

// Alone, a player opens the door by any touch. With a partner, the door opens at once only if
// MayOpenWithPartner agrees, the contact is not a mere stay in the trigger and the gap is at most
// 0.5. Otherwise the arrow routine takes over.
void DungeonDoorController::CheckForPlayerCollision(SpeculativeRigidbody* other, Vector2 normal, Contact contact) {
    auto* player = other ? other->GetComponent<PlayerController>() : nullptr;
    if (isSealed || isLocked || !player || IsOpen()) return;
    constexpr float kReach = 0.5f;
    if (!IsSinglePlay() && (!MayOpenWithPartner(player, contact) || contact == Contact::StayInTrigger ||
                            GetDistanceToPlayer(other) > kReach)) {
        StartRoutine(DoCoopArrowWhilePlayerIsNear(player));
        return;
    }
    LetIn(IsFlipped(normal));
}

// The partner needs handling only where a fight may shut the players apart, so this stops after
// opening unless both rooms are known and at least one of them will seal on entry.
void DungeonDoorController::LetIn(bool flipped) {
    const bool isOnline = GameNetPortal::IsMultiplayerMode();
    Open(flipped);
    OrvikInput::DoVibrationForAllPlayers(Vibration::Time::Quick, Vibration::Strength::Light);
    const DungeonDoorController& passage =
        isOnline && parentDoor ? *parentDoor : *this;  // it may have a door at each end
    if (IsSinglePlay() || !passage.downstreamRoom || !passage.upstreamRoom) return;
    if (!passage.upstreamRoom->WillSealOnEntry() && !passage.downstreamRoom->WillSealOnEntry()) return;
    if (isOnline)
        HandleNetPlayers(flipped);
    else
        HandleCoopPlayers(flipped);
}

// --- Depth ---

void DungeonDoorController::UpdateDoorDepths() {
    for (int i = 0; i < std::ssize(doorModules); ++i) {
        const DoorModule& leaf = doorModules[i];
        // A running routine owns the height of its leaf, and a second one would pull against it.
        if (leaf.isLerping || !leaf.sprite) continue;
        float target = m_open ? leaf.openDepth : leaf.closedDepth;
        if (!northSouth && !leaf.sprite->depthUsesTrimmedBounds) target = kTopHeight;
        // The exact comparison works because DepthLerp ends by assigning the target itself, so a
        // leaf at rest starts no new routine.
        if (leaf.sprite->HeightOffGround != target) StartRoutine(DepthLerp(i, target, 1, i == 0 && !northSouth));
    }
}

void DungeonDoorController::AnimationDepthLerp(int leafIndex, float targetDepth, const spkSpriteAnimationClip* clip,
                                               bool isTopLeaf) {
    // Depth changes for as long as the clip lasts: 24 frames at 12 a second take 2 seconds.
    // Without a clip it takes 1 second.
    float duration = clip ? clip->frames.size() / clip->fps : 1;
    StartRoutine(DepthLerp(leafIndex, targetDepth, duration, isTopLeaf));
}

Routine DungeonDoorController::DepthLerp(int leafIndex, float targetDepth, float duration, bool isTopLeaf) {
    const Ref<spkBaseSprite> sprite = doorModules[leafIndex].sprite;
    // Leaves before isLerping is set, since nothing would clear it again.
    if (!sprite) co_return;
    // A closing leaf stands upright from the start, while an opening one takes its
    // openPerpendicular only at the end.
    if (!m_open) sprite->SetIsPerpendicular(true);
    doorModules[leafIndex].isLerping = true;
    const float startDepth = sprite->HeightOffGround;
    // m_open is read afresh at each step. The top leaf of an opening door skips the gradual
    // change: its trimmed bounds go off and it sits at -5.25 from the first step.
    co_await Over(duration, [&](float part) {
        sprite->HeightOffGround = Mathf::Lerp(startDepth, targetDepth, part);
        if (m_open && isTopLeaf) {
            sprite->depthUsesTrimmedBounds = false;
            sprite->HeightOffGround = kTopHeight;
        }
        sprite->UpdateZDepth();
    });
    // Puts the leaf exactly on its resting height. The flag stays off once a top leaf has been
    // opened, so that leaf rests at kTopHeight after closing too.
    sprite->HeightOffGround = sprite->depthUsesTrimmedBounds ? targetDepth : kTopHeight;
    sprite->UpdateZDepth();
    if (m_open) sprite->SetIsPerpendicular(doorModules[leafIndex].openPerpendicular);
    doorModules[leafIndex].isLerping = false;
}

// --- Places ---

Rect DungeonDoorController::GetSRBBoundingBox() const {
    constexpr float kFar = std::numeric_limits<float>::max();
    // The corners start inside out, so the first body replaces both. Bodies from (0, 0) to (1, 2)
    // and from (1, 0) to (2, 2) give a box from (0, 0) to (2, 2).
    Vector2 low(kFar, kFar), high(-kFar, -kFar);
    for (const DoorModule& leaf : doorModules) {
        if (!leaf.rigidbody) continue;
        low = Vector2::Min(low, leaf.rigidbody->UnitBottomLeft());
        high = Vector2::Max(high, leaf.rigidbody->UnitTopRight());
    }
    return Rect::FromMinMax(low, high);
}

// Measures between the two boxes and not their centres, so standing near one end of a wide door
// counts as near.
float DungeonDoorController::GetDistanceToPlayer(const SpeculativeRigidbody* playerRigidbody) const {
    Rect box = GetSRBBoundingBox();
    return OrvikMathCollege::DistBetweenRectangles(box.Min(), box.Size(), playerRigidbody->UnitBottomLeft(),
                                                   playerRigidbody->UnitDimensions());
}

// Centres at (4, 6) and (4, 8) average to (4, 7), and a sideways door lowers that to (4, 6.625).
// Without bodies the door's own position serves, with the same drop.
Vector2 DungeonDoorController::GetSRBAveragePosition() const {
    constexpr float kSidewaysDrop = 0.375f;
    Vector2 sum;
    int count = 0;
    for (const DoorModule& leaf : doorModules) {
        if (!leaf.rigidbody) continue;
        sum += leaf.rigidbody->UnitCenter();
        ++count;
    }
    Vector2 average = count > 0 ? sum / count : Vector2(transform()->Position());
    return northSouth ? average : average - Vector2(0, kSidewaysDrop);
}

// Uses the sprites as the animators give them, so it needs neither bodies nor HookUpLeaves.
Vector2 DungeonDoorController::GetModuleAveragePosition() const {
    Vector2 sum;
    for (const DoorModule& leaf : doorModules) sum += leaf.animator->Sprite()->WorldCenter();
    return doorModules.empty() ? Vector2(transform()->Position()) : sum / doorModules.size();
}

float DungeonDoorController::DistanceToNearestPlayer() const {
    // Infinity for a door without bodies makes every player count as far away in UpdateLock.
    bool hasBodies = std::ranges::any_of(doorModules, [](const DoorModule& leaf) { return leaf.rigidbody != nullptr; });
    return hasBodies ? DistanceToPlayers(GetSRBAveragePosition()) : Mathf::Infinity;
}
