/*
 * Groups the reinforcement layers of a room with two questions about rat rooms. Each method goes
 * straight to NotBuiltYet, and the same call serves for bool, int, pointer and Routine results, so
 * what it returns has to convert to all of them.
 */
#include "dungeon/RoomHandler.h"

bool RoomHandler::TriggerReinforcementLayer(int index, bool removeLayer, bool disableDrops, int specifyObjectIndex,
                                            int specifyObjectCount, bool instant) {
    return NotBuiltYet();
}

bool RoomHandler::TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition condition, bool instant) {
    return NotBuiltYet();
}

void RoomHandler::TriggerNextReinforcementLayer() { NotBuiltYet(); }

int RoomHandler::GetEnemiesInReinforcementLayer(int index) const { return NotBuiltYet(); }

bool RoomHandler::SpawnSequentialReinforcementWaves() { return NotBuiltYet(); }

// The layer is passed as a Ref, while the other methods name a layer by its index.
Routine RoomHandler::HandleTimedReinforcementLayer(Ref<PrototypeRoomObjectLayer> layer) { return NotBuiltYet(); }

void RoomHandler::PreLoadReinforcements() { NotBuiltYet(); }

GameObject* RoomHandler::PreloadReinforcementObject(const PrototypePlacedObjectData* objectData, IntVector2 pos,
                                                    bool suppressPlayerChecks) {
    return NotBuiltYet();
}

bool RoomHandler::IsNetRatRoom() { return NotBuiltYet(); }

bool RoomHandler::IsRatRoomEnemy(std::string_view enemyGuid) { return NotBuiltYet(); }
