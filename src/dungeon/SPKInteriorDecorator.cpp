/*
 * Keeps the assembler it is built with in m_assembler, for the decorator's whole life. The four
 * decoration methods go straight to NotBuiltYet and use neither that member nor their arguments.
 */
#include "dungeon/SPKInteriorDecorator.h"

#include "dungeon/SPKDungeonAssembler.h"

SPKInteriorDecorator::SPKInteriorDecorator(SPKDungeonAssembler* assembler) : m_assembler(assembler) {}

void SPKInteriorDecorator::HandleRoomDecoration(RoomHandler* r, Dungeon* d, spkTileMap* map) { NotBuiltYet(); }
void SPKInteriorDecorator::HandleRoomDecorationMinimal(RoomHandler* r, Dungeon* d, spkTileMap* map) { NotBuiltYet(); }
void SPKInteriorDecorator::PlaceLightDecoration(Dungeon* d, spkTileMap* map) { NotBuiltYet(); }
void SPKInteriorDecorator::PlaceLightDecorationForCell(Dungeon* d, spkTileMap* map, CellData* currentCell,
                                                       IntVector2 currentPosition) {
    NotBuiltYet();
}
