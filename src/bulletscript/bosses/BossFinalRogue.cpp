/*
 * Runs one boss's attacks as scripts, each a coroutine Top() that fires bullets and counts its
 * waits in ticks, 60 to a second. Simple volleys fire stock bullets and then forget them, while
 * bars and ships are Bullet subclasses whose own Top() goes on after the shot and moves them under
 * ManualControl. The ships also stay tied to the boss's rigidbody, so they keep testing that it
 * still exists and let go of it before they leave.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;

// The great ship of the pilot's past.

// Bars fall in six lanes, and leave a way between them.
struct BossFinalRogueBarGauntlet1 : Script {
    // A bar leaves one of the guns but falls in a lane of its own, so it crosses over while it
    // drops. What it gets as gunNum is the lane, counted from 1.
    class BarBullet : public Bullet {
    public:
        BarBullet(int gunNum, float centerX, float lineWidth, int numBullets)
            : Bullet("bar"), m_gunNum(gunNum), m_centerX(centerX), m_lineWidth(lineWidth), m_numBullets(numBullets) {}

        // Slides into its lane first.
        Routine Top() override {
            constexpr int kSlide = 29, kLifeTime = 240;
            ManualControl = true;
            const float start = Position.x;
            // Lanes count from 1, hence the - 1. Taking off half the width centres the six lanes
            // on the x that the script had when it fired.
            const float lane = m_centerX + SubdivideRange(0, m_lineWidth, m_numBullets, m_gunNum - 1) - m_lineWidth / 2;
            for (int i = 0; i < kLifeTime; ++i) {
                UpdateVelocity();
                // The slide ends at tick 29, where the fraction is 29 / 29 = 1, so the bar is
                // exactly in its lane before UpdatePosition takes over. It falls meanwhile by 8 /
                // 60, about 0.13 units a tick.
                if (i <= kSlide)
                    Position = {Mathf::Lerp(start, lane, static_cast<float>(i) / kSlide), Position.y + Velocity.y / 60};
                else
                    UpdatePosition();
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        int m_gunNum;
        float m_centerX, m_lineWidth;
        int m_numBullets;
    };

    Routine Top() override {
        co_await Wait(180);
        EndOnBlank = true;
        switch (Random::Range(0, 3)) {
            case 0: co_await Sweep(); break;
            case 1: co_await MoveGap(); break;
            default: co_await DropWalls();
        }
    }

private:
    static constexpr int kLanes = 6;
    static constexpr float kWidth = 6;

    // Guns go from 1 to 5 but lanes from 1 to 6, so gun and lane are given apart. The overload
    // that takes only a lane lets 3 and 4 share gun 3, and lane 6 comes from gun 5.
    void FireLane(int shootPointNum, int lane) {
        Fire(Offset("bar gun " + std::to_string(shootPointNum)), Absolute(-90), 8,
             New<BarBullet>(lane, Position.x, kWidth, kLanes));
    }
    // From the gun that is nearest.
    void FireLane(int lane) { FireLane(lane <= 3 ? lane : lane - 1, lane); }

    // With isRight a bar comes from the gun numbered one below its lane, so lane 1 may only be
    // passed with false and lane 6 only with true. The list is taken by value, so the coroutine's
    // frame owns it through the waits.
    Routine FireInTurn(std::vector<int> lanes, bool isRight) {
        for (int lane : lanes) {
            FireLane(isRight ? lane - 1 : lane, lane);
            co_await Wait(5);
        }
        co_await Wait(14);
    }

    Routine Sweep() {
        co_await FireInTurn({3, 4, 5, 6}, true);
        // Lanes 1 to 4 and back leave 5 and 6 open, then 6 to 3 and back leave 1 and 2, so the
        // free side changes every 7 * 5 + 14 = 49 ticks.
        for (int i = 0; i < 3; ++i) {
            co_await FireInTurn({1, 2, 3, 4, 3, 2, 1}, false);
            co_await FireInTurn({6, 5, 4, 3, 4, 5, 6}, true);
        }
    }

    Routine MoveGap() {
        constexpr int kVolleys = 9;
        int gap = 3;
        for (int i = 0; i < kVolleys; ++i) {
            if (i > 0) co_await Wait(40);
            // The old gap goes back in, as the next is drawn with regard to it. A gap is two lanes
            // wide: 3 keeps lanes 3 and 4 empty and fires 1, 2, 5 and 6.
            gap = OrvikUtility::SequentialRandomRange(1, kLanes, gap, 2, true);
            for (int lane = 1; lane <= kLanes; ++lane)
                if (lane != gap && lane != gap + 1) FireLane(lane);
        }
    }

    Routine DropWalls() {
        constexpr int kVolleys = 5;
        for (int i = 0; i < kVolleys; ++i) {
            // No lane is left out here, so only time parts the walls: 80 ticks at speed 8 put
            // about 10.7 units between them.
            if (i > 0) co_await Wait(80);
            for (int lane = 1; lane <= kLanes; ++lane) FireLane(lane);
        }
    }
};
CLASS(BossFinalRogueBarGauntlet1, Script);

// Rings from two cannons in turn, and then one from both.
struct BossFinalRogueBigGun1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 26, NumFastBullets = 44;
        constexpr float kStep = 360.0f / NumBullets;
        for (int cycle = 0; cycle < 4; ++cycle)
            for (const char* cannon : {kLeft, kRight}) {
                // A ring has 13.8 degrees between neighbours, and each cycle turns it by 2 more.
                // The fourth is 6 degrees on, still less than half a step, so the gaps drift a
                // little each time.
                for (int i = 0; i < NumBullets; ++i)
                    Fire(Offset(cannon), Absolute(-90 + kStep * static_cast<float>(i) + 2 * static_cast<float>(cycle)),
                         10, New<Bullet>("bigGunSlow"));
                // This compares pointers, not text, which works because the list holds copies of
                // kLeft and kRight themselves. A cycle takes 22 + 23 = 45 ticks.
                co_await Wait(cannon == kLeft ? 22 : 23);
            }
        co_await Wait(56);
        for (int i = 0; i < NumFastBullets; ++i)
            for (const char* cannon : {kLeft, kRight})
                Fire(Offset(cannon), Absolute(-90 + kStep * static_cast<float>(i)), 18, New<Bullet>("bigGunFast"));
    }

private:
    static constexpr const char *kLeft = "big gun left cannon", *kRight = "big gun right cannon";
};
CLASS(BossFinalRogueBigGun1, Script);

// Fighters come out, take their places beside the ship, and fire from there until all leave together.
struct BossFinalRogueLaunchShips1 : Script {
    static constexpr int NumShipColumns = 4, NumShipRows = 3, LifeTime = 900;
    static constexpr int MinShootInterval = 120, MaxShootInterval = 240;

    // Drops out of the boss, turns outward, glides to its slot, rides along while it shoots, and
    // flies off downward. When the boss goes during the glide or later, the loops end early and
    // the ship still leaves through FlyOff.
    class Ship : public Bullet {
    public:
        Ship(float xOffset, float yOffset, int spawnDelay)
            : Bullet("anActualSpaceship"), m_desiredOffset(xOffset, yOffset), m_spawnTime(spawnDelay) {}

        Routine Top() override {
            const Ref<SpeculativeRigidbody> boss = Boss();
            if (!boss) co_return Vanish();
            Projectile->ImmuneToBlanks = true;
            ShowExhaust(false);
            // Places are kept relative to the boss's centre, so that the glide follows a boss that
            // moves.
            const Vector2 start = Position - boss->UnitCenter();
            co_await Wait(10);
            ChangeDirection(Absolute(start.x > 0 ? 0 : 180), 10);
            co_await Wait(10);
            ShowExhaust(true);

            constexpr int kGlide = 60, kSettle = 10;
            if (!boss) co_return Leave();
            const Vector2 from = Position - boss->UnitCenter(), to = start + m_desiredOffset;
            ManualControl = true;
            // The fraction stops at 59 / 60; the first settling tick below then puts the ship
            // exactly on its slot.
            for (int i = 0; boss && i < kGlide; ++i) {
                Position = boss->UnitCenter() + Vector2::Lerp(from, to, static_cast<float>(i) / kGlide);
                co_await Wait(1);
            }
            ChangeDirection(Absolute(-90), kSettle);
            for (int i = 0; boss && i < kSettle; ++i) {
                Position = boss->UnitCenter() + to;
                co_await Wait(1);
            }
            if (boss) co_await Hold(boss);
            co_await FlyOff(boss);
        }

        // The ship is used again.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            // Boss() and ShowExhaust() both go through Projectile, so it is tested first. Letting
            // go here covers a ship that ends while it is still carried and never reaches FlyOff.
            if (!Projectile) return;
            if (SpeculativeRigidbody* boss = Boss()) boss->DeregisterCarriedRigidbody(Projectile->specRigidbody());
            ShowExhaust(false);
        }

    private:
        SpeculativeRigidbody* Boss() const {
            return Projectile->Owner() ? Projectile->Owner()->specRigidbody() : nullptr;
        }
        void ShowExhaust(bool isShown) const {
            if (const Transform* exhaust = Projectile->transform()->Find("Sprite/trail"))
                exhaust->gameObject()->SetActive(isShown);
        }
        void Leave() { Vanish(); }

        // The boss's body carries the ship here, and each tick copies the place of the ship's body
        // back into Position. The count starts at m_spawnTime, which makes all ships let go
        // together: one launched at tick 45 needs 90 ticks to arrive and holds for 900 - 45 = 855,
        // so it leaves at 990, as the first one does.
        Routine Hold(Ref<SpeculativeRigidbody> boss) {
            constexpr float kSpeed = 12;
            SpeculativeRigidbody* body = Projectile->specRigidbody();
            Direction = -90;
            boss->CanCarry = body->CanBeCarried = true;
            boss->RegisterCarriedRigidbody(body);
            DisableMotion = true;
            int interval = NextInterval();
            for (int i = m_spawnTime; boss && i < LifeTime; ++i) {
                Position = body->Position().UnitPosition();
                if (--interval <= 0) {
                    const float aim = GetAimDirection(Random::Value(), kSpeed);
                    Fire(Offset(-0.25f, 0.5f), Absolute(aim), kSpeed, New<Bullet>("laserBlast"));
                    ChangeDirection(Absolute(aim), 5);
                    interval = NextInterval();
                }
                co_await Wait(1);
            }
        }

        // Accepts a boss that is gone, and then only skips the release. The release comes before
        // the bullet gets its own motion back, so that the two don't both move the ship.
        Routine FlyOff(Ref<SpeculativeRigidbody> boss) {
            ChangeDirection(Absolute(-90), 5);
            co_await Wait(5);
            if (boss) boss->DeregisterCarriedRigidbody(Projectile->specRigidbody());
            ManualControl = DisableMotion = false;
            Direction = -90;
            Speed = 0;
            ChangeSpeed(10, 30);
            co_await Wait(180);
            Vanish();
        }

        static int NextInterval() { return Random::Range(MinShootInterval, MaxShootInterval + 1); }

        // Counted from where the ship left the boss, not from the boss's centre.
        Vector2 m_desiredOffset;
        int m_spawnTime;  // ticks after the first one
    };

    Routine Top() override {
        for (int row = 0; row < NumShipRows; ++row)
            for (int column = 0; column < NumShipColumns; ++column) {
                // Column 0 is the outermost, so a row fills inward: 16, 12.7, 9.3, 6. Odd rows are
                // shifted by half a column, 10 / 2 / 3 = 1.67.
                float x = Mathf::Lerp(ShipPosMax.x, ShipPosMin.x, static_cast<float>(column) / (NumShipColumns - 1));
                const float y = Mathf::Lerp(ShipPosMin.y, ShipPosMax.y, static_cast<float>(row) / (NumShipRows - 1));
                if (row % 2 == 1) x += (ShipPosMax.x - ShipPosMin.x) / 2 / (NumShipColumns - 1);
                // The delay equals the ticks since the first launch, 15 a ship and 4 * 15 = 60 a
                // row. Hold relies on that, so it must change along with the wait below or with
                // NumShipColumns.
                Fire(Absolute(-90), 4, New<Ship>(x * Side(), y, 15 * column + 60 * row));
                co_await Wait(15);
            }
        co_await Wait(60);
    }

protected:
    // Only x is multiplied by this, so -1 mirrors the formation to the left and keeps its heights.
    virtual float Side() const { return 1; }

    Vector2 ShipPosMin{6, -2}, ShipPosMax{16, 2};
};
CLASS(BossFinalRogueLaunchShips1, Script);

struct BossFinalRogueLaunchShipsLeft1 : BossFinalRogueLaunchShips1 {
protected:
    float Side() const override { return -1; }
};
CLASS(BossFinalRogueLaunchShipsLeft1, BossFinalRogueLaunchShips1);

struct BossFinalRogueLaunchShipsRight1 : BossFinalRogueLaunchShips1 {};
CLASS(BossFinalRogueLaunchShipsRight1, BossFinalRogueLaunchShips1);

// Sweeps over all that is below it, and back.
struct BossFinalRogueSquareSpray1 : Script {
    Routine Top() override {
        constexpr float SprayAngle = 145, SpraySpeed = 120;
        constexpr int SprayIterations = 4, kPause = 7, kShotsPerSecond = 10;
        // 4 * 145 / 120 * 10 = 48.33 is rounded to 48 shots. Each moves the aim by 580 / 48, about
        // 12.1 degrees, so one pass takes 12 shots.
        const int count = Mathf::RoundToInt(SprayIterations * SprayAngle / SpraySpeed * kShotsPerSecond);
        for (int i = 0; i < count; ++i) {
            const float sweep = static_cast<float>(i) / static_cast<float>(count) * SprayIterations * SprayAngle;
            // PingPong folds the growing angle: the aim starts at -162.5, gets to -17.5 at shot 12
            // and is back at shot 24.
            Fire(Absolute(-90 - SprayAngle / 2 + Mathf::PingPong(sweep, SprayAngle)), 12, New<Bullet>("square"));
            co_await Wait(kPause);
        }
    }
};
CLASS(BossFinalRogueSquareSpray1, Script);

// It shows its teeth, and fires them.
struct BossFinalRogueTeethVolley1 : Script {
    Routine Top() override {
        constexpr int kPause = 10;
        co_await Wait(kPause);
        FireDown({"teeth mid 1", "teeth mid 9"}, "teeth_default");
        co_await Wait(kPause);
        // Worked out once a side, from its middle tooth, so its three bullets fly parallel. The
        // bottom teeth are aimed one by one instead.
        const float left = Aimed("teeth mid 3"), right = Aimed("teeth mid 7");
        for (const char* tooth : {"teeth mid 2", "teeth mid 3", "teeth mid 4"}) FireTooth(tooth, left, "teeth_default");
        for (const char* tooth : {"teeth mid 6", "teeth mid 7", "teeth mid 8"})
            FireTooth(tooth, right, "teeth_default");
        co_await Wait(kPause);
        FireDown({"teeth top 1", "teeth top 2", "teeth top 3"}, "teeth_large");
        FireDown({"teeth mid 5"}, "teeth_default");
        co_await Wait(kPause);
        for (const char* tooth : {"teeth bottom 1", "teeth bottom 4"}) FireTooth(tooth, Aimed(tooth), "teeth_football");
        co_await Wait(kPause);
    }

private:
    static constexpr float kSpeed = 10;

    // Aims with the same kSpeed that FireTooth fires with, so the two have to change together.
    float Aimed(const char* tooth) const { return GetAimDirection(tooth, 1, kSpeed); }
    void FireTooth(const char* tooth, float direction, const char* bullet) {
        Fire(Offset(tooth), Absolute(direction), kSpeed, New<Bullet>(bullet));
    }
    void FireDown(std::initializer_list<const char*> teeth, const char* bullet) {
        for (const char* tooth : teeth) FireTooth(tooth, -90, bullet);
    }
};
CLASS(BossFinalRogueTeethVolley1, Script);
