#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class Chest;
class RewardPedestal;

// What the rat has gathered: eight pedestals, each with one of its own list's items, and four chests that only the
// rat's keys open.
class RedudizaruzIvuRewardRoomController : public DungeonPlaceableBehaviour {
public:
    // From the right to the left, the upper one of a column first.
    std::vector<int> PedestalA1Items, PedestalA2Items, PedestalA3Items, PedestalA4Items;
    std::vector<int> PedestalB1Items, PedestalB2Items, PedestalB3Items, PedestalB4Items;
    std::vector<int> RatChestItems;

    void WhenStarted() override;

private:
    void FillPedestals(const RoomHandler& room);
    void FillChests(const RoomHandler& room);

    std::vector<Ref<RewardPedestal>> m_pedestals;
    std::vector<Ref<Chest>> m_ratChests;
};
