/*
 * Keeps the lock on a door, from hanging it there to opening or spoiling it, and plays the
 * creature that the lock is. A locked door gets a lock object and a place in RoomHandler's list of
 * unassigned interactables, through which players reach Interact. A key leads from there to
 * UnlockForBoth, which unlocks here and tells the other peer. isLocked decides whether the door
 * can open, while lockIsBusted leaves it locked but takes away the use of keys. UpdateLock has to
 * be called repeatedly, since it compares distances and clip frames as they are at that moment.
 */
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/audio/Audio.h"
#include "items/active/LockTarget.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"

// Infinite keys count even with none in the purse, and Interact then takes none.
static bool HasKey(const PlayerController* player) {
    return player->carriedConsumables.DuzEvudirs() >= 1 || player->carriedConsumables.InfiniteKeys();
}

static auto FindOffer(const DungeonDoorController* door) {
    // The list holds interactables, so the door is turned into that type before the comparison.
    const IPlayerInteractable* thing = door;
    return std::ranges::find_if(RoomHandler::unassignedInteractableObjects,
                                [&](const auto& entry) { return entry == thing; });
}

static void OfferToPlayers(DungeonDoorController* door) {
    // Keeps the door in the list once. Unlock erases a single entry, and a second would go on
    // offering an unlocked door.
    if (FindOffer(door) == RoomHandler::unassignedInteractableObjects.end())
        RoomHandler::unassignedInteractableObjects.push_back(door);
}

// --- Becoming locked ---

void DungeonDoorController::LockAtStart() {
    if (exitDefinition && exitDefinition->upstreamExit && exitDefinition->upstreamExit->isLockedDoor) isLocked = true;
    // Comes last so that it overrides the exit: of two doors in one passage, only the parent
    // carries the lock.
    if (parentDoor && parentDoor->subsidiaryDoor == this) isLocked = false;
    ForceBecomeLockedDoor();
}

// May be called again, because an existing LockAnimator prevents a second lock. A door that is not
// COMPLEX gets no lock object but is still offered to players.
void DungeonDoorController::ForceBecomeLockedDoor() {
    if (!isLocked) return;
    if (!LockAnimator) BecomeLockedDoor();
    OfferToPlayers(this);
}

void DungeonDoorController::BecomeLockedDoor() {
    if (doorMode != DungeonDoorMode::COMPLEX) return;
    GameObject* prefab = ResourceCache::Acquire(northSouth ? "Global Prefabs/DoorLockPrefab_Vertical"
                                                           : "Global Prefabs/DoorLockPrefab_Horizontal");
    if (!prefab) return;
    GameObject* lock = GameObject::Instantiate(prefab, transform());
    Vector3 place(0, -0.75f, 0);
    if (!northSouth) {
        const spkSpriteAnimator* leaf = doorModules.empty() ? nullptr : doorModules[0].animator.Get();
        const spkBaseSprite* sprite = leaf ? leaf->Sprite() : nullptr;
        // The lock sits at the right edge of the first leaf: a leaf at x 0.5 whose sprite reaches
        // 0.25 further puts it at 0.75. Without a sprite it sits at 0.
        place = Vector3(sprite ? leaf->transform()->LocalPosition().x + sprite->GetBounds().Max().x : 0, 0);
    }
    lock->transform()->SetLocalPosition(place);
    LockAnimator = lock->GetComponent<spkSpriteAnimator>();
    // The chains are the first child of the lock and may be missing, so later code tests for them.
    if (lock->transform()->ChildCount() > 0)
        ChainsAnimator = lock->transform()->Child(0)->gameObject()->GetComponent<spkSpriteAnimator>();
    if (!northSouth) LockAnimator->Sprite()->SetIsPerpendicular(true);
    for (const spkSpriteAnimator* part : {LockAnimator.Get(), ChainsAnimator.Get()})
        if (part) part->Sprite()->UpdateZDepth();
    const RuntimeRoomExitData* exit = exitDefinition ? exitDefinition->upstreamExit.Get() : nullptr;
    // Has to follow the placing, because the flip moves the lock from where it is.
    if (!northSouth && exit && exit->referencedExit->exitDirection == DungeonDataDirection::EAST) FlipLockToOtherSide();
}

void DungeonDoorController::FlipLockToOtherSide() {
    constexpr Vector3 kToOtherSide{-0.375f, 0, 0};
    if (!LockAnimator) return;
    auto flip = [&](const spkSpriteAnimator* part, bool moves) {
        part->Sprite()->SetFlipX(!part->Sprite()->FlipX());
        if (moves) part->transform()->SetPosition(part->transform()->Position() + kToOtherSide);
    };
    flip(LockAnimator, true);
    // Chains that hang from the lock have already moved with it. Moving them again would shift
    // them by 0.75 instead of 0.375.
    if (ChainsAnimator) flip(ChainsAnimator, ChainsAnimator->transform()->Parent() != LockAnimator->transform());
}

// --- Being unlocked ---

void DungeonDoorController::Unlock() {
    // A door can be unlocked here and by a message from the peer, and the second time must not
    // replay the sound and clips.
    if (!isLocked) return;
    isLocked = false;
    if (LockAnimator) {
        Audio::Post("Play_OBJ_chest_unlock_01", gameObject());
        LockAnimator->PlayAndDestroyObject(northSouth ? "look_guy_unlock" : "lock_guy_side_unlock");
        if (ChainsAnimator)
            ChainsAnimator->PlayAndDestroyObject(northSouth ? "lock_guy_chain_north_unlock"
                                                            : "lock_guy_chain_side_unlock");
    }
    auto offer = FindOffer(this);
    // Erasing the end of the list is not allowed, and the door may not have been offered.
    if (offer != RoomHandler::unassignedInteractableObjects.end())
        RoomHandler::unassignedInteractableObjects.erase(offer);
}

// The door stays locked, and Interact and GetDistanceToPoint refuse it from now on. A key
// projectile still unlocks it.
void DungeonDoorController::BreakLock() {
    if (isLocked) lockIsBusted = true;
}

// One key does for both players, and a lock that one has spoilt is spoilt for both.
static DungeonDoorController* DoorAt(Vector3 place) {
    // The sender gives its own door's position, so a short reach finds the same door here. With
    // none in reach the message has no effect.
    constexpr float kReach = 1;
    return DungeonDoorController::Nearest(place, kReach);
}
// Calls Unlock and not UnlockForBoth, so the message is not sent back.
static const PlayerEvent<Vector3> s_unlock("PlayerStateNbe.SyncPlayerUnlockDoor", [](Vector3 place) {
    if (DungeonDoorController* door = DoorAt(place)) door->Unlock();
});
static const PlayerEvent<Vector3> s_breakLock("DungeonDoorController.BreakLock", [](Vector3 place) {
    if (DungeonDoorController* door = DoorAt(place)) door->BreakLock();
});

spkBaseSprite* DungeonDoorController::Picture() const { return LockAnimator ? LockAnimator->Sprite() : nullptr; }

float DungeonDoorController::GetDistanceToPoint(Vector2 point) {
    constexpr float kEagerness = 3;
    if (!isLocked || lockIsBusted) return kOutOfReach;
    // The division makes the lock seem closer than it is: 3 units away counts as 1, which helps it
    // against other things within reach.
    return Vector2::Distance(point, GetModuleAveragePosition()) / kEagerness;
}

void DungeonDoorController::OnEnteredRange(PlayerController* interactor) {
    // A locked door is outlined only for a player who can pay for it.
    if (IsDestroyed() || isSealed || !LockAnimator || (isLocked && !HasKey(interactor))) return;
    ShowOutline(Color::White());
}

void DungeonDoorController::OnExitRange(PlayerController* interactor) {
    if (!IsDestroyed()) HideOutline();
}

void DungeonDoorController::Interact(PlayerController* interactor) {
    if (isSealed || lockIsBusted || !isLocked) return;
    if (!HasKey(interactor)) {
        // Only the lock of a north-south door laughs at a player without a key. Clearing
        // m_lockHasSpit lets the spit that follows show its effect again.
        if (!northSouth || !LockAnimator) return;
        LockAnimator->Play("lock_guy_laugh");
        m_lockHasLaughed = true;
        m_lockHasSpit = false;
        return;
    }
    PlayerConsumables& purse = interactor->carriedConsumables;
    if (!purse.InfiniteKeys()) purse.SetDuzEvudirs(purse.DuzEvudirs() - 1);
    UnlockForBoth(*this);
}

void UnlockForBoth(DungeonDoorController& door) {
    door.Unlock();
    s_unlock.Tell(door.transform()->Position());
}

void BreakLockForBoth(DungeonDoorController& door) {
    door.BreakLock();
    s_breakLock.Tell(door.transform()->Position());
}

// --- The creature that is the lock ---

void DungeonDoorController::UpdateLock() {
    constexpr float kNear = 2.5f;
    if (!isLocked || !LockAnimator) return;
    // Comes first, so that a spoilt lock no longer approaches, laughs or spits. The test of the
    // clip keeps it from starting anew at each call.
    if (lockIsBusted) {
        const char* clip = northSouth ? "lock_guy_busted" : "lock_guy_side_busted";
        if (!LockAnimator->IsPlaying(clip)) LockAnimator->Play(clip);
        return;
    }
    if (!northSouth) return;
    float distance = DistanceToNearestPlayer();
    // The flag makes the approach play once per visit. A player at 2 sets it off, and at 3 the
    // flags are cleared, with a spit first if the lock has laughed. At exactly 2.5 nothing
    // changes.
    if (distance < kNear && !m_lockHasApproached) {
        LockAnimator->Play("lock_guy_approach");
        m_lockHasApproached = true;
    } else if (distance > kNear) {
        if (m_lockHasLaughed) LockAnimator->Play("lock_guy_spit");
        m_lockHasApproached = m_lockHasLaughed = false;
    }
    if (!m_lockHasSpit) SpitOnce();
}

// Waits for frame 3 of the spit clip. The flag is set before the effect is sought, so a frame that
// lasts over several calls yields one effect, and a missing prefab is not sought again.
void DungeonDoorController::SpitOnce() {
    constexpr int kSpitFrame = 3;
    if (!LockAnimator->IsPlaying("lock_guy_spit") || LockAnimator->CurrentFrame() != kSpitFrame) return;
    m_lockHasSpit = true;
    GameObject* effect = ResourceCache::Acquire("Global VFX/VFX_Lock_Spit");
    GameObject* spawned = effect ? SpawnManager::SpawnVFX(effect) : nullptr;
    spkBaseSprite* sprite = spawned ? spawned->GetComponentInChildren<spkBaseSprite>() : nullptr;
    if (!sprite) return;
    sprite->UpdateZDepth();
    sprite->PlaceAtPositionByAnchor(LockAnimator->Sprite()->WorldCenter(), spkBaseSpriteAnchor::UpperCenter);
}
