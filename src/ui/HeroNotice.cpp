/*
 * Puts a hero's name into a looked-up text and shows it as a fly text; a message that comes while
 * another is open is dropped, not kept for later.
 */
#include "core/shown/HeroNotice.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/text/Utf8.h"
#include "player/PlayerController.h"
#include "text/StringTableManager.h"

ANSWER(HeroNotice::Text, [](const char* key, const PlayerController& player) -> std::string {
    std::string text =
        Format(fmt::runtime(UIExtension::TextOf(key)), StringTableManager::GetPlayerName(player.characterIdentity));
    // substr throws when it starts past the end, so an empty text needs the min.
    return Utf8::UpperCase(text.substr(0, 1)) + text.substr(std::min<size_t>(1, text.size()));  // he may come first
});

ANSWER(HeroNotice::Show, [](const char* key, const PlayerController& player, float seconds) {
    constexpr float kFade = 0.3f;
    UIComponent* ui = GameEntry::UI();
    if (ui && !ui->IsUIWindowOpened(UIWindowId::CommonFlyText))
        UIExtension::OpenFlyTextWindow(ui, HeroNotice::Text(key, player), {}, kFade, seconds);
});
