/*
 * Opens the mode window and then waits for events, with no update of its own. Entering a single
 * mode, creating a room and joining one all lead through EnterGame to ProcedureGame, while a
 * failed join shows its reason and leaves the choice open. What OnEnter subscribes, OnLeave must
 * unsubscribe with the same handler and id: the object outlives its time as the current state, and
 * would otherwise still change the state during play.
 */
#include "app/Procedures.h"

#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/input/InputScript.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/FriendService.h"

CLASS(ProcedureModeSelect, ProcedureCoreBase);

void ProcedureModeSelect::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    EventComponent* events = GameEntry::Event();
    events->Subscribe<&ProcedureModeSelect::OnReady>(EnterSingleModeEvent::EvtId, this);
    events->Subscribe<&ProcedureModeSelect::OnReady>(CreateRoomSuccessEvent::EvtId, this);
    events->Subscribe<&ProcedureModeSelect::OnJoinRoomSuccess>(JoinRoomSuccessEvent::EvtId, this);
    events->Subscribe<&ProcedureModeSelect::OnJoinRoomFail>(JoinRoomFailureEvent::EvtId, this);
    // Opened after subscribing, so that even the first choice finds a listener.
    GameEntry::UI()->OpenWindow(UIWindowId::ModeSelect);
    FriendService::Instnace()->UpdateMyDisplayState(1);
    InputScript::NoteState("modes offered");
}

void ProcedureModeSelect::OnLeave(Fsm<ProcedureComponent>*) {
    EventComponent* events = GameEntry::Event();
    events->Unsubscribe<&ProcedureModeSelect::OnReady>(EnterSingleModeEvent::EvtId, this);
    events->Unsubscribe<&ProcedureModeSelect::OnReady>(CreateRoomSuccessEvent::EvtId, this);
    events->Unsubscribe<&ProcedureModeSelect::OnJoinRoomSuccess>(JoinRoomSuccessEvent::EvtId, this);
    events->Unsubscribe<&ProcedureModeSelect::OnJoinRoomFail>(JoinRoomFailureEvent::EvtId, this);
}

void ProcedureModeSelect::EnterGame() {
    Log::Message("[ProcedureModeSelect] => EnterGame!!");
    // Event handlers aren't given the machine, so the change goes through the component.
    GameEntry::Procedure()->ChangeToState<ProcedureGame>();
}

void ProcedureModeSelect::OnJoinRoomSuccess(Object*, EventBase*) {
    UIComponent* ui = GameEntry::UI();
    if (ui->IsUIWindowOpened(UIWindowId::JoinRoom)) ui->CloseWindow(UIWindowId::JoinRoom);
    EnterGame();
}

void ProcedureModeSelect::OnJoinRoomFail(Object*, EventBase* event) {
    // The cast relies on this handler being subscribed to JoinRoomFailureEvent alone. The
    // reference points into the event, so it mustn't be kept beyond this call.
    const std::string& reason = static_cast<JoinRoomFailureEvent*>(event)->Reason;
    Log::Message("[ProcedureModeSelect]OnJoinRoomFail：{0}", reason);
    UIExtension::OpenFlyTextWindow(GameEntry::UI(), reason);
}
