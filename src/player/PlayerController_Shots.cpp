/*
 * Handles a shot from the moment it is fired to what its damage sets off. DoPostProcessProjectile
 * gives the projectile its owner, may start routines that send shadow copies after it, and then
 * hands it to the listeners; beams have their own path with a guard against adding the stats
 * twice. Damage comes back through OnDidDamage, which counts kills and may swap a random gun, and
 * through OnAnyEnemyTookAnyDamage, which charges items and guns. Both the gun swap and the kill
 * count rest on state kept in the player's parts.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Pool.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

using StatType = PlayerStats::StatType;

float PlayerController::BulletScaleModifier() const { return stats->GetStatValue(StatType::PlayerBulletScale); }

// --- What is fired ---

static float ShotsPerSecond(const Gun& gun) {
    // A volley adds up the rates of all its modules; without one the default module stands for the
    // gun, and the caller has checked that it exists.
    if (!gun.Volley()) return gun.DefaultModule()->GetEstimatedShotsPerSecond(gun.reloadTime);
    float sum = 0;
    for (const ProjectileModule* module : gun.Volley()->projectiles)
        sum += module->GetEstimatedShotsPerSecond(gun.reloadTime);
    return sum;
}

void PlayerController::DoPostProcessProjectile(Projectile* projectile) {
    constexpr float kUsualRate = 3.5f;
    Pool::Release(projectile->gameObject());  // items change it for good
    projectile->SetOwner(this);
    m_own->shots.HandleShadowBulletStat(projectile);
    const Gun* gun = CurrentGun();
    float rate = gun && gun->DefaultModule() ? ShotsPerSecond(*gun) : 0;
    // Passes on a factor that evens out fast and slow guns: 7 shots a second give 0.5 and 1.75
    // give 2, so an effect with a chance per shot comes about equally often in time. An unknown
    // rate gives 1.
    PostProcessProjectile(projectile, rate > 0 ? kUsualRate / rate : 1);
}

void PlayerController::DoPostProcessBeam(BeamController* beam) {
    int bounces = Mathf::FloorToInt(stats->GetStatValue(StatType::AdditionalShotBounces));
    int pierces = Mathf::FloorToInt(stats->GetStatValue(StatType::AdditionalShotPiercing));
    auto* basic = As<BasicBeamController>(beam);
    // The exchange stands last, so the beam is marked only when there is something to add. Later
    // calls for the same beam find the mark and add nothing.
    if (basic && (bounces > 0 || pierces > 0) && !std::exchange(basic->playerStatsModified, true)) {
        basic->penetration += pierces;
        basic->reflections += bounces;
    }
    PostProcessBeam(beam);
}

void PlayerController::DoPostProcessBeamTick(BeamController* beam, SpeculativeRigidbody* hitRigidbody, float tickRate) {
    if (beam && beam->projectile() && beam->projectile()->baseData.damage == 0) return;
    PostProcessBeamTick(beam, hitRigidbody, tickRate);
}

// --- Shadows of bullets ---

void PlayerShots::HandleShadowBulletStat(Projectile* projectile) {
    constexpr float kGap = 0.05f;
    constexpr int kMost = 4;
    // The stat is a percentage: 25 succeeds when the random value is below 0.25. The ordinary
    // chance is rolled only if this one fails.
    if (Random::Value() < m_player->stats->GetStatValue(StatType::ExtremeShadowBulletChance) / 100) {
        // The first shadow is certain, each further one needs another even chance, and the first
        // failure ends the row. All four come one time in eight, at 0.05, 0.1, 0.15 and 0.2
        // seconds.
        for (int i = 1; i <= kMost && (i == 1 || Random::Value() < 0.5f); ++i)
            StartRoutine(SpawnShadowBullet(projectile, kGap * static_cast<float>(i), false));
    } else if (Random::Value() < m_player->stats->GetStatValue(StatType::ShadowBulletChance) / 100) {
        m_player->SpawnShadowBullet(projectile, true);
    }
}

void PlayerController::SpawnShadowBullet(Projectile* projectile, bool shadowColoration) {
    constexpr float kLeastDelay = 0.1f;
    float width = projectile->sprite() ? projectile->sprite()->GetBounds().Size().x : 0;
    // Wide bullets get a longer delay so that the shadow stays apart: a width of 2 gives 0.2
    // seconds. Up to a width of 1 the least delay of 0.1 applies.
    StartRoutine(m_own->shots.SpawnShadowBullet(projectile, std::max(kLeastDelay, width > 0.5f ? width / 10 : 0),
                                                shadowColoration));
}

// With a synergy, the last shot of the clip.
const Projectile* PlayerShots::ShadowOverride() const {
    // Null means that the shadow is a copy of the bullet itself.
    const ProjectileModule* module = m_player->CurrentGun() ? m_player->CurrentGun()->DefaultModule() : nullptr;
    if (!module || !module->usesOptionalFinalProjectile ||
        !m_player->HasActiveBonusSynergy(CustomSynergyType::MR_SHADOW))
        return nullptr;
    return module->finalVolley ? module->finalVolley->projectiles[0]->GetCurrentProjectile()
                               : module->finalProjectile.Get();
}

Routine PlayerShots::SpawnShadowBullet(Ref<Projectile> projectile, float additionalDelay, bool shadowColoration) {
    constexpr Color kShadow(0.35f, 0.25f, 0.65f, 1);
    constexpr float kDistance = 0.5f;
    // Taken before the wait, so the shadow starts from where the bullet was and follows behind it.
    const Vector3 position = projectile->transform()->Position();
    const Quaternion rotation = projectile->transform()->Rotation();
    // Begins with the current frame's time, so a delay shorter than one frame does not wait at
    // all.
    for (float elapsed = OrvikTime::DeltaTime(); elapsed < additionalDelay; elapsed += OrvikTime::DeltaTime())
        co_await NextFrame();
    // The bullet may have hit something during the delay; then no shadow follows.
    if (!projectile || !projectile->gameObject()->IsActive()) co_return;

    const Projectile* override = ShadowOverride();
    GameObject* original = override ? override->gameObject() : projectile->gameObject();
    // Starts half a unit further back along the bullet's own axis.
    GameObject* object =
        SpawnManager::SpawnProjectile(original, position - rotation * Vector3(kDistance, 0, 0), rotation, true);
    auto* shadow = object ? object->GetComponent<Projectile>() : nullptr;
    if (!shadow) co_return;
    shadow->specRigidbody()->Reinitialize();
    shadow->collidesWithPlayer = false;
    shadow->SetOwner(projectile->Owner());
    shadow->SetShooter(projectile->Shooter());
    // A copy takes over the values which the bullet has after the delay. An override keeps its
    // own.
    if (!override) {
        shadow->baseData.damage = projectile->baseData.damage;
        shadow->baseData.range = projectile->baseData.range;
        shadow->baseData.speed = projectile->baseData.speed;
        shadow->baseData.force = projectile->baseData.force;
    }
    if (shadowColoration) shadow->ChangeColor(0, kShadow);
}

// --- What it does to others ---

bool PlayerShots::MayChangeRandomGun() const {
    return m_player->CharacterUsesRandomGuns && !(m_player->IsRemotePlayer() && GameNetPortal::IsMultiplayerMode());
}

void PlayerController::OnDidDamage(float damageDone, bool fatal, HealthHaver* target) {
    constexpr float kGunDamage = 200, kLeastDamage = 3;  // with one of the random guns
    constexpr int kGunKills = 5;
    OnDealtDamage(this, damageDone);
    OnDealtDamageContext(this, damageDone, fatal, target);
    if (fatal) {
        ++m_own->shots.enemiesKilled;
        // A kill refills the budget before this hit's damage is taken from it below.
        m_own->guns.gunGameDamageThreshold = kGunDamage;
        if (m_own->shots.enemiesKilled % kGunKills == 0 && m_own->shots.MayChangeRandomGun()) ChangeToRandomGun();
    }
    if (CharacterUsesRandomGuns) {
        // Weak hits count as 3, so a gun that does 1 damage falls below zero on the 67th hit after
        // a refill: 200 - 201 = -1.
        m_own->guns.gunGameDamageThreshold -= std::max(damageDone, kLeastDamage);
        if (m_own->guns.gunGameDamageThreshold < 0 && m_own->shots.MayChangeRandomGun()) ChangeToRandomGun();
    }
    // The kill events come last, so their listeners already see the new count and any changed gun.
    if (!fatal) return;
    OnKilledEnemy(this);
    OnKilledEnemyContext(this, target);
}

void PlayerController::OnAnyEnemyTookAnyDamage(float damageDone, bool fatal, HealthHaver* target) {
    OnAnyEnemyReceivedDamage(damageDone, fatal, target);
    const AIActor* actor = target ? target->aiActor() : nullptr;
    // Listeners have been told of the damage by now; only the charging is withheld. Without a
    // target the damage still charges, unless the player is a ghost.
    if ((actor && !actor->IsNormalEnemy) || IsGhost || (target && target->PreventCooldownGainFromDamage)) return;
    for (PlayerItem* item : activeItems) item->DidDamage(this, damageDone);
    if (!inventory) return;
    for (Gun* gun : inventory->AllGuns())
        if (gun->UsesRechargeLikeActiveItem) gun->ApplyActiveCooldownDamage(this, damageDone);
}

// --- What others ask ---

int PlayerController::KillsThisRun() const { return m_own->shots.enemiesKilled; }
