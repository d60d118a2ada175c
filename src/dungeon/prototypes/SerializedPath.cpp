/*
 * Keeps the nodes of a path that objects in a room follow, makes the mirrored path for a mirrored
 * room, and lays rails along it on the floor. Nodes are cells relative to the room and are looked
 * up by position, so edits name a cell and not an index. For rails, StampPathToTilemap goes
 * through neighbouring nodes and gives each pair to a RailLayer, which places wall pieces and
 * stubs and then marks the cells. Those marks are shared through the floor's data, so that paths
 * stamped later can tell where rails already lie.
 */
#include "dungeon/prototypes/SerializedPath.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/PlacedWallDecorator.h"

CLASS(SerializedPath, Object, nodes, wrapMode, overrideSpeed, tilesetPathGrid);

using Placement = SerializedPathNodeSerializedNodePlacement;

// --- Nodes ---

void SerializedPath::AddPosition(IntVector2 position, IntVector2 previousPosition) {
    // The new node goes right after the first one at previousPosition and takes over its
    // placement. If there is none, the other overload decides where it goes.
    int index;
    const SerializedPathNode* previous = GetNodeAtPoint(previousPosition, index);
    if (!previous) return AddPosition(position);
    nodes.insert(nodes.begin() + index + 1, {.position = position, .placement = previous->placement});
}

// Removes each node on that cell, not just the first, since a path may cross a cell more than
// once.
void SerializedPath::RemovePosition(IntVector2 position) {
    std::erase_if(nodes, [position](const SerializedPathNode& node) { return node.position == position; });
}

bool SerializedPath::TranslatePosition(IntVector2 position, IntVector2 translation) {
    int index;
    // A cell that already has a node refuses the move, which also makes a translation of zero
    // return false. When several nodes share the old cell, only the last one moves, with its delay
    // and placement; GetNodeAtPoint would find the first.
    if (GetNodeAtPoint(position + translation, index)) return false;
    auto moved = std::ranges::find(nodes.rbegin(), nodes.rend(), position, &SerializedPathNode::position);
    if (moved == nodes.rend()) return false;
    *moved = {.position = position + translation, .delayTime = moved->delayTime, .placement = moved->placement};
    return true;
}

// The pointer leads into nodes and holds only until they are next changed. With no match, the
// index is -1.
const SerializedPathNode* SerializedPath::GetNodeAtPoint(IntVector2 position, int& index) const {
    auto found = std::ranges::find(nodes, position, &SerializedPathNode::position);
    index = found == nodes.end() ? -1 : static_cast<int>(found - nodes.begin());
    return found == nodes.end() ? nullptr : &*found;
}

void SerializedPath::ChangeNodePlacement(IntVector2 position) {
    // Steps through the nine placements and from 8 back to 0.
    for (SerializedPathNode& node : nodes)
        if (node.position == position) node.placement = Placement((static_cast<int>(node.placement) + 1) % 9);
}

void SerializedPath::ChangeNodePlacement(IntVector2 position, Placement placement) {
    for (SerializedPathNode& node : nodes)
        if (node.position == position) node.placement = placement;
}

// The lower left cell of what moves on it stays on the path.
Ref<SerializedPath> SerializedPath::CreateMirror(const SerializedPath* source, IntVector2 roomDimensions,
                                                 const PrototypeDungeonRoom* sourceRoom) {
    Ref<SerializedPath> mirror = As<SerializedPath>(CopyOf(source));
    // Objects name their path by its index in the room, so the index is needed to find what moves
    // on this one.
    auto index = std::find(sourceRoom->paths.begin(), sourceRoom->paths.end(), source) - sourceRoom->paths.begin();
    int moverWidth = 1;
    auto measure = [&](const std::vector<Ref<PrototypePlacedObjectData>>& objects) {
        for (const PrototypePlacedObjectData* object : objects)
            if (object->assignedPathIDx == index) moverWidth = std::max(moverWidth, object->GetWidth(true));
    };
    measure(sourceRoom->placedObjects);
    // Objects in the additional layers may follow the same path, so their widths count too.
    for (const PrototypeRoomObjectLayer* layer : sourceRoom->additionalObjectLayers) measure(layer->placedObjects);
    for (SerializedPathNode& node : mirror->nodes) {
        node = SerializedPathNode::CreateMirror(node, roomDimensions);
        // After mirroring, the old lower left cell is the lower right one. For a mover 3 cells
        // wide the nodes go 2 cells to the left; for a width of 1 they stay. With several movers
        // the widest decides.
        node.position.x -= moverWidth - 1;
    }
    return mirror;
}

// --- Rails ---

namespace {
// Lays one straight piece of rails, from a cell up to but without another one.
struct RailLayer {
    const TileIndexGrid& grid;
    const DungeonData& data;
    IntVector2 start, end;

    bool IsWall(IntVector2 cell) const { return data.GetCellTypeSafe(cell) == CellType::WALL; }
    bool IsFloor(IntVector2 cell) const { return data.GetCellTypeSafe(cell) == CellType::FLOOR; }

    // Where the rails go through walls.
    void PlaceWallPieces() const {
        // Sorting the ends lets both loops run upwards whichever way the path goes.
        IntVector2 first = IntVector2::Min(start, end), last = IntVector2::Max(start, end);
        if (start.x == end.x && grid.PathFacewallStamp) {
            for (IntVector2 cell = first; cell.y < last.y; ++cell.y) {
                IntVector2 above = cell + IntVector2::Up();
                // Only the change from open to wall counts, going up. With walls at y 3 to 5, one
                // stamp is placed, at 3.
                if (IsWall(cell) || !IsWall(above)) continue;
                const GameObject* stamp = Place(grid.PathFacewallStamp, above);
                Vector3 position = stamp->transform()->Position();
                // The room is looked up from where the stamp really stands, as Place adds the
                // stamp's own position to the cell.
                stamp->GetComponent<PlacedWallDecorator>()->ConfigureOnPlacement(
                    data.GetAbsoluteRoomFromPosition(ToIntVector2(position, VectorConversions::Round)));
            }
        } else if (start.y == end.y && grid.PathSidewallStamp) {
            for (IntVector2 cell = first; cell.x < last.x; ++cell.x) {
                IntVector2 next = cell + IntVector2::Right();
                // Both sides of the wall get a piece here: with walls at x 3 to 5, a flipped one
                // at 3 and a plain one at 6.
                if (IsFloor(cell) && IsWall(next))
                    Place(grid.PathSidewallStamp, next)->GetComponent<spkSprite>()->SetFlipX(true);
                else if (IsWall(cell) && IsFloor(next))
                    Place(grid.PathSidewallStamp, next);
            }
        }
    }
    static GameObject* Place(const GameObject* stamp, IntVector2 cell) {
        return GameObject::Instantiate(stamp, stamp->transform()->Position() + cell.ToVector3());
    }

    // Rails from east to west reach one cell farther where there is room.
    void Stretch(IntVector2& tip, IntVector2 step) const {
        // MarkCells leaves out the end, so moving the end from x 10 to 11 is what gets cell 10
        // marked.
        if (step.y == 0 && !IsWall(tip) && !IsWall(tip + step)) tip += step;
    }

    bool HasRails(IntVector2 cell) const {
        const CellData* there = data.GetCellSafe(cell);
        return there && there->cellVisualData.hasStampedPath;
    }
    void PlaceStub(IntVector2 cell, IntVector2 direction) const {
        using enum DungeonDataDirection;
        // The cell behind the stub is tested as well as its own, so this has to run before
        // MarkCells marks the current piece.
        if (!IsFloor(cell) || HasRails(cell) || HasRails(cell - direction)) return;  // it joins others there
        const GameObject* stub = nullptr;
        switch (DungeonData::GetDirectionFromIntVector2(direction)) {
            case NORTH: stub = grid.PathStubNorth; break;
            case EAST: stub = grid.PathStubEast; break;
            case SOUTH: stub = grid.PathStubSouth; break;
            case WEST: stub = grid.PathStubWest; break;
            default: break;
        }
        if (stub) GameObject::Instantiate(stub, cell.ToVector3());
    }

    void MarkCells(int gridIndex) const {
        // Goes along one axis only and stops on meeting the end exactly, so a slanted piece must
        // never get here. The end itself is left to the next piece, which starts there; equal ends
        // mark nothing.
        IntVector2 step = (end - start).MajorAxis();
        for (IntVector2 position = start; position != end; position += step) {
            CellData* cell = data.GetCellSafe(position);
            if (!cell) continue;
            cell->cellVisualData.containsObjectSpaceStamp = true;
            cell->cellVisualData.pathTilesetGridIndex = gridIndex;
            cell->cellVisualData.hasStampedPath = true;
            cell->fallingPrevented = true;
        }
    }
};
}  // namespace

void SerializedPath::StampPathToTilemap(RoomHandler* parentRoom) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // An index outside the list, such as a negative one, means a path without rails.
    if (tilesetPathGrid < 0 || tilesetPathGrid >= std::ssize(dungeon->pathGridDefinitions)) return;
    IntVector2 base = parentRoom->area->basePosition;
    int count = static_cast<int>(nodes.size());
    bool isLoop = wrapMode == SerializedPathWrapMode::Loop;
    // A loop has one more piece, back to the first node: four nodes give 0-1, 1-2, 2-3 and 3-0,
    // the last through i % count. Without the loop there are three.
    for (int i = 1; i < (isLoop ? count + 1 : count); ++i) {
        RailLayer rails = {*dungeon->pathGridDefinitions[tilesetPathGrid], *dungeon->data, base + nodes[i - 1].position,
                           base + nodes[i % count].position};
        // Pieces laid before the slanted one stay in place.
        if (rails.start.x != rails.end.x && rails.start.y != rails.end.y) {
            Log::Error(
                "Attempting to stamp a path grid to the tilemap and the path contains diagonals! This cannot be.");
            return;
        }
        rails.PlaceWallPieces();
        IntVector2 forward = (rails.end - rails.start).MajorAxis();
        // With two nodes and no loop, the only piece is both first and last: its end alone may be
        // stretched, but both ends may get a stub. A loop has neither.
        bool isFirst = i == 1 && !isLoop, isLast = i == count - 1 && !isLoop;
        if (isLast)
            rails.Stretch(rails.end, forward);
        else if (isFirst)
            rails.Stretch(rails.start, -forward);
        // The start belongs to the piece, so its stub lies one cell before it; the end is not
        // marked, so its stub lies on the end itself.
        if (isFirst) rails.PlaceStub(rails.start - forward, -forward);
        if (isLast) rails.PlaceStub(rails.end, forward);
        rails.MarkCells(tilesetPathGrid);
    }
}
