/*
 * Decides whether the drill can be used and what it does to the target in reach. A chest starts
 * the fight, while a breakable mimic, a lock or a door is dealt with on the spot. CanBeUsed and
 * DoOwnersEffect each ask FindLockTarget anew, so the target isn't handed from one to the other.
 */
#include "items/shops/PaydayDrillItem.h"

#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/ItemState.h"
#include "items/active/LockTarget.h"
#include "items/loot/Chest.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/InteractableLock.h"
#include "world/breakables/MajorBreakable.h"

RECORD(DrillWaveDefinition, MinEnemies, MaxEnemies);
CLASS(PaydayDrillItem, PlayerItem, DrillVFXPrefab, VFXDustPoof, DisappearDrillPoof, GenericFallbackCombatRoom,
      DelayPreExpansion, DelayPostExpansionPreEnemies, D_Quality_Waves, C_Quality_Waves, B_Quality_Waves,
      A_Quality_Waves, S_Quality_Waves);
STATE(PaydayDrillItem, HasSetOrder, ID01, ID02, ID03);

bool PaydayDrillItem::CanBeUsed(PlayerController* user) {
    const RoomHandler* room = user ? user->CurrentRoom() : nullptr;
    // PrepareFight sets CompletelyPreventLeaving on a room made for a fight, so no other drill can
    // be used there while it is set.
    if (!room || room->CompletelyPreventLeaving || room->area->PrototypeLostWoodsRoom) return false;
    return FindLockTarget(user) && PlayerItem::CanBeUsed(user);
}

void PaydayDrillItem::DoOwnersEffect(PlayerController* user) {
    constexpr float kBreakingDamage = 1000;
    GameObject* speaker = GameManager::Instance()->gameObject();
    Audio::Post("Play_OBJ_paydaydrill_start_01", speaker);
    IPlayerInteractable* target = FindLockTarget(user);
    if (auto* chest = dynamic_cast<Chest*>(target)) {
        // A mimic without a majorBreakable can't be damaged here, so it is fought for like a real
        // chest.
        if (!chest->IsMimic() || !chest->majorBreakable()) return BeginFight(chest, user);
        chest->majorBreakable()->ApplyDamage(kBreakingDamage, {}, false, false, true);
    } else if (auto* lock = dynamic_cast<InteractableLock*>(target)) {
        lock->ForceUnlock();
        Audio::Post("m_OBJ_lock_pick_01", speaker);
    } else if (auto* door = dynamic_cast<DungeonDoorController*>(target)) {
        UnlockForBoth(*door);
        Audio::Post("m_OBJ_lock_pick_01", speaker);
    }
}
