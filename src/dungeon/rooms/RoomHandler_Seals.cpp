/*
 * Turns room events into shut and opened doors. ProcessRoomEvents takes a condition, finds the
 * matching actions in the prototype's list, or in two fixed rules for procedural rooms, and hands
 * them to HandleRoomAction, which seals, unseals or changes the light. SealRoom and UnsealRoom
 * share m_isSealed and npcSealState and walk the same doors, blockers and neighbouring secret
 * rooms before they report through OnSealChanged. Unsealing is also told to the other players, and
 * the receiver opens its room without telling it again.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/shown/Hud.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "run/GameManager.h"
#include "world/secrets/SecretRoomManager.h"

// --- What the prototype wants done ---

std::span<const RoomEventDefinition> RoomHandler::RoomEvents() const {
    if (!area->runtimePrototypeData) return {};
    return area->runtimePrototypeData->roomEvents;
}

void RoomHandler::ProcessRoomEvents(RoomEventTriggerCondition eventCondition) {
    // Procedural rooms don't look at the event list: conditions other than these two do nothing in
    // them.
    if (area->IsProceduralRoom) {
        if (eventCondition == RoomEventTriggerCondition::ON_ENEMIES_CLEARED)
            HandleRoomAction(RoomEventTriggerAction::UNSEAL_ROOM);
        if (eventCondition == RoomEventTriggerCondition::ON_ENTER_WITH_ENEMIES)
            HandleRoomAction(RoomEventTriggerAction::SEAL_ROOM);
        return;
    }
    for (const RoomEventDefinition& event : RoomEvents())
        if (event.condition == eventCondition) HandleRoomAction(event.action);
}

static const WorldEvent<std::string> s_unseal("GameRoomUnseal", EventPath::ToOthers, [](const std::string& netGuid) {
    if (RoomHandler* room = GameManager::GetRoomForNetID(netGuid)) room->UnsealRoom(false);
});

void RoomHandler::HandleRoomAction(RoomEventTriggerAction action) {
    constexpr float kDuration = 1, kGoalIntensity = 0.1f, kLightIntensity = 1;
    switch (action) {
        case RoomEventTriggerAction::SEAL_ROOM: SealRoom(); break;
        case RoomEventTriggerAction::UNSEAL_ROOM:
            // The guest may have shut himself in alone.
            if (!m_isSealed && GameNetPortal::IsHostClient()) s_unseal.Tell(NetGuid);
            // UnsealRoom tells nobody when it returns early for a room that is not sealed, so the
            // guest's case needs the separate message above.
            UnsealRoom(true);
            break;
        case RoomEventTriggerAction::BECOME_TERRIFYING_AND_DARK:
            BecomeTerrifyingDarkRoom(kDuration, kGoalIntensity, kLightIntensity, "Play_ENM_darken_world_01");
            break;
        case RoomEventTriggerAction::END_TERRIFYING_AND_DARK:
            EndTerrifyingDarkRoom(kDuration, kGoalIntensity, kLightIntensity, "Play_ENM_lighten_world_01");
            break;
    }
}

bool RoomHandler::HasLivingEnemies() const {
    return std::ranges::any_of(m_activeEnemies, [](const AIActor* enemy) {
        return enemy && !enemy->IgnoreForRoomClear && enemy->healthHaver()->IsAlive();
    });
}

bool RoomHandler::WillSealOnEntry() const {
    // Counted once here, because ON_ENTER seals without enemies while ON_ENTER_WITH_ENEMIES
    // depends on them.
    bool isAnyAlive = HasLivingEnemies();
    if (area->IsProceduralRoom) return isAnyAlive;
    return std::ranges::any_of(RoomEvents(), [&](const RoomEventDefinition& event) {
        return event.action == RoomEventTriggerAction::SEAL_ROOM &&
               (event.condition == RoomEventTriggerCondition::ON_ENTER ||
                (event.condition == RoomEventTriggerCondition::ON_ENTER_WITH_ENEMIES && isAnyAlive));
    });
}

bool RoomHandler::UnsealConditionsMet() const {
    if (area->IsProceduralRoom) return true;
    // A room that no victory opens has another way out.
    return RoomEventDefinition::DoesUnsealOnClear(RoomEvents()) ? !HasActiveEnemies(ActiveEnemyType::RoomClear)
                                                                : !m_isSealed;
}

// --- Shutting and opening ---

// Whether the door leads back to the entrance.
bool RoomHandler::LeadsBack(const DungeonDoorController& door) const {
    // Seen from a room at distance 3, a door to a room at 2 leads back; doors to rooms at 3 or 4,
    // or to no room, do not.
    const RoomHandler* other = door.upstreamRoom == this ? door.downstreamRoom : door.upstreamRoom;
    return other && other->distanceFromEntrance < distanceFromEntrance;
}

void RoomHandler::SealRoom() {
    if (m_isSealed) return;
    m_isSealed = true;
    Hud::OnPictureNeeded();
    for (DungeonDoorController* door : connectedDoors) {
        if (!door) continue;
        // A one-way door is shut whatever npcSealState says.
        bool staysOpen = !door->OneWayDoor && npcSealState == NPCSealState::SealNext && LeadsBack(*door);
        if (!staysOpen) door->DoSeal(this);
    }
    for (DungeonDoorSubsidiaryBlocker* blocker : standaloneBlockers)
        if (blocker) blocker->Seal();
    // The manager belongs to the secret room, so its cover is reached through the neighbours and
    // not through this room.
    for (const RoomHandler* room : connectedRooms)
        if (room->secretRoomManager) room->secretRoomManager->DoSeal();
    OnSealChanged(true);
}

void RoomHandler::UnsealDoor(DungeonDoorController& door) {
    // One sealed part is enough, or a blocker could stay shut beside an open door.
    bool isSealed = door.IsSealed() || (door.subsidiaryBlocker && door.subsidiaryBlocker->isSealed) ||
                    (door.subsidiaryDoor && door.subsidiaryDoor->IsSealed());
    if (!isSealed) return;
    // The one-way door itself is not unsealed, just the parts attached to it.
    if (door.OneWayDoor) {
        if (door.subsidiaryDoor) door.subsidiaryDoor->DoUnseal(this);
        if (door.subsidiaryBlocker) door.subsidiaryBlocker->Unseal();
        return;
    }
    // With neighbours at distances 2 and 4 and this room at 3, SealNext opens the door to 2 and
    // SealPrior the door to 4.
    if (npcSealState == NPCSealState::SealNext && !LeadsBack(door)) return;
    if (npcSealState == NPCSealState::SealPrior && LeadsBack(door)) return;
    door.DoUnseal(this);
}

void RoomHandler::UnsealRoom(bool isSnyc) {
    // SealNext and SealPrior pass even when m_isSealed is false, so doors can still be opened to
    // fit a changed state.
    if (npcSealState == NPCSealState::SealAll || (npcSealState == NPCSealState::SealNone && !m_isSealed)) return;
    if (isSnyc) s_unseal.Tell(NetGuid);
    m_isSealed = false;
    for (DungeonDoorController* door : connectedDoors)
        if (door) UnsealDoor(*door);
    for (DungeonDoorSubsidiaryBlocker* blocker : standaloneBlockers)
        if (blocker) blocker->Unseal();
    for (const RoomHandler* room : connectedRooms)
        if (room->secretRoomManager) room->secretRoomManager->DoUnseal();
    OnSealChanged(false);
}
