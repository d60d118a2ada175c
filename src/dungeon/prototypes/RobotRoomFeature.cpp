/*
 * Fills a rectangle of an authored room with one feature, such as floor, walls, a pit, tables or
 * traps. GetFeatureFromType makes the feature, AcceptableInIdea tells from the idea's flags and
 * the size whether it suits, and Develop changes the room. Develop works within LocalBasePosition
 * and LocalDimensions, which have to be set before it. Cells are written through SetCells and
 * objects added through PlaceItem, while PlaceMover also gives them a path. Objects refer to paths
 * and trigger areas by index into the room's lists, so the order of appending matters.
 */
#include "dungeon/prototypes/RobotRoomFeature.h"

#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypeEventTriggerArea.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/RobotVekkIdea.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "engine/math/Random.h"
#include "run/OrvikResources.h"
#include "world/ResizableCollider.h"

// --- Changes of the room ---

void RobotRoomFeature::SetCells(PrototypeDungeonRoom* room, IntVector2 base, IntVector2 size, CellType type) {
    // The far edge is left out: base 2 and size 3 change columns 2 to 4, and a size of 0 or less
    // changes nothing. The rectangle has to lie where the room can give a cell.
    for (int x = base.x; x < base.x + size.x; ++x)
        for (int y = base.y; y < base.y + size.y; ++y) room->ForceGetCellDataAtPoint(x, y)->state = type;
}

void RobotRoomFeature::MakeFloor(PrototypeDungeonRoom* room) const {
    SetCells(room, LocalBasePosition, LocalDimensions, CellType::FLOOR);
}

// Null when there is no such item, or no place for it.
template <class Item>
static PrototypePlacedObjectData* PlaceItem(const Item* item, PrototypeDungeonRoom* room, IntVector2 position) {
    // The null test must come first, because the item itself is asked for its size. On refusal
    // this function has changed nothing in the room.
    if (!item || room->CheckRegionOccupied(position.x, position.y, item->GetWidth(), item->GetHeight())) return nullptr;
    auto placed = New<PrototypePlacedObjectData>();
    placed->contentsBasePosition = position.ToVector2();
    // Taken before the object is appended, so it is the place the object is about to get: with 3
    // objects in the room, the cells are marked with 3.
    int index = static_cast<int>(room->placedObjects.size());
    for (int x = 0; x < item->GetWidth(); ++x)
        for (int y = 0; y < item->GetHeight(); ++y)
            room->ForceGetCellDataAtPoint(position.x + x, position.y + y)->placedObjectJorrickIndex = index;
    // The two lists run in parallel, so an object and its position must be added together to share
    // one index.
    room->placedObjects.push_back(placed);
    room->placedObjectPositions.push_back(placed->contentsBasePosition);
    return placed;
}

PrototypePlacedObjectData* RobotRoomFeature::PlaceObject(DungeonPlaceableBehaviour* item, PrototypeDungeonRoom* room,
                                                         IntVector2 position) {
    // Null passes straight through, so callers can hand over the result of Load untested.
    PrototypePlacedObjectData* placed = PlaceItem(item, room, position);
    if (placed) placed->nonenemyBehaviour = item;
    return placed;
}

PrototypePlacedObjectData* RobotRoomFeature::PlaceObject(DungeonPlaceable* item, PrototypeDungeonRoom* room,
                                                         IntVector2 position) {
    // Differs from the overload above only in the field that holds the item.
    PrototypePlacedObjectData* placed = PlaceItem(item, room, position);
    if (placed) placed->placeableContents = item;
    return placed;
}

PrototypePlacedObjectData* RobotRoomFeature::PlaceMover(DungeonPlaceableBehaviour* item, PrototypeDungeonRoom* room,
                                                        IntVector2 position, Ref<SerializedPath> path) {
    // The path is added even when the item then finds no place, so after this call the room's last
    // path is this one either way.
    room->paths.push_back(std::move(path));
    PrototypePlacedObjectData* placed = PlaceObject(item, room, position);
    // PlaceObject adds no paths, so the last index is still that of the path added above.
    if (placed) placed->assignedPathIDx = static_cast<int>(room->paths.size()) - 1;
    return placed;
}

namespace {
// --- What is placed, by its place in the table of traps ---

enum class Trap {
    // The values are indices into variantTiers, from 0 for this one to 11 for TurretCart. A new
    // one has to match the order of the tiers.
    Sawblade,
    Pit,
    Spikes,
    FloorFlame,
    LogVertical,
    LogHorizontal,
    MineCart,
    CaveIn,
    Chandelier,
    ConveyorHorizontal,
    ConveyorVertical,
    TurretCart
};

DungeonPlaceableBehaviour* Load(Trap trap) {
    const auto* table = OrvikResources::Load<DungeonPlaceable>("RobotVekkTraps");
    size_t tier = static_cast<size_t>(trap);
    // A table that is missing or has too few tiers gives null, which leads the features to leave
    // the trap out.
    if (!table || tier >= table->variantTiers.size()) return nullptr;
    const GameObject* object = table->variantTiers[tier]->nonDatabasePlaceable;
    if (!object) return nullptr;
    // What can be made longer says by itself how much room it takes.
    if (auto* resizable = object->GetComponent<ResizableCollider>()) return resizable;
    return object->GetComponent<DungeonPlaceableBehaviour>();
}

void AddField(PrototypePlacedObjectData* object, std::string name, float value) {
    // The fieldType stays at its default, FLOAT, so only numbers can be set this way.
    object->fieldData.push_back({.fieldName = std::move(name), .floatValue = value});
}

// --- Paths ---

using Node = SerializedPathNode;
using enum SerializedPathNodeSerializedNodePlacement;

Ref<SerializedPath> MakePath(std::vector<Node> nodes, SerializedPathWrapMode wrapMode) {
    auto path = New<SerializedPath>();
    path->nodes = std::move(nodes);
    path->wrapMode = wrapMode;
    return path;
}

Ref<SerializedPath> GenerateVerticalPath(IntVector2 base, IntVector2 dims) {
    // The far node comes first. From base (2, 3), a height of 8 gives (2, 10) and then (2, 3),
    // both of them cells inside the area.
    return MakePath({{base + IntVector2(0, dims.y - 1)}, {base}}, SerializedPathWrapMode::PingPong);
}

Ref<SerializedPath> GenerateHorizontalPath(IntVector2 base, IntVector2 dims) {
    // As above but along x: from base (2, 3), a width of 8 gives (9, 3) and then (2, 3).
    return MakePath({{base + IntVector2(dims.x - 1, 0)}, {base}}, SerializedPathWrapMode::PingPong);
}

Ref<SerializedPath> GenerateRectanglePath(IntVector2 base, IntVector2 dims) {
    // Goes round from the base along x first, so node 2 is the corner across from the base. The
    // second mine cart relies on this order. Unlike the straight paths, this one takes nothing off
    // dims, so its far nodes lie at base + dims.
    return MakePath({{base}, {base + dims.WithY(0)}, {base + dims}, {base + dims.WithX(0)}},
                    SerializedPathWrapMode::Loop);
}

// Close around the rectangle.
Ref<SerializedPath> GenerateRectanglePathInset(IntVector2 base, IntVector2 dims) {
    // Sideways the nodes lie just outside the rectangle, and their placements point back towards
    // it: base x 5 and width 4 take up columns 5 to 8, and the nodes stand in columns 4 and 9.
    IntVector2 origin = base + IntVector2::Left(), size = dims + IntVector2::One();
    return MakePath({{.position = origin, .placement = NorthEast},
                     {.position = origin + size.WithY(0), .placement = NorthWest},
                     {.position = origin + size, .placement = SouthWest},
                     {.position = origin + size.WithX(0), .placement = SouthEast}},
                    SerializedPathWrapMode::Loop);
}

// --- Floor, walls and pits ---

bool IsLarge(IntVector2 dim) { return dim.x >= 8 && dim.y >= 8; }

// Plain floor, which suits every idea and size. It is also what a type without a class of its own
// becomes.
class FlatExpanseFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea&, IntVector2, bool, int) const override { return true; }
    int RequiredInsetForOtherFeature() const override { return 2; }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override { MakeFloor(room); }
};

// A block of wall in the middle of a floor, with a sawblade running around it if the idea wants
// one.
class RobotRoomColumnFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea&, IntVector2 dim, bool, int) const override { return IsLarge(dim); }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea& idea) const override {
        // The floor has to come before the wall, since it covers the whole area and would wipe the
        // block out.
        MakeFloor(room);
        IntVector2 margin;
        // At least 3 cells stay free on every side. A side of 12 draws a margin of 3 or 4, which
        // leaves a block 6 or 4 cells long. The two axes are drawn separately, so the block need
        // not be square.
        margin.x = Random::Range(3, LocalDimensions.x / 2 - 1);
        margin.y = Random::Range(3, LocalDimensions.y / 2 - 1);
        IntVector2 corner = LocalBasePosition + margin, size = LocalDimensions - margin * 2;
        SetCells(room, corner, size, CellType::WALL);
        if (idea.UseWallSawblades)
            PlaceMover(Load(Trap::Sawblade), room, corner, GenerateRectanglePathInset(corner, size));
    }
};

// This one and the next are only chosen by type.
class RobotRoomSurroundingPitFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea&, IntVector2, bool, int) const override { return false; }
    // As wide as the border in Develop, so whatever starts this far inside begins past the pit.
    int RequiredInsetForOtherFeature() const override { return 2; }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        constexpr IntVector2 kBorder(2, 2);
        SetCells(room, LocalBasePosition, LocalDimensions, CellType::PIT);
        room->RedefineAllPitEntries();
        // Takes the border off on both sides: an area of 10 by 8 gets 6 by 4 cells of floor in the
        // middle and a ring of pit 2 cells wide.
        SetCells(room, LocalBasePosition + kBorder, LocalDimensions - kBorder * 2, CellType::FLOOR);
    }
};

class RobotRoomCornerColumnsFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea&, IntVector2, bool, int) const override { return false; }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        constexpr IntVector2 kSize(2, 2);
        // The farthest place where a block still fits: in an area of 10 by 8 it is (8, 6), and the
        // block covers columns 8 and 9. The cells between the four blocks stay as they were.
        IntVector2 last = LocalDimensions - kSize;
        for (IntVector2 corner : {IntVector2::Zero(), last.WithY(0), last, last.WithX(0)})
            SetCells(room, LocalBasePosition + corner, kSize, CellType::WALL);
    }
};

class RobotRoomInnerPitFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        // A side of 8 is the least whose half reaches 4, the lower bound of the size that Develop
        // draws.
        return IsLarge(dim) && idea.CanIncludePits;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        IntVector2 size;
        // A pit is less than half as long as the area. A side of 12 gives 4 or 5 cells.
        size.x = Random::Range(4, LocalDimensions.x / 2);
        size.y = Random::Range(4, LocalDimensions.y / 2);
        // The rest is split evenly and an odd cell goes to the far side: a pit of 5 in a side of
        // 12 starts at 3 and leaves 4 cells behind it.
        SetCells(room, LocalBasePosition + (LocalDimensions - size) / 2, size, CellType::PIT);
        room->RedefineAllPitEntries();
    }
};

// --- Traps in the floor ---

std::vector<Trap> FloorTrapsOf(const RobotVekkIdea& idea) {
    // Both the acceptance tests and the choice go through this list, so a feature that was
    // accepted for an idea has at least one kind to draw from.
    std::vector<Trap> traps;
    if (idea.UseFloorPitTraps) traps.push_back(Trap::Pit);
    if (idea.UseFloorSpikeTraps) traps.push_back(Trap::Spikes);
    if (idea.UseFloorFlameTraps) traps.push_back(Trap::FloorFlame);
    return traps;
}

DungeonPlaceableBehaviour* ChooseFloorTrap(const RobotVekkIdea& idea) {
    std::vector<Trap> traps = FloorTrapsOf(idea);
    // Range leaves out its upper bound, so two kinds give index 0 or 1. One kind is drawn per
    // feature and used for all its traps.
    return traps.empty() ? nullptr : Load(traps[Random::Range(0, static_cast<int>(traps.size()))]);
}

class RobotRoomTrapPlusFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2, bool, int numFeatures) const override {
        // The arms run from edge to edge and leave no room at the side, hence only as the sole
        // feature.
        return !FloorTrapsOf(idea).empty() && numFeatures == 1;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea& idea) const override {
        DungeonPlaceableBehaviour* trap = ChooseFloorTrap(idea);
        if (!trap) return;
        int width = trap->GetWidth();
        // Moves the arm back so that it covers the middle: for a side of 10, traps 1 wide stand at
        // 5, and those 2 wide start at 4 and cover 4 and 5.
        IntVector2 middle = LocalDimensions / 2 + IntVector2::One() * (1 - width);
        // An arm is left out unless whole traps fill it exactly: with traps 2 wide, a side of 9
        // gets none. Each arm is judged alone, so a single line is possible.
        if (LocalDimensions.x % width == 0)
            for (int x = 0; x < LocalDimensions.x; x += width)
                PlaceObject(trap, room, LocalBasePosition + IntVector2(x, middle.y));
        if (LocalDimensions.y % width == 0)
            for (int y = 0; y < LocalDimensions.y; y += width)
                PlaceObject(trap, room, LocalBasePosition + IntVector2(middle.x, y));
    }
};

// A ring, two cells inside the edge.
class RobotRoomTrapSquareFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        return !FloorTrapsOf(idea).empty() && dim.x > 6 && dim.y > 6;
    }
    // The ring starts at 2, so with traps 2 wide it ends before cell 4.
    int RequiredInsetForOtherFeature() const override { return 4; }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea& idea) const override {
        DungeonPlaceableBehaviour* trap = ChooseFloorTrap(idea);
        if (!trap) return;
        int width = trap->GetWidth();
        // The end of the ring must be a whole number of traps away from 2. With traps 2 wide, a
        // side of 10 ends at 8 with traps at 2, 4 and 6; a side of 11 ends at 8 too and has 3 free
        // cells behind it instead of 2.
        auto endOf = [width](int length) { return length - ((length - 4) % width == 0 ? 2 : 3); };
        IntVector2 end(endOf(LocalDimensions.x), endOf(LocalDimensions.y));
        // The loops step through the full grid and the test keeps only its outermost traps: of the
        // 3 by 3 places in an area of 10 by 10, the one at (4, 4) stays empty.
        for (int x = 2; x < end.x; x += width)
            for (int y = 2; y < end.y; y += width)
                if (x == 2 || x == end.x - width || y == 2 || y == end.y - width)
                    PlaceObject(trap, room, LocalBasePosition + IntVector2(x, y));
    }
};

// --- Tables ---

class RobotRoomTablesFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea&, IntVector2 dim, bool, int) const override {
        return dim.x > 6 || dim.y > 6;
    }
    int RequiredInsetForOtherFeature() const override { return 5; }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        constexpr int kMargin = 3, kDistance = 4;
        IntVector2 size = LocalDimensions;
        // The ratio decides, not the difference: 9 by 8 gives 1.125 and counts as nearly square,
        // 12 by 8 gives 1.5 and doesn't. The height must not be 0.
        bool isNearlySquare = std::abs(1 - static_cast<float>(size.x) / static_cast<float>(size.y)) < 0.25f;
        // Horizontal tables go into an area that is taller than wide, where their two rows face
        // each other along the longer side.
        bool isHorizontal = isNearlySquare ? Random::Value() < 0.5f : size.x < size.y;
        auto* table =
            OrvikResources::Load<DungeonPlaceable>(isHorizontal ? "RobotTableHorizontal" : "RobotTableVertical");
        int length = isHorizontal ? size.x : size.y, width = isHorizontal ? size.y : size.x;
        // An area of 8 by 12 has horizontal tables, with length 8 and width 12. Only 3 lies below
        // 8 - 3, and the rows are at 3 and 8, so the tables come to (3, 3) and (3, 8).
        for (int along = kMargin; along < length - kMargin; along += kDistance)
            for (int across : {kMargin, width - kMargin - 1})
                PlaceObject(table, room,
                            LocalBasePosition + (isHorizontal ? IntVector2(along, across) : IntVector2(across, along)));
    }
};

// --- What rolls ---

class RobotRoomRollingLogsVerticalFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        return dim.x > 6 && dim.y > 6 && idea.UseRollingLogsVertical;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        DungeonPlaceableBehaviour* log = Load(Trap::LogVertical);
        if (!log) return;
        // The path is for the log's lower edge, so its height comes off the way. In an area 10
        // high, a log 2 high turns at 8 and then covers rows 8 and 9.
        IntVector2 way = LocalDimensions - IntVector2(0, log->GetHeight() - 1);
        if (auto* placed = PlaceMover(log, room, LocalBasePosition, GenerateVerticalPath(LocalBasePosition, way)))
            AddField(placed, "NumTiles", static_cast<float>(LocalDimensions.x));
    }
};

class RobotRoomRollingLogsHorizontalFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        return dim.x > 6 && dim.y > 6 && idea.UseRollingLogsHorizontal;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        DungeonPlaceableBehaviour* log = Load(Trap::LogHorizontal);
        if (!log) return;
        // Here the log's width shortens the way: 3 wide in an area of 12, it turns at column 9 and
        // covers 9 to 11.
        IntVector2 way = LocalDimensions - IntVector2(log->GetWidth() - 1, 0);
        if (auto* placed = PlaceMover(log, room, LocalBasePosition, GenerateHorizontalPath(LocalBasePosition, way)))
            AddField(placed, "NumTiles", static_cast<float>(LocalDimensions.y));
    }
};

class RobotRoomMineCartSquareFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        return IsLarge(dim) && idea.UseMineCarts;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override { LayRails(room, Trap::MineCart); }

protected:
    // With a cart at the start. Gives the corner across.
    IntVector2 LayRails(PrototypeDungeonRoom* room, Trap cart) const {
        // The derived features call this too, so all of them start from a clean floor.
        MakeFloor(room);
        IntVector2 margin;
        // A margin of at least 1 keeps the far nodes inside, as they lie at corner + size: a side
        // of 12 with margin 1 has them in columns 1 and 11, the last one. The upper bound keeps
        // the rectangle more than 4 cells long.
        margin.x = Random::Range(1, LocalDimensions.x / 2 - 2);
        margin.y = Random::Range(1, LocalDimensions.y / 2 - 2);
        IntVector2 corner = LocalBasePosition + margin, size = LocalDimensions - margin * 2;
        Ref<SerializedPath> path = GenerateRectanglePath(corner, size);
        path->tilesetPathGrid = 0;
        PlaceMover(Load(cart), room, corner, path);
        // This is node 2 of the path, so a second cart can be put there.
        return corner + size;
    }
};

// Two carts on one track, starting at opposite corners.
class RobotRoomMineCartSquareDoubleFeature : public RobotRoomMineCartSquareFeature {
public:
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        constexpr int kNodeAcross = 2;
        IntVector2 cornerAcross = LayRails(room, Trap::MineCart);
        // Not through PlaceMover, which would add a second path. The cart shares the one that
        // LayRails has just added, still the last in the room.
        PrototypePlacedObjectData* second = PlaceObject(Load(Trap::MineCart), room, cornerAcross);
        if (!second) return;
        second->assignedPathIDx = static_cast<int>(room->paths.size()) - 1;
        // Must agree with the cell it is placed on: node 2 of GenerateRectanglePath is the corner
        // that LayRails returned.
        second->assignedPathStartNode = kNodeAcross;
    }
};

class RobotRoomMineCartSquareTurretFeature : public RobotRoomMineCartSquareFeature {
public:
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override { LayRails(room, Trap::TurretCart); }
};

// --- What falls from above when a player steps on a cell ---

void LinkTrigger(PrototypePlacedObjectData* object, PrototypeDungeonRoom* room, IntVector2 cell) {
    // The index below is that of the last area, so nothing may add another in between. The object
    // must not be null, and any links it had are replaced.
    room->AddEventTriggerArea(std::span(&cell, 1));
    object->linkedTriggerAreaIDs = {static_cast<int>(room->eventTriggerAreas.size()) - 1};
}

class RobotRoomCaveInFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        return dim.x > 4 && dim.y > 4 && idea.UseCaveIns;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        // In an area of 10 by 8, the middle is (4, 3) and last is (8, 6), one cell inside the far
        // edges.
        IntVector2 middle = LocalDimensions / 2 - IntVector2::One(), last = LocalDimensions - IntVector2(2, 2);
        PrototypePlacedObjectData* caveIn = PlaceObject(Load(Trap::CaveIn), room, LocalBasePosition + middle);
        if (!caveIn) return;
        // The four corners and the middles of the four sides, one cell in from the edge. One of
        // them is drawn, so the trigger differs from room to room.
        const IntVector2 triggers[] = {{1, 1},      {middle.x, 1},      {last.x, 1}, {1, middle.y}, {last.x, middle.y},
                                       {1, last.y}, {middle.x, last.y}, last};
        LinkTrigger(caveIn, room, LocalBasePosition + triggers[Random::Range(0, 8)]);
    }
};

class RobotRoomChandelierFeature : public RobotRoomFeature {
public:
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool isInternal, int) const override {
        return dim.x > 4 && dim.y > 4 && idea.UseChandeliers && !isInternal;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        IntVector2 middle = LocalDimensions / 2 - IntVector2::One();
        PrototypePlacedObjectData* chandelier = PlaceObject(Load(Trap::Chandelier), room, LocalBasePosition + middle);
        if (!chandelier) return;
        // Somewhere in the top row: for an area of 10 by 8, any x from 0 to 9 with y 7.
        IntVector2 trigger(Random::Range(0, LocalDimensions.x), LocalDimensions.y - 1);
        LinkTrigger(chandelier, room, LocalBasePosition + trigger);
    }
};

// --- Conveyors ---

class ConveyorFeature : public RobotRoomFeature {
public:
    explicit ConveyorFeature(bool isHorizontal) : m_isHorizontal(isHorizontal) {}
    bool AcceptableInIdea(const RobotVekkIdea& idea, IntVector2 dim, bool, int) const override {
        return dim.x >= 3 && dim.y >= 3 && idea.UseFloorConveyorBelts;
    }
    void Develop(PrototypeDungeonRoom* room, const RobotVekkIdea&) const override {
        constexpr float kSpeed = 4;
        PrototypePlacedObjectData* conveyor = PlaceObject(
            Load(m_isHorizontal ? Trap::ConveyorHorizontal : Trap::ConveyorVertical), room, LocalBasePosition);
        if (!conveyor) return;
        // The belt starts at the area's base and gets the area's full size, so it covers all of
        // it.
        AddField(conveyor, "ConveyorWidth", static_cast<float>(LocalDimensions.x));
        AddField(conveyor, "ConveyorHeight", static_cast<float>(LocalDimensions.y));
        // Either way along the axis is about equally likely. The other axis is set to 0
        // explicitly, so no speed from the object's own settings remains there.
        AddField(conveyor, m_isHorizontal ? "VelocityX" : "VelocityY", Random::Value() > 0.5f ? kSpeed : -kSpeed);
        AddField(conveyor, m_isHorizontal ? "VelocityY" : "VelocityX", 0);
    }

private:
    bool m_isHorizontal;
};
}  // namespace

// The feature comes without a place, so its position and size must be set before Develop. The
// caller owns it, and a new type needs a case here or else becomes plain floor.
std::unique_ptr<RobotRoomFeature> RobotRoomFeature::GetFeatureFromType(FeatureType type) {
    switch (type) {
        case FeatureType::COLUMN_SAWBLADE: return std::make_unique<RobotRoomColumnFeature>();
        case FeatureType::PIT_BORDER: return std::make_unique<RobotRoomSurroundingPitFeature>();
        case FeatureType::TRAP_PLUS: return std::make_unique<RobotRoomTrapPlusFeature>();
        case FeatureType::TRAP_SQUARE: return std::make_unique<RobotRoomTrapSquareFeature>();
        case FeatureType::CORNER_COLUMNS: return std::make_unique<RobotRoomCornerColumnsFeature>();
        case FeatureType::PIT_INNER: return std::make_unique<RobotRoomInnerPitFeature>();
        case FeatureType::TABLES_EDGE: return std::make_unique<RobotRoomTablesFeature>();
        case FeatureType::ROLLING_LOG_VERTICAL: return std::make_unique<RobotRoomRollingLogsVerticalFeature>();
        case FeatureType::ROLLING_LOG_HORIZONTAL: return std::make_unique<RobotRoomRollingLogsHorizontalFeature>();
        case FeatureType::CASTLE_CHANDELIER: return std::make_unique<RobotRoomChandelierFeature>();
        case FeatureType::MINES_CAVE_IN: return std::make_unique<RobotRoomCaveInFeature>();
        case FeatureType::MINES_SQUARE_CART: return std::make_unique<RobotRoomMineCartSquareFeature>();
        case FeatureType::MINES_DOUBLE_CART: return std::make_unique<RobotRoomMineCartSquareDoubleFeature>();
        case FeatureType::MINES_TURRET_CART: return std::make_unique<RobotRoomMineCartSquareTurretFeature>();
        case FeatureType::CONVEYOR_HORIZONTAL: return std::make_unique<ConveyorFeature>(true);
        case FeatureType::CONVEYOR_VERTICAL: return std::make_unique<ConveyorFeature>(false);
        // Catches every type not listed above, so the result is never null.
        default: return std::make_unique<FlatExpanseFeature>();
    }
}
