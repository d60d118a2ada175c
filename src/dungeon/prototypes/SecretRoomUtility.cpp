/*
 * Picks tiles by weight for a kind of room, and builds the colliders that stand in the exits of a
 * secret room. The two jobs share no state. For the colliders, each used exit is followed to the
 * room on its other side, whose exit length decides how far out the collider stands.
 */
#include "dungeon/prototypes/SecretRoomUtility.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/TilesetIndexMetadata.h"
#include "world/effects/PersistentVFXManagerBehaviour.h"

int SecretRoomUtility::GetIndexFromTupleArray(const CellData* current, const TileList& list, int roomTypeIndex,
                                              float forcedRand) {
    auto matches = [roomTypeIndex](const TilesetIndexMetadata& tile) {
        return !tile.usesAnimSequence &&
               (tile.dungeonRoomSubType == roomTypeIndex || tile.secondRoomSubType == roomTypeIndex ||
                tile.thirdRoomSubType == roomTypeIndex);
    };
    // Two passes: the first sums the weights that match, the second takes them off a fraction of
    // that sum until nothing remains. With weights 1 and 3 and a fraction of 0.5, 2 becomes 1 and
    // then -2, so the second tile is taken. Both passes must use the same test, or the shares go
    // wrong.
    float remaining = 0;
    for (const auto& [index, tile] : list)
        if (matches(*tile)) remaining += tile->weight;
    // The cell is read only when forcedRand is negative.
    remaining *= forcedRand >= 0 ? forcedRand : current->UniqueHash();
    for (const auto& [index, tile] : list) {
        if (!matches(*tile)) continue;
        remaining -= tile->weight;
        if (remaining <= 0) return index;
    }
    // When no tile matches, the first of the list serves whatever its room types are; -1 means
    // that the list is empty.
    return list.empty() ? -1 : list.front().first;
}

namespace {
struct Box {
    CollisionLayer layer;
    int y, width, height;  // pixels
};

// Stands in the way until the secret is found. The corner and the length are cells.
GameObject* BuildExitCollider(DungeonDataDirection direction, IntVector2 corner, int length) {
    using enum DungeonDataDirection;
    // East and west use this tall box. The others are wider than high, and SOUTH has a low box
    // directly below its high one, from -16 to 0 and from 0 to 16.
    std::vector<Box> boxes = {{CollisionLayer::HighObstacle, 0, 16, 64}};
    IntVector2 offset(-1, -1);
    if (direction == NORTH) {
        boxes = {{CollisionLayer::HighObstacle, 0, 32, 24}};
        offset = {-1, 0};
    } else if (direction == SOUTH) {
        boxes = {{CollisionLayer::LowObstacle, -16, 32, 16}, {CollisionLayer::HighObstacle, 0, 32, 16}};
        offset = {-1, 0};
    }
    GameObject* object = GameObject::Create("secret exit collider");
    auto* body = object->AddComponent<SpeculativeRigidbody>();
    object->AddComponent<PersistentVFXManagerBehaviour>();
    body->CollideWithTileMap = false;
    body->CollideWithOthers = true;
    body->PixelColliders.clear();
    for (const Box& box : boxes)
        body->PixelColliders.push_back(PixelCollider::CreateRectangle(box.layer, 0, box.y, box.width, box.height));
    // With the corner at (10, 20), a length of 3, an offset of (-1, 0) and a direction of (0, 1),
    // the collider stands at (9, 23).
    IntVector2 place = corner + offset + DungeonData::GetIntVector2FromDirection(direction) * length;
    object->transform()->SetPosition(place.ToVector3());
    // Comes after the boxes and the position are set, so that the body is regenerated from their
    // final values.
    body->ForceRegenerate();
    return object;
}
}  // namespace

std::vector<SecretRoomExitData> SecretRoomUtility::BuildRoomExitColliders(RoomHandler* room) {
    if (room->area->IsProceduralRoom) {
        Log::Error("no support for secret procedural rooms yet.");
        return {};
    }
    // Between two secret rooms only the one that lies farther from the entrance is shut.
    auto needsCollider = [room](const RuntimeExitDefinition& connection) {
        // While the floor is being generated each connection passes, even one between two secret
        // rooms. Later, a missing downstream room or one without a prototype passes too; those
        // tests must stay ahead of the one that reads the category.
        const RoomHandler* downstream = connection.downstreamRoom;
        return Dungeon::IsGenerating || downstream == room || !downstream || !downstream->area->prototypeRoom() ||
               downstream->area->prototypeRoom()->category != PrototypeDungeonRoomRoomCategory::SECRET;
    };
    std::vector<SecretRoomExitData> exits;
    for (PrototypeRoomExit* exit : room->area->instanceUsedExits) {
        RuntimeRoomExitData* used = room->area->exitToLocalDataMap[exit];
        // A one-way door gets no collider.
        if (used->oneWayDoor || !needsCollider(*room->exitDefinitionsByExit[used])) continue;
        const RoomHandler* other = room->connectedRoomsByExit[exit];
        // The length is taken from the other room's side of the connection, less one cell: 4 gives
        // 3.
        const RuntimeRoomExitData* back = other->area->exitToLocalDataMap[other->GetExitConnectedToRoom(room)];
        exits.push_back({BuildExitCollider(exit->exitDirection, room->area->basePosition + used->ExitOrigin(),
                                           back->TotalExitLength() - 1),
                         exit->exitDirection});
    }
    return exits;
}
