#include "run/GameManager.h"

#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "run/EncounterDatabaseEntry.h"

CLASS(GameManager, OrvikBehaviour, CurrentRewardManager, OriginalRewardManager, SynergyManager, GlobalInjectionData,
      DefaultAlienConversationFont, DefaultNormalConversationFont, goopDefinition, BeeBeePickupNote,
      PierceDamageScaling, BloodthirstOptions, EnemyReplacementTiers, RainbowRunForceIncludedIDs,
      RainbowRunForceExcludedIDs, dungeonFloors, customFloors);

::Dungeon* GameManager::Dungeon() {
    if (!m_dungeon) m_dungeon = FindFirst<::Dungeon>();
    return m_dungeon;
}

GameManager* GameManager::Instance() {
    if (PreventGameManagerExistence) return nullptr;
    if (!mr_manager) mr_manager = FindFirst<GameManager>(true);
    if (!mr_manager) {
        Log::Message("INSTANTRON");
        mr_manager = GameObject::Create("_GameManager(temp)")->AddComponent<GameManager>();
    }
    return mr_manager;
}

void GameManager::WhenCreated() { NotBuiltYet(); }
void GameManager::WhenEnabled() { NotBuiltYet(); }
void GameManager::WhenStarted() { NotBuiltYet(); }
void GameManager::EachFrame() { NotBuiltYet(); }
void GameManager::EachFrameLate() { NotBuiltYet(); }
void GameManager::WhenFocused(bool isFocused) { NotBuiltYet(); }
void GameManager::WhenDestroyed() { NotBuiltYet(); }
CameraController* GameManager::MainCameraController() { return NotBuiltYet(); }
::BossManager* GameManager::BossManager() { return NotBuiltYet(); }
::RewardManager* GameManager::RewardManager() { return NotBuiltYet(); }
GameOptions* GameManager::Options() { return NotBuiltYet(); }
void GameManager::SetOptions(GameOptions* options) { NotBuiltYet(); }
void GameManager::ShowAllUI(bool visible) { NotBuiltYet(); }
void GameManager::ToggleUICamera(bool isOn) { NotBuiltYet(); }
bool GameManager::IsDioramaRevealed(bool doReveal) { return NotBuiltYet(); }
void GameManager::RefreshAllJoysticks() { NotBuiltYet(); }
void GameManager::HandleDeviceShift() { NotBuiltYet(); }
PlayerController* GameManager::PrimaryPlayer() { return NotBuiltYet(); }
void GameManager::SetPrimaryPlayer(PlayerController* player) { NotBuiltYet(); }
PlayerController* GameManager::SecondaryPlayer() { return NotBuiltYet(); }
void GameManager::SetSecondaryPlayer(PlayerController* player) { NotBuiltYet(); }
const std::vector<Ref<PlayerController>>& GameManager::AllPlayers() {
    return NotBuiltYet::Empty<std::vector<Ref<PlayerController>>>();
}
std::vector<Ref<PlayerController>> GameManager::GetAllPlayersByMode() { return NotBuiltYet(); }
void GameManager::RefreshAllPlayers() { NotBuiltYet(); }
bool GameManager::HasPlayer(const PlayerController* p) { return NotBuiltYet(); }
PlayerController* GameManager::GetOtherPlayer(const PlayerController* p) { return NotBuiltYet(); }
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
void GameManager::SetPreventPausing(bool value) { NotBuiltYet(); }
void GameManager::Pause() { NotBuiltYet(); }
void GameManager::PauseRaw(bool preventUnpausing) { NotBuiltYet(); }
void GameManager::Unpause() { NotBuiltYet(); }
void GameManager::ForceUnpause() { NotBuiltYet(); }
void GameManager::ReturnToBasePauseState() { NotBuiltYet(); }
void GameManager::ChangePauseState(bool isPause) { NotBuiltYet(); }
void GameManager::CloseAmmoActionFunc(bool isClickCloseButton) { NotBuiltYet(); }
void GameManager::CloseDezavazovivUI() { NotBuiltYet(); }
void GameManager::SetCurrentRunSeed(int seed) { NotBuiltYet(); }
void GameManager::SetRandomSeed(int randomID) { NotBuiltYet(); }
int GameManager::RandomSetRandomSeed() { return NotBuiltYet(); }
bool GameManager::Is2PlayerMode() const { return NotBuiltYet(); }
bool GameManager::IsTurboMode() { return NotBuiltYet(); }
int GameManager::CurrentFloor() { return NotBuiltYet(); }
GameLevelDefinition* GameManager::GetLevelDefinitionFromName(std::string_view levelName) const { return NotBuiltYet(); }
Ref<GameLevelDefinition> GameManager::GetLastLoadedLevelDefinition(bool noClone) { return NotBuiltYet(); }
void GameManager::LoadDungeonFloorsFromTargetPrefab(const std::string& resourcePath, bool assignNextLevelIndex) {
    NotBuiltYet();
}
GameManager::LevelOverrideState GameManager::CurrentLevelOverrideState() { return NotBuiltYet(); }
GameManager::LevelOverrideState GameManager::GeneratingLevelOverrideState() { return NotBuiltYet(); }
::Dungeon* GameManager::BestGenerationDungeonPrefab() { return NotBuiltYet(); }
void GameManager::ClearGenerativeDungeonData() { NotBuiltYet(); }
int GameManager::GetCurrentSceneId() { return NotBuiltYet(); }
int GameManager::GetTileSetId() { return NotBuiltYet(); }
GlobalDungeonDataValidTilesets GameManager::GetNextTileset(GlobalDungeonDataValidTilesets tilesetID) {
    return NotBuiltYet();
}
int GameManager::GetTargetLevelIndexFromSavedTileset(GlobalDungeonDataValidTilesets tilesetID) { return NotBuiltYet(); }
void GameManager::SetIsFoyer(bool value) { NotBuiltYet(); }
void GameManager::SetIsLoadingLevel(bool value) { NotBuiltYet(); }
void GameManager::LoadNextLevel(bool continueGame) { NotBuiltYet(); }
void GameManager::DelayedLoadNextLevel(float delay, bool continueGame) { NotBuiltYet(); }
void GameManager::LoadCustomLevel(const std::string& levelName, bool continueGame) { NotBuiltYet(); }
void GameManager::DelayedLoadCustomLevel(float delay, const std::string& customLevel, bool continueGame) {
    NotBuiltYet();
}
void GameManager::DelayLoadWeekChallengeNextLevel(float delayLoad) { NotBuiltYet(); }
void GameManager::InstantLoadBossRushFloor(int bossrushTargetFloor, bool continueGame) { NotBuiltYet(); }
void GameManager::DelayedLoadBossrushFloor(float delay, int level, bool continueGame) { NotBuiltYet(); }
void GameManager::DebugLoadBossrushFloor(int target, bool continueGame) { NotBuiltYet(); }
void GameManager::LoadCustomFlowForDebug(const std::string& flowpath, const std::string& dungeonPrefab,
                                         const std::string& sceneName, int bossrushTargetFloor) {
    NotBuiltYet();
}
void GameManager::LoadMainMenu(bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::DelayedLoadMainMenu(float duration) { NotBuiltYet(); }
void GameManager::LeaveToModeSelect(bool needDelay, bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::RequestDisconnectIfDoublePlayer() { NotBuiltYet(); }
void GameManager::EnterMainScene(bool force) { NotBuiltYet(); }
void GameManager::ReturnToFoyer() { NotBuiltYet(); }
void GameManager::DelayedReturnToFoyer(float delay) { NotBuiltYet(); }
void GameManager::FrameDelayedEnteredFoyer(PlayerController* player) { NotBuiltYet(); }
void GameManager::LoadCharacterSelect(bool unloadGameData, bool doMainMenu, bool fixBug) { NotBuiltYet(); }
void GameManager::DelayedLoadCharacterSelect(float delay, bool unloadGameData, bool doMainMenu) { NotBuiltYet(); }
void GameManager::QuickRestart(QuickRestartOptions options) { NotBuiltYet(); }
void GameManager::DelayedQuickRestart(float duration, QuickRestartOptions options) { NotBuiltYet(); }
void GameManager::DoGameOver(const std::string& gameOverSource) { NotBuiltYet(); }
void GameManager::ClearPerLevelData(bool isClearPlayer, bool isNeedSave) { NotBuiltYet(); }
void GameManager::ClearActiveGameData(bool destroyGameManager, bool endSession) { NotBuiltYet(); }
std::vector<TeleporterController*> GameManager::GetAllTeleportPonit() { return NotBuiltYet(); }
void GameManager::SyncTeleprotPos() { NotBuiltYet(); }
void GameManager::SaveMidGameData() { NotBuiltYet(); }
void GameManager::DoMidgameSave(GlobalDungeonDataValidTilesets tileset) { NotBuiltYet(); }
Routine GameManager::DelaySaveMidGameData() { return NotBuiltYet(); }
bool GameManager::HasValidMidGameSave() { return NotBuiltYet(); }
bool GameManager::VerifyAndLoadMidgameSave(Ref<MidGameSaveData>& midgameSave, bool checkValidity) {
    return NotBuiltYet();
}
void GameManager::DelayedLoadMidgameSave(float delay, MidGameSaveData* saveToContinue) { NotBuiltYet(); }
void GameManager::GeneratePlayersFromMidGameSave(MidGameSaveData* loadedSave) { NotBuiltYet(); }
void GameManager::DeleteMidGameData() { NotBuiltYet(); }
void GameManager::DeleteLocalData() { NotBuiltYet(); }
void GameManager::ConstructSetOfKnownUnlocks() { NotBuiltYet(); }
void GameManager::StartEncounterableUnlockedChecks() { NotBuiltYet(); }
bool GameManager::IsEncounter(const std::string& encounterGuid, const EncounterDatabaseEntry* databaseEntry) {
    return NotBuiltYet();
}
void GameManager::AddUnKnown(const std::string& guid) { NotBuiltYet(); }
std::vector<EncounterDatabaseEntry*> GameManager::GetQueuedTrackables() const { return NotBuiltYet(); }
void GameManager::AcknowledgeKnownTrackable(EncounterDatabaseEntry* trackable) { NotBuiltYet(); }
void GameManager::AttemptSoundEngineInitialization() { NotBuiltYet(); }
void GameManager::FlushAudio() { NotBuiltYet(); }
void GameManager::FlushMusicAudio() { NotBuiltYet(); }
void GameManager::SetFPS(int value) { NotBuiltYet(); }
void GameManager::SetCameraScale(int value) { NotBuiltYet(); }
std::vector<bool> GameManager::GetCurrentLayerRoomPassedList() { return NotBuiltYet(); }
std::vector<bool> GameManager::GetCurrentLayerRoomHaveInteractionObj() { return NotBuiltYet(); }
std::vector<RoomHandler*> GameManager::SortRoomHandler() { return NotBuiltYet(); }
int GameManager::GetTargetRoomIndex(const RoomHandler* target) { return NotBuiltYet(); }
RoomHandler* GameManager::GetRoomFromIndex(int index) { return NotBuiltYet(); }
RoomHandler* GameManager::GetRoomForNetID(std::string_view netGuid) { return NotBuiltYet(); }
void GameManager::BroadcastRoomFsmEvent(const std::string& eventName) { NotBuiltYet(); }
void GameManager::BroadcastRoomFsmEvent(const std::string& eventName, RoomHandler* targetRoom) { NotBuiltYet(); }
void GameManager::BroadcastRoomTalkDoerFsmEvent(const std::string& eventName) { NotBuiltYet(); }
std::array<DungeonDataDirection, 6> GameManager::GetRedudizaruzIvuSolution() { return NotBuiltYet(); }
int GameManager::GetHashByComputerID() { return NotBuiltYet(); }
void GameManager::LaunchTimedEvent(float allowedTime, std::function<void(bool)> valueSetter) { NotBuiltYet(); }
void GameManager::UpdateBossIntroTime() { NotBuiltYet(); }
void GameManager::KeepOneManager() { NotBuiltYet(); }
void GameManager::LoadSettings() { NotBuiltYet(); }
Routine GameManager::FinishStart() { return NotBuiltYet(); }
void GameManager::CheckMetaCurrencySave() { NotBuiltYet(); }
void GameManager::UpdateInvariants() { NotBuiltYet(); }
void GameManager::UpdateListener() { NotBuiltYet(); }
void GameManager::SaveBeforeTheEnd() { NotBuiltYet(); }
bool GameManager::IsHubWithoutPlayer() const { return NotBuiltYet(); }
void GameManager::HandlePauseInput() { NotBuiltYet(); }
Routine GameManager::PixelateCR() { return NotBuiltYet(); }
Routine GameManager::DepixelateCR() { return NotBuiltYet(); }
Routine GameManager::WaitToRefresh() { return NotBuiltYet(); }
Routine GameManager::HandleCustomTimer(float allowedTime, std::function<void(bool)> valueSetter) {
    return NotBuiltYet();
}
