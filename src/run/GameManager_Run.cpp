/*
 * Holds what defines a run: its seed, its mode, and the levels it goes through. The seed methods
 * all end in SetCurrentRunSeed, which restarts the random generator and, outside multiplayer,
 * prepares injection data and rewards from it. While a level is loading, questions about the
 * dungeon go to the prefab being generated, and otherwise to the dungeon in place. Levels are
 * found by scene name, and the place in dungeonFloors serves as the floor's number.
 */
#include "core/CommonTool.h"
#include "core/OrvikRandom.h"
#include "core/Rules.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "engine/scene/Scene.h"
#include "items/loot/FloorRewardManifest.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "net/GameNetPortal.h"
#include "run/Foyer.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "text/spkFontData.h"

using Tileset = GlobalDungeonDataValidTilesets;

// --- Seed ---

void GameManager::SetCurrentRunSeed(int seed) {
    // Compared before the field is overwritten on the next line.
    bool isNew = seed != m_currentRunSeed;
    m_currentRunSeed = seed;
    OrvikRandom::IgnoreGenerationDifferentiator = true;
    OrvikRandom::InitializeWithSeed(seed);
    if (isNew) Log::Message("[Set CurrentRunSeed]{0}", seed);
    // The generator has been restarted in any case. Setting the seed 5 twice prepares the data
    // only the first time, unless m_forceSeedUpdate is set, as QuickRestart does.
    if (GameNetPortal::IsMultiplayerMode() || (!isNew && !m_forceSeedUpdate)) return;

    m_forceSeedUpdate = false;
    Log::Warning("DOING STARTUP SEED DATA");
    // Comes after InitializeWithSeed, so that whatever is drawn here follows from the new seed.
    MetaInjectionData::ClearBlueprint();
    if (GlobalInjectionData) GlobalInjectionData->PreprocessRun(false);
    if (::RewardManager* rewards = RewardManager()) {
        RewardManifest::ClearManifest(rewards);
        RewardManifest::Initialize(rewards);
    }
}

void GameManager::SetRandomSeed(int randomID) { Instance()->SetCurrentRunSeed(randomID); }

int GameManager::RandomSetRandomSeed() {
    // Without this the next seed would be drawn from a generator that still follows the old seed.
    OrvikRandom::InitializeRandom();
    // The range starts at 1, so a drawn seed differs from the 0 that EndRun leaves when it clears
    // the players.
    int seed = OrvikRandom::GenerationRandomRange(1, 1000000000);
    SetRandomSeed(seed);
    return seed;
}

// --- Mode ---

bool GameManager::Is2PlayerMode() const { return IsLocalCoop() || GameNetPortal::IsNet_2_Player_Game(); }

bool GameManager::IsTurboMode() { return GameStatsManager::HasInstance() && HostsChoices::HasTurboMode(); }

void GameManager::SetIsFoyer(bool value) {
    m_isFoyer = value;
    if (!value) Foyer::ClearInstance();
}

GameManager::LevelOverrideState GameManager::CurrentLevelOverrideState() {
    if (m_loadingLevel && CurrentlyGeneratingDungeonPrefab) return CurrentlyGeneratingDungeonPrefab->LevelOverrideType;
    ::Dungeon* dungeon = Dungeon();
    if (!dungeon) return LevelOverrideState::NONE;
    // End times win over the type set on the dungeon. The prefab above is asked for its own type
    // only.
    return dungeon->IsEndTimes ? LevelOverrideState::END_TIMES : dungeon->LevelOverrideType;
}

GameManager::LevelOverrideState GameManager::GeneratingLevelOverrideState() {
    // A state set for the generation goes before both the prefab and the dungeon.
    return m_generatingLevelState ? *m_generatingLevelState : CurrentLevelOverrideState();
}

::Dungeon* GameManager::BestGenerationDungeonPrefab() {
    return m_loadingLevel && CurrentlyGeneratingDungeonPrefab ? CurrentlyGeneratingDungeonPrefab.Get() : Dungeon();
}

void GameManager::ClearGenerativeDungeonData() {
    CurrentlyGeneratingDungeonPrefab = nullptr;
    PregeneratedDungeonData = nullptr;
}

// --- Levels ---

static const Ref<GameLevelDefinition>* FindLevel(const std::vector<Ref<GameLevelDefinition>>& floors,
                                                 const std::string& sceneName) {
    // The result points into the list itself, which lets LoadDungeonFloorsFromTargetPrefab work
    // out an index from it. It is good only while the list stays unchanged.
    auto found = std::ranges::find(floors, sceneName, [](const auto& floor) { return floor->dungeonSceneName; });
    return found == floors.end() ? nullptr : &*found;
}

GameLevelDefinition* GameManager::GetLevelDefinitionFromName(const std::string& levelName) const {
    // If both lists know the scene, the entry in dungeonFloors wins.
    for (const auto* floors : {&dungeonFloors, &customFloors})
        if (const Ref<GameLevelDefinition>* level = FindLevel(*floors, levelName)) return *level;
    return nullptr;
}

Ref<GameLevelDefinition> GameManager::GetLastLoadedLevelDefinition(bool noClone) {
    Ref<GameLevelDefinition> stored = m_lastLoadedLevelDefinition;
    // The definition found through the active scene is used for this answer only and isn't stored.
    if (!stored) stored = GetLevelDefinitionFromName(Scenes::Active()->Name());
    if (noClone || !stored) return stored;
    // The rules change a copy, so that their effects don't pile up in the shared definition at
    // each call.
    Ref<GameLevelDefinition> level = CommonTool::Clone(stored.Get());
    Rules::LevelDefined(*level);
    return level;
}

int GameManager::CurrentFloor() {
    if (m_isFoyer) return 0;
    // Asks for the stored definition and not a copy, because a clone would not be found in the
    // list. The third entry gives 2, and a level outside dungeonFloors gives -1.
    auto found = std::ranges::find(dungeonFloors, GetLastLoadedLevelDefinition(true));
    return found == dungeonFloors.end() ? -1 : static_cast<int>(found - dungeonFloors.begin());
}

void GameManager::LoadDungeonFloorsFromTargetPrefab(const std::string& resourcePath, bool assignNextLevelIndex) {
    const auto* source = OrvikResources::Load<GameManager>(resourcePath);
    GlobalInjectionData = source->GlobalInjectionData;
    CurrentRewardManager = source->CurrentRewardManager;
    OriginalRewardManager = source->OriginalRewardManager;
    SynergyManager = source->SynergyManager;
    DefaultAlienConversationFont = source->DefaultAlienConversationFont;
    DefaultNormalConversationFont = source->DefaultNormalConversationFont;
    dungeonFloors = source->dungeonFloors;
    customFloors = source->customFloors;
    COOP_ENEMY_HEALTH_MULTIPLIER = source->COOP_ENEMY_HEALTH_MULTIPLIER;
    COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER = source->COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER;
    PierceDamageScaling = source->PierceDamageScaling;
    BloodthirstOptions = source->BloodthirstOptions;
    EnemyReplacementTiers = source->EnemyReplacementTiers;
    if (!assignNextLevelIndex) return;
    // The index points to the floor after the active one: a scene at index 2 gives 3. If the scene
    // isn't in the list, nextLevelIndex stays as it is.
    if (const Ref<GameLevelDefinition>* level = FindLevel(dungeonFloors, Scenes::Active()->Name()))
        nextLevelIndex = static_cast<int>(level - dungeonFloors.data()) + 1;
}

// --- Tilesets ---

int GameManager::GetCurrentSceneId() {
    // The order of the tests matters: a hub that is still loading or shows the main menu gives -1,
    // and only after that does it count as 0. With no dungeon the answer is -2.
    if (m_loadingLevel || Foyer::DoMainMenu()) return -1;
    if (m_isFoyer) return 0;
    return Dungeon() ? static_cast<int>(GetTileSetId()) : -2;
}

// Needs a dungeon; GetCurrentSceneId makes sure of one before calling.
Tileset GameManager::GetTileSetId() { return Dungeon()->tileIndices.tilesetId; }

Tileset GameManager::GetNextTileset(Tileset tilesetID) { return RunFloor::Of(tilesetID).Next().tileset; }
int GameManager::GetTargetLevelIndexFromSavedTileset(Tileset tilesetID) { return RunFloor::Of(tilesetID).LevelIndex(); }
