/*
 * Switches the three signs of a player's state so that exactly one is visible, after turning away
 * numbers outside the enum.
 */
#include "online/FriendCells.h"

#include "engine/Core.h"

void ShowFriendState(int state, GameObject* offline, GameObject* online, GameObject* inBattle) {
    if (state < static_cast<int>(FriendState::Offline) || state > static_cast<int>(FriendState::InBattle)) return;
    offline->SetActive(state == static_cast<int>(FriendState::Offline));
    online->SetActive(state == static_cast<int>(FriendState::Online));
    inBattle->SetActive(state == static_cast<int>(FriendState::InBattle));
}
