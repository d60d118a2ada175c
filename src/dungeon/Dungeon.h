#pragma once
#include "actors/DustUpVFX.h"
#include "dungeon/WeightedIntCollection.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/VavovaveDungeonGenSettings.h"
#include "dungeon/prototypes/RobotVekkIdea.h"
#include "dungeon/tiles/TileIndices.h"
#include "dungeon/tiles/TilemapDecoSettings.h"
#include "engine/Core.h"

// The materials that the rooms of one wing of a floor may have.
struct DungeonWingDefinition {
    WeightedIntCollection includedMaterialIndices;
    float weight = 1;
    bool canBeCriticalPath = false;
    bool canBeNoncriticalPath = false;
};

// One kind of enemy on a floor.
struct GeneratedEnemyData {
    std::string enemyGuid;
    float percentOfEnemies = 0;  // 0 to 1
    bool isSignatureEnemy = false;
};

// Switches for those who work on floors.
struct DebugDungeonSettings {
    // Builds floor after floor, with the seeds 1, 2, 3 ..., and logs how long each took.
    bool RAPID_DEBUG_DUNGEON_ITERATION = false;
    int RAPID_DEBUG_DUNGEON_COUNT = 50;
    bool DISABLE_SECRET_ROOM_COVERS = false;
    bool DISABLE_OUTLINES = false;
    bool WALLS_ARE_PITS = false;
};

class ComplexSecretRoomTrigger;
class DamageTypeEffectMatrix;
class DungeonMaterial;
class DungeonPlaceable;
class DungeonPlaceableBehaviour;
class DungeonTileStampData;
class GenericLootTable;
class PlayerController;
class PrototypeDungeonRoom;
class SPKDungeonAssembler;
class SharedDungeonSettings;
enum class ContentSource : int;
enum class GameManagerLevelOverrideState : int;
struct TertiaryBossRewardSet;

// The floor that is played: it builds itself when its scene begins, brings the players in, and answers what lies where.
// The generator and the rooms do their parts; the cells, rooms and doors that come of it are its `data`.
//
// Positions are those of the world, in which a cell is one unit wide. Each section has its own source file, such as
// Dungeon_Cells.cpp.
class Dungeon : public Component {
public:
    Dungeon();
    ~Dungeon() override;

    Ref<DungeonData> data;
    int Width() const { return data->Width(); }
    int Height() const { return data->Height(); }
    spkTileMap* MainTilemap() const { return m_tilemap; }

    void WhenStarted() override;
    void EachFrame() override;

    // --- What is authored for a floor ---

    ContentSource contentSource{};
    int DungeonSeed = 0;
    std::string DungeonShortName;
    std::string DungeonFloorName = "Tombrel";  // a key of the string table
    std::string DungeonFloorLevelTextOverride = "no override";
    GameManagerLevelOverrideState LevelOverrideType{};
    DebugDungeonSettings debugSettings;
    bool IsGlitchDungeon = false;

    VavovaveDungeonGenSettings PatternSettings;
    bool UsesCustomFloorIdea = false;
    RobotVekkIdea FloorIdea;

    bool ActuallyGenerateTilemap = true;
    TilemapDecoSettings decoSettings;
    TileIndices tileIndices;
    std::vector<Ref<DungeonMaterial>> roomMaterialDefinitions;  // by the visual types of rooms and cells
    std::vector<DungeonWingDefinition> dungeonWingDefinitions;
    std::vector<Ref<TileIndexGrid>> pathGridDefinitions;
    Ref<DungeonTileStampData> stampData;
    DustUpVFX dungeonDustups;
    Ref<DamageTypeEffectMatrix> damageTypeEffectMatrix;

    Ref<DungeonPlaceable> doorObjects;
    Ref<DungeonPlaceable> lockedDoorObjects;
    Ref<DungeonPlaceable> oneWayDoorObjects;
    Ref<GameObject> oneWayDoorPressurePlate;
    Ref<DungeonPlaceable> phantomBlockerDoorObjects;  // bars without a door
    Ref<DungeonPlaceable> alternateDoorObjectsZivirovi;
    bool UsesWallWarpWingDoors = false;
    Ref<GameObject> WarpWingDoorPrefab;

    std::vector<Ref<GameObject>> SecretRoomSimpleTriggersFacewall;
    std::vector<Ref<GameObject>> SecretRoomSimpleTriggersSidewall;
    std::vector<Ref<ComplexSecretRoomTrigger>> SecretRoomComplexTriggers;
    Ref<GameObject> SecretRoomDoorSparkVFX;
    Ref<GameObject> SecretRoomHorizontalPoofVFX;
    Ref<GameObject> SecretRoomVerticalPoofVFX;
    Ref<GameObject> RatTrapdoor;
    std::string NormalRatGUID;

    Ref<SharedDungeonSettings> sharedSettingsPrefab;
    Ref<GenericLootTable> baseChestContents;
    int BossMasteryTokenItemId = -1;
    bool UsesOverrideTertiaryBossSets = false;
    std::vector<TertiaryBossRewardSet> OverrideTertiaryRewardSets;

    Ref<GameObject> defaultPlayerPrefab;
    bool ForceRegenerationOfCharacters = false;
    bool StripPlayerOnArrival = false;
    bool SuppressEmergencyCrates = false;
    bool SetTutorialFlag = false;
    std::vector<Ref<GameObject>> PrefabsToAutoSpawn;

    bool PreventPlayerLightInDarkTerrifyingRooms = false;
    bool PlayerIsLight = false;
    Color PlayerLightColor{1, 1, 1, 1};
    float PlayerLightIntensity = 3;
    float PlayerLightRadius = 5;
    bool OverrideAmbientLight = false;  // by one colour for all rooms
    Color OverrideAmbientColor;

    // --- Generation ---

    static inline bool IsGenerating = false;
    // The next floor begins as it was when the run was saved.
    static inline bool ShouldAttemptToLoadFromMidgameSave = false;
    int FrameDungeonGenerationFinished = -1;
    Event<void(Dungeon* dungeon, PlayerController* player)> OnDungeonGenerationComplete;

    Routine Regenerate(bool cleanup);
    int GetDungeonSeed();
    const DungeonWingDefinition* SelectWingDefinition(bool criticalPath) const;

    void RegisterGeneratedEnemyData(const std::string& id, int totalEnemyCount, bool isSignature);
    GeneratedEnemyData GetWeightedProceduralEnemy() const;
    const TertiaryBossRewardSet* GetTertiaryRewardSet() const;

    // --- Run: players arrive, clear rooms and die ---

    static inline Vector3 bornPos;  // where the last player arrived
    Event<void()> OnAnyRoomVisited;
    Event<void()> OnAllRoomsVisited;
    std::string musicEventName;
    bool HasGivenMasteryToken = false;
    bool HasGivenBossrushGun = false;
    bool IsEndTimes = false;
    float GeneratedMagnificence = 0;
    bool CurseReaperActive = false;

    void GeneratePlayerIfNecessary(MidGameSaveData* midgameSave);
    void PlacePlayerInRoom(spkTileMap* map, RoomHandler* startRoom);
    void FloorReached();
    void FloorCleared();
    void InformRoomCleared(bool rewardDropped, bool rewardIsChest);
    bool AllRoomsVisited() const { return m_allRoomsVisited; }
    void NotifyAllRoomsVisited();
    void DarkSoulsReset(PlayerController* targetPlayer, bool dropItems, int cursedHealthMaximum);
    void SpawnCurseReaper();
    // Below 1 for the bullets of enemies on a new player's first floor.
    float GetNewPlayerSpeedMultiplier();

    float TargetAmbientIntensity() const;
    // How well explosions delete bullets: falls with each of them, and recovers over 3 s.
    float ExplosionBulletDeletionMultiplier = 0;
    bool IsExplosionBulletDeletionRecovering = false;

    // --- Cells ---

    bool CellExists(IntVector2 cell) const { return data->CheckInBounds(cell); }
    bool CellExists(int x, int y) const { return data->CheckInBounds(x, y); }
    bool CellExists(Vector2 position) const { return CellExists(IntVector2(position)); }
    RoomHandler* GetRoomFromPosition(IntVector2 cell) const { return data->GetAbsoluteRoomFromPosition(cell); }
    // The goop that lies there counts before the floor.
    CellVisualDataCellFloorType GetFloorTypeFromPosition(Vector2 position) const;
    void DoSplashDustupAtPosition(Vector2 bottomCenter);
    IntVector2 RandomCellInRandomRoom() const;
    static IntVector2 RandomCellInArea(const CellArea* area);

    bool CellIsPit(Vector3 position) const;
    bool CellIsNearPit(Vector3 position) const;
    bool CellSupportsFalling(Vector3 position) const;
    bool PositionInCustomPitSRB(Vector3 position) const;
    // Over a pit, and on no platform.
    bool ShouldReallyFall(Vector3 position) const;
    std::span<const Ref<SpeculativeRigidbody>> GetPlatformsAt(Vector3 position) const;
    bool IsPixelOnPlatform(Vector3 position, SpeculativeRigidbody*& platform) const;
    bool IsPixelOnPlatform(IntVector2 pixel, SpeculativeRigidbody*& platform) const;

    // Return the tile map that is to be rebuilt, if any; without deferRebuild they do that themselves.
    spkTileMap* DestroyWallAtPosition(int x, int y, bool deferRebuild);
    spkTileMap* ConstructWallAtPosition(int x, int y, bool deferRebuild);
    void RebuildTilemap(spkTileMap* tilemap);

    // --- Rooms that are added while the floor is played ---

    std::vector<RoomHandler*> AddRuntimeRoomCluster(std::span<PrototypeDungeonRoom* const> prototypes,
                                                    std::span<const IntVector2> basePositions,
                                                    const std::function<void(RoomHandler*)>& postProcessCellData,
                                                    DungeonDataLightGenerationStyle lightStyle);
    RoomHandler* AddRuntimeRoom(PrototypeDungeonRoom* prototype,
                                const std::function<void(RoomHandler*)>& postProcessCellData,
                                DungeonDataLightGenerationStyle lightStyle);
    RoomHandler* AddRuntimeRoom(IntVector2 dimensions, GameObject* roomPrefab);
    // A copy of a part of the floor, beyond what there was of it.
    RoomHandler* RuntimeDuplicateChunk(IntVector2 basePosition, IntVector2 dimensions, int tilemapExpansion,
                                       RoomHandler* sourceRoom, bool ignoreOtherRoomCells);

private:
    // Null outside the grid and where there is no cell.
    CellData* CellAt(Vector3 position) const;
    // After a wall has come or gone: what is drawn around it, and what bodies meet there.
    spkTileMap* HandleChangedWall(const CellData* changed, bool deferRebuild);
    void RenewTiles(CellData* cell, spkTileMap* map);

    // --- Rooms that are added while the floor is played ---

    void GrowGrid(int width, int height);
    static Ref<RoomHandler> MakeRuntimeRoom(IntVector2 basePosition, IntVector2 dimensions,
                                            PrototypeDungeonRoom* prototype);
    CellData& MakeRuntimeCell(IntVector2 position, RoomHandler* room, IntVector2 positionInTilemap);
    static void ConnectClusteredRuntimeRooms(RoomHandler* first, RoomHandler* second,
                                             PrototypeDungeonRoom* firstPrototype,
                                             PrototypeDungeonRoom* secondPrototype, int firstRoomExitIndex,
                                             int secondRoomExitIndex);
    void LightRuntimeRoom(RoomHandler* room, DungeonDataLightGenerationStyle lightStyle);
    spkTileMap* MakeRuntimeTilemap(IntVector2 size, int partitionHeight) const;
    void BuildRuntimeTiles(spkTileMap* map, IntVector2 first, IntVector2 end);
    void ShowRuntimeTilemap(spkTileMap* map, IntVector2 corner);
    void FinishRuntimeRooms(std::span<RoomHandler* const> rooms, spkTileMap* map, IntVector2 corner, IntVector2 size);

    // --- Generation ---

    static void ReseedForPeers();
    void StartupFoyerChecks();
    void RegenerationCleanup();
    void RememberTutorial();
    static Ref<MidGameSaveData> TakeMidGameSave();
    void PlanRun();
    void GenerateLayoutsRapidly();
    Ref<DungeonData> TakeLayout();
    void PlaceFloorObjects();
    void ShowFloor();
    Routine PostDungeonGenerationCleanup();
    static Routine FrameDelayedMidgameInitialization(Ref<MidGameSaveData> midgameSave);
    static Routine ForceRegenerateDelayed();
    void PlaceRainbowChest();

    void AssignCurrencyDrops();
    void PlaceFloorObjectInternal(DungeonPlaceableBehaviour* placeable, IntVector2 dimensions, Vector2 offset);
    bool ClearForFloorObject(int width, int height, int x, int y) const;
    void PlaceParadoxPortal();
    void PlaceRatGrate();
    void PlaceWallMimics(RoomHandler* debugRoom);
    void HandleHollwinInjection();
    void CullEnemiesForNewPlayers();

    Ref<SPKDungeonAssembler> m_assembler;
    Ref<spkTileMap> m_tilemap;
    std::vector<GeneratedEnemyData> m_generatedEnemyData;

    // --- Run ---

    PlayerController* MakePlayer(GameObject* original, int& costumeId, bool& usesAlternateGuns) const;
    void MakeSecondPlayer() const;
    void AddMysteriousBulletMan() const;
    void AddBonusEnemies(int count, const std::string& enemyGuid) const;
    void AddFacelessCultist() const;
    Routine HandleDarkSoulsReset(Ref<PlayerController> player, bool dropItems, int cursedHealthMaximum);
    void StartMusic();
    void RecoverBulletDeletion();
    Routine HandleAmbientPitVFX();
    Routine HandleAmbientChannelVFX();
    void ForEachVisibleCell(const std::function<void(CellData&)>& action) const;
    void EmitPitParticle(CellData& cell) const;
    bool IsCentralChannel(const CellData& cell) const;

    bool m_allRoomsVisited = false;
    bool m_musicIsPlaying = false;
    bool m_ambientVFXProcessingActive = false;
    float m_newPlayerMultiplier = -1;  // once it is known
};
