#pragma once
#include "run/GameManagerGameMode.h"

// What the windows of the online layer ask and switch.
namespace CommonUtil {
bool IsConnectedInternet();

// The main windows.
void CloseUIs();

bool IsBossRushMode(GameManagerGameMode gameMode);
}  // namespace CommonUtil
