// Grows stronger with every second of shooting that hits. Only content names it.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/ILevelLoadedListener.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/PassiveItem.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/RunFloor.h"

namespace {
// One counter of shooting seconds drives everything. Hits and beam ticks add to it, and
// UpdateContributions turns it into a damage and a rate of fire multiplier, which sit among the
// holder's ownerless modifiers. The modifiers can be thrown away and rebuilt from the counter at
// any time, so the counter is what has to survive a drop or a save.
class PlatinumBulletsItem : public PassiveItem, public ILevelLoadedListener {
public:
    // Seconds of shooting for each whole factor more.
    float ShootSecondsPerDamageDouble = 500;
    float ShootSecondsPerRateOfFireDouble = 250;
    // With the default rates the damage reaches this cap after 1000 seconds, the rate of fire its
    // own after 500.
    float MaximumDamageMultiplier = 3;
    float MaximumRateOfFireMultiplier = 3;

    void Pickup(PlayerController* player) override {
        if (m_pickedUp) return;
        // The floor's seconds replace the counter only when the item is new to this run. One that
        // was dropped and taken up again keeps what it has gathered.
        if (const float seconds = RunFloor::Current().secondsOfPlatinum; seconds > 0 && !m_pickedUpThisRun)
            m_totalBulletsFiredNormalizedByFireRate = seconds;
        PassiveItem::Pickup(player);
    }
    void EnableEffect(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    // Resets the mark so that the next shot counts whatever its timeslice. A mark left from the
    // level before could refuse shots if the times began lower.
    void OrvikOnLevelWasLoaded() override { m_lastProjectileTimeslice = -1; }
    // The counter is restored by the base call, so the multipliers are worked out after it.
    // Without an owner yet, UpdateContributions does nothing.
    void MidGameDeserialize(const std::vector<Value>& data) override {
        PassiveItem::MidGameDeserialize(data);
        UpdateContributions();
    }

private:
    // Firing alone adds nothing here; the shot is counted when one of its projectiles reports a
    // hit.
    void HandlePostProcessProjectile(Projectile* projectile, float) {
        projectile->OnHitEnemy.Add<&PlatinumBulletsItem::HandleHitEnemy>(this);
    }
    void HandlePostProcessBeam(BeamController*) { UpdateContributions(); }
    // Ticks add the frame's time but leave the multipliers as they are. They catch up at the next
    // counted hit or the next beam.
    void HandlePostProcessBeamTick(BeamController*, SpeculativeRigidbody*, float) {
        m_totalBulletsFiredNormalizedByFireRate += OrvikTime::DeltaTime();
    }
    void HandleHitEnemy(Projectile* projectile, SpeculativeRigidbody* hitRigidbody, bool fatal);
    void UpdateContributions();
    void Contribute(Ref<StatModifier>& modifier, PlayerStatsStatType stat, float secondsPerDouble, float maximum);
    void HandleEnemyKilled(PlayerController* player, HealthHaver* killedEnemy);

    void HandleGunChanged(Gun* previous, Gun* current, bool) {
        RemoveGunShader(previous);
        ProcessGunShader(current);
    }
    void ProcessGunShader(Gun* gun) const;
    void RemoveGunShader(Gun* gun) const;

    float m_totalBulletsFiredNormalizedByFireRate = 0;  // seconds of shooting
    float m_lastProjectileTimeslice = -1;
    Ref<StatModifier> DamageStat;
    Ref<StatModifier> RateOfFireStat;
    Ref<Shader> m_glintShader;
};
CLASS(PlatinumBulletsItem, PassiveItem, ShootSecondsPerDamageDouble, ShootSecondsPerRateOfFireDouble,
      MaximumDamageMultiplier, MaximumRateOfFireMultiplier);

void PlatinumBulletsItem::EnableEffect(PlayerController* player) {
    Subscribe<&PlatinumBulletsItem::HandlePostProcessProjectile>(player->PostProcessProjectile);
    Subscribe<&PlatinumBulletsItem::HandlePostProcessBeam>(player->PostProcessBeam);
    Subscribe<&PlatinumBulletsItem::HandlePostProcessBeamTick>(player->PostProcessBeamTick);
    Subscribe<&PlatinumBulletsItem::HandleEnemyKilled>(player->OnKilledEnemyContext);
    Subscribe<&PlatinumBulletsItem::HandleGunChanged>(player->GunChanged);
    // The shader has to be there before ProcessGunShader runs, which gives up without it.
    m_glintShader = ShaderCache::Acquire("Orvik/ItemSpecific/LootGlintAdditivePass");
    ProcessGunShader(player->CurrentGun());
}

void PlatinumBulletsItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) {
        // The gun in hand is enough, since HandleGunChanged takes the glint off each gun as it is
        // put away.
        RemoveGunShader(disablingPlayer->CurrentGun());
        // The modifiers are found by identity, so this must happen before the two references are
        // cleared below.
        std::erase_if(disablingPlayer->ownerlessStatModifiers, [this](const Ref<StatModifier>& modifier) {
            return modifier == DamageStat || modifier == RateOfFireStat;
        });
    }
    // Cleared so that Contribute makes new modifiers for whoever holds the item next. The counter
    // stays as it is.
    DamageStat = nullptr;
    RateOfFireStat = nullptr;
    PassiveItem::DisableEffect(disablingPlayer);
}

// A shot counts once, however many of its projectiles hit.
void PlatinumBulletsItem::HandleHitEnemy(Projectile* projectile, SpeculativeRigidbody*, bool) {
    const Gun* gun = projectile->PossibleSourceGun;
    // Three pellets fired at 12.5 add once: the first sets the mark to 12.5, and the others are no
    // later than that. A slow shot that lands after a newer one has been counted is passed over as
    // well.
    if (!gun || projectile->PlayerProjectileSourceGameTimeslice <= m_lastProjectileTimeslice) return;
    m_lastProjectileTimeslice = projectile->PlayerProjectileSourceGameTimeslice;
    float cooldown = gun->DefaultModule()->cooldownTime;
    // A hit is worth the time its shot took: at a cooldown of 0.2, five counted hits make one
    // second. A module without a cooldown counts a full second a shot.
    m_totalBulletsFiredNormalizedByFireRate += cooldown > 0 ? cooldown : 1;
    UpdateContributions();
}

// The stats follow when they are next computed.
void PlatinumBulletsItem::UpdateContributions() {
    if (!m_owner) return;
    Contribute(DamageStat, PlayerStatsStatType::Damage, ShootSecondsPerDamageDouble, MaximumDamageMultiplier);
    Contribute(RateOfFireStat, PlayerStatsStatType::RateOfFire, ShootSecondsPerRateOfFireDouble,
               MaximumRateOfFireMultiplier);
}

void PlatinumBulletsItem::Contribute(Ref<StatModifier>& modifier, PlayerStatsStatType stat, float secondsPerDouble,
                                     float maximum) {
    // Made once, at a neutral 1. The holder's list and the item share the same object, so later
    // calls need only change its amount.
    if (!modifier) {
        modifier = StatModifier::Create(stat, StatModifier::ModifyMethod::MULTIPLICATIVE, 1);
        modifier->ignoredForSaveData = true;  // it is the item's
        m_owner->ownerlessStatModifiers.push_back(modifier);
    }
    // After 250 seconds the damage stands at 250 / 500 + 1 = 1.5 and the rate of fire at 250 / 250
    // + 1 = 2.
    modifier->amount = std::min(maximum, m_totalBulletsFiredNormalizedByFireRate / secondsPerDouble + 1);
}

void PlatinumBulletsItem::HandleEnemyKilled(PlayerController* player, HealthHaver* killedEnemy) {
    const AIActor* enemy = killedEnemy ? killedEnemy->aiActor() : nullptr;
    if (enemy && !player->IsRemotePlayer() && player->HasActiveBonusSynergy(CustomSynergyType::PLATINUM_AND_GOLD))
        LootEngine::SpawnCurrency(enemy->CenterPosition(), Random::Range(1, 6));
}

// --- The glint on the gun in hand ---

void PlatinumBulletsItem::ProcessGunShader(Gun* gun) const {
    auto* picture = gun ? gun->GetComponent<MeshRenderer>() : nullptr;
    if (!picture || !m_glintShader || picture->sharedMaterials.empty()) return;
    auto glints = [this](const Ref<Material>& material) { return material && material->shader == m_glintShader; };
    // A gun may come through here more than once, and a second glint would be drawn on top of the
    // first.
    if (std::ranges::any_of(picture->sharedMaterials, glints)) return;
    auto glint = New<Material>(m_glintShader);
    // The glint borrows the texture of the gun's first material to keep to its shape. It is
    // appended, so index 0 remains the gun's own.
    glint->SetTexture("_MainTex", picture->sharedMaterials[0]->GetTexture("_MainTex"));
    picture->sharedMaterials.push_back(glint);
}

void PlatinumBulletsItem::RemoveGunShader(Gun* gun) const {
    auto* picture = gun ? gun->GetComponent<MeshRenderer>() : nullptr;
    // Glints are known by their shader, not by the material, so no record is needed of which guns
    // were given one.
    if (picture && m_glintShader)
        std::erase_if(picture->sharedMaterials,
                      [this](const Ref<Material>& material) { return material && material->shader == m_glintShader; });
}
}  // namespace
// The multipliers aren't listed, since MidGameDeserialize derives them from this.
STATE(PlatinumBulletsItem, m_totalBulletsFiredNormalizedByFireRate);
