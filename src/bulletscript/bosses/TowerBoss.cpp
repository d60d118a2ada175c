#include "bulletscript/Bullet.h"
#include "bulletscript/bosses/FallingRing.h"
#include "bulletscript/bosses/PatternRoom.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;

// The night light throws pictures on the walls of the nursery, and moths circle it.

// They grow as they fly, and stay small enough to be known. One goes out of their way, or in between.
struct TowerBossPicture : Script {
protected:
    void Throw(std::span<const Vector2> outline, float turn, float growth, Vector2 flight = {}) {
        for (const Vector2 point : outline) {
            const Vector2 velocity = flight + Rotate(point, turn) * growth;
            Fire(Absolute(ToAngle(velocity)), velocity.Magnitude(), New<Bullet>("eyeBullet"));
        }
    }
};

// Shooting stars: one at the player, two that leave him room between them, and one again.
struct TowerBossStars1 : TowerBossPicture {
    Routine Top() override {
        constexpr int kPause = 29;
        constexpr float kAside = 27;
        for (const std::vector<float>& volley : {std::vector{0.0f}, {-kAside, kAside}, {0.0f}}) {
            const float aim = AimDirection();
            for (const float side : volley) ThrowStar(aim + side);
            co_await Wait(kPause);
        }
    }

private:
    void ThrowStar(float direction) {
        constexpr float kSpeed = 9, kGrowth = 2.2f;
        Throw(Outline(), RandomAngle(), kGrowth, OrvikMathCollege::DegreesToVector(direction, kSpeed));
    }
    static std::vector<Vector2> Outline() {
        constexpr int kCorners = 10, kPerEdge = 2;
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

// The horns reach for whoever stands before it, and the next moon has its back there.
struct TowerBossMoons1 : TowerBossPicture {
    Routine Top() override {
        constexpr int kMoons = 4, kPause = 34;
        constexpr float kSpeed = 8, kGrowth = 2.4f;
        for (int i = 0; i < kMoons; ++i) {
            const float aim = AimDirection();
            Throw(Outline(), aim + (i % 2 == 0 ? 0.0f : 180.0f), kGrowth,
                  OrvikMathCollege::DegreesToVector(aim, kSpeed));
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
            points.push_back({horn.x - (horn.x + bend) * Mathf::Sin(part * Mathf::PI), side});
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

// The light goes out. Stars come up around the player, and fall to where he stood.
struct TowerBossNight1 : FallingRing {
    Routine Top() override {
        constexpr int kSkies = 7, kPause = 38;
        m_room = PatternRoom::RoomOf(*this);
        if (!m_room) co_return;
        m_room->BecomeTerrifyingDarkRoom(kFade, kDarkness, kLantern, "Play_ENM_darken_world_01");
        co_await Wait(30);
        for (int i = 0; i < kSkies; ++i) {
            ShowRing("eyeBullet", 11, 7);
            co_await Wait(kPause);
        }
        BringLight();
    }

    void OnForceEnded() override { BringLight(); }

private:
    static constexpr float kFade = 0.5f, kDarkness = 0.1f, kLantern = 1;

    void BringLight() {
        if (RoomHandler* room = std::exchange(m_room, nullptr))
            room->EndTerrifyingDarkRoom(kFade, kDarkness, kLantern, "Play_ENM_lighten_world_01");
    }

    Ref<RoomHandler> m_room;  // while it is dark
};
CLASS(TowerBossNight1, Script);
