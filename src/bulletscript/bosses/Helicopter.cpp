/*
 * Attack patterns of a flying boss, written as coroutines: a script's Top fires bullets, and a
 * bullet's own Top then steers it. Time is counted in ticks, sixty to the second, so a speed is
 * divided by 60 for one step. Where a bullet sets ManualControl, it writes its Position itself.
 * The patterns share kGuns, whose order matters: missiles go round it, and flames take it in
 * pairs. The oil is poured by a separate routine, since its pattern has ended by then.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/LightningBullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDoer.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The helicopter, and its four guns.

static const std::array<std::string, 4> kGuns = {"shoot point 1", "shoot point 2", "shoot point 3", "shoot point 4"};

// Each flies in an arc of its own; the slower the wider.
struct HelicoperMissiles1 : Script {
    class ArcBullet : public Bullet {
    public:
        ArcBullet(Vector2 target, float t) : Bullet("missile"), m_target(target), m_t(t) {}

        // Play comes first, because the last frame is looked up in the clip that is current
        // afterwards. Without a projectile or an animator only the base part runs.
        void Initialize() override {
            spkSpriteAnimator* animator = Projectile ? Projectile->spriteAnimator() : nullptr;
            if (animator) {
                animator->Play();
                if (animator->currentClip)
                    animator->SetFrame(static_cast<int>(animator->currentClip->frames.size()) - 1);
            }
            Bullet::Initialize();
        }

        Routine Top() override {
            constexpr float kWidest = 8;
            const Vector2 way = m_target - Position;
            // Ticks for the straight way, less one: 22 units at speed 11 take two seconds, which
            // gives 119.
            const float heading = ToAngle(way), travelTime = way.Magnitude() / Speed * 60 - 1;
            // At right angles to the way, on a random side. A t of 0.25 makes a bow 6 units wide,
            // and the pattern made the speed 8.75 from the same t.
            const Vector2 offset = Vector2Extensions::Rotate(way, 90).Normalized() *
                                   (static_cast<float>(OrvikUtility::RandomSign()) * (1 - m_t) * kWidest);
            Vector2 truePosition = Position, lastPosition = Position;
            ManualControl = true;
            Direction = heading;
            for (int i = 0; static_cast<float>(i) < travelTime; ++i) {
                // The straight course is kept apart from Position, since the bow is added anew
                // each tick and would pile up otherwise. The sine is greatest halfway and returns
                // to about zero at the target.
                truePosition += DegreesToVector(heading, Speed / 60);
                lastPosition = Position;
                Position = truePosition + offset * Mathf::Sin(Mathf::PI * static_cast<float>(Tick) / travelTime);
                Direction = ToAngle(Position - lastPosition);
                co_await Wait(1);
            }
            // The last step becomes speed and direction, so the missile flies on from the end of
            // its bow without a jerk.
            const Vector2 last = Position - lastPosition;
            Speed = last.Magnitude() * 60;
            Direction = ToAngle(last);
            ManualControl = false;
        }

    private:
        Vector2 m_target;
        float m_t;
    };

    Routine Top() override {
        constexpr int NumMissiles = 12;
        for (int i = 0; i < NumMissiles; ++i) {
            const float t = Random::Value(), speed = 8 + 3 * t;
            // Either where the player is or where he is expected to be. The prediction uses this
            // missile's own speed, so that has to be drawn first.
            const Vector2 target = OrvikUtility::RandomBool() ? BulletManager->PlayerPosition()
                                                              : GetPredictedTargetPositionExact(1, speed);
            Fire(Offset(kGuns[i % kGuns.size()]), SpeedValue(speed), New<ArcBullet>(target, t));
            PostTonwellEvent("Play_BOSS_RatMech_Missile_01");
            co_await Wait(10);
        }
    }
};
CLASS(HelicoperMissiles1, Script);

// Down both lanes, when the last flames have landed. Whoever has won meanwhile isn't burnt any more.
static FreeRoutine PourOil(Ref<GoopDoer> oil, Vector2 left, Vector2 right) {
    // The last row of flames flies for 60 + 5 * 8 = 100 ticks, or 1.67 seconds, and the wait is
    // just longer. More rows or slower flames need a longer one. The arguments are taken by value
    // because the pattern is over before the wait ends.
    constexpr float kRadius = 2, kLength = 18, kUntilAllBurns = 1.75f;
    co_await Seconds(kUntilAllBurns);
    if (oil->healthHaver()->IsDead()) co_return;
    if (auto* goop = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(oil->goopDefinition))
        for (Vector2 lane : {left, right}) goop->TimedAddGoopLine(lane, lane - Vector2(0, kLength), kRadius, 1);
}

// Two burning lanes, and the oil between them. It flies on at once, and fires over them.
struct HelicopterFlames1 : Script {
    static constexpr int NumFlamesPerRow = 9;

    class FlameBullet : public Bullet {
    public:
        FlameBullet(Vector2 goalPos, int flightTime) : Bullet("flame"), m_goalPos(goalPos), m_flightTime(flightTime) {}

        // Reaches the goal after the given number of ticks, burns there for 480 more, which is
        // eight seconds, and vanishes. ManualControl stays on, so it keeps its place after
        // landing.
        Routine Top() override {
            constexpr float kHeight = 5, kLanding = 5;
            const auto time = static_cast<float>(m_flightTime);
            if (Projectile) {
                // Walls count again five ticks before the landing: a flight of 60 ticks ignores
                // them for 55.
                Projectile->IgnoreTileCollisionsFor((time - kLanding) / 60);
                Projectile->spriteAnimator()->Play();
            }
            ManualControl = true;
            Direction = ToAngle(m_goalPos - Position);
            // 12 units in 60 ticks make a speed of 12, or 0.2 a tick.
            Speed = Vector2::Distance(m_goalPos, Position) / (time / 60);
            Vector2 truePosition = Position;
            for (int i = 0; i < m_flightTime; ++i) {
                // The height, 5 units at most, is added to Position alone, while truePosition
                // stays on the ground.
                truePosition += DegreesToVector(Direction, Speed / 60);
                Position = truePosition + Vector2(0, kHeight * Mathf::Sin(Mathf::PI * static_cast<float>(i) / time));
                co_await Wait(1);
            }
            co_await Wait(480);
            Vanish();
        }

    private:
        Vector2 m_goalPos;
        int m_flightTime;
    };

    Routine Top() override {
        constexpr Vector2 kCorner(5, 22.8f);
        constexpr float kRadius = 2;
        const auto* helicopter = BulletBank()->aiActor();
        const Vector2 base = helicopter->parentRoom->area->UnitBottomLeft() + kCorner;
        // The lanes lie at least 8 units apart, so two strips of 4 units' width can't overlap.
        const float lanes[] = {static_cast<float>(Random::Range(4, 13)), static_cast<float>(Random::Range(21, 30))};
        for (size_t lane = 0; lane < 2; ++lane) {
            // Drawn once for a lane: its rows stay 2.1 units apart, but the two lanes are out of
            // step.
            const float drop = Random::Range(0.0f, 1.68f);
            for (int row = 0; row < NumFlamesPerRow; ++row)
                for (size_t side = 0; side < 2; ++side) {
                    const float x = lanes[lane] + (side ? kRadius : -kRadius);
                    const Vector2 goal = base + Vector2(x, -2.1f * static_cast<float>(row) - drop);
                    // The first two guns serve the first lane and the other two the second, one
                    // gun for each edge. All flames leave in the same tick; five more ticks of
                    // flight per row make them land from the top down.
                    Fire(Offset(kGuns[2 * lane + side]), Absolute(ToAngle(goal - Position)),
                         New<FlameBullet>(goal, 60 + 5 * row));
                }
        }
        // Started on the oil's component, because this script returns at once. Nothing is awaited
        // here, so Top is an ordinary function and hands back an empty routine.
        if (auto* oil = BulletBank()->GetComponent<GoopDoer>())
            oil->StartRoutine(PourOil(oil, base + Vector2(lanes[0], 0), base + Vector2(lanes[1], 0)));
        return {};
    }
};
CLASS(HelicopterFlames1, Script);

// Bolts that grow by a piece every two ticks, until they meet a wall.
struct HelicopterLightning1 : Script {
    Routine Top() override {
        constexpr int MaxBulletDepth = 40;
        const float heading = OrvikMathCollege::QuantizeFloat(AimDirection(), 45);
        PostTonwellEvent("Play_BOSS_virere_ribbons_01");
        // Three bolts on either side, with one common heading in steps of 45 degrees. The 4 stands
        // there twice, so two bolts of a side get the same values.
        for (float side : {-1, 1})
            for (int timeSinceLastTurn : {-4, 4, 4})
                Fire(Offset(0.5f * side, 0.5f), New<LightningBullet>(heading, side, MaxBulletDepth, timeSinceLastTurn));
        return {};
    }
};
CLASS(HelicopterLightning1, Script);

namespace {
// Comes down from where the helicopter flies.
class FallingBullet : public Bullet {
public:
    using Bullet::Bullet;
    Routine Top() override {
        if (Projectile) Projectile->Ramp(Random::Range(2.0f, 3.0f), 2);
        return {};
    }
};
}  // namespace

struct HelicopterRandomRapid1 : Script {
    Routine Top() override {
        FireRing();
        if (OrvikUtility::RandomBool()) co_return;
        co_await Wait(15);
        FireRing();
    }

private:
    void FireRing() {
        constexpr int NumBullets = 6;
        // Angle and gun are drawn for each ring, so a second one may come from elsewhere. Six
        // bullets are 60 degrees apart: 10, 70, 130 and so on.
        const float start = RandomAngle();
        const std::string& gun = OrvikUtility::RandomElement(kGuns);
        for (int i = 0; i < NumBullets; ++i)
            Fire(Offset(gun), Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<FallingBullet>("big"));
    }
};
CLASS(HelicopterRandomRapid1, Script);

// Flowers: rings from its outer guns, or fans from the inner ones.
struct HelicopterRandomSimple1 : Script {
    Routine Top() override {
        const bool firesRings = Random::Value() < 0.5f;
        // These are copies of the names, so the swap below leaves kGuns as it is.
        std::array guns = firesRings ? std::array{kGuns[0], kGuns[3]} : std::array{kGuns[1], kGuns[2]};
        if (OrvikUtility::RandomBool()) std::swap(guns[0], guns[1]);
        const float start = RandomAngle();
        for (size_t i = 0; i < guns.size(); ++i) {
            if (i > 0) co_await Wait(15);
            // Both rings share one start angle, and the flag shifts the second against the first.
            // A fan is aimed when it is fired, so the second one follows a player who has moved in
            // the 15 ticks between.
            firesRings ? FireRing(guns[i], start, i > 0) : FireFan(guns[i]);
        }
    }

private:
    void FireRing(const std::string& gun, float start, bool isShifted) {
        constexpr int kBullets = 8;
        for (int i = 0; i < kBullets; ++i)
            Fire(Offset(gun), Absolute(SubdivideCircle(start, kBullets, i, 1, isShifted)), 9,
                 New<FallingBullet>("lily"));
    }
    void FireFan(const std::string& gun) {
        constexpr int kBullets = 4;
        constexpr float kArc = 70;
        // Aimed from the gun itself. Taking off half the arc centres the fan: an aim of 90 makes
        // it begin at 55.
        const float aim = GetAimDirection(gun);
        for (int i = 0; i < kBullets; ++i)
            Fire(Offset(gun), Absolute(SubdivideArc(aim - kArc / 2, kArc, kBullets, i)), 9, New<FallingBullet>("lily"));
    }
};
CLASS(HelicopterRandomSimple1, Script);
