/*
 * Reports to the backend how long somebody plays, with which character, gun and item, and what he
 * achieves. Update drives two timers, one for the time played and one for samples of the
 * equipment, while the other methods send at once when they are called. Without a backend a report
 * is dropped and not kept for later. Unlocks go through InSinglePlay, which also holds them back
 * in multiplayer.
 */
#include "net/PlayerDetailStatisticsService.h"

#include "combat/guns/Gun.h"
#include "items/active/PlayerItem.h"
#include "net/GameNetPortal.h"
#include "net/TcbMsg.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/WhoPlays.h"

// In seconds. The time played is sent as an int, so kPlayTime must be a whole number.
static constexpr float kPlayTime = 10, kSample = 60;

void PlayerDetailStatisticsService::Init() { m_PlayGameTimer = m_SampleTimer = 0; }

// --- What is played, and with what ---

void PlayerDetailStatisticsService::Update(float deltaTime) {
    TcbMsg* backend = TcbMsg::Instance();
    m_PlayGameTimer += deltaTime;
    if (m_PlayGameTimer >= kPlayTime) {
        // Starts over from 0 instead of keeping the rest: at 10.2 seconds, 10 are reported and 0.2
        // are dropped. This happens without a backend too, so time doesn't pile up until one is
        // there.
        m_PlayGameTimer = 0;
        if (backend) backend->SendAddPlayTime(static_cast<int>(kPlayTime));
    }
    PlayerController* player = OwnPlayer();
    // The time played runs on without a player, but the sample timer stands still, so a sample
    // comes after 60 seconds with a player present.
    if (!player) return;
    m_SampleTimer += deltaTime;
    if (m_SampleTimer < kSample) return;
    m_SampleTimer = 0;
    if (backend) SendSample(*backend, *player);
}

void PlayerDetailStatisticsService::SendSample(TcbMsg& backend, const PlayerController& player) {
    backend.SendUseCharacter(player.characterIdentity);
    Dictionary<int, int> guns, items;
    // Each dictionary goes from an id to a count, here 1 for what is held right now. With empty
    // hands it stays empty, and the report is sent all the same.
    if (const Gun* gun = player.CurrentGun()) guns[gun->PickupObjectId] = 1;
    if (const PlayerItem* item = player.CurrentItem()) items[item->PickupObjectId] = 1;
    backend.SendUseWeaponAndItem(guns, items);
}

// --- What is achieved ---

void PlayerDetailStatisticsService::SendClearGame(int useTime, NetGameModeEnum gameModel) {
    // Only the time and the mode, as text, vary; the other values are the same for each game.
    if (TcbMsg* backend = TcbMsg::Instance()) backend->SendPassGame(useTime, 0, 0, 0, ToText(gameModel), "");
}
void PlayerDetailStatisticsService::SendNickNameChange(const std::string& newNickName) {
    if (TcbMsg* backend = TcbMsg::Instance()) backend->SendNickNameChange(newNickName);
}
void PlayerDetailStatisticsService::SendWeekChallengeKeyLevel(int keyLevel) {
    if (TcbMsg* backend = TcbMsg::Instance()) backend->SendMyRankKey(keyLevel);
}
void PlayerDetailStatisticsService::SendWeekChallengePassLevel(int passLevel) {
    if (TcbMsg* backend = TcbMsg::Instance()) backend->SendMyWeekChallengePassLevel(passLevel);
}
void PlayerDetailStatisticsService::SendWeekChallengeBestLevel(int level) {
    if (TcbMsg* backend = TcbMsg::Instance()) backend->SendMyMaxLevel(level);
}

// Null where unlocks don't count.
static TcbMsg* InSinglePlay() {
    // One of the two conditions is enough to hold an unlock back. The result is also null when
    // there is no backend, so the callers below need just one check for both cases.
    return GameNetPortal::IsMultiplayerMode() || GameStatsManager::netMode >= 2 ? nullptr : TcbMsg::Instance();
}

// This and the unlocks below pass no number: the call itself is the report, so it must come once
// for each unlock.
void PlayerDetailStatisticsService::SendUnLockRoleNum() {
    if (TcbMsg* backend = InSinglePlay()) backend->SendUnLockRoleNum();
}
void PlayerDetailStatisticsService::SendUnLockSkinNum() {
    if (TcbMsg* backend = InSinglePlay()) backend->SendUnLockSkinNum();
}
void PlayerDetailStatisticsService::SendUnLockAchievementNum() {
    if (TcbMsg* backend = InSinglePlay()) backend->SendUnLockAchievementNum();
}
void PlayerDetailStatisticsService::SendUnLockWeaponNum() {
    if (TcbMsg* backend = InSinglePlay()) backend->SendUnLockWeaponNum();
}
void PlayerDetailStatisticsService::SendUnLockItemNum() {
    if (TcbMsg* backend = InSinglePlay()) backend->SendUnLockItemNum();
}
void PlayerDetailStatisticsService::SendUnlockMonsterNum() {
    if (TcbMsg* backend = InSinglePlay()) backend->SendUnlockMonsterNum();
}
