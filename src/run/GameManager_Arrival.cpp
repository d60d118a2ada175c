#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "core/shown/Hud.h"
#include "engine/content/Preferences.h"
#include "engine/input/InputScript.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "net/RelayService.h"
#include "net/ServerBaseNbe.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/HostsChoices.h"
#include "run/LoadingPanelManager.h"
#include "run/RunEvents.h"
#include "run/WhoPlays.h"

// What there is to do when a level is ready and the players stand in it.

void GameManager::FinishLoading() {
    if (!m_isFoyer) LeaveMenus();  // also what somebody in the hall has said while it was being left
    if (m_isFoyer && DataCenterComponent::IsMultiplayerMode()) FreeCharacters();
    SetIsLoadingLevel(false);
    IsGameOver = false;  // also after the victory that leads to a further level
    RunEvents::LevelLoaded();
    PlayerStateNbe::isStartReturn = false;  // nobody waits any more for a partner who reads
    AnnounceLevel();
    ToggleUICamera(true);
    ShowAllUI(true);
    RefreshAllJoysticks();
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->SetPauseBtnActive(true);
    m_isFoyer ? OpenHubWindows() : OpenFloorWindows();
    bool isChoosing = IsSelectingCharacter && m_isFoyer;
    if (isChoosing) {
        OpenWindows({UIWindowId::TempPausePanel});
        CloseWindows({UIWindowId::ShowTipsPanel});
    }
    Log::Message("GameManager: => 异步加载场景完成~");
    CloseWindows({UIWindowId::Tutorial});
    Hud::PlaceCards();
    RunEvents::LevelBegun(m_isFoyer);

    if (DataCenterComponent* dataCenter = DataCenterComponent::Instance()) {
        dataCenter->IsOverLayerAndDataUpdate = false;
        dataCenter->PassStartTimeRecord = Time::UnscaledTime();
    }
    if (m_isFoyer) {
        isCreateRoomOver = false;
    } else {
        if (!InTutorial) ShowTutorial();
        SaveMidGameData();
        if (GameNetPortal::IsMultiplayerMode()) ShareTeleporters();
    }
    RelayService::Instnace()->SetHeartbeatTimeout(20);  // also when the session has ended while the level was loaded
    // Floors hide it when they have shown their name.
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance(); panel && m_isFoyer) panel->HideLoadingPanel();
}

void GameManager::AnnounceLevel() {
    InputScript::NoteState("floor loaded");
    if (!OnNewLevelFullyLoaded.IsEmpty()) {
        Log::Message("OnNewLevelFullyLoaded  Invoke");
        OnNewLevelFullyLoaded();
        if (auto* button = InputFunctionInteractKeyController::Instance()) button->OnNewLevelLoaded();
    }
    if (!OnNetLevelFullyLoaded.IsEmpty()) {
        Log::Message("OnNetLevelFullyLoaded Invoke");
        OnNetLevelFullyLoaded();
    }
}

// --- The hub ---

// The player chooses anew; his partner may have done so already.
void GameManager::FreeCharacters() {
    if (ServerBaseNbe* server = ServerBaseNbe::Instance()) {
        Log::Message("Test => 联机模式，大厅中 ");
        server->TellFreeCharacter();
    }
    RelayService::Instnace()->UpdateSelfSelectRole("");
}

void GameManager::OpenHubWindows() {
    if (!GameNetPortal::IsViceClient()) HostsChoices::Leave();
    Log::Message("[进入大厅]");
    DataCenterComponent* dataCenter = DataCenterComponent::Instance();
    OpenWindows({UIWindowId::Main, UIWindowId::Lobby});
    if (IsWeekChallenge() && std::exchange(dataCenter->IsPassLevelNeedMovePlayerToDoorFront, false))
        AutoCreateLastPlayer();
}

// --- A floor ---

void GameManager::OpenFloorWindows() {
    IsSelectingCharacter = false;
    CloseWindows({UIWindowId::TempPausePanel, UIWindowId::SetselectBtnPanel, UIWindowId::ShowTipsPanel});
}

// Whoever has read it plays on at once, and doesn't watch how his hero arrives.
static FreeRoutine ExplainOnceHeStands(int page) {
    const Ref<PlayerController> hero = OwnPlayer();
    while (hero && !hero->AcceptingAnyInput()) co_await NextFrame();
    const bool isOnFloor = hero && !GameManager::Instance()->IsFoyer() && !GameManager::Instance()->IsLoadingLevel();
    if (isOnFloor) GameWindows::Open(UIWindowId::Tutorial, {true, page});
}

// Explains what the player meets for the first time, one page a floor.
void GameManager::ShowTutorial() {
    static constexpr const char *kGunsKey = "Wir_Tut_WP", *kFirstFloorKey = "Wir_Tut_2", *kQuickStartKey = "Wir_Tut_3";
    auto isNew = [](const char* key) { return Preferences::GetInt(key) == 0; };
    bool hasNewGuns = isNew(kGunsKey) && PrimaryPlayer() && PrimaryPlayer()->inventory &&
                      PrimaryPlayer()->inventory->AllGuns().size() > 1;
    auto show = [&](int page, std::initializer_list<const char*> keys) {
        StartRoutine(ExplainOnceHeStands(page));
        for (const char* key : keys) Preferences::SetInt(key, 1);
        Preferences::Save();
    };
    if (isNew(kFirstFloorKey) && hasNewGuns)
        show(11, {kGunsKey, kFirstFloorKey});
    else if (isNew(kFirstFloorKey))
        show(8, {kFirstFloorKey});
    else if (JustDidQuickStart && isNew(kQuickStartKey))
        show(2, {kQuickStartKey});
    else if (hasNewGuns)
        show(10, {kGunsKey});
}

// --- The weekly challenge ---

bool GameManager::IsWeekChallenge() { return DataCenterComponent::IsWeekChallenge(); }
