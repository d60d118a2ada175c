/*
 * Holds the basics of a room: how it is joined to others, what kind it is, and the polygon test
 * for outlines. Joins are kept in two lists and two maps, all keyed or filled by the prototype's
 * exit, and the lookups for exits, definitions and directions read them. Each room records only
 * its own side of a join. Generated rooms ask their neighbour instead and turn the answer round.
 */
#include "dungeon/rooms/RoomHandler.h"

#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/StampData.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/RunStatic.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(RoomHandler, Object);
RUN_STATIC(RoomHandler::HasGivenRoomChestRewardThisRun);

RoomHandler::RoomHandler(CellArea* a) : area(a), opulence(Opulence::FINE) {
    if (const PrototypeDungeonRoom* prototype = area->prototypeRoom()) {
        PrecludeTilemapDrawing = prototype->precludeAllTilemapDrawing;
        DrawPrecludedCeilingTiles = prototype->drawPrecludedCeilingTiles;
    }
    // Without a game manager or a floor prefab, no visual type is chosen and RoomVisualSubtype
    // keeps its default of 0.
    const Dungeon* floor =
        GameManager::HasInstance() ? GameManager::Instance()->BestGenerationDungeonPrefab() : nullptr;
    if (floor) ChooseVisualType(*floor);
}

bool RoomHandler::IsStandardRoom() const {
    using enum PrototypeDungeonRoomRoomCategory;
    return area->PrototypeRoomCategory == CONNECTOR || area->PrototypeRoomCategory == HUB ||
           area->PrototypeRoomCategory == NORMAL;
}

// Call it once per exit: a repeated call replaces the map entries but adds second entries to the
// lists.
void RoomHandler::RegisterConnectedRoom(RoomHandler* other, RuntimeRoomExitData* usedExit) {
    area->instanceUsedExits.push_back(usedExit->referencedExit);
    area->exitToLocalDataMap[usedExit->referencedExit] = usedExit;
    connectedRooms.push_back(other);
    connectedRoomsByExit[usedExit->referencedExit] = other;
}

void RoomHandler::DeregisterConnectedRoom(RoomHandler* other, RuntimeRoomExitData* usedExit) {
    // Erases the first match only, so a room joined by two exits stays listed for the other one.
    auto removeOne = [](auto& list, const auto& item) {
        auto found = std::ranges::find(list, item);
        if (found != list.end()) list.erase(found);
    };
    removeOne(area->instanceUsedExits, usedExit->referencedExit);
    area->exitToLocalDataMap.Remove(usedExit->referencedExit);
    removeOne(connectedRooms, Ref<RoomHandler>(other));
    connectedRoomsByExit.Remove(usedExit->referencedExit);
}

// Where two exits lead to the same room, the one registered first wins.
PrototypeRoomExit* RoomHandler::GetExitConnectedToRoom(const RoomHandler* other) const {
    for (PrototypeRoomExit* exit : area->instanceUsedExits) {
        const Ref<RoomHandler>* room = connectedRoomsByExit.Find(exit);
        if (room && *room == other) return exit;
    }
    return nullptr;
}

// Generated rooms have no exits of their own, so the way is that of the other room.
RuntimeExitDefinition* RoomHandler::GetExitDefinitionForConnectedRoom(const RoomHandler* other) const {
    if (!other) return nullptr;
    const RoomHandler* owner = area->IsProceduralRoom ? other : this;
    PrototypeRoomExit* exit = owner->GetExitConnectedToRoom(area->IsProceduralRoom ? this : other);
    const Ref<RuntimeRoomExitData>* data = exit ? owner->area->exitToLocalDataMap.Find(exit) : nullptr;
    const Ref<RuntimeExitDefinition>* definition = data ? owner->exitDefinitionsByExit.Find(*data) : nullptr;
    return definition ? definition->Get() : nullptr;
}

// The rooms must be joined, since the exit found is used without a check. For a generated room, a
// neighbour's exit that faces east means west from here.
DungeonDataDirection RoomHandler::GetDirectionToConnectedRoom(const RoomHandler* other) const {
    if (area->IsProceduralRoom) return DungeonData::InvertDirection(other->GetExitConnectedToRoom(this)->exitDirection);
    return GetExitConnectedToRoom(other)->exitDirection;
}

void RoomHandler::CalculateOpulence() {
    using enum PrototypeDungeonRoomRoomCategory;
    PrototypeDungeonRoomRoomCategory category = area->PrototypeRoomCategory;
    // Builds on the current value, so each further call raises it again. A boss room at distance
    // 13 goes up two steps, one at distance 12 only one.
    int richness = static_cast<int>(opulence);
    if (category == BOSS || category == REWARD || category == SPECIAL) ++richness;
    if (distanceFromEntrance > 12) ++richness;
    opulence = Opulence(richness);
}

std::string RoomHandler::GetRoomName() const { return area->PrototypeRoomName; }
bool RoomHandler::IsSecretRoom() const { return secretRoomManager && !secretRoomManager->IsOpen(); }
bool RoomHandler::IsMaintenanceRoom() const { return area->PrototypeRoomName.find("Maintenance") != std::string::npos; }

bool RoomHandler::RoomFallValidForMaintenance() const {
    GameManager* game = GameManager::Instance();
    const DungeonData& floor = *game->Dungeon()->data;
    return game->CurrentLevelOverrideState() == GameManagerLevelOverrideState::NONE && floor.Entrance == this &&
           RunFloor::Current().Has(FloorTrait::Maintenance) &&
           std::ranges::any_of(floor.rooms, [](const RoomHandler* room) { return room->IsMaintenanceRoom(); });
}

bool RoomHandler::IsStartOfWarpWing() const {
    // A room without used exits counts as a start unless it is generated.
    if (area->instanceUsedExits.empty()) return !area->IsProceduralRoom;
    return std::ranges::any_of(area->instanceUsedExits, [&](const Ref<PrototypeRoomExit>& exit) {
        const Ref<RuntimeRoomExitData>* data = area->exitToLocalDataMap.Find(exit);
        return data && (*data)->isWarpWingStart;
    });
}

RoomHandlerBoundingPolygon::RoomHandlerBoundingPolygon(std::vector<Vector2> points, float inset)
    : m_points(std::move(points)) {
    if (inset == 0) return;
    // The copy keeps the original corners, as moved ones would bend the directions of the sides
    // that follow.
    const std::vector<Vector2> corners = m_points;
    for (size_t i = 0; i < corners.size(); ++i) {
        Vector2 before = (corners[i] - corners[(i + corners.size() - 1) % corners.size()]).Normalized();
        Vector2 after = (corners[(i + 1) % corners.size()] - corners[i]).Normalized();
        // Corner (0, 0) of a clockwise square has before (-1, 0) and after (0, 1), which gives (1,
        // 1): an inset of 1 moves it to about (0.71, 0.71). Counterclockwise corners would move
        // outwards.
        m_points[i] += Vector2(before.y + after.y, -before.x - after.x).Normalized() * inset;
    }
}

// Counts the sides crossed on the way left from the point; an odd number means inside. No corners
// means outside.
bool RoomHandlerBoundingPolygon::ContainsPoint(Vector2 point) const {
    bool isInside = false;
    for (size_t i = 0; i < m_points.size(); ++i) {
        Vector2 a = m_points[i], b = m_points[(i + m_points.size() - 1) % m_points.size()];
        // Only a side's upper end counts as level with the point, so a corner shared by two sides
        // isn't counted wrongly. Level sides never pass, which keeps the division below from
        // dividing by zero.
        bool isBeside = (a.y < point.y && b.y >= point.y) || (b.y < point.y && a.y >= point.y);
        if (!isBeside || std::min(a.x, b.x) > point.x) continue;
        // In a square from 0 to 10, point (5, 5) crosses the left side at x 0 and skips the right
        // one: one crossing, inside.
        if (a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x) < point.x) isInside = !isInside;
    }
    return isInside;
}
