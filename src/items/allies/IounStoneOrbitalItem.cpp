/*
 * Rewards the holder of an orbiting stone when he is hurt or shoots, depending on which fields are
 * set. EnableEffect hooks the player's events and leaves the orbiting itself to the base class.
 * Damage leads to OwnerTookDamage, which slows bullets through a routine running on the player and
 * rolls for healing; a hit by a projectile and, for CLEAR, a shot of his own lead to effects that
 * need the upgraded stone. Hits and routine share m_slowDurationRemaining, which a hit refills and
 * the routine counts down.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/EnemyHandicap.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "world/goop/GoopDefinition.h"

// CLEAR alone hooks the holder's shots; GENERIC has no branch of its own.
ENUM(IounStoneOrbitalItemIounStoneIdentifier, GENERIC = 0, CLEAR = 1);

namespace {
// A stone that circles its holder and does something for him.
class IounStoneOrbitalItem : public PlayerOrbitalItem {
public:
    using IounStoneIdentifier = IounStoneOrbitalItemIounStoneIdentifier;

    // When he is hurt.
    bool SlowBulletsOnDamage = false;
    float SlowBulletsDuration = 15;
    float SlowBulletsMultiplier = 0.5f;
    bool ChanceToHealOnDamage = false;
    float HealChanceNormal = 0.2f;
    float HealChanceCritical = 0.5f;  // with less than half a heart
    // Paid together with a heal, critical or not, and only with the synergy.
    int GreenerSynergyMoneyGain = 20;
    float GreenerChanceCritical = 0.7f;

    bool ModifiesBrindlecrest = false;
    float BrindlecrestTimeMultiplier = 0.9f;
    float BrindlecrestDistanceMultiplier = 1.25f;

    // Upgraded.
    bool SynergyCharmsEnemiesOnDamage = false;
    Ref<GameActorCharmEffect> CharmEffect;
    Ref<GameActorFreezeEffect> DefaultFreezeEffect;
    IounStoneIdentifier Identifier{};

    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;

private:
    void OwnerTookDamage(PlayerController* player);
    void MaybeHeal(PlayerController* player) const;
    static FreeRoutine HandleSlowBullets(Ref<IounStoneOrbitalItem> stone);
    void OwnerHitByProjectile(Projectile* projectile, PlayerController* player);
    void HandlePostProcessClearSynergy(Projectile* projectile, float effectChanceScale);

    bool m_isSlowingBullets = false;
    float m_slowDurationRemaining = 0;
};
CLASS(IounStoneOrbitalItem, PlayerOrbitalItem, SlowBulletsOnDamage, SlowBulletsDuration, SlowBulletsMultiplier,
      ChanceToHealOnDamage, HealChanceNormal, HealChanceCritical, GreenerSynergyMoneyGain, GreenerChanceCritical,
      ModifiesBrindlecrest, BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier, SynergyCharmsEnemiesOnDamage,
      CharmEffect, DefaultFreezeEffect, Identifier);

void IounStoneOrbitalItem::EnableEffect(PlayerController* player) {
    Subscribe<&IounStoneOrbitalItem::OwnerTookDamage>(player->OnReceivedDamage);
    Subscribe<&IounStoneOrbitalItem::OwnerHitByProjectile>(player->OnHitByProjectile);
    if (Identifier == IounStoneIdentifier::CLEAR)
        Subscribe<&IounStoneOrbitalItem::HandlePostProcessClearSynergy>(player->PostProcessProjectile);
    // DisableEffect hands the same fields to Disengage, so they must not change while the stone is
    // worn.
    if (ModifiesBrindlecrest) player->rollStats.Engage(BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier, 0);
    PlayerOrbitalItem::EnableEffect(player);
}

void IounStoneOrbitalItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer && ModifiesBrindlecrest)
        disablingPlayer->rollStats.Disengage(BrindlecrestTimeMultiplier, BrindlecrestDistanceMultiplier, 0);
    PlayerOrbitalItem::DisableEffect(disablingPlayer);
}

// --- When its holder is hurt ---

void IounStoneOrbitalItem::OwnerTookDamage(PlayerController* player) {
    if (SlowBulletsOnDamage) {
        // Refilled, not added: a hit with 4 seconds left brings 15 again. The flag keeps a second
        // routine from counting the same time down twice as fast.
        m_slowDurationRemaining = SlowBulletsDuration;
        if (!m_isSlowingBullets) player->StartRoutine(HandleSlowBullets(this));
    }
    if (ChanceToHealOnDamage) MaybeHeal(player);
}

void IounStoneOrbitalItem::MaybeHeal(PlayerController* player) const {
    constexpr float kCritical = 0.5f, kHealing = 0.5f;
    const bool hasSynergy = player->HasActiveBonusSynergy(CustomSynergyType::WARD_UPGRADE_GREEN);
    const bool isCritical = player->healthHaver()->GetCurrentHealth() < kCritical;
    // The synergy raises only the critical chance, from 0.5 to 0.7 by default, while the normal
    // one stays 0.2. Health of exactly 0.5 isn't critical yet.
    const float chance = !isCritical ? HealChanceNormal : hasSynergy ? GreenerChanceCritical : HealChanceCritical;
    if (Random::Value() >= chance) return;
    Log::Message("Green Ward {} Heal", isCritical ? "Critical" : "Normal");
    player->healthHaver()->ApplyHealing(kHealing);
    if (hasSynergy) LootEngine::SpawnCurrency(player->CenterPosition(), GreenerSynergyMoneyGain);
}

// Goes on when the stone is dropped.
FreeRoutine IounStoneOrbitalItem::HandleSlowBullets(Ref<IounStoneOrbitalItem> stone) {
    stone->m_isSlowingBullets = true;
    co_await FrameEnd();
    while (stone && stone->m_slowDurationRemaining > 0) {
        // Full slowness until the last second, then a smooth return: with 15 left the factor is
        // 0.5, with 0.4 left it is 0.6 of the way to 1, so 0.8.
        const float recovered = Mathf::Clamp01(1 - stone->m_slowDurationRemaining);
        EnemyHandicap::SlowBullets(stone, Mathf::Lerp(stone->SlowBulletsMultiplier, 1, recovered));
        co_await NextFrame();
        if (stone) stone->m_slowDurationRemaining -= OrvikTime::DeltaTime();
    }
    // Works by identity, since the stone may have been destroyed and its bullets must be let go
    // all the same.
    EnemyHandicap::LetBulletsGo(stone.Identity());
    if (stone) stone->m_isSlowingBullets = false;
}

// --- Upgraded ---

void IounStoneOrbitalItem::OwnerHitByProjectile(Projectile* projectile, PlayerController*) {
    // Needs an upgraded stone and a shot fired by an enemy; damage without a projectile, or from
    // another owner, charms nobody.
    AIActor* enemy =
        projectile && SynergyCharmsEnemiesOnDamage && IsUpgraded() ? As<AIActor>(projectile->Owner()) : nullptr;
    if (enemy) enemy->ApplyEffect(CharmEffect);
}

void IounStoneOrbitalItem::HandlePostProcessClearSynergy(Projectile* projectile, float) {
    const GoopDefinition* goop = m_owner && IsUpgraded() ? m_owner->CurrentGoop() : nullptr;
    if (!goop) return;
    // Goop that can both burn and freeze counts as burning.
    if (goop->CanBeIgnited) {
        // The exchange marks the shot and tells what it was before: one that already burns keeps
        // its own chance and effect.
        if (std::exchange(projectile->AppliesFire, true)) return;
        projectile->FireApplyChance = 1;
        projectile->fireEffect = goop->fireEffect;
    } else if (goop->CanBeFrozen) {
        if (std::exchange(projectile->AppliesFreeze, true)) return;
        projectile->FreezeApplyChance = 1;
        // Goop brings its fire effect along, while the cold one comes from the stone.
        projectile->freezeEffect = DefaultFreezeEffect;
    }
}
}  // namespace
