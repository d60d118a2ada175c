#pragma once
#include "items/PassiveItem.h"

class ExplosionData;
class ProjectileVolleyData;

// Fires a volley backwards at the start of a roll.
class FireVolleyOnRollItem : public PassiveItem {
public:
    float FireCooldown = 2;
    Ref<ProjectileVolleyData> Volley;
    std::string AudioEvent;
    // What bombs are with the synergy for them; without the first field, as the floor's explosions.
    bool MetroidCrawlUsesCustomExplosion = false;
    Ref<ExplosionData> MetroidCrawlSynergyExplosion;

    // The volley as the holder's other items make it.
    ProjectileVolleyData* ModVolley() const;
    void SetModVolley(ProjectileVolleyData* value);

    void EnableEffect(PlayerController* player) override;
    void EachFrame() override;

private:
    void OnRollStarted(PlayerController* player, Vector2 direction);
    void Prepare(Projectile* projectile) const;
    void ChangeExplosion(Projectile* projectile) const;

    Ref<ProjectileVolleyData> m_modVolley;
    float m_cooldown = 0;
};
