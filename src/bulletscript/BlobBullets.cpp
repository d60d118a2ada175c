/*
 * Holds two kinds of blob shots. The ring is a volley of independent bullets which share one
 * heading and speed and run the same routine, so they keep their formation without knowing of each
 * other. The slimelet is a base for other bullets: its subclasses decide when it starts to bounce,
 * stops and splats, while handlers on its projectile do the work. Those handlers are taken off
 * again when the bullet is destroyed.
 */
#include "bulletscript/BlobBullets.h"

#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

using OrvikMathCollege::DegreesToVector;

namespace Orvik::BulletScript {

namespace {
// The doubled entry makes a slimelet twice as likely as a slimeloid.
const std::vector<std::string> kProjectiles = {"slimelet", "slimelet", "slimeloid"};

class BouncingRingBullet : public Bullet {
public:
    BouncingRingBullet(std::string bankName, Vector2 desiredOffset)
        : Bullet(std::move(bankName)), m_desiredOffset(desiredOffset) {}

    Routine Top() override {
        constexpr int kLifetime = 300, kOpenTicks = 30, kHopTicks = 90, kSquishTicks = 10;
        constexpr float kHopHeight = 2.5f;
        // Keeps DoTick from moving the bullet, since MoveOn sets Position itself. That is also why
        // UpdateVelocity is called by hand below.
        ManualControl = true;
        m_center = Position;
        Vector2 offset;
        float squish = 1;
        // Starts beyond the last step, so that nothing is unsquished before the first landing.
        int unsquishTick = kSquishTicks + 1;
        for (int i = 0; i < kLifetime; ++i) {
            if (i < kOpenTicks) offset = m_desiredOffset * (static_cast<float>(i) / kOpenTicks);
            // Runs from 0 at i = 0 down to -2.5 at i = 45 and back to 0 at i = 90, so the landing
            // test below hits the lowest point.
            float height = (std::abs(Mathf::Cos(Mathf::PI * i / kHopTicks)) - 1) * kHopHeight;
            if (unsquishTick <= kSquishTicks)
                squish = Mathf::SmoothStep(0.6f, 1, static_cast<float>(unsquishTick++) / kSquishTicks);
            UpdateVelocity();
            MoveOn(1, offset, squish, height);
            if (i % kHopTicks == kHopTicks / 2) {
                // These ticks do not advance i, so the hop stands still at its lowest point.
                // Landings at 45, 135 and 225 stretch the life from 300 to 330 ticks.
                for (int j = 1; j <= kSquishTicks; ++j) {
                    squish = Mathf::SmoothStep(1, 0.5f, static_cast<float>(j) / kSquishTicks);
                    MoveOn(0.333f, offset, squish, height);
                    co_await Wait(1);
                }
                unsquishTick = 1;
            }
            co_await Wait(1);
        }
        Vanish();
    }

private:
    void MoveOn(float speedFactor, Vector2 offset, float squish, float height) {
        constexpr Vector2 kLowest(0, -1.5f);
        m_center += Velocity * speedFactor / 60;
        Vector2 fromLowest = offset - kLowest;
        Position = m_center + kLowest + Vector2(fromLowest.x, fromLowest.y * squish + height);
    }

    Vector2 m_desiredOffset, m_center;
};
}  // namespace

void FireBouncingRing(Bullet& firer) {
    constexpr int NumBullets = 18;
    constexpr float kRadius = 1.8f, kSpeed = 8;
    const float lead = Random::Value() < 0.4f ? 1 : 0;
    // Drawn once for the whole volley; a separate draw for each bullet would tear the ring apart.
    const float direction = firer.GetAimDirection(lead, kSpeed) + Random::Range(-10.0f, 10.0f);
    auto fire = [&](const char* bankName, Vector2 offset) {
        firer.Fire(Bullet::Absolute(direction), kSpeed, New<BouncingRingBullet>(bankName, offset));
    };
    for (int i = 0; i < NumBullets; ++i)
        fire("bouncingRing", DegreesToVector(Bullet::SubdivideCircle(0, NumBullets, i), kRadius));
    fire("bouncingRing", {-0.7f, 0.7f});
    fire("bouncingMouth", {0, 0.4f});
    fire("bouncingRing", {0.7f, 0.7f});
}

SlimeletBullet::SlimeletBullet() : Bullet(OrvikUtility::RandomElement(kProjectiles)) {}

void SlimeletBullet::StartBouncing() {
    if (!Projectile) return;
    Projectile->BulletScriptSettings.surviveTileCollisions = true;
    Projectile->specRigidbody()->OnTileCollision.Add<&SlimeletBullet::OnTileCollision>(this);
}

void SlimeletBullet::StopBouncing() {
    if (Projectile) Projectile->specRigidbody()->OnTileCollision.Remove<&SlimeletBullet::OnTileCollision>(this);
}

// Ends with its clip.
void SlimeletBullet::Splat() {
    Speed = 0;
    // Without a projectile there is no clip whose end could remove the bullet.
    if (!Projectile) return Vanish(true);
    Projectile->spriteAnimator()->AnimationCompleted.Add<&SlimeletBullet::OnAnimationCompleted>(this);
    Projectile->spriteAnimator()->Play(BankName + "_projectile_impact");
}

// Also reached through OnForceRemoved, when the projectile flies on without this bullet and must
// not call back into it.
void SlimeletBullet::OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) {
    if (!Projectile) return;
    StopBouncing();
    Projectile->spriteAnimator()->AnimationCompleted.Remove<&SlimeletBullet::OnAnimationCompleted>(this);
}

void SlimeletBullet::OnTileCollision(CollisionData* tileCollision) {
    constexpr float kScatter = 30;
    float back = ToAngle(-tileCollision->MyRigidbody->Velocity);
    // Mirrors the reversed heading about the normal. Flying at 315 degrees onto a floor with
    // normal 90, back is 135 and bounce 135 + 2 * (90 - 135) = 45, which the scatter spreads over
    // 15 to 75.
    float bounce = OrvikMathCollege::ClampAngle360(back + 2 * (ToAngle(tileCollision->Normal) - back));
    Direction = bounce + Random::Range(-kScatter, kScatter);
    // Direction has to change too, because the next tick computes Velocity anew from Direction and
    // Speed.
    Velocity = DegreesToVector(Direction, Speed);
    PhysicsEngine::PostSliceVelocity = Velocity;
}

}  // namespace Orvik::BulletScript
