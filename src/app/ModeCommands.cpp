#include "app/ModeCommands.h"

#include "app/BeInviteData.h"
#include "app/CommandComponent.h"
#include "app/CoroutineComponent.h"
#include "app/DataCenterComponent.h"
#include "app/EventComponent.h"
#include "app/Events.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/ProcedureJoinInvite.h"
#include "app/SettingComponent.h"
#include "app/SettingDataKey.h"
#include "app/UIExtension.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

void CmdEnterBeInvite::Execute() {
    Ref<BeInviteData> invitation = New<BeInviteData>(lobbyId, lobbyPassword, gameMode);
    GameEntry::Procedure()->ChangeToState<ProcedureJoinInvite>(invitation);
}

static void SaveModeSetting() {
    GameEntry::Setting()->SetInt(SettingDataKey::LastGameMode,
                                 static_cast<int>(GameEntry::DataCenter()->NetGameMode()));
    GameEntry::Setting()->Save();
}

// The hub begins anew, with the statistics of the mode.
static Routine EnterSingleModeMainMenuAsync() {
    constexpr const char* kWaiting = "commonTag";
    constexpr float kSettlingTime = 2;
    UIExtension::OpenWaitingWindow(GameEntry::UI(), kWaiting);
    GameManager::Instance()->NowLoadMainMenu(true, true);
    co_await GameNetPortal::GetConfig();
    co_await Seconds(kSettlingTime);
    UIExtension::CloseWaitingWindow(GameEntry::UI(), kWaiting);
    GameEntry::Event()->Fire(GameEntry::Command(), New<EnterSingleModeEvent>());
}

void CmdEnterSingleMode::Execute() {
    constexpr int kSinglePlay = 1;
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    SaveModeSetting();
    GameStatsManager::Load(kSinglePlay, true);
    GameEntry::Coroutine()->Run(EnterSingleModeMainMenuAsync());
}

// Nobody can be reached yet.
static void TellOfMissingNetwork() {
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), UIExtension::GetLocalString(GameEntry::UI(), "#T_NETWORK_TIPS"));
}

void CmdEnterDoubleMode::Execute() {
    NotBuiltYet();
    TellOfMissingNetwork();
}

void CmdEnterWeekMode::Execute() {
    NotBuiltYet();
    TellOfMissingNetwork();
}
