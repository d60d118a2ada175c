/*
 * Holds the settings and state of one orbiting projectile or beam, plus the group table and beam
 * count that all modules share. Projectiles draw their radius from the range below, while beams
 * use the beam orbit radius and don't join a group. The table keeps plain pointers that it doesn't
 * own, so a module must leave it before its memory goes.
 */
#pragma once
#include "combat/shots/ProjectileAndBeamMotionModule.h"

// Circles the shooter. A beam lies around its owner.
class OrbitProjectileMotionModule : public ProjectileAndBeamMotionModule {
public:
    float MinRadius = 2;
    float MaxRadius = 5;
    // Seconds after which the spawn effect counts as over even if it still plays. At 0 or below,
    // its own end decides.
    float CustomSpawnVFXElapsed = -1;
    bool HasSpawnVFX = false;
    Ref<GameObject> SpawnVFX;
    bool ForceInvert = false;
    int OrbitGroup = -1;
    // Seconds on the circle before it flies straight on; 0 or below sets no limit.
    float lifespan = -1;
    // With this set, the owner's life no longer matters and the target below must exist.
    bool usesAlternateOrbitTarget = false;
    Ref<SpeculativeRigidbody> alternateOrbitTarget;
    bool StackHelix = false;

    // How many fly in a group, and beams in all.
    static int GetOrbitersInGroup(int group);
    static inline int ActiveBeams = 0;

    float BeamOrbitRadius() const { return m_beamOrbitRadius; }
    void SetBeamOrbitRadius(float value) { m_beamOrbitRadius = value; }
    // Without this the group table would keep a pointer to a dead module.
    ~OrbitProjectileMotionModule() override { OnDestroyed(nullptr); }
    void RegisterAsBeam(BeamController* beam);
    void BeamDestroyed();

    // Neither bounces nor steering change the circle.
    void UpdateDataOnBounce(float) override {}
    void Move(Projectile* source, Transform* projectileTransform, spkBaseSprite* projectileSprite,
              SpeculativeRigidbody* specRigidbody, float& timeElapsed, Vector2& currentDirection, bool inverted,
              bool shouldRotate) override;
    Vector2 GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam, bool inverted) override;

private:
    using Orbiters = std::vector<OrbitProjectileMotionModule*>;

    void RegisterSelfWithDictionary();
    void DeregisterSelfWithDictionary();
    void OnDestroyed(Projectile* projectile);
    void Begin(Projectile* source, const Transform* place, Vector2 direction, bool shouldRotate);
    bool HasTarget(const Projectile* source) const;
    Vector2 CenterOf(const Projectile& source) const;
    // The projectile isn't seen before its effect has ended.
    void UpdateSpawnVFX(spkBaseSprite* sprite, Vector2 position);
    float BeamOrbitCircumference() const;

    // By their groups. It outlives all of them.
    static inline std::map<int, Orbiters>& m_currentOrbiters = *new std::map<int, Orbiters>();

    float m_radius = 0;
    float m_currentAngle = 0;
    bool m_initialized = false;
    // Goes from true to false once and isn't set back.
    bool m_isOrbiting = true;
    bool m_hasDoneSpawnVFX = false;
    bool m_spawnVFXActive = false;
    Ref<GameObject> m_activeSpawnVFX;
    float m_spawnVFXElapsed = 0;
    bool m_isBeam = false;
    float m_beamOrbitRadius = 2.75f;
};
