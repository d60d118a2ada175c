/*
 * Turns two keys into texts about one hero and queues them on the banner; without a Notices
 * instance nothing happens.
 */
#include "core/shown/HeroNotice.h"

#include "core/shown/Notices.h"

void HeroNotice::Announce(const char* titleKey, const char* key, const PlayerController& player,
                          std::function<bool()> isOver) {
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(Text(titleKey, player), Text(key, player), nullptr, -1,
                                      Notices::NotificationColor::SILVER, true, false, std::move(isOver));
}
