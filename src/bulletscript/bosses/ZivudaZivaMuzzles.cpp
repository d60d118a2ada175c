/*
 * Fires the king's volleys from fixed points around it, in three families of script. The directed
 * ones hand a table of six shots to one shared routine, which fires them one after another; a
 * marker base class selects their hard variant. The quad and homing ones walk the whole muzzle
 * table in a single tick, and their bullets then run routines of their own. Muzzle angles count
 * from straight down and absolute ones from the right, so each shot from a muzzle takes off 90
 * degrees.
 */
#include "bulletscript/Bullet.h"
#include "core/Vector2Extensions.h"

using namespace Orvik::BulletScript;

// The king on the throne: volleys from the gun muzzles around it.
namespace {

struct Muzzle {
    float x, y, direction;  // 0 fires straight down
};

// Not quite symmetric: the muzzles on the right lie a little further out.
constexpr Muzzle kMuzzles[] = {
    {-1.25f, -0.75f, 0},          {-1.3125f, -0.4375f, -15}, {-1.5f, -0.1875f, -30},      {-1.75f, 0.25f, -45},
    {-2.125f, 1.3125f, -67.5f},   {-2.125f, 1.3125f, -90},   {-2.125f, 1.3125f, -112.5f}, {-2.0625f, 2.375f, -135},
    {-0.8125f, 3.1875f, -157.5f}, {0.0625f, 3.5625f, 180},   {0.9375f, 3.1875f, 157.5f},  {2.125f, 2.375f, 135},
    {2.1875f, 1.3125f, 112.5f},   {2.1875f, 1.3125f, 90},    {2.1875f, 1.3125f, 67.5f},   {1.875f, 0.25f, 45},
    {1.625f, -0.1875f, 30},       {1.4275f, -0.4375f, 15},   {1.375f, -0.75f, 0},
};

}  // namespace

// Carries no data: a pattern is hard if its class also inherits this. The virtual destructor makes
// the type polymorphic, so that it can be looked for at run time from an otherwise unrelated base.
struct ZivudaZivaDirectedFireHard {
    virtual ~ZivudaZivaDirectedFireHard() = default;
};

class ZivudaZivaDirectedFire : public Script {
public:
    Routine Top() override = 0;

protected:
    bool IsHard() const { return Is<ZivudaZivaDirectedFireHard>(this); }

    void DirectedShots(float x, float y, float direction) {
        // A muzzle angle of 0 becomes -90, which is down; -90 becomes -180, which is left; 90
        // becomes 0, which is right.
        float angle = direction - 90 + (IsHard() ? 15 : 0);
        float speed = IsHard() ? 16 : 12;
        Fire(Offset(x, y), Absolute(angle), speed, New<Bullet>("directedfire"));
        if (IsHard()) Fire(Offset(x, y), Absolute(angle + 30), speed, New<Bullet>("directedfire"));
    }

    // The table comes by value, because the Top methods below are plain functions that return this
    // coroutine: a reference to their temporary would dangle as soon as they had returned.
    Routine FireFrom(std::array<Muzzle, 6> shots) {
        co_await Wait(10);
        for (int i = 0; i < 6; ++i) {
            DirectedShots(shots[i].x, shots[i].y, shots[i].direction);
            // The longer pause after the third shot parts the six into two groups of three. Hard
            // waits are two thirds as long, 4 and 8 ticks, so the last shot leaves 34 ticks after
            // the start instead of 46.
            int pause = i == 2 ? 12 : 6;
            if (i < 5) co_await Wait(IsHard() ? pause * 2 / 3 : pause);
        }
    }
};

struct ZivudaZivaDirectedFireLeft : ZivudaZivaDirectedFire {
    Routine Top() override {
        // From the top muzzle to the lowest, the first three spread 8 degrees to either side of
        // straight left, the last three only 4.
        return FireFrom({{{-2.0625f, 2.375f, -98},
                          {-2.125f, 1.3125f, -90},
                          {-1.75f, 0.25f, -82},
                          {-2.0625f, 2.375f, -94},
                          {-2.125f, 1.3125f, -90},
                          {-1.75f, 0.25f, -86}}});
    }
};

struct ZivudaZivaDirectedFireRight : ZivudaZivaDirectedFire {
    Routine Top() override {
        return FireFrom({{{2.125f, 2.375f, 98},
                          {2.1875f, 1.3125f, 90},
                          {1.875f, 0.25f, 82},
                          {2.125f, 2.375f, 94},
                          {2.1875f, 1.3125f, 90},
                          {1.875f, 0.25f, 86}}});
    }
};

struct ZivudaZivaDirectedFireDownLeft : ZivudaZivaDirectedFire {
    Routine Top() override {
        return FireFrom({{{-1.3125f, -0.4375f, -24},
                          {-1.5f, -0.1875f, -34},
                          {-1.75f, 0.25f, -44},
                          {-1.3125f, -0.4375f, -28},
                          {-1.5f, -0.1875f, -34},
                          {-1.75f, 0.25f, -42}}});
    }
};

struct ZivudaZivaDirectedFireDownRight : ZivudaZivaDirectedFire {
    Routine Top() override {
        // This mirrors the places of the down-left table but not its order: it starts at the outer
        // muzzle, so both tables turn clockwise as they fire.
        return FireFrom({{{1.875f, 0.25f, 44},
                          {1.625f, -0.1875f, 34},
                          {1.4275f, -0.4375f, 24},
                          {1.875f, 0.25f, 42},
                          {1.625f, -0.1875f, 34},
                          {1.4275f, -0.4375f, 28}}});
    }
};

// The hard variants add nothing but the marker: the first base brings the shots, the second makes
// IsHard() true.
struct ZivudaZivaDirectedFireLeftHard : ZivudaZivaDirectedFireLeft, ZivudaZivaDirectedFireHard {};
struct ZivudaZivaDirectedFireRightHard : ZivudaZivaDirectedFireRight, ZivudaZivaDirectedFireHard {};
struct ZivudaZivaDirectedFireDownLeftHard : ZivudaZivaDirectedFireDownLeft, ZivudaZivaDirectedFireHard {};
struct ZivudaZivaDirectedFireDownRightHard : ZivudaZivaDirectedFireDownRight, ZivudaZivaDirectedFireHard {};

CLASS(ZivudaZivaDirectedFire, Script);
CLASS(ZivudaZivaDirectedFireLeft, ZivudaZivaDirectedFire);
CLASS(ZivudaZivaDirectedFireRight, ZivudaZivaDirectedFire);
CLASS(ZivudaZivaDirectedFireDownLeft, ZivudaZivaDirectedFire);
CLASS(ZivudaZivaDirectedFireDownRight, ZivudaZivaDirectedFire);
CLASS(ZivudaZivaDirectedFireLeftHard, ZivudaZivaDirectedFireLeft);
CLASS(ZivudaZivaDirectedFireRightHard, ZivudaZivaDirectedFireRight);
CLASS(ZivudaZivaDirectedFireDownLeftHard, ZivudaZivaDirectedFireDownLeft);
CLASS(ZivudaZivaDirectedFireDownRightHard, ZivudaZivaDirectedFireDownRight);

// Lines of four bullets from all muzzles at once; the hard ones split.
struct ZivudaZivaQuadShot1 : Script {
    class QuadBullet : public Bullet {
    public:
        QuadBullet(bool isHard, int index) : Bullet("quad"), m_isHard(isHard), m_index(index) {}

        Routine Top() override {
            // This is not awaited, so the bullet gains speed while the waits below run. Both
            // branches wait 120 ticks in all, as long as the change of speed takes.
            ChangeSpeed(10, 120);
            if (!m_isHard) {
                co_await Wait(120);
            } else {
                co_await Wait(30);
                // Odd bullets go to the left of their heading and even ones to the right, so a
                // line of four opens into two pairs.
                PushAside(m_index % 2 == 1 ? 1.75f : -1.75f);
                co_await Wait(90);
            }
            Vanish();
        }

    private:
        // Adds a sideways speed to the present velocity and turns the sum back into direction and
        // speed. A bullet at speed 6 pushed by 1.75 goes on at 6.25, about 16 degrees off its old
        // course.
        void PushAside(float speed) {
            // Brings Velocity up to date with the changing Speed before it is used.
            UpdateVelocity();
            Vector2 velocity = Velocity + Rotate(Vector2(0, speed), Direction);
            Direction = ToAngle(velocity);
            Speed = velocity.Magnitude();
        }

        bool m_isHard;
        int m_index;
    };

    Routine Top() override {
        co_await Wait(10);
        for (const Muzzle& muzzle : kMuzzles) QuadShot(muzzle.x, muzzle.y, muzzle.direction);
    }

private:
    // Defined below the hard type, which has to be declared before it can be asked for.
    bool IsHard() const;
    void QuadShot(float x, float y, float direction) {
        // All four leave in one tick at speeds 9, 7.5, 6 and 4.5, so they draw apart into a line
        // by themselves.
        for (int i = 0; i < 4; ++i)
            Fire(Offset(x, y), Absolute(direction - 90), 9 - 1.5f * i, New<QuadBullet>(IsHard(), i));
    }
};
struct ZivudaZivaQuadShotHard1 : ZivudaZivaQuadShot1 {};

CLASS(ZivudaZivaQuadShot1, Script);
CLASS(ZivudaZivaQuadShotHard1, ZivudaZivaQuadShot1);

bool ZivudaZivaQuadShot1::IsHard() const { return Is<ZivudaZivaQuadShotHard1>(this); }

// Bullets that turn towards the player twice and split at the second turn.
struct ZivudaZivaHomingBurst1 : Script {
    class HomingBullet : public Bullet {
    public:
        HomingBullet() : Bullet("homing") {}

        Routine Top() override {
            co_await Wait(10);
            Direction = AimDirection();
            co_await Wait(90);
            Direction = AimDirection();
            // The two new bullets leave 60 degrees to either side of the player; this one flies on
            // at the player's place of that moment.
            Fire(Aim(60), 7, New<Bullet>("homingBurst"));
            Fire(Aim(-60), 7, New<Bullet>("homingBurst"));
            co_await Wait(600);
            Vanish();
        }
    };

    Routine Top() override {
        co_await Wait(10);
        for (const Muzzle& muzzle : kMuzzles) HomingShot(muzzle.x, muzzle.y, muzzle.direction);
    }

private:
    void HomingShot(float x, float y, float direction) {
        Fire(Offset(x, y), Absolute(direction - 90), 9, New<HomingBullet>());
    }
};
CLASS(ZivudaZivaHomingBurst1, Script);
