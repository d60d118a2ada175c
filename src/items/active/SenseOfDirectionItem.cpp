/*
 * Shows an arrow beside the player that points to the doorway on the way to the exit. DoEffect
 * picks the target room, searches a path through connected rooms, takes the exit towards the
 * second room on it and turns the arrow that way. Nothing is stored between uses, so each use
 * starts from the room the player is in then.
 */
#include "items/active/SenseOfDirectionItem.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/last/DizeDeathController.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

CLASS(SenseOfDirectionItem, PlayerItem, arrowVFX);

// Goes on from the first room of the list that was reached, so that the way is always the same, if not the shortest.
std::vector<Ref<RoomHandler>> SenseOfDirectionItem::FindPathBetweenNodes(
    RoomHandler* origin, RoomHandler* target, const std::vector<Ref<RoomHandler>>& allRooms) {
    // Holds, for each room reached, the room it was first reached from. The origin gets no entry,
    // and this is where the walk back ends.
    Dictionary<RoomHandler*, RoomHandler*> previous;
    HashSet<RoomHandler*> left;
    // Reached, but its own neighbours haven't been looked at yet.
    auto isNext = [&](RoomHandler* room) { return previous.Contains(room) && !left.Contains(room); };
    for (RoomHandler* at = origin; at;) {
        for (RoomHandler* room : at->connectedRooms)
            if (room != origin && !previous.Contains(room)) previous[room] = at;
        // Stops as soon as the target is reached. If A leads to B and C, and C to D, the entries B
        // from A, C from A and D from C give the path A, C, D.
        if (previous.Contains(target)) break;
        left.Add(at);
        auto next = std::ranges::find_if(allRooms, isNext);
        at = next == allRooms.end() ? nullptr : next->Get();
    }
    // Also the result when origin and target are the same room, as the origin never gets an entry;
    // DoEffect rules that case out beforehand.
    if (!previous.Contains(target)) return {};
    std::vector<Ref<RoomHandler>> path = {target};
    while (path.front() != origin) path.insert(path.begin(), previous[path.front()]);
    return path;
}

void SenseOfDirectionItem::DoEffect(PlayerController* user) {
    RoomHandler* target = FindTargetRoom();
    if (!target || target == user->CurrentRoom()) return ComeToNothing();
    // Half a cell is added to aim at the cell's middle and not at its corner.
    Vector2 doorway = FindNextCell(user, target).ToVector2() + Vector2(0.5f, 0.5f);
    Vector2 direction = doorway - user->CenterPosition();
    // One unit from the player's feet, however far away the doorway is.
    Vector3 place = user->SpriteBottomCenter() + Vector3(direction.Normalized());
    SpawnManager::SpawnVFX(arrowVFX, place, Quaternion::Euler(0, 0, ToAngle(direction)));
}

RoomHandler* SenseOfDirectionItem::FindTargetRoom() {
    // An exit room wins over a boss; enemies are searched only on a floor without one.
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms)
        if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::EXIT) return room;
    for (const AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy && enemy->healthHaver()->IsAlive() && enemy->GetComponent<DizeDeathController>())
            return enemy->parentRoom;
    return nullptr;
}

IntVector2 SenseOfDirectionItem::FindNextCell(PlayerController* user, RoomHandler* target) {
    RoomHandler* here = user->CurrentRoom();
    auto path = FindPathBetweenNodes(here, target, GameManager::Instance()->Dungeon()->data->rooms);
    // The first room of the path is the one the player is in, so the second is the next to enter.
    // With no path or no exit definition, the fallback below is used.
    if (path.size() > 1)
        if (const RuntimeExitDefinition* exit = here->GetExitDefinitionForConnectedRoom(path[1]))
            return exit->GetUpstreamBasePosition();
    return ToIntVector2(user->CenterPosition(), VectorConversions::Floor);
}
