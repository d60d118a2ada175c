/*
 * Shoots the modules of a volley away from the direction of a roll as it starts, unless the
 * cooldown is still running or the level state forbids it. Each projectile passes through Prepare,
 * which scales it by the holder's stats and, for one item with its synergy, gives it another
 * explosion. The modules come from a replacement volley if one has been set.
 */
#include "items/passive/FireVolleyOnRollItem.h"

#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "engine/audio/Audio.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

CLASS(FireVolleyOnRollItem, PassiveItem, FireCooldown, Volley, AudioEvent, MetroidCrawlUsesCustomExplosion,
      MetroidCrawlSynergyExplosion);

// Falls back to the item's own volley, so setting null undoes a replacement.
ProjectileVolleyData* FireVolleyOnRollItem::ModVolley() const { return m_modVolley ? m_modVolley : Volley; }
void FireVolleyOnRollItem::SetModVolley(ProjectileVolleyData* value) { m_modVolley = value; }

void FireVolleyOnRollItem::EnableEffect(PlayerController* player) {
    Subscribe<&FireVolleyOnRollItem::OnRollStarted>(player->OnRollStarted);
}

void FireVolleyOnRollItem::EachFrame() {
    PassiveItem::EachFrame();
    // Runs on below zero, which does no harm, as the roll only asks whether it is above zero.
    m_cooldown -= OrvikTime::DeltaTime();
}

void FireVolleyOnRollItem::OnRollStarted(PlayerController* player, Vector2 direction) {
    constexpr float kFullyCharged = 100;
    GameManager* manager = GameManager::Instance();
    if (m_cooldown > 0 || manager->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES) return;
    m_cooldown = FireCooldown;
    // A roll to the right, (1, 0), is turned into (-1, 0) and so gives 180 degrees.
    float angle = OrvikMathCollege::Atan2Degrees(-direction);
    // Goes through a copy of the list, so a change to the volley during the shooting can't break
    // the loop.
    for (const Ref<ProjectileModule>& module : std::vector(ModVolley()->projectiles))
        VolleyUtility::ShootSingleProjectile(module, Volley, player->CenterPosition(), angle, kFullyCharged, player,
                                             false, [this](Projectile* projectile) { Prepare(projectile); });
    if (!AudioEvent.empty()) Audio::Post(AudioEvent, gameObject());
}

void FireVolleyOnRollItem::Prepare(Projectile* projectile) const {
    if (GameManager::Instance()->InTutorial) GameManager::BroadcastRoomTalkDoerFsmEvent("playerFiredGun");
    auto statOf = [this](PlayerStatsStatType stat) { return m_owner->stats->GetStatValue(stat); };
    // The stats are factors on the projectile's own values: a damage of 10 with a stat of 1.5
    // becomes 15.
    projectile->baseData.damage *= statOf(PlayerStatsStatType::Damage);
    projectile->baseData.speed *= statOf(PlayerStatsStatType::ProjectileSpeed);
    projectile->baseData.force *= statOf(PlayerStatsStatType::KnockbackMultiplier);
    projectile->baseData.range *= statOf(PlayerStatsStatType::RangeMultiplier);
    // The synergy is tied to the item's name, so another item of this class, or this one renamed,
    // keeps its usual explosion.
    if (itemName == "Roll Bombs" && m_owner->HasActiveBonusSynergy(CustomSynergyType::METROID_CAN_CRAWL))
        ChangeExplosion(projectile);
}

void FireVolleyOnRollItem::ChangeExplosion(Projectile* projectile) const {
    auto* explosive = projectile->GetComponent<ExplosiveModifier>();
    if (!explosive) return;
    if (MetroidCrawlUsesCustomExplosion) {
        // Set without a copy, as nothing in it is changed here.
        explosive->explosionData = MetroidCrawlSynergyExplosion;
        return;
    }
    const ExplosionData* usual = GameManager::Instance()->Dungeon()->sharedSettingsPrefab->DefaultExplosionData;
    auto changed = New<ExplosionData>();  // others have the same one
    // Starts from the projectile's own explosion, so what isn't set below stays as it was. Only
    // damage, radius and effect come from the floor's default, and the player takes no damage from
    // it.
    changed->CopyFrom(explosive->explosionData);
    changed->damage = usual->damage;
    changed->damageRadius = usual->damageRadius;
    changed->effect = usual->effect;
    changed->damageToPlayer = 0;
    explosive->explosionData = changed;
}
