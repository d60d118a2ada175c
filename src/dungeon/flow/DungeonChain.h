#pragma once
#include "core/IntVector2.h"
#include "dungeon/flow/ChainRule.h"
#include "engine/core/Asset.h"

class PrototypeDungeonRoom;

struct ChainRoom {
    Ref<PrototypeDungeonRoom> prototypeRoom;
    float weight = 0.1f;
    bool limitedCopies = false;
    int maxCopies = 1;
};

// A chain of rooms by itself, without the plan of a floor.
class DungeonChain : public Asset {
public:
    std::string initialChainPrototype = "n";
    std::vector<ChainRule> chainRules;
    int minChainLength = 3;
    int maxChainLength = 8;
    std::vector<ChainRoom> mandatoryIncludedRooms;

    std::string EvolveChainToCompletion() const;
    // The least and the most that the mandatory rooms bring.
    IntVector2 GetMandatoryDifficultyRating() const;
};
