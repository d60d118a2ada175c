#pragma once
#include "core/OrvikBehaviour.h"

class PixelCollider;
struct CollisionData;
enum class CollisionLayer : int;

// A ring that reflects beams, keeps goop away and, while it is enabled, catches bullets: they swirl around it and fly
// off along it.
class UltraFortunesFavor : public OrvikBehaviour {
public:
    Ref<GameObject> sparkOctantVFX;
    float vfxOffset = 0.625f;
    float bulletRadius = 2;  // 0 for none, as the next two
    float bulletSpeedModifier = 0.8f;
    float beamRadius = 2;
    float goopRadius = 2;

    // Shows a hit from there.
    void HitFromPoint(Vector2 point);
    void HitFromDirection(Vector2 direction);
    // Away from the middle.
    Vector2 GetBeamNormal(Vector2 point) const;
    Vector2 GetBulletPosition(float angle) const;
    GameObject* PlayEffectOnActor(GameObject* effect, Vector3 offset, bool attached = true,
                                  bool alreadyMiddleCenter = false);

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenEnabled() override;
    void WhenDestroyed() override;

private:
    struct ProjectileData {
        Ref<Projectile> projectile;
        float positionDeg;  // on the ring
        Vector2 initialVelocity;
        float degPerSecond;
    };

    Vector2 Center() const;
    Ref<PixelCollider> AddCircle(float radius, CollisionLayer layer, bool isTrigger);
    void HandleTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* collision);
    void Catch(Projectile& bullet, Vector2 contact);
    // Also while it is disabled: what it has caught goes on.
    Routine Run();
    void MoveBullets();
    // False once the bullet has left the ring.
    bool Swirl(ProjectileData& caught);
    static void LetGo(const ProjectileData& caught);
    void MoveGoopCircle();
    void LetEnemiesThrough();

    std::vector<ProjectileData> m_caughtBullets;
    std::array<Ref<GameObject>, 8> m_octantVfx;
    Ref<PixelCollider> m_bulletBlocker, m_beamReflector;
    Vector2 m_lastPosition;
    Ref<RunningRoutine> m_run;
    int m_goopExceptionId = -1;
    float m_enemyOverlapTimer = 0;
};
