#include "run/GameManager.h"

#include "dungeon/Dungeon.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "dungeon/MetaInjectionData.h"
#include "engine/scene/Scene.h"
#include "input/CameraController.h"
#include "items/AdvancedSynergyDatabase.h"
#include "items/RewardManager.h"
#include "player/PlayerController.h"
#include "render/spkFontData.h"
#include "run/BossManager.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameLevelDefinition.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "run/RunData.h"
#include "text/NoteDoer.h"
#include "world/GoopDefinition.h"

CLASS(GameManager, OrvikBehaviour, CurrentRewardManager, OriginalRewardManager, SynergyManager, GlobalInjectionData,
      DefaultAlienConversationFont, DefaultNormalConversationFont, goopDefinition, BeeBeePickupNote,
      PierceDamageScaling, BloodthirstOptions, EnemyReplacementTiers, RainbowRunForceIncludedIDs,
      RainbowRunForceExcludedIDs, COOP_ENEMY_HEALTH_MULTIPLIER, COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER,
      DUAL_WIELDING_DAMAGE_FACTOR, PREVENT_MAIN_MENU_TEXT, DEBUG_UI_VISIBLE, VEKK_INFO_VISIBLE, dungeonFloors,
      customFloors);

GameManager::GameManager() : RunData(New<::RunData>()) {}

GameManager::~GameManager() = default;

GameManager* GameManager::Instance() {
    if (PreventGameManagerExistence) return nullptr;
    if (!mr_manager) mr_manager = FindFirst<GameManager>();
    if (!mr_manager) {
        Log::Message("INSTANTRON");
        mr_manager = GameObject::Create("_GameManager(temp)")->AddComponent<GameManager>();
    }
    return mr_manager;
}

::Dungeon* GameManager::Dungeon() {
    if (!m_dungeon) m_dungeon = FindFirst<::Dungeon>();
    return m_dungeon;
}

CameraController* GameManager::MainCameraController() {
    if (!m_camera) {
        GameObject* camera = FindObject("Main Camera");
        if (!camera) camera = FindObjectWithTag("MainCamera");
        if (camera) m_camera = camera->GetComponent<CameraController>();
    }
    return m_camera;
}

GameOptions* GameManager::Options() {
    if (!m_options) GameOptions::Load();
    return m_options;
}

void GameManager::SetOptions(GameOptions* options) { m_options = options; }

::RewardManager* GameManager::RewardManager() const {
    bool isOriginal = Options()->CurrentGameLootProfile == GameOptionsGameLootProfile::ORIGINAL;
    return isOriginal ? OriginalRewardManager : CurrentRewardManager;
}

DungeonFloorMusicController* GameManager::DungeonMusicController() const { return m_dungeonMusicController; }
::BossManager* GameManager::BossManager() { return OrvikResources::Load<::BossManager>("AAA_BOSS_MANAGER"); }
