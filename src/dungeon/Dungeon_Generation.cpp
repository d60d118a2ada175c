/*
 * Builds a floor from its layout to the moment the players can walk on it. WhenStarted leaves a
 * floor that already has data as it is, and otherwise starts Regenerate, which runs the steps in a
 * fixed order and lets frames pass during the long ones. The layout fills data first; objects and
 * wall mimics then change its cells, and only after that are the tiles built from it. ShowFloor
 * puts the player in, and the rainbow chest comes last, once the floor is reported complete.
 * IsGenerating is set until shortly before that report.
 */
#include "ai/Pathfinder.h"
#include "core/OrvikRandom.h"
#include "core/Vector2Extensions.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/InSlices.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopDungeonGenerator.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/ShutRoomWatch.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Light.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/BossManager.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/LoadingPanelManager.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikMemory.h"
#include "run/PlayerPrefs.h"
#include "run/RunFloor.h"
#include "run/RunKeeper.h"
#include "run/SettingDataKey.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "view/lights/ShadowSystem.h"
#include "world/elevators/TeleporterController.h"
#include "world/quests/RobotArmQuestController.h"
#include "world/quests/TelevisionQuestController.h"

using LevelOverrideState = GameManagerLevelOverrideState;

static GameManager& Game() { return *GameManager::Instance(); }

static std::string Ambience(const Dungeon& floor) {
    if (floor.LevelOverrideType == LevelOverrideState::FOYER) return "Foyer";
    // A record without an ambience of its own, or no record at all, falls back to the name of the
    // tileset.
    const RunFloor* record = RunFloor::FindByScene(GameManager::CurrentLevelName);  // pasts share one tileset's name
    return record && !record->ambience.empty() ? record->ambience : ToText(floor.tileIndices.tilesetId);
}

void Dungeon::WhenStarted() {
    gameObject()->AddComponent<ShutRoomWatch>();
    gameObject()->AddComponent<RunKeeper>();
    if (data) {  // it was made by hand
        if (FloorMap* minimap = FloorMap::Instance()) minimap->InitializeMinimap(data);
        return;
    }
    // The switch is set before the loop starts, so that the sound begins with this floor's
    // ambience.
    Audio::SetSwitch("ENV_Floor", Ambience(*this), gameObject());
    HeldSound::Begin(this, "Play_AMB_sewer_loop_01");
    for (GameObject* original : PrefabsToAutoSpawn)
        if (original) GameObject::Instantiate(original);
    StartRoutine(WithChanceOf("floor", Regenerate(false)));
    // This doesn't wait for Regenerate to finish, so the light may be set while the floor is still
    // being built.
    bool isFullyLit = GameManager::Options()->m_lightingQuality != GameOptions::GenericHighMedLowOption::LOW;
    AmbientLight::SetColor(isFullyLit ? decoSettings.ambientLightColor : decoSettings.lowQualityAmbientLightColor);
    AmbientLight::s_intensity = TargetAmbientIntensity();
}

// --- The steps, in their order; what takes long is spread over frames ---

static void InPart(std::string_view part, const std::function<void()>& make) {
    // It lives until make has returned, so the part covers everything that make does and nothing
    // after it.
    const ChanceOfPlace chance(part);
    make();
}

// With the physics of this floor.
static void RegisterPlayers() {
    for (const PlayerController* player : Game().AllPlayers()) {
        SpeculativeRigidbody* body = player ? player->specRigidbody() : nullptr;
        if (!body || !PhysicsEngine::HasInstance()) continue;
        // The state left from an earlier registration is dropped first, so that Register meets the
        // body as one not yet known.
        body->PhysicsRegistration = SpeculativeRigidbody::RegistrationState::Unknown;
        PhysicsEngine::Instance()->Register(body);
    }
}

Routine Dungeon::Regenerate(bool cleanup) {
    // Being a local of the routine, it lasts across all the waits below and ends only with the
    // routine itself.
    const ArrivalMoment moment;
    GameManager::ToggleUICamera(false);
    if (cleanup) RegenerationCleanup();
    if (LevelOverrideType == LevelOverrideState::FOYER && GameStatsManager::HasInstance()) StartupFoyerChecks();
    // While the floor is being made this stays at -1; the real frame number is written at the end.
    FrameDungeonGenerationFinished = -1;
    IsGenerating = true;
    RememberTutorial();
    // The save is taken before the player is made, because GeneratePlayerIfNecessary needs it, and
    // it is used once more when the floor is complete.
    Ref<MidGameSaveData> save = TakeMidGameSave();
    GeneratePlayerIfNecessary(save);
    GetDungeonSeed();
    PlanRun();
    if (debugSettings.RAPID_DEBUG_DUNGEON_ITERATION) {
        GenerateLayoutsRapidly();
        co_return;
    }

    data = TakeLayout();
    // Without a layout or a tile collection there is nothing to build. The game then goes back to
    // the hub, unless this is the hub, which would only load itself again.
    if (!data || !tileIndices.dungeonCollection) {
        Log::Error("The floor {0} can't be built without {1}.", gameObject()->Name(),
                   data ? "tiles: its tileIndices name no dungeonCollection" : "a layout");
        IsGenerating = false;
        if (LevelOverrideType != LevelOverrideState::FOYER) Game().LoadCustomLevel(GameManager::kHub);
        co_return;
    }
    // Assembler and map may be left from an earlier run of this routine. They are used again, and
    // the map is emptied before new tiles go in.
    if (!m_assembler) m_assembler = New<SPKDungeonAssembler>();
    m_assembler->Initialize(&tileIndices);
    if (m_tilemap)
        m_assembler->ClearData(m_tilemap);
    else if (const GameObject* map = FindObject("TileMap"))
        m_tilemap = map->GetComponent<spkTileMap>();
    if (PhysicsEngine::HasInstance()) PhysicsEngine::Instance()->TileMap = m_tilemap;
    co_await InSlices(data->Apply(tileIndices, decoSettings, m_tilemap));
    // Frames have passed, and other code may have drawn a different count of numbers on each peer.
    // So the seed is set again before each step below whose draws have to agree: objects, mimics,
    // further enemies and the chest.
    ReseedForPeers();
    data->CheckIntegrity();
    InPart("objects", [this] { PlaceFloorObjects(); });
    ReseedForPeers();
    // Has to come before the tiles are built, as a mimic turns cells of the wall into floor.
    InPart("wall mimics", [this] { PlaceWallMimics(nullptr); });

    SPKDungeonAssembler::RuntimeResizeTileMap(m_tilemap, Width(), Height(), m_tilemap->partitionSizeX,
                                              m_tilemap->partitionSizeY);
    co_await InSlices(m_assembler->ConstructSPKDungeon(this, m_tilemap));
    InPart("features", [this] { ShowFloor(); });
    ReseedForPeers();
    InPart("further enemies", [this] { FloorReached(); });
    co_await InSlices(PostDungeonGenerationCleanup());
    co_await NextFrame();  // whatever was placed starts, and some of it goes again

    if (save) StartRoutine(FrameDelayedMidgameInitialization(save));
    FrameDungeonGenerationFinished = Time::FrameCount();
    // Cleared before OnDungeonGenerationComplete is called, so that whoever listens finds the
    // floor finished.
    IsGenerating = false;
    BossManager::PriorFloorSelectedBossRoom = nullptr;
    OnDungeonGenerationComplete(this, Game().PrimaryPlayer());
    AssignCurrencyDrops();
    ReseedForPeers();
    // Another floor has a chest of its own. Online each player has his, and what he has done with it comes later.
    Game().isOpenRainBox = save && save->isOpenRainBox && !GameNetPortal::IsMultiplayerMode();
    // PlaceRainbowChest reads isOpenRainBox, so the line above has to come first.
    if (GameStatsManager::Instance()->IsRainbowRun()) InPart("rainbow", [this] { PlaceRainbowChest(); });
    RegisterPlayers();
    // There is nothing to count before the players have arrived.
    if (!Game().IsLoadingLevel()) GameManager::ToggleUICamera(true);
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance()) panel->HideLoadingPanel();
}

// Both peers go on with the same numbers, whatever each of them drew before.
void Dungeon::ReseedForPeers() {
    if (GameNetPortal::IsMultiplayerMode()) GameManager::SetRandomSeed(Game().CurrentRunSeed());
}

int Dungeon::GetDungeonSeed() {
    constexpr int kMaxSeed = 1000000000;
    // Zero stands for a seed not yet drawn, which is why the draw begins at 1. Later calls return
    // the same seed until it is set back to zero.
    if (Game().CurrentRunSeed() == 0) {
        OrvikRandom::InitializeRandom();
        Game().SetCurrentRunSeed(OrvikRandom::GenerationRandomRange(1, kMaxSeed));
    }
    return Game().CurrentRunSeed();
}

// --- Before the layout ---

void Dungeon::RegenerationCleanup() {
    // They are destroyed at once and not later, since the generation goes on in the same call and
    // must not find the old ones.
    for (const char* name : {"A*", "_Lights", "_Rooms", "_Doors", "_SpawnManager"})
        if (GameObject* object = FindObject(name)) object->DestroyNow();
}

// Whether the merchant of beetles is in the hub; what he didn't come for counts next time.
void Dungeon::StartupFoyerChecks() {
    Log::Message("[!]Doing startup foyer checks!");
    GameStatsManager& stats = *GameStatsManager::Instance();
    if (!stats.GetFlag(TombrelFlags::SHOP_HAS_MET_BEETLE) || stats.GetFlag(TombrelFlags::SHOP_BEETLE_ACTIVE) ||
        stats.AccumulatedBeetleMerchantChance <= 0)
        return;
    // Chances that failed add up. With 0.2 gathered, a failed roll moves the 0.2 to the used
    // chance; if 0.1 is gathered after that, the next roll has 0.3. With nothing new gathered
    // there is no roll, and the used chance is kept.
    if (Random::Value() < stats.AccumulatedBeetleMerchantChance + stats.AccumulatedUsedBeetleMerchantChance) {
        stats.AccumulatedUsedBeetleMerchantChance = 0;
        stats.SetFlag(TombrelFlags::SHOP_BEETLE_ACTIVE, true);
    } else {
        stats.AccumulatedUsedBeetleMerchantChance += stats.AccumulatedBeetleMerchantChance;
    }
    stats.AccumulatedBeetleMerchantChance = 0;
}

void Dungeon::RememberTutorial() {
    Game().InTutorial = SetTutorialFlag;
    // The hub leaves the stored setting alone, so it still tells what the last game outside the
    // hub was.
    if (LevelOverrideType == LevelOverrideState::FOYER) return;
    PlayerPrefs::SetInt(SettingDataKey::LastGameIsTutorial, SetTutorialFlag);
    PlayerPrefs::Save();
}

Ref<MidGameSaveData> Dungeon::TakeMidGameSave() {
    static constexpr const char* kRecentSaves = "recent_mgs";
    constexpr size_t kRecentCount = 5;
    Ref<MidGameSaveData> save;
    // The flag is taken down even if loading fails, so one request leads to one attempt. Without
    // the flag no save is read at all.
    if (!std::exchange(ShouldAttemptToLoadFromMidgameSave, false) || !GameManager::VerifyAndLoadMidgameSave(save) ||
        !save)
        return nullptr;
    std::vector<std::string> recent = PlayerPrefs::GetStringArray(kRecentSaves, ';');
    // The newest comes first, and a sixth entry pushes out the oldest. A save loaded twice stands
    // in the list twice.
    recent.insert(recent.begin(), save->midGameSaveGuid);
    if (recent.size() > kRecentCount) recent.resize(kRecentCount);
    PlayerPrefs::SetStringArray(kRecentSaves, recent, ';');
    return save;
}

void Dungeon::PlanRun() {
    // Once a blueprint exists, later floors keep to it and plan nothing anew.
    if (!MetaInjectionData::BlueprintGenerated && Game().GlobalInjectionData)
        Game().GlobalInjectionData->PreprocessRun(false);
}

// --- Layout ---

void Dungeon::GenerateLayoutsRapidly() {
    // The layouts are dropped as soon as they are made; what remains is the time each took, in the
    // log.
    for (int i = 0; i < debugSettings.RAPID_DEBUG_DUNGEON_COUNT; ++i) {
        DungeonSeed = i + 1;
        double start = Time::SecondsSinceStart();
        auto generator = New<LoopDungeonGenerator>(this, GetDungeonSeed(), false);
        generator->RAPID_DEBUG_ITERATION_MODE = true;
        generator->RAPID_DEBUG_ITERATION_INDEX = i;
        generator->GenerateDungeonLayout();
        Log::Message("seed #{0} took {1}", i + 1, Time::SecondsSinceStart() - start);
    }
}

Ref<DungeonData> Dungeon::TakeLayout() {
    // Taking it also clears it, so the next floor can't get the same layout again.
    if (Game().PregeneratedDungeonData) return std::exchange(Game().PregeneratedDungeonData, nullptr);
    return New<LoopDungeonGenerator>(this, GetDungeonSeed(), false)->GenerateDungeonLayout();
}

// Draws among the wings that suit the path, each as likely as its weight. With weights 1 and 3 and
// a random value of 0.5 the target is 2; the first wing reaches 1, the second 4, so the second is
// taken. Null if no wing suits. The pointer leads into dungeonWingDefinitions and holds only while
// that list is unchanged.
const DungeonWingDefinition* Dungeon::SelectWingDefinition(bool criticalPath) const {
    std::vector<const DungeonWingDefinition*> candidates;
    float total = 0, reached = 0;
    for (const DungeonWingDefinition& wing : dungeonWingDefinitions) {
        if (!(criticalPath ? wing.canBeCriticalPath : wing.canBeNoncriticalPath)) continue;
        candidates.push_back(&wing);
        total += wing.weight;
    }
    if (candidates.empty()) return nullptr;
    float target = total * OrvikRandom::GenerationRandomValue();
    for (const DungeonWingDefinition* wing : candidates)
        if ((reached += wing->weight) >= target) return wing;
    return candidates.front();
}

// --- Once the rooms are there ---

void Dungeon::PlaceFloorObjects() {
    constexpr float kPortalChance = 0.2f;
    const GameStatsManager& stats = *GameStatsManager::Instance();
    const RunFloor& floor = RunFloor::Current();
    if (floor.Has(FloorTrait::Trapdoor) && stats.GetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE)) PlaceRatGrate();
    if (!floor.Has(FloorTrait::Portal) || !stats.AnyPastBeaten() || stats.GetFlag(TombrelFlags::FLAG_ZODOV_UNLOCKED))
        return;
    const PlayerController* player = Game().PrimaryPlayer();
    if (player && player->IsTemporaryZodovForUnlock()) return;
    // The chance is drawn last, so a floor that can't have the portal uses up no random number for
    // it.
    if (Random::Value() < kPortalChance) PlaceParadoxPortal();
}

void Dungeon::ShowFloor() {
    // Map and pathfinder get the data only after this has gone over it, and the data's own cleanup
    // waits until all the others have had it.
    data->PostProcessFeatures();
    LevelOverrideState state = Game().CurrentLevelOverrideState();
    TelevisionQuestController::RemoveMaintenanceRoomBackpack();
    if (state == LevelOverrideState::NONE) TelevisionQuestController::HandlePuzzleSetup();
    if (state == LevelOverrideState::NONE || state == LevelOverrideState::FOYER)
        RobotArmQuestController::HandlePuzzleSetup();
    if (FloorMap* minimap = FloorMap::Instance()) minimap->InitializeMinimap(data);
    PlacePlayerInRoom(m_tilemap, data->Entrance);

    Hud::OnFloorShown(this);
    if (Pathfinder* pathfinder = Pathfinder::Instance()) pathfinder->Initialize(data);
    ShadowSystem::ForceAllLightsUpdate();
    Game().ClearGenerativeDungeonData();
    data->PostGenerationCleanup();
}

Routine Dungeon::PostDungeonGenerationCleanup() {
    constexpr size_t kRoomsPerFrame = 5;
    PatternSettings = {};
    for (size_t i = 0; i < data->rooms.size(); ++i) {
        data->rooms[i]->PostGenerationCleanup();
        // Waits after the rooms 0, 5, 10 and so on, which makes three waits for twelve rooms.
        if (i % kRoomsPerFrame == 0) co_await NextFrame();
    }
    OrvikMemory::DoCollect();
}

Routine Dungeon::ForceRegenerateDelayed() {
    co_await Seconds(5);
    Game().LoadCustomLevel("tt_castle");
}

// Beside the teleporter, or else in the middle of the first room.
static std::optional<Vector3> FindPlaceForRainbowChest(const RoomHandler& entrance) {
    std::vector<TeleporterController*> teleporters = entrance.GetComponentsInRoom<TeleporterController>();
    if (!teleporters.empty()) return teleporters.front()->transform()->Position() + Vector3(0.5f, 2, 0);
    bool isFound = false;
    // Asks for a clear spot of four by four cells and goes one cell in from it both ways: (10, 10)
    // gives (11, 11). If there is none, no chest is placed.
    IntVector2 spot = entrance.GetCenteredVisibleClearSpot(4, 4, isFound, false);
    if (!isFound) return {};
    return ToVector3ZisY((spot + IntVector2::One()).ToVector2());
}

void Dungeon::PlaceRainbowChest() {
    // The text asks whether the rainbow chest has been opened already; if it has, this floor gets
    // none.
    Log::Message("是否已打开彩虹宝箱:{0}", Game().isOpenRainBox);
    if (Game().isOpenRainBox) return;
    std::optional<Vector3> place = FindPlaceForRainbowChest(*data->Entrance);
    if (!place) return;
    RewardManager* rewards = Game().RewardManager();
    Chest* chest = rewards && rewards->A_Chest ? Chest::Spawn(rewards->A_Chest, *place, data->Entrance, true) : nullptr;
    if (!chest) return;
    PlacedThing::Name(chest->gameObject(), data->Entrance);
    chest->IsRainbowChest = true;
    chest->BecomeRainbowChest();
}
