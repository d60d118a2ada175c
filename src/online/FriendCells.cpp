#include "online/FriendCells.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/Core.h"

static constexpr const char* kWaiting = "commonTag";

void ShowFriendState(int state, GameObject* offline, GameObject* online, GameObject* inBattle) {
    if (state < static_cast<int>(FriendState::Offline) || state > static_cast<int>(FriendState::InBattle)) return;
    offline->SetActive(state == static_cast<int>(FriendState::Offline));
    online->SetActive(state == static_cast<int>(FriendState::Online));
    inBattle->SetActive(state == static_cast<int>(FriendState::InBattle));
}

WaitingSign::WaitingSign() { UIExtension::OpenWaitingWindow(GameEntry::UI(), kWaiting); }
WaitingSign::~WaitingSign() { UIExtension::CloseWaitingWindow(GameEntry::UI(), kWaiting); }
