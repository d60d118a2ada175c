/*
 * Links the placed objects of a room with its cells, trigger areas and paths, all by place in a
 * list. Each cell holds the index of the object that covers it, one for the room and one for each
 * further layer; RebuildObjectCellData writes these from the objects' positions, and the region
 * checks read them. Objects in turn name trigger areas and paths by index, so removing one of
 * those has to renumber what the objects hold. Moving objects calls for
 * ClearAndRebuildObjectCellData afterwards.
 */
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypeEventTriggerArea.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "run/EnemyDatabase.h"

using Cell = PrototypeDungeonRoomCellData;

namespace {
constexpr int kRoomItself = -1;  // in place of a layer

int ObjectIndexOf(const Cell& cell, int layer) {
    if (layer == kRoomItself) return cell.placedObjectJorrickIndex;
    const std::vector<int>& indices = cell.additionalPlacedObjectIndices;
    // Lists grow only when written to, so a layer beyond the end has no object here.
    return layer < std::ssize(indices) ? indices[layer] : -1;
}

void SetObjectIndex(Cell& cell, int layer, int index) {
    std::vector<int>& indices = cell.additionalPlacedObjectIndices;
    // With kRoomItself the comparison is signed and false, so nothing grows. Layers skipped over
    // are filled with -1.
    if (layer >= std::ssize(indices)) indices.resize(layer + 1, -1);
    (layer == kRoomItself ? cell.placedObjectJorrickIndex : indices[layer]) = index;
}

// Whether a cell of the region is outside the room, or as the function says.
bool AnyCell(PrototypeDungeonRoom& room, int xPos, int yPos, int w, int h, auto isSo) {
    // Stops at the first hit. An empty region has no cells and gives false.
    for (int x = xPos; x < xPos + w; ++x)
        for (int y = yPos; y < yPos + h; ++y)
            if (const Cell* cell = room.ForceGetCellDataAtPoint(x, y); !cell || isSo(*cell)) return true;
    return false;
}

// After an entry of a list was removed, those that name one by its place.
void CloseGap(int& index, int removed) {
    // With entry 2 removed, 1 stays, 2 becomes -1 and 3 becomes 2. An index of -1 is left as it
    // is.
    if (index == removed)
        index = -1;
    else if (index > removed)
        --index;
}
}  // namespace

bool PrototypeDungeonRoom::ContainsEnemies() const {
    // Looks at the room's own objects, not at the further layers. A guid counts only if the
    // database has an entry for it.
    return std::ranges::any_of(placedObjects, [](const PrototypePlacedObjectData* object) {
        if (!object) return false;
        return (object->placeableContents && object->placeableContents->ContainsEnemy()) ||
               (!object->enemyBehaviourGuid.empty() && EnemyDatabase::GetEntry(object->enemyBehaviourGuid));
    });
}

// Adds up the room's own objects without the further layers; an object with both kinds of content
// adds both. A null entry is logged and skipped, where the maximum skips it without a word.
int PrototypeDungeonRoom::MinDifficultyRating() const {
    int sum = 0;
    for (const PrototypePlacedObjectData* object : placedObjects) {
        if (!object) {
            Log::Error("Null object on room: {0}", Name());
            continue;
        }
        if (object->placeableContents) sum += object->placeableContents->GetMinimumDifficulty();
        if (object->nonenemyBehaviour) sum += object->nonenemyBehaviour->GetMinimumDifficulty();
    }
    return sum;
}

int PrototypeDungeonRoom::MaxDifficultyRating() const {
    int sum = 0;
    for (const PrototypePlacedObjectData* object : placedObjects) {
        if (object && object->placeableContents) sum += object->placeableContents->GetMaximumDifficulty();
        if (object && object->nonenemyBehaviour) sum += object->nonenemyBehaviour->GetMaximumDifficulty();
    }
    return sum;
}

// --- Which cells are taken ---

bool PrototypeDungeonRoom::CheckRegionOccupied(int xPos, int yPos, int w, int h) {
    // A region that reaches outside the room is taken. Walls are not, unless an object index is
    // set on them.
    return AnyCell(*this, xPos, yPos, w, h, [](const Cell& cell) { return cell.IsOccupied(); });
}

bool PrototypeDungeonRoom::CheckRegionOccupied(int xPos, int yPos, int w, int h, int objectLayerIndex) {
    // Here walls count as taken at whatever layer is asked.
    return AnyCell(*this, xPos, yPos, w, h,
                   [objectLayerIndex](const Cell& cell) { return cell.IsOccupiedAtLayer(objectLayerIndex); });
}

bool PrototypeDungeonRoom::CheckRegionOccupiedExcludeWallsAndPits(int xPos, int yPos, int w, int h,
                                                                  bool includeTopwalls) {
    // Whatever is not floor is taken, walls and pits included.
    auto isTaken = [](const Cell& cell) { return cell.state != CellType::FLOOR || cell.IsOccupied(); };
    auto isWall = [](const Cell& cell) { return cell.state == CellType::WALL; };
    // Unless includeTopwalls is set, the region one row lower must be free of walls too. A region
    // 2 high at y 5 also tests rows 4 and 5; at y 0 the lower row lies outside the room, which
    // makes it taken.
    return AnyCell(*this, xPos, yPos, w, h, isTaken) ||
           (!includeTopwalls && AnyCell(*this, xPos, yPos - 1, w, h, isWall));
}

void PrototypeDungeonRoom::ClearAllObjectData() {
    // Forgets only the marks in the cells; the objects stay in their lists.
    for (Cell& cell : m_cellData) {
        cell.placedObjectJorrickIndex = -1;
        cell.additionalPlacedObjectIndices.clear();
    }
}

void PrototypeDungeonRoom::ClearAndRebuildObjectCellData() {
    if (m_cellData.empty()) return;
    // Marks of objects that have left the list or moved would otherwise linger, since rebuilding
    // looks only at objects that are still listed.
    ClearAllObjectData();
    RebuildObjectCellData();
}

void PrototypeDungeonRoom::RebuildObjectCellData() {
    // Where objects of one list overlap, the later one overwrites the mark of the earlier. Each
    // layer has its own marks and numbers from 0.
    for (const PrototypePlacedObjectData* object : placedObjects) MarkObject(placedObjects, object, kRoomItself);
    for (int layer = 0; layer < std::ssize(additionalObjectLayers); ++layer) {
        const auto& objects = additionalObjectLayers[layer]->placedObjects;
        for (const PrototypePlacedObjectData* object : objects) MarkObject(objects, object, layer);
    }
}

void PrototypeDungeonRoom::MarkObject(std::span<const Ref<PrototypePlacedObjectData>> objects,
                                      const PrototypePlacedObjectData* object, int layer) {
    // Found by identity, so the object must be in the list.
    int index = static_cast<int>(std::find(objects.begin(), objects.end(), object) - objects.begin());
    IntVector2 base(object->contentsBasePosition);
    // A correct mark on the base cell is taken to mean that the rest is in place as well.
    if (const Cell* cell = FindCell(base.x, base.y); cell && ObjectIndexOf(*cell, layer) == index) return;
    for (Cell& cell : m_cellData)  // it has moved
        if (ObjectIndexOf(cell, layer) == index) SetObjectIndex(cell, layer, -1);
    // The size leaves out the object's own size settings.
    int width = object->GetWidth(false), height = object->GetHeight(false);
    for (int x = base.x; x < base.x + width; ++x)
        for (int y = base.y; y < base.y + height; ++y)
            if (FindCell(x, y)) SetObjectIndex(m_cellData[x + y * m_width], layer, index);
}

// --- Trigger areas and paths, which objects name by their places in the lists ---

void PrototypeDungeonRoom::ForEachObject(const std::function<void(PrototypePlacedObjectData&)>& action) {
    // Covers the further layers too, since their objects use the same numbers for areas and paths.
    for (PrototypePlacedObjectData* object : placedObjects) action(*object);
    for (PrototypeRoomObjectLayer* layer : additionalObjectLayers)
        for (PrototypePlacedObjectData* object : layer->placedObjects) action(*object);
}

PrototypeEventTriggerArea* PrototypeDungeonRoom::AddEventTriggerArea(std::span<const IntVector2> cells) {
    // Added at the end, so numbers already held by objects stay valid. The list keeps ownership.
    return eventTriggerAreas.emplace_back(New<PrototypeEventTriggerArea>(cells));
}

std::vector<PrototypeEventTriggerArea*> PrototypeDungeonRoom::GetEventTriggerAreasAtPosition(
    IntVector2 position) const {
    // Areas may overlap, so one cell can yield several, in the order of the list.
    std::vector<PrototypeEventTriggerArea*> areas;
    for (PrototypeEventTriggerArea* area : eventTriggerAreas)
        if (std::ranges::find(area->triggerCells, position.ToVector2()) != area->triggerCells.end())
            areas.push_back(area);
    return areas;
}

void PrototypeDungeonRoom::RemoveEventTriggerArea(PrototypeEventTriggerArea* area) {
    auto found = std::find(eventTriggerAreas.begin(), eventTriggerAreas.end(), area);
    if (found == eventTriggerAreas.end()) return;
    // The number must be taken before erasing, which invalidates the iterator. An area that is not
    // in the list changes nothing.
    int removed = static_cast<int>(found - eventTriggerAreas.begin());
    eventTriggerAreas.erase(found);
    ForEachObject([removed](PrototypePlacedObjectData& object) {
        // Links to the removed area become -1 and are dropped next, while higher numbers move down
        // by one.
        for (int& id : object.linkedTriggerAreaIDs) CloseGap(id, removed);
        std::erase(object.linkedTriggerAreaIDs, -1);
    });
}

void PrototypeDungeonRoom::RemovePathAt(int id) {
    // The id must be a valid place in the list. Objects on that path are left with -1, and one on
    // path 2 goes to 1 when path 0 is removed.
    paths.erase(paths.begin() + id);
    ForEachObject([id](PrototypePlacedObjectData& object) { CloseGap(object.assignedPathIDx, id); });
}
