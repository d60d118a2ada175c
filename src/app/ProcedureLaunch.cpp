/*
 * Prepares the program on entry: the stats and the last player, the data tables, the hub's loading
 * and the control settings, one after the other. From then on OnUpdate only compares the load's
 * progress and the time since entry, and hands over to ProcedureBeforeWirLogin. ChangeToFoyerScene
 * must have set loadingOp before the first update.
 */
#include "app/ProcedureLaunch.h"

#include "app/DataRecords.h"
#include "app/DataTableComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/ResourceComponent.h"
#include "engine/scene/Scene.h"
#include "input/InputManagerEx.h"
#include "input/SettingService.h"
#include "net/PlayerService.h"
#include "online/SDKEntry.h"
#include "online/ServiceLogins.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceManager.h"

CLASS(ProcedureLaunch, ProcedureCoreBase);

void ProcedureLaunch::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    // Unscaled, so that a changed time scale doesn't alter how long the first picture stays.
    startTime = Time::UnscaledTime();
    SDKEntry::GameBattleTimeStatistics_Init();
    InitConfig();
    InitDataTables();
    ChangeToFoyerScene();
    ApplySetting();
}

// Once the hub waits for its turn, and the first picture could be seen.
void ProcedureLaunch::OnUpdate(Fsm<ProcedureComponent>* fsm) {
    constexpr float kLeastTime = 3, kIsRead = 0.9f;
    // Both conditions must be met: with the hub at 0.9 after 1.2 seconds it waits until 3 seconds
    // have passed, and with the hub at 0.6 after 5 seconds it waits for the hub.
    if (loadingOp->Progress() < kIsRead || Time::UnscaledTime() - startTime < kLeastTime) return;
    fsm->ChangeState<ProcedureBeforeWirLogin>();
    // Let in only after the change of state, so that the hub doesn't start under this procedure.
    loadingOp->SetActivationAllowed(true);
}

void ProcedureLaunch::InitConfig() {
    GameStatsManager::Load(GameStatsManager::netMode, PlayerService::Instnace()->IsLogined);
    if (!PlayerService::Instnace()->IsLogined) GreetLastPlayer();
    ResourceManager::Init();
}

// To whom the logos may offer to go on at once. Without a service, everybody is the user of this device.
void ProcedureLaunch::GreetLastPlayer() {
    PlayerService& players = *PlayerService::Instnace();
    const ServiceLogin last = SDKEntry::HasService() ? ServiceLogins::Load() : ServiceLogin();
    // Without a service a temporary player is made. With one, a stored token and id bring back the
    // last player's name and picture; if either is empty nobody is greeted, and the stats that
    // InitConfig loaded stay.
    if (!SDKEntry::HasService())
        players.CreateTempPlayerDetailData(true);
    else if (!last.token.empty() && !last.player.ObjectId.empty())
        players.UpdateSelfPlayerFromSDK(last.player.ObjectId, last.player.nickname, last.player.avatar);
    else
        return;
    // InitConfig loaded these before any player was set, so they are loaded again for the one just
    // greeted.
    GameStatsManager::Load(GameStatsManager::netMode);
}

void ProcedureLaunch::InitDataTables() {
    constexpr const char* kPack = DataTableComponent::DataTableAssetBundleName;
    // The tables are read between loading and unloading the pack, so a new table belongs in
    // LoadDataTables.
    GameEntry::Resource()->LoadAssetBundle(kPack);
    LoadDataTables();
    GameEntry::Resource()->UnloadAssetBundle(kPack, true);
}

void ProcedureLaunch::LoadDataTables() {
    DataTableComponent* tables = GameEntry::DataTable();
    tables->LoadDataTable<DRTest>("Test");
    tables->LoadDataTable<DRDropConfig>("DropConfig");
    tables->LoadDataTable<DR_ShopRoleData>("DR_ShopRoleData");
    tables->LoadDataTable<DR_RoleSkinData>("DR_RoleSkinData");
}

void ProcedureLaunch::ChangeToFoyerScene() {
    loadingOp = Scenes::Load(GameManager::kHub);
    // Held back until OnUpdate allows it, else the hub could appear before the least time is over.
    loadingOp->SetActivationAllowed(false);
}

// --- The controls on the touch screen ---

void ProcedureLaunch::ApplySetting() {
    SettingService* settings = SettingService::Instnace();
    settings->InitDefaultSettingData();
    settings->CheckVersion();
    settings->SaveSettingVersion();
    settings->Save();
    if (InputManagerEx* controls = InputManagerEx::Instance()) controls->ApplySettingKeyData();
}
