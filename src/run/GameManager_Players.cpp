#include "run/GameManager.h"

PlayerController* GameManager::PrimaryPlayer() { return NotBuiltYet(); }
void GameManager::SetPrimaryPlayer(PlayerController* player) { NotBuiltYet(); }
PlayerController* GameManager::SecondaryPlayer() { return NotBuiltYet(); }
void GameManager::SetSecondaryPlayer(PlayerController* player) { NotBuiltYet(); }
const std::vector<Ref<PlayerController>>& GameManager::AllPlayers() {
    return NotBuiltYet::Empty<std::vector<Ref<PlayerController>>>();
}
std::vector<Ref<PlayerController>> GameManager::GetAllPlayersByMode() { return NotBuiltYet(); }
void GameManager::RefreshAllPlayers() { NotBuiltYet(); }
bool GameManager::HasPlayer(const PlayerController* player) { return NotBuiltYet(); }
PlayerController* GameManager::GetOtherPlayer(const PlayerController* player) { return NotBuiltYet(); }
PlayerController* GameManager::BestActivePlayer() { return NotBuiltYet(); }
int GameManager::NumberOfLivingPlayers() const { return NotBuiltYet(); }
PlayerController* GameManager::GetPlayerClosestToPoint(Vector2 point) { return NotBuiltYet(); }
PlayerController* GameManager::GetPlayerClosestToPoint(Vector2 point, float& range) { return NotBuiltYet(); }
PlayerController* GameManager::GetActivePlayerClosestToPoint(Vector2 point, bool allowStealth) { return NotBuiltYet(); }
PlayerController* GameManager::GetRandomActivePlayer() { return NotBuiltYet(); }
PlayerController* GameManager::GetRandomPlayer() { return NotBuiltYet(); }
bool GameManager::PlayerIsInRoom(const RoomHandler* targetRoom) { return NotBuiltYet(); }
bool GameManager::PlayerIsNearRoom(const RoomHandler* targetRoom) { return NotBuiltYet(); }
bool GameManager::IsAnyPlayerInRoom(const RoomHandler* room, bool usePoint) { return NotBuiltYet(); }
void GameManager::ClearPrimaryPlayer() { NotBuiltYet(); }
void GameManager::ClearSecondaryPlayer() { NotBuiltYet(); }
void GameManager::ClearPlayers() { NotBuiltYet(); }
void GameManager::SetPlayerPrefabForNewGame(GameObject* prefab) { NotBuiltYet(); }
GameObject* GameManager::CoopPlayerPrefabForNewGame() { return NotBuiltYet(); }
void GameManager::SetCoopPlayerPrefabForNewGame(GameObject* prefab) { NotBuiltYet(); }
void GameManager::ChangerPlayerToRodIza(PlayerController* player) { NotBuiltYet(); }
