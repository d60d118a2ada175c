#pragma once
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"
#include "engine/scene/Task.h"
#include "run/GameManagerGameMode.h"
#include "run/QuickRestartOptions.h"

struct BloodthirstSettings {
    int NumKillsForHealRequiredBase = 5;
    int NumKillsAddedPerHealthGained = 5;
    int NumKillsRequiredCap = 50;
    float Radius = 5;
    float DamagePerSecond = 30;
    float PercentAffected = 0.5f;  // the chance that an enemy is marked
};

// What kind of level a scene is, when it isn't an ordinary floor.
ENUM(GameManagerLevelOverrideState, NONE = 0, FOYER = 1, TUTORIAL = 2, THIEVING_RAT = 3, END_TIMES = 4,
     CHARACTER_PAST = 5, DEBUG_TEST = 6);

ENUM(GameManagerGameType, SINGLE_PLAYER = 0, COOP_2_PLAYER = 1);

class AdvancedSynergyDatabase;
class AudioListener;
class BossManager;
class CameraController;
class Dungeon;
class DungeonData;
class DungeonFloorMusicController;
class EncounterDatabaseEntry;
class GameLevelDefinition;
class GameOptions;
class GoopDefinition;
class InputDevice;
class MetaInjectionData;
class MidGameSaveData;
class NoteDoer;
class PlatformInterface;
class PlayerController;
class PlayerManager;
class RewardManager;
class RoomHandler;
class RunData;
class SceneLoad;
class TeleporterController;
class TouchManager;
class spkFontData;
enum class DungeonDataDirection : int;
enum class GlobalDungeonDataValidTilesets : int;
enum class UIWindowId : int;
struct HollwinEnemyReplacementTier;

// The game itself: who plays, which run, which floor, with which options. There is one, which survives all scenes; it
// changes the levels, pauses the game, and drives what goes on in real time.
//
// Each section has its own source file, the players GameManager_Players.cpp. Times are seconds.
class GameManager : public OrvikBehaviour {
public:
    using GameMode = GameManagerGameMode;
    using GameType = GameManagerGameType;
    using LevelOverrideState = GameManagerLevelOverrideState;

    GameManager();
    ~GameManager() override;

    // Found in the scenes, or else made. Null only while it is prevented.
    static GameManager* Instance();
    static GameManager* EnsureExistence() { return Instance(); }
    static bool HasInstance() { return static_cast<bool>(mr_manager); }
    static inline bool PreventGameManagerExistence = false;
    static inline bool IsShuttingDown = false;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenFocused(bool isFocused) override;
    void WhenPaused(bool isPaused) override;
    void WhenQuitting() override;
    void WhenDestroyed() override;

    // This frame's real duration, whatever slows or stops the game.
    static constexpr float& INVARIANT_DELTA_TIME = OrvikTime::INVARIANT_DELTA_TIME;

    // The floor that is played; null when there is none.
    ::Dungeon* Dungeon();
    CameraController* MainCameraController();
    DungeonFloorMusicController* DungeonMusicController() const;
    // Loaded at the first use.
    static GameOptions* Options();
    static void SetOptions(GameOptions* options);

    // --- What is authored for the game ---

    Ref<::RewardManager> CurrentRewardManager;
    Ref<::RewardManager> OriginalRewardManager;
    // The one that the options choose.
    ::RewardManager* RewardManager() const;
    Ref<AdvancedSynergyDatabase> SynergyManager;
    Ref<MetaInjectionData> GlobalInjectionData;  // rooms that are added to every run
    static ::BossManager* BossManager();

    Ref<spkFontData> DefaultAlienConversationFont;
    Ref<spkFontData> DefaultNormalConversationFont;
    Ref<GoopDefinition> goopDefinition;
    Ref<NoteDoer> BeeBeePickupNote;
    std::vector<float> PierceDamageScaling;  // for the second, third and further bodies that a shot hits
    BloodthirstSettings BloodthirstOptions;
    std::vector<HollwinEnemyReplacementTier> EnemyReplacementTiers;
    std::vector<int> RainbowRunForceIncludedIDs;  // pickups
    std::vector<int> RainbowRunForceExcludedIDs;

    float COOP_ENEMY_HEALTH_MULTIPLIER = 1.25f;
    float COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER = 0.9f;
    float DUAL_WIELDING_DAMAGE_FACTOR = 0.75f;

    static constexpr int ZODOV_META_COST = 5;
    static constexpr int ZORUVEZADE_META_COST = 7;
    static constexpr float CUSTOM_CULL_SQR_DIST_THRESHOLD = 420;  // what is farther away isn't animated
    static inline float PIT_DEPTH = -2.5f;                        // how far debris sinks

    // --- Players ---
    // In online co-op, the primary player is the one of this peer and the secondary player the other one.

    // Null while a character is chosen.
    PlayerController* PrimaryPlayer();
    void SetPrimaryPlayer(PlayerController* player);
    // Null in single play.
    PlayerController* SecondaryPlayer();
    void SetSecondaryPlayer(PlayerController* player);
    // The primary player first; the dead ones too.
    const std::vector<Ref<PlayerController>>& AllPlayers();
    std::vector<Ref<PlayerController>> GetAllPlayersByMode();
    void RefreshAllPlayers();
    bool HasPlayer(const PlayerController* player);
    // Null in single play.
    PlayerController* GetOtherPlayer(const PlayerController* player);
    // The primary player unless that one is dead or a ghost.
    PlayerController* BestActivePlayer();
    int NumberOfLivingPlayers() const;

    // Of the living ones. The range is the distance, or the largest float when there is none.
    PlayerController* GetPlayerClosestToPoint(Vector2 point);
    PlayerController* GetPlayerClosestToPoint(Vector2 point, float& range);
    // Whom enemies may turn to: nobody who falls, is revived or hides.
    PlayerController* GetActivePlayerClosestToPoint(Vector2 point, bool allowStealth = false);
    PlayerController* GetRandomActivePlayer();
    PlayerController* GetRandomPlayer();

    bool PlayerIsInRoom(const RoomHandler* targetRoom);
    // In it or in a room that is connected with it.
    bool PlayerIsNearRoom(const RoomHandler* targetRoom);
    // Of the living ones; with usePoint by where they stand, else by the room that they entered last.
    bool IsAnyPlayerInRoom(const RoomHandler* room, bool usePoint = false);

    void ClearPrimaryPlayer();
    void ClearSecondaryPlayer();
    void ClearPlayers();

    static inline Ref<::PlayerManager> PlayerManager;
    // The templates of the next game's players.
    static GameObject* PlayerPrefabForNewGame() { return m_playerPrefabForNewGame; }
    static void SetPlayerPrefabForNewGame(GameObject* prefab);
    static GameObject* CoopPlayerPrefabForNewGame();
    static void SetCoopPlayerPrefabForNewGame(GameObject* prefab);
    static inline Ref<GameObject> LastUsedPlayerPrefab;
    static inline Ref<GameObject> LastUsedCoopPlayerPrefab;

    // Turns the player into the sheep.
    void ChangerPlayerToRodIza(PlayerController* player);
    static bool IsRodIzaActive() { return isRodIzaActive; }
    static void SetRodIzaActive(bool value) { isRodIzaActive = value; }
    Ref<InputDevice> LastUsedInputDeviceForConversation;

    // --- Run: its seed, its mode and its levels ---

    // 0 is none. Setting it starts the generators of chance anew, so that both peers of a game for two build one floor.
    int CurrentRunSeed() const { return m_currentRunSeed; }
    void SetCurrentRunSeed(int seed);
    bool IsSeeded() const { return m_currentRunSeed != 0; }
    static void SetRandomSeed(int randomID);
    static int RandomSetRandomSeed();
    void InitializeForRunWithSeed(int seed) { SetCurrentRunSeed(seed); }
    static inline std::string SEED_LABEL;  // of the last floor that was generated

    GameMode CurrentGameMode() const { return m_currentGameMode; }
    void SetCurrentGameMode(GameMode mode) { m_currentGameMode = mode; }
    GameType CurrentGameType() const { return m_currentGameType; }
    void SetCurrentGameType(GameType type) { m_currentGameType = type; }
    // Two players on this device. Online each plays on his own.
    static bool IsLocalCoop() { return mr_manager && mr_manager->m_currentGameType == GameType::COOP_2_PLAYER; }
    // On one device or online.
    bool Is2PlayerMode() const;
    static bool IsTurboMode();

    std::vector<Ref<GameLevelDefinition>> dungeonFloors;  // in the run's order; the first is the hub
    std::vector<Ref<GameLevelDefinition>> customFloors;   // that are only loaded by name
    int NextLevelIndex() const { return nextLevelIndex; }
    void SetNextLevelIndex(int index) { nextLevelIndex = index; }
    GameLevelDefinition* GetLevelDefinitionFromName(const std::string& levelName) const;
    // With noClone the stored one, else a copy with what the week's challenge adds.
    Ref<GameLevelDefinition> GetLastLoadedLevelDefinition(bool noClone = false);
    // 0 in the hub.
    int CurrentFloor();
    void LoadDungeonFloorsFromTargetPrefab(const std::string& resourcePath, bool assignNextLevelIndex);

    // What kind of level is played, or loaded. The second one may be forced for a floor that is generated.
    LevelOverrideState CurrentLevelOverrideState();
    LevelOverrideState GeneratingLevelOverrideState();
    // The floor that is generated, else the one that is played.
    ::Dungeon* BestGenerationDungeonPrefab();
    // -1 while loading and in the main menu, 0 in the hub, -2 without a floor, else the floor's tileset.
    int GetCurrentSceneId();
    GlobalDungeonDataValidTilesets GetTileSetId();
    static GlobalDungeonDataValidTilesets GetNextTileset(GlobalDungeonDataValidTilesets tilesetID);
    static int GetTargetLevelIndexFromSavedTileset(GlobalDungeonDataValidTilesets tilesetID);

    bool IsFoyer() const { return m_isFoyer; }
    void SetIsFoyer(bool value);
    bool InTutorial = false;
    bool IsGameOver = false;
    bool IsSelectingCharacter = false;
    static constexpr bool& IsBossIntro = OrvikTime::IsBossIntro;
    static inline bool IsCoopPast = false;
    static inline bool IsZoruvezadePast = false;
    static inline bool PVP_ENABLED = false;

    Ref<::RunData> RunData;
    int RandomIntForCurrentRun = 0;                     // 0 to 999
    std::vector<std::string> ExtantShopTrackableGuids;  // of what the floor's shops sell
    // The special chests of the run and of the floor are open.
    bool isOpenRainBox = false;
    bool isOpenBeeBeeBox = false;

    // --- Levels: from one to the next ---
    // While one is loaded, further wishes are dropped. continueGame goes on with a saved run.

    bool IsLoadingLevel() const { return m_loadingLevel; }
    void SetIsLoadingLevel(bool value);
    static inline std::string CurrentLevelName;  // its scene
    static constexpr const char* kHub = "tt_foyer";
    // When a level is ready; the second one follows at once.
    Event<void()> OnNewLevelFullyLoaded;
    static inline Event<void()> OnNetLevelFullyLoaded;

    void LoadNextLevel(bool continueGame = false);
    void DelayedLoadNextLevel(float delay, bool continueGame = false);
    void LoadCustomLevel(const std::string& levelName, bool continueGame = false);
    void DelayedLoadCustomLevel(float delay, const std::string& customLevel, bool continueGame = false);
    void DelayLoadWeekChallengeNextLevel(float delayLoad);
    // Levels count from 1; -1 is the next one.
    void InstantLoadBossRushFloor(int bossrushTargetFloor, bool continueGame = false);
    void DelayedLoadBossrushFloor(float delay, int level = -1, bool continueGame = false);
    void DebugLoadBossrushFloor(int target, bool continueGame = false);
    void LoadCustomFlowForDebug(const std::string& flowpath, const std::string& dungeonPrefab,
                                const std::string& sceneName, int bossrushTargetFloor = -1);
    Routine LoadLevelByIndex(int nextIndex);
    Routine LoadNextLevelAsync_CR(Ref<GameLevelDefinition> gld, int bossrushTargetFloor, bool ignoreDiff);
    Routine EndLoadNextLevelAsync_CR(Ref<SceneLoad> async);
    static inline bool SKIP_FOYER = false;

    // Each for one load, in place of the next level and of the flow that would be drawn.
    std::string InjectedLevelName;
    std::string InjectedFlowPath;

    // The floor on its way.
    Ref<::Dungeon> CurrentlyGeneratingDungeonPrefab;
    Ref<DungeonData> PregeneratedDungeonData;
    void ClearGenerativeDungeonData();
    Ref<::Dungeon> DungeonToAutoLoad;
    static inline bool BackgroundGenerationActive = false;

    // Forget a floor, and a run.
    void ClearPerLevelData(bool isClearPlayer = true, bool isNeedSave = true);
    void ClearActiveGameData(bool destroyGameManager, bool endSession);

    // In a game for two: both peers have built their rooms before the teleporters get the host's places.
    static inline bool isCreateRoomOver = false;
    static inline bool haveNetRoomOverMessage = false;
    void DelayFun();  // the host says that it has
    static std::vector<TeleporterController*> GetAllTeleportPonit();
    void SyncTeleprotPos();
    void MainPlayerWarpBossRoomPoint(Vector3 doorPoint, bool haveBoss);
    // Whether the other player is near.
    bool GetRemotePlayerDistance();
    static inline bool RemotePlayerNeedVerification = false;

    // --- Transitions: to the hub, to its menus, and to a new run ---

    void LoadMainMenu(bool doMainMenu = true, bool fixBug = false);
    void NowLoadMainMenu(bool doMainMenu = true, bool fixBug = false);
    void DelayedLoadMainMenu(float duration);
    static inline bool IsReturningToMain = false;

    static void LeaveToModeSelect(bool needDelay, bool doMainMenu, bool fixBug);
    static void RequestDisconnectIfDoublePlayer();
    void EnterMainScene(bool force);
    // Nobody can return to the last online room and its run.
    void ClearNetRoomLeave();
    // True without a title.
    static bool IsDioramaRevealed(bool doReveal);

    void ReturnToFoyer();
    void DelayedReturnToFoyer(float delay);
    void FrameDelayedEnteredFoyer(PlayerController* player);
    static inline bool IsReturningToHub = false;
    // Null when there is none, and while a level is loaded or left for the hub.
    static GameManager* InLevel();
    static inline bool IsReturningToFoyerWithPlayer = false;

    void LoadCharacterSelect(bool unloadGameData = false, bool doMainMenu = true, bool fixBug = false);
    void DelayedLoadCharacterSelect(float delay, bool unloadGameData = false, bool doMainMenu = true);
    // In the hub, before its door.
    static void AutoCreateLastPlayer();
    static FreeRoutine AutoSelectCharacter(std::string cachePrefab, Vector3 bornPos);

    void QuickRestart(QuickRestartOptions options = {});
    void DelayedQuickRestart(float duration, QuickRestartOptions options = {});
    int TargetQuickRestartLevel = -1;  // -1 is the first floor
    bool JustDidQuickStart = false;
    bool IsLoadingFirstShortcutFloor = false;
    int LastShortcutFloorLoaded = 0;
    // What the players keep.
    static inline int ForceQuickRestartCostumeIdP1 = 0;
    static inline int ForceQuickRestartCostumeIdP2 = 0;
    static inline bool ForceQuickRestartAlternateGunP1 = false;
    static inline bool ForceQuickRestartAlternateGunP2 = false;

    // The source is the killer's name.
    void DoGameOver(const std::string& gameOverSource = "");

    // --- Mid-run saves ---

    // Of this floor, unless the run is over.
    void SaveMidGameData();
    // Of the run as it goes on at the tileset.
    static void DoMidgameSave(GlobalDungeonDataValidTilesets tileset);
    Routine DelaySaveMidGameData();
    static inline int saveCointHacker = 0;  // what the coins on the floor are worth
    static bool HasValidMidGameSave();
    static bool VerifyAndLoadMidgameSave(Ref<MidGameSaveData>& midgameSave, bool checkValidity = true);
    void DelayedLoadMidgameSave(float delay, MidGameSaveData* saveToContinue);
    void GeneratePlayersFromMidGameSave(MidGameSaveData* loadedSave);
    bool ShouldDeleteSaveOnExit() const;

    // In the background; the cloud's copy too.
    void DeleteMidGameData();

    // --- Pause ---

    bool IsPaused() const { return m_paused; }
    bool UnpausedThisFrame() const { return m_unpausedThisFrame; }
    static inline Event<void(bool isPaused)> OnPauseChanged;
    int LastPausingPlayerID = -1;

    // With the menu. Time stands still, but not online.
    void Pause();
    void Unpause();
    // Without it, for scenes that end it with ForceUnpause.
    void PauseRaw(bool preventUnpausing = false);
    void ForceUnpause();
    // As when the partner takes the player into a fight behind them.
    void LeaveMenus();
    // Players can neither pause nor go on. What lasted while the program was out of sight ends in a pause.
    bool PreventPausing() const { return m_preventUnpausing; }
    void SetPreventPausing(bool value);
    void ChangePauseState(bool isPause);

    // --- Rooms and small services ---

    // One for each room of the floor: whether it was seen.
    std::vector<bool> GetCurrentLayerRoomPassedList();
    // From left to right, then upwards; the same on both peers.
    std::vector<RoomHandler*> SortRoomHandler();
    int GetTargetRoomIndex(const RoomHandler* target);
    RoomHandler* GetRoomFromIndex(int index);
    static RoomHandler* GetRoomForNetID(const std::string& netGuid);

    // To the state machines of a room, by default the players'; and to the characters who talk there.
    static void BroadcastRoomFsmEvent(const std::string& eventName);
    static void BroadcastRoomFsmEvent(const std::string& eventName, RoomHandler* targetRoom);
    static void BroadcastRoomTalkDoerFsmEvent(const std::string& eventName);

    // The way through the rat's maze: the same for a device, or for both peers.
    static std::array<DungeonDataDirection, 6> GetRedudizaruzIvuSolution();
    static int GetHashByComputerID();
    // Sets a value to true, and to false after a time.
    void LaunchTimedEvent(float allowedTime, std::function<void(bool)> valueSetter);

    // --- Unlocks: what the encyclopedia has to tell ---

    void ConstructSetOfKnownUnlocks();
    void AddUnKnown(const std::string& guid);
    std::vector<EncounterDatabaseEntry*> GetQueuedTrackables() const;
    void AcknowledgeKnownTrackable(const EncounterDatabaseEntry* trackable);
    void StartEncounterableUnlockedChecks();
    static bool IsEncounter(const std::string& encounterGuid, const EncounterDatabaseEntry* databaseEntry);

    // --- Devices: sound, display and controls ---

    static inline bool AUDIO_ENABLED = false;
    static void AttemptSoundEngineInitialization();
    void FlushAudio();
    void FlushMusicAudio();

    static void SetFPS(int value);
    // Steps from 1.
    static void SetCameraScale(int value);
    static void LoadResolutionFromOptions();

    void ShowAllUI(bool visible);
    static void ToggleUICamera(bool isOn);
    static void RefreshAllJoysticks();
    void HandleDeviceShift();
    Ref<::PlatformInterface> platformInterface;

    // The controls on the touch screen: whether they are out of sight, and whether they ignore touches. While a level
    // loads or a menu of the hub is open they are both, whatever was asked for.
    bool IsTouchHidden() const { return m_isTouchHidden || shouldLockAndHideAll; }
    bool IsTouchDisabled() const { return m_isTouchDisabled || shouldLockAndHideAll; }
    // Makes the controls so; also once a frame.
    void CheckTouch();
    // No button stays held and no stick stays pushed.
    void ForceSetControlsTouchEnd();

private:
    static inline Ref<GameManager> mr_manager;
    static inline Ref<GameOptions> m_options;
    Ref<::Dungeon> m_dungeon;
    Ref<CameraController> m_camera;
    Ref<DungeonFloorMusicController> m_dungeonMusicController;
    Ref<AudioListener> m_audioListener;

    // --- Life ---

    static constexpr const char* kTemporaryName = "_GameManager(temp)";  // of one that was made on demand
    void LoadSettings();
    void SetUpTouchControls();
    Routine FinishStart();
    void KeepOneManager();
    void SaveAll();
    static bool IsInSession();

    // --- The frame ---

    void SaveMetaCurrencyInTime();
    static void AdvanceBossIntroTime();
    static void UpdateClusteredObjects();
    void UpdateAudioListener();

    float savetimer = 0;
    static inline Vector4 s_bossIntroTime;
    bool m_applicationHasFocus = true;

    // --- Players ---

    bool IsHubWithoutPlayer() const;

    Ref<PlayerController> m_player;
    Ref<PlayerController> m_secondaryPlayer;
    std::optional<std::vector<Ref<PlayerController>>> m_players;  // until one of them is gone
    static inline Ref<GameObject> m_playerPrefabForNewGame;
    static inline bool isRodIzaActive = false;

    // --- Run ---

    int m_currentRunSeed = 0;
    GameMode m_currentGameMode = GameMode::NORMAL;
    GameType m_currentGameType = GameType::SINGLE_PLAYER;
    bool m_forceSeedUpdate = false;  // the next seed counts as new
    int nextLevelIndex = 1;
    Ref<GameLevelDefinition> m_lastLoadedLevelDefinition;
    std::optional<LevelOverrideState> m_generatingLevelState;
    bool m_isFoyer = false;

    // --- Levels ---

    bool m_loadingLevel = false;
    // When the next scene brings a manager, that one goes on in place of this one: wished for, and now.
    bool m_preparingToDestroyThisGameManagerOnCollision = false;
    bool m_shouldDestroyThisGameManagerOnCollision = false;

    // Drops the wish when something is being loaded already.
    Routine LoadAfter(WaitFor delay, std::function<void()> load);
    Routine LoadWithoutHudAfter(WaitFor delay, std::function<void()> load);
    void HideWindows();
    void SaveBeforeNewFloor(bool continueGame);
    bool MakeMissingFloors();
    void LoadPlainScene(const std::string& sceneName);
    void HandlePlainSceneLoaded(Operation* load);
    void ForgetSession();

    // On the way.
    void LeaveLevel(const GameLevelDefinition& next);
    int ChooseLevelSeed(const GameLevelDefinition& level, int bossrushTargetFloor);
    void SendLevel(const GameLevelDefinition& level, int bossrushTargetFloor);
    void CoverScreen();
    void ResetFireControls();
    Routine LayOutFloor(Ref<GameLevelDefinition> level, int levelSeed, bool ignoreDiff);

    // At the end of it.
    void FinishLoading();
    void AnnounceLevel();
    void FreeCharacters();
    void OpenHubWindows();
    void OpenFloorWindows();
    void ShowTutorial();
    static bool IsWeekChallenge();
    void ShareTeleporters();
    Routine TellThatFloorIsBuilt();

    void ForgetFloor();
    static void ClearFloorStatics();
    void ClearRunStatics();
    static void ShowItemButton();

    // --- Transitions ---

    static void OpenWindows(std::initializer_list<UIWindowId> ids);
    static void CloseWindows(std::initializer_list<UIWindowId> ids);
    void PrepareHub(bool doMainMenu, bool fixBug);
    void EndRun(bool clearsPlayers);
    bool ReuseLastCharacter();
    Routine EnterFoyer(Ref<PlayerController> player);
    void KeepCostumes();
    void ChooseRestartLevel();
    Routine BeginRestartedRun(QuickRestartOptions options);

    // --- Mid-run saves ---

    static void WriteMidgameSave(GlobalDungeonDataValidTilesets tileset, const std::string& guid);

    // --- Pause ---

    void HoldCamera();
    void ReleaseCamera();
    Routine WaitToRefresh();

    bool m_paused = false;
    bool m_unpausedThisFrame = false;
    bool m_preventUnpausing = false;
    bool m_pauseLockedCamera = false;
    static inline bool needOpenTempPause = false;  // a window of the online layer comes back after the pause

    // --- Rooms ---

    Routine HandleCustomTimer(float allowedTime, std::function<void(bool)> valueSetter);

    // --- Unlocks: guids that are known, wait for the encyclopedia, and wait for their announcement ---

    Routine EncounterableUnlockedChecks();
    bool IsNewlyUnlocked(const EncounterDatabaseEntry& entry) const;
    bool CanAnnounceUnlock();
    void AnnounceUnlock();

    HashSet<std::string> m_knownEncounterables;
    std::vector<std::string> m_queuedUnlocks;
    std::vector<std::string> m_newQueuedUnlocks;
    bool m_bgChecksActive = false;

    // --- Devices ---

    static inline Ref<TouchManager> m_touchManager;
    bool m_initializedDeviceCallbacks = false;
    bool m_isTouchHidden = false;
    bool m_isTouchDisabled = false;
    bool shouldLockAndHideAll = false;
};
