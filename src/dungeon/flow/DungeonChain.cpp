/*
 * Feeds an asset's own start string, rules and length limits to the chain grammar, and sums up the
 * difficulty of its mandatory rooms.
 */
#include "dungeon/flow/DungeonChain.h"

#include "dungeon/prototypes/PrototypeDungeonRoom.h"

RECORD(ChainRoom, prototypeRoom, weight, limitedCopies, maxCopies);
CLASS(DungeonChain, Asset, initialChainPrototype, chainRules, minChainLength, maxChainLength, mandatoryIncludedRooms);

std::string DungeonChain::EvolveChainToCompletion() const {
    return ChainGrammar::EvolveChainToCompletion(initialChainPrototype, chainRules, minChainLength, maxChainLength);
}

IntVector2 DungeonChain::GetMandatoryDifficultyRating() const {
    // x sums the minimums and y the maximums: rooms of 1 to 3 and 2 to 4 give (3, 7).
    IntVector2 rating;
    for (const ChainRoom& room : mandatoryIncludedRooms)
        if (room.prototypeRoom)
            rating += {room.prototypeRoom->MinDifficultyRating(), room.prototypeRoom->MaxDifficultyRating()};
    return rating;
}
