#include "actors/HealthHaver.h"

void HealthHaver::ApplyDamage(float damage, Vector2 direction, const std::string& sourceName,
                              CoreDamageTypes damageTypes, DamageCategory damageCategory,
                              bool ignoreInvulnerabilityFrames, PixelCollider* hitPixelCollider,
                              bool ignoreDamageCaps) {
    NotBuiltYet();
}
float HealthHaver::GetDamageModifierForType(CoreDamageTypes damageTypes) const { return NotBuiltYet(); }
void HealthHaver::ApplyDamageModifiers(const std::vector<Ref<DamageTypeModifier>>& newDamageTypeModifiers) {
    NotBuiltYet();
}
void HealthHaver::AddTrackedDamagePixelCollider(PixelCollider* pixelCollider) { NotBuiltYet(); }
bool HealthHaver::IsVulnerable() const { return NotBuiltYet(); }
void HealthHaver::TriggerInvulnerabilityPeriod(float overrideTime) { NotBuiltYet(); }
