/*
 * Keeps a player's money and keys, and passes each change on to the HUD signal. The setters write
 * to all purses that SharedWith gives, so two players on one device stay equal. Statistics and the
 * coin achievement are credited only for purses of this account, which IsPartners decides.
 */
#include "player/PlayerConsumables.h"

#include "combat/guns/Gun.h"
#include "combat/modifiers/GunGifts.h"
#include "core/shown/PlayerSignals.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "run/PlatformInterface.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"

RECORD(PlayerConsumables, m_infiniteKeys, StartCurrency, StartDuzEvudirs);

// Two players on one device have one purse: each of them has the same in his own.
static std::vector<PlayerConsumables*> SharedWith(PlayerConsumables& purse) {
    // The purse itself comes first, so a setter works even before there is a game manager.
    std::vector<PlayerConsumables*> all = {&purse};
    if (!GameManager::HasInstance() || !GameManager::IsLocalCoop()) return all;
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers())
        if (player && &player->carriedConsumables != &purse) all.push_back(&player->carriedConsumables);
    return all;
}

// A partner who plays on another device has won it there: this account gets no credit for it.
static bool IsPartners(const PlayerConsumables& purse) {
    // Offline there is no own player to compare with, so every purse counts as this account's.
    const PlayerController* own = GameNetPortal::IsMultiplayerMode() ? OwnPlayer() : nullptr;
    return own && &own->carriedConsumables != &purse;
}

void PlayerConsumables::Initialize() {
    const PlayerController* first =
        GameManager::HasInstance() && GameManager::IsLocalCoop() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    // The second player on a device copies the first one's purse. Going through the setters with
    // his start values would reset what both have.
    if (first && &first->carriedConsumables != this) {
        m_currency = first->carriedConsumables.m_currency;
        m_duzEvudirs = first->carriedConsumables.m_duzEvudirs;
        m_ratKeys = first->carriedConsumables.m_ratKeys;
        return ForceUpdateUI();
    }
    SetCurrency(StartCurrency);
    SetDuzEvudirs(StartDuzEvudirs);
}

static void RewardManyCoins() {
    constexpr float kPause = 5;
    PlatformInterface* platform =
        GameManager::HasInstance() ? GameManager::Instance()->platformInterface.Get() : nullptr;
    float& last = PlatformInterface::LastManyCoinsUnlockTime;
    float now = Time::UnscaledTime();
    // Within five seconds of the last unlock nothing is sent: after one at 100, 103 is refused and
    // 105 passes. A last time that lies ahead of now doesn't block.
    if (!platform || (now >= last && now - last < kPause)) return;
    platform->AchievementUnlock(Achievement::HAVE_MANY_COINS);
    last = now;
}

void PlayerConsumables::SetCurrency(int value) {
    constexpr int kMany = 300;
    value = std::max(0, value);
    const bool isCredited = !IsPartners(*this) && !MidGameSaveData::IsInitializingPlayerData;  // once
    // Only gains count: from 40 to 55 adds 15, from 55 to 20 adds nothing. This must come before
    // the loop below, which overwrites m_currency.
    if (value > m_currency && isCredited && GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TOTAL_MONEY_COLLECTED,
                                                         static_cast<float>(value - m_currency));
    if (value >= kMany && isCredited) RewardManyCoins();
    for (PlayerConsumables* purse : SharedWith(*this)) purse->m_currency = value;
    ForceUpdateUI();
}

void PlayerConsumables::SetDuzEvudirs(int value) {
    for (PlayerConsumables* purse : SharedWith(*this)) purse->m_duzEvudirs = value;
    // The maximum takes the whole number held, not the gain as with money.
    if (GameStatsManager::HasInstance() && !IsPartners(*this))
        GameStatsManager::Instance()->UpdateMaximum(TrackedMaximums::MOST_KEYS_HELD, static_cast<float>(value));
    ForceUpdateUI();
}

void PlayerConsumables::SetRedudizaruzIvuKeys(int value) {
    for (PlayerConsumables* purse : SharedWith(*this)) purse->m_ratKeys = value;
    ForceUpdateUI();
}

bool PlayerConsumables::InfiniteKeys() const {
    // Looks at the gun in hand, so a ghost, whose CurrentGun is null, brings no gun to this test.
    auto opensLocks = [](const Ref<PlayerController>& player) {
        return player && GunGifts::Has(player->CurrentGun(), &GunGifts::OpensLocks);
    };
    return m_infiniteKeys ||
           (GameManager::HasInstance() && std::ranges::any_of(GameManager::Instance()->AllPlayers(), opensLocks));
}

void PlayerConsumables::ForceUpdateUI() { PlayerSignals::OnConsumablesChanged(this); }
