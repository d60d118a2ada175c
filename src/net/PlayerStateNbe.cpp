/*
 * Mirrors one player between two peers. On the owner's side EachFrame reads the character at the
 * pace of SendRate and tells its movement, held gun and counters; on the other side the event
 * handlers apply them to the copy, bridging differences in stats with modifiers of their own. The
 * character may be missing on either side, so handlers and senders go through HoldPlayer first.
 * The whole inventory travels apart from this, only when asked for by AskWhatItHas, and
 * awaitedAnswers decides whether an answer is accepted. When the partner's object goes, the run is
 * saved before his copy is removed.
 */
#include "net/PlayerStateNbe.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Meanwhile.h"
#include "engine/core/Limits.h"
#include "engine/gfx/Renderer.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/NetPlayerStateSyncProcess.h"
#include "net/PlayerEvent.h"
#include "net/PlayerNetInfo.h"
#include "player/PlayerController.h"
#include "player/PlayerRevival.h"
#include "player/PlayerStats.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/SavedRun.h"
#include "run/WhoPlays.h"

CLASS(PlayerStateNbe, NetworkBehaviour);
RECORD(PlayerCounters, maxHp, hp, armor, blanks, curse, lucky, damage, coins, keys, score, waitsForClone);
RECORD(VerificationDropInfo, isGhost, currentUseGun, guns, activeItems, passiveItems);
LIMITS(VerificationDropInfo, AT_MOST(guns, 300), AT_MOST(activeItems, 100), AT_MOST(passiveItems, 300));

// --- The player that it stands for ---

PlayerStateNbe* PlayerStateNbe::Own() {
    const ClientBaseNbe* hub = ClientBaseNbe::Own();
    // Null until the hub has been linked with its state, so callers must check.
    return hub ? hub->PlayerStateNbe.Get() : nullptr;
}

PlayerStateNbe* PlayerStateNbe::Of(const PlayerController* player, CallRight right) {
    if (!player || !GameNetPortal::IsMultiplayerMode()) return nullptr;
    if (player->IsPrimaryPlayer()) return Own();
    // For somebody else's player the hub is looked up only when anybody may tell the event;
    // otherwise the result is null, as it is in single play.
    const ClientBaseNbe* hub =
        right == CallRight::Anybody ? ClientBaseNbe::GetClientBaseNbe(player->ClientId) : nullptr;
    return hub ? hub->PlayerStateNbe.Get() : nullptr;
}

PlayerController* PlayerStateNbe::HoldPlayer() {
    // Looked up again on each call until it is found, because the character can appear later than
    // this object. Callers have to expect null.
    if (!player)
        if (auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get())
            player = players->GetPlayerFromClientId(OwnerClientId());
    return player.Get();
}

void PlayerStateNbe::OnNetworkSpawn() {
    // The object has to outlast a change of level, as the connection does.
    gameObject()->KeepAcrossScenes();
    gameObject()->SetName(Format("{0}_{1}{2}", Name(), OwnerClientId(), IsOwner() ? "(Owner)" : ""));
    PlayerController* own = IsOwner() ? OwnPlayer() : nullptr;
    if (own) own->ClientId = Network::LocalClientId();
    auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    if (own && players && GameNetPortal::IsViceClient()) players->RequestPlayerSpawnedInfo(Network::ServerClientId());
    ClientBaseNbe::LinkPlayerNgo2(this);
}

// Whoever loses the connection gets what he has now when he comes back.
static void SaveForReturn() {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    // Only the host renews the saved run, and neither in the foyer nor while a level is still
    // loading.
    if (GameNetPortal::IsHostClient() && game && game->Dungeon() && !game->IsFoyer() && !game->IsLoadingLevel())
        SavedRun::Renew();
}

void PlayerStateNbe::OnNetworkDespawn() {
    auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    if (!players || IsOwner()) return;
    // Read before DespawnOtherPlayer takes the copy away. Somebody in the middle of being revived
    // doesn't count as dead. HoldPlayer also fills the field that the rest of the condition uses.
    const bool wasDead = HoldPlayer() && player->healthHaver()->IsDead() && !player->IsCurrentlyCoopReviving &&
                         !player->isRodIzaLordReviveAni;
    // Has to come before the copy is removed, while what he owns is still here.
    SaveForReturn();
    players->DespawnOtherPlayer(OwnerClientId());
    if (GameNetPortal::IsMultiplayerMode() && GameManager::HasInstance()) PlayerRevival::GoOnAlone(wasDead);
}

// --- Its state ---

// One modifier does for all that comes, many times a second.
static void RaiseBy(PlayerController* player, Ref<StatModifier>& raise, PlayerStatsStatType stat, float missing) {
    if (std::abs(missing) < 0.001f) return;
    std::vector<Ref<StatModifier>>& modifiers = player->ownerlessStatModifiers;
    // The remembered modifier is good only while it stands in this player's list. A new copy has
    // an empty share in it, so a new modifier begins at 0.
    if (!raise || std::ranges::find(modifiers, raise) == modifiers.end()) {
        raise = StatModifier::Create(stat, StatModifier::ModifyMethod::ADDITIVE, 0);
        modifiers.push_back(raise);
    }
    // The difference is added to what was raised before. If the copy shows a curse of 3 and 5 is
    // told, the amount grows by 2; the next message finds no difference and skips the
    // recalculation.
    raise->amount += missing;
    player->stats->RecalculateStats(player);
}

static void RaiseCurseAndLuck(PlayerController* remotePlayer, float curse, float coolness) {
    if (!GameManager::HasInstance() || !remotePlayer) return;
    const bool isPrimary = remotePlayer == OwnPlayer();
    const bool isSecondary = remotePlayer == GameManager::Instance()->SecondaryPlayer();
    const int oldCurse = isPrimary     ? PlayerStats::GetMainPlayerCurse()
                         : isSecondary ? PlayerStats::GetSecondPlayerCurse()
                                       : 0;
    const int oldCoolness = isPrimary     ? PlayerStats::GetMainPlayerCoolness()
                            : isSecondary ? PlayerStats::GetSecondaryPlayerCoolness()
                                          : 0;
    // Static, so that both outlive the message and the next one goes on with the same modifiers.
    static Ref<StatModifier> s_curse, s_coolness;
    RaiseBy(remotePlayer, s_curse, PlayerStatsStatType::Curse, curse - static_cast<float>(oldCurse));
    RaiseBy(remotePlayer, s_coolness, PlayerStatsStatType::Coolness, coolness - static_cast<float>(oldCoolness));
}

// What was promised to the player alone, as for a last breath, counts for the shots of his copy: the host's bosses lose
// their health to it.
static void MatchDamage(PlayerController* remotePlayer, float damage) {
    static Ref<StatModifier> s_factor;
    const float current = remotePlayer->stats->GetStatValue(PlayerStatsStatType::Damage);
    // A current value of 0 would divide by zero, and a told 0 would fix the factor at 0, from
    // which no later multiplication gets it back.
    if (current <= 0 || damage <= 0 || std::abs(current - damage) < 0.001f) return;
    std::vector<Ref<StatModifier>>& modifiers = remotePlayer->ownerlessStatModifiers;
    if (!s_factor || std::ranges::find(modifiers, s_factor) == modifiers.end()) {
        s_factor = StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE, 1);
        // The factor only evens out the two peers, so it is marked to stay out of the save.
        s_factor->ignoredForSaveData = true;
        modifiers.push_back(s_factor);
    }
    // Corrects the factor by the remaining ratio: at 2 with 3 told it goes from 1 to 1.5, and when
    // 2 is told again, 1.5 * 2 / 3 brings it back to 1.
    s_factor->amount *= damage / current;
    remotePlayer->stats->RecalculateStats(remotePlayer);
}

static void MatchPurse(PlayerConsumables& purse, int coins, int keys) {
    // Compared before the purse is changed, or the difference would be gone. Falling from 50 coins
    // to 30 saves the run, rising to 60 doesn't, while the keys save it in both directions.
    const bool hasSpent = coins < purse.Currency() || keys != purse.DuzEvudirs();
    if (purse.Currency() != coins) purse.SetCurrency(coins);
    if (purse.DuzEvudirs() != keys) purse.SetDuzEvudirs(keys);
    if (hasSpent) SaveForReturn();
}

static const PlayerEvent<PlayerNetInfo> s_characterInfo(
    {2952930038, 3110278890},
    [](PlayerController* player, const PlayerNetInfo& sent) {
        // A copy, since unpacking writes the flags and the argument is const.
        PlayerNetInfo info = sent;
        info.NetAcceptBoolConvert();
        if (auto* process = NetPlayerStateSyncProcess::DirectInstance.Get()) process->SyncPlayerStateInfo(player, info);
    },
    EventPath::ToOthers, Whom::Copy, CallRight::Owner, Delivery::Unreliable);

// Nobody has more, and each of them is a picture on the screen.
static PlayerCounters Plausible(PlayerCounters counters) {
    constexpr float kMost = 100;
    constexpr int kRichest = 99999;
    counters.damage = std::clamp(counters.damage, 0.0f, kMost);
    for (int* counter :
         {&counters.coins, &counters.keys, &counters.score.foes, &counters.score.coins, &counters.score.felled})
        *counter = std::clamp(*counter, 0, kRichest);
    for (float* counter : {&counters.maxHp, &counters.hp}) *counter = std::clamp(*counter, 0.0f, kMost);
    // These two may be negative: a curse of -150 becomes -100, whereas hp of -5 becomes 0.
    for (float* counter : {&counters.curse, &counters.lucky}) *counter = std::clamp(*counter, -kMost, kMost);
    for (int* counter : {&counters.armor, &counters.blanks})
        *counter = std::clamp(*counter, 0, static_cast<int>(kMost));
    return counters;
}

static const SharedEvent<PlayerStateNbe, PlayerCounters> s_playerInfo(
    {4193126171, 3889256510}, EventPath::ToOthers, [](PlayerStateNbe* state, const PlayerCounters& told) {
        if (state->IsOwner()) return;
        // Limited before anything is stored or shown, so whatever follows can rely on the ranges.
        const PlayerCounters counters = Plausible(told);
        state->received = counters;
        const bool isAlive = counters.hp > 0 || counters.armor > 0;
        // Damage 0 marks a message sent without a character, whose hp says nothing about life or
        // death.
        if (counters.damage != 0) state->NoteLife(isAlive);
        // Comes before the copy is looked up, so listeners hear the counters even while he has no
        // character here.
        PlayerStateNbe::OnPartnerTold(counters);
        PlayerController* copy = state->HoldPlayer();
        if (copy) RunScore::HearOf(*copy, counters.score);
        if (!copy || !copy->stats || counters.damage == 0) return;  // he has none there yet
        RaiseCurseAndLuck(copy, counters.curse, counters.lucky);
        MatchDamage(copy, counters.damage);
        MatchPurse(copy->carriedConsumables, counters.coins, counters.keys);
        PlayerRevival::MatchCopy(copy, isAlive);
        PlayerRevival::WaitsForClone(*copy) = counters.waitsForClone;
    });

bool PlayerStateNbe::IsPartnerComing() {
    // HoldPlayer searches for the copy on the way, so the answer turns false as soon as that can
    // be found.
    return GameNetPortal::IsMultiplayerMode() && std::ranges::any_of(FindAll<PlayerStateNbe>(), [](auto* state) {
               return !state->IsOwner() && !state->HoldPlayer() && state->m_hadLife;
           });
}

void PlayerStateNbe::EachFrame() {
    // The owner is checked first, because CheckSendRate uses up the interval when it says yes.
    if (!IsOwner() || !CheckSendRate()) return;
    // SendHeldGun relies on this check. The counters go out without a character too, and say so by
    // their damage.
    if (HoldPlayer()) {
        SendStateSyncInfo();
        SendHeldGun();
    }
    SendPlayerInfoSync();
}

bool PlayerStateNbe::CheckSendRate() {
    const float now = Time::UnscaledTime();
    // SendRate is the pause between messages in seconds, not their number per second, and 0 turns
    // sending off.
    if (SendRate == 0 || now <= mNextSendTime) return false;
    // Counted from now and not from the last due time, so a long frame is followed by no burst of
    // messages.
    mNextSendTime = now + SendRate;
    return true;
}

void PlayerStateNbe::SendStateSyncInfo() {
    static constexpr float kLongestSilence = 0.5f;
    PlayerController* held = HoldPlayer();
    if (!held) return;
    PlayerNetInfo info;
    info.pos = held->transform()->Position();
    info.gunAngle = held->lastFlippingAngle;
    info.lastCommandedDirection = held->LastCommandedDirection();
    info.lastNoZeroLastCommandedDirection = held->NonZeroLastCommandedDirection();
    info.aimPoint = held->CurAimPoint;
    info.unadjustedAimPoint = held->unadjustedAimPoint;
    info.date = Time::UnscaledTime();
    info.isOnFire = held->IsOnFire();
    info.nextShotKills = held->healthHaver() && held->healthHaver()->NextShotKills;
    info.renderShow = held->SelfRenderer()->IsEnabled();
    // Must come before Tell, because only the packed flags are sent.
    info.NetSendBoolConvert();
    // The same state is repeated after half a second, since these messages travel unreliably and
    // the last one may have been lost. The comparison ignores the date, or it would never find two
    // alike.
    if (info == oldPlayerNetInfo && info.date - oldPlayerNetInfo.date < kLongestSilence) return;
    oldPlayerNetInfo = info;
    s_characterInfo.Tell(info);
}

// Steps from gun to gun are told as such. They lead elsewhere once somebody has taken one from him, or changed it. What
// ammunition he finds his copy wouldn't know, and it keeps his guns for him while he is gone.
static const PlayerEvent<int, std::vector<PlayerGunNetInfo>> s_heldGun(
    "PlayerStateNbe.SyncPlayerHeldGun",
    [](PlayerController* player, int heldId, const std::vector<PlayerGunNetInfo>& told) {
        // Guns that the message doesn't name keep their ammunition; those with an infinite supply
        // are never named.
        for (Gun* gun : player->inventory->AllGuns()) {
            const auto its = std::ranges::find(told, gun->PickupObjectId, &PlayerGunNetInfo::GunId);
            // The upper limit is the maximum or what the gun holds already, if that is more: with
            // a maximum of 100 and 120 loaded, 130 becomes 120 and 90 stays 90.
            if (its != told.end()) gun->ammo = std::clamp(its->Ammo, 0, std::max(gun->AdjustedMaxAmmo(), gun->ammo));
        }
        const Gun* gun = player->CurrentGun();
        // A copy with empty hands is left alone, and the same gun isn't drawn a second time.
        if (gun && gun->PickupObjectId != heldId) player->ChangeGunById(heldId);
    });

void PlayerStateNbe::SendHeldGun() {
    static constexpr float kLongestSilence = 1;  // his copy may not be there yet, or still be a ghost
    const Gun* held = HoldPlayer()->CurrentGun();
    const float now = Time::UnscaledTime();
    // A change of gun is told at once, otherwise once a second. Ammunition alone doesn't trigger a
    // message, but goes along with the next.
    if (!held || (held->PickupObjectId == lastSentGun && now - lastGunTime < kLongestSilence)) return;
    lastSentGun = held->PickupObjectId;
    lastGunTime = now;
    std::vector<PlayerGunNetInfo> ammo;
    for (const Gun* gun : HoldPlayer()->inventory->AllGuns())
        if (!gun->InfiniteAmmo()) ammo.push_back({gun->PickupObjectId, gun->ammo, {}});
    s_heldGun.Tell(lastSentGun, ammo);
}

void PlayerStateNbe::SendPlayerInfoSync() {
    PlayerController* held = HoldPlayer();
    if (!held) {
        // Blanks and score are repeated from the last message, so they survive the time without a
        // character; damage 0 tells the receiver to leave the copy's stats and purse alone.
        s_playerInfo.Tell(this, {.blanks = lastSent.blanks, .damage = 0, .score = lastSent.score});
        return;
    }
    const HealthHaver* health = held->healthHaver();
    lastSent.maxHp = health->GetMaxHealth();
    // Who comes back gets his hearts after a pause, but his partner sees him alive at once.
    lastSent.hp = held->IsCurrentlyCoopReviving ? lastSent.maxHp : health->GetCurrentHealth();
    lastSent.armor = static_cast<int>(health->Armor());
    lastSent.blanks = held->Blanks();
    lastSent.damage = held->stats->GetStatValue(PlayerStatsStatType::Damage);
    // The coins counted by CoinsOnFloor are added, so the number can be higher than what is in the
    // purse.
    lastSent.coins = held->carriedConsumables.Currency() + SavedRun::CoinsOnFloor();
    lastSent.keys = held->carriedConsumables.DuzEvudirs();
    lastSent.score = RunScore::Of(*held);
    lastSent.waitsForClone = PlayerRevival::WaitsForClone(*held);
    // A player who is neither of the two keeps the curse and luck that were sent last.
    if (held == OwnPlayer()) {
        lastSent.curse = static_cast<float>(PlayerStats::GetMainPlayerCurse());
        lastSent.lucky = static_cast<float>(PlayerStats::GetMainPlayerCoolness());
    } else if (held == GameManager::Instance()->SecondaryPlayer()) {
        lastSent.curse = static_cast<float>(PlayerStats::GetSecondPlayerCurse());
        lastSent.lucky = static_cast<float>(PlayerStats::GetSecondaryPlayerCoolness());
    }
    s_playerInfo.Tell(this, lastSent);
}

// --- All that it has: the other peer asks, and the owner's answers ---

static void Give(PlayerController* player, const std::vector<int>& ids) {
    for (int id : ids) {
        const PickupObject* pickup = PickupObjectDatabase::GetById(id);
        // An id that isn't in the database is skipped, and the rest is still given.
        if (!pickup) continue;
        // Lives for one round of the loop, so the notification is suppressed anew for each pickup.
        const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
        LootEngine::GivePrefabToPlayer(pickup->gameObject(), player, false);
    }
}

static void GiveAll(PlayerController* player, const VerificationDropInfo& data) {
    PlayerStateNbe* state = PlayerStateNbe::Of(player);
    // Each question allows one answer: after two questions a third answer is dropped, before it
    // can empty the inventory.
    if (!state || state->awaitedAnswers == 0) return;
    --state->awaitedAnswers;
    // Everything goes first, so what the copy had already isn't there twice afterwards.
    player->inventory->DestroyAllGuns();
    player->RemoveAllPassiveItems();
    player->RemoveAllActiveItems();
    player->IsGhost = data.isGhost;
    if (data.isGhost) {
        player->PublicBecomeGhost();
        player->healthHaver()->SetArmor(0);
        player->healthHaver()->ForceSetCurrentHealth(0);
    }
    Give(player, data.guns);
    // Only after the guns were given, since the one to hold must be in the inventory. -1 means
    // that he holds none.
    if (data.currentUseGun != -1) player->ChangeGunById(data.currentUseGun);
    Give(player, data.passiveItems);
    Give(player, data.activeItems);
}

static const PlayerEvent<VerificationDropInfo> s_answer({77811856, 1088137643}, &GiveAll);
// The one who asks isn't the owner of this object, so the event needs the right for anybody.
static const SharedEvent<PlayerStateNbe> s_ask({4164988199, 4158648234}, EventPath::ToOwner,
                                               &PlayerStateNbe::SendResponsesVerificationDrop, CallRight::Anybody);

void PlayerStateNbe::AskWhatItHas(const PlayerController* player) {
    PlayerStateNbe* state = Of(player);
    // Counted before the question goes out, so the answer finds itself expected.
    if (state) ++state->awaitedAnswers;
    s_ask.Tell(state);
}
void PlayerStateNbe::SendResponsesVerificationDrop() {
    // Without a character nothing is sent, as CreateVerficationInfo needs one.
    if (HoldPlayer()) s_answer.Tell(CreateVerficationInfo());
}

// Empty entries and pickups kept out of saves are left out, so GiveAll doesn't hand them to the
// copy.
template <class T>
static std::vector<int> IdsOfSaved(const std::vector<Ref<T>>& pickups) {
    std::vector<int> ids;
    for (const Ref<T>& pickup : pickups)
        if (pickup && !pickup->PreventSaveSerialization) ids.push_back(pickup->PickupObjectId);
    return ids;
}

VerificationDropInfo PlayerStateNbe::CreateVerficationInfo() {
    const PlayerController* held = HoldPlayer();
    const Gun* gun = held->inventory->CurrentGun();
    return {held->IsGhost, gun ? gun->PickupObjectId : -1, IdsOfSaved(held->inventory->AllGuns()),
            IdsOfSaved(held->activeItems), IdsOfSaved(held->passiveItems)};
}

// --- Menus ---

static const SharedEvent<PlayerStateNbe, RemotePlayerHandleState> s_handleState(
    {3754422267, 1711631981}, EventPath::ToOthers, [](PlayerStateNbe* its, RemotePlayerHandleState state) {
        // The owner has set his own state already, and a copy without a character doesn't take it.
        if (!its->IsOwner() && its->HoldPlayer()) its->remotePlayerHandleState = state;
    });

void PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState state) {
    PlayerStateNbe* own = Own();
    if (!own) return;
    // Set here directly, because the event goes to the others and the handler passes over the
    // owner.
    own->remotePlayerHandleState = state;
    s_handleState.Tell(own, state);
}
