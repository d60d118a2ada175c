/*
 * Keeps track of what a room holds for its players: things to use, targets for auto aim, goop
 * managers, trigger areas and doors. Things register and deregister themselves by pointer in lists
 * that hold no duplicates, and the queries walk those lists. Interactables can also move to a
 * second list of unassigned ones, which the search for the nearest thing reads after the room's
 * own. The teleport checks combine the state of the enemies with that of the doors.
 */
#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomEventTriggerArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/IAutoAimTarget.h"
#include "items/IPlayerInteractable.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/TalkDoer.h"
#include "text/TalkDoerLite.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// Finds those too that are just being destroyed.
template <class List, class Target>
static auto FindEntry(List& list, const Target* target) {
    return std::ranges::find_if(list, [&](const auto& entry) { return entry == target; });
}

// --- What players can use ---

void RoomHandler::RegisterInteractable(IPlayerInteractable* ixable) {
    if (!IsRegistered(ixable)) m_interactableObjects.push_back(ixable);
}

bool RoomHandler::IsRegistered(const IPlayerInteractable* ixable) const {
    return FindEntry(m_interactableObjects, ixable) != m_interactableObjects.end();
}

void RoomHandler::DeregisterInteractable(IPlayerInteractable* ixable) {
    auto entry = FindEntry(m_interactableObjects, ixable);
    if (entry == m_interactableObjects.end()) {
        // Without an entry the players aren't told either, since they are asked to drop the thing
        // only after it has left the list.
        Log::Warning("Deregistering an unregistered interactable. Talk to Tovin.");
        return;
    }
    m_interactableObjects.erase(entry);
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) player->RemoveBrokenInteractable(ixable);
}

void RoomHandler::TransferInteractableOwnershipToDungeon(IPlayerInteractable* ixable) {
    // Has to leave the room's list first, or GetNearestInteractable would consider it twice. A
    // thing that wasn't registered causes a warning but still moves over.
    DeregisterInteractable(ixable);
    auto entry = FindEntry(unassignedInteractableObjects, ixable);
    if (entry != unassignedInteractableObjects.end()) unassignedInteractableObjects.erase(entry);
    unassignedInteractableObjects.push_back(ixable);
}

// What somebody looks at from where he stands may lie half a unit further away than what is behind him.
static float DistanceInSight(IPlayerInteractable& thing, Vector2 position, const PlayerController* player,
                             float distance) {
    constexpr float kAhead = 0.5f;
    // The direction of the gun matters only if the search starts exactly from the player's centre.
    if (!player || position != player->CenterPosition()) return distance;
    const Vector2 ahead = OrvikMathCollege::DegreesToVector(player->CurrentGunAngle(), kAhead);
    // Measures again from half a unit ahead. Something 2 units in front counts as 1.5, something
    // 1.8 units behind as 2.3, so the one in front wins. The clamp holds the shift to half a unit
    // whatever the thing's own measure returns.
    return distance + std::clamp(thing.GetDistanceToPoint(position + ahead) - distance, -kAhead, kAhead);
}

IPlayerInteractable* RoomHandler::GetNearestInteractable(Vector2 position, float maxDistance,
                                                         PlayerController* player) const {
    GameManager* game = GameManager::Instance();
    const PlayerController* partner = GameManager::IsLocalCoop() ? game->GetOtherPlayer(player) : nullptr;
    const bool isPartnerTalking = partner && partner->IsTalking;
    IPlayerInteractable* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    auto consider = [&](IPlayerInteractable* thing) {
        if (!thing) return;
        if (isPartnerTalking && (dynamic_cast<TalkDoer*>(thing) || dynamic_cast<TalkDoerLite*>(thing))) return;
        float distance = thing->GetDistanceToPoint(position), ownLimit = thing->GetOverrideMaxDistance();
        // A thing's own limit replaces the caller's if it is positive. The plain distance is
        // tested here, before the sight shift, so looking at something changes its rank but not
        // its reach.
        if (distance >= (ownLimit > 0 ? ownLimit : maxDistance)) return;
        distance = DistanceInSight(*thing, position, player, distance);
        // On a tie the earlier one stays, so the room's own things go before unassigned ones.
        if (distance >= nearestDistance) return;
        nearest = thing;
        nearestDistance = distance;
    };
    for (IPlayerInteractable* thing : m_interactableObjects) {
        const auto* talker = dynamic_cast<TalkDoerLite*>(thing);
        // Bars just the second player, and just from talkers that ask for it.
        bool isForbidden = player && !player->IsPrimaryPlayer() && talker && talker->PreventCoopInteraction;
        if (!isForbidden) consider(thing);
    }
    for (IPlayerInteractable* thing : unassignedInteractableObjects) consider(thing);
    return nearest;
}

std::vector<IPlayerInteractable*> RoomHandler::GetNearbyInteractables(Vector2 position, float maxDistance) const {
    std::vector<IPlayerInteractable*> things;
    // Goes by the plain distance: neither a thing's own limit nor the player's sight plays a part,
    // and unassigned things are left out.
    for (IPlayerInteractable* thing : m_interactableObjects)
        if (thing && thing->GetDistanceToPoint(position) < maxDistance) things.push_back(thing);
    return things;
}

// --- What lies in it ---

void RoomHandler::RegisterAutoAimTarget(IAutoAimTarget* target) {
    if (FindEntry(autoAimTargets, target) == autoAimTargets.end()) autoAimTargets.push_back(target);
}

void RoomHandler::DeregisterAutoAimTarget(IAutoAimTarget* target) {
    auto entry = FindEntry(autoAimTargets, target);
    if (entry != autoAimTargets.end()) autoAimTargets.erase(entry);
}

void RoomHandler::RegisterGoopManagerInRoom(DeadlyDeadlyGoopManager* manager) {
    // The list holds Ref entries, so the raw pointer is wrapped once for both the search and the
    // insertion.
    Ref<DeadlyDeadlyGoopManager> entry = manager;
    if (std::ranges::find(m_goops, entry) == m_goops.end()) m_goops.push_back(entry);
}

RoomEventTriggerArea* RoomHandler::GetEventTriggerAreaFromObject(const IEventTriggerable* triggerable) const {
    for (RoomEventTriggerArea* triggerArea : eventTriggerAreas)
        if (FindEntry(triggerArea->events, triggerable) != triggerArea->events.end()) return triggerArea;
    return nullptr;
}

bool RoomHandler::IsNearestRoomOf(const Transform* object) const {
    return GameManager::Instance()->Dungeon()->GetRoomFromPosition(ToIntVector2(object->Position())) == this;
}

// --- Teleports ---

// Doors that only wait to be opened for good keep nobody inside.
bool RoomHandler::IsAnyDoorBarred() const {
    using enum DungeonDoorControllerDungeonDoorMode;
    return std::ranges::any_of(connectedDoors, [](const DungeonDoorController* door) {
        return door && door->IsSealed() && door->doorMode != FINAL_BOSS_DOOR &&
               door->doorMode != BOSS_DOOR_ONLY_UNSEALS && door->doorMode != ONE_WAY_DOOR_ONLY_UNSEALS;
    });
}

bool RoomHandler::CanTeleportFromRoom() const {
    bool isClear = !HasActiveEnemies(ActiveEnemyType::RoomClear);
    // In the tutorial doors don't matter, just enemies.
    if (GameManager::Instance()->InTutorial) return isClear;
    // A room without doors can be left even in a fight, as there would be no other way out.
    return connectedDoors.empty() || (isClear && !IsAnyDoorBarred());
}

// Enemies inside don't prevent arrival, unlike departure.
bool RoomHandler::CanTeleportToRoom() const { return TeleportersActive() && !IsAnyDoorBarred(); }

// Climbs to the ancestor directly below hierarchyParent and detaches that whole branch, so content
// nested in a larger object takes the object along. Content from elsewhere ends the climb at null
// and stays as it is.
void RoomHandler::ReleaseContent(Transform* content) const {
    while (content && content->Parent() != hierarchyParent) content = content->Parent();
    if (content) content->SetParent(nullptr);
}
