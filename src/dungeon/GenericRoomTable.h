#pragma once
#include "dungeon/WeightedRoomCollection.h"
#include "engine/core/Asset.h"

// Rooms to choose from, with those of other tables. Tables don't include each other in circles.
class GenericRoomTable : public Asset {
public:
    WeightedRoomCollection includedRooms;
    std::vector<Ref<GenericRoomTable>> includedRoomTables;

    // All of them, the own ones first. Stays as it was when first asked for.
    const std::vector<Ref<WeightedRoom>>& GetCompiledList();
    WeightedRoom* SelectByWeight() const;
};
