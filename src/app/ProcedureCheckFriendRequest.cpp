/*
 * Asks the friend service for open requests on entry, while OnUpdate watches two flags to know
 * when to go on to ProcedureOfflineContinue. An empty list, which a failed query also leaves, ends
 * the step at the next update. Otherwise a window opens, and closing it is enough to go on.
 */
#include "app/Procedures.h"

#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/UIComponent.h"
#include "core/WaitingSign.h"
#include "online/FriendRequestInfo.h"
#include "online/FriendService.h"

CLASS(ProcedureCheckFriendRequest, ProcedureCoreBase);

void ProcedureCheckFriendRequest::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    // The same object is entered again after a later login, so the flags of the last visit must
    // not end this one.
    isHandleComplete = m_isAsking = false;
    QueryRequests();
}

Task<> ProcedureCheckFriendRequest::QueryRequests() {
    const WaitingSign waiting;
    std::vector<FriendRequestInfo> requests;
    try {
        requests = co_await FriendService::Instnace()->FriendsQueryFriendRequestList();
    } catch (const std::exception& error) {  // friends can wait
        Log::Warning("Friend requests: {0}", error.what());
    }
    isHandleComplete = requests.empty();
    if (isHandleComplete) co_return;
    Ref<FriendRequestList> list = New<FriendRequestList>();
    list->Requests = std::move(requests);
    GameEntry::UI()->OpenWindow(UIWindowId::FriendRequestsWindow, {list.Get(), this});
    // Set only once the window was asked for, else OnUpdate would take a window not yet opened for
    // a closed one.
    m_isAsking = true;
}

// However the window was closed, he goes on.
void ProcedureCheckFriendRequest::OnUpdate(Fsm<ProcedureComponent>* fsm) {
    const bool wasClosed = m_isAsking && !GameEntry::UI()->IsUIWindowOpened(UIWindowId::FriendRequestsWindow);
    if (isHandleComplete || wasClosed) fsm->ChangeState<ProcedureOfflineContinue>();
}
