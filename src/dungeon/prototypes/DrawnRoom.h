#pragma once
#include "dungeon/prototypes/PrototypeDungeonRoom.h"

class PrototypePlacedObjectData;
class RoomLetters;

// An authored room whose cells are written down as rows of characters, from the north, with the wall around it:
//     type: DrawnRoom
//     GUID: 5d1c...
//     rows:
//       - "#####AA#####"
//       - "#..........#"
//       - "A....oo..w.#"
//       - "A...w......#"
//       - "############"
//     objects: {w: {enemyBehaviourGuid: 5b1f...}}
//
// # is a wall, . floor, o a pit, $ floor on which the room's reward appears. Every other character of the wall around
// the room is an exit, and stands for floor with an object inside; cells may give it another meaning. Neighbouring
// cells make one exit. What several rooms have in common stands in their letters. A room with enemies is shut until
// they are dead, unless it has roomEvents of its own.
//
// Tests make one so:
//     auto room = DrawnRoom::Create("Hall", {"##A##", "#...#", "#####"});
class DrawnRoom : public PrototypeDungeonRoom {
public:
    std::vector<std::string> rows;
    Ref<RoomLetters> letters;

    // By their characters, all optional: what exits, objects and cells have beyond the defaults. Objects stand there
    // with their lower left cell; those with a layer above 0 belong to one of the additionalObjectLayers, counted
    // from 1. Enemies in one that isn't described come when the first ones are dead.
    Dictionary<std::string, Ref<PrototypeRoomExit>> exits;
    Dictionary<std::string, Ref<PrototypePlacedObjectData>> objects;
    Dictionary<std::string, PrototypeDungeonRoomCellData> cells;

    static Ref<DrawnRoom> Create(std::string name, std::vector<std::string> rows);

    void WhenLoaded() override;

private:
    void DrawCell(IntVector2 position, const std::string& character);
    Ref<PrototypePlacedObjectData> FindObject(const std::string& character) const;
    void PlaceObject(IntVector2 position, const PrototypePlacedObjectData* object);
    void DefineExits(const HashSet<IntVector2>& exitCells);
    bool IsHiddenByWall(IntVector2 position) const;
    std::string CharacterAt(IntVector2 exitCell) const;
};
