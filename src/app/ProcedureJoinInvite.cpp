
/*
 * Takes the player into the room of the friend who invited him. OnEnter keeps the invitation,
 * subscribes to both join events and starts Join, which leaves for the mode selection and then
 * sends the request. The outcome comes back as an event: success changes to ProcedureGame, failure
 * shows the reason and returns to the mode selection in SingleStory. OnLeave ends the
 * subscriptions.
 */
#include "app/BeInviteData.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "core/WaitingSign.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/RoomService.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

CLASS(ProcedureJoinInvite, ProcedureCoreBase);

void ProcedureJoinInvite::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    // Entering without data uses the invitation of the last entry again, so the first entry must
    // bring one.
    if (data) beInviteData = static_cast<BeInviteData*>(data);
    EventComponent* events = GameEntry::Event();
    events->Subscribe<&ProcedureJoinInvite::OnJoinRoomSuccess>(JoinRoomSuccessEvent::EvtId, this);
    events->Subscribe<&ProcedureJoinInvite::OnJoinRoomFail>(JoinRoomFailureEvent::EvtId, this);
    GameEntry::Coroutine()->Run(Join(beInviteData));
}

void ProcedureJoinInvite::OnLeave(Fsm<ProcedureComponent>*) {
    EventComponent* events = GameEntry::Event();
    events->Unsubscribe<&ProcedureJoinInvite::OnJoinRoomSuccess>(JoinRoomSuccessEvent::EvtId, this);
    events->Unsubscribe<&ProcedureJoinInvite::OnJoinRoomFail>(JoinRoomFailureEvent::EvtId, this);
}

// From wherever the player is, by way of the hub.
FreeRoutine ProcedureJoinInvite::Join(Ref<BeInviteData> invitation) {
    const WaitingSign waiting;
    GameEntry::DataCenter()->SetNetGameMode(invitation->GameMode);
    GameStatsManager::Load(2, false);
    GameManager::LeaveToModeSelect(false, false, false);
    co_await Seconds(0.25f);
    Log::Message("[接受邀请]发送加入房间请求：{0}", invitation->LobbyId);
    // The empty callback holds a copy of the sign, which therefore lasts as long as the callback
    // is kept, even after this coroutine has ended.
    RoomService::Instnace()->JoinRoom(invitation->LobbyId, invitation->LobbyPassword, [waiting] {});
}

void ProcedureJoinInvite::OnJoinRoomSuccess(Object*, EventBase*) {
    Log::Message("加入房间成功，准备进入游戏！");
    // Join has set this mode already; setting it again makes the invitation's mode hold, whatever
    // changed it on the way.
    GameEntry::DataCenter()->SetNetGameMode(beInviteData->GameMode);
    if (GameEntry::UI()->IsUIWindowOpened(UIWindowId::JoinRoom)) GameEntry::UI()->CloseWindow(UIWindowId::JoinRoom);
    EnterGame();
}

void ProcedureJoinInvite::EnterGame() { GameEntry::Procedure()->ChangeToState<ProcedureGame>(); }

void ProcedureJoinInvite::OnJoinRoomFail(Object*, EventBase* event) {
    const std::string& reason = static_cast<JoinRoomFailureEvent*>(event)->Reason;
    Log::Message("加入房间失败！原因：{0}", reason);
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), reason);
    GameManager::LeaveToModeSelect(false, true, false);  // he has left what he played for it, and chooses anew
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
}
