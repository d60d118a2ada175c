#include "app/CommonUtil.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/platform/SystemInfo.h"
#include "run/GameManager.h"

bool CommonUtil::IsConnectedInternet() { return SystemInfo::IsNetworkReachable(); }

void CommonUtil::ShowInputTouch() { GameManager::Instance()->SetIsTouchHidden(false); }

void CommonUtil::HideInputTouch() { GameManager::Instance()->SetIsTouchHidden(true); }

void CommonUtil::EnableInputTouch() {
    const UIComponent* ui = GameEntry::UI();
    if (ui && (ui->HasPopWindowOpened() || ui->IsUIWindowOpened(UIWindowId::SetselectBtnPanel)))
        Log::Message("GF=> 有弹窗挡住，无法启用摇杆！");
    else
        GameManager::Instance()->SetIsTouchDisabled(false);
}

void CommonUtil::DisableInputTouch() { GameManager::Instance()->SetIsTouchDisabled(true); }

void CommonUtil::ToggleInputTouch(bool isOn) {
    if (isOn) {
        EnableInputTouch();
        ShowInputTouch();
    } else {
        DisableInputTouch();
        HideInputTouch();
    }
}

void CommonUtil::CloseUIs() {
    if (!GameEntry::UI()) return;  // a scene for trying things out
    for (UIWindowId id : {UIWindowId::Main, UIWindowId::Lobby, UIWindowId::Bag, UIWindowId::Battle})
        GameEntry::UI()->CloseWindow(id);
    ToggleInputTouch(false);
}

bool CommonUtil::IsBossRushMode(GameManagerGameMode gameMode) {
    return gameMode == GameManagerGameMode::BOSSRUSH || gameMode == GameManagerGameMode::SUPERBOSSRUSH;
}
