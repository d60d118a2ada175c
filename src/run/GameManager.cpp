/*
 * Holds the game's one manager and drives what it does in each frame. The manager, the floor, the
 * camera and the options are looked up or loaded when first asked for and then kept in fields,
 * which the frame code reads directly. EachFrame settles the state of the touch controls, then the
 * clocks, then the pause, and after that updates the clustered objects and the sound;
 * EachFrameLate closes the frame. The focus and background callbacks save the stats, as the
 * program may not come back.
 */
#include "run/GameManager.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "engine/Core.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Shader.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvGame.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/BossManager.h"
#include "run/ClusteredTimeInvariantBehaviour.h"
#include "run/DungeonFloorMusicController.h"
#include "run/Foyer.h"
#include "run/GameLevelDefinition.h"
#include "run/GameOptions.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "run/PlayerManager.h"
#include "run/RunData.h"
#include "run/RunEvents.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "run/WindowOptions.h"
#include "text/NoteDoer.h"
#include "text/spkFontData.h"
#include "view/camera/CameraController.h"
#include "world/goop/GoopDefinition.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(GameManager, OrvikBehaviour, CurrentRewardManager, OriginalRewardManager, SynergyManager, GlobalInjectionData,
      DefaultAlienConversationFont, DefaultNormalConversationFont, goopDefinition, BeeBeePickupNote,
      PierceDamageScaling, BloodthirstOptions, EnemyReplacementTiers, RainbowRunForceIncludedIDs,
      RainbowRunForceExcludedIDs, COOP_ENEMY_HEALTH_MULTIPLIER, COOP_ENEMY_PROJECTILE_SPEED_MULTIPLIER,
      DUAL_WIELDING_DAMAGE_FACTOR, dungeonFloors, customFloors);
ANSWER(qvGame::IsShuttingDown, [] { return GameManager::IsShuttingDown; });
// HasInstance() is asked first, because Instance() would make a manager merely to answer that
// there is no camera.
ANSWER(qvGame::WorldCamera, []() -> Camera* {
    const CameraController* controller =
        GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    return controller ? controller->Camera() : nullptr;
});
WORLD_STATIC(GameManager::AUDIO_ENABLED);
WORLD_STATIC(GameManager::IsCoopPast);
WORLD_STATIC(GameManager::IsZoruvezadePast);
WORLD_STATIC(GameManager::IsBossIntro);
WORLD_STATIC(GameManager::SKIP_FOYER);
WORLD_STATIC(GameManager::CurrentLevelName);
WORLD_STATIC(GameManager::IsReturningToMain);
WORLD_STATIC(GameManager::IsReturningToHub);
WORLD_STATIC(GameManager::IsReturningToFoyerWithPlayer);
WORLD_STATIC(GameManager::BackgroundGenerationActive);
FRAME_ORDER(GameManager, FrameOrder::GameManager);

static constexpr float kSaveInterval = 5;

GameManager::GameManager() : RunData(New<::RunData>()) {}

GameManager::~GameManager() = default;

GameManager* GameManager::InLevel() {
    return HasInstance() && !IsReturningToHub && !Instance()->IsLoadingLevel() ? Instance() : nullptr;
}

GameManager* GameManager::Instance() {
    if (PreventGameManagerExistence) return nullptr;
    // One that a scene brought is preferred, so that no second manager is made beside it.
    if (!mr_manager) mr_manager = FindFirst<GameManager>();
    if (!mr_manager) {
        Log::Message("INSTANTRON");
        mr_manager = GameObject::Create(kTemporaryName)->AddComponent<GameManager>();
    }
    return mr_manager;
}

// --- What it holds for all ---

::Dungeon* GameManager::Dungeon() {
    if (!m_dungeon) m_dungeon = FindFirst<::Dungeon>();
    return m_dungeon;
}

CameraController* GameManager::MainCameraController() {
    if (!m_camera) {
        // The name is tried before the tag. When neither finds an object the field stays empty,
        // and the next call searches again.
        GameObject* camera = FindObject("Main Camera");
        if (!camera) camera = FindObjectWithTag("MainCamera");
        if (camera) m_camera = camera->GetComponent<CameraController>();
    }
    return m_camera;
}

GameOptions* GameManager::Options() {
    // The result isn't assigned here: m_options is filled only when loading hands the options
    // over, as through SetOptions().
    if (!m_options) GameOptions::Load();
    return m_options;
}

void GameManager::SetOptions(GameOptions* options) { m_options = options; }

::RewardManager* GameManager::RewardManager() const {
    bool isOriginal = Options()->CurrentGameLootProfile == GameOptionsGameLootProfile::ORIGINAL;
    return isOriginal ? OriginalRewardManager : CurrentRewardManager;
}

DungeonFloorMusicController* GameManager::DungeonMusicController() const { return m_dungeonMusicController; }

// For the floor that is made. One that names no bosses has those of the first.
::BossManager* GameManager::BossManager() {
    // Made anew at each call, so that it fits the floor of the moment. This reference holds just
    // the latest one, so callers shouldn't keep the pointer beyond the next call.
    static Ref<::BossManager> s_bosses;
    const RunFloor& floor = RunFloor::Made();
    BossFloorEntry entry{.AssociatedTilesets = floor.tileset};
    for (const std::string& table : floor.bosses.empty() ? RunFloor::At(1).bosses : floor.bosses)
        entry.Bosses.push_back({.TargetRoomTable = OrvikResources::Load<GenericRoomTable>(table)});
    s_bosses = New<::BossManager>();
    s_bosses->BossFloorData = {entry};
    // Without a name no override is set, and the bosses from the tables above stand alone. With
    // one, the chance of 0.03 means about 3 floors in 100.
    if (!floor.rareBoss.empty())
        s_bosses->OverrideBosses = {{.Annotation = floor.rareBoss,
                                     .AssociatedTilesets = floor.tileset,
                                     .ChanceToOverride = 0.03f,
                                     .TargetRoomTable = OrvikResources::Load<GenericRoomTable>(floor.rareBoss)}};
    return s_bosses;
}

// --- The frame ---

void GameManager::EachFrame() {
    WindowOptions::SwitchByKeys();
    // IsTouchHidden() and IsTouchDisabled() include this flag, so it is settled before the touch
    // controls are brought in line with them below.
    shouldLockAndHideAll = m_loadingLevel || TimeTubeCreditsController::IsTimeTubing || IsSelectingCharacter ||
                           Foyer::DoMainMenu() || Foyer::DoIntroSequence;
    SetUpTouchControls();
    CheckTouch();
    SaveMetaCurrencyInTime();
    // Reads the field and not Dungeon(), which would search the scene in every frame without a
    // floor.
    spkSpriteAnimator::InDungeonScene = static_cast<bool>(m_dungeon);
    OrvikTime::UpdateScaledTimeSinceStartup();
    if (IsBossIntro) AdvanceBossIntroTime();
    // Unscaled, so the clustered objects below keep moving while the time scale is 0.
    INVARIANT_DELTA_TIME = Time::UnscaledDeltaTime();

    if (!m_bgChecksActive && IsInSession()) StartEncounterableUnlockedChecks();
    GamePause::FollowScenes();
    GamePause::OnPresses();
    UpdateClusteredObjects();
    if (AUDIO_ENABLED) UpdateAudioListener();
    // Being paused isn't enough: online, time runs on behind the menu, and the held state isn't
    // entered.
    HeldSound::Keep(this, m_paused && Time::TimeScale() == 0, "State_Game_Held_on", "State_Game_Held_off");
}

void GameManager::EachFrameLate() {
    platformInterface->LateUpdate();
    // Cleared only in the late pass, so that whatever runs in between can still tell that the
    // pause ended in this frame.
    m_unpausedThisFrame = false;
}

void GameManager::SaveMetaCurrencyInTime() {
    savetimer += Time::UnscaledDeltaTime();
    if (savetimer < kSaveInterval) return;
    // Starts over even when nothing waits to be saved. A need that arises 2 seconds after one
    // check is met about 3 seconds later, at the next.
    savetimer = 0;
    if (!GameStatsManager::NeedSaveMetaCurrency) return;
    // Removed before the save, so that a need raised meanwhile isn't wiped out but waits for the
    // next interval.
    GameStatsManager::RemoveSaveFlag();
    GameStatsManager::SaveMetaCurrency();
}

void GameManager::AdvanceBossIntroTime() {
    static const ShaderProperty kBossIntroTime = "_BossIntroTime";
    // The four components run at different speeds: two seconds after zero they stand at 0.1, 2, 4
    // and 6.
    s_bossIntroTime = s_bossIntroTime + Vector4(0.05f, 1, 2, 3) * INVARIANT_DELTA_TIME;
    GlobalShaderValues().SetVector(kBossIntroTime, s_bossIntroTime);
}

void GameManager::UpdateClusteredObjects() {
    // They may add others to the list, which are reached as well.
    auto& objects = StaticReferenceManager::AllClusteredTimeInvariantBehaviours;
    // Goes by index and reads the size at each turn, since an update that adds objects may move
    // the list's storage and break iterators.
    for (size_t i = 0; i < objects.size();) {
        if (ClusteredTimeInvariantBehaviour* object = objects[i++])
            object->DoUpdate(INVARIANT_DELTA_TIME);
        else
            objects.erase(objects.begin() + --i);
    }
}

// Players bring a listener of their own.
void GameManager::UpdateAudioListener() {
    if (!m_player && !m_audioListener) {
        Log::Message("Adding a new GameManager audio listener");
        m_audioListener = GetOrAddComponent<AudioListener>(gameObject());
    } else if (m_player && m_audioListener) {
        Log::Message("Destroying the GameManager's audio listener");
        GameObject::Destroy(m_audioListener);
        // Emptied at once, so that this branch isn't entered again in the next frame and a new
        // listener can be added when the player is gone.
        m_audioListener = nullptr;
    }
}

// Nothing depends on it on the other peer.
static const WorldEvent<bool> s_hostFocus("SendHostFocusStatus", EventPath::FromHost, [](bool) {});

void GameManager::WhenFocused(bool isFocused) {
    RunEvents::FocusChanged(isFocused);
    // While the keyboard shows, a change is neither told to the other peer nor stored; only the
    // run event above hears of it.
    if (!ScreenKeyboard::IsVisible()) s_hostFocus.Tell(isFocused);
    // A keyboard on the screen takes the focus and gives it back.
    if (!ScreenKeyboard::IsVisible()) m_applicationHasFocus = isFocused;
    // A call or a notification doesn't cost lives. A scripted scene pauses when it ends, and friends play on.
    const bool isInRun = m_dungeon && !m_isFoyer && !AllPlayers().empty();
    // Tests the stored focus and not isFocused, so a loss caused by the keyboard doesn't pause the
    // game. Regaining the focus ends here too, and leaves a running pause as it is.
    if (m_applicationHasFocus || m_paused || !GamePause::MayBegin() || !isInRun || GameNetPortal::IsMultiplayerMode())
        return;
    Pause();
    GameStatsManager::Save();
}

// In the background, the system may end the game without another word.
void GameManager::WhenPaused(bool isPaused) {
    if (isPaused) GameStatsManager::Save();
}

// Just raises the flag, which qvGame reads through the answer registered above; nothing is saved
// at this point.
void GameManager::WhenQuitting() { IsShuttingDown = true; }

RECORD(BloodthirstSettings, NumKillsForHealRequiredBase, NumKillsAddedPerHealthGained, NumKillsRequiredCap, Radius,
       DamagePerSecond, PercentAffected);
