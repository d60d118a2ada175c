/*
 * Waits for the room around it to be seen and then records the pickup ids of all players in a
 * static list. WhenStarted subscribes to the room, and the first event runs Cache, which
 * unsubscribes again. The list is shared, so a later manager replaces what an earlier one stored.
 */
#include "world/SynercacheManager.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(SynercacheManager, OrvikBehaviour, TriggersOnMinimapVisibility);

void SynercacheManager::WhenStarted() {
    m_room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(IntXY(transform()->Position()));
    // Outside a room nothing is subscribed, and only a direct call can fill the list.
    if (!m_room) return;
    if (TriggersOnMinimapVisibility) m_room->OnRevealedOnMap.Add<&SynercacheManager::Cache>(this);
    m_room->BecameVisible.Add<&SynercacheManager::HandleBecameVisible>(this);
}

void SynercacheManager::Cache() {
    // Both events may lead here, so the flag lets only the first call through.
    if (std::exchange(m_synercached, true)) return;
    LastCachedSynergyIDs.clear();
    if (m_room) {
        m_room->OnRevealedOnMap.Remove<&SynercacheManager::Cache>(this);
        m_room->BecameVisible.Remove<&SynercacheManager::HandleBecameVisible>(this);
    }
    auto remember = [](const auto& pickups) {
        for (const auto& pickup : pickups)
            if (pickup) LastCachedSynergyIDs.push_back(pickup->PickupObjectId);
    };
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        remember(player->passiveItems);
        remember(player->activeItems);
        if (player->inventory) remember(player->inventory->AllGuns());
    }
}
