/*
 * Turns a hit into lost armour or health, after deciding whether it counts at all. In ApplyDamage,
 * IsHitRefused turns hits away, AmountOf scales and caps them, TakeFromArmor may swallow the rest,
 * and TakeFromHealth subtracts what is left. Effects, reports and events follow, then either death
 * through DieOfHit or a new period of invulnerability. NextShotKills is shared by these steps
 * until DieOfHit clears it. Protection has separate sources, which IsVulnerable and IsProtected
 * combine.
 */
#include "actors/DamageTypeModifier.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/StickyFrictionManager.h"
#include "combat/guns/Gun.h"
#include "core/Rules.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/GodMode.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/UltraFortunesFavor.h"

namespace {
// Lies far above kUncapped, so the steps that leave out huge amounts leave this one out too: it is
// not reported as health taken, nor counted on colliders when none was hit.
constexpr float kKillShot = 100000;
constexpr float kUncapped = 999;  // more than this no cap holds
constexpr float kMaxPlayerHit = 0.5f;
constexpr float kBossDpsCapWindow = 3;  // seconds

float ProductFor(CoreDamageTypes damageTypes, const std::vector<Ref<DamageTypeModifier>>& modifiers) {
    float product = 1;
    for (const Ref<DamageTypeModifier>& modifier : modifiers)
        if (HasFlag(damageTypes, modifier->damageType)) product *= modifier->damageMultiplier;
    return product;
}

bool IsBlow(DamageCategory category) {
    return category == DamageCategory::Normal || category == DamageCategory::Collision;
}
}  // namespace

// Each blow is heard, by what he is made of: he cries far less often. Those of quick guns and rays are as much softer.
void HealthHaver::SoundBlow(float dealt) {
    constexpr float kMiddle = 11.3f, kSoftest = 0.32f, kLoudest = 1.25f, kHeavy = 20;
    constexpr float kBoss = 1.15f;  // whose body sounds low, among more shots than elsewhere
    // The root flattens the range: 11.3 damage gives volume 1, 45.2 would give 2 and is held at
    // 1.25, and a hit that armour took, with 0, still sounds at 0.32. The boss factor comes after
    // the clamp, so it can exceed the loudest.
    const float volume = Mathf::Clamp(std::sqrt(dealt / kMiddle), kSoftest, kLoudest) * (IsBoss() ? kBoss : 1);
    HeldSound::Begin(this, "Play_ENM_struck_01", nullptr, volume);
    m_pain += dealt >= kHeavy ? kPainToCry : 1;
}

void HealthHaver::ApplyDamage(float damage, Vector2 direction, const DamageSource& source, CoreDamageTypes damageTypes,
                              DamageCategory damageCategory, bool ignoreInvulnerabilityFrames,
                              PixelCollider* hitPixelCollider, bool ignoreDamageCaps) {
    // A remote player's copy is left before anything changes, so no flag is used up and no event
    // fires for it here.
    if (m_player && GameNetPortal::IsMultiplayerMode() && m_player->IsRemotePlayer()) return;
    if (currentHealth > GetMaxHealth()) {
        Log::Message("Something went wrong in HealthHaver, but we caught it! {0}", currentHealth);
        currentHealth = GetMaxHealth();
    }
    if (damageCategory == DamageCategory::Unstoppable) PreventAllDamage = false;
    if (IsHitRefused(damage, ignoreInvulnerabilityFrames, hitPixelCollider)) return;
    // AmountOf runs the handlers and uses up the damage allowance, so it must be called once a
    // hit, and after the refusals.
    float amount = AmountOf(damage, source, damageTypes, damageCategory, ignoreInvulnerabilityFrames, ignoreDamageCaps);
    if (amount <= 0) return;
    if (NextShotKills) amount = kKillShot;
    HasCrest = false;
    // Armour that takes the hit makes this 0, but the hit goes on: it still flashes, fires the
    // events and starts the invulnerability period.
    float dealt = TakeFromArmor(healthIsNumberOfHits ? 1 : amount);
    // Must be worked out before health is reduced. With 3 health left and 10 dealt, taken is 3
    // while dealt stays 10.
    float taken = dealt > kUncapped ? 0 : std::min(currentHealth, dealt);
    CountOnColliders(dealt, hitPixelCollider);
    if (m_player && dealt <= kUncapped) Rules::PlayerHurt(*m_player, dealt);
    TakeFromHealth(dealt);
    if (!isPlayerCharacter) ReportToPlayers(taken, dealt, source);

    StartFlash(damageCategory, hitPixelCollider);
    if (!isPlayerCharacter && IsBlow(damageCategory)) SoundBlow(dealt);
    lastIncurredDamageSource = source.Name();
    lastIncurredDamageDirection = direction;
    if (shakesCameraOnDamage && GameManager::HasInstance())
        if (CameraController* camera = GameManager::Instance()->MainCameraController())
            camera->DoScreenShake(cameraShakeOnDamage, specRigidbody()->UnitCenter());
    // The killing shot went past the armour, which would otherwise keep IsAlive true and prevent
    // the death below.
    if (NextShotKills) SetArmor(0);
    OnDamaged(currentHealth, GetMaxHealth(), damageTypes, damageCategory, direction);
    OnHealthChanged(currentHealth, GetMaxHealth());

    if (currentHealth == 0 && currentArmor == 0)
        DieOfHit(direction);
    else
        TriggerInvulnerabilityPeriod();
    if (IsBlow(damageCategory)) StopTimeFor(dealt);
}

bool HealthHaver::IsHitRefused(float damage, bool ignoreInvulnerabilityFrames,
                               const PixelCollider* hitPixelCollider) const {
    if (PreventAllDamage || m_isFirstFrame || damage <= 0) return true;
    if (m_player && (m_player->IsGhost || GodMode::GOD_MODE_ON)) return true;
    if (hitPixelCollider && !DamageableColliders.empty() &&
        std::count(DamageableColliders.begin(), DamageableColliders.end(), hitPixelCollider) == 0)
        return true;
    if (IsBoss() && !BossHealthSanityCheck(damage)) return true;
    // Ignoring the frames skips just those of the animation; the flag, the overrides and the timer
    // still protect.
    return ignoreInvulnerabilityFrames ? IsProtected() : !IsVulnerable();
}

// A boss doesn't die while all players are dead.
bool HealthHaver::BossHealthSanityCheck(float rawDamage) const {
    if (!GameManager::HasInstance()) return true;
    auto isAlive = [](const Ref<PlayerController>& player) {
        return !player || !player->healthHaver() || player->healthHaver()->IsAlive();
    };
    const auto& players = GameManager::Instance()->AllPlayers();
    // Damage is raw here, before multipliers and caps. With all players dead, a boss with 50
    // health refuses a hit of 50 but takes one of 49. A missing player counts as alive.
    return players.empty() || rawDamage < currentHealth || std::ranges::any_of(players, isAlive);
}

float HealthHaver::AmountOf(float damage, const DamageSource& source, CoreDamageTypes damageTypes,
                            DamageCategory damageCategory, bool ignoreInvulnerabilityFrames, bool ignoreDamageCaps) {
    float amount = damage * GetDamageModifierForType(damageTypes) * AllDamageMultiplier;
    if (OnlyAllowSpecialBossDamage && !HasFlag(damageTypes, CoreDamageTypes::SpecialBossDamage)) amount = 0;
    const PlayerController* player = IsBoss() ? source.Player() : nullptr;
    if (player && player->stats) amount *= player->stats->GetStatValue(PlayerStatsStatType::DamageToBosses);
    bool isCapped = isPlayerCharacter && !ignoreInvulnerabilityFrames;
    if (isCapped) Rules::HitOnPlayer(source.Player(), isCapped);
    // A hit of 3 becomes 0.5. Handlers of ModifyDamage run later and can still raise it, and a
    // black bullet is set to 1 after this so that the cap doesn't halve it.
    if (isCapped) amount = std::min(amount, kMaxPlayerHit);
    if (isPlayerCharacter && damageCategory == DamageCategory::BlackBullet) amount = 1;

    ModifyDamageEventArgs args{amount, amount};
    ModifyDamage(this, args);
    amount = args.ModifiedDamage;
    // Comes after the handlers, so that a bonus they add counts against the limit too.
    if (!isPlayerCharacter && !ignoreInvulnerabilityFrames && !ignoreDamageCaps) amount = Capped(amount);
    float strength = 1;
    if (isPlayerCharacter) Rules::StrengthOfHits(strength);
    return amount * strength;
}

// A boss takes at once what the cap allows for three seconds, and then as much as runs off again.
float HealthHaver::Capped(float amount) {
    if (amount > kUncapped) return amount;
    if (m_damageCap > 0) amount = std::min(amount, m_damageCap);
    if (m_bossDpsCap > 0) {
        // With a cap of 20 the allowance is 60: after 50 recent damage a hit of 30 becomes 10.
        // Once it is used up the result is 0, and ApplyDamage drops the hit without flash or
        // sound.
        amount = std::min(amount, kBossDpsCapWindow * m_bossDpsCap - m_recentBossDps);
        m_recentBossDps += amount;
    }
    return amount;
}

// What armour doesn't take.
float HealthHaver::TakeFromArmor(float dealt) {
    // The exchange stands first, so this hit uses up the flag even if NextShotKills is set or
    // there is no armour.
    bool ignoresArmor = std::exchange(NextDamageIgnoresArmor, false) || NextShotKills;
    if (ignoresArmor || currentArmor <= 0) return dealt;
    SetArmor(currentArmor - 1);
    if (m_player) m_player->OnLostArmor(true);
    return 0;
}

void HealthHaver::CountOnColliders(float dealt, PixelCollider* hitPixelCollider) {
    if (hitPixelCollider) {
        if (float* counter = PixelColliderDamage.Find(hitPixelCollider)) *counter += dealt;
    } else if (dealt <= kUncapped) {
        for (auto [collider, counter] : PixelColliderDamage) counter += dealt * GlobalPixelColliderDamageMultiplier;
    }
}

// Whoever has less than he may keep, or none, gains nothing by a blow.
void HealthHaver::TakeFromHealth(float dealt) {
    // With a minimum of 5 and 3 health left, least is 3: a blow of 2 leads to 1, and the clamp
    // brings it back to 3.
    const float least = std::min(minimumHealth, currentHealth);
    currentHealth -= dealt;
    if (m_player) Rules::PlayerLostHealth(*m_player);
    Quantize(currentHealth);
    currentHealth = Mathf::Clamp(currentHealth, least, GetMaxHealth());
}

void HealthHaver::ReportToPlayers(float taken, float dealt, const DamageSource& source) {
    bool isFatal = IsDead();
    // Goes through a copy, so that a handler may change the list of living players meanwhile.
    for (const Ref<PlayerController>& player : std::vector(PlayerController::alivePlayerControllers))
        if (player) player->OnAnyEnemyTookAnyDamage(taken, isFatal, this);
    if (PlayerController* player = source.Player()) player->OnDidDamage(dealt, isFatal, this);
}

void HealthHaver::DieOfHit(Vector2 direction) {
    NextShotKills = false;
    if (m_player) ++m_player->reviveCount;  // if he plays on, whatever brings him back
    const bool isHeard = !SuppressDeathSounds;
    Die(direction);
    if (!isHeard) return;  // the cry comes last, since all other sounds end with the last hero
    Audio::Post("Play_ENM_death", gameObject());
    Audio::Post(overrideDeathAudioEvent.empty() ? "Play_CHR_general_death_01" : overrideDeathAudioEvent, gameObject());
}

// The short halt of time that makes a hit felt.
void HealthHaver::StopTimeFor(float dealt) const {
    StickyFrictionManager* friction = StickyFrictionManager::Instance();
    // Asked after the death was handled, so a player whom a handler saved gets the halt of an
    // ordinary hit.
    if (IsDead()) {
        if (!DisableStickyFriction) friction->RegisterDeathStickyFriction();
    } else if (isPlayerCharacter) {
        friction->RegisterPlayerDamageStickyFriction(dealt);
    } else {
        friction->RegisterOtherDamageStickyFriction(dealt);
    }
}

float HealthHaver::GetDamageModifierForType(CoreDamageTypes damageTypes) const {
    float factor = ProductFor(damageTypes, damageTypeModifiers);
    Gun* gun = m_player ? m_player->CurrentGun() : nullptr;
    return gun ? factor * ProductFor(damageTypes, gun->currentGunDamageTypeModifiers) : factor;
}

void HealthHaver::ApplyDamageModifiers(const std::vector<Ref<DamageTypeModifier>>& newDamageTypeModifiers) {
    for (const DamageTypeModifier* added : newDamageTypeModifiers) {
        // A known type has its multiplier replaced, not multiplied, so applying the same list
        // twice changes nothing more. New modifiers are copied, because a later call writes into
        // the stored one and would otherwise alter the caller's.
        auto known = std::ranges::find(damageTypeModifiers, added->damageType,
                                       [](const Ref<DamageTypeModifier>& modifier) { return modifier->damageType; });
        if (known != damageTypeModifiers.end())
            (*known)->damageMultiplier = added->damageMultiplier;
        else
            damageTypeModifiers.emplace_back(static_cast<DamageTypeModifier*>(CopyOf(added).Get()));
    }
}

void HealthHaver::AddTrackedDamagePixelCollider(PixelCollider* pixelCollider) {
    PixelColliderDamage[pixelCollider] = 0;
}

bool HealthHaver::IsVulnerable() const {
    const spkSpriteAnimator* animator = spriteAnimator();
    int extraFrames = m_player && animator ? m_player->rollStats.additionalInvulnerabilityFrames : 0;
    // With 2 extra frames, the frames one and two back are asked as well, so a player's protection
    // outlasts the animation's own by two frames.
    for (int i = 1; i <= extraFrames; ++i)
        if (animator->QueryPreviousInvulnerabilityFrame(i)) return false;
    return !IsProtected() && !(animator && animator->QueryInvulnerabilityFrame());
}

bool HealthHaver::IsProtected() const {
    return !vulnerable || !m_isUnprotected.Value() || Time::GameTime() <= m_protectedUntil;
}

void HealthHaver::TriggerInvulnerabilityPeriod(float overrideTime) {
    if (!usesInvulnerabilityPeriod) return;
    // At time 10, with protection until 12, a period of 0.5 leaves 12 standing. An override of
    // zero or less takes the default.
    m_protectedUntil =
        std::max(m_protectedUntil, Time::GameTime() + (overrideTime > 0 ? overrideTime : invulnerabilityPeriod));
    ShowInvulnerabilityPeriod(true);
}

void HealthHaver::ShowInvulnerabilityPeriod(bool isOn) {
    // The exchange stores the new state and returns if it equals the old one, so repeated hits
    // within a period don't switch the effect on again.
    if (!useFortunesFavorInvulnerability || std::exchange(m_isPeriodShown, isOn) == isOn) return;
    if (ultraFortunesFavor()) ultraFortunesFavor()->SetEnabled(isOn);
}

void HealthHaver::EndAllInvulnerability() {
    vulnerable = true;
    // This also lifts the "death" reason set by Die. PreventAllDamage and the animation's
    // invulnerable frames stay as they are.
    m_isUnprotected.ClearOverrides();
    m_protectedUntil = -1;
}
