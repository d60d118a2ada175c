/*
 * Offers to resume an interrupted run and carries out the answer, with one strategy for the run
 * saved here and one for a room shared with others. Both open the same confirm window with their
 * own actions. Alone, the save is restored directly, or deleted if the player declines. With
 * others, the room is asked whether its fight goes on, a join is requested, and the connection
 * events decide between entering the scene and the choice of modes. Those events arrive only
 * between Init and Clear.
 */
#include "online/UILoginOfflineContinueStrategies.h"

#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CommonTool.h"
#include "core/SettingComponent.h"
#include "core/WaitingSign.h"
#include "dungeon/Dungeon.h"
#include "engine/net/Network.h"
#include "net/ClientNetPortal.h"
#include "net/ConnectResult.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "online/RoomService.h"
#include "online/UIContinueConfirmWindow.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/LoadingPanelManager.h"
#include "run/MidGameSaveData.h"
#include "run/SettingDataKey.h"
#include "ui/GameUIRoot.h"
#include "view/Pixelator.h"

// --- Alone ---

void UILoginOfflineContinueStrategySingleStory::IsNeedOfflineContinue(std::function<void(bool)> callback) {
    callback(GameManager::HasValidMidGameSave());  // a lesson is no run, and leaves it alone
}

// Two on one device have the statistics of those who play together.
static NetGameModeEnum ModeOfSave() {
    Ref<MidGameSaveData> save;
    // A save that can't be read counts as a single story; the && stops before savedGameType is
    // read through a null reference.
    const bool isForTwo = GameManager::VerifyAndLoadMidgameSave(save) && save &&
                          save->savedGameType == GameManager::GameType::COOP_2_PLAYER;
    return isForTwo ? NetGameModeEnum::DoubleStory : NetGameModeEnum::SingleStory;
}

void UILoginOfflineContinueStrategySingleStory::HandleOfflineContinue() {
    auto offer = New<UIContinueConfirmData>();
    offer->Mode = static_cast<int>(ModeOfSave());
    // Both actions are static functions, so the offer doesn't need this strategy to stay alive.
    offer->ContinueAction = TryContinue;
    // Declining gives the run up for good: OpenModeSelect deletes the save first.
    offer->LeaveAction = OpenModeSelect;
    GameEntry::UI()->OpenWindow(UIWindowId::ContinueConfirm, {offer});
}

void UILoginOfflineContinueStrategySingleStory::TryContinue() {
    // Also for whoever is led back without having been asked: else those of the others would be saved over them.
    const auto statistics = static_cast<uint8_t>(ModeOfSave());
    if (statistics != GameStatsManager::netMode) GameStatsManager::Load(statistics, true);
    // Only the statistics follow ModeOfSave. A COOP_2_PLAYER save loads those of DoubleStory
    // above, yet runs under SingleStory here.
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    HandleContinue();
}

void UILoginOfflineContinueStrategySingleStory::HandleContinue() {
    Ref<MidGameSaveData> save;
    // A save that fails here ends like a refusal: it is deleted and the choice of modes opens.
    // Nothing has been changed for the run by then.
    if (!GameManager::VerifyAndLoadMidgameSave(save)) return OpenModeSelect();
    GameManager* game = GameManager::Instance();
    // Mode, seed, flags and level are all set before the delayed load begins, so that it finds
    // them in place.
    GameEntry::DataCenter()->IsNeedApplySingleContinueGameSave = true;
    game->SetCurrentGameMode(save->savedGameMode);
    game->SetCurrentRunSeed(save->randomSeed);
    Dungeon::ShouldAttemptToLoadFromMidgameSave = true;
    Pixelator::Instance()->FadeToBlack(0.15f, false, 0.05f);
    game->FlushAudio();
    game->SetNextLevelIndex(GameManager::GetTargetLevelIndexFromSavedTileset(save->levelSaved));
    game->SetIsFoyer(false);  // where heroes draw what they begin with anew
    game->GeneratePlayersFromMidGameSave(save);
    Foyer::DoIntroSequence = false;
    Foyer::SetDoMainMenu(false);
    game->IsSelectingCharacter = false;
    // The delay of 0.25 is longer than the 0.15 given to the fade above, so the fade has a head
    // start on the load.
    game->DelayedLoadMidgameSave(0.25f, save);
    GameEntry::UI()->CloseWindow(UIWindowId::ContinueConfirm);
}

void UILoginOfflineContinueStrategySingleStory::OpenModeSelect() {
    // Deleted before the state changes, so that a later IsNeedOfflineContinue doesn't offer the
    // declined run again.
    HandleLeave();
    GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();
}

void UILoginOfflineContinueStrategySingleStory::HandleLeave() { GameManager::Instance()->DeleteMidGameData(); }

// --- With others ---

void UILoginOfflineContinueStrategyDoubleStory::Init() {
    EventComponent* events = GameEntry::Event();
    using Self = UILoginOfflineContinueStrategyDoubleStory;
    // Both handlers are bound to this object, so Clear has to run before it is destroyed. The ids
    // and handlers there must match these.
    events->Subscribe<&Self::OnClientConnectedFinished>(ClientConnectFinishedEvent::EvtId, this);
    events->Subscribe<&Self::OnClientDisconnected>(ClientDisconnectEvent::EvtId, this);
}

void UILoginOfflineContinueStrategyDoubleStory::Clear() {
    EventComponent* events = GameEntry::Event();
    using Self = UILoginOfflineContinueStrategyDoubleStory;
    events->Unsubscribe<&Self::OnClientConnectedFinished>(ClientConnectFinishedEvent::EvtId, this);
    events->Unsubscribe<&Self::OnClientDisconnected>(ClientDisconnectEvent::EvtId, this);
}

void UILoginOfflineContinueStrategyDoubleStory::IsNeedOfflineContinue(std::function<void(bool)> callback) {
    const std::string room = GameEntry::Setting()->GetString(PlayerService::KeyOf(SettingDataKey::LastLobbyId));
    // Without a remembered room the answer comes at once. Otherwise the callback is handed on to
    // RoomService, and callers mustn't count on an answer before this returns.
    if (room.empty()) return callback(false);
    RoomService::Instnace()->RoomExits(room, std::move(callback));
}

void UILoginOfflineContinueStrategyDoubleStory::HandleOfflineContinue() {
    auto offer = New<UIContinueConfirmData>();
    offer->Mode = static_cast<int>(NetGameModeEnum::DoubleStory);
    offer->GoesOnWithPartner = true;
    offer->ContinueAction = TryContinue;
    // Whoever replaces StayAway must do so before this call, since the offer is given the value it
    // has now. Unlike the refusal of a saved run, the default deletes nothing.
    offer->LeaveAction = StayAway;
    GameEntry::UI()->OpenWindow(UIWindowId::ContinueConfirm, {offer});
}

void UILoginOfflineContinueStrategyDoubleStory::TryContinue() {
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::DoubleStory);
    const std::string room = GameEntry::Setting()->GetString(PlayerService::KeyOf(SettingDataKey::LastLobbyId));
    if (room.empty()) return;
    // The sign is captured by the callback, so it lasts as long as the callback does and not just
    // until this function returns.
    RoomService::Instnace()->QueryRoomInBattle(room, [waiting = WaitingSign()](bool isInBattle) {
        UIComponent* ui = GameEntry::UI();
        ui->CloseWindow(UIWindowId::ContinueConfirm);
        // The offer needed only a room that exists; joining needs its fight to go on as well.
        // Otherwise a short text tells the player, and the choice of modes opens.
        if (isInBattle) {
            TryJoinLastRoom();
        } else {
            UIExtension::OpenFlyTextWindow(ui, UIExtension::GetLocalString(ui, "#T_NEW_FLY_TIPS_23"));
            OpenModeSelect();
        }
    });
}

void UILoginOfflineContinueStrategyDoubleStory::TryJoinLastRoom() {
    const SettingComponent* settings = GameEntry::Setting();
    // This callback does nothing but hold the waiting sign. The outcome is handled in
    // OnClientConnectedFinished and OnClientDisconnected.
    RoomService::Instnace()->JoinRoom(
        settings->GetString(PlayerService::KeyOf(SettingDataKey::LastLobbyId)),
        settings->GetString(PlayerService::KeyOf(SettingDataKey::LastLobbyPassword)), [waiting = WaitingSign()] {},
        true);
}

void UILoginOfflineContinueStrategyDoubleStory::OpenModeSelect() {
    GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();
}

void UILoginOfflineContinueStrategyDoubleStory::OnClientConnectedFinished(Object*, EventBase* event) {
    GameEntry::UI()->CloseWindow(UIWindowId::ContinueConfirm);
    // The cast rests on Init, which attaches this handler to no other event id.
    const ConnectResult result = static_cast<ClientConnectFinishedEvent*>(event)->ConnectResult;
    if (result == ConnectResult::Success)
        JoinRoomSuccess();
    else
        JoinRoomFailure(result);
}

void UILoginOfflineContinueStrategyDoubleStory::OnClientDisconnected(Object*, EventBase*) {
    GameEntry::UI()->CloseWindow(UIWindowId::ContinueConfirm);
    // This event's content isn't read, so UnDefine stands in as the result, and the loss ends like
    // a failed join. That holds for as long as the subscription does, also after a successful
    // connection.
    JoinRoomFailure(ConnectResult::UnDefine);
}

void UILoginOfflineContinueStrategyDoubleStory::JoinRoomFailure(ConnectResult status) {
    UIExtension::JoinRoomFail(status);
    OpenModeSelect();
}

void UILoginOfflineContinueStrategyDoubleStory::JoinRoomSuccess() {
    Log::Message("加入房间成功！");
    GameEntry::UI()->CloseWindow(UIWindowId::JoinRoom);
    // Returns before any of the flags for continuing are set.
    if (Network::IsServer()) return RelayService::EndDesertedRun();  // the partner had gone, too
    // Only the loading panel depends on the cached prefab; what follows happens either way.
    if (!ClientNetPortal::Instance()->CachePlayerPrefab.empty()) ShowLoading();
    Dungeon::ShouldAttemptToLoadFromMidgameSave = true;
    if (Pixelator* renderer = Pixelator::Instance()) renderer->FadeToBlack(0.15f, false, 0.05f);
    GameManager* game = GameManager::Instance();
    game->IsSelectingCharacter = false;
    GameEntry::DataCenter()->IsContinueDouble = true;
    // This and the flags above come before EnterMainScene, so that whatever it starts finds them
    // set.
    GameManager::RemotePlayerNeedVerification = true;
    game->EnterMainScene(false);
}

void UILoginOfflineContinueStrategyDoubleStory::ShowLoading() {
    // Panel and HUD are skipped while they don't exist; the UI root is hidden in any case.
    if (LoadingPanelManager* panel = LoadingPanelManager::Instance()) panel->ShowLoadingPanel();
    GameEntry::UI()->HideUIRoot();
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->SetCameraShow(false);
}
