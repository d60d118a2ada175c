/*
 * Fires bullets from numbered points on the boss, so that together they draw a weapon. For the
 * boomerang and the missile, each bullet computes the same common centre for itself and places
 * itself around it; nothing passes between them, and the shape holds because all start with the
 * same speed, direction and centre and follow the same steps. The gun instead lets its bullets go
 * group by group. The beams and the sweep use no shape and run on timed loops with side tasks.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/GameActor.h"
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;
using OrvikMathCollege::Atan2Degrees;

// The last boss's last form turns into weapons, and bullets take their shape. It also sweeps beams across the room.
namespace {
std::string MorphPoint(int number) { return "morph bullet " + std::to_string(number); }

struct MorphScript : Script {
protected:
    // 1 when the boss faces right, else -1.
    float FindSign() const {
        const AIBulletBank* bank = BulletBank();
        const AIAnimator* animator = bank ? bank->aiAnimator() : nullptr;
        // The angle is first brought into -180 to 180: facing 200 becomes -160 and counts as left,
        // while 270 becomes -90 and counts as right. Without a bank or an animator the answer is
        // right.
        const bool isLeft = animator && std::abs(OrvikMathCollege::ClampAngle180(animator->FacingDirection())) > 90;
        return isLeft ? -1 : 1;
    }
    Vector2 PointOf(int number) const { return BulletManager->TransformOffset({}, MorphPoint(number)); }
    float AngleToPlayer(Vector2 from) const { return Atan2Degrees(BulletManager->PlayerPosition() - from); }
};

// A bullet of a shape that turns round its common centre.
class ShapeBullet : public Bullet {
protected:
    // The offset points from the bullet's own firing point to the common centre.
    ShapeBullet(Vector2 centerOfMassOffset, float sign) : m_centerOfMassOffset(centerOfMassOffset), m_sign(sign) {}

    // Call it before MoveWithShape, which needs m_center. It may come after some flight, as long
    // as all bullets of the shape have flown alike until then.
    void TakeControl() {
        m_center = Position + m_centerOfMassOffset;
        ManualControl = true;
    }
    // The turn is the whole angle since the start, not a step, because the arm is rotated afresh
    // from its first state. With an offset of (2, 0) the bullet sits at (-2, 0) from the centre,
    // and a turn of 180 puts it at (2, 0).
    void MoveWithShape(float turn) {
        // Speed and Direction may have changed this tick, so Velocity is renewed before it moves
        // the centre.
        UpdateVelocity();
        m_center += Velocity / 60;
        Position = m_center + Rotate(-m_centerOfMassOffset, turn);
    }
    void TurnTowards(float angle, float maxTurn) { Direction = Mathf::MoveTowardsAngle(Direction, angle, maxTurn); }
    // Measured from the centre and not from the bullet, so that the whole shape gets one angle and
    // steers as one.
    float AngleToPlayer() const { return Atan2Degrees(BulletManager->PlayerPosition() - m_center); }

    Vector2 m_centerOfMassOffset;  // from where it was fired
    float m_sign;
    Vector2 m_center;
};
}  // namespace

struct VadedurodoMorphBoomerang1 : MorphScript {
    // Five degrees a tick make a full turn in 72 ticks, mirrored by the sign for the side the boss
    // faces.
    static constexpr float EnemyBulletSpeedItem = 12, RotationSpeed = -5;

    class BoomerangBullet : public ShapeBullet {
    public:
        BoomerangBullet(Vector2 centerOfMassOffset, float sign) : ShapeBullet(centerOfMassOffset, sign) {}

        Routine Top() override {
            constexpr int kWayOut = 120, kWayBack = 120;
            constexpr float kCaught = 1, kNear = 5;
            TakeControl();
            for (int i = 0; i < kWayOut; ++i) {
                TurnTowards(AngleToPlayer(), 1.5f);
                Spin();
                co_await Wait(1);
            }
            for (int i = 0; i < kWayBack; ++i) {
                // Looked up again on each tick, as the thrower may be gone by then. In that case
                // the bullet vanishes.
                const std::optional<Vector2> thrower = FindThrower();
                if (!thrower || Vector2::Distance(*thrower, Position) < kCaught) break;
                // Close to the thrower the bullets steer from their own positions, so the shape
                // dissolves and they are caught one by one. Further off they steer from the centre
                // and gain speed, from 12 to at most 24 over the 120 ticks.
                if (Vector2::Distance(*thrower, m_center) < kNear) {
                    TurnTowards(Atan2Degrees(*thrower - Position), 5);
                } else {
                    TurnTowards(Atan2Degrees(*thrower - m_center), 2.5f);
                    Speed += 0.1f;
                }
                Spin();
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        void Spin() {
            m_turn += RotationSpeed * m_sign;
            MoveWithShape(m_turn);
        }
        std::optional<Vector2> FindThrower() const {
            const GameActor* owner = Projectile ? Projectile->Owner() : nullptr;
            if (!owner || !owner->specRigidbody()) return {};
            return owner->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
        }

        float m_turn = 0;
    };

    Routine Top() override {
        constexpr int kBullets = 43;
        m_sign = FindSign();
        const Vector2 center = Position + Vector2(2.5f * m_sign, 1);
        // One aim for all bullets, taken from the centre. Separate aims would pull the shape
        // apart.
        const float aim = AngleToPlayer(center);
        for (int i = 1; i <= kBullets; ++i)
            Fire(Offset(MorphPoint(i)), Absolute(aim), EnemyBulletSpeedItem,
                 New<BoomerangBullet>(center - PointOf(i), m_sign));
        return {};
    }

private:
    float m_sign = 1;
};
CLASS(VadedurodoMorphBoomerang1, Script);

// The bullets hang at speed 0 in the shape of the gun until their group's turn comes.
struct VadedurodoMorphGun1 : MorphScript {
    using Order = std::array<std::vector<int>, 7>;
    // The place of a group in the list is its delay. Both lists hold the numbers 1 to 23 once
    // each; a number left out would not be fired.
    static inline const Order LeftBulletOrder = {
        {{1, 8}, {2, 9}, {3, 10}, {4, 11, 15}, {5, 12, 16, 19}, {6, 13, 17, 20, 22}, {7, 14, 18, 21, 23}}};
    static inline const Order RightBulletOrder = {
        {{2, 9}, {1, 8}, {4, 11}, {3, 10, 15}, {7, 14, 18, 21}, {6, 13, 17, 20, 23}, {5, 12, 16, 19, 22}}};

    class GunBullet : public Bullet {
    public:
        explicit GunBullet(int delay) : m_delay(delay) {}

        Routine Top() override {
            constexpr float kSpeed = 12;
            // Group 0 leaves at once, group 6 after 48 ticks.
            co_await Wait(8 * m_delay);
            Speed = kSpeed;
            // Aims anew at the moment of release, with a lead or without one at even odds. The
            // direction given at firing serves only while the bullet hangs.
            Direction = GetAimDirection(OrvikUtility::RandomBool() ? 1 : 0, kSpeed);
            PostTonwellEvent("Play_WPN_minigun_shot_01");
        }

    private:
        int m_delay;
    };

    Routine Top() override {
        m_sign = FindSign();
        const float aim = AngleToPlayer(Position + Vector2(2.5f * m_sign, 1));
        const Order& order = m_sign < 0 ? LeftBulletOrder : RightBulletOrder;
        for (size_t group = 0; group < order.size(); ++group)
            for (int number : order[group])
                Fire(Offset(MorphPoint(number)), Absolute(aim), 0, New<GunBullet>(static_cast<int>(group)));
        return {};
    }

private:
    float m_sign = 1;
};
CLASS(VadedurodoMorphGun1, Script);

struct VadedurodoMorphMissile1 : MorphScript {
    static constexpr float EnemyBulletSpeedItem = 5;
    // Points at the tail that give off exhaust, chosen by the side the boss faces.
    static constexpr std::array<int, 9> RightBoosters = {1, 2, 4, 7, 15, 24, 32, 35, 37};
    static constexpr std::array<int, 9> LeftBoosters = {1, 3, 6, 14, 23, 31, 34, 36, 37};

    class MissileBullet : public ShapeBullet {
    public:
        MissileBullet(Vector2 centerOfMassOffset, float sign, bool isBooster)
            : ShapeBullet(centerOfMassOffset, sign), m_isBooster(isBooster) {}

        // Launches sideways, turns to the player, and boosts away.
        Routine Top() override {
            constexpr int kLaunchTime = 60, kHomingTime = 150, kMinHomingTime = 91, kBoostTime = 240;
            constexpr float kLaunchFactor = 3, kOnTarget = 3;
            // The launch runs at 15 instead of 5. The bullets still fly on their own here, side by
            // side, and so the shape keeps.
            Speed *= kLaunchFactor;
            for (int i = 0; i < kLaunchTime; ++i) {
                Puff(0.12f, 30, 6);
                co_await Wait(1);
            }
            Speed /= kLaunchFactor;
            // A missile to the left starts with direction 180, and the offset brings its turn to
            // 0. Either way the shape is not rotated when control is taken.
            const float headingOffset = m_sign < 0 ? -180.0f : 0.0f;
            TakeControl();
            for (int i = 0; i < kHomingTime; ++i) {
                const float target = AngleToPlayer();
                // Centre, target and direction are the same in all bullets, so they leave this
                // loop on the same tick.
                if (i >= kMinHomingTime && OrvikMathCollege::AbsAngleBetween(target, Direction) < kOnTarget) break;
                // The turn limit eases in, with 1.25 degrees at tick 60 and 2.5 at tick 120.
                TurnTowards(target, Mathf::SmoothStep(0, 2.5f, static_cast<float>(i) / 120));
                MoveWithShape(Direction + headingOffset);
                Puff(0.04f, 30, 6);
                co_await Wait(1);
            }
            // From here the bullets fly by Speed and Direction again. They share both, so the
            // shape holds while Speed rises from 5 to 53.
            ManualControl = false;
            for (int i = 0; i < kBoostTime; ++i) {
                Speed += 0.2f;
                Puff(0.12f, 50, 8);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        // Throws bullets backwards, within the spread around 180 degrees. Nine boosters with a
        // chance of 0.12 give about one a tick.
        void Puff(float chance, float spread, float speed) {
            if (m_isBooster && Random::Value() < chance)
                Fire(Relative(Random::Range(180 - spread, 180 + spread)), speed, New<Bullet>());
        }

        bool m_isBooster;
    };

    Routine Top() override {
        constexpr int kBullets = 37;
        m_sign = FindSign();
        const Vector2 center = Position + Vector2(2.5f * m_sign, 0.5f);
        const auto& boosters = m_sign > 0 ? RightBoosters : LeftBoosters;
        for (int i = 1; i <= kBullets; ++i)
            Fire(Offset(MorphPoint(i)), Absolute(m_sign > 0 ? 0 : 180), EnemyBulletSpeedItem,
                 New<MissileBullet>(center - PointOf(i), m_sign, std::ranges::count(boosters, i) > 0));
        return {};
    }

private:
    float m_sign = 1;
};
CLASS(VadedurodoMorphMissile1, Script);

struct VadedurodoSpinBeams1 : Script {
    static constexpr int TurnSpeed = 3, TurnDelay = 3, BeamSetupTime = 7, BeamLifeTime = 12;

    class BeamBullet : public Bullet {
    public:
        explicit BeamBullet(int spawnDelay) : m_spawnDelay(spawnDelay) {}

        Routine Top() override {
            // Step i of a beam is laid at tick i and waits 12 - i ticks, so the whole beam goes
            // out at once.
            co_await Wait(BeamLifeTime - m_spawnDelay);
            Vanish();
        }

    private:
        int m_spawnDelay;
    };

    // Until it is stopped.
    Routine Top() override {
        // One round takes 18 ticks: right at tick 3, left at 12, right again at 21. The beams run
        // as tasks, so laying them does not hold up this loop.
        while (true) {
            co_await Wait(TurnDelay);
            StartTask(FireBeam(Position + Vector2(1, 0), 0));
            co_await Wait(9);
            StartTask(FireBeam(Position - Vector2(1, 0), 180));
            co_await Wait(6);
        }
    }

private:
    // Takes the position by value, because the caller passes a temporary and this coroutine goes
    // on after the call.
    Routine FireBeam(Vector2 pos, float direction) {
        constexpr int kColumns = 3;
        PostTonwellEvent("Play_BOSS_dizeC_zap_01");
        const float sign = direction > 90 ? -1 : 1;
        for (int i = 0; i < BeamSetupTime; ++i) {
            for (int j = 0; j < kColumns; ++j) {
                // Three columns a tick, outwards: step 0 covers 0 to 2, step 1 covers 3 to 5, and
                // step 6 ends at 20.
                const float x = pos.x + sign * static_cast<float>(j + kColumns * i);
                for (float y : {0.0625f, -0.375f})
                    Fire(Offset::OverridePosition({x, pos.y + y}), Absolute(direction), 0, New<BeamBullet>(i));
            }
            co_await Wait(1);
        }
    }
};
CLASS(VadedurodoSpinBeams1, Script);

struct VadedurodoSweep1 : Script {
    Routine Top() override {
        constexpr int kSweeps = 6, kBullets = 45;
        StartTask(VerticalAttacks());
        for (int sweep = 0; sweep < kSweeps; ++sweep) {
            // Even sweeps go down the left side from 120 to 240 degrees, odd ones down the right
            // from 60 to -60, with about 2.7 degrees between shots.
            const bool isLeft = sweep % 2 == 0;
            for (int i = 0; i < kBullets; ++i) {
                const float angle =
                    Mathf::Lerp(isLeft ? 120 : 60, isLeft ? 240 : -60, static_cast<float>(i) / (kBullets - 1));
                const Offset offset(Random::Range(0.5f, 1.5f), 0, angle);
                const float direction = angle + static_cast<float>(Random::Range(-5, 5));
                Fire(offset, Absolute(direction), static_cast<float>(Random::Range(9, 15)),
                     New<SpeedChangingBullet>(12.0f, 30));
                co_await Wait(1);
            }
        }
        // Ends VerticalAttacks, which tests this at the top of its loop.
        m_isFinished = true;
    }

private:
    // Two bullets a tick alongside the sweeps: one into the upper 60 degrees, one into the lower.
    Routine VerticalAttacks() {
        while (!m_isFinished) {
            FireRain(1.5f, static_cast<float>(Random::Range(60, 120)));
            FireRain(0.75f, static_cast<float>(-Random::Range(60, 120)));
            co_await Wait(1);
        }
    }
    void FireRain(float distance, float angle) { Fire(Offset(distance, 0, angle), Absolute(angle), 12, New<Bullet>()); }

    bool m_isFinished = false;
};
CLASS(VadedurodoSweep1, Script);
