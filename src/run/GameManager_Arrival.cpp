#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "core/shown/Hud.h"
#include "engine/content/Preferences.h"
#include "engine/input/InputScript.h"
#include "input/InputFunctionInteractKeyController.h"
#include "items/active/PlayerItem.h"
#include "modes/NewChallengeManager.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekChallengeService.h"
#include "modes/week/WordChallengeWordType.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "net/RelayService.h"
#include "net/ServerBaseNbe.h"
#include "online/ChatMessgeService.h"
#include "online/FriendService.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/HostsChoices.h"
#include "run/LoadingPanelManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "text/actions/SetExoticPlayerFlag.h"

// What there is to do when a level is ready and the players stand in it.

// Only now, as between floors there are no texts in the player's language.
static void WriteSeedToChat() {
    std::string line = GameWindows::TextOf("#T_LEVEL_LOADED");
    if (line.empty()) line = "成功加载关卡，种子{0}";
    const int seed = GameManager::Instance()->CurrentRunSeed();
    ChatMessgeService::Instnace()->AddChatMessge(Format(fmt::runtime(line), seed));
}

void GameManager::FinishLoading() {
    if (!m_isFoyer) LeaveMenus();  // also what somebody in the hall has said while it was being left
    if (m_isFoyer && DataCenterComponent::IsMultiplayerMode()) FreeCharacters();
    SetIsLoadingLevel(false);
    IsGameOver = false;  // also after the victory that leads to a further level
    WeekChallengeService::Instnace()->ForgetPassedLevel();
    PlayerStateNbe::isStartReturn = false;  // nobody waits any more for a partner who reads
    AnnounceLevel();
    ToggleUICamera(true);
    ShowAllUI(true);
    RefreshAllJoysticks();
    m_isFoyer ? OpenHubWindows() : OpenFloorWindows();
    bool isChoosing = IsSelectingCharacter && m_isFoyer;
    if (isChoosing) {
        OpenWindows({UIWindowId::TempPausePanel});
        CloseWindows({UIWindowId::ShowTipsPanel});
    }
    Log::Message("GameManager: => 异步加载场景完成~");
    CloseWindows({UIWindowId::Tutorial});
    Hud::PlaceCards();
    if (IsWeekChallenge()) m_isFoyer ? EndWeekChallenge() : BeginWeekChallengeFloor();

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
    if (GameNetPortal::IsMultiplayerMode()) WriteSeedToChat();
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
    bool isAlone = !dataCenter || dataCenter->NetGameMode() == NetGameModeEnum::SingleStory;
    FriendService::Instnace()->UpdateMyDisplayState(isAlone ? 1 : 2);
    OpenWindows({UIWindowId::Main, UIWindowId::Lobby});
    if (IsWeekChallenge() && std::exchange(dataCenter->IsPassLevelNeedMovePlayerToDoorFront, false))
        AutoCreateLastPlayer();
}

// --- A floor ---

void GameManager::OpenFloorWindows() {
    FriendService::Instnace()->UpdateMyDisplayState(2);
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

void GameManager::EndWeekChallenge() {
    NewChallengeManager::Instance()->ForceStop();
    IsFirstIntoBattleScene = true;
}

// They ask for the room in which the player is.
static Routine BeginWordChallenges(std::vector<int> words) {
    GameManager* game = GameManager::Instance();
    while (!game->PrimaryPlayer() || !game->PrimaryPlayer()->CurrentRoom()) co_await NextFrame();
    NewChallengeManager::Instance()->TriggerNewChallenges(words);
}

void GameManager::BeginWeekChallengeFloor() {
    DataCenterComponent::OnWeekFloorBegins();
    WeekChallengeService* challenge = WeekChallengeService::Instnace();
    std::vector<int> words = challenge->GetUnlockWordList();
    std::erase_if(words, [](int word) { return word < 4001 || word > 4999; });
    StartRoutine(BeginWordChallenges(std::move(words)));

    // Whoever comes from the level below hasn't had it yet.
    if (challenge->IsWordTypeValid(WordChallengeWordType::枪王祝福))
        for (PlayerController* player : GetAllPlayersByMode())
            if (player) SetExoticPlayerFlag::LeaveOneRandomGun(player);
    if (challenge->IsWordTypeValid(WordChallengeWordType::玻璃大炮)) GivePickup(540);
    if (challenge->IsWordTypeValid(WordChallengeWordType::打气球)) GivePickup(520);
    const ChallengeLayerInfo* layer = challenge->GetChallengeDataChallengeLayerInfo();
    if (IsFirstIntoBattleScene && layer) GiveCompensation(*layer);
    IsFirstIntoBattleScene = false;
}

// For the floors that the player didn't have to pass.
void GameManager::GiveCompensation(const ChallengeLayerInfo& layer) {
    for (int id : layer.compensateList) GivePickup(id);
    int coins = static_cast<int>(layer.sheelCoinNum);
    if (PlayerController* player = PrimaryPlayer())
        player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() + coins);
    if (layer.compensateList.empty() && coins == 0) return;
    GameWindows::ShowTextOf("#T_NEW_FLY_TIPS_7");
}

void GameManager::GivePickup(int id) {
    PlayerController* player = PrimaryPlayer();
    PickupObject* pickup = PickupObjectDatabase::GetById(id);
    if (!player || !pickup) return;
    if (auto* gun = As<Gun>(pickup)) {
        player->inventory->AddGunToInventory(gun, true);
        return;
    }
    Vector3 center = player->sprite()->WorldCenter();
    auto* gift = GameObject::Instantiate(pickup->gameObject(), center)->GetComponent<PickupObject>();
    if (auto* item = As<PlayerItem>(gift)) item->ForceAsExtant = true;  // the player gets this one, no copy of it
    gift->Pickup(player);
}
