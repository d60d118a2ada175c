/*
 * Makes a gun's sounds tell how strong it is. For a shot in a player's hand, damage and pace
 * become a loudness in decibels, which is turned into a volume factor and also decides whether a
 * heavy thump is added; other owners' shots stay at their recorded level. For a charge, the
 * strongest level sets the pitch of a held tone, which SoundCharge bends in each frame.
 */
#include "combat/guns/ShotSound.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

using ShootStyle = ProjectileModule::ShootStyle;

namespace {
// In decibels against the single shots, which are all recorded equally loud (tools/sounds/levels.py).
constexpr float kMiddle = -1.7f, kStep = 3.1f;
// These come to -6.5, 1.4 and 4 decibels.
constexpr float kSoftest = kMiddle - 4.8f, kHeavy = kMiddle + kStep, kLoudest = kMiddle + 5.7f;
constexpr float kMiddleSeconds = 0.3f, kMiddleDamage = 8, kMiddleBeam = 40;
// The ear takes together what it hears within this time.
constexpr float kEar = 0.4f;

using Level = ProjectileModuleChargeProjectile;

float DamageOf(ProjectileModule& module, const Level* level) {
    const Projectile* projectile = level ? level->Projectile.Get() : module.GetCurrentProjectile();
    return projectile ? projectile->baseData.damage : 0;
}

struct Pace {
    float seconds;     // from shot to shot, on the whole
    float atOnce = 1;  // how many the ear takes together
};

// The floor of 0.03 seconds keeps the divisions finite. A cooldown of 0.1 puts 4 shots within the
// ear's time. A burst of 3 with gaps of 0.2 and a cooldown of 1 comes to about 0.53 seconds a shot
// and 2 at once, and never to more at once than the burst has.
Pace PaceOf(const ProjectileModule& module, const Level* level) {
    const float rest = std::max(module.cooldownTime, 0.03f) + (level ? level->ChargeTime : 0);
    if (module.shootStyle != ShootStyle::Burst) return {rest, std::max(1.0f, kEar / rest)};
    const float count = static_cast<float>(std::max(module.burstShotCount, 1));
    const float gap = std::max(module.burstCooldownTime, 0.03f);
    return {gap + rest / count, std::clamp(kEar / gap, 1.0f, count)};
}

float LevelInHand(ProjectileModule& module, const ProjectileVolleyData* volley, const Level* level) {
    const bool isBeam = module.shootStyle == ShootStyle::Beam;
    float damage = DamageOf(module, level);
    Pace pace = PaceOf(module, level);
    // Modules of one pace fire together and are one sound, others come in between.
    if (volley && !volley->ModulesAreTiers && !level)
        for (ProjectileModule* other : volley->projectiles) {
            if (other == &module) continue;
            // The cooldowns must be exactly equal to count as one pace. Such modules add their
            // damage; the others add to the number heard together and so make each shot softer.
            if (other->cooldownTime == module.cooldownTime)
                damage += DamageOf(*other, nullptr);
            else
                pace.atOnce += PaceOf(*other, nullptr).atOnce;
        }
    // At least 1, as a module without a projectile has 0 damage, which has no logarithm.
    damage = std::max(damage, 1.0f);
    // Doubling the damage or the time between shots adds half a step of 3.1 decibels. With 32
    // damage every 0.6 seconds the weight is (2 + 1) / 2 = 1.5, which gives 2.95 decibels.
    const float weight = isBeam
                             ? Mathf::Log2(damage / kMiddleBeam) / 2
                             : (Mathf::Log2(damage / kMiddleDamage) + Mathf::Log2(pace.seconds / kMiddleSeconds)) / 2;
    const float together = isBeam ? 0 : 10 * Mathf::Log10(pace.atOnce);
    // The share for shots heard together comes off after the clamp, so quick guns can fall below
    // kSoftest: 4 at once cost about 6 decibels.
    return Mathf::Clamp(kMiddle + kStep * weight, kSoftest, kLoudest) - together;
}
}  // namespace

void SoundShot(Gun& gun, ProjectileModule& module, std::string_view event, const Level* level) {
    const float loudness = Is<PlayerController>(gun.CurrentOwner()) ? LevelInHand(module, gun.Volley(), level) : 0;
    // Decibels become a factor for the amplitude: 0 gives 1, and -6 about a half.
    HeldSound::Begin(&gun, event, gun.gameObject(), Mathf::Pow(10.0f, loudness / 20));
    if (loudness >= kHeavy && module.shootStyle != ShootStyle::Beam)
        Audio::Post("Play_WPN_gun_weight_01", gun.gameObject());
}

// In semitones: what will strike hard hums low.
static float ChargePitch(const Gun& gun) {
    constexpr float kMiddle = 60, kDoubled = -5, kMost = 7;
    const ProjectileVolleyData* volley = gun.Volley();
    ProjectileModule* module = volley && !volley->projectiles.empty() ? volley->projectiles.front() : gun.singleModule;
    float damage = 1;
    for (const Level* level : module->chargeProjectiles) damage = std::max(damage, DamageOf(*module, level));
    // Each doubling of the damage lowers the tone by 5 semitones: 60 gives 0, 120 gives -5, and
    // 240 would give -10 but stops at -7.
    return Mathf::Clamp(kDoubled * Mathf::Log2(damage / kMiddle), -kMost, kMost);
}

void SoundCharge(Gun& gun) {
    constexpr const char* kTone = "Play_WPN_gun_charging_loop_01";
    constexpr float kRise = 14, kReady = -10;  // semitones; whoever waits with it hears it purr
    if (!gun.HasShootStyle(ShootStyle::Charged)) return;
    const auto* player = As<PlayerController>(gun.CurrentOwner());
    // While a boss introduces himself, the charge waits.
    const bool isHeard = player && gun.IsCharging() && player->healthHaver()->IsAlive() && !GameManager::IsBossIntro;
    // Keep is told in both cases, before the return, so that it also learns when the tone is no
    // longer wanted.
    HeldSound::Keep(&gun, isHeard, kTone);
    if (!isHeard) return;
    const float charge = gun.GetChargeFraction();
    // From a base of -5 the tone is at 2 when half charged and climbs towards 9, then drops to -15
    // once the charge is full.
    HeldSound::Bend(&gun, kTone, ChargePitch(gun) + (charge < 1 ? kRise * charge : kReady));
}
