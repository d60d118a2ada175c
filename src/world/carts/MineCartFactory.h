#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class MineCartController;

// Keeps the track of its room stocked with carts while a player is there.
class MineCartFactory : public DungeonPlaceableBehaviour {
public:
    Ref<MineCartController> MineCartPrefab;
    float TargetPathIndex = 0;  // whole numbers, which the room may set
    float TargetPathNodeIndex = 0;
    float MaxCarts = 5;
    float DelayBetweenCarts = 3;
    float DelayUponDestruction = 1;  // at least so long after one of them was lost
    bool ForceCartActive = false;

    void DoSpawnCart();

    void WhenStarted() override;
    void EachFrame() override;

private:
    bool HasRoomForMore() const { return MaxCarts > static_cast<float>(m_spawnedCarts.size()); }
    void TakeOverCarts();
    static Routine SendOff(Ref<MineCartController> cart, bool isPushed);

    std::vector<Ref<MineCartController>> m_spawnedCarts;
    float m_delayTimer = 1;
    bool m_isHosts = false;  // another peer sends its carts
    Ref<RoomHandler> m_room;
};
