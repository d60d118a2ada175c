#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "items/synergies/PlayerOrbitalSynergyData.h"

class PlayerController;

// The base of small things that circle or follow a player and may shoot at his enemies. Angles are degrees, times
// seconds.
class OrbitalAlly : public OrvikBehaviour {
public:
    Ref<Projectile> shootProjectile;
    float shootCooldown = 1;
    std::string IdleAnimation;
    std::vector<PlayerOrbitalSynergyData> synergies;

    PlayerController* Owner() const { return m_owner; }
    // Overriding methods call this one.
    void WhenDestroyed() override;
    // How far it comes in this frame when it is so far behind.
    static float CatchUpStep(float distance);

protected:
    void Serve(PlayerController* owner);
    bool IsActive(const PlayerOrbitalSynergyData& synergy) const;

    bool MayFight() const;
    // Looks for one when there is none, or when it is time again.
    AIActor* FindTarget();
    Vector2 FindPredictedTargetPosition(const Projectile& shot) const;
    void Shoot(const Projectile& original, Vector2 targetPosition, Vector2 startOffset = {});
    float GetModifiedCooldown() const;

    void ShowSynergyAnimation();
    void ShowLuteBuff();

    Ref<PlayerController> m_owner;
    Ref<AIActor> m_currentTarget;
    float m_shootTimer = 0;
    float m_retargetTimer = 0;

private:
    void AcquireTarget();
    void UpdateVFXOnMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);

    bool m_hasLuteBuff = false;
    Ref<GameObject> m_luteOverheadVfx;
};
