/*
 * Flattens a table and those it includes, by recursion, either into a list that is kept or into a
 * collection built anew for each selection.
 */
#include "dungeon/prototypes/GenericRoomTable.h"

#include "dungeon/prototypes/WeightedRoom.h"

CLASS(GenericRoomTable, Asset, includedRooms, includedRoomTables);

const std::vector<Ref<WeightedRoom>>& GenericRoomTable::GetCompiledList() {
    if (!m_compiledList) {
        m_compiledList = includedRooms.elements;
        // Both calls return the same kept list, so begin and end belong together.
        for (GenericRoomTable* table : includedRoomTables)
            m_compiledList->insert(m_compiledList->end(), table->GetCompiledList().begin(),
                                   table->GetCompiledList().end());
    }
    return *m_compiledList;
}

WeightedRoomCollection GenericRoomTable::GetCompiledCollection() const {
    // A copy, so that adding rooms leaves includedRooms alone.
    WeightedRoomCollection all = includedRooms;
    for (const GenericRoomTable* table : includedRoomTables)
        for (WeightedRoom* room : table->GetCompiledCollection().elements) all.Add(room);
    return all;
}
