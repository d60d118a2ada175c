/*
 * Replaces the projectile a gun is about to fire. Both items answer the player's pre-fire event,
 * where returning the source projectile leaves the shot as it was. The first draws one of the
 * holder's guns, weighted by ammunition, and takes a shot from its default module; a static
 * function offers the same draw to other code, with a fallback in the running. The second puts in
 * one fixed projectile, at a chance given per second and fitted to the gun's rate of fire.
 */
#include "items/passive/ProjectileRandomizerItem.h"

#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/FireRate.h"
#include "player/PlayerController.h"

CLASS(ProjectileRandomizerItem, PassiveItem, OverallChanceToTakeEffect, BeamShootDuration);

void ProjectileRandomizerItem::EnableEffect(PlayerController* player) {
    Subscribe<&ProjectileRandomizerItem::HandlePreFireProjectileModification>(player->OnPreFireProjectileModifier);
}

float ProjectileRandomizerItem::GetQualityModifiedAmmo(const Gun& gun) {
    auto ammo = static_cast<float>(gun.AdjustedMaxAmmo());
    // An S gun with 200 rounds counts min(140, 100) = 100, and an A gun with 300 counts 240. Other
    // qualities count in full.
    if (gun.quality == ItemQuality::S) return std::min(0.7f * ammo, 100.0f);
    if (gun.quality == ItemQuality::A) return std::min(0.8f * ammo, 250.0f);
    return ammo;
}

// Null for the fallback, or when there is none to choose from.
Gun* ProjectileRandomizerItem::ChooseGun(const PlayerController& player, int fallbackAmmo) {
    if (!player.inventory) return nullptr;
    std::vector<std::pair<Gun*, int>> guns;
    int total = fallbackAmmo;
    for (Gun* gun : player.inventory->AllGuns()) {
        // Guns with infinite ammunition have no sensible weight and are left out of the draw.
        if (!gun || gun->InfiniteAmmo()) continue;
        // Rounded up, so a gun with any ammunition at all keeps a weight of at least 1.
        guns.emplace_back(gun, Mathf::CeilToInt(GetQualityModifiedAmmo(*gun)));
        total += guns.back().second;
    }
    // With a fallback of 50 and guns of 100 and 50 the total is 200. A choice of 40 falls to the
    // fallback, 120 to the first gun (50 to 150) and 180 to the second.
    float choice = Random::Value() * static_cast<float>(total);
    auto sum = static_cast<float>(fallbackAmmo);
    if (choice < sum) return nullptr;
    for (const auto& [gun, weight] : guns) {
        sum += static_cast<float>(weight);
        if (choice < sum) return gun;
    }
    // Reached when no gun could be drawn and the fallback weighs 0, or when the choice lands
    // exactly on the total.
    return nullptr;
}

Projectile* ProjectileRandomizerItem::ShotOf(ProjectileModule* module, Projectile* fallback) {
    constexpr int kTries = 15;
    if (module->shootStyle != ProjectileModule::ShootStyle::Charged) {
        Projectile* projectile = module->GetCurrentProjectile();
        return projectile ? projectile : fallback;
    }
    // A charge level may have no projectile, so levels are drawn again up to 15 times before the
    // fallback is used. The check for an empty list keeps the draw from indexing into nothing.
    for (int i = 0; i < kTries && !module->chargeProjectiles.empty(); ++i) {
        int level = Random::Range(0, static_cast<int>(module->chargeProjectiles.size()));
        if (Projectile* projectile = module->chargeProjectiles[level]->Projectile) return projectile;
    }
    return fallback;
}

Projectile* ProjectileRandomizerItem::HandlePreFireProjectileModification(Gun* sourceGun,
                                                                          Projectile* sourceProjectile) {
    float chance = OverallChanceToTakeEffect;
    // The chance is shared among the modules of a volley: 0.5 with five modules becomes 0.1 for
    // each, so a shotgun isn't changed more than a single shot.
    if (const ProjectileVolleyData* volley = sourceGun->Volley())
        chance /= static_cast<float>(std::max<size_t>(1, volley->projectiles.size()));
    if (Random::Value() > chance || sourceGun->InfiniteAmmo() || !m_owner) return sourceProjectile;
    // With a fallback weight of 0, null means there was no gun to draw. The gun being fired isn't
    // excluded and may be drawn itself.
    Gun* gun = ChooseGun(*m_owner, 0);
    if (!gun) return sourceProjectile;
    ProjectileModule* module = gun->DefaultModule();
    if (module->shootStyle != ProjectileModule::ShootStyle::Beam) return ShotOf(module, sourceProjectile);
    // A beam comes on top of the shot.
    if (Projectile* beam = module->GetCurrentProjectile())
        BeamController::FreeFireBeam(beam, m_owner, m_owner->CurrentGun() ? m_owner->CurrentGun()->gunAngle : 0,
                                     BeamShootDuration, true);
    return sourceProjectile;
}

Projectile* ProjectileRandomizerItem::GetRandomizerProjectileFromPlayer(PlayerController* player,
                                                                        Projectile* fallbackProjectile,
                                                                        int fallbackAmmo) {
    Gun* gun = ChooseGun(*player, fallbackAmmo);
    ProjectileModule* module = gun ? gun->DefaultModule() : nullptr;
    // A beam can't be handed back as a single shot, and unlike the event handler this function
    // fires none, so the caller gets the fallback.
    if (!module || module->shootStyle == ProjectileModule::ShootStyle::Beam) return fallbackProjectile;
    return ShotOf(module, fallbackProjectile);
}

namespace {
// A rare shot is something special, as often with any gun.
class RandomProjectileReplacementItem : public PassiveItem {
public:
    float ChancePerSecondToTrigger = 0.01f;
    Ref<Projectile> ReplacementProjectile;
    std::string ReplacementAudioEvent;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&RandomProjectileReplacementItem::HandlePreFireProjectileModification>(
            player->OnPreFireProjectileModifier);
    }

private:
    static float ShotsPerSecond(const Gun& gun) {
        float sum = 0;
        // All modules of a volley add to the rate. Without a volley, or when the sum is 0, the
        // general estimate for the gun is used instead.
        if (const ProjectileVolleyData* volley = gun.Volley())
            for (const ProjectileModule* module : volley->projectiles)
                sum += module->GetEstimatedShotsPerSecond(gun.reloadTime);
        return sum > 0 ? sum : FireRate::ShotsPerSecond(gun);
    }

    Projectile* HandlePreFireProjectileModification(Gun* sourceGun, Projectile* sourceProjectile) {
        constexpr float kMinChance = 0.0001f;
        // These two kinds of gun always keep their own projectile, so they are sorted out before
        // the draw.
        if (sourceGun->IsHeroSword || sourceGun->MovesPlayerForwardOnChargeFire) return sourceProjectile;
        // The chance per second is turned into one for this shot from the gun's rate, so a fast
        // gun gets a smaller chance each time.
        if (Random::Value() > FireRate::ChancePerShot(ChancePerSecondToTrigger, ShotsPerSecond(*sourceGun), kMinChance))
            return sourceProjectile;
        if (!ReplacementAudioEvent.empty()) Audio::Post(ReplacementAudioEvent, gameObject());
        return ReplacementProjectile;
    }
};
CLASS(RandomProjectileReplacementItem, PassiveItem, ChancePerSecondToTrigger, ReplacementProjectile,
      ReplacementAudioEvent);
}  // namespace
