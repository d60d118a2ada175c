/*
 * Fires the shots of a pair of bosses: aimed fans, full rings, a sweep, tridents, and a last group
 * that splits two jobs between the brothers or gives both to one. The fans share FireFan, and the
 * last group combines two helpers from a common base. Scripts with pauses are coroutines, while
 * those that fire everything at once are plain functions and return an empty Routine. Rings and
 * tridents take their angle once per volley, so that the bullets keep their shape.
 */
#include "bulletscript/BulletLite.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"

using namespace Orvik::BulletScript;

// The twin brothers.

// Two gaps to slip through, and then none.
class RizozaRuduAngryAttack1 : public Script {
public:
    Routine Top() override {
        constexpr int kPause = 40;
        // The fans interlock: five at -40, -20, 0, 20 and 40 degrees, then four at -30, -10, 10
        // and 30 in their gaps, and at last nine, 10 degrees apart, on all of these lines. A
        // change to one count or gap breaks this unless the others follow.
        FireFan(5, 20);
        co_await Wait(kPause);
        FireFan(4, 20);
        co_await Wait(kPause);
        FireFan(9, 10);
    }

protected:
    void FireFan(int bullets, float gap) {
        // An odd count puts a bullet on the aim itself, an even one leaves the player between two:
        // of 4 bullets with a gap of 20, i = 1 flies at (1 - 1.5) * 20 = -10. The half needs float
        // division, or even fans would be lopsided.
        for (int i = 0; i < bullets; ++i)
            Fire(Aim((static_cast<float>(i) - static_cast<float>(bullets - 1) / 2) * gap), 10,
                 New<Bullet>("angrybullet"));
    }
};
CLASS(RizozaRuduAngryAttack1, Script);

// While the other brother shoots, too.
struct RizozaRuduFans1 : RizozaRuduAngryAttack1 {
    Routine Top() override {
        constexpr int kPause = 50;
        // Even first, at -36, -12, 12 and 36, so the first fan passes a player who stands still,
        // and the second has a bullet right on the aim.
        FireFan(4, 24);
        co_await Wait(kPause);
        FireFan(5, 24);
    }
};
CLASS(RizozaRuduFans1, RizozaRuduAngryAttack1);

struct RizozaRuduJumpBurst1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 12;
        float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<Bullet>("jump", true));
        return {};
    }
};
CLASS(RizozaRuduJumpBurst1, Script);

// A ring, and a second one that hesitates.
struct RizozaRuduJumpBurst2 : Script {
    Routine Top() override {
        constexpr int NumFastBullets = 18, NumSlowBullets = 9, kTerm = 75;
        constexpr float kSpeed = 9;
        float start = RandomAngle();
        for (int i = 0; i < NumFastBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumFastBullets, i)), kSpeed, New<Bullet>("jump", true));
        // The fast bullets are 20 degrees apart and the slow ones 40. Ten degrees further on, each
        // slow one sits in the middle between two fast ones, in every other opening.
        for (int i = 0; i < NumSlowBullets; ++i)
            Fire(Absolute(SubdivideCircle(start + 10, NumSlowBullets, i)), 0,
                 New<SpeedChangingBullet>("jump", kSpeed, kTerm, -1, true));
        return {};
    }
};
CLASS(RizozaRuduJumpBurst2, Script);

// Follows the player around the brother.
struct RizozaRuduSweepAttack1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 15;
        constexpr float ArcDegrees = 60;
        const Vector2 velocity = BulletManager->PlayerVelocity();
        // AimDirection() + 90 points counter-clockwise around the brother. A player to the right
        // who runs down moves at -90, which is 180 degrees from that, so the sweep goes clockwise,
        // from +30 to -30. A player at rest has no direction to compare, hence the length test,
        // and gets the counter-clockwise sweep.
        const bool isClockwise = velocity.SqrMagnitude() >= 1e-10f &&
                                 OrvikMathCollege::AbsAngleBetween(AimDirection() + 90, ToAngle(velocity)) > 90;
        const float arc = isClockwise ? -ArcDegrees : ArcDegrees;
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Aim(SubdivideArc(-arc / 2, arc, NumBullets, i)), 10);
            co_await Wait(6);
        }
    }
};
CLASS(RizozaRuduSweepAttack1, Script);

// Three prongs, three times; the second time at where the player will be.
struct RizozaRuduTridentAttack1 : Script {
    Routine Top() override {
        constexpr int kVolleys = 3;
        constexpr float kSpeed = 9, kOuterSpeed = 9.5f;
        for (int i = 0; i < kVolleys; ++i) {
            // Read once per volley, so the prongs stay exactly 10 degrees apart.
            float direction = i % 2 == 1 ? GetAimDirection(1, 10) : AimDirection();
            // Even measured along the middle line the outer prongs lead, as 9.5 * cos(10) is about
            // 9.36 against 9.
            Fire(Absolute(direction - 10), kOuterSpeed);
            Fire(Absolute(direction), kSpeed);
            Fire(Absolute(direction + 10), kOuterSpeed);
            co_await Wait(35);
        }
    }
};
CLASS(RizozaRuduTridentAttack1, Script);

// What the two do for each other. Whoever is left does both.
struct RizozaRuduTwinScript : Script {
protected:
    // Two rings that nearly come to rest, and hang in the air like what a shaker strews.
    void Strew() {
        constexpr int kBullets = 14, kTerm = 50, kStay = 240;
        constexpr float kDrift = 1.8f;
        const float start = RandomAngle();
        // Both rings are given the same drift and term, so the one that starts at 9 gets farther
        // out than the one at 5. They share a start angle, and the last argument of
        // SubdivideCircle is true for the fast ring only.
        for (float speed : {5.0f, 9.0f})
            for (int i = 0; i < kBullets; ++i)
                Fire(Absolute(SubdivideCircle(start, kBullets, i, 1, speed > 5)), speed,
                     New<SpeedChangingBullet>("jump", kDrift, kTerm, kStay, true));
    }
    // The trident's prongs, each a row that strings out.
    void FireRows() {
        constexpr int kRow = 4;
        const float direction = AimDirection();
        // The four of a row leave together at 7, 6.4, 5.8 and 5.2, so neighbours are 0.6 units
        // further apart with each second.
        for (float side : {-18.0f, 0.0f, 18.0f})
            for (int i = 0; i < kRow; ++i) Fire(Absolute(direction + side), 7 - 0.6f * static_cast<float>(i));
    }
};

struct RizozaRuduShake1 : RizozaRuduTwinScript {
    Routine Top() override {
        Strew();
        return {};
    }
};
CLASS(RizozaRuduShake1, Script);

// Through what the other brother has strewn.
struct RizozaRuduRows1 : RizozaRuduTwinScript {
    Routine Top() override {
        constexpr int kVolleys = 3;
        // FireRows aims anew at each call, so the volleys follow the player.
        for (int i = 0; i < kVolleys; ++i) {
            FireRows();
            co_await Wait(40);
        }
    }
};
CLASS(RizozaRuduRows1, Script);

struct RizozaRuduBoth1 : RizozaRuduTwinScript {
    Routine Top() override {
        constexpr int kVolleys = 2;
        Strew();
        // The wait comes first here, unlike in the rows alone, so that the rings have time to
        // spread: the rows leave at ticks 45 and 90.
        for (int i = 0; i < kVolleys; ++i) {
            co_await Wait(45);
            FireRows();
        }
    }
};
CLASS(RizozaRuduBoth1, Script);
