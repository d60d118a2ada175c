#include "actors/HealthHaver.h"

#include "actors/DamageTypeModifier.h"
#include "combat/Gun.h"
#include "player/PlayerController.h"

void HealthHaver::ApplyDamage(float damage, Vector2 direction, const std::string& sourceName,
                              CoreDamageTypes damageTypes, DamageCategory damageCategory,
                              bool ignoreInvulnerabilityFrames, PixelCollider* hitPixelCollider,
                              bool ignoreDamageCaps) {
    NotBuiltYet();
}

static float ProductFor(CoreDamageTypes damageTypes, const std::vector<Ref<DamageTypeModifier>>& modifiers) {
    float product = 1;
    for (const Ref<DamageTypeModifier>& modifier : modifiers)
        if (HasFlag(damageTypes, modifier->damageType)) product *= modifier->damageMultiplier;
    return product;
}

float HealthHaver::GetDamageModifierForType(CoreDamageTypes damageTypes) const {
    float factor = ProductFor(damageTypes, damageTypeModifiers);
    Gun* gun = m_player ? m_player->CurrentGun() : nullptr;
    return gun ? factor * ProductFor(damageTypes, gun->currentGunDamageTypeModifiers) : factor;
}

void HealthHaver::ApplyDamageModifiers(const std::vector<Ref<DamageTypeModifier>>& newDamageTypeModifiers) {
    NotBuiltYet();
}
void HealthHaver::AddTrackedDamagePixelCollider(PixelCollider* pixelCollider) { NotBuiltYet(); }
bool HealthHaver::IsVulnerable() const { return NotBuiltYet(); }
void HealthHaver::TriggerInvulnerabilityPeriod(float overrideTime) { NotBuiltYet(); }
bool HealthHaver::BossHealthSanityCheck(float rawDamage) const { return NotBuiltYet(); }
