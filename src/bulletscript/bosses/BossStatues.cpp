/*
 * Fires the patterns of a group of statues. The largest builds a figure in stages: bullets fly
 * out, stop at a common setup time and circle the middle, with speeds and turns matched so that
 * spokes and ring hold their shape, while the script sends pulses through them. Its timings are
 * derived from shared constants, and bullets and script must end together. Most of the others send
 * a table of named points and directions out in a single tick, and share one random aimed shot.
 */
#include "bulletscript/BulletLite.h"
#include "core/OrvikMathCollege.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The statues. They fire from three points of each side, and together from between them.

// --- All together: a cross that turns inside a ring ---

struct BossStatuesCrosshair : Script {
    // A quarter of a circle is pi / 4 times its diameter, which is why the speeds below work with
    // 2 * Radius.
    static constexpr float QuarterPi = 0.785f;
    // Keeps the middle free: slots 6 to 24 come to rest 2.64 to 10.56 units out.
    static constexpr int SkipSetupBulletNum = 6;
    static constexpr int ExtraSetupBulletNum = 0;
    static constexpr int SetupTime = 90;
    static constexpr int BulletCount = 25;  // of a quarter, and to a spoke's end
    static constexpr float Radius = 11;
    static constexpr int QuaterRotTime = 120;
    static constexpr int SpinTime = 420;
    static constexpr int PulseInitialDelay = 120;
    static constexpr int PulseDelay = 120;
    static constexpr int PulseTravelTime = 100;
    static constexpr int kPulseBullets = 80;
    // At which what stops within the setup time comes to the ring.
    static constexpr float kSetupSpeed = 2 * Radius * (60.0f / SetupTime);
    // 90 / 120 = 0.75. Turn and speed both come from QuaterRotTime, and if they disagreed, the
    // bullets would leave their circle.
    static constexpr float kTurn = 90.0f / QuaterRotTime;  // degrees a tick

    struct LineBullet;
    struct CircleBullet;
    struct CircleExtraBullet;

    Routine Top() override;

private:
    // By its place among a pulse's bullets.
    using IsFired = bool (*)(int bullet);

    void FireSpinningLine(float dir);
    void FireCircleSegment(float dir);
    // IsFired is a plain function pointer, so only lambdas without captures fit. Those in Top()
    // can still read its constants because they are constexpr.
    void FirePulse(IsFired isFired);
};
CLASS(BossStatuesCrosshair, Script);

struct BossStatuesCrosshair::LineBullet : Bullet {
    explicit LineBullet(int spawnTime) : Bullet("defaultLine", false, false, true), spawnTime(spawnTime) {}

    Routine Top() override {
        ChangeSpeed(0, SetupTime);
        co_await Wait(SetupTime);
        ChangeDirection(Relative(90), 1);
        co_await Wait(1);
        // This is twice the radius at which the bullet stopped. Slot 6 gives 5.28, and 0.785 *
        // 5.28 in two seconds is about 2.07 units a second. Slots further out are faster in
        // proportion, so the spoke stays straight.
        const float distance = static_cast<float>(spawnTime) / BulletCount * 2 * Radius;
        ChangeSpeed(RelativeSpeed(QuarterPi * distance * (60.0f / QuaterRotTime)), 1);
        ChangeDirection(Sequence(kTurn), SpinTime);
        // One tick of the spin has gone into the turn above, so the bullet ends at 90 + 420 = 510,
        // together with the script.
        co_await Wait(SpinTime - 1);
        Vanish();
    }

    int spawnTime;  // its place on the spoke
};

// Stops outside the ring, waits until the ring is done and then flies on outward. Its two waits
// repeat those of the bullet that fired it, so all rows set off together, whenever they were
// planted.
struct BossStatuesCrosshair::CircleExtraBullet : Bullet {
    explicit CircleExtraBullet(int spawnTime) : Bullet("defaultCircleExtra"), spawnTime(spawnTime) {}

    Routine Top() override {
        // Fired at 3 to 18, these need a second to stop and cover half their speed: 1.5 to 9 units
        // beyond the ring.
        ChangeSpeed(0, 60);
        co_await Wait(static_cast<float>(QuaterRotTime) / BulletCount * static_cast<float>(BulletCount - spawnTime));
        co_await Wait(SpinTime - QuaterRotTime);
        ChangeSpeed(6, 1);
        co_await Wait(120);
        Vanish();
    }

    int spawnTime;  // that of the ring's bullet
};

struct BossStatuesCrosshair::CircleBullet : Bullet {
    explicit CircleBullet(int spawnTime) : Bullet("defaultCircle"), spawnTime(spawnTime) {}

    // Runs along the ring to its place, and plants a row outside.
    Routine Top() override {
        constexpr int kRow = 6;
        constexpr float kStep = static_cast<float>(QuaterRotTime) / BulletCount;
        ChangeSpeed(0, SetupTime);
        co_await Wait(SetupTime);
        ChangeDirection(Relative(90), 1);
        co_await Wait(1);
        ChangeSpeed(RelativeSpeed(2 * Radius * QuarterPi * (60.0f / QuaterRotTime)), 1);
        ChangeDirection(Sequence(kTurn), QuaterRotTime);
        // A step is 4.8 ticks, or 3.6 degrees. Bullet 0 stays where it is and bullet 24 runs 86.4
        // degrees, one step short of the next quarter, so the four quarters close the ring.
        co_await Wait(kStep * static_cast<float>(spawnTime));
        ChangeSpeed(0, 1);
        // The turning begun above goes on after the halt, so the row has to be fired at once,
        // while Relative(-90) still points straight out.
        for (int i = 1; i <= kRow; ++i)
            Fire(Relative(-90), static_cast<float>(3 * i), New<CircleExtraBullet>(spawnTime));
        co_await Wait(kStep * static_cast<float>(BulletCount - spawnTime));
        co_await Wait(SpinTime - QuaterRotTime);
        Vanish();
    }

    int spawnTime;  // its place in the quarter
};

Routine BossStatuesCrosshair::Top() {
    EndOnBlank = true;
    for (float dir : {90.0f, 0.0f, -90.0f, 180.0f}) {
        FireSpinningLine(dir);
        FireCircleSegment(dir);
    }
    // Each pulse is to be passed in another way: by a roll, by a door, and from one half into the other.
    constexpr int kQuarter = kPulseBullets / 4, kDoor = 7, kHalfDelay = 35;
    co_await Wait(SetupTime + PulseInitialDelay);
    FirePulse([](int) { return true; });
    co_await Wait(PulseDelay);
    // Leaves out seven of every 20 bullets, which opens a door of 7 * 4.5 = 31.5 degrees in each
    // quarter.
    FirePulse([](int bullet) { return bullet % kQuarter >= kDoor; });
    co_await Wait(PulseDelay);
    // Quarters 0 and 2 go first, and the other two follow 35 ticks later, 3.85 units behind.
    FirePulse([](int bullet) { return bullet / kQuarter % 2 == 0; });
    co_await Wait(kHalfDelay);
    FirePulse([](int bullet) { return bullet / kQuarter % 2 == 1; });
    // The rest of the spin, 420 - 120 - 240 - 35 = 25 ticks. Longer delays mustn't push this below
    // zero.
    co_await Wait(SpinTime - PulseInitialDelay - 2 * PulseDelay - kHalfDelay);
}

void BossStatuesCrosshair::FireSpinningLine(float dir) {
    for (int slot = SkipSetupBulletNum; slot < BulletCount + ExtraSetupBulletNum; ++slot)
        Fire(Absolute(dir), static_cast<float>(slot) * kSetupSpeed / BulletCount, New<LineBullet>(slot));
}

// All 25 take the same way at the same speed and lie on one another until CircleBullet spreads
// them along the quarter.
void BossStatuesCrosshair::FireCircleSegment(float dir) {
    for (int i = 0; i < BulletCount; ++i) Fire(Absolute(dir), kSetupSpeed, New<CircleBullet>(i));
}

// The half step keeps the bullets off the axes, with the first at 2.25 degrees. At 11 / (100 / 60)
// = 6.6 they reach the ring after 100 ticks.
void BossStatuesCrosshair::FirePulse(IsFired isFired) {
    for (int i = 0; i < kPulseBullets; ++i)
        if (isFired(i))
            Fire(Absolute((static_cast<float>(i) + 0.5f) * 360 / kPulseBullets), Radius / (PulseTravelTime / 60.0f),
                 New<Bullet>("defaultPulse", false, false, true));
}

// --- Each by itself ---

namespace {
// Eases to a speed, and vanishes after ten seconds.
struct EggBullet : Bullet {
    explicit EggBullet(float speed) : Bullet("egg"), m_speed(speed) {}
    Routine Top() override {
        ChangeSpeed(m_speed, 120);
        co_await Wait(600);
        Vanish();
    }

private:
    float m_speed;
};

struct Shot {
    const char* from;
    float direction;
};
}  // namespace

struct BossStatuesChaos1 : Script {
    // Nothing is awaited, so this is a plain function and no coroutine: all shots leave in one
    // tick, and an empty Routine is handed back.
    Routine Top() override {
        constexpr float kSpeed = 7.5f;
        // Both eggs ease to 7.5 within two seconds, so the one that starts at 6 drops 1.5 units
        // behind and stays there. The first entry names Shot so that the list's type can be
        // deduced.
        for (Shot shot : {Shot{"top 1", 90}, {"right 1", 0}, {"bottom 1", -90}, {"left 1", 180}})
            for (float speed : {kSpeed, 6.0f}) Fire(shot.from, Absolute(shot.direction), speed, New<EggBullet>(kSpeed));
        AntiCornerShot(this);
        return {};
    }

    // Now and then one at a player who hides between the lanes.
    static void AntiCornerShot(Script* parentScript) {
        if (Random::Value() > 0.33f) return;
        // AngleToQuadrant is the index here, so the sides must stand in the order of its numbers.
        static constexpr std::array kSides{"top 1", "right 1", "bottom 1", "left 1"};
        const float aim = parentScript->AimDirection();
        parentScript->Fire(kSides[OrvikMathCollege::AngleToQuadrant(aim)], Absolute(aim), 7.5f, New<Bullet>("egg"));
    }
};
CLASS(BossStatuesChaos1, Script);

struct BossStatuesChaos2 : Script {
    // Each diagonal gets two parallel shots, one from either side that meets at the corner: 45
    // degrees comes from top 2 and right 0.
    Routine Top() override {
        for (Shot shot : {Shot{"top 0", 135},
                          {"top 2", 45},
                          {"right 0", 45},
                          {"right 2", -45},
                          {"bottom 0", -45},
                          {"bottom 2", -135},
                          {"left 0", -135},
                          {"left 2", 135}})
            Fire(shot.from, Absolute(shot.direction), 7.5f, New<Bullet>("egg"));
        BossStatuesChaos1::AntiCornerShot(this);
        return {};
    }
};
CLASS(BossStatuesChaos2, Script);

struct BossStatuesDirectionalWaveAll : Script {
    // Each side fires straight out and at 10 and 30 degrees to both sides of that, 20 shots in
    // all. The left one counts past 180 so that its angles run on evenly.
    Routine Top() override {
        for (Shot shot :
             {Shot{"top 0", 120}, {"top 0", 100},    {"top 1", 90},     {"top 2", 80},      {"top 2", 60},
              {"right 0", 30},    {"right 0", 10},   {"right 1", 0},    {"right 2", -10},   {"right 2", -30},
              {"bottom 0", -60},  {"bottom 0", -80}, {"bottom 1", -90}, {"bottom 2", -100}, {"bottom 2", -120},
              {"left 0", 210},    {"left 0", 190},   {"left 1", 180},   {"left 2", 170},    {"left 2", 150}})
            Fire(shot.from, Absolute(shot.direction), 9, New<EggBullet>(10.0f));
        BossStatuesChaos1::AntiCornerShot(this);
        return {};
    }
};
CLASS(BossStatuesDirectionalWaveAll, Script);

struct BossStatuesDirectionalWaveAllSimple : Script {
    // The same fan without its outer pairs, 12 shots in all, which leaves the corners wider.
    Routine Top() override {
        for (Shot shot : {Shot{"top 0", 100},
                          {"top 1", 90},
                          {"top 2", 80},
                          {"right 0", 10},
                          {"right 1", 0},
                          {"right 2", -10},
                          {"bottom 0", -80},
                          {"bottom 1", -90},
                          {"bottom 2", -100},
                          {"left 0", 190},
                          {"left 1", 180},
                          {"left 2", 170}})
            Fire(shot.from, Absolute(shot.direction), 9, New<EggBullet>(10.0f));
        BossStatuesChaos1::AntiCornerShot(this);
        return {};
    }
};
CLASS(BossStatuesDirectionalWaveAllSimple, Script);

// The last statue's slam: three rings that curl against each other.
struct BossStatuesDuvoSlam1 : Script {
    struct SpiralBullet : Bullet {
        SpiralBullet(const char* name, float turn) : Bullet(name), m_turn(turn) {}
        Routine Top() override {
            ChangeDirection(Sequence(m_turn), 1);
            ChangeSpeed(12, 180);
            co_await Wait(600);
            Vanish();
        }

    private:
        float m_turn;
    };

    Routine Top() override {
        constexpr int kPause = 5, kEggs = 8;
        // Taken once before the waits, so that all rings and eggs leave from the same place even
        // if the statue has moved on.
        const Offset place = Offset::OverridePosition(Position);
        FireRing(place, -60, "spiralbullet1", 0.8f);
        co_await Wait(kPause);
        FireRing(place, -66, "spiralbullet2", -0.8f);
        for (int i = 0; i < kEggs; ++i) Fire(place, Aim(SubdivideCircle(0, kEggs, i)), 11, New<Bullet>("egg"));
        co_await Wait(kPause);
        FireRing(place, -72, "spiralbullet3", 0.8f);
    }

private:
    // Bullets stand 10 degrees apart, and the starts at -60, -66 and -72 put the rings 0, 4 and 8
    // degrees into that step, so none covers another's directions at the start.
    void FireRing(const Offset& place, float start, const char* name, float turn) {
        constexpr int kBullets = 36;
        for (int i = 0; i < kBullets; ++i)
            Fire(place, Absolute(SubdivideCircle(start, kBullets, i)), 7, New<SpiralBullet>(name, turn));
    }
};
CLASS(BossStatuesDuvoSlam1, Script);
