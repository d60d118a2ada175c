#include "bulletscript/Bullet.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;

// The night light throws pictures on the walls of the nursery, and moths circle it.

// They grow, since each bullet is as fast as it is far from the middle. One stands inside of them, or in between.
struct TowerBossPicture : Script {
protected:
    void Throw(std::span<const Vector2> outline, float turn, float speed) {
        for (const Vector2 point : outline)
            Fire(Absolute(ToAngle(point) + turn), point.Magnitude() * speed, New<Bullet>("eyeBullet"));
    }
};

// Each turned against the last.
struct TowerBossStars1 : TowerBossPicture {
    Routine Top() override {
        constexpr int kStars = 3, kPause = 34;
        constexpr float kSpeed = 7.5f, kTurn = 36;
        const float start = AimDirection();
        for (int i = 0; i < kStars; ++i) {
            Throw(Outline(), start + kTurn * static_cast<float>(i), kSpeed);
            co_await Wait(kPause);
        }
    }

private:
    static std::vector<Vector2> Outline() {
        constexpr int kCorners = 10, kPerEdge = 3;
        constexpr float kInner = 0.5f;
        const auto corner = [](int i) {
            return OrvikMathCollege::DegreesToVector(static_cast<float>(i) * 360 / kCorners, i % 2 == 0 ? 1 : kInner);
        };
        std::vector<Vector2> points;
        for (int i = 0; i < kCorners; ++i)
            for (int j = 0; j < kPerEdge; ++j)
                points.push_back(Vector2::Lerp(corner(i), corner(i + 1), static_cast<float>(j) / kPerEdge));
        return points;
    }
};
CLASS(TowerBossStars1, Script);

// The horns reach around whoever stands before it, and the next moon has its back there.
struct TowerBossMoons1 : TowerBossPicture {
    Routine Top() override {
        constexpr int kMoons = 4, kPause = 30;
        constexpr float kSpeed = 7;
        for (int i = 0; i < kMoons; ++i) {
            Throw(Outline(), AimDirection() + (i % 2 == 0 ? 0.0f : 180.0f), kSpeed);
            co_await Wait(kPause);
        }
    }

private:
    // Open towards the right.
    static std::vector<Vector2> Outline() {
        constexpr int kOuter = 19, kInner = 11;
        constexpr float kHorn = 40;
        std::vector<Vector2> points;
        for (int i = 0; i < kOuter; ++i)
            points.push_back(OrvikMathCollege::DegreesToVector(SubdivideArc(kHorn, 360 - 2 * kHorn, kOuter, i)));
        const Vector2 horn = points.front();
        const float bend = 0.35f;
        for (int i = 1; i < kInner - 1; ++i) {
            const float part = static_cast<float>(i) / (kInner - 1);
            const float side = Mathf::Lerp(horn.y, -horn.y, part);
            points.push_back({horn.x - (horn.x + bend) * std::sin(part * Mathf::PI), side});
        }
        return points;
    }
};
CLASS(TowerBossMoons1, Script);

// Three of them on their way around the light, each of which leaves a trail that drifts outwards.
struct TowerBossMoths1 : Script {
    Routine Top() override {
        constexpr int kVolleys = 26, kPause = 6;
        for (int i = 0; i < kVolleys; ++i) {
            for (const char* moth : {"eyes 1", "eyes 2", "eyes 3"}) {
                const Vector2 place = BulletManager->TransformOffset(Position, moth);
                Fire(Offset(moth), Absolute(ToAngle(place - Position)), 5.5f, New<Bullet>("eyeBullet"));
            }
            co_await Wait(kPause);
        }
    }
};
CLASS(TowerBossMoths1, Script);
