/*
 * Small helpers that ask the platform for a network, close a fixed set of windows and compare game
 * modes.
 */
#include "run/CommonUtil.h"

#include "core/GameWindows.h"
#include "engine/platform/SystemInfo.h"

bool CommonUtil::IsConnectedInternet() { return SystemInfo::IsNetworkReachable(); }

void CommonUtil::CloseUIs() {
    for (UIWindowId id : {UIWindowId::Main, UIWindowId::Lobby, UIWindowId::Bag, UIWindowId::Battle})
        GameWindows::Close(id);
}

// True for the short rush and the longer one alike.
bool CommonUtil::IsBossRushMode(GameManagerGameMode gameMode) {
    return gameMode == GameManagerGameMode::BOSSRUSH || gameMode == GameManagerGameMode::SUPERBOSSRUSH;
}
