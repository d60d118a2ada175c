/*
 * Brings the manager to life, settles which of several managers stays, and writes the game's data
 * when the last one goes. WhenCreated claims mr_manager, gathers its helpers and calls
 * KeepOneManager halfway, so that only a survivor goes on to make the lasting objects. FinishStart
 * follows from WhenStarted and applies sound and language from the options. WhenDestroyed undoes
 * what outlives the object, and calls SaveAll if no other manager is found.
 */
#include "combat/guns/Gun.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/TimeInvariantBehaviour.h"
#include "dungeon/HollwinEnemyReplacementTier.h"
#include "engine/gfx/Shader.h"
#include "engine/input/InputManager.h"
#include "engine/input/TouchManager.h"
#include "engine/math/Random.h"
#include "engine/platform/DateTime.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "input/CommonHelper.h"
#include "input/OrvikInput.h"
#include "input/SettingService.h"
#include "run/DungeonFloorMusicController.h"
#include "run/FoyerPreloader.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterfaceGenericPC.h"
#include "run/PlayerManager.h"
#include "run/RunEvents.h"
#include "run/SaveManager.h"
#include "run/StaticReferenceManager.h"
#include "run/VersionManager.h"
#include "text/StringTableManager.h"

// --- It wakes ---

void GameManager::WhenCreated() {
    // The initialiser of a local static runs once, so both reset handlers are added a single time,
    // however many managers wake.
    [[maybe_unused]] static const bool areStaticsForgotten =
        (FrameLoop::OnReset.Add<&GameManager::ClearFloorStatics>(),
         FrameLoop::OnReset.Add<&StaticReferenceManager::ForceClearAllStaticMemory>(), true);
    if (!mr_manager) mr_manager = this;  // what follows asks for it
    gameObject()->AddComponent<EarlyUpdater>();
    // The leading :: names the type, because inside the class the member PlayerManager hides it.
    PlayerManager = GetOrAddComponent<::PlayerManager>(gameObject());
    Log::Message("Version: {0}", VersionManager::UniqueVersionNumber());
    Log::Message("Now: {0}", DateTime::Now().ToText("%m.%d.%Y %H:%M"));
    if (!platformInterface) platformInterface = New<PlatformInterfaceGenericPC>();
    platformInterface->Start();
    Options();
    // Must come before KeepOneManager, which compares the number of floors: a manager still
    // without any would lose to every one that has some.
    if (dungeonFloors.empty()) LoadSettings();

    KeepOneManager();
    // KeepOneManager may have destroyed this very object. Going on would make input and touch
    // objects on behalf of a manager that is gone.
    if (gameObject()->IsDestroyed()) return;
    if (!OrvikInput::PlayerlessInstance())
        Scenes::Move(GameObject::Instantiate(OrvikResources::Load("Player Input")), Scenes::Lasting());
    SetUpTouchControls();
    m_dungeonMusicController = GetOrAddComponent<DungeonFloorMusicController>(gameObject());
    AttemptSoundEngineInitialization();
    Scenes::Move(gameObject(), Scenes::Lasting());
    if (IsInSession()) StartEncounterableUnlockedChecks();
    LoadResolutionFromOptions();
    StringTableManager::LoadTablesIfNecessary();
    RandomIntForCurrentRun = Random::Range(0, 1000);
}

// What scenes author for their managers, one that was made on demand takes from the game's settings.
void GameManager::LoadSettings() {
    if (const auto* settings = OrvikResources::Load<GameManager>("_GameManager")) GetClass().CopyFields(this, settings);
}

// Phones have them from the beginning; elsewhere they come with the first finger.
void GameManager::SetUpTouchControls() {
    // May be called again and again: once the controls are found it returns at once, until then
    // each call looks anew for a phone or a finger.
    if (m_touchManager) return;
    if (!TouchManager::Instance() && (SystemInfo::IsPhone() || !CommonHelper::Fingers().empty()))
        Scenes::Move(GameObject::Instantiate(OrvikResources::Load("Touch/TouchControls")), Scenes::Lasting());
    // Asked for again instead of taken from Instantiate, so that controls which were already there
    // are adopted too.
    m_touchManager = TouchManager::Instance();
    if (m_touchManager) CheckTouch();
}

// False without a stats instance, so whoever gets true may use Instance() at once, as SaveAll
// does.
bool GameManager::IsInSession() {
    return GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsInSession();
}

void GameManager::WhenStarted() { StartRoutine(FinishStart()); }

Routine GameManager::FinishStart() {
    FoyerPreloader::IsFirstLoadScreen = false;
    Options()->ApplySound();
    Gun::s_DualWieldFactor = DUAL_WIELDING_DAMAGE_FACTOR;
    co_await NextFrame();
    GameOptions::RequiresLanguageReinitialization = false;
    // Bound to this object, so WhenDestroyed has to remove the same handler, or the event would
    // call a manager that is gone.
    if (!m_initializedDeviceCallbacks) InputManager::OnDevicesReattached.Add<&GameManager::HandleDeviceShift>(this);
    // Comes before the options' language is read below. English needs no switch there.
    SettingService::Instnace()->ApplyLanguageToOptions();
    if (Options()->m_currentLanguage != GameOptions::TombrelSupportedLanguages::ENGLISH)
        StringTableManager::SetCurrentLanguage(Options()->m_currentLanguage);
}

// --- Scenes may bring managers of their own: one of them goes on ---

void GameManager::KeepOneManager() {
    std::vector<GameManager*> found = FindAll<GameManager>(), candidates;
    // A single manager always stays, even if it is temporary or marked to go.
    if (found.size() < 2) return;
    // Asked before anything is destroyed, so that a marked manager counts even if it is a
    // temporary one.
    bool hasOutgoing = std::ranges::any_of(found, &GameManager::m_shouldDestroyThisGameManagerOnCollision);
    for (int i = static_cast<int>(found.size()) - 1; i >= 0; --i) {
        if (found[i]->Name() != kTemporaryName) {
            candidates.push_back(found[i]);
            continue;
        }
        Log::Message("删除GameManager{0}:{1}", i, found[i]->Name());
        found[i]->gameObject()->DestroyNow();
    }

    // The unmarked manager with the most floors stays. Candidates stand in reverse order, so a tie
    // goes to the one found last: with 12, 5 and 12 floors the third is met first, and the first
    // can't replace it, as 12 isn't more than 12.
    GameManager* keeper = nullptr;
    for (GameManager* manager : candidates)
        if (!manager->m_shouldDestroyThisGameManagerOnCollision &&
            (!keeper || manager->dungeonFloors.size() > keeper->dungeonFloors.size()))
            keeper = manager;
    if (!keeper) return;  // whoever is to go stays until somebody comes
    if (hasOutgoing) {
        if (!IsReturningToFoyerWithPlayer) IsSelectingCharacter = true;
        Log::Message("GameManager加载");
    }
    Log::Message("当前GameManager:{0}", keeper->Name());
    // Set before the others are destroyed, so that whatever asks for the manager meanwhile gets
    // the one that stays.
    mr_manager = keeper;
    for (int i = 0; i < std::ssize(candidates); ++i) {
        if (candidates[i] == keeper) continue;
        Log::Message("重复GameManager删除{0}:{1}", i, candidates[i]->Name());
        candidates[i]->gameObject()->DestroyNow();
    }
}

// --- It ends ---

void GameManager::WhenDestroyed() {
    OrvikBehaviour::WhenDestroyed();
    Log::Message("GameManager被删除:{0}", Name());
    GlobalShaderValues().SetFloat("_RivaraReflectionsEnabled", 0);
    // A level load stops time in the name of this object. If the manager were replaced then, its
    // multiplier of 0 would be left behind.
    OrvikTime::ClearMultiplier(gameObject());
    std::vector<GameManager*> managers = FindAll<GameManager>();
    // The search may still find the manager that is just going, so a list with only this one
    // counts as empty. A duplicate that goes while another stays saves nothing and ends no
    // session.
    if (managers.empty() || (managers.size() == 1 && managers.front() == this)) SaveAll();
    InputManager::OnDevicesReattached.Remove<&GameManager::HandleDeviceShift>(this);
}

void GameManager::SaveAll() {
    // A run that is kept isn't over: its shops sell the same when it goes on, and that depends on what was met lately.
    const bool isOver = IsInSession() && GameStatsManager::Instance()->midGameSaveGuid.empty();
    if (IsInSession()) GameStatsManager::Instance()->EndSession(true, isOver);
    if (SaveManager::ResetSaveSlot) {
        RunEvents::Deleted();  // also the one that is kept
        SaveManager::DeleteCurrentSlotMidGameSave();
        GameStatsManager::DANGEROUS_ResetAllStats();
        // What somebody achieves alone and what for two has a file each.
        for (const SaveManager::SaveType* file : {&SaveManager::GameSave_Single, &SaveManager::GameSave_Multi})
            SaveManager::Save(*GameStatsManager::Instance(), *file, 0);
    }
    if (GameStatsManager::HasInstance()) GameStatsManager::Save();
    GameOptions::Save();
    Log::Warning("SAVING DATA");
    m_options = nullptr;
    // Everything above went to the old slot. Changing it earlier would write the old stats into
    // the new one. The target is cleared at the end, so the next SaveAll stays in its slot.
    if (!SaveManager::TargetSaveSlot) return;
    SaveManager::ChangeSlot(*SaveManager::TargetSaveSlot);
    GameStatsManager::Load(GameStatsManager::netMode);
    SaveManager::TargetSaveSlot.reset();
}
