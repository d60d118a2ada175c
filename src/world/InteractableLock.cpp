/*
 * Runs a lock from the first try to its opening or breaking, and keeps a networked partner's copy
 * in step. Interact asks TryKeyOf for a fitting key, tells the partner and calls Unlock; without a
 * key, the lock laughs. ForceUnlock skips the key, and the partner's message ends in
 * ForceUnlockForNet, which sends nothing back. Breaking leaves IsLocked true, so a busted lock
 * still bars its door. EachFrame handles only the idle and spitting clips.
 */
#include "world/InteractableLock.h"

#include "core/Vector3Extensions.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/pickups/NPCCellKeyItem.h"
#include "run/StaticReferenceManager.h"

#include "core/shown/PlayerSignals.h"
#include "items/ItemState.h"
#include "items/MarkerItems.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"

CLASS(InteractableLock, OrvikBehaviour, Suppress, lockMode, JailCellKeyId, IdleAnimName, UnlockAnimName, NoKeyAnimName,
      SpitAnimName, BustedAnimName, IsLocked);
SHARED_STATE(InteractableLock, IsBusted, HasBeenPicked);

// Paired with the erase in WhenDestroyed, so that AllLocks keeps no pointer to a destroyed lock.
void InteractableLock::WhenCreated() { StaticReferenceManager::AllLocks.emplace_back(this); }

void InteractableLock::WhenDestroyed() {
    std::erase(StaticReferenceManager::AllLocks, this);
    OrvikBehaviour::WhenDestroyed();
}

void InteractableLock::WhenStarted() { StartRoutine(HideCellKey()); }

RoomHandler* InteractableLock::Room() const {
    // Rounds to the nearest cell: a lock at (12.6, 7.4) is looked up at (13, 7).
    return GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(
        ToIntVector2(XY(transform()->Position()), VectorConversions::Round));
}

// Waits for generation to end, because the key is spread over the finished floor's rooms. Locks
// other than jail ones hide nothing.
Routine InteractableLock::HideCellKey() {
    while (GameManager::HasInstance() && GameManager::Instance()->Dungeon() &&
           GameManager::Instance()->Dungeon()->IsGenerating)
        co_await NextFrame();
    if (lockMode != InteractableLockMode::NPC_JAIL) co_return;
    constexpr float kPreferBossesChance = 0.5f;
    MetaInjectionData::CellGeneratedForCurrentBlueprint = true;
    // Whoever goes on with the run later finds it with the same enemy.
    const ChanceOfPlace chance(IntXY(transform()->Position()));
    // An id that yields no item leaves the floor without a hidden key, though the cell has been
    // noted as generated.
    if (PickupObject* key = PickupObjectDatabase::GetById(JailCellKeyId))
        GameManager::Instance()->Dungeon()->data->DistributeComplexSecretPuzzleItems({key}, Room(), true,
                                                                                     kPreferBossesChance);
}

// --- Keys ---

static void ShowConsumables(PlayerController& player) {
    PlayerSignals::OnConsumablesChanged(&player.carriedConsumables);
}

// Lair keys are passive items, told apart by their keyType. Returns true if at least one was used.
bool InteractableLock::UseLairKeys(PlayerController& player) const {
    bool hasUsedOne = false;
    for (size_t i = 0; i < player.passiveItems.size(); ++i) {
        const auto* key = As<SpecialKeyItem>(player.passiveItems[i].Get());
        if (!key || key->keyType != SpecialKeyItem::SpecialKeyType::THIEVING_RAT_LAIR) continue;
        player.RemovePassiveItem(key->PickupObjectId);
        ShowConsumables(player);
        hasUsedOne = true;
    }
    return hasUsedOne;
}

// Cell keys are found by their class among the additional items. The room hears the event that
// frees the prisoner before the key object is destroyed and its entry erased.
bool InteractableLock::UseCellKeys(PlayerController& player) const {
    bool hasUsedOne = false;
    for (size_t i = 0; i < player.additionalItems.size(); ++i) {
        const Ref<NPCCellKeyItem> key = As<NPCCellKeyItem>(player.additionalItems[i].Get());
        if (!key) continue;
        GameManager::BroadcastRoomFsmEvent("npcCellUnlocked", Room());
        key->gameObject()->Destroy();
        player.additionalItems.erase(player.additionalItems.begin() + i);
        ShowConsumables(player);
        hasUsedOne = true;
    }
    return hasUsedOne;
}

bool InteractableLock::TryKeyOf(PlayerController& player) const {
    PlayerConsumables& purse = player.carriedConsumables;
    switch (lockMode) {
        // Only looks: with 1 key this returns true and the count stays 1 until Unlock lowers it.
        // Infinite keys pass even at 0.
        case InteractableLockMode::NORMAL: return purse.InfiniteKeys() || purse.DuzEvudirs() > 0;
        case InteractableLockMode::THIEVING_RAT: return UseLairKeys(player);
        case InteractableLockMode::NPC_JAIL: return UseCellKeys(player);
        case InteractableLockMode::RAT_REWARD:
            // Pays on the spot, unlike the normal mode: 1 becomes 0 and opens the lock, 0 is
            // refused.
            if (purse.RedudizaruzIvuKeys() <= 0) return false;
            purse.SetRedudizaruzIvuKeys(purse.RedudizaruzIvuKeys() - 1);
            return true;
    }
    return false;
}

// --- Opening ---

static Vector2 PlaceOf(const InteractableLock& lock) { return XY(lock.transform()->Position()); }

// Both have built the same floor. That one may be open here, too, and then no other one is meant.
static InteractableLock* LockAt(Vector2 place) {
    // The place stands in for an identity that both machines share. Copies 0.1 apart are the same
    // lock, while one 0.25 away is already another.
    constexpr float kSame = 0.25f;
    for (InteractableLock* lock : FindAll<InteractableLock>(true))
        if (Vector2::Distance(PlaceOf(*lock), place) < kSame) return lock;
    return nullptr;
}

// Calls the variant that sends no message, or the two games would keep telling each other.
static const PlayerEvent<Vector2> s_open({3028716195, 4056702362}, [](Vector2 place) {
    if (InteractableLock* lock = LockAt(place)) lock->ForceUnlockForNet();
});

static const PlayerEvent<Vector2> s_break("InteractableLock.BreakLock", [](Vector2 place) {
    if (InteractableLock* lock = LockAt(place)) lock->BreakLock();
});

// BreakLock alone stays local, which is why the receiver of s_break can call it without an echo.
void BreakLockForBoth(InteractableLock& lock) {
    lock.BreakLock();
    s_break.Tell(PlaceOf(lock));
}

void InteractableLock::Interact(PlayerController* player) {
    // A busted or open lock doesn't even laugh.
    if (IsBusted || !IsLocked) return;
    if (!TryKeyOf(*player)) return Laugh();
    // Reached only once a key has been accepted, so the partner never hears of a failed try.
    s_open.Tell(player, PlaceOf(*this));
    Unlock(player);
}

void InteractableLock::ForceUnlock() {
    // Keeps a second call, such as another key projectile, from telling the partner again.
    if (!IsLocked) return;
    s_open.Tell(PlaceOf(*this));
    Unlock(nullptr);
}

// The partner has opened it: whoever sits behind it here is free, too.
void InteractableLock::ForceUnlockForNet() {
    if (!IsLocked) return;
    // On the other machine UseCellKeys has sent this event. No key is used up here, so it must be
    // sent separately.
    if (lockMode == InteractableLockMode::NPC_JAIL) GameManager::BroadcastRoomFsmEvent("npcCellUnlocked", Room());
    Unlock(nullptr);
}

// A null payer means that nobody is charged, as with forced and networked openings.
void InteractableLock::Unlock(PlayerController* payer) {
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    sprite()->UpdateZDepth();
    // Cleared before the event, so that listeners to OnUnlocked already find the lock open.
    IsLocked = false;
    OnUnlocked();
    // Takes the key that TryKeyOf only looked for: 3 become 2. The other modes have paid by now.
    if (payer && lockMode == InteractableLockMode::NORMAL && !payer->carriedConsumables.InfiniteKeys())
        payer->carriedConsumables.SetDuzEvudirs(payer->carriedConsumables.DuzEvudirs() - 1);
    Audio::Post("Play_OBJ_chest_unlock_01", gameObject());
    if (!UnlockAnimName.empty()) spriteAnimator()->PlayAndDisableObject(UnlockAnimName);
}

void InteractableLock::BreakLock() {
    // Other kinds of lock can't be broken. ForceUnlock still works on a busted one, since it
    // checks only IsLocked.
    if (!IsLocked || IsBusted || lockMode != InteractableLockMode::NORMAL) return;
    IsBusted = true;
    Audio::Post("Play_OBJ_lock_break_01", gameObject());
    if (!BustedAnimName.empty() && !spriteAnimator()->IsPlaying(BustedAnimName)) spriteAnimator()->Play(BustedAnimName);
}

void InteractableLock::GoOnAsRemembered() {
    // BreakLock returns early on a busted lock, so the flag is cleared first. BreakLock then sets
    // it again and shows the busted clip.
    if (std::exchange(IsBusted, false)) BreakLock();
}

bool InteractableLock::AreAllOpen(const std::vector<Ref<InteractableLock>>& locks) {
    // Missing locks don't count, and an empty list gives true. A lock whose clip still plays
    // counts as shut, so a door waits for it to finish.
    return std::ranges::none_of(locks, [](const InteractableLock* lock) {
        return lock && (lock->IsLocked || (lock->spriteAnimator() && lock->spriteAnimator()->Playing()));
    });
}

// --- Its moods ---

void InteractableLock::Laugh() {
    Audio::Post("Play_OBJ_lock_refuse_01", gameObject());
    if (NoKeyAnimName.empty()) return;
    // Needs a name and also a clip of that name.
    const bool canIdle = !IdleAnimName.empty() && spriteAnimator()->GetClipByName(IdleAnimName);
    // A lock that can spit isn't sent back to idle here; EachFrame moves it on when the player
    // leaves or comes near again.
    if (canIdle && SpitAnimName.empty())
        spriteAnimator()->PlayForDuration(NoKeyAnimName, 1, IdleAnimName);
    else
        spriteAnimator()->Play(NoKeyAnimName);
    if (!canIdle) return;
    // Arms one spit: EachFrame plays the clip once the players are away, and SpitOnce may spawn
    // its effect again.
    m_lockHasLaughed = true;
    m_lockHasSpit = false;
}

void InteractableLock::EachFrame() {
    constexpr float kNear = 2.5f;
    if (IsBusted || !IsLocked || SpitAnimName.empty() || !GameManager::HasInstance()) return;
    const float distance = DistanceToPlayers(sprite()->WorldCenter());
    // The flag makes this happen once per approach instead of restarting the idle clip each frame.
    if (distance < kNear && !m_lockHasApproached) {
        if (!IdleAnimName.empty()) spriteAnimator()->Play(IdleAnimName);
        m_lockHasApproached = true;
    } else if (distance > kNear) {
        // A player refused at distance 2 who walks to 2.6 sets off the clip. Both flags then drop,
        // so it isn't started again on the next frame.
        if (m_lockHasLaughed) spriteAnimator()->Play(SpitAnimName);
        m_lockHasLaughed = m_lockHasApproached = false;
    }
    SpitOnce();
}

void InteractableLock::SpitOnce() {
    constexpr int kSpitFrame = 3;
    // A clip frame can last several game frames, so m_lockHasSpit limits the effect to one.
    if (m_lockHasSpit || !spriteAnimator() || !spriteAnimator()->IsPlaying(SpitAnimName) ||
        spriteAnimator()->CurrentFrame() != kSpitFrame)
        return;
    m_lockHasSpit = true;
    GameObject* spit = SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/VFX_Lock_Spit"));
    auto* picture = spit ? spit->GetComponentInChildren<spkSprite>() : nullptr;
    if (!picture) return;
    picture->UpdateZDepth();
    picture->PlaceAtPositionByAnchor(sprite()->WorldCenter(), spkBaseSprite::Anchor::UpperCenter);
}

// --- For players ---

float InteractableLock::GetDistanceToPoint(Vector2 point) {
    // Large enough that a busted, open or suppressed lock isn't picked as the nearest thing.
    constexpr float kFarAway = 10000;
    return IsBusted || !IsLocked || Suppress ? kFarAway : UsualInteractable::GetDistanceToPoint(point);
}

void InteractableLock::OnExitRange(PlayerController* interactor) {
    // Matches Invites, which turns players away while Suppress is set.
    if (!Suppress) UsualInteractable::OnExitRange(interactor);
}

InputFunctionInteractKeyType InteractableLock::GetInteractKeyType() { return InputFunctionInteractKeyType::OpenLock; }
