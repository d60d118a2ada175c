#pragma once
#include "dungeon/SPKInteriorDecoratorWallExpanse.h"

class CellData;
class Dungeon;
class RoomHandler;
class SPKDungeonAssembler;
class spkTileMap;

// Decorates the rooms of a floor once its tiles lie: carpets, channels of water, stamps and the lights on the walls.
class SPKInteriorDecorator : public Object {
public:
    using WallExpanse = SPKInteriorDecoratorWallExpanse;

    explicit SPKInteriorDecorator(SPKDungeonAssembler* assembler);

    void HandleRoomDecoration(RoomHandler* r, Dungeon* d, spkTileMap* map);
    // Only the carpets that the room's author laid.
    void HandleRoomDecorationMinimal(RoomHandler* r, Dungeon* d, spkTileMap* map);

    void PlaceLightDecoration(Dungeon* d, spkTileMap* map);
    static void PlaceLightDecorationForCell(Dungeon* d, spkTileMap* map, CellData* currentCell,
                                            IntVector2 currentPosition);

private:
    Ref<SPKDungeonAssembler> m_assembler;
};
