/*
 * Registers the room table as an asset with two fields: its own rooms and the tables it includes.
 */
#include "dungeon/GenericRoomTable.h"

CLASS(GenericRoomTable, Asset, includedRooms, includedRoomTables);

const std::vector<Ref<WeightedRoom>>& GenericRoomTable::GetCompiledList() {
    return NotBuiltYet::Empty<std::vector<Ref<WeightedRoom>>>();
}
WeightedRoom* GenericRoomTable::SelectByWeight() const { return NotBuiltYet(); }
