#pragma once
#include <string>

class GameObject;

// Whether somebody can be invited, as friends and found players show it.
enum class FriendState : int { Offline = 0, Online = 1, InBattle = 2 };

// Shows the one of three signs that fits; any other state changes nothing.
void ShowFriendState(int state, GameObject* offline, GameObject* online, GameObject* inBattle);
// Those who aren't there are a little paler.
constexpr float FriendAlpha(bool isOnline) { return isOnline ? 1.0f : 0.8f; }
