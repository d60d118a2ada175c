#include "app/ModeCommands.h"

#include "app/BeInviteData.h"
#include "app/CommandComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CommonTool.h"
#include "core/CoroutineComponent.h"
#include "core/SettingComponent.h"
#include "core/WaitingSign.h"
#include "engine/scene/WorldStatic.h"
#include "net/ConnectResult.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameCommonService.h"
#include "net/GameNetPortal.h"
#include "net/NetSetting.h"
#include "net/PlayerService.h"
#include "online/RoomService.h"
#include "online/SDKEntry.h"
#include "online/UILoginOfflineContinueStrategies.h"
#include "online/WeekRewards.h"
#include "run/CommonUtil.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/KeysLesson.h"
#include "run/SettingDataKey.h"
#include "run/TogetherLesson.h"

// Nobody gives up what he plays for a room that is gone or full meanwhile.
void CmdEnterBeInvite::Execute() {
    Ref<BeInviteData> invitation = New<BeInviteData>(lobbyId, lobbyPassword, gameMode);
    RoomService::Instnace()->QueryPlace(lobbyId, [invitation, waiting = WaitingSign()](ConnectResult result) {
        if (result != ConnectResult::Success) return UIExtension::JoinRoomFail(result);
        GameEntry::Procedure()->ChangeToState<ProcedureJoinInvite>(invitation);
    });
}

static void SaveModeSetting(NetGameModeEnum mode) {
    GameEntry::Setting()->SetInt(SettingDataKey::LastGameMode, static_cast<int>(mode));
    GameEntry::Setting()->Save();
}
static void SaveModeSetting() { SaveModeSetting(GameEntry::DataCenter()->NetGameMode()); }

static bool s_isEnteringSingleMode = false;
WORLD_STATIC(s_isEnteringSingleMode);

// The hub begins anew, with the statistics of the mode.
static FreeRoutine EnterSingleModeMainMenuAsync() {
    constexpr float kSettlingTime = 2;
    const WaitingSign waiting;
    GameManager::Instance()->NowLoadMainMenu(true, true);
    GameNetPortal::RefreshConfig();
    co_await Seconds(kSettlingTime);
    s_isEnteringSingleMode = false;
    GameEntry::Event()->Fire(GameEntry::Command(), New<EnterSingleModeEvent>());
    co_await NextFrame();  // in which it is heard: without the sign the title would light up once more
}

// Whose statistics are played with: those of single play never hear of anybody else.
static constexpr int kSinglePlay = 1, kPlayForTwo = 2;

// The first step of another run would end the one that the account has kept.
static bool OffersKeptRun() {
    if (!GameManager::HasValidMidGameSave()) return false;
    for (UIWindowId window : {UIWindowId::ModeSelect, UIWindowId::StoryRoomList}) GameEntry::UI()->CloseWindow(window);
    GameEntry::Procedure()->ChangeToState<ProcedureOfflineContinue>();
    return true;
}

void CmdEnterSingleMode::Execute() {
    if (s_isEnteringSingleMode) return;  // the new hub brings the button back for a moment
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    SaveModeSetting();
    if (OffersKeptRun()) return;
    s_isEnteringSingleMode = true;
    GameStatsManager::Load(kSinglePlay, true);
    GameEntry::Coroutine()->Run(EnterSingleModeMainMenuAsync());
}

static void TellOfMissingNetwork() { UIExtension::ShowTextOf("#T_NETWORK_TIPS"); }

// --- Two players ---

// Without a backend or a network nobody asks for another version, nor while the service is silent: two can still share
// one device.
static FreeRoutine CheckNetVersion(std::function<void(bool isCompatible)> callBack) {
    static constexpr int kVersion = 22, kSuccess = 100;
    if (!NetSetting::HasBackend() || !CommonUtil::IsConnectedInternet()) {
        callBack(true);
        co_return;
    }
    bool isCompatible = false;
    co_await GameCommonService::CallFun<GetNetVersionRequestInfo>(
        "GetNetVersion2", std::string(),
        [&isCompatible](const GetNetVersionRequestInfo& answer) {
            isCompatible = answer.code == kSuccess && answer.version <= kVersion;
            if (answer.code != kSuccess)
                Log::Message("检测网络版本号失败:{0}", answer.msg);
            else if (isCompatible)
                Log::Message("检测网络版本号成功~:网络-{0}/本地-{1}", answer.version, kVersion);
            else
                Log::Message("检测网络版本号失败:网络-{0}/本地-{1}", answer.version, kVersion);
        },
        [&isCompatible](const FailedResponse&) {
            Log::Message("检测网络版本号失败");
            isCompatible = true;
            UIExtension::ShowTextOf("#T_SERVICE_SILENT");
        });
    callBack(isCompatible);
}

// Two on one device need no network.
static void SelectDoubleModeGame() {
    const bool isConnected = CommonUtil::IsConnectedInternet();
    GameStatsManager::Load(kPlayForTwo, false);
    if (isConnected) GameNetPortal::RefreshConfig();
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    GameManager::Instance()->NowLoadMainMenu(true, true);
    GameEntry::UI()->OpenWindow(UIWindowId::StoryRoomList);  // which says so when there is no network
}

static void OfferNewVersion() {
    UIExtension::OpenCommonConfirmWindow(
        GameEntry::UI(), UIExtension::TextOf("#T_NEW_WINDOW_TIPS_7"), UIExtension::TextOf("#T_NEW_FLY_TIPS_41"),
        [] { SDKEntry::OpenURL(GameEntry::Command()->storeAddress); }, [] {}, UIExtension::TextOf("#T_CONFIRM"),
        UIExtension::TextOf("#T_CANCEL"));
}

// Newcomers read it in the hall, after the keys: one lesson is enough before the first step.
static void ChooseRoom() {
    if (!TogetherLesson::WasRead() && KeysLesson::WasRead()) return TogetherLesson::Teach(ChooseRoom);
    SelectDoubleModeGame();
    SaveModeSetting();
}

// His partner, who plays on in the run that he has left, comes before other rooms.
static void OfferWayBack(const WaitingSign& waiting) {
    auto offer = New<UILoginOfflineContinueStrategyDoubleStory>();
    offer->StayAway = [] {
        GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();
        ChooseRoom();
    };
    offer->IsNeedOfflineContinue([offer, waiting](bool isRunGoingOn) {
        if (waiting.WasLeft()) return;
        if (!isRunGoingOn) return ChooseRoom();
        GameEntry::UI()->CloseWindow(UIWindowId::ModeSelect);
        GameEntry::Procedure()->ChangeToState<ProcedureOfflineContinue>(offer);
    });
}

void CmdEnterDoubleMode::Execute() {
    GameEntry::Coroutine()->Run(CheckNetVersion([waiting = WaitingSign::Leavable()](bool isCompatible) {
        if (waiting.WasLeft()) return;
        if (!isCompatible) return OfferNewVersion();
        Log::Message("开始双人剧情模式！:{0}", PlayerService::SelfPlayerObjectId());
        CommonUtil::IsConnectedInternet() ? OfferWayBack(waiting) : ChooseRoom();
    }));
}

// The acolyte waits in the hub to become the second player. The run is saved on this device, like one alone.
void CmdPlayOnThisDevice::Execute() {
    SaveModeSetting(NetGameModeEnum::SingleStory);
    if (OffersKeptRun()) return;
    GameEntry::Procedure()->ChangeToState<ProcedureGame>();
}

// --- The challenge of the week ---

static FreeRoutine OpenWeek() {
    WeekRewards* rewards = WeekRewards::Instnace();
    if (rewards->IsOver()) {
        const WaitingSign waiting;
        co_await GameEntry::Coroutine()->Run(rewards, rewards->FollowWeek());
    }
    GameEntry::UI()->OpenWindow(UIWindowId::WeekChallenge);
}

void CmdEnterWeekMode::Execute() {
    if (GameCommonService::IsAway) return UIExtension::ShowTextOf("#T_SERVICE_SILENT");
    if (CommonUtil::IsConnectedInternet()) {
        GameStatsManager::Load(kPlayForTwo, false);
        GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::WeekChallenge);
        GameEntry::Coroutine()->Run(OpenWeek());
    } else {
        TellOfMissingNetwork();
    }
    SaveModeSetting();
}
