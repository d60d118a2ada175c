/*
 * Moves a projectile along its direction while a simulated height falls and bounces. The vertical
 * speed is added to the body's y velocity, so the hops show as movement on the plane.
 */
#include "combat/shots/Projectile.h"
#include "physics/SpeculativeRigidbody.h"

// Bounces along the floor, always as high.
class GrenadeProjectile : public Projectile {
public:
    float startingHeight = 1;

    void WhenStarted() override {
        Projectile::WhenStarted();
        m_currentHeight = startingHeight;
        m_zSpeed = 0;
    }

protected:
    void Move() override {
        constexpr float kGravity = -10;
        float dt = LocalDeltaTime();
        m_zSpeed += dt * kGravity;
        m_currentHeight += m_zSpeed * dt;
        // Below the floor, both height and speed are mirrored, so no speed is lost. From height
        // 0.05 and speed -4, a step of 0.02 s gives -4.2 and -0.034, which become 4.2 and 0.034.
        if (m_currentHeight < 0) {
            m_zSpeed = -m_zSpeed;
            m_currentHeight = -m_currentHeight;
        }
        specRigidbody()->Velocity = Direction * Speed + Vector2(0, m_zSpeed);
        LastVelocity = Direction;
    }
    // Only what it does along the floor.
    void DoModifyVelocity() override {
        if (ModifyVelocity.IsEmpty()) return;
        Vector2 velocity = ModifyVelocity(Direction * Speed);
        specRigidbody()->Velocity = velocity + Vector2(0, m_zSpeed);
        // A zero result has no direction, so the old one stays.
        if (velocity != Vector2()) Direction = velocity.Normalized();
    }

private:
    float m_currentHeight = 0;
    float m_zSpeed = 0;
};
CLASS(GrenadeProjectile, Projectile, startingHeight);
