#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class MineCartController;
class PlayerController;

// Rails that seem longer than they are: near their end the cart begins them again, some times.
class InfiniteMinecartZone : public DungeonPlaceableBehaviour {
public:
    // The player is in one.
    static inline bool InInfiniteMinecartZone = false;

    int RegionWidth = 10;  // cells, to the right and upwards
    int RegionHeight = 3;

    void EachFrame() override;

private:
    bool IsPlayerInRegion() const;
    void BeginAgain(PlayerController& player, MineCartController& cart);

    int m_remainingLoops = 10;
};
