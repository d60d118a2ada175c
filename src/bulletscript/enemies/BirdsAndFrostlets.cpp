/*
 * Bird and frostlet attacks of two kinds. Some scripts fire their bullets straight from Top. In
 * the egg attacks the script throws a single egg to the side and the egg does the rest: it flies,
 * hatches and calls the SpawnBursts of its subclass. Time runs in ticks of a sixtieth of a second,
 * so code that moves a point by hand divides speeds by 60.
 */
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// What hatches, and what is cold.

struct BabyVivodiBurst1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 7;
        constexpr float HalfArc = 15;
        co_await Wait(15);
        float start = AimDirection() - HalfArc;
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideArc(start, 2 * HalfArc, NumBullets, i)), Random::Range(10.0f, 12.0f));
    }
};
CLASS(BabyVivodiBurst1, Script);

namespace {
// Falls in an arc, hatches, and lets out what is in it; at once when somebody breaks it.
class EggBullet : public Bullet {
public:
    EggBullet() : Bullet("egg") {}

    Routine Top() override {
        constexpr int kFlightTicks = 45;
        if (Projectile) Projectile->sprite()->SetSprite("egg_projectile_001");
        // The egg starts tilted by 135 degrees and straightens evenly: tick 0 gives 135, tick 15
        // gives 90, tick 44 gives 3. Thrown to the left, it turns the other way.
        const float startSpin = Direction > 90 && Direction < 270 ? -135 : 135;
        for (int i = 0; i < kFlightTicks; ++i) {
            constexpr float kFall = 7.0f / 60;
            // The fall works on the velocity, which is then split back into Direction and Speed.
            // Thrown at 20 degrees with speed 2, the egg starts with 0.68 upward and loses 0.117 a
            // tick, so it sinks from the sixth tick on.
            Vector2 velocity = DegreesToVector(Direction, Speed) - Vector2(0, kFall);
            Direction = ToAngle(velocity);
            Speed = velocity.Magnitude();
            TurnTo(startSpin * (1 - static_cast<float>(i) / kFlightTicks));
            co_await Wait(1);
        }
        TurnTo(0);
        Speed = 0;
        const int hatchTicks = Hatch();
        // The burst comes in the middle of the clip: 0.5 seconds are 30 ticks, 15 before it and 15
        // after. Without a clip both halves are 0.
        co_await Wait(hatchTicks / 2);
        Burst();
        co_await Wait(hatchTicks / 2);
        Vanish();
    }

    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
        if (!preventSpawningProjectiles) Burst();
    }

protected:
    virtual void SpawnBursts() = 0;

private:
    void TurnTo(float angle) {
        if (Projectile) Projectile->transform()->SetRotation(Quaternion::AroundZ(angle));
    }
    // Gives the ticks that it takes.
    int Hatch() {
        spkSpriteAnimator* animator = Projectile ? Projectile->spriteAnimator() : nullptr;
        if (!animator || !animator->DefaultClip()) return 0;
        animator->Play();
        return Mathf::RoundToInt(animator->DefaultClip()->BaseClipLength() * 60);
    }
    void Burst() {
        // The flag is set before the call and lets the contents out once, whether hatching or
        // destruction comes first.
        if (!std::exchange(spawnedBursts, true)) SpawnBursts();
    }

    bool spawnedBursts = false;
};

// The bird spits to the side that it faces.
struct EggVomit : Script {
    Routine Top() override {
        // The test for left needs an angle within one turn: -170 becomes 190 and counts as left.
        float facing = OrvikMathCollege::ClampAngle360(Direction);
        Fire(Absolute(facing > 90 && facing < 270 ? 160 : 20), 2, NewEgg());
        return {};
    }

protected:
    virtual Ref<Bullet> NewEgg() const = 0;
};
}  // namespace

// Three dense rings.
struct BirdEggVomit1 : EggVomit {
    class AcceleratingBullet : public Bullet {
    public:
        Routine Top() override {
            ChangeSpeed(9, 180);
            return {};
        }
    };

    class RingEgg : public EggBullet {
        void SpawnBursts() override {
            constexpr int NumBullets = 36;
            constexpr float kSpeeds[] = {9, 5, 1};
            float start = RandomAngle();
            for (float speed : kSpeeds) {
                for (int i = 0; i < NumBullets; ++i)
                    Fire(Absolute(SubdivideCircle(start, NumBullets, i)), speed, New<AcceleratingBullet>());
                // Bullets in a ring are 10 degrees apart, so a shift of 5 puts the second ring
                // into the gaps of the first. The third lines up with the first again.
                start += 5;
            }
        }
    };

    Ref<Bullet> NewEgg() const override { return New<RingEgg>(); }
};
CLASS(BirdEggVomit1, Script);

// A swarm that drifts at the player.
struct BirdEggVomit2 : EggVomit {
    // Hops about an unseen centre, ever farther.
    class InnerBullet : public Bullet {
    public:
        Routine Top() override {
            constexpr int kLifetime = 180, InnerBounceTime = 30;
            constexpr float ClusterRadius = 0.5f, ClusterRadiusSpeed = 2;
            // From here on the velocity moves only the centre, and Position is worked out from it
            // each tick.
            ManualControl = true;
            Vector2 center = Position;
            float radius = ClusterRadius;
            int countdown = Random::Range(0, InnerBounceTime);
            float angle = RandomAngle();
            Vector2 start = DegreesToVector(angle, Random::Range(0.0f, radius));
            float goalAngle = RandomAngle(), goalFraction = Random::Range(0.0f, 1.0f);
            for (int i = 0; i < kLifetime; ++i) {
                UpdateVelocity();
                center += Velocity / 60;
                radius += ClusterRadiusSpeed / 60;
                Vector2 goal = DegreesToVector(goalAngle, radius * goalFraction);
                if (countdown > 0) {
                    --countdown;
                } else {
                    // The old goal has been reached by now, so taking it as the new start avoids a
                    // jump.
                    start = goal;
                    goalAngle = RandomAngle();
                    goalFraction = Random::Range(0.0f, 1.0f);
                    goal = DegreesToVector(goalAngle, radius * goalFraction);
                    countdown = radius > 1 ? Mathf::RoundToInt(radius * InnerBounceTime) : InnerBounceTime;
                }
                // The move fills only the last 30 ticks of the countdown. At radius 2 the
                // countdown starts at 60: progress is clamped to 0 for the first half, so the
                // bullet keeps its place about the centre, then it slides over.
                float progress = Mathf::Clamp01(1 - static_cast<float>(countdown) / InnerBounceTime);
                Position = center + start + (goal - start) * progress;
                co_await Wait(1);
            }
            Vanish();
        }
    };

    class SwarmEgg : public EggBullet {
        void SpawnBursts() override {
            constexpr int InnerBullets = 12;
            // All twelve get the same aim and speed, so their centres travel together and only the
            // random hops spread them.
            for (int i = 0; i < InnerBullets; ++i) Fire(Aim(), 9, New<InnerBullet>());
        }
    };

    Ref<Bullet> NewEgg() const override { return New<SwarmEgg>(); }
};
CLASS(BirdEggVomit2, Script);

struct FrostletBasicAttack1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 12;
        for (int i = 0; i < NumBullets; ++i) Fire(Absolute(SubdivideCircle(0, NumBullets, i)), 6);
        return {};
    }
};
CLASS(FrostletBasicAttack1, Script);

struct FrostletBasicAttack2 : Script {
    Routine Top() override {
        FireVolley();
        co_await Wait(45);
        // Aims afresh, at where the player is after the 45 ticks.
        FireVolley();
    }

private:
    void FireVolley() {
        for (float side : {-28, 0, 28}) Fire(Aim(side), side == 0 ? 11 : 9);
    }
};
CLASS(FrostletBasicAttack2, Script);

// Short lines of bullets to all sides; the last of each catch up with the first.
struct RozadariroDeathBurst1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 20;
        for (int i = 0; i < NumBullets; ++i) {
            float direction = RandomAngle(), offset = Random::Range(0.0f, 1.5f);
            QuadShot(direction, offset, Random::Range(7.0f, 11.0f));
            co_await Wait(1);
        }
    }

private:
    void QuadShot(float direction, float offset, float speed) {
        // With speed 10 the four start at 10, 8.5, 7 and 5.5 and all head for 10 in 120 ticks: the
        // line stretches while the speeds differ, then keeps its length.
        for (int i = 0; i < 4; ++i)
            Fire(Offset(offset, 0, direction), Absolute(direction), speed - 1.5f * i,
                 New<SpeedChangingBullet>(speed, 120));
    }
};
CLASS(RozadariroDeathBurst1, Script);
