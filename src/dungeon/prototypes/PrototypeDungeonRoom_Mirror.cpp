/*
 * Decides whether a room can be turned over from left to right, and builds the turned copy.
 * MirrorRoom copies all fields, resets those that belong to the source alone, and then replaces
 * cells, exits, pits, areas and objects by their mirrors. A single cell at x goes to width - 1 -
 * x, while an object goes to width - (x + its own width), since its position is its left edge.
 * MirrorRoom does not itself ask IsValidMirrorTarget.
 */
#include "core/Vector2Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypeEventTriggerArea.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "world/traps/ConveyorBelt.h"
#include "world/traps/ForgeCrushDoorController.h"
#include "world/traps/ForgeFlamePipeController.h"
#include "world/traps/ForgeHammerController.h"
#include "world/traps/ProjectileTrapController.h"

bool PrototypeDungeonRoom::IsValidMirrorTarget(const PrototypeDungeonRoom* target) {
    // The comparison relies on the order of the enum: connectors, hubs and normal rooms pass, and
    // everything from BOSS on is refused.
    if (target->category >= RoomCategory::BOSS || target->PreventMirroring || target->IsLostWoodsRoom ||
        target->precludeAllTilemapDrawing || target->drawPrecludedCeilingTiles ||
        target->overriddenTilesets != GlobalDungeonDataValidTilesets{} || !target->paths.empty())
        return false;
    auto canBeMirrored = [](const std::vector<Ref<PrototypePlacedObjectData>>& objects) {
        return std::ranges::all_of(objects, CanPlacedObjectBeMirrored);
    };
    return canBeMirrored(target->placedObjects) &&
           std::ranges::all_of(target->additionalObjectLayers, [&](const PrototypeRoomObjectLayer* layer) {
               return canBeMirrored(layer->placedObjects);
           });
}

bool PrototypeDungeonRoom::CanPlacedObjectBeMirrored(const PrototypePlacedObjectData* data) {
    // CreateMirror of the object leaves this offset as it is, so an object that has one would end
    // up on the wrong side of its cell.
    if (data->xMPxOffset != 0) return false;
    // The first kind of content that is set decides. An object with none of the three, such as one
    // that has only an enemy's guid, can be mirrored.
    if (data->placeableContents) return data->placeableContents->IsValidMirrorPlaceable();
    if (data->nonenemyBehaviour) return ObjectCanBeMirrored(data->nonenemyBehaviour->gameObject());
    return !data->unspecifiedContents || ObjectCanBeMirrored(data->unspecifiedContents);
}

bool PrototypeDungeonRoom::ObjectCanBeMirrored(GameObject* g) {
    return !g->GetComponent<ConveyorBelt>() && !g->GetComponent<ForgeFlamePipeController>() &&
           !g->GetComponent<ForgeCrushDoorController>() && !g->GetComponent<ForgeHammerController>() &&
           !g->GetComponentInChildren<ProjectileTrapController>(true);
}

IntVector2 PrototypeDungeonRoom::MirrorPosition(Vector2 position, const PrototypeDungeonRoom* room) {
    // Rounded to a whole cell first. In a room 10 wide, x 3 becomes 6.
    IntVector2 cell = ToIntVector2(position, VectorConversions::Round);
    return {room->Width() - cell.x - 1, cell.y};
}

Ref<PrototypeDungeonRoom> PrototypeDungeonRoom::MirrorRoom(PrototypeDungeonRoom* sourceRoom) {
    const PrototypeDungeonRoom& source = *sourceRoom;
    IntVector2 size(source.m_width, source.m_height);
    auto mirror = New<PrototypeDungeonRoom>();
    ClassInfoOf<PrototypeDungeonRoom>.CopyFields(mirror, sourceRoom);
    mirror->MirrorSource = sourceRoom;
    // What is the source's own.
    const auto fresh = New<PrototypeDungeonRoom>();
    // Values of a newly made room take the place of the copied ones, so the mirror does not pass
    // for its source.
    mirror->RoomId = fresh->RoomId;
    mirror->QAID = fresh->QAID;
    mirror->GUID = fresh->GUID;
    mirror->PreventMirroring = fresh->PreventMirroring;
    mirror->UseCustomMusicSwitch = fresh->UseCustomMusicSwitch;
    mirror->CustomMusicSwitch = fresh->CustomMusicSwitch;

    // NegOne means unset and must stay so: in a room 10 wide, -1 would turn into 10.
    if (source.rewardChestSpawnPosition != IntVector2::NegOne())
        mirror->rewardChestSpawnPosition.x = size.x - 1 - source.rewardChestSpawnPosition.x;
    // Cells are read from the source, since writing within one grid would overwrite cells still to
    // be read. ForceGetCellDataAtPoint may first fill in the source's own grid, which is why the
    // source is not const. The object indices copied with the cells still fit, as placedObjects
    // keeps its order below.
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            mirror->ForceGetCellDataAtPoint(size.x - 1 - x, y)->MirrorData(*sourceRoom->ForceGetCellDataAtPoint(x, y));
    mirror->StoreCells();
    mirror->exitData.MirrorData(source.exitData, size);
    for (PrototypeRoomPitEntry& pit : mirror->pits) pit = pit.CreateMirror(size);
    for (auto& area : mirror->eventTriggerAreas) area = area->CreateMirror(size);
    for (auto& feature : mirror->rectangularFeatures)
        feature = PrototypeRectangularFeature::CreateMirror(feature, size);
    for (auto& object : mirror->placedObjects) object = object->CreateMirror(size);
    // Positions and objects pair up by index. An object 2 wide at x 3 in a room 10 wide covers 3
    // and 4; it moves to 10 - (3 + 2) = 5 and covers 5 and 6.
    for (size_t i = 0; i < mirror->placedObjectPositions.size(); ++i) {
        Vector2& position = mirror->placedObjectPositions[i];
        position.x = size.x - (position.x + mirror->placedObjects[i]->GetWidth(true));
    }
    for (auto& layer : mirror->additionalObjectLayers) layer = PrototypeRoomObjectLayer::CreateMirror(layer, size);
    // The copied entries go, and the mirrors are made from the source's paths.
    mirror->paths.clear();
    for (const SerializedPath* path : source.paths)
        mirror->paths.push_back(SerializedPath::CreateMirror(path, size, sourceRoom));
    // Comes after the cells are turned, because the footprint is read from them.
    mirror->UpdatePrecalculatedData();
    return mirror;
}
