/*
 * Runs the boss's patterns as coroutines that advance tick by tick. In the chain patterns a script
 * fires tip bullets, and a tip drops links behind it at speed 0 as it flies. The links sway about
 * the spot where they were laid, settle on the line, and then poll the script's flags to learn
 * when to whirl or go. The script's timing therefore decides what the links do, though it holds no
 * list of them. The arm swings fire all their bullets in one call.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The last boss's last form swings its arms, and throws out chains of bullets behind fast tips.
namespace {
struct BasicSwing : Script {
    static constexpr float EnemyBulletSpeedItem = 12;
    static constexpr std::array<int, 11> ShootPoints = {4, 9, 13, 18, 20, 21, 22, 23, 24, 25, 26};

    // The further out on the arm, the further ahead of the player.
    Routine Top() override {
        for (size_t i = 0; i < ShootPoints.size(); ++i) {
            const std::string limb = "bullet limb " + std::to_string(ShootPoints[i]);
            // Lead runs evenly over the eleven points: 0 for limb 4, 1 for limb 21 in the middle,
            // 2 for limb 26.
            const float lead = Mathf::Lerp(0, 2, static_cast<float>(i) / (ShootPoints.size() - 1));
            Fire(Offset(limb), Absolute(GetAimDirection(limb, lead, EnemyBulletSpeedItem)), EnemyBulletSpeedItem,
                 New<Bullet>());
        }
        return {};
    }
};

// A link of a chain sways where it was laid, then comes to rest on the line.
class ChainLink : public Bullet {
protected:
    static constexpr float WiggleMagnitude = 0.75f, WigglePeriodMultiplier = 0.333f;

    ChainLink(int spawnDelay, float tipSpeed) : m_spawnDelay(spawnDelay), m_tipSpeed(tipSpeed) {}
    // Asked before each tick of swaying with the ticks so far. If the first answer is false, the
    // link goes straight to settling.
    virtual bool IsSwaying(int tick) const = 0;

    // Leaves ManualControl on when it ends, so whoever awaits it must place the bullet from then
    // on.
    Routine Sway() {
        constexpr int kSettleTime = 3;
        ManualControl = true;
        // Offsets are taken from this fixed spot, so the sway cannot drift.
        const Vector2 truePosition = Position;
        // Follows the tip's speed: at 32 it is about 10.7, and a full swing, which covers 2 on the
        // PingPong scale, takes some 11 ticks.
        const float period = m_tipSpeed * WigglePeriodMultiplier;
        float offset = 0;
        const auto moveAside = [&] { Position = truePosition + DegreesToVector(Direction - 90, offset); };
        // The sway grows over the first 20 ticks and with the place in the chain: link 0 stays
        // still, link 5 reaches 0.375, and links from 10 on the full 0.75.
        for (int i = 0; IsSwaying(i); ++i) {
            const float magnitude = WiggleMagnitude * std::min(Mathf::Clamp01(static_cast<float>(i) / 20),
                                                               Mathf::Clamp01(static_cast<float>(m_spawnDelay) / 10));
            // The added 0.5 starts the swing at its midpoint, where the offset is 0, so the link
            // does not jump aside.
            offset = Mathf::SmoothStep(-magnitude, magnitude,
                                       Mathf::PingPong(period * static_cast<float>(i) / 60 + 0.5f, 1));
            moveAside();
            co_await Wait(1);
        }
        const float lastOffset = offset;
        // Three steps bring the link home: an offset of 0.6 goes to 0.6, 0.3 and 0.
        for (int i = 0; i < kSettleTime; ++i) {
            offset = Mathf::Lerp(lastOffset, 0, static_cast<float>(i) / (kSettleTime - 1));
            moveAside();
            co_await Wait(1);
        }
    }

    int m_spawnDelay;  // its place in the chain
    float m_tipSpeed;
};

struct Carnage : Script {
protected:
    // Takes the pattern by its own type, because the tips' constructors want that type and not
    // Carnage.
    template <class Tip, class Pattern>
    static void FireFromLimbs(Pattern* pattern, float speed) {
        pattern->Fire(Offset("limb 1"), Absolute(45), speed, New<Tip>(pattern));
        pattern->Fire(Offset("limb 2"), Absolute(-45), speed, New<Tip>(pattern));
        pattern->Fire(Offset("limb 3"), Absolute(-135), speed, New<Tip>(pattern));
        pattern->Fire(Offset("limb 4"), Absolute(135), speed, New<Tip>(pattern));
    }
};
}  // namespace

struct VadedurodoBasicSwingLeft1 : BasicSwing {};
CLASS(VadedurodoBasicSwingLeft1, Script);
struct VadedurodoBasicSwingRight1 : BasicSwing {};
CLASS(VadedurodoBasicSwingRight1, Script);

// The chains whirl round the boss.
struct VadedurodoCarnageSpin1 : Carnage {
    static constexpr int SpinTime = 420;

    class ChainBullet : public ChainLink {
    public:
        // The speed of the tip only sets the rhythm of the sway, as the link itself is fired at
        // speed 0.
        ChainBullet(VadedurodoCarnageSpin1* parentScript, int spawnDelay, float tipSpeed, float spinSpeed)
            : ChainLink(spawnDelay, tipSpeed), m_parentScript(parentScript), m_spinSpeed(spinSpeed) {}

        Routine Top() override {
            co_await Sway();
            while (m_parentScript->IsGathering()) co_await Wait(1);
            // Measured after the wait, so the radius fits where the boss stands when the whirl
            // begins. Later ticks add the script's current position, and the ring goes along with
            // it.
            const Vector2 arm = Position - m_parentScript->Position;
            const float radius = arm.Magnitude();
            float angle = OrvikMathCollege::Atan2Degrees(arm);
            for (int i = 0; i < SpinTime && !m_parentScript->Destroyed; ++i) {
                // The turn builds up over 60 ticks: at tick 30 the step is half of m_spinSpeed.
                angle += Mathf::Lerp(0, m_spinSpeed, static_cast<float>(i) / 60);
                Position = m_parentScript->Position + DegreesToVector(angle, radius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        // A fast tip lays link k at tick k, so its links stop together at tick 45: link 10 sways
        // 35 ticks, link 40 only 5, and links from 45 on not at all.
        bool IsSwaying(int tick) const override { return tick < 45 - m_spawnDelay; }

        Ref<VadedurodoCarnageSpin1> m_parentScript;
        float m_spinSpeed;  // degrees a tick
    };

    class TipBullet : public Bullet {
    public:
        explicit TipBullet(VadedurodoCarnageSpin1* parentScript) : Bullet("carnageTip"), m_parentScript(parentScript) {}

        Routine Top() override {
            constexpr int kLinks = 60;
            constexpr float kFast = 20;
            // Drawn once for the chain, so that its links keep in line. The sign comes from the
            // script, and all chains turn the same way.
            const float spinSpeed = m_parentScript->SpinDirection * Random::Range(0.5f, 0.8f);
            for (int i = 0; i < kLinks && !m_parentScript->Destroyed; ++i) {
                Fire(Relative(0), 0, New<ChainBullet>(m_parentScript.Get(), i, Speed, spinSpeed));
                // Keeps the spacing equal at 60 ticks a second: speed 32 covers 0.53 in one tick,
                // and speed 16 covers 0.53 in two.
                co_await Wait(Speed > kFast ? 1 : 2);
            }
            while (m_parentScript->IsGathering()) co_await Wait(1);
            Vanish();
        }

    private:
        Ref<VadedurodoCarnageSpin1> m_parentScript;
    };

    Routine Top() override {
        EndOnBlank = true;
        // Must be set before the first tip is fired, since the tips read it for their spin.
        SpinDirection = static_cast<float>(OrvikUtility::RandomSign());
        FireFromLimbs<TipBullet>(this, 32);
        co_await Wait(60);
        // The last of these tips starts at tick 210 and needs 120 ticks for its 60 links. That
        // ends at tick 330, just when Spin is set.
        for (int i = 0; i < 6; ++i) {
            Fire(Absolute(RandomAngle()), 16, New<TipBullet>(this));
            co_await Wait(30);
        }
        co_await Wait(90);
        Spin = true;
        co_await Wait(SpinTime);
    }

    float SpinDirection = 1;
    bool Spin = false;
    // Chains that were to whirl go when the boss breaks off.
    bool IsGathering() const { return !Spin && !Destroyed; }
};
CLASS(VadedurodoCarnageSpin1, Script);

// The chains stand as walls across the room.
struct VadedurodoCarnageWalls1 : Carnage {
    class ChainBullet : public ChainLink {
    public:
        ChainBullet(VadedurodoCarnageWalls1* parentScript, Bullet* tip, int spawnDelay, float tipSpeed)
            : ChainLink(spawnDelay, tipSpeed), m_parentScript(parentScript), m_tip(tip) {}

        Routine Top() override {
            // Rolled by each settled link on each tick: 200 links give about 0.02 shots a tick, or
            // roughly one a second.
            constexpr float kShotChance = 0.0001f;
            co_await Sway();
            // Drawn for each link, so that the walls crumble piece by piece.
            const int holdTime = Random::Range(0, 240);
            int timer = 0;
            while (true) {
                // The timer counts only once the script is over, because the left side is tested
                // first. A hold time of 0 ends the link at the first such check.
                if (m_parentScript->IsOver() && timer++ >= holdTime) {
                    Vanish();
                    co_return;
                }
                if (Random::Value() < kShotChance) Fire(Aim(), 9, New<Bullet>());
                co_await Wait(1);
            }
        }

    private:
        // Ignores the tick: the whole chain sways until its tip is gone, then settles together.
        bool IsSwaying(int) const override { return !m_tip->Destroyed; }

        Ref<VadedurodoCarnageWalls1> m_parentScript;
        Ref<Bullet> m_tip;
    };

    class TipBullet : public Bullet {
    public:
        explicit TipBullet(VadedurodoCarnageWalls1* parentScript)
            : Bullet("carnageTip"), m_parentScript(parentScript) {}

        // Until it hits a wall.
        Routine Top() override {
            for (int i = 0;; ++i) {
                Fire(Relative(0), 0, New<ChainBullet>(m_parentScript.Get(), this, i, Speed));
                co_await Wait(2);
            }
        }

    private:
        Ref<VadedurodoCarnageWalls1> m_parentScript;
    };

    Routine Top() override {
        EndOnBlank = true;
        FireFromLimbs<TipBullet>(this, 36);
        co_await Wait(60);
        for (int wave = 0; wave < 2; ++wave) {
            for (int i = 0; i < 4; ++i) {
                Vector2 start, end;
                RandomWallPoints(start, end);
                Fire(Offset::OverridePosition(start), Absolute(OrvikMathCollege::Atan2Degrees(end - start)), 24,
                     New<TipBullet>(this));
            }
            co_await Wait(180);
        }
        // Stays set. Many hold times are longer than the wait below, and their countdown needs
        // IsOver to remain true.
        Done = true;
        co_await Wait(60);
    }

    bool Done = false;
    bool IsOver() const { return Done || Destroyed; }  // the boss may break off before

private:
    // On two walls, but never on those whose points lie nearest to each other.
    void RandomWallPoints(Vector2& startPoint, Vector2& endPoint) const {
        // Keeps points away from the corners, on top of the wall insets. The room must be wider
        // than 11.5 and higher than 12.5, or the ranges below turn round.
        constexpr float c_wallBuffer = 5;
        const CellArea& area = *BulletBank()->aiActor()->parentRoom->area;
        const Vector2 min = area.UnitBottomLeft(), max = area.UnitTopRight();
        const auto alongX = [&] { return Random::Range(min.x + 0.75f + c_wallBuffer, max.x - 0.75f - c_wallBuffer); };
        const auto alongY = [&] { return Random::Range(min.y + 2 + c_wallBuffer, max.y - 0.5f - c_wallBuffer); };
        std::vector<Vector2> points;
        points.push_back({alongX(), max.y - 0.5f});
        points.push_back({alongX(), min.y + 2});
        points.push_back({min.x + 0.75f, alongY()});
        points.push_back({max.x - 0.75f, alongY()});
        const auto start = points.begin() + Random::Range(0, static_cast<int>(points.size()));
        // Copied before the erase, which makes the iterator invalid.
        startPoint = *start;
        points.erase(start);
        // From a start at (1, 10), the points (10, 30), (20, 2) and (39, 15) lie at squared
        // distances 481, 425 and 1469. The second is dropped, and the end is drawn from the other
        // two.
        points.erase(
            std::ranges::min_element(points, {}, [&](Vector2 point) { return (point - startPoint).SqrMagnitude(); }));
        endPoint = OrvikUtility::RandomElement(points);
    }
};
CLASS(VadedurodoCarnageWalls1, Script);
