/*
 * Holds the part of RoomHandler that deals with what is in the room: interactables, auto-aim
 * targets, goop managers and event triggers. Interactables and targets each have a pair of calls
 * to register and deregister them, which take plain pointers and so hand over no ownership by
 * type. The lookups are const.
 */
#include "dungeon/RoomHandler.h"

void RoomHandler::RegisterInteractable(IPlayerInteractable* ixable) { NotBuiltYet(); }

void RoomHandler::DeregisterInteractable(IPlayerInteractable* ixable) { NotBuiltYet(); }

bool RoomHandler::IsRegistered(const IPlayerInteractable* ixable) const { return NotBuiltYet(); }

void RoomHandler::TransferInteractableOwnershipToDungeon(IPlayerInteractable* ixable) { NotBuiltYet(); }

IPlayerInteractable* RoomHandler::GetNearestInteractable(Vector2 position, float maxDistance,
                                                         PlayerController* player) const {
    return NotBuiltYet();
}

std::vector<IPlayerInteractable*> RoomHandler::GetNearbyInteractables(Vector2 position, float maxDistance) const {
    return NotBuiltYet();
}

void RoomHandler::RegisterAutoAimTarget(IAutoAimTarget* target) { NotBuiltYet(); }

void RoomHandler::DeregisterAutoAimTarget(IAutoAimTarget* target) { NotBuiltYet(); }

void RoomHandler::RegisterGoopManagerInRoom(DeadlyDeadlyGoopManager* manager) { NotBuiltYet(); }

RoomEventTriggerArea* RoomHandler::GetEventTriggerAreaFromObject(const IEventTriggerable* triggerable) const {
    return NotBuiltYet();
}

bool RoomHandler::IsNearestRoomOf(const Transform* object) const { return NotBuiltYet(); }
