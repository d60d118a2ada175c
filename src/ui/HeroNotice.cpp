#include "ui/HeroNotice.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "player/PlayerController.h"
#include "text/StringTableManager.h"
#include "ui/GameUIRoot.h"
#include "ui/UINotificationController.h"

std::string HeroNotice::Text(const char* key, const PlayerController& player) {
    return Format(fmt::runtime(UIExtension::TextOf(key)), StringTableManager::GetPlayerName(player.characterIdentity));
}

void HeroNotice::Show(const char* key, const PlayerController& player, float seconds) {
    constexpr float kFade = 0.3f;
    UIComponent* ui = GameEntry::UI();
    if (ui && !ui->IsUIWindowOpened(UIWindowId::CommonFlyText))
        UIExtension::OpenFlyTextWindow(ui, Text(key, player), {}, kFade, seconds);
}

void HeroNotice::Announce(const char* titleKey, const char* key, const PlayerController& player,
                          std::function<bool()> isOver) {
    if (GameUIRoot::HasInstance())
        GameUIRoot::Instance()->notificationController->DoCustomNotification(
            Text(titleKey, player), Text(key, player), nullptr, -1, UINotificationController::NotificationColor::SILVER,
            true, false, std::move(isOver));
}
