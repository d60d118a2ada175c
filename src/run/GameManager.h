#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/DungeonDataDirection.h"
#include "engine/core/Dictionary.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManagerGameMode.h"
#include "run/GameManagerGameType.h"
#include "run/GameManagerLevelOverrideState.h"

class AdvancedSynergyDatabase;
class AudioListener;
class BloodthirstSettings;
class BossManager;
class CameraController;
class Dungeon;
class DungeonData;
class DungeonFloorMusicController;
class EncounterDatabaseEntry;
class GameOptions;
class GoopDefinition;
class HollwinEnemyReplacementTier;
class LoadNextLevelEvent;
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
class spkFontData;
enum class ChallengeModeType : int;
enum class GlobalDungeonDataValidTilesets : int;

// What a quick restart keeps.
struct QuickRestartOptions {
    bool GunGame = false;
    ChallengeModeType ChallengeMode{};
    bool BossRush = false;
    int NumMetas = 0;
};

// The game's one lasting object: it owns the players, their options, the floor that is played and the run, changes the
// levels, and drives what goes on in real time. It is made when it is first asked for, or comes with the hub.
//
// Each section has its own source file, the pause GameManager_Pause.cpp.
class GameManager : public OrvikBehaviour {
public:
    using GameMode = GameManagerGameMode;
    using GameType = GameManagerGameType;
    using LevelOverrideState = GameManagerLevelOverrideState;

    // Makes one when there is none; null only while PreventGameManagerExistence is set.
    static GameManager* Instance();
    static bool HasInstance() { return static_cast<bool>(mr_manager); }
    static GameManager* EnsureExistence() { return Instance(); }
    static inline bool PreventGameManagerExistence = false;
    static inline bool IsShuttingDown = false;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenFocused(bool isFocused) override;
    void WhenQuitting() override { IsShuttingDown = true; }
    void WhenDestroyed() override;

    // --- What it holds for all ---

    // The floor that is played; null when there is none.
    ::Dungeon* Dungeon();
    CameraController* MainCameraController();
    DungeonFloorMusicController* DungeonMusicController() const { return m_dungeonMusicController; }
    static ::BossManager* BossManager();
    // The tables of the chosen loot profile.
    ::RewardManager* RewardManager();
    // Read from their file when they are first asked for.
    static GameOptions* Options();
    static void SetOptions(GameOptions* options);

    Ref<PlatformInterface> platformInterface;
    static inline Ref<::PlayerManager> PlayerManager;
    Ref<::RewardManager> CurrentRewardManager;
    Ref<::RewardManager> OriginalRewardManager;
    Ref<AdvancedSynergyDatabase> SynergyManager;
    Ref<MetaInjectionData> GlobalInjectionData;
    Ref<spkFontData> DefaultAlienConversationFont;
    Ref<spkFontData> DefaultNormalConversationFont;
    Ref<GoopDefinition> goopDefinition;
    Ref<NoteDoer> BeeBeePickupNote;
    std::vector<float> PierceDamageScaling;
    Ref<BloodthirstSettings> BloodthirstOptions;
    std::vector<Ref<HollwinEnemyReplacementTier>> EnemyReplacementTiers;
    std::vector<int> RainbowRunForceIncludedIDs;
    std::vector<int> RainbowRunForceExcludedIDs;

    float COOP_ENEMY_HEALTH_MULTIPLIER = 1.25f;
    float COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER = 0.9f;
    float DUAL_WIELDING_DAMAGE_FACTOR = 0.75f;
    bool PREVENT_MAIN_MENU_TEXT = false;
    bool DEBUG_UI_VISIBLE = true;
    bool VEKK_INFO_VISIBLE = false;
    static constexpr float PIT_DEPTH = -2.5f;
    static constexpr int ZODOV_META_COST = 5;
    static constexpr int ZORUVEZADE_META_COST = 7;
    static constexpr bool c_THIEVING_RAT_ACTIVE = false;
    static constexpr float CUSTOM_CULL_SQR_DIST_THRESHOLD = 420;
    static constexpr float SCENE_TRANSITION_TIME = 0.15f;

    void ShowAllUI(bool visible);
    void ToggleUICamera(bool isOn);
    bool IsDioramaRevealed(bool doReveal);
    void RefreshAllJoysticks();
    void HandleDeviceShift();

    // The real time of this frame, whatever the game's speed.
    static inline float INVARIANT_DELTA_TIME = 0;
    static inline float m_deltaTime = 0;
    static inline bool IsBossIntro = false;
    int RandomIntForCurrentRun = 0;

    // --- Players ---

    PlayerController* PrimaryPlayer();
    void SetPrimaryPlayer(PlayerController* player);
    // The other peer's player, or the second one on this device.
    PlayerController* SecondaryPlayer();
    void SetSecondaryPlayer(PlayerController* player);
    // The primary player first.
    const std::vector<Ref<PlayerController>>& AllPlayers();
    static std::vector<Ref<PlayerController>> GetAllPlayersByMode();
    void RefreshAllPlayers();
    bool HasPlayer(const PlayerController* p);
    PlayerController* GetOtherPlayer(const PlayerController* p);
    // The primary player, or the other one when that is dead.
    PlayerController* BestActivePlayer();
    int NumberOfLivingPlayers() const;

    // Among the living.
    PlayerController* GetPlayerClosestToPoint(Vector2 point);
    PlayerController* GetPlayerClosestToPoint(Vector2 point, float& range);
    // Also neither ghost, falling, being revived nor, unless allowed, stealthed.
    PlayerController* GetActivePlayerClosestToPoint(Vector2 point, bool allowStealth = false);
    PlayerController* GetRandomActivePlayer();
    PlayerController* GetRandomPlayer();

    bool PlayerIsInRoom(const RoomHandler* targetRoom);
    bool PlayerIsNearRoom(const RoomHandler* targetRoom);
    bool IsAnyPlayerInRoom(const RoomHandler* room, bool usePoint = false);

    void ClearPrimaryPlayer();
    void ClearSecondaryPlayer();
    void ClearPlayers();

    // The characters of the next new game, and the last ones that were.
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
    static inline bool RemotePlayerNeedVerification = false;

    // --- Pause ---

    bool IsPaused() const { return m_paused; }
    bool UnpausedThisFrame() const { return m_unpausedThisFrame; }
    static inline Event<void(bool isPaused)> OnPauseChanged;
    // While set, nothing that the player presses pauses or resumes.
    bool PreventPausing() const { return m_preventUnpausing; }
    void SetPreventPausing(bool value);
    int LastPausingPlayerID = -1;
    static inline bool needOpenTempPause = false;

    void Pause();
    // Without the menu and the fading picture.
    void PauseRaw(bool preventUnpausing = false);
    // Game time goes on when the picture has faded in.
    void Unpause();
    void ForceUnpause();
    void ReturnToBasePauseState();
    void ChangePauseState(bool isPause);
    void CloseAmmoActionFunc(bool isClickCloseButton);
    static void CloseDezavazovivUI();

    // --- The run: seed, mode and floors ---

    // 0 when there is none. The same seed builds the same floors.
    int CurrentRunSeed() const { return m_currentRunSeed; }
    void SetCurrentRunSeed(int seed);
    bool IsSeeded() const { return m_currentRunSeed != 0; }
    static void SetRandomSeed(int randomID);
    int RandomSetRandomSeed();
    void InitializeForRunWithSeed(int seed) { SetCurrentRunSeed(seed); }

    GameMode CurrentGameMode = GameMode::NORMAL;
    GameType CurrentGameType = GameType::SINGLE_PLAYER;
    bool Is2PlayerMode() const;
    static bool IsTurboMode();
    Ref<::RunData> RunData;
    std::vector<std::string> ExtantShopTrackableGuids;
    bool isOpenRainBox = false;
    bool isOpenBeeBeeBox = false;

    // In the order of the run, the hub first; and those that are only loaded by name.
    std::vector<Ref<GameLevelDefinition>> dungeonFloors;
    std::vector<Ref<GameLevelDefinition>> customFloors;
    int NextLevelIndex() const { return nextLevelIndex; }
    void SetNextLevelIndex(int index) { nextLevelIndex = index; }
    int CurrentFloor();
    GameLevelDefinition* GetLevelDefinitionFromName(std::string_view levelName) const;
    // A copy with the week challenge's difficulty, or the definition itself.
    Ref<GameLevelDefinition> GetLastLoadedLevelDefinition(bool noClone = false);
    void LoadDungeonFloorsFromTargetPrefab(const std::string& resourcePath, bool assignNextLevelIndex);

    LevelOverrideState CurrentLevelOverrideState();
    LevelOverrideState GeneratingLevelOverrideState();
    // The floor that is being generated, else the one that is played.
    ::Dungeon* BestGenerationDungeonPrefab();
    void ClearGenerativeDungeonData();
    Ref<::Dungeon> CurrentlyGeneratingDungeonPrefab;
    Ref<DungeonData> PregeneratedDungeonData;
    Ref<::Dungeon> DungeonToAutoLoad;

    int GetCurrentSceneId();
    int GetTileSetId();
    static GlobalDungeonDataValidTilesets GetNextTileset(GlobalDungeonDataValidTilesets tilesetID);
    static int GetTargetLevelIndexFromSavedTileset(GlobalDungeonDataValidTilesets tilesetID);

    bool IsFoyer() const { return m_isFoyer; }
    void SetIsFoyer(bool value);
    bool InTutorial = false;
    bool IsGameOver = false;
    bool IsSelectingCharacter = false;
    bool JustDidQuickStart = false;
    bool IsLoadingFirstShortcutFloor = false;
    int LastShortcutFloorLoaded = 0;
    int TargetQuickRestartLevel = -1;
    static inline std::string SEED_LABEL;

    // --- Changes of level ---

    bool IsLoadingLevel() const { return m_loadingLevel; }
    void SetIsLoadingLevel(bool value);
    Event<void()> OnNewLevelFullyLoaded;
    static inline Event<void()> OnNetLevelFullyLoaded;
    // For the next load alone: another level, another flow.
    std::string InjectedLevelName;
    std::string InjectedFlowPath;

    void LoadNextLevel(bool continueGame = false);
    void DelayedLoadNextLevel(float delay, bool continueGame = false);
    void LoadCustomLevel(const std::string& levelName, bool continueGame = false);
    void DelayedLoadCustomLevel(float delay, const std::string& customLevel, bool continueGame = false);
    void DelayLoadWeekChallengeNextLevel(float delayLoad);
    void InstantLoadBossRushFloor(int bossrushTargetFloor, bool continueGame = false);
    void DelayedLoadBossrushFloor(float delay, int level, bool continueGame = false);
    void DebugLoadBossrushFloor(int target, bool continueGame = false);
    void LoadCustomFlowForDebug(const std::string& flowpath, const std::string& dungeonPrefab,
                                const std::string& sceneName, int bossrushTargetFloor = -1);

    void LoadMainMenu(bool doMainMenu = true, bool fixBug = false);
    void DelayedLoadMainMenu(float duration);
    static void LeaveToModeSelect(bool needDelay = true, bool doMainMenu = true, bool fixBug = false);
    void RequestDisconnectIfDoublePlayer();
    void EnterMainScene(bool force = false);
    void ReturnToFoyer();
    void DelayedReturnToFoyer(float delay);
    void FrameDelayedEnteredFoyer(PlayerController* player);
    void LoadCharacterSelect(bool unloadGameData = false, bool doMainMenu = false, bool fixBug = false);
    void DelayedLoadCharacterSelect(float delay, bool unloadGameData = false, bool doMainMenu = false);
    void QuickRestart(QuickRestartOptions options = {});
    void DelayedQuickRestart(float duration, QuickRestartOptions options = {});
    void DoGameOver(const std::string& gameOverSource = {});

    void ClearPerLevelData(bool isClearPlayer = false, bool isNeedSave = true);
    void ClearActiveGameData(bool destroyGameManager, bool endSession);
    std::vector<TeleporterController*> GetAllTeleportPonit();
    void SyncTeleprotPos();

    static inline bool IsReturningToHub = false;
    static inline bool IsReturningToMain = false;
    static inline bool IsReturningToFoyerWithPlayer = false;
    static inline bool BackgroundGenerationActive = false;
    static inline bool SKIP_FOYER = false;
    static inline bool PVP_ENABLED = false;
    static inline bool IsCoopPast = false;
    static inline bool IsZoruvezadePast = false;
    static inline bool IsFirstIntoBattleScene = true;
    static inline bool isCreateRoomOver = false;
    static inline bool haveNetRoomOverMessage = false;
    static inline std::string CurrentLevelName;
    static inline int ForceQuickRestartCostumeIdP1 = 0;
    static inline int ForceQuickRestartCostumeIdP2 = 0;
    static inline bool ForceQuickRestartAlternateGunP1 = false;
    static inline bool ForceQuickRestartAlternateGunP2 = false;

    // --- The saved run, and what was unlocked ---

    static inline int saveCointHacker = 0;  // what the coins on the floor are worth, while the run is saved
    void SaveMidGameData();
    static void DoMidgameSave(GlobalDungeonDataValidTilesets tileset);
    Routine DelaySaveMidGameData();
    bool HasValidMidGameSave();
    bool VerifyAndLoadMidgameSave(Ref<MidGameSaveData>& midgameSave, bool checkValidity = true);
    void DelayedLoadMidgameSave(float delay, MidGameSaveData* saveToContinue);
    void GeneratePlayersFromMidGameSave(MidGameSaveData* loadedSave);
    void DeleteMidGameData();
    void DeleteLocalData();

    void ConstructSetOfKnownUnlocks();
    void StartEncounterableUnlockedChecks();
    static bool IsEncounter(const std::string& encounterGuid, const EncounterDatabaseEntry* databaseEntry);
    void AddUnKnown(const std::string& guid);
    // Unlocked, but not yet shown in the encyclopedia.
    std::vector<EncounterDatabaseEntry*> GetQueuedTrackables() const;
    void AcknowledgeKnownTrackable(EncounterDatabaseEntry* trackable);

    // --- Sound, picture and touch ---

    static inline bool AUDIO_ENABLED = false;
    static void AttemptSoundEngineInitialization();
    void FlushAudio();
    void FlushMusicAudio();
    static void SetFPS(int value);
    static void SetCameraScale(int value);

    // The controls on the touch screen: whether they are out of sight, and whether they ignore touches. While a level
    // loads or a menu of the hub is open they are both, whatever was asked for.
    bool IsTouchHidden() const { return m_isTouchHidden || shouldLockAndHideAll; }
    void SetIsTouchHidden(bool isHidden);
    bool IsTouchDisabled() const { return m_isTouchDisabled || shouldLockAndHideAll; }
    void SetIsTouchDisabled(bool isDisabled);
    // Makes the controls so; also once a frame.
    void CheckTouch();
    // No button stays held and no stick stays pushed.
    void ForceSetControlsTouchEnd();

    // --- Rooms, and events for those in them ---

    std::vector<bool> GetCurrentLayerRoomPassedList();
    std::vector<bool> GetCurrentLayerRoomHaveInteractionObj();
    // By their places, so that both peers have the same order.
    std::vector<RoomHandler*> SortRoomHandler();
    int GetTargetRoomIndex(const RoomHandler* target);
    RoomHandler* GetRoomFromIndex(int index);
    static RoomHandler* GetRoomForNetID(std::string_view netGuid);
    // To the state machines in a room, that of the best active player unless another is given.
    static void BroadcastRoomFsmEvent(const std::string& eventName);
    static void BroadcastRoomFsmEvent(const std::string& eventName, RoomHandler* targetRoom);
    // To the talking characters of that player's room.
    static void BroadcastRoomTalkDoerFsmEvent(const std::string& eventName);

    // The way through the rat's maze: the same for one device, or for both peers of a run.
    static std::array<DungeonDataDirection, 6> GetRedudizaruzIvuSolution();
    static int GetHashByComputerID();
    // True at once, false after the time.
    void LaunchTimedEvent(float allowedTime, std::function<void(bool)> valueSetter);

private:
    static void UpdateBossIntroTime();
    void KeepOneManager();
    void LoadSettings();
    Routine FinishStart();
    void CheckMetaCurrencySave();
    void UpdateInvariants();
    void UpdateListener();
    void SaveBeforeTheEnd();
    template <class Test>
    PlayerController* ClosestPlayer(Vector2 point, float& range, Test test);
    bool IsHubWithoutPlayer() const;

    void HandlePauseInput();
    Routine PixelateCR();
    Routine DepixelateCR();
    Routine WaitToRefresh();
    Routine HandleCustomTimer(float allowedTime, std::function<void(bool)> valueSetter);

    static inline Ref<GameManager> mr_manager;
    static inline Ref<GameOptions> m_options;
    Ref<::Dungeon> m_dungeon;
    Ref<CameraController> m_camera;
    Ref<DungeonFloorMusicController> m_dungeonMusicController;
    Ref<AudioListener> m_audioListener;
    float savetimer = 0;
    bool m_applicationHasFocus = true;

    Ref<PlayerController> m_player;
    Ref<PlayerController> m_secondaryPlayer;
    std::vector<Ref<PlayerController>> m_players;
    bool m_arePlayersKnown = false;
    static inline Ref<GameObject> m_playerPrefabForNewGame;
    static inline bool isRodIzaActive = false;

    bool m_paused = false;
    bool m_unpausedThisFrame = false;
    bool m_pauseLockedCamera = false;
    bool m_preventUnpausing = false;

    int m_currentRunSeed = 0;
    bool m_forceSeedUpdate = false;
    int nextLevelIndex = 1;
    Ref<GameLevelDefinition> m_lastLoadedLevelDefinition;
    std::optional<LevelOverrideState> m_generatingLevelState;
    bool m_isFoyer = false;
    bool m_loadingLevel = false;

    bool m_bgChecksActive = false;
    HashSet<std::string> m_knownEncounterables;
    std::vector<std::string> m_queuedUnlocks;
    std::vector<std::string> m_newQueuedUnlocks;

    bool m_isTouchHidden = false;
    bool m_isTouchDisabled = false;
    bool shouldLockAndHideAll = false;
};
