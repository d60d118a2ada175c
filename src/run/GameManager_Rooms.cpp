#include "run/GameManager.h"

std::vector<bool> GameManager::GetCurrentLayerRoomPassedList() { return NotBuiltYet(); }
std::vector<bool> GameManager::GetCurrentLayerRoomHaveInteractionObj() { return NotBuiltYet(); }
std::vector<RoomHandler*> GameManager::SortRoomHandler() { return NotBuiltYet(); }
int GameManager::GetTargetRoomIndex(const RoomHandler* target) { return NotBuiltYet(); }
RoomHandler* GameManager::GetRoomFromIndex(int index) { return NotBuiltYet(); }
RoomHandler* GameManager::GetRoomForNetID(const std::string& netGuid) { return NotBuiltYet(); }
void GameManager::BroadcastRoomFsmEvent(const std::string& eventName) { NotBuiltYet(); }
void GameManager::BroadcastRoomFsmEvent(const std::string& eventName, RoomHandler* targetRoom) { NotBuiltYet(); }
void GameManager::BroadcastRoomTalkDoerFsmEvent(const std::string& eventName) { NotBuiltYet(); }
std::array<DungeonDataDirection, 6> GameManager::GetRedudizaruzIvuSolution() { return NotBuiltYet(); }
int GameManager::GetHashByComputerID() { return NotBuiltYet(); }
void GameManager::LaunchTimedEvent(float allowedTime, std::function<void(bool)> valueSetter) { NotBuiltYet(); }
