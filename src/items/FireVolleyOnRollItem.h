#pragma once
#include "items/PassiveItem.h"

class ExplosionData;
class ProjectileVolleyData;

// Fires a volley at the start of a roll.
class FireVolleyOnRollItem : public PassiveItem {
public:
    float FireCooldown = 2;
    Ref<ProjectileVolleyData> Volley;
    std::string AudioEvent;
    bool MetroidCrawlUsesCustomExplosion = false;
    Ref<ExplosionData> MetroidCrawlSynergyExplosion;

    // The volley as the holder's other items make it.
    ProjectileVolleyData* ModVolley() const;
    void SetModVolley(ProjectileVolleyData* value);

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    Ref<ProjectileVolleyData> m_modVolley;
};
