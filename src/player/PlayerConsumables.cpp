#include "player/PlayerConsumables.h"

#include "combat/Gun.h"
#include "player/PlayerController.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"
#include "run/TrackedMaximums.h"
#include "run/TrackedStats.h"
#include "ui/GameUIRoot.h"

RECORD(PlayerConsumables, m_infiniteKeys, StartCurrency, StartDuzEvudirs);

void PlayerConsumables::Initialize() {
    SetCurrency(StartCurrency);
    SetDuzEvudirs(StartDuzEvudirs);
}

static void RewardManyCoins() {
    constexpr float kPause = 5;
    PlatformInterface* platform =
        GameManager::HasInstance() ? GameManager::Instance()->platformInterface.Get() : nullptr;
    float& last = PlatformInterface::LastManyCoinsUnlockTime;
    float now = Time::UnscaledTime();
    if (!platform || (now >= last && now - last < kPause)) return;
    platform->AchievementUnlock(Achievement::HAVE_MANY_COINS);
    last = now;
}

void PlayerConsumables::SetCurrency(int value) {
    constexpr int kMany = 300;
    value = std::max(0, value);
    if (value > m_currency && GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TOTAL_MONEY_COLLECTED,
                                                         static_cast<float>(value - m_currency));
    if (value >= kMany) RewardManyCoins();
    m_currency = value;
    ForceUpdateUI();
}

void PlayerConsumables::SetDuzEvudirs(int value) {
    m_duzEvudirs = value;
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->UpdateMaximum(TrackedMaximums::MOST_KEYS_HELD, static_cast<float>(value));
    ForceUpdateUI();
}

void PlayerConsumables::SetRedudizaruzIvuKeys(int value) {
    m_ratKeys = value;
    ForceUpdateUI();
}

bool PlayerConsumables::InfiniteKeys() const {
    auto firesKeys = [](const Ref<PlayerController>& player) {
        const Gun* gun = player ? player->CurrentGun() : nullptr;
        return gun && gun->gunName == "AKey-47";
    };
    return m_infiniteKeys ||
           (GameManager::HasInstance() && std::ranges::any_of(GameManager::Instance()->AllPlayers(), firesKeys));
}

void PlayerConsumables::ForceUpdateUI() {
    if (GameUIRoot::HasInstance()) GameUIRoot::Instance()->UpdatePlayerConsumables(this);
}
