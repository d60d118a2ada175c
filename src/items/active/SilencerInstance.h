#pragma once
#include "engine/Core.h"

class BlankModificationItem;
class Material;
class PlayerController;
class Projectile;

// A blank: a ring that grows from a point and clears the bullets that it meets. Each instance is good for one.
class SilencerInstance : public Component {
public:
    // Every blank's greatest radius, while it is set.
    static inline std::optional<float> s_MaxRadiusLimiter;

    bool ForceNoDamage = false;
    // For each bullet that is destroyed, instead of reflected.
    Event<void(Projectile* projectile)> OnCustomBlankedProjectile;

    // The user's items change it; there may be none. Radii are in units, the speed is units a second.
    void TriggerSilencer(Vector2 centerPoint, float expandSpeed, float maxRadius, GameObject* silencerVFX,
                         float distIntensity, float distRadius, float pushForce, float pushRadius, float knockbackForce,
                         float knockbackRadius, float additionalTimeAtMaxRadius, PlayerController* user,
                         bool breaksWalls = true, bool skipBreakables = false);
    // Leaves out what is within the previous radius.
    static void DestroyBulletsInRange(Vector2 centerPoint, float radius, bool destroysEnemyBullets,
                                      bool destroysPlayerBullets, PlayerController* user = nullptr,
                                      bool reflectsBullets = false, std::optional<float> previousRadius = {},
                                      const std::function<void(Projectile*)>& callback = {});

    void WhenDestroyed() override { EndWave(); }

private:
    // What the user's items make of it.
    struct Powers {
        float damageRadius = 0;
        float damage = 10;
        float force = 1;
        bool reflects = false;
    };
    static Powers PowersOf(Vector2 center, float maxRadius, PlayerController* user);
    static void ApplyModification(const BlankModificationItem& item, Vector2 center, PlayerController* user);
    static void BreakSecretDoors(Vector2 center);
    // Patterns that a blank ends wherever it is.
    void EndPatterns();

    void ClearBullets(Vector2 center, float radius, float previousRadius, PlayerController* user, bool reflects);
    Routine Expand(Vector2 center, float expandSpeed, float maxRadius, float additionalTimeAtMaxRadius,
                   Ref<PlayerController> user, bool reflects);

    void BeginWave(Vector2 center);
    void UpdateWave(Vector2 center, float progress);
    void EndWave();

    Ref<Material> m_distortionMaterial;
    float dIntensity = 0;
    float dRadius = 0;
};
