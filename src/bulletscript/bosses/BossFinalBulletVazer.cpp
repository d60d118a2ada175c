/*
 * Attack patterns built on bats that pick their heading once, bats that circle, and embers in
 * turning arms. In the ring the script and its bullets work together: the script alone changes the
 * radius and says when it is done, and each bullet reads this through its reference and places
 * itself. Flames are bullets of their own, so they stay when the bat that dropped them has gone.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The melter of the bullet's past: bats that leave flames behind.

namespace {
constexpr float kBatSpeed = 12;

// A flame that stands where it fell.
class Flame : public Bullet {
public:
    explicit Flame(int lifeTime) : Bullet("fire"), m_lifeTime(lifeTime) {}

    Routine Top() override {
        co_await Wait(m_lifeTime);
        Vanish();
    }

private:
    int m_lifeTime;
};

// Towards the player, or where he will be.
void HeadForPlayer(Bullet& bat, int ticks) {
    const float lead = OrvikUtility::RandomBool() ? 0.0f : 1.0f;
    // The lead is reckoned with the full speed, although the bat only reaches it after the given
    // ticks.
    bat.Direction = bat.GetAimDirection(bat.Position, lead, kBatSpeed);
    bat.ChangeSpeed(kBatSpeed, ticks);
}
}  // namespace

struct BossFinalBulletVazerQuickShot1 : Script {
    class BatBullet : public Bullet {
    public:
        BatBullet() : Bullet("hipbat") {}

        Routine Top() override {
            constexpr int kLifeTime = 180, kGap = 7, kFlameTime = 30;
            HeadForPlayer(*this, 3);
            // The wait is the step of the loop, so each pass is one tick. Flames fall at ticks 14,
            // 21 and so on up to 175; the first condition leaves out 0 and 7.
            for (; Tick < kLifeTime; co_await Wait(1))
                if (Tick > kGap && Tick % kGap == 0) Fire(New<Flame>(kFlameTime));
            Vanish();
        }
    };

    Routine Top() override {
        // No speed is given, so the bat starts at 0 and gets going in its own Top.
        Fire(Offset("left double shoot point"), New<BatBullet>());
        co_await Wait(6);
        Fire(Offset("right double shoot point"), New<BatBullet>());
    }
};
CLASS(BossFinalBulletVazerQuickShot1, Script);

// A ring that widens and draws together, until one after another turns into a bat.
struct BossFinalBulletVazerRing1 : Script {
    static constexpr int NumBullets = 8, ExpandTime = 60;
    static constexpr float FireRadius = 0.75f, StartRadius = 4, EndRadius = 9, SpinSpeed = 180;

    class BatBullet : public Bullet {
    public:
        explicit BatBullet(std::string name) : Bullet(std::move(name)) {}

        Routine Top() override {
            HeadForPlayer(*this, 20);
            // The ring passes through walls, so a bat may appear inside one. It gets a second to
            // come out before walls stop it.
            if (IsPointInTile(Position) && Projectile) Projectile->IgnoreTileCollisionsFor(1);
            return {};
        }
    };

    class RingBullet : public Bullet {
    public:
        RingBullet(float angle, int index, Ref<BossFinalBulletVazerRing1> parentScript)
            : m_angle(angle), m_index(index), m_parentScript(std::move(parentScript)) {}

        Routine Top() override {
            constexpr float ReleaseSpinSpeed = 30, ReleaseDriftSpeed = 1;
            ManualControl = true;
            // A ring with a radius of up to 9 may reach into walls, which mustn't break it.
            if (Projectile) Projectile->specRigidbody()->CollideWithTileMap = false;
            // Copied once, so the bullet keeps circling this place even if the script's position
            // changes.
            const Vector2 center = m_parentScript->Position;
            const float spin = m_parentScript->SpinDirection;
            float radius = m_parentScript->Radius();
            // The reference keeps the script's object alive after a stop, so Destroyed has to be
            // asked as well; a stopped script would never be done.
            while (!m_parentScript->Destroyed && !m_parentScript->Done()) {
                m_angle += spin * SpinSpeed / 60;
                // For its first 20 ticks a bullet moves out on its own, from 0.75 to 4, and is at
                // 2.375 after 10. From then on the script's radius holds for all.
                radius = Tick <= kGap ? Mathf::Lerp(FireRadius, StartRadius, static_cast<float>(Tick) / kGap)
                                      : m_parentScript->Radius();
                Position = center + DegreesToVector(m_angle, radius);
                co_await Wait(1);
            }
            // Releases them one by one: the first at once, the last after 140 ticks. Meanwhile
            // they turn more slowly and drift outwards.
            for (int i = 0; i < m_index * kGap; ++i) {
                m_angle += spin * ReleaseSpinSpeed / 60;
                radius += ReleaseDriftSpeed / 60;
                Position = center + DegreesToVector(m_angle, radius);
                co_await Wait(1);
            }
            if (AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr)
                animator->PlayVfx("bat_transform", {}, {}, Position);
            // Fired before the ring bullet vanishes, and from its place, so the bat takes over
            // just there.
            Fire(New<BatBullet>("bat"));
            Vanish(true);
        }

    private:
        float m_angle;
        int m_index;
        Ref<BossFinalBulletVazerRing1> m_parentScript;
    };

    float SpinDirection = 1;
    float Radius() const { return m_radius; }
    bool Done() const { return m_done; }

    Routine Top() override {
        constexpr int kWindUp = 36;
        EndOnBlank = true;
        co_await Wait(kWindUp);
        // Must be set before the first shot, because bullets read the radius as soon as they
        // start.
        m_radius = StartRadius;
        const float facing = BulletBank()->aiAnimator()->FacingDirection();
        // Facing right gives -1 and facing left 1, so the ring turns according to the side the
        // boss looks to.
        SpinDirection = OrvikMathCollege::AbsAngleBetween(facing, 0) < 90 ? -1.0f : 1.0f;
        for (int i = 0; i < NumBullets; ++i) {
            // The ring turns by 60 degrees between two shots, which is added here to keep the gaps
            // even. With a spin of 1 the second bullet starts at 90 - 45 + 60 = 105, while the
            // first has moved from 90 to 150: 45 apart.
            const float spun = SpinDirection * SpinSpeed / 60 * kGap * static_cast<float>(i);
            const float angle = SubdivideCircle(90, NumBullets, i, -SpinDirection) + spun;
            Fire(Offset(FireRadius, 0, angle), Absolute(angle), New<RingBullet>(angle, i, this));
            co_await Wait(kGap);
        }
        // The last shot is followed by a wait of 20 ticks, so every bullet has reached the
        // starting radius before it changes.
        co_await Widen(1);
        co_await Wait(60);
        co_await Widen(-1);
        co_await Wait(30);
        // Set last, as it lets all the circling bullets go at the same time; their index then
        // spreads them out.
        m_done = true;
    }

private:
    static constexpr int kGap = 20;

    Routine Widen(float sign) {
        for (int i = 0; i < ExpandTime; ++i) {
            // Adds 5 / 60 a tick, so 60 ticks lead from 4 to 9, and a sign of -1 leads back again.
            m_radius += sign * (EndRadius - StartRadius) / ExpandTime;
            co_await Wait(1);
        }
    }

    float m_radius = 0;
    bool m_done = false;
};
CLASS(BossFinalBulletVazerRing1, Script);

// One that flies in a spiral, through walls too.
struct BossFinalBulletVazerRing2 : Script {
    class BatBullet : public Bullet {
    public:
        BatBullet() : Bullet("bat") {}

        Routine Top() override {
            constexpr float ExpandSpeed = 3, ExpandAcceleration = -0.3f, RotationalSpeed = 13;
            constexpr int kLifeTime = 360, kGap = 12, kFlameTime = 90;
            if (Projectile) Projectile->specRigidbody()->CollideWithTileMap = false;
            const Vector2 center = Position;
            float angle = 0, radius = 0.5f, speed = ExpandSpeed;
            for (; Tick < kLifeTime; co_await Wait(1)) {
                // The spiral widens ever more slowly: the outward speed falls from 3 to about 1.2
                // in the six seconds of flight.
                speed += ExpandAcceleration / 60;
                radius += speed / 60;
                // Divided by the radius, so that the bat keeps its pace along the path as the
                // circle grows. Up to a radius of about 4.1 the limit of one turn a second holds
                // instead.
                angle -= std::min(360.0f, RotationalSpeed / (radius * Mathf::PI) * 360) / 60;
                Position = center + DegreesToVector(angle, radius);
                // Walls don't stop this bat, but no flame is left inside them.
                if (Tick > 9 && Tick % kGap == 0 && !IsPointInTile(Position)) Fire(New<Flame>(kFlameTime));
            }
            Vanish();
        }
    };

    Routine Top() override {
        Fire(New<BatBullet>());
        // The script is over long before the bat, which flies for 360 ticks.
        co_await Wait(30);
    }
};
CLASS(BossFinalBulletVazerRing2, Script);

// Embers out of his grate, in arms that turn.
struct BossFinalBulletVazerWheel1 : Script {
    Routine Top() override {
        constexpr int NumArms = 5, NumShots = 18, kGap = 8;
        constexpr float kTurn = 8, kSpeed = 6.5f;
        const float start = RandomAngle(), turn = OrvikUtility::RandomBool() ? kTurn : -kTurn;
        for (int shot = 0; shot < NumShots; ++shot) {
            for (int arm = 0; arm < NumArms; ++arm)
                Fire(Absolute(SubdivideCircle(start + turn * static_cast<float>(shot), NumArms, arm)), kSpeed,
                     New<Bullet>("ember"));
            co_await Wait(kGap);
        }
    }
};
CLASS(BossFinalBulletVazerWheel1, Script);
