/*
 * Tries a lock, a locked door or a locked chest beside the player, and one random draw decides
 * whether it opens or breaks. FindLockTarget picks the nearest interactable and CanBeOpened judges
 * it. The item asks them twice: in CanBeUsed, to allow the press, and again in DoOwnersEffect, to
 * find what to work on. The draw happens only where the owner plays, so the results for locks and
 * doors go through functions that also act where the partner plays.
 */
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/active/LockTarget.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/InteractableLock.h"

// A null target fails all three casts and gives false. Locks and chests have to belong to the
// given room, while a door is judged by its own state alone.
static bool CanBeOpened(IPlayerInteractable* target, const RoomHandler* room) {
    if (const auto* lock = dynamic_cast<InteractableLock*>(target))
        return !lock->IsBusted && lock->IsLocked && !lock->HasBeenPicked &&
               lock->lockMode == InteractableLock::InteractableLockMode::NORMAL &&
               GetAbsoluteRoom(lock->transform()->Position()) == room;
    if (const auto* door = dynamic_cast<DungeonDoorController*>(target))
        return door->doorMode == DungeonDoorControllerDungeonDoorMode::COMPLEX && door->isLocked && !door->lockIsBusted;
    if (const auto* chest = dynamic_cast<Chest*>(target))
        return chest->GetAbsoluteParentRoom() == room && chest->IsLocked && !chest->IsLockBroken;
    return false;
}

IPlayerInteractable* FindLockTarget(PlayerController* user) {
    const RoomHandler* room = user ? user->CurrentRoom() : nullptr;
    // Only the nearest interactable within 1 is looked at. When something else lies nearer than
    // the lock, the result is null.
    IPlayerInteractable* target = room ? room->GetNearestInteractable(user->CenterPosition(), 1, user) : nullptr;
    return CanBeOpened(target, room) ? target : nullptr;
}

namespace {
// Opens a lock without a key, or spoils it.
class LockpicksItem : public PlayerItem {
public:
    float ChanceToUnlock = 0.2f;
    float MasterOfUnlocking_ChanceToUnlock = 0.8f;

    bool CanBeUsed(PlayerController* user) override {
        if (!user || !user->CurrentRoom()) return false;
        bool isMaster = user->HasActiveBonusSynergy(CustomSynergyType::MASTER_OF_UNLOCKING);
        // Stores the new state and compares it with the old one in one step, so the picture is set
        // only when the synergy has come or gone.
        if (isMaster != std::exchange(m_isTransformed, isMaster))
            sprite()->SetSprite(isMaster ? "lockpicks_upgrade_001" : "lockpicks_001");
        return FindLockTarget(user) && PlayerItem::CanBeUsed(user);
    }

protected:
    void DoOwnersEffect(PlayerController* user) override {
        bool isMaster = user->HasActiveBonusSynergy(CustomSynergyType::MASTER_OF_UNLOCKING);
        // The comparison is strict: at a chance of 0.2, a draw of 0.15 opens and a draw of 0.2
        // breaks the lock. With the synergy, 0.79 still opens.
        bool isOpened = (isMaster ? MasterOfUnlocking_ChanceToUnlock : ChanceToUnlock) > Random::Value();
        IPlayerInteractable* target = FindLockTarget(user);
        if (!target) return;
        const char* failure = "Play_OBJ_purchase_unable_01";
        if (auto* lock = dynamic_cast<InteractableLock*>(target)) {
            // Set whichever way the draw went, so CanBeOpened refuses this lock from now on: it
            // gets one try.
            lock->HasBeenPicked = true;
            isOpened ? lock->ForceUnlock() : BreakLockForBoth(*lock);
        } else if (auto* door = dynamic_cast<DungeonDoorController*>(target)) {
            isOpened ? UnlockForBoth(*door) : BreakLockForBoth(*door);
        } else if (auto* chest = dynamic_cast<Chest*>(target)) {
            isOpened ? chest->ForceUnlock() : chest->BreakLock();
            failure = "Play_WPN_gun_empty_01";
        }
        Audio::Post(isOpened ? "Play_OBJ_lock_pick_01" : failure, gameObject());
    }

private:
    bool m_isTransformed = false;  // shows that its owner is a master
};
CLASS(LockpicksItem, PlayerItem, ChanceToUnlock, MasterOfUnlocking_ChanceToUnlock);
}  // namespace
