/*
 * Covers rewards for cleared rooms and where they go. Each method consists of a call to
 * NotBuiltYet and reads none of its arguments; those with a result return whatever that call
 * converts to, be it a position or a chest pointer.
 */
#include "dungeon/RoomHandler.h"

IntVector2 RoomHandler::GetBestRewardLocation(IntVector2 rewardSize, RewardLocationStyle style,
                                              bool giveChestBuffer) const {
    return NotBuiltYet();
}

// The second argument picks the overload: a RewardLocationStyle selects the one above, a Vector2
// this one.
IntVector2 RoomHandler::GetBestRewardLocation(IntVector2 rewardSize, Vector2 idealPoint, bool giveChestBuffer) const {
    return NotBuiltYet();
}

void RoomHandler::HandleRoomClearReward() { NotBuiltYet(); }

void RoomHandler::HandleBossClearReward() { NotBuiltYet(); }

Chest* RoomHandler::SpawnRoomRewardChest(const WeightedGameObjectCollection* chestCollection, IntVector2 pos) {
    return NotBuiltYet();
}

void RoomHandler::HandleSaveMidGameData() { NotBuiltYet(); }

void RoomHandler::CheckRoomClear() { NotBuiltYet(); }
