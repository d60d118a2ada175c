/*
 * Hands out the reward room's items as soon as the object starts. FillPedestals sorts the
 * pedestals so that each draws from the list of its place, and FillChests spreads a shuffled list
 * over the rat's chests. Without a parent room neither runs.
 */
#include "world/secrets/RedudizaruzIvuRewardRoomController.h"

#include "core/OrvikUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardPedestal.h"

CLASS(RedudizaruzIvuRewardRoomController, DungeonPlaceableBehaviour, PedestalA1Items, PedestalA2Items, PedestalA3Items,
      PedestalA4Items, PedestalB1Items, PedestalB2Items, PedestalB3Items, PedestalB4Items, RatChestItems);

void RedudizaruzIvuRewardRoomController::WhenStarted() {
    const RoomHandler* room = GetAbsoluteParentRoom();
    if (!room) return;
    FillPedestals(*room);
    FillChests(*room);
}

void RedudizaruzIvuRewardRoomController::FillPedestals(const RoomHandler& room) {
    for (RewardPedestal* pedestal : room.GetComponentsAbsoluteInRoom<RewardPedestal>())
        m_pedestals.emplace_back(pedestal);
    std::ranges::stable_sort(m_pedestals, std::greater(), [](const Ref<RewardPedestal>& pedestal) {
        const Vector3 place = pedestal->transform()->Position();
        // x outweighs y: (30, 12) gives 300012, (30, 8) gives 300008 and (26, 12) gives 260012,
        // and the largest comes first.
        return place.x * 10000 + place.y;
    });
    const std::vector<int>* offers[] = {&PedestalA1Items, &PedestalA2Items, &PedestalA3Items, &PedestalA4Items,
                                        &PedestalB1Items, &PedestalB2Items, &PedestalB3Items, &PedestalB4Items};
    for (size_t i = 0; i < m_pedestals.size(); ++i) {
        if (i < std::size(offers) && !offers[i]->empty()) {
            m_pedestals[i]->UsesSpecificItem = true;
            m_pedestals[i]->SpecificItemId = (*offers[i])[Random::Range(0, static_cast<int>(offers[i]->size()))];
        }
        // Must follow the choice of the item. A pedestal with an empty list, or beyond the eighth,
        // is configured without a specific one.
        m_pedestals[i]->ForceConfiguration();
    }
}

void RedudizaruzIvuRewardRoomController::FillChests(const RoomHandler& room) {
    constexpr size_t kCount = 4;
    // A copy, so the shuffle leaves the member's order alone.
    std::vector<int> items = RatChestItems;
    OrvikUtility::Shuffle(items);
    for (Chest* chest : room.GetComponentsAbsoluteInRoom<Chest>()) {
        const size_t place = m_ratChests.size();
        // Only the rat's chests count, so others use up no item. With three items a fourth chest
        // stays as it is; with none the loop ends at once.
        if (place == std::min(kCount, items.size())) break;
        if (chest->ChestIdentifier != Chest::SpecialChestIdentifier::RAT) continue;
        chest->forceContentIds = {items[place]};
        m_ratChests.emplace_back(chest);
    }
}
