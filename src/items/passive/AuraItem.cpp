// Hurts whoever is near its holder. Only content names it.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyNumbers.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
// Damage is dealt anew each frame to the enemies near the holder in his current room, in portions
// that depend on the length of the frame, so the frame rate does not change the damage per second.
class AuraItem : public PassiveItem {
public:
    float AuraRadius = 5;
    CoreDamageTypes damageTypes = CoreDamageTypes::None;
    float DamagePerSecond = 5;
    bool DamageFallsOffInRadius = false;  // to nothing at the edge
    std::vector<NumericSynergyMultiplier> damageMultiplierSynergies;
    std::vector<NumericSynergyMultiplier> rangeMultiplierSynergies;

    // Factors of active synergies multiply each other: a radius of 5 with 1.5 and 2 becomes 15.
    float ModifiedAuraRadius() const { return AuraRadius * ProductOf(rangeMultiplierSynergies); }
    float ModifiedDamagePerSecond() const { return DamagePerSecond * ProductOf(damageMultiplierSynergies); }

    void EachFrame() override {
        PassiveItem::EachFrame();
        // The aura rests during stealth, since DoAura reports hurting somebody as an unstealthy
        // action.
        if (m_owner && !m_owner->IsStealthed() && !GameManager::Instance()->IsLoadingLevel()) DoAura();
    }

protected:
    virtual void DoAura() {
        if (!m_owner->CurrentRoom()) return;
        bool didDamageEnemies = false;
        // The share of this frame: 5 a second over 0.02 seconds is 0.1.
        const float radius = ModifiedAuraRadius(), fullDamage = ModifiedDamagePerSecond() * OrvikTime::DeltaTime();
        m_owner->CurrentRoom()->ApplyActionToNearbyEnemies(
            m_owner->CenterPosition(), radius, [&](AIActor* enemy, float distance) {
                // With falloff and a radius of 5, an enemy at distance 2 takes 60 percent of the
                // full damage.
                float damage = DamageFallsOffInRadius ? Mathf::Lerp(fullDamage, 0, distance / radius) : fullDamage;
                // Collected over the enemies and reported once after the search, however many were
                // hurt.
                didDamageEnemies |= damage > 0;
                if (enemy->healthHaver()) enemy->healthHaver()->ApplyDamage(damage, {}, "Aura", damageTypes);
            });
        if (didDamageEnemies) m_owner->DidUnstealthyAction();
    }

private:
    // Without a holder no synergy counts and the product stays 1, so the base values apply.
    float ProductOf(const std::vector<NumericSynergyMultiplier>& multipliers) const {
        float product = 1;
        for (const NumericSynergyMultiplier& multiplier : multipliers)
            if (m_owner && m_owner->HasActiveBonusSynergy(multiplier.RequiredSynergy))
                product *= multiplier.SynergyMultiplier;
        return product;
    }
};
CLASS(AuraItem, PassiveItem, AuraRadius, damageTypes, DamagePerSecond, DamageFallsOffInRadius,
      damageMultiplierSynergies, rangeMultiplierSynergies);
}  // namespace
