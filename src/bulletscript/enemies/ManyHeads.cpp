/*
 * Attacks fired from several points of a body, and slower patterns whose bullets steer themselves.
 * The first three scripts loop over ticks and shoot from named transforms or computed offsets,
 * with nothing to follow up once a bullet is out. The spikes and rings go further: the script only
 * launches them, and each bullet's own routine then sticks, turns, aims or circles, on timings
 * that must agree with those of the script. Patterns that leave effects running on the owner stop
 * them when they end and when they are cut short.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// Those who shoot from several places at once, and phantoms.
namespace {
// A pattern without a bank has nobody to sound from and stays silent.
void PostOnOwner(const Bullet& pattern, const char* event) {
    if (AIBulletBank* bank = pattern.BulletBank()) Audio::Post(event, bank->gameObject());
}
}  // namespace

// Two mouths that sway with the body and sweep to and fro.
struct ZevirovOneHead1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 60;
        // The shots are 3 ticks apart, 180 ticks in all, which is four and a half sways of the
        // body.
        for (int i = 0; i < NumBullets; ++i) {
            PostOnOwner(*this, "Play_WPN_earthwormgun_shot_01");
            for (bool left : {true, false}) {
                float spread = static_cast<float>(Random::Range(-20, 20));
                Fire(Offset(GetFrameOffset(left)), Absolute(GetAngle(left) + spread), 7);
            }
            co_await Wait(3);
        }
    }

private:
    // Place and angle are both read from Tick within this cycle, so the mouths stay in step with
    // each other. The cycle divided by the frame time has to match the eight entries of each
    // table.
    static constexpr int kCycleTicks = 40, kFrameTicks = 5;

    Vector2 GetFrameOffset(bool left) const {
        static constexpr IntVector2 kLeft[] = {{13, 30}, {12, 28}, {13, 20}, {12, 12},
                                               {11, 4},  {11, 3},  {9, 4},   {11, 12}};
        static constexpr IntVector2 kRight[] = {{59, 3},  {61, 4},  {62, 11}, {61, 20},
                                                {60, 28}, {58, 31}, {60, 28}, {61, 21}};
        // Tick 23, for example, gives frame 4: the left mouth is then at (11, 4), which is 25
        // pixels left of and 9 below the reference point subtracted next.
        int frame = Tick % kCycleTicks / kFrameTicks;
        return PhysicsEngine::PixelToUnit((left ? kLeft : kRight)[frame] - IntVector2(36, 13));
    }
    float GetAngle(bool left) const {
        constexpr int kOutTicks = 25;
        constexpr float kSweep = 220;
        int tick = Tick % kCycleTicks;
        // Out in 25 ticks, back in the remaining 15, and at 0 again where the cycle wraps, so the
        // sweep has no jump. Ticks 10 and 34 both give 0.4, or 88 degrees: the left mouth then
        // points to 158, the right one to -22.
        float out = tick <= kOutTicks ? static_cast<float>(tick) / kOutTicks
                                      : 1 - static_cast<float>(tick - kOutTicks) / (kCycleTicks - kOutTicks);
        return (left ? 70 : -110) + kSweep * out;
    }
};
CLASS(ZevirovOneHead1, Script);

struct ZevirovTwoHeads1 : Script {
    Routine Top() override {
        constexpr int NumShots = 6;
        for (int i = 0; i < NumShots; ++i) {
            co_await Wait(24);
            // False for shots 0 and 1, true for 2 and 3, false again for 4 and 5. As the sides
            // take turns, each side alternates between plain and shifted arcs.
            const bool offset = i % 4 > 1;
            if (i % 2 == 0) {
                FireArc("2 top left", 70, 150, 8, 4, offset);
                FireArc("2 bottom left", 220, 80, 5, 2, offset);
            } else {
                // Mirror image of the left side: 180 - 70 gives 110, and the sweep changes its
                // sign.
                FireArc("2 top right", 110, -150, 8, 4, offset);
                FireArc("2 bottom right", 320, -80, 5, 2, offset);
            }
        }
        co_await Wait(18);
    }

private:
    // Only one bullet of the arc shows a muzzle flash.
    void FireArc(const char* transform, float startAngle, float sweepAngle, int numBullets, int muzzleIndex,
                 bool offset) {
        // A shifted arc has one bullet fewer, as its shots go into the gaps of the plain one: 7
        // instead of 8, or 4 instead of 5. The muzzle index must stay below the smaller count, or
        // the flash would be missing.
        for (int i = 0; i < numBullets - (offset ? 1 : 0); ++i)
            Fire(Offset(transform), Absolute(SubdivideArc(startAngle, sweepAngle, numBullets, i, offset)), 9,
                 New<Bullet>("", i != muzzleIndex));
    }
};
CLASS(ZevirovTwoHeads1, Script);

// The third eye looks at the player; the others and the mouth spew.
struct HellFaceFire1 : Script {
    Routine Top() override {
        constexpr int kTicks = 150;
        for (int i = 0; i < kTicks; ++i) {
            // Aimed from the eye itself rather than from the centre of the body, so the shot
            // really points at the player.
            if (i % 14 == 0) Fire(Offset("third eye"), Absolute(GetAimDirection("third eye")), kSpeed);
            if (i % 4 == 0) {
                float x = Random::Range(-0.75f, 0.75f), y = Random::Range(-0.25f, 0.25f);
                Fire(Offset(x, y, 0, "mouth"), Absolute(Random::Range(-160.0f, -20.0f)), kSpeed);
            }
            if (i % 7 == 0) {
                // The two ranges mirror each other about the vertical and meet straight up at 90;
                // between them the eyes leave open only the part below, where the mouth fires.
                FireFromEye("left eye", 90, 240);
                FireFromEye("right eye", -60, 90);
            }
            co_await Wait(1);
        }
    }

private:
    static constexpr float kSpeed = 10;

    void FireFromEye(const char* eye, float minAngle, float maxAngle) {
        Vector2 place = Random::InsideUnitCircle() * 0.4f;
        Fire(Offset(place, 0, eye), Absolute(Random::Range(minAngle, maxAngle)), kSpeed);
    }
};
CLASS(HellFaceFire1, Script);

// Spikes stick in the walls, turn round, and leave for the player together.
struct SpikeMaidenSustain1 : Script {
    class SpikeBullet : public Bullet {
    public:
        // The tick is counted on the spike's own clock, which starts when it is fired, not on that
        // of the pattern.
        explicit SpikeBullet(int fireTick) : m_fireTick(fireTick) {}

        Routine Top() override {
            constexpr int kTurnTicks = 30;
            if (Projectile) {
                // Has to be set before the first hit, so that the wall stops the spike without
                // destroying it.
                Projectile->BulletScriptSettings.surviveTileCollisions = true;
                Projectile->specRigidbody()->OnCollision.Add<&SpikeBullet::OnCollision>(this);
            }
            while (Speed > 0) co_await Wait(1);
            // Divides the whole turn by its 30 ticks, so the spike ends up facing straight out of
            // the wall whatever angle it came in at: 150 degrees make 5 a tick.
            const float turnRate = OrvikMathCollege::AbsAngleBetween(m_hitNormal, Direction) / kTurnTicks;
            for (int i = 0; i < kTurnTicks; ++i) {
                Direction = Mathf::MoveTowardsAngle(Direction, m_hitNormal, turnRate);
                co_await Wait(1);
            }
            while (Tick < m_fireTick) co_await Wait(1);
            if (Projectile) {
                // Taken afresh from the projectile at rest, since Launch reckons its direction
                // from Position.
                Position = Projectile->transform()->Position();
                Projectile->spriteAnimator()->Play();
            }
            // Kept fixed while the aim is read anew each tick, so the turn runs evenly from here
            // and still follows a moving player.
            const float startDirection = Direction;
            for (int i = 0; i < kTurnTicks; ++i) {
                Direction = Mathf::LerpAngle(startDirection, AimDirection(), SubdivideRange(0, 1, kTurnTicks, i));
                co_await Wait(1);
            }
            Launch();
            co_await Wait(180);
            Vanish();
        }

        // The collision handler is registered with a plain pointer to this bullet, so it must be
        // gone before the bullet is.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override { StopListening(); }

    private:
        void Launch() {
            if (Projectile) {
                Projectile->spriteAnimator()->StopAndResetFrameToDefault();
                // Walls were survived only to stick in them; from here on the next one ends the
                // flight.
                Projectile->BulletScriptSettings.surviveTileCollisions = false;
            }
            // Aims at a random point within 3 units of the player, so the spikes do not all
            // converge on one spot.
            Direction = ToAngle(BulletManager->PlayerPosition() + Random::InsideUnitCircle() * 3 - Position);
            Speed = Random::Range(6.0f, 9.0f);
        }
        void StopListening() {
            if (Projectile) Projectile->specRigidbody()->OnCollision.Remove<&SpikeBullet::OnCollision>(this);
        }
        // Only the first hit counts, as the handler takes itself off. Speed falling to 0 is what
        // releases Top from its first wait. Hitting another body instead of the wall leaves
        // nothing to stick in, so the spike vanishes.
        void OnCollision(CollisionData* collision) {
            Speed = 0;
            m_hitNormal = ToAngle(collision->Normal);
            PhysicsEngine::PostSliceVelocity = Vector2::Zero();
            StopListening();
            if (collision->OtherRigidbody) Vanish();
        }

        int m_fireTick;
        float m_hitNormal = 0;
    };

    Routine Top() override {
        constexpr int NumWaves = 3, NumBullets = 12, kWaveTicks = 30, kFireTick = 180;
        EndOnBlank = true;
        const float start = RandomAngle();
        for (int wave = 0; wave < NumWaves; ++wave) {
            for (int i = 0; i < NumBullets; ++i)
                Fire(Absolute(SubdivideCircle(start + 10 * wave, NumBullets, i)), 10,
                     New<SpikeBullet>(kFireTick - kWaveTicks * wave));
            co_await Wait(kWaveTicks);
        }
        // Three waves of 30 ticks and these 90 make 180, the moment the spikes are due. The
        // pattern ends there, and they carry on alone.
        co_await Wait(90);
    }
};
CLASS(SpikeMaidenSustain1, Script);

// A slash: an elliptic arc, three bullets deep.
struct PhantomVirereArc1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 19, kDepth = 3;
        constexpr float ArcTime = 15, EllipseA = 2.25f, EllipseB = 1.5f, kSweep = 180;
        AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        // Without an animator the slash goes to the right.
        const bool facesRight = !animator || OrvikMathCollege::AbsAngleBetween(animator->FacingDirection(), 0) < 90;
        const float start = facesRight ? -70 : -110, step = (facesRight ? kSweep : -kSweep) / NumBullets;
        float time = 0;
        for (int i = 0; i < NumBullets; ++i) {
            // Spreads 19 places over about 15 ticks by carrying the remainder. Each place adds
            // 0.79 and every whole tick is waited off: the first needs no wait, the next three
            // need one each, and the fifth shares its tick with the fourth.
            for (time += ArcTime / NumBullets; time > 1; --time) co_await Wait(1);
            const float angle = start + step * i;
            Vector2 place = OrvikMathCollege::GetEllipsePoint({}, EllipseA, EllipseB, angle);
            for (int j = 0; j < kDepth; ++j) {
                float direction = angle + Random::Range(-25.0f, 25.0f);
                // Three bullets leave each place with delays of 0, 9 and 18 ticks; the later ones
                // are also slower by 1 and 2, which stretches the slash in depth.
                Fire(Offset(place), Absolute(direction), Random::Range(10.0f, 14.0f) - j,
                     New<DelayedBullet>("default", 9 * j));
            }
        }
    }
};
CLASS(PhantomVirereArc1, Script);

// Rings that spin and come in on ever wider curves, now from one side, now from the other.
struct PhantomVirereNonReflect1 : Script {
    class RingBullet : public Bullet {
    public:
        RingBullet(float angle, float rotationSpeed) : Bullet("ring"), m_angle(angle), m_rotationSpeed(rotationSpeed) {}

        Routine Top() override {
            constexpr int kHoldTicks = 20, kFlightTicks = 300, kTurnTicks = 65;
            constexpr float RingRadius = 0.55f, RingSpinSpeed = 450;
            ManualControl = true;
            if (Projectile) Projectile->IgnoreTileCollisionsFor(0.6f);
            Vector2 center = Position;
            // The count starts below zero: for 20 ticks the ring only spins in place, then flies
            // for 300 and curves during the first 65 of them.
            for (int i = -kHoldTicks; i < kFlightTicks; ++i) {
                if (i >= 0) {
                    if (i < kTurnTicks) Direction += m_rotationSpeed / 60;
                    UpdateVelocity();
                    // The centre is never a bullet. Each of the five moves its own copy, and since
                    // they share heading, speed and turn, the copies stay together and the ring
                    // holds its shape.
                    center += Velocity / 60;
                }
                // 7.5 degrees a tick, a full turn in 48.
                m_angle += RingSpinSpeed / 60;
                Position = center + DegreesToVector(m_angle, RingRadius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        float m_angle, m_rotationSpeed;
    };

    Routine Top() override {
        constexpr int NumRings = 6, RingDelay = 20;
        co_await Wait(48);
        if (AIAnimator* animator = Animator()) animator->PlayVfx("hover_charge_loop");
        float side = OrvikUtility::RandomBool() ? -1 : 1;
        for (int i = 0; i < NumRings; ++i, side = -side) {
            FireRing(i, side);
            // As long as a ring's hold, so each ring sets off when the next one appears, and the
            // sound after the wait marks the departure.
            co_await Wait(RingDelay);
            PostOnOwner(*this, "Play_BOSS_virere_orb_01");
        }
        co_await Wait(20);
        // Fetched again after the waits instead of being kept from the start.
        if (AIAnimator* animator = Animator()) {
            animator->StopVfx("hover_charge_loop");
            animator->PlayVfx("hover_charge_end");
        }
        co_await Wait(40);
    }

    // The charge effect loops until told to stop, and a pattern cut short never reaches the stop
    // in Top.
    void OnForceEnded() override {
        if (AIAnimator* animator = Animator()) animator->StopVfx("hover_charge_loop");
    }

private:
    void FireRing(int ring, float side) {
        constexpr int NumBulletsPerRing = 5;
        constexpr float DeltaStartAim = 10, StartSpeed = 10, SpeedIncrease = 2;
        constexpr float RotationSpeed = 45, RotationSpeedIncrease = 10;
        // The start is turned to one side, and the curve has the opposite sign, so each ring
        // swings out and comes back across the player's line. Ring 0 starts 10 degrees off and
        // turns back about 60; ring 5 starts 60 off and turns back about 114.
        const float direction = AimDirection() + side * DeltaStartAim * (ring + 1);
        const float rotationSpeed = -side * (RotationSpeed + RotationSpeedIncrease * (ring + 1));
        for (int i = 0; i < NumBulletsPerRing; ++i) {
            Ref<Bullet> bullet = New<RingBullet>(SubdivideCircle(0, NumBulletsPerRing, i), rotationSpeed);
            Fire(Absolute(direction), StartSpeed + SpeedIncrease * ring, bullet);
            if (bullet->Projectile) bullet->Projectile->IgnoreTileCollisionsFor(1);
        }
    }
    AIAnimator* Animator() const { return BulletBank() ? BulletBank()->aiAnimator() : nullptr; }
};
CLASS(PhantomVirereNonReflect1, Script);
