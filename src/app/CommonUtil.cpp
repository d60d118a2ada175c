/*
 * Answers small questions for the online windows and closes the four main ones. Nothing is stored
 * here: the network state comes from the engine, the windows from GameEntry::UI().
 */
#include "app/CommonUtil.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/platform/SystemInfo.h"

bool CommonUtil::IsConnectedInternet() { return SystemInfo::IsNetworkReachable(); }

void CommonUtil::CloseUIs() {
    // UI() is null until the shell has started.
    if (!GameEntry::UI()) return;  // a scene for trying things out
    for (UIWindowId id : {UIWindowId::Main, UIWindowId::Lobby, UIWindowId::Bag, UIWindowId::Battle})
        GameEntry::UI()->CloseWindow(id);
}

bool CommonUtil::IsBossRushMode(GameManagerGameMode gameMode) {
    return gameMode == GameManagerGameMode::BOSSRUSH || gameMode == GameManagerGameMode::SUPERBOSSRUSH;
}
