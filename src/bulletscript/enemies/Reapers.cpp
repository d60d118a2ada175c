/*
 * Five attacks in which the bullets form a shape: tentacles, a spray from limbs, a circle, a
 * moving bar, and a ring with arcs. The scripts decide where and when bullets start. For the
 * tentacles and the bar the bullets switch on ManualControl and set their own position tick by
 * tick, so their formulas have to agree from one bullet to the next or the shape falls apart.
 * Speeds are per second and a second has 60 ticks, hence the divisions by 60.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bosses/enemies/BulletLimbController.h"
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::CalculateBezierPoint;
using OrvikMathCollege::DegreesToVector;

// Tentacles, limbs, scythes and hammers.

// Four wriggling tentacles that bend towards the player.
struct CultistZevirovTentacle1 : Script {
    static constexpr int NumTentacles = 4, NumBullets = 8;
    static constexpr float BulletSpeed = 10;

    // The bullets of one tentacle start at the same place with the same heading, and each runs the
    // same steps 6 ticks after the one before. They therefore trace one path in single file, and
    // the last is 42 ticks behind the first.
    class TentacleBullet : public Bullet {
    public:
        TentacleBullet(int delay, CultistZevirovTentacle1* parent, int index, float offsetScalar)
            : m_delay(delay), m_parentScript(parent), m_index(index), m_offsetScalar(offsetScalar) {}

        Routine Top() override {
            constexpr int kLifetime = 360, kBendStart = 20, kBendEnd = 60;
            constexpr float TentacleMagnitude = 0.75f, TentaclePeriod = 3, kBend = 6;
            // Set before the wait, so that a bullet whose turn has not come stays where it was
            // fired.
            ManualControl = true;
            co_await Wait(m_delay);
            // truePosition is the middle line of the path, without the wriggle. Steering and
            // movement use it alone; if they used Position, the sideways swing would feed back
            // into the course.
            Vector2 truePosition = Position, target;
            for (int i = 0; i < kLifetime; ++i) {
                // The 0.5 starts the wave halfway, where the wiggle is 0, so the bullet does not
                // jump aside on its first tick. At i = 10 the wave reaches 1 and the wiggle 0.75;
                // a full swing to both sides takes 40 ticks.
                float wave = Mathf::PingPong(TentaclePeriod * i / 60 + 0.5f, 1);
                float wiggle = Mathf::SmoothStep(-TentacleMagnitude, TentacleMagnitude, wave);
                // The swing shrinks from full size at tick 20 to a quarter at tick 60; at tick 40
                // the factor is 0.625.
                float damping = Mathf::Lerp(1, 0.25f, static_cast<float>(i - kBendStart) / (kBendEnd - kBendStart));
                // Has to come before the bend below, which reads target from this same tick on.
                // The tick is counted from the bullet's own start, so the bullet with no delay is
                // the first to ask.
                if (i == kBendStart) target = m_parentScript->GetTargetPosition(m_index, *this);
                if (i >= kBendStart && i <= kBendEnd) {
                    float turn = OrvikMathCollege::ClampAngle180(ToAngle(target - truePosition) - Direction);
                    Direction += Mathf::Clamp(turn, -kBend, kBend);
                }
                truePosition += DegreesToVector(Direction, Speed / 60);
                Position = truePosition + DegreesToVector(Direction - 90, m_offsetScalar * wiggle * damping);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        int m_delay;
        // Top of the script ends as soon as everything is fired, but the bullets still need its
        // target points 20 ticks after their start.
        Ref<CultistZevirovTentacle1> m_parentScript;
        int m_index;
        float m_offsetScalar;
    };

    Routine Top() override {
        constexpr float kSweep = 130, kJitter = 6;
        // Centres the 130 degrees on the player, 65 to each side. The jitter is drawn once per
        // tentacle and not per bullet, as the bullets must share a heading to stay in line.
        float start = AimDirection() - kSweep / 2;
        for (int i = 0; i < NumTentacles; ++i) {
            float direction = SubdivideArc(start, kSweep, NumTentacles, i) + Random::Range(-kJitter, kJitter);
            for (int j = 0; j < NumBullets; ++j)
                Fire(Absolute(direction), BulletSpeed,
                     New<TentacleBullet>(6 * j, this, i, i < NumTentacles / 2 ? 1.0f : -1.0f));
        }
        return {};
    }

private:
    // All bullets of a tentacle bend to the same point, which the first one chooses.
    Vector2 GetTargetPosition(int index, const Bullet& bullet) {
        std::optional<Vector2>& target = m_targetPositions[index];
        // An even chance between the place where the player is and the place where he will be when
        // a bullet of this speed arrives.
        if (!target) target = bullet.GetPredictedTargetPosition(Random::Value() < 0.5f ? 0 : 1, BulletSpeed);
        return *target;
    }

    std::optional<Vector2> m_targetPositions[NumTentacles];
};
CLASS(CultistZevirovTentacle1, Script);

// Its limbs glow, and then spray.
struct DisplacerBeastSpray1 : Script {
    class DisplacerBullet : public Bullet {
    public:
        Routine Top() override {
            // A limb tip can reach into a wall, and the bullet would end there at once; it gets a
            // quarter of a second to come free.
            if (Projectile) Projectile->IgnoreTileCollisionsFor(0.25f);
            return {};
        }
    };

    // The tell lasts 60 ticks, and the facing is locked for the last 6 of them and for the whole
    // spray. Both are changes to the animator that outlive the script, so whatever is set here
    // must also be undone in OnForceEnded. Without an animator the spray comes all the same, only
    // unannounced.
    Routine Top() override {
        constexpr int NumBullets = 20;
        constexpr float BulletSpread = 27;
        Ref<AIAnimator> animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        SetDoingTell(animator, true);
        co_await Wait(54);
        if (animator) animator->LockFacingDirection = true;
        co_await Wait(6);
        SetDoingTell(animator, false);
        // Chosen once, before the first shot. The shots then alternate between the two tips, and
        // each is aimed from its own tip at the moment it leaves.
        const std::string tips[] = {"bullet tip 1", HasBackTip() ? "back tip 1" : "bullet tip 2"};
        for (int i = 0; i < NumBullets; ++i) {
            const std::string& tip = tips[i % 2];
            float direction = GetAimDirection(tip) + Random::Range(-BulletSpread, BulletSpread);
            Fire(Offset(tip), Absolute(direction), 14, New<DisplacerBullet>());
            co_await Wait(3);
        }
        if (animator) animator->LockFacingDirection = false;
    }

    void OnForceEnded() override {
        if (AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr) {
            SetDoingTell(animator, false);
            animator->LockFacingDirection = false;
        }
    }

private:
    static void SetDoingTell(const AIAnimator* animator, bool value) {
        if (!animator) return;
        for (auto* limb : animator->gameObject()->GetComponentsInChildren<BulletLimbController>())
            limb->SetDoingTell(value);
    }
    bool HasBackTip() const {
        Transform* tip = BulletBank() ? BulletBank()->transform()->Find("bullet limbs/back tip 1") : nullptr;
        return tip && tip->gameObject()->IsActive();
    }
};
CLASS(DisplacerBeastSpray1, Script);

struct ForgeHammerCircle1 : Script {
    int CircleBullets = 12;

    Routine Top() override {
        for (int i = 0; i < CircleBullets; ++i) {
            // Twelve bullets stand 30 degrees apart. The offset (0, 1) turned by the angle points
            // to angle + 90, which is also the heading, so each bullet flies straight away from
            // the centre.
            float angle = SubdivideCircle(0, CircleBullets, i);
            Fire(Offset(0, 1, angle), Absolute(angle + 90), 8);
        }
        co_await Wait(1);
    }
};
CLASS(ForgeHammerCircle1, Script, CircleBullets);

// The blade leaves the scythe, gathers into a bar, and sweeps after the player.
struct GrimReaperSwing1 : Script {
    // Every bullet moves its own copy of one phantom point, which flies like a normal homing
    // bullet, and takes a fixed place beside it. The aim is taken from the phantom and not from
    // the bullet, so that the bar turns as one piece.
    class ReaperBullet : public Bullet {
    public:
        ReaperBullet(Vector2 phantomBulletPoint, Vector2 offset)
            : m_phantomBulletPoint(phantomBulletPoint), m_offset(offset) {}

        Routine Top() override {
            constexpr int kLifetime = 180, kGatherTicks = 30;
            constexpr float kTurn = 2;
            ManualControl = true;
            co_await Wait(5);
            for (int i = 0; i < kLifetime; ++i) {
                if (Projectile) Projectile->ResetDistance();
                float aim = GetAimDirection(m_phantomBulletPoint, 0, Speed);
                Direction = Mathf::MoveTowardsAngle(Direction, aim, kTurn);
                // Direction has just changed, and the lines below read Velocity.
                UpdateVelocity();
                m_phantomBulletPoint += Velocity / 60;
                Position += Velocity / 60;
                Vector2 goal = m_phantomBulletPoint + Rotate(m_offset, ToAngle(Velocity));
                // Each tick covers an equal share of the way that is left: 1/30 at i = 0, 1/2 at i
                // = 28, and all of it at i = 29. The bullet is thus exactly in place when the
                // second branch takes over, and the divisor never gets to 0.
                Position = i < kGatherTicks ? Position + (goal - Position) / (kGatherTicks - i) : goal;
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 m_phantomBulletPoint, m_offset;
    };

    Routine Top() override {
        constexpr int NumBullets = 12;
        auto blade = [](float t) { return CalculateBezierPoint(t, {0, 0}, {-1.5f, -1.5f}, {0.5f, -4.6f}, {2, -5}); };
        const Vector2 phantom = Position + blade(0.5f);
        const float side = DirectionFromBody();
        // Decides which end of the blade becomes which end of the bar, so that the bullets need
        // not cross over. With the player to the right, the upper end of the blade (t = 0) gets
        // the place at 1.5, which is the upper end of the bar as well.
        const bool isReversed = side > -45 && side < 120;
        for (int i = 0; i < NumBullets; ++i) {
            float t = SubdivideRange(0, 1, NumBullets, i);
            Vector2 place = CalculateBezierPoint(isReversed ? 1 - t : t, {-0.5f, -1.5f}, {0.25f, -0.75f},
                                                 {0.25f, 0.75f}, {-0.5f, 1.5f});
            Fire(Offset(blade(t)), Aim(), 8, New<ReaperBullet>(phantom, place));
        }
        return {};
    }

private:
    // -180 to 180, to the player.
    float DirectionFromBody() const {
        SpeculativeRigidbody* body = BulletBank() ? BulletBank()->specRigidbody() : nullptr;
        Vector2 center = body ? body->GetUnitCenter(ColliderType::HitBox) : Position;
        return OrvikMathCollege::ClampAngle180(ToAngle(BulletManager->PlayerPosition() - center));
    }
};
CLASS(GrimReaperSwing1, Script);

// A ring, and in front of it two arcs of which one falls back and the other catches up.
struct GraspMasterRing1 : Script {
    Routine Top() override {
        // The ring has gaps of 22.5 degrees, with one bullet right at the player. An arc of 135
        // degrees cut for seven bullets has the same gaps, and the half step moves its six bullets
        // to 11.25, 33.75 and 56.25 on both sides, between those of the ring.
        constexpr int kRingBullets = 16, kArcBullets = 6, kTerm = 30;
        constexpr float kSpeed = 9, kSweep = 135;
        const float aim = AimDirection();
        for (int i = 0; i < kRingBullets; ++i) Fire(Absolute(SubdivideCircle(aim, kRingBullets, i)), kSpeed);
        // 8 above and 8 below the speed of the ring. Both arcs end at that speed after 30 ticks,
        // and from then on the distances stay as they are.
        for (float startSpeed : {17, 1}) {
            for (int i = 0; i < kArcBullets; ++i)
                Fire(Absolute(SubdivideArc(aim - kSweep / 2, kSweep, kArcBullets + 1, i, true)), startSpeed,
                     New<SpeedChangingBullet>(kSpeed, kTerm));
        }
        return {};
    }
};
CLASS(GraspMasterRing1, Script);
