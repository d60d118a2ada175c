#pragma once
#include "dungeon/prototypes/WeightedRoomCollection.h"
#include "engine/core/Asset.h"

// Rooms to choose from, with those of other tables. Tables don't include each other in circles.
//     type: GenericRoomTable
//     includedRooms: {elements: [{room: Cellar/Pillars, weight: 1}, {room: Cellar/Bridge, weight: 0.5}]}
class GenericRoomTable : public Asset {
public:
    WeightedRoomCollection includedRooms;
    std::vector<Ref<GenericRoomTable>> includedRoomTables;

    // All of them, the own ones first. Stays as it was when first asked for.
    const std::vector<Ref<WeightedRoom>>& GetCompiledList();
    // Of the tables as they are now.
    WeightedRoom* SelectByWeight() const { return GetCompiledCollection().SelectByWeight(); }
    WeightedRoom* SelectByWeightWithoutDuplicates(std::span<const Ref<PrototypeDungeonRoom>> extant) const {
        return GetCompiledCollection().SelectByWeightWithoutDuplicates(extant);
    }

private:
    WeightedRoomCollection GetCompiledCollection() const;

    std::optional<std::vector<Ref<WeightedRoom>>> m_compiledList;
};
