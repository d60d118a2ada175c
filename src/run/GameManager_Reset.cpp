/*
 * Empties what outlives a floor or a run in statics, caches and the game manager, so that the next
 * one doesn't inherit it. ClearPerLevelData deals with the floor: net data first, then what the
 * manager and the players hold, then the statics of other classes, and saving on request.
 * ClearActiveGameData deals with the run: it destroys the players, resets run state, may end the
 * session and may destroy the manager. The floor has to be cleared before the run, because
 * ForgetFloor still calls the players.
 */
#include "actors/AIActor.h"
#include "ai/Pathfinder.h"
#include "ai/TakeCoverBehavior.h"
#include "bosses/brothers/BroController.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/enemies/SuperReaperController.h"
#include "core/OrvikCameraUtility.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/prototypes/SecretRoomUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/InputDevice.h"
#include "input/InputManagerEx.h"
#include "input/UseItemAndShareBtn.h"
#include "items/active/SilencerInstance.h"
#include "items/loot/Chest.h"
#include "items/loot/FloorRewardManifest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/passive/SunglassesItem.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/CollisionData.h"
#include "physics/LinearCastResult.h"
#include "physics/RaycastResult.h"
#include "player/PlayerController.h"
#include "run/BossManager.h"
#include "run/EncounterDatabase.h"
#include "run/EnemyDatabase.h"
#include "run/FloorArrival.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/CheckEntireFloorVisited.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/lights/ShadowSystem.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/effects/SPKTilemapChunkAnimator.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/explosions/Exploder.h"
#include "world/explosions/ExplosionManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/pasts/TimeTubeCreditsController.h"
#include "world/secrets/SecretRoomDoorBeer.h"

// --- What belongs to a floor ---

void GameManager::ClearPerLevelData(bool isClearPlayer, bool isNeedSave) {
    if (GameNetPortal::IsMultiplayerMode()) {
        GameStatsManager::ClearStatesNet();
        NetProcessMgr* net = GameNetPortal::Instance()->NetProcessMgr;
        // Comes before ClearLevelData so that the mark already applies to this clearing.
        if (!isClearPlayer) net->MarkNotClearPlayerData();
        net->ClearLevelData();
    }
    ForgetFloor();
    ClearFloorStatics();
    if (!isNeedSave) return;
    // The session's stats are moved before Save, so that they are part of what is written.
    // LoadMainMenu asks for no saving and doesn't get this far, while EndRun does.
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->MoveSessionStatsToSavedSessionStats();
    GameStatsManager::Save();
}

void GameManager::ForgetFloor() {
    LastUsedInputDeviceForConversation = nullptr;
    // The rooms are reached through the dungeon, so they are switched on before m_dungeon is
    // dropped. The leading colons name the type, which the method of the same name hides here.
    if (::Dungeon* dungeon = Dungeon(); dungeon && dungeon->data)
        for (const Ref<RoomHandler>& room : dungeon->data->rooms) room->SetRoomActive(true);
    m_dungeon = nullptr;
    m_camera = nullptr;
    for (PlayerController* player : PlayersHere()) player->ClearPerLevelData();
    Book::Forget();
    InTutorial = false;
    ExtantShopTrackableGuids.clear();
}

// Statics survive a change of scene, so a new one that belongs to a floor needs its own line here,
// or its value carries over to the next floor.
void GameManager::ClearFloorStatics() {
    OrvikCameraUtility::OverrideAspect.reset();
    SuperReaperController::PreventShooting = false;
    BossKillCam::BossDeathCamRunning = false;
    WarpPointHandler::m_justWarped = false;
    PickupObject::ItemIsBeingTakenByRat = false;
    BossManager::PriorFloorSelectedBossRoom = nullptr;
    CheckEntireFloorVisited::IsQuestCallbackActive = false;
    SunglassesItem::SunglassesActive = false;
    SilencerInstance::s_MaxRadiusLimiter.reset();
    PVP_ENABLED = false;

    BossKillCam::ClearPerLevelData();
    LootEngine::ClearPerLevelData();
    RoomHandler::unassignedInteractableObjects.clear();
    ShadowSystem::ClearPerLevelData();
    SecretRoomUtility::ClearPerLevelData();
    DeadlyDeadlyGoopManager::ClearPerLevelData();
    BroController::ClearPerLevelData();
    GlobalSparksDoer::CleanupOnSceneTransition();
    TextBoxManager::ClearPerLevelData();
    TimeTubeCreditsController::ClearPerLevelData();
    SPKTilemapChunkAnimator::ClearPerLevelData();
    SecretRoomDoorBeer::AllSecretRoomDoors.clear();
    DebrisObject::ClearPerLevelData();
    ExplosionManager::ClearPerLevelData();
    StaticReferenceManager::ClearStaticPerLevelData();
    CollisionData::Pool.Clear();
    LinearCastResult::Pool.Clear();
    RaycastResult::Pool.Clear();
    AIActor::ClearPerLevelData();
    TalkDoerLite::ClearPerLevelData();
    Pathfinder::ClearPerLevelData();
    TakeCoverBehavior::ClearPerLevelData();
    // The renderer and both databases may not exist at this point; clearing must not create or
    // require them.
    if (Pixelator* renderer = Pixelator::Instance()) renderer->ClearCachedFrame();
    if (EnemyDatabase::HasInstance()) EnemyDatabase::Instance()->DropReferences();
    if (EncounterDatabase::HasInstance()) EncounterDatabase::Instance()->DropReferences();
}

// --- What belongs to a run ---

void GameManager::ClearActiveGameData(bool destroyGameManager, bool endSession) {
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->CurrentZodovEquipSeed = -1;
    // The players go before the static memory is cleared further down, so their items can still
    // reach it while leaving them.
    ClearPlayers();
    ClearRunStatics();
    if (CameraController* camera = MainCameraController()) camera->SetEnabled(false);
    m_lastLoadedLevelDefinition = nullptr;
    // ReturnToFoyer and LoadCharacterSelect go on to LoadNextLevel with this zero, whereas
    // QuickRestart sets an index of its own through ChooseRestartLevel.
    nextLevelIndex = 0;
    StaticReferenceManager::ForceClearAllStaticMemory();
    if (endSession && GameStatsManager::HasInstance()) GameStatsManager::Instance()->EndSession(true, true);
    if (!destroyGameManager) return;
    Log::Message("GameManager删除2:{0}", Name());
    // Nothing that needs the manager may follow here. A caller that goes on using it must hold a
    // Ref, as LoadMainMenu does.
    gameObject()->DestroyNow();
}

void GameManager::ClearRunStatics() {
    // The flags for the pasts last for the whole run and fall only here, which is why LostPast
    // reads IsCoopPast before EndRun. PVP_ENABLED is also reset with each floor.
    IsCoopPast = IsZoruvezadePast = PVP_ENABLED = false;
    ShowItemButton();
    Exploder::OnExplosionTriggered.Clear();
    MetaInjectionData::ClearBlueprint();
    FloorArrival::Forget();
    if (::RewardManager* rewards = RewardManager()) RewardManifest::ClearManifest(rewards);
    Chest::ToggleCoopChests(false);
}

void GameManager::ShowItemButton() {
    InputManagerEx* controls = InputManagerEx::Instance();
    // Makes the button opaque again whatever the run has done to it. Without controls or without
    // the button nothing happens.
    if (controls && controls->useItemAndShareBtn) controls->useItemAndShareBtn->SetAlpha(1);
}
