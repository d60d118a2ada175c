/*
 * Six attacks for one boss: lightning dropped over the room, a bird and a sword drawn out of
 * bullets, two sprays from a pair of guns, and volleys sent from looking-glasses. The drawn shapes
 * work alike: their bullets leave a common point at speeds proportional to the way they have to
 * go, arrive together, stand still, and then move on by their own Top. Script and bullets count
 * their ticks separately, so a change to a setup or hold time has to be weighed against the
 * script's own wait.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "world/pasts/LookingGlass.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The doctor's machine, in the guide's past.

// Lightning from above the room, in each quarter of its width in turn.
struct BossFinalGuideClap1 : Script {
    static constexpr int NumBolts = 25, BoltSpeed = 20;

    // Nothing stops it on its way down.
    class LightningBullet : public Bullet {
    public:
        LightningBullet() : Bullet("lightning") {}

        Routine Top() override {
            constexpr float kWay = 65;
            // With tiles and high obstacles both ignored, the bolt is ended by the count of ticks
            // below and not by what it meets in the room.
            if (SpeculativeRigidbody* body = Body()) {
                body->CollideWithTileMap = false;
                body->AddCollisionLayerIgnoreOverride(kObstacles);
            }
            // Ticks needed for the way at the current speed: 65 / 20 * 60 = 195.
            co_await Wait(kWay / Speed * 60);
            Vanish();
        }

        // The override was put on the projectile's body and not on this bullet, so it is taken off
        // again when the bullet ends.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            if (SpeculativeRigidbody* body = Body()) body->RemoveCollisionLayerIgnoreOverride(kObstacles);
        }

    private:
        static constexpr int kObstacles = CollisionMask::LayerToMask(CollisionLayer::HighObstacle);

        SpeculativeRigidbody* Body() const { return Projectile ? Projectile->specRigidbody() : nullptr; }
    };

    Routine Top() override {
        const CellArea& area = *BulletBank()->aiActor()->parentRoom->area;
        // Keeps bolts 8 units away from either side wall. The 9 taken off the top and the 10 that
        // FireBolt adds put their start 1 unit above the room.
        m_roomMin = area.UnitBottomLeft() + Vector2(8, 0);
        m_roomMax = area.UnitTopRight() - Vector2(8, 9);
        for (int i = 0; i < NumBolts; ++i) {
            // Runs beside this loop. A bolt takes 22 ticks to draw and a new one starts every 15,
            // so two overlap for a while.
            StartTask(FireBolt());
            co_await Wait(15);
        }
        // The last bolt is still being drawn here: its final drop comes 20 ticks after its start,
        // and the loop has waited only 15.
        co_await Wait(60);
    }

private:
    Routine FireBolt() {
        constexpr int kSteps = 11, kBend = 5;
        // A shuffled round of four visits each quarter once before any comes again; only across
        // two rounds can the same quarter follow itself. The quarter is taken before the first
        // wait, so overlapping bolts don't disturb each other's index.
        if (m_quarterIndex >= static_cast<int>(m_quarters.size())) {
            m_quarterIndex = 0;
            OrvikUtility::Shuffle(m_quarters);
        }
        // A room 36 units wide leaves 20 between the margins, so each quarter is 5 wide.
        const float width = (m_roomMax.x - m_roomMin.x) / 4;
        const float left = m_roomMin.x + width * static_cast<float>(m_quarters[m_quarterIndex++]);
        const Vector2 place(Random::Range(left, left + width), m_roomMax.y + 10);
        // Time draws the shape, since earlier drops are further down. Steps 0 to 5 move right from
        // 0 to 1; step 5 also drops the middle and left points of a crossbar; steps 5 to 10 move
        // right again from 0. That makes 13 bullets in a zigzag.
        for (int i = 0; i < kSteps; ++i) {
            const float step = static_cast<float>(i);
            if (i <= kBend) Drop(place + Vector2(0.2f * step, 0));
            if (i == kBend) Drop(place + Vector2(0.5f, -0.1f));
            if (i >= kBend) Drop(place + Vector2(0.2f * (step - kBend), -0.2f));
            co_await Wait(2);
        }
    }

    void Drop(Vector2 place) {
        Fire(Offset::OverridePosition(place), Absolute(-90), BoltSpeed, New<LightningBullet>());
    }

    Vector2 m_roomMin, m_roomMax;  // where bolts come down
    std::array<int, 4> m_quarters{0, 1, 2, 3};
    // Starting at the array's size makes the first bolt shuffle.
    int m_quarterIndex = 4;
};
CLASS(BossFinalGuideClap1, Script);

namespace {
// The points of a line that a pattern draws, evenly from one end to the other.
Vector2 PointOfLine(Vector2 start, Vector2 end, int count, int i) {
    // A single point sits at the end, which also keeps the divisor from being zero. Of five
    // points, i = 1 lies a quarter of the way along.
    return count == 1 ? end : Vector2::Lerp(start, end, static_cast<float>(i) / static_cast<float>(count - 1));
}
}  // namespace

// A bird with spread wings, which holds still and then scatters.
struct BossFinalGuideClap2 : Script {
    static constexpr int SetupTime = 40, HoldTime = 90;
    static constexpr float FireSpeed = 8;

    class WingBullet : public Bullet {
    public:
        WingBullet(float direction, float speedT, float timeMultiplier)
            : m_direction(direction), m_speedT(speedT), m_timeMultiplier(timeMultiplier) {}

        Routine Top() override {
            constexpr int kLifeTime = 180;
            // The two waits before the scatter add up to 130 ticks for any multiplier: at 0.5 it
            // is 20, then 20 + 90. A bullet that arrives early stands longer, and the whole bird
            // breaks up at once.
            co_await Wait(m_timeMultiplier * SetupTime);
            Speed = 0;
            co_await Wait((1 - m_timeMultiplier) * SetupTime + HoldTime);
            // From 0.8 for the slowest up to 8. Until now Direction was the way to the bullet's
            // place in the figure; only here does it become the way out.
            Speed = Mathf::Lerp(0.1f, 1, m_speedT) * FireSpeed;
            Direction = m_direction;
            co_await Wait(kLifeTime);
            Vanish();
        }

    private:
        float m_direction;
        float m_speedT;  // 0 for the slowest
        float m_timeMultiplier;
    };

    Routine Top() override {
        // The 130 ticks until the scatter and the 180 of flight after it, so the script lasts as
        // long as its bullets.
        constexpr int kWhole = 310;
        Audio::Post("Play_BOSS_cyborg_eagle_01", GameManager::Instance()->gameObject());
        EndOnBlank = true;
        DrawWing(-1);
        DrawWing(1);
        DrawTail(-1);
        DrawTail(1);
        DrawHead();
        co_await Wait(kWhole);
    }

private:
    void FireLine(Vector2 spawnPoint, Vector2 start, Vector2 end, int numBullets, float direction, float timeMultiplier,
                  bool lerpSpeed) {
        // Seconds to reach the place, 40 / 60 at a multiplier of 1. It divides the distance below,
        // so the multiplier must be above zero. A point 12 units off gets speed 18.
        const float time = timeMultiplier * SetupTime / 60;
        for (int i = 0; i < numBullets; ++i) {
            const Vector2 way = PointOfLine(start, end, numBullets, i) - spawnPoint;
            // Stops short of 1, as it divides by the count and not by the count less one: in a row
            // of 16 the last has 15 / 16.
            const float speedT = lerpSpeed ? static_cast<float>(i) / static_cast<float>(numBullets) : 1;
            Fire(Offset(spawnPoint), Absolute(Vector2Extensions::ToAngle(way)), way.Magnitude() / time,
                 New<WingBullet>(direction, speedT, timeMultiplier));
        }
    }

    // The side is 1 for the right one.
    void DrawWing(float side) {
        struct Row {
            Vector2 start, end;
            int count;
        };
        // From the top edge down, as offsets for the right wing; the left one negates x.
        static constexpr Row kRows[] = {{{3.5f, 2.5f}, {12.5f, 2.5f}, 16}, {{7, 2}, {12, 2}, 8},
                                        {{6.75f, 1.5f}, {11.5f, 1.5f}, 7}, {{6.5f, 1}, {11, 1}, 6},
                                        {{6.25f, 0.5f}, {10, 0.5f}, 6},    {{6, 0}, {9, 0}, 5}};
        constexpr int kFeathers = 10;
        float turn = 0;
        for (const Row& row : kRows) {
            // Each row leaves 10 degrees steeper than the one above: 0 to -50 on the right, 180 to
            // 230 on the left. Only the top row, where turn is still 0, has graded speeds.
            const float direction = side > 0 ? -turn : 180 + turn;
            FireLine({}, {side * row.start.x, row.start.y}, {side * row.end.x, row.end.y}, row.count, direction, 1,
                     turn == 0);
            turn += 10;
        }
        for (int i = 0; i < kFeathers; ++i) {
            // The feathers fan out from the wing's side to straight down, 0 to -90 on the right
            // and -180 to -90 on the left.
            const float step = static_cast<float>(i), angle = side > 0 ? -10 * step : 10 * step - 180;
            // The inner end moves in from 4 to 3.5 over the first five steps, and the outer end
            // from 5.375 to 5 over the first three.
            const float inner = 4 - 0.1f * std::min(step, 5.0f), outer = 5 + 0.125f * std::max(0.0f, 3 - step);
            const Vector2 start = DegreesToVector(angle, inner) + Vector2(side, 2);
            // The outer end leans away from the body by half a degree more per feather, 4.5 at the
            // last. Flying along its own line, the feather then keeps that slant.
            const Vector2 end = DegreesToVector(angle + side * 0.5f * step, outer) + Vector2(side, 2);
            FireLine({}, start, end, 4, Vector2Extensions::ToAngle(end - start), 1, true);
        }
    }

    void DrawTail(float side) {
        // Each point is a line of one bullet, for which PointOfLine takes the end, so the empty
        // start doesn't matter.
        constexpr Vector2 kPoints[] = {{0.75f, -5.7f}, {0.45f, -5.85f}, {0.75f, -6}, {1.05f, -6}, {0.675f, -6.3f}};
        for (Vector2 point : kPoints)
            FireLine({}, {}, {side * point.x, point.y}, 1, side > 0 ? -80.0f : -100.0f, 1, false);
    }

    void DrawHead() {
        constexpr Vector2 kPoints[] = {{-0.9f, 3.5f}, {-0.7f, 4.1f}, {-0.5f, 4.7f}, {-0.4f, 5.3f},
                                       {-0.1f, 5.5f}, {0.3f, 5.5f},  {0.5f, 5.3f},  {0.9f, 5.3f},
                                       {1, 4.9f},     {0.7f, 4.8f},  {0.6f, 4.4f},  {0.7f, 3.8f}};
        constexpr int kLast = std::size(kPoints) - 1;
        // The points follow the outline from left to right, and the directions go from 180 towards
        // 0 with them, so the head opens outwards.
        for (int i = 0; i <= kLast; ++i)
            FireLine({}, kPoints[i], kPoints[i], 1, SubdivideRange(180, 0, kLast + 1, i), 1, false);
    }
};
CLASS(BossFinalGuideClap2, Script);

// Both guns sweep across the player, against each other.
struct BossFinalGuideSpray1 : Script {
    Routine Top() override {
        constexpr float SprayAngle = 90, SpraySpeed = 110, kSpeed = 12;
        constexpr int SprayIterations = 3, kPause = 4, kStep = 10;
        // 270 degrees at 110 a second take about 2.45 seconds; times 60 and over 10 this is 14.7,
        // rounded to 15 rounds of two shots.
        const int count = Mathf::RoundToInt(SprayIterations * SprayAngle / SpraySpeed * 60 / kStep);
        for (int i = 0; i < count; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(count);
            // Runs from -45 to 45, back, and over again: round 5 has covered 90 degrees and stands
            // at 45, round 10 has covered 180 and is back at -45. The right gun subtracts the same
            // sweep. Aim is read anew for each shot, so the middle follows the player.
            const float sweep = Mathf::PingPong(part * SprayIterations * SprayAngle, SprayAngle) - SprayAngle / 2;
            Fire(Offset("left gun"), Absolute(GetAimDirection("left gun") + sweep), kSpeed);
            co_await Wait(kPause);
            Fire(Offset("right gun"), Absolute(GetAimDirection("right gun") - sweep), kSpeed);
            co_await Wait(kPause);
        }
    }
};
CLASS(BossFinalGuideSpray1, Script);

// The looking-glasses of her hall throw back what she fires, each to the player.
struct BossFinalGuideGlasses1 : Script {
    Routine Top() override {
        constexpr int kWarning = 45, kVolleys = 3, kPause = 24, kProngs = 3;
        constexpr float kSpeed = 9, kGap = 14;
        // Lit for (45 + 3 * 24) / 60 = 1.95 seconds, exactly the warning and the three volleys
        // with their pauses.
        for (LookingGlass* glass : FindAll<LookingGlass>()) glass->LightUp((kWarning + kVolleys * kPause) / 60.0f);
        co_await Wait(kWarning);
        for (int volley = 0; volley < kVolleys; ++volley) {
            // Looked up again for each volley, so no pointer to a glass is kept across a wait.
            for (const LookingGlass* glass : FindAll<LookingGlass>()) {
                const Vector2 place = glass->PlaceBefore(BulletManager->PlayerPosition());
                const float aim = Vector2Extensions::ToAngle(BulletManager->PlayerPosition() - place);
                // kProngs / 2 is a whole division and gives 1, so the prongs lie at -14, 0 and 14
                // degrees.
                for (int i = 0; i < kProngs; ++i)
                    Fire(Offset::OverridePosition(place), Absolute(aim + kGap * static_cast<float>(i - kProngs / 2)),
                         kSpeed);
            }
            co_await Wait(kPause);
        }
    }
};
CLASS(BossFinalGuideGlasses1, Script);

// Both guns fire roughly at the player.
struct BossFinalGuideSpray2 : Script {
    Routine Top() override {
        constexpr int NumBullets = 40, kPause = 6;
        constexpr float SprayAngle = 110, kSpeed = 12;
        for (int i = 0; i < NumBullets; ++i)
            for (const char* gun : {"left gun", "right gun"}) {
                // Up to 55 degrees to either side of that gun's own aim.
                const float aside = (Random::Value() - 0.5f) * SprayAngle;
                Fire(Offset(gun), Absolute(GetAimDirection(gun) + aside), kSpeed);
                co_await Wait(kPause);
            }
    }
};
CLASS(BossFinalGuideSpray2, Script);

// A sword of bullets beside it, which it swings around itself.
struct BossFinalGuideSword1 : Script {
    static constexpr int SetupTime = 20, HoldTime = 30, SwingTime = 25;

    class SwordBullet : public Bullet {
    public:
        SwordBullet(Vector2 origin, float sign, bool doubleSwing)
            : m_origin(origin), m_sign(sign), m_doubleSwing(doubleSwing) {}

        Routine Top() override {
            co_await Wait(SetupTime);
            // The place in the sword is measured on arrival, before the stop. From then on the
            // origin and distance are fixed, so the sword turns as one piece around the point
            // where it was drawn.
            const float angle = Vector2Extensions::ToAngle(Position - m_origin);
            const float distance = Vector2::Distance(Position, m_origin);
            Speed = 0;
            co_await Wait(HoldTime);
            ManualControl = true;
            // Half a turn in 25 ticks, or one and a half in 100.
            const int time = m_doubleSwing ? 100 : SwingTime;
            const float way = m_sign * (m_doubleSwing ? 540.0f : 180.0f);
            for (int i = 0; i < time; ++i) {
                // Starts and ends gently: at i = 5 of 25 a half turn has come only about 19
                // degrees. Being subtracted, it takes a sword on the right clockwise and, with a
                // negative sign, one on the left the other way, so both pass below first.
                const float turn = Mathf::SmoothStep(0, way, static_cast<float>(i) / static_cast<float>(time));
                Position = m_origin + DegreesToVector(angle - turn, distance);
                co_await Wait(1);
            }
            co_await Wait(5);
            Vanish();
        }

    private:
        Vector2 m_origin;
        float m_sign;
        bool m_doubleSwing;
    };

    Routine Top() override {
        constexpr int kWhole = 75;
        EndOnBlank = true;
        // Both draws have to be made before the first FireLine, which hands them to each bullet.
        m_sign = static_cast<float>(OrvikUtility::RandomSign());
        m_doubleSwing = OrvikUtility::RandomBool();
        // Two long edges of the blade, its tip, the guard across it, and the grip.
        FireLine({3.8f, 0.2f}, {11, 0.2f}, 14);
        FireLine({11.6f, -0.2f}, {11.6f, -0.2f}, 2);
        FireLine({3.8f, -0.6f}, {11, -0.6f}, 14);
        FireLine({3.1f, -1.2f}, {3.1f, 0.8f}, 4);
        FireLine({2.2f, -0.2f}, {2.7f, -0.2f}, 2);
        co_await Wait(kWhole);
    }

private:
    // As for a sword on the right.
    void FireLine(Vector2 start, Vector2 end, int numBullets) {
        constexpr float kTime = SetupTime / 60.0f;
        // The bullets spread from the hand, but they swing around Position, which is what they get
        // as their origin.
        const Vector2 hand(2 * m_sign, -0.2f);
        for (int i = 0; i < numBullets; ++i) {
            Vector2 point = PointOfLine(start, end, numBullets, i);
            point.x *= m_sign;
            const Vector2 way = point - hand;
            Fire(Offset(hand), Absolute(Vector2Extensions::ToAngle(way)), way.Magnitude() / kTime,
                 New<SwordBullet>(Position, m_sign, m_doubleSwing));
        }
    }

    float m_sign = 1;  // 1 for the right side
    bool m_doubleSwing = false;
};
CLASS(BossFinalGuideSword1, Script);
