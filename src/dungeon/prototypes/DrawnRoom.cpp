/*
 * Turns rows of characters into the cells, exits, objects and events of a room. WhenLoaded
 * measures the drawing and walks over it once: inner characters go to DrawCell, which sets the
 * cell and may place an object, while openings in the surrounding wall are gathered for
 * DefineExits. Two ways of counting meet here: exit cells start at the corner of the wall, cell
 * positions at the first cell inside it, so the same spot differs by (1, 1). Objects, cells and
 * letters must be filled in before WhenLoaded runs, because it looks characters up at once.
 */
#include "dungeon/prototypes/DrawnRoom.h"

#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/RoomLetters.h"

CLASS(DrawnRoom, PrototypeDungeonRoom, rows, letters, exits, objects, cells);

// Name and rows are set before WhenLoaded, which reads the rows and prints the name in its errors.
// Letters and the tables are still empty then, so only the built-in characters have a meaning in
// such a room.
Ref<DrawnRoom> DrawnRoom::Create(std::string name, std::vector<std::string> rows) {
    auto room = New<DrawnRoom>();
    room->SetName(std::move(name));
    room->rows = std::move(rows);
    room->WhenLoaded();
    return room;
}

// The characters are counted like the cells of exits, from the lower left corner of the wall around the room.
std::string DrawnRoom::CharacterAt(IntVector2 exitCell) const {
    // The first row is the north, so y is turned round: of 5 rows, y = 0 reads rows[4] and y = 4
    // reads rows[0]. There is no range check; callers stay within the drawing.
    return rows[rows.size() - 1 - exitCell.y].substr(exitCell.x, 1);
}

void DrawnRoom::WhenLoaded() {
    m_height = static_cast<int>(rows.size()) - 2;
    m_width = rows.empty() ? 0 : static_cast<int>(rows[0].size()) - 2;
    // Lengths are counted in bytes, and CharacterAt cuts out one byte, so each cell needs a
    // single-byte character.
    bool isRectangle =
        std::ranges::all_of(rows, [&](const std::string& row) { return std::ssize(row) == m_width + 2; });
    if (m_width < 1 || m_height < 1 || !isRectangle) {
        Log::Error("The rows of the room {0} are not equally long, or too few", Name());
        // A bad drawing becomes one wall cell inside a closed wall, so that the steps below still
        // have a valid room to work on.
        rows.assign(3, "###");
        m_width = m_height = 1;
    }

    InitializeArray(m_width, m_height);
    HashSet<IntVector2> exitCells;
    for (int x = 0; x < m_width + 2; ++x) {
        for (int y = 0; y < m_height + 2; ++y) {
            std::string character = CharacterAt({x, y});
            // For the rows "##A##", "#...#", "#####" the room is 3 by 1. The A is met at (2, 2),
            // which lies outside the cells as (1, 1), and so becomes an exit cell.
            if (IsValidCellDataPosition(x - 1, y - 1))
                DrawCell({x - 1, y - 1}, character);
            else if (character != "#")
                exitCells.Add({x, y});
        }
    }
    // Exits wait until the walk is over, since neighbouring cells can be joined only when all are
    // known.
    DefineExits(exitCells);
    bool hasEnemies = std::ranges::any_of(
        placedObjects, [](const PrototypePlacedObjectData* object) { return !object->enemyBehaviourGuid.empty(); });
    // Only placedObjects is searched, so enemies that stand solely in additional layers don't make
    // the room seal itself.
    if (hasEnemies && roomEvents.empty())
        roomEvents = {{RoomEventTriggerCondition::ON_ENTER_WITH_ENEMIES, RoomEventTriggerAction::SEAL_ROOM},
                      {RoomEventTriggerCondition::ON_ENEMIES_CLEARED, RoomEventTriggerAction::UNSEAL_ROOM}};
    RedefineAllPitEntries();
    ClearAndRebuildObjectCellData();
    StoreCells();
    UpdatePrecalculatedDataInSilence();
}

void DrawnRoom::DrawCell(IntVector2 position, const std::string& character) {
    PrototypeDungeonRoomCellData& cell = *GetCellDataAtPoint(position.x, position.y);
    Ref<PrototypePlacedObjectData> object = FindObject(character);
    // The room's own cells win over those of the letters. As this is asked first, they can
    // redefine even # and o, and the whole cell is replaced.
    const PrototypeDungeonRoomCellData* special = cells.Find(character);
    if (!special && letters) special = letters->cells.Find(character);
    if (special)
        cell = *special;
    else if (character == "#")
        cell.state = CellType::WALL;
    else if (character == "o")
        cell.state = CellType::PIT;
    else if (character == "$")
        rewardChestSpawnPosition = position;
    else if (character != "." && !object)
        Log::Error("Nobody tells what {0} means in the room {1}", character, Name());
    // Comes after the cell's meaning and apart from it, so one character can give both a special
    // cell and an object.
    if (object) PlaceObject(position, object);
}

Ref<PrototypePlacedObjectData> DrawnRoom::FindObject(const std::string& character) const {
    if (const auto* own = objects.Find(character)) return *own;
    return letters ? letters->Find(character) : nullptr;
}

// The top of a wall covers the row above it, in which a small enemy could hardly be seen.
bool DrawnRoom::IsHiddenByWall(IntVector2 position) const {
    // Adding (1, 1) changes to the counting of CharacterAt, so the looks up and down stay inside
    // the drawing even at the edge of the room. The cell above must be a plain floor character, so
    // the enemy is never shifted into a wall, a pit or onto another letter.
    const IntVector2 cell = position + IntVector2::One();
    return CharacterAt(cell + IntVector2::Down()) == "#" && CharacterAt(cell + IntVector2::Up()) == ".";
}

void DrawnRoom::PlaceObject(IntVector2 position, const PrototypePlacedObjectData* object) {
    if (!object->enemyBehaviourGuid.empty() && IsHiddenByWall(position)) position += IntVector2::Up();
    // The object in the table is shared by every cell with its character. Without a copy, each
    // placement would move the earlier ones as well.
    Ref<PrototypePlacedObjectData> placed = As<PrototypePlacedObjectData>(CopyOf(object));
    placed->contentsBasePosition = position.ToVector2();
    if (object->layer == 0) {
        placedObjects.push_back(placed);
        placedObjectPositions.push_back(placed->contentsBasePosition);
        return;
    }
    // Missing layers are created up to the one needed: a first object with layer 3 makes three,
    // which all take their reinforcement flag from that object. Layers already there keep theirs.
    while (std::ssize(additionalObjectLayers) < object->layer) {
        auto layer = New<PrototypeRoomObjectLayer>();
        layer->layerIsReinforcementLayer = !object->enemyBehaviourGuid.empty();
        additionalObjectLayers.push_back(layer);
    }
    PrototypeRoomObjectLayer& layer = *additionalObjectLayers[object->layer - 1];
    layer.placedObjects.push_back(placed);
    layer.placedObjectBasePositions.push_back(placed->contentsBasePosition);
}

void DrawnRoom::DefineExits(const HashSet<IntVector2>& exitCells) {
    exitData.exits = exitData.CellToExitRepresentation(exitCells, this);
    for (PrototypeRoomExit* exit : exitData.exits) {
        // The first cell of an exit decides for all its cells. If its character has no entry, the
        // exit stays as CellToExitRepresentation made it.
        const auto* settings = exits.Find(CharacterAt(IntVector2(exit->containedCells.front())));
        if (!settings) continue;
        exit->exitType = (*settings)->exitType;
        exit->exitGroup = (*settings)->exitGroup;
        exit->containsDoor = (*settings)->containsDoor;
        exit->specifiedDoor = (*settings)->specifiedDoor;
        exit->exitLength = (*settings)->exitLength;
    }
}
