/*
 * Fires the dragon's hand guns: single volleys for the glocks and endless streams for the Mac10s.
 * The glock scripts share a base class that tells whether the hand points down and fires the ring
 * for when it doesn't. Their Top asks virtual methods for the bullet name and the hard mode, so
 * one Top serves both hands and both difficulties through a small template. The Mac10 scripts loop
 * with short random waits, and the second leaves bullets behind that run a routine of their own.
 */
#include "bulletscript/BulletLite.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::AbsAngleBetween;

// The dragon: what it fires with its hands.
namespace {
constexpr float kDown = -90;

// A hand that points down fires in a fan, otherwise all around.
class GlockPattern : public Script {
protected:
    // FireRing adds "_spin" to this name, so each name returned here needs a spinning bullet
    // beside the plain one.
    virtual std::string BulletName() const { return "glock"; }
    virtual bool IsHard() const { return false; }

    bool PointsDown() const {
        // Brought into the range of -180 to 180 first, so that a hand at 270 degrees counts as
        // -90. The hand may be off by less than one degree.
        const float angle = OrvikMathCollege::ClampAngle180(Direction);
        return angle > kDown - 1 && angle < kDown + 1;
    }

    // Gathers speed within a second.
    void FireSlowly(float angle, const std::string& bankName, float speed) {
        Fire(Absolute(angle), 1, New<SpeedChangingBullet>(bankName, speed, 60));
    }

    void FireRing() {
        constexpr int kBullets = 12;
        const std::string spinning = BulletName() + "_spin";
        const float start = RandomAngle();
        for (int i = 0; i < kBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, kBullets, i)), 9, New<Bullet>(spinning));
        // The hard ring starts at speed 1 and so follows behind the first. A circle has as many
        // gaps as bullets, so the count stays at 12, unlike in an arc.
        for (int i = 0; IsHard() && i < kBullets; ++i)
            FireSlowly(SubdivideCircle(start, kBullets, i, 1, true), spinning, 9);
        // The ring starts at a random angle and may miss the player, so one plain bullet is aimed.
        Fire(Absolute(AimDirection()), 9, New<Bullet>(BulletName()));
    }
};
}  // namespace

struct VivOdiGlockDirected1 : GlockPattern {
    Routine Top() override {
        constexpr int kBullets = 8;
        constexpr float kStart = -170, kSweep = 160;
        if (!PointsDown()) {
            FireRing();
            return {};
        }
        for (int i = 0; i < kBullets; ++i)
            Fire(Absolute(SubdivideArc(kStart, kSweep, kBullets, i)), 9, New<Bullet>(BulletName()));
        // IsHard stands in the loop's condition, so the loop does nothing in normal mode. Eight
        // bullets in an arc leave seven gaps to fill.
        for (int i = 0; IsHard() && i < kBullets - 1; ++i)
            FireSlowly(SubdivideArc(kStart, kSweep, kBullets, i, true), BulletName(), 9);
        const float aim = AimDirection();
        // A hand that points down doesn't shoot above the horizontal: an aim of -30 is 60 degrees
        // from down and fires, while 45 is 135 away and doesn't.
        if (AbsAngleBetween(aim, kDown) <= 90) Fire(Absolute(aim), 9, New<Bullet>(BulletName()));
        return {};
    }
};

struct VivOdiGlockDirected2 : GlockPattern {
    Routine Top() override {
        constexpr int kBullets = 13;
        constexpr float kSweep = 90;
        const float aim = AimDirection();
        // A hand that doesn't point down still fires the fan if the player is less than 45 degrees
        // from straight below.
        if (!PointsDown() && AbsAngleBetween(aim, kDown) >= 45) {
            FireRing();
            // The co_return makes this Top a coroutine though it never waits, so a plain return
            // isn't allowed in it.
            co_return;
        }
        // The fan's middle lies halfway between the aim and straight down. An aim of -60 gives a
        // middle of -75 and a fan from -120 to -30.
        const float start = (aim + kDown) / 2 - kSweep / 2;
        // The bullets start at mixed speeds and all reach 11 after 60 ticks, so the ragged front
        // keeps its shape from then on.
        for (int i = 0; i < kBullets; ++i)
            Fire(Absolute(SubdivideArc(start, kSweep, kBullets, i)), Random::Range(6, 11),
                 New<SpeedChangingBullet>(BulletName(), 11, 60));
        Fire(Absolute(aim), 11, New<SpeedChangingBullet>(BulletName(), 11, 60));
        if (!IsHard()) co_return;
        // Uses the same angles as the first fan. What sets it apart is the start at speed 1 and
        // the mixed final speeds.
        for (int i = 0; i < kBullets; ++i)
            FireSlowly(SubdivideArc(start, kSweep, kBullets, i), BulletName(), Random::Range(9, 12));
        FireSlowly(aim, BulletName(), 11);
    }
};

CLASS(VivOdiGlockDirected1, Script);
CLASS(VivOdiGlockDirected2, Script);

// The hands have bullets of their own.
template <class Family, bool isLeft, bool isHard = false>
struct GlockOfHand : Family {
    // Overrides the name used by the Top and FireRing of the family, which therefore need no code
    // for either hand.
    std::string BulletName() const override { return isLeft ? "glockLeft" : "glockRight"; }
    bool IsHard() const override { return isHard; }
};
// The first flag chooses the left hand and the second the hard mode, which is off when left out.
struct VivOdiGlockDirectedLeft1 : GlockOfHand<VivOdiGlockDirected1, true> {};
struct VivOdiGlockDirectedHardLeft1 : GlockOfHand<VivOdiGlockDirected1, true, true> {};
struct VivOdiGlockDirectedRight1 : GlockOfHand<VivOdiGlockDirected1, false> {};
struct VivOdiGlockDirectedHardRight1 : GlockOfHand<VivOdiGlockDirected1, false, true> {};
struct VivOdiGlockDirectedLeft2 : GlockOfHand<VivOdiGlockDirected2, true> {};
struct VivOdiGlockDirectedHardLeft2 : GlockOfHand<VivOdiGlockDirected2, true, true> {};
struct VivOdiGlockDirectedRight2 : GlockOfHand<VivOdiGlockDirected2, false> {};
struct VivOdiGlockDirectedHardRight2 : GlockOfHand<VivOdiGlockDirected2, false, true> {};

CLASS(VivOdiGlockDirectedLeft1, VivOdiGlockDirected1);
CLASS(VivOdiGlockDirectedHardLeft1, VivOdiGlockDirected1);
CLASS(VivOdiGlockDirectedRight1, VivOdiGlockDirected1);
CLASS(VivOdiGlockDirectedHardRight1, VivOdiGlockDirected1);
CLASS(VivOdiGlockDirectedLeft2, VivOdiGlockDirected2);
CLASS(VivOdiGlockDirectedHardLeft2, VivOdiGlockDirected2);
CLASS(VivOdiGlockDirectedRight2, VivOdiGlockDirected2);
CLASS(VivOdiGlockDirectedHardRight2, VivOdiGlockDirected2);

struct VivOdiGlockRicochet1 : GlockPattern {
    Routine Top() override {
        constexpr int kBullets = 8;
        if (!PointsDown()) {
            // The fan follows the hand here, where the other glock scripts would fire a ring.
            for (int i = 0; i < kBullets; ++i)
                Fire(Relative(SubdivideArc(-45, 90, kBullets, i)), 9, New<Bullet>("ricochet"));
            return {};
        }
        for (int i = 0; i < kBullets; ++i)
            Fire(Absolute(SubdivideArc(-170, 160, kBullets, i)), 9, New<Bullet>("ricochet"));
        const float aim = AimDirection();
        if (AbsAngleBetween(aim, kDown) <= 90) Fire(Absolute(aim), 9, New<Bullet>("ricochet"));
        return {};
    }
};
CLASS(VivOdiGlockRicochet1, Script);

// Both last until they are stopped.
struct VivOdiMac10Burst1 : Script {
    Routine Top() override {
        while (true) {
            Fire(Relative(Random::Range(-45.0f, 45.0f)), 12, New<Bullet>("UziBurst"));
            co_await Wait(Random::Range(2, 4));
        }
    }
};
CLASS(VivOdiMac10Burst1, Script);

// Leaves bullets hanging along the way of the hand, which shoot by themselves before they fly off.
struct VivOdiMac10Burst2 : Script {
    class UziBullet : public Bullet {
    public:
        UziBullet() : Bullet("UziBullet") {}

        Routine Top() override {
            co_await Wait(60);
            // Both shots are relative to the direction the bullet got from the hand, so Direction
            // must not change until after the second one.
            Fire(Relative(Random::Range(-45.0f, 45.0f)), 12, New<Bullet>("UziBurst"));
            co_await Wait(60);
            Fire(Relative(0), 12, New<Bullet>("UziBurst"));
            co_await Wait(60);
            // After 180 ticks the bullet stops hanging and leaves in a random direction.
            Speed = 12;
            Direction = RandomAngle();
        }
    };

    Routine Top() override {
        co_await Wait(1);
        Vector2 last = Position;
        PostTonwellEvent("Play_BOSS_Vivodi_Uzi_01");
        while (true) {
            const Vector2 back = last - Position;
            // Fills the way since the last shot when the hand moves fast. After a move of 3 units,
            // bullets appear about 1 and 2 units behind the hand. In the first round the way is
            // zero and nothing is filled in.
            if (back.Magnitude() > 1)
                for (float part : {0.33f, 0.66f}) Fire(Offset(back * part), Relative(0), New<UziBullet>());
            Fire(Relative(0), New<UziBullet>());
            last = Position;
            co_await Wait(Random::Range(2, 4));
        }
    }
};
CLASS(VivOdiMac10Burst2, Script);
