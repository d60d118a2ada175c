#pragma once
#include "dungeon/prototypes/DungeonPrerequisite.h"

class PrototypeDungeonRoom;

// A room of a table.
class WeightedRoom : public Object {
public:
    Ref<PrototypeDungeonRoom> room;
    float weight = 0;
    bool limitedCopies = false;
    int maxCopies = 1;  // on one floor, when limited
    std::vector<DungeonPrerequisite> additionalPrerequisites;

    // The additional ones only, not those of the room itself.
    bool CheckPrerequisites() const { return DungeonPrerequisite::CheckConditionsFulfilled(additionalPrerequisites); }
};
