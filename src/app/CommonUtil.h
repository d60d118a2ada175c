#pragma once
#include "run/GameManagerGameMode.h"

// What the windows of the online layer ask and switch.
namespace CommonUtil {
bool IsConnectedInternet();

// The controls on the touch screen. They aren't enabled while a window lies over the game, but shown all the same.
void ShowInputTouch();
void HideInputTouch();
void EnableInputTouch();
void DisableInputTouch();
void ToggleInputTouch(bool isOn);

// The main windows, and the controls with them.
void CloseUIs();

bool IsBossRushMode(GameManagerGameMode gameMode);
}  // namespace CommonUtil
