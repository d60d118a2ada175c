/*
 * Six attacks for one boss: grenades at and around the player, a full turn of rifle fans, a
 * five-shot blast, a two-handed spray, a floor heated in stripes, and cogs thrown by a crowd. Most
 * of them read the player's place or movement again between waits, so later shots answer what he
 * has done since. The last two depend on a SleepingCrowd in the scene: the floor spares the
 * squares it rules out, and the throws stop without it.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/BurningSquares.h"
#include "bulletscript/LobbedBullet.h"
#include "combat/shots/ArcProjectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "world/SleepingCrowd.h"

using namespace Orvik::BulletScript;

// The hunter who was sent for the robot.

// One grenade for the player, and four around him: where he runs to, and about him at the same distance.
struct BossFinalRobotGrenades1 : Script {
    static constexpr int NumBullets = 4;

    Routine Top() override {
        constexpr int kTicksBetween = 6;
        const AIBulletBankEntry* entry = BulletBank()->GetBullet("grenade");
        // Read from the bank's own object, because the leading distance is needed before any
        // grenade of the ring exists. The bank must hold a "grenade" entry with an ArcProjectile.
        const float flight = entry->BulletObject->GetComponent<ArcProjectile>()->GetTimeInFlight();
        Throw(BulletManager->PlayerPosition(), 0);
        for (int i = 0; i < NumBullets; ++i) {
            co_await Wait(kTicksBetween);
            constexpr float kStandingStill = 0.5f, kIdleDistance = 5, kMiss = 12.5f;
            const Vector2 velocity = BulletManager->PlayerVelocity();
            const bool isRunning = velocity.Magnitude() > kStandingStill;
            const float way = isRunning ? Vector2Extensions::ToAngle(velocity) : RandomAngle();
            // How far he gets during the flight: at speed 6 and 1.5 seconds, 9 units. A player who
            // stands counts as moving at 5, so the ring doesn't shrink onto him.
            const float distance = (isRunning ? velocity.Magnitude() : kIdleDistance) * flight;
            // The first grenade goes straight ahead of him, the others at quarter turns from
            // there. Each one works from his velocity at that moment, and for a standing player
            // from a new random angle.
            const Vector2 around = OrvikMathCollege::DegreesToVector(SubdivideCircle(way, NumBullets, i), distance);
            Throw(BulletManager->PlayerPosition() + around, i ? Random::Range(-kMiss, kMiss) : 0);
        }
    }

private:
    void Throw(Vector2 target, float miss) {
        Ref<Bullet> grenade = New<Bullet>("grenade");
        // The miss only turns the direction of the shot; AdjustSpeedToHit still gets the true
        // target.
        Fire(Absolute(Vector2Extensions::ToAngle(target - Position) + miss), 1, grenade);
        auto* projectile = As<ArcProjectile>(grenade->Projectile.Get());
        if (!projectile) return;
        projectile->AdjustSpeedToHit(target);
        projectile->ImmuneToSustainedBlanks = true;
    }
};
CLASS(BossFinalRobotGrenades1, Script);

// Once around him with the rifle; each fan opens while he turns on.
struct BossFinalRobotM16 : Script {
    // A float although it is a count, so that the divisions by it below keep their fractions.
    static constexpr float NumBullets = 23, ShotVariance = 6, EllipseA = 2.92f, EllipseB = 2.03f;
    static constexpr int ArcTime = 54;

    Routine Top() override {
        constexpr int kHalfFan = 2, kTicksBetween = 10;
        co_await Wait(5);
        float elapsed = 0;
        for (int i = 0; i < static_cast<int>(NumBullets); ++i) {
            // Starts straight below him and goes clockwise by 360 / 23, about 15.7 degrees.
            const float angle = -90 - 360 / NumBullets * static_cast<float>(i);
            // 54 / 23 is about 2.35 ticks per fan: the first waits two and leaves 0.35 for the
            // next, so the turn keeps its length in spite of whole ticks.
            for (elapsed += ArcTime / NumBullets; elapsed > 1; --elapsed) co_await Wait(1);
            const Vector2 muzzle = OrvikMathCollege::GetEllipsePoint({}, EllipseA, EllipseB, angle);
            // Five shots from one muzzle point, from -12 to 12 degrees, with delays of 0, 10, 20,
            // 30 and 40 ticks.
            for (int j = -kHalfFan; j <= kHalfFan; ++j)
                Fire(Offset(muzzle), Absolute(angle + ShotVariance * static_cast<float>(j)), 12,
                     New<DelayedBullet>(j == -kHalfFan ? "default_vfx" : "default", kTicksBetween * (j + kHalfFan)));
        }
    }
};
CLASS(BossFinalRobotM16, Script);

struct BossFinalRobotTerminatorShotgun1 : Script {
    Routine Top() override {
        constexpr float kSpread = 6, kFast = 9, kSlow = 5;
        // Kind 0 is a slow fan and kind 2 the arrow; whatever else is drawn gives the fast fan.
        const int kind = Random::Range(0, 4);
        const bool isAhead = kind == 2;  // of a running player, in the shape of an arrow
        const float ahead = isAhead ? GetAimDirection(1, kFast) : 0;
        for (int i = -2; i <= 2; ++i) {
            const float aside = kSpread * static_cast<float>(i);
            // The arrow's middle shot flies at 10 and the others at 9.5 and 9, so the outer ones
            // fall behind. The plain fans keep one speed throughout.
            if (isAhead)
                Fire(Absolute(ahead + aside), 10 - 0.5f * static_cast<float>(std::abs(i)));
            else
                Fire(Aim(aside), kind == 0 ? kSlow : kFast);
        }
        return {};
    }
};
CLASS(BossFinalRobotTerminatorShotgun1, Script);

// Each hand sprays its own side of the room, or at the player; every third burst is aimed.
struct BossFinalRobotUzi1 : Script {
    static constexpr int NumBullets = 70;
    float NarrowAngle = 60, NarrowAngleChance = 0.5f;

    Routine Top() override {
        constexpr int kTicksBetween = 4, kAimedEvery = 3;
        for (int i = 0; i < NumBullets; ++i) {
            // Both ranges are 230 degrees wide, the left one around 180 and the right one around
            // 0. They overlap above and below him, which leaves no gap between the hands.
            Spray(kLeft, 65, 295);
            Spray(kRight, -115, 115);
            if (i % kAimedEvery == 0) {
                // The hands take turns at the aimed shot: left at i = 0, right at 3, left at 6. It
                // comes on top of the two sprayed ones.
                const char* hand = i % (2 * kAimedEvery) ? kRight : kLeft;
                Fire(Offset(hand), Absolute(GetAimDirection(hand)), kSpeed);
            }
            co_await Wait(kTicksBetween);
        }
    }

private:
    static constexpr float kSpeed = 12;
    static constexpr const char *kLeft = "left hand shoot point", *kRight = "right hand shoot point";

    void Spray(const char* hand, float from, float to) {
        const bool isNarrow = Random::Value() < NarrowAngleChance;
        const float direction =
            isNarrow ? GetAimDirection(hand) + Random::Range(-NarrowAngle, NarrowAngle) : Random::Range(from, to);
        Fire(Offset(hand), Absolute(direction), kSpeed);
    }
};
CLASS(BossFinalRobotUzi1, Script);

// The hall is heated from below, in stripes as wide as he is. Nothing happens to those who watch.
struct BossFinalRobotFloorHeating1 : BurningSquares {
protected:
    int Beats() const override { return 5; }
    // Rows 0 and 1 burn on even beats, rows 2 and 3 on odd ones, and so on in pairs.
    bool IsLit(int, int row, int beat) const override { return (row / 2 + beat) % 2 == 0; }
    bool IsFree(Vector2 place) const override {
        const auto* crowd = FindFirst<SleepingCrowd>();
        // Without a crowd, no square is held back.
        return !crowd || crowd->LeavesOpen(place);
    }
    int ColorOf(int, int) const override { return 4; }
};
CLASS(BossFinalRobotFloorHeating1, Script);

// The sleepers take his side, and throw what they have at hand: their eyes flash, and then it comes in a high arc.
struct BossFinalRobotCrowd1 : Script {
    class Cog : public LobbedBullet {
    public:
        explicit Cog(Vector2 goal) : LobbedBullet("cog", goal, 60, 4) {}

        // Its teeth fly off.
        Routine Top() override {
            constexpr int kTeeth = 6;
            TakeOff();
            // The teeth start where the cog has come down, so they must wait for the flight and be
            // fired before it vanishes. They leave 60 degrees apart from a random first angle.
            co_await FlyUntil(m_flightTime);
            const float first = RandomAngle();
            for (int i = 0; i < kTeeth; ++i) Fire(Absolute(SubdivideCircle(first, kTeeth, i)), 6);
            Vanish();
        }
    };

    Routine Top() override {
        constexpr int kThrows = 4, kThrowers = 4, kWarning = 30, kPause = 15;
        EndOnBlank = true;
        for (int i = 0; i < kThrows; ++i) {
            // Found again for each throw, as the crowd may have gone during the waits; the attack
            // then ends early.
            const auto* crowd = FindFirst<SleepingCrowd>();
            if (!crowd || !BulletBank()) co_return;
            // Kept over the warning, so the cogs come from the very faces that flashed. There may
            // be fewer than four, which is why the loop below goes by the size.
            const std::vector<Vector2> faces = crowd->FacesNear(BulletManager->PlayerPosition(), kThrowers);
            for (Vector2 face : faces) BulletBank()->aiAnimator()->PlayVfx("crowd", {}, {}, face);
            co_await Wait(kWarning);
            for (size_t thrower = 0; thrower < faces.size(); ++thrower) Throw(faces[thrower], thrower == 0);
            co_await Wait(kPause);
        }
        co_await Wait(kWarning);
    }

private:
    // The first one at the player, the others round him.
    void Throw(Vector2 face, bool isAimed) {
        constexpr float kMiss = 5;
        const Vector2 aside = isAimed ? Vector2() : Random::InsideUnitCircle() * kMiss;
        // Read at the throw and not at the flash, so moving during the warning moves the goal too.
        const Vector2 goal = BulletManager->PlayerPosition() + aside;
        // A goal inside a wall gets neither mark nor cog, so a volley can be smaller than the
        // flashes promised.
        if (IsPointInTile(goal)) return;
        BulletBank()->aiAnimator()->PlayVfx("landing", {}, {}, goal);
        Fire(Offset::OverridePosition(face), New<Cog>(goal));
    }
};
CLASS(BossFinalRobotCrowd1, Script);
