/*
 * Builds a chain of round platforms and then fires rows of falling bullets that leave them free.
 * Start lets the derived class lay out the centres, and Update fires a row, raises the row height
 * and waits, until the height of the last centre is reached. The layout is kept in the curtain's
 * own coordinates, where up means later. The first script can draw its layout from the run's seed
 * for online play, and the second adds forks and bullets inside platforms. The bullets follow a
 * straight path with a small wiggle laid over it.
 */
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/VivOdiRoom.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"
#include "modes/ChallengeManager.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The dragon: a curtain of bullets comes down on the player, who steps from gap to gap. The gaps are platforms, round
// and free of bullets, each within reach of the one before.
namespace {
constexpr int NumPlatforms = 10;
constexpr float HalfRoomWidth = 17, PlatformRadius = 4;
// To the next platform: the ways, and the free space between both.
constexpr std::array<float, 5> PlatformAngles = {155, 125, 90, 55, 25};
// Shares its index with PlatformAngles, and kStraightUp is an index into both. The angles lie
// between 0 and 180, so each step leads upwards.
constexpr std::array<float, 5> PlatformDistances = {1, 2.5f, 3, 2.5f, 1};
constexpr int kStraightUp = 2;

class WiggleBullet : public BulletLite {
public:
    explicit WiggleBullet(bool suppressOffset) : BulletLite("default_novfx"), m_suppressOffset(suppressOffset) {}

    void Start() override {
        ManualControl = true;
        m_truePosition = Position;
        m_xMagnitude = Random::Range(0.0f, 0.6f);
        m_xPeriod = Random::Range(1.0f, 2.5f);
        m_yMagnitude = Random::Range(0.0f, 0.4f);
        m_yPeriod = Random::Range(1.0f, 2.5f);
        // The way for one tick: at speed 6 this is 0.1 units.
        m_delta = DegreesToVector(Direction, Speed / 60);
    }

    int Update(int&) override {
        constexpr int kLifetime = 360;
        if (Tick >= kLifetime) {
            Vanish();
            return Done();
        }
        Vector2 offset;
        // Bullets on a rim don't wiggle, which keeps the edge of the platform sharp.
        if (!m_suppressOffset)
            offset = {VivOdiRoom::Wiggle(Tick, m_xMagnitude, m_xPeriod),
                      VivOdiRoom::Wiggle(Tick, m_yMagnitude, m_yPeriod)};
        // The straight path is kept apart from the wiggle. If the offset were added to the path
        // itself, it would pile up from tick to tick and the bullet would drift away.
        m_truePosition += m_delta;
        Position = m_truePosition + offset;
        return Wait(1);
    }

private:
    bool m_suppressOffset;
    Vector2 m_truePosition;
    Vector2 m_delta;  // in one tick
    float m_xMagnitude = 0, m_xPeriod = 0;
    float m_yMagnitude = 0, m_yPeriod = 0;
};

class NegativeSpace : public ScriptLite {
public:
    // BuildPlatforms must add at least one platform, as back() needs one. The old centres are
    // cleared first because the derived classes just append.
    void Start() override {
        m_platformCenters.clear();
        BuildPlatforms();
        m_lastCenterHeight = m_platformCenters.back().y;
        m_rowHeight = 0;
    }

    int Update(int& state) override {
        constexpr int kLastWait = 120;
        if (state != 0) return Done();
        // State 1 means that the rows are over. The next Update after the last wait then ends the
        // script.
        if (m_rowHeight >= m_lastCenterHeight) {
            state = 1;
            return Wait(kLastWait);
        }
        FireRow();
        // Raised before AfterRow, which therefore sees the height of the next row and not of the
        // one just fired.
        m_rowHeight += kVerticalGap;
        AfterRow();
        return Wait(RowDelay);
    }

protected:
    static constexpr int RowDelay = 16;
    static constexpr float kFallSpeed = 6, kHeight = 18;
    // How far a row falls before the next one is fired: 16 / 60 * 6 = 1.6. The row height must
    // grow by just this much, or the round platforms would come out stretched or flattened.
    static constexpr float kVerticalGap = RowDelay / 60.0f * kFallSpeed;

    virtual void BuildPlatforms() = 0;
    virtual void AfterRow() {}

    // Goes from centre to centre, so both radii are added to the free space. With radius 4, index
    // 0 is 9 long and straight up is 11. The radius must be set before the first call.
    Vector2 Step(int index) const {
        return DegreesToVector(PlatformAngles[index], 2 * ActivePlatformRadius + PlatformDistances[index]);
    }
    static bool IsInRoom(Vector2 center) { return center.x > -HalfRoomWidth && center.x < HalfRoomWidth; }

    void FireFalling(Vector2 offset, bool suppressOffset) {
        Fire(Offset(offset), Absolute(-90), kFallSpeed, New<WiggleBullet>(suppressOffset));
    }

    float ActivePlatformRadius = PlatformRadius;
    std::vector<Vector2> m_platformCenters;  // across from the pattern, and up along the curtain
    float m_rowHeight = 0;

private:
    // Bullets that would fall through a platform move to its rim.
    void FireRow() {
        constexpr int NumBullets = 19;
        for (int i = 0; i < NumBullets; ++i) {
            const float x = SubdivideRange(-HalfRoomWidth, HalfRoomWidth, NumBullets, i);
            float firedX = x;
            bool isOnRim = false;
            for (Vector2 center : m_platformCenters) {
                // Tested with the bullet's first x and not the moved one, so each platform is
                // checked against the same column. A bullet right on the rim isn't moved.
                if (Vector2::Distance(center, {x, m_rowHeight}) >= ActivePlatformRadius) continue;
                Vector2 left, right;
                // For a row 1.6 above the centre and a radius of 4, the rim is crossed about 3.67
                // to either side of the centre.
                const int crossings = OrvikMathCollege::LineCircleIntersections(
                    center, ActivePlatformRadius, {-HalfRoomWidth, m_rowHeight}, {HalfRoomWidth, m_rowHeight}, right,
                    left);
                // The nearer crossing wins, and a tie goes to the left one. If a second platform
                // also covers the column, the choice is made again from the place already moved
                // to.
                const bool isRightNearer = std::abs(right.x - firedX) < std::abs(left.x - firedX);
                firedX = crossings == 1 || isRightNearer ? right.x : left.x;
                isOnRim = true;
            }
            FireFalling({firedX, kHeight}, isOnRim);
        }
    }

    float m_lastCenterHeight = 0;  // where the rows end
};
}  // namespace

// In online co-op both peers build the same platforms.
struct VivOdiNegativeSpace1 : NegativeSpace {
    void BuildPlatforms() override {
        // Starts both peers at the same draw number. They get equal platforms as long as they make
        // the same draws in the same order.
        useCount = 0;
        const bool isChallenge = ChallengeManager::CHALLENGE_MODE_ACTIVE;
        ActivePlatformRadius = isChallenge ? 3.75f : PlatformRadius;
        const bool isSynchronised = GameNetPortal::IsMultiplayerMode();
        m_platformCenters.push_back({isSynchronised ? GetSyncRandom(-HalfRoomWidth, HalfRoomWidth)
                                                    : Random::Range(-HalfRoomWidth, HalfRoomWidth),
                                     0});
        for (int i = 1; i < NumPlatforms; ++i) {
            const Vector2 base = m_platformCenters.back();
            std::vector<int> steps;
            // Without the challenge mode, turns 3, 6 and 9 go straight up, and the others go
            // sideways.
            if (i % 3 == 0 && !isChallenge)
                steps = {kStraightUp};
            else
                for (int step : {0, 1, 3, 4})
                    if (IsInRoom(base + Step(step))) steps.push_back(step);
            m_platformCenters.push_back(
                base + Step(isSynchronised ? SyncRandomElement(steps) : OrvikUtility::RandomElement(steps)));
        }
    }

private:
    // For one draw from the run's seed, which disturbs no other draws.
    class SyncDraw {
    public:
        SyncDraw() : m_state(Random::Save()) {
            const auto seed = static_cast<uint32_t>(GameManager::Instance()->CurrentRunSeed());
            // The number of the draw is added so that successive draws differ. The sum is unsigned
            // and wraps around instead of overflowing.
            Random::Seed(static_cast<int>(seed + useCount++));
        }
        ~SyncDraw() { Random::Restore(m_state); }

    private:
        RandomGenerator m_state;
    };

    static float GetSyncRandom(float min, float max) {
        // Needs a name to live until the end of the function. The value is drawn before the
        // destructor puts the old random state back.
        const SyncDraw draw;
        return Random::Range(min, max);
    }
    template <class T>
    static T SyncRandomElement(const std::vector<T>& list) {
        const SyncDraw draw;
        return OrvikUtility::RandomElement(list);
    }

    static inline uint32_t useCount = 0;
};
CLASS(VivOdiNegativeSpace1, ScriptLite);

// The way forks now and then, and some platforms have a bullet inside.
struct VivOdiNegativeSpace2 : NegativeSpace {
    void BuildPlatforms() override {
        m_platformCenters.push_back({Random::Range(-HalfRoomWidth, HalfRoomWidth) * 0.5f, 0});
        for (int i = 1; i < NumPlatforms; ++i) {
            const Vector2 base = m_platformCenters.back();
            std::vector<int> steps;
            // At turn i there are at least i platforms, so looking back at up to three never goes
            // past the start of the list.
            for (int step = 0; step < static_cast<int>(PlatformAngles.size()); ++step)
                if (IsInRoom(base + Step(step)) && IsFree(base + Step(step), std::min(i, 3))) steps.push_back(step);
            // When no way is both in the room and free, the chain goes on straight up, which keeps
            // x and so stays in the room.
            if (steps.empty()) steps = {kStraightUp};
            const int chosen = OrvikUtility::RandomElement(steps);
            m_platformCenters.push_back(base + Step(chosen));
            // Odd turns may add a second platform from the same base. It becomes the last in the
            // list, so the next turn goes on from it and the one chosen first stays a side branch.
            if (i % 2 == 0) continue;
            std::erase_if(steps, [&](int step) { return step == chosen || IsNearLastTwo(base + Step(step)); });
            if (!steps.empty()) m_platformCenters.push_back(base + Step(OrvikUtility::RandomElement(steps)));
        }
        // Comes after the layout, when the number of platforms is final, and clears the decisions
        // of an earlier run.
        m_centerBullets.assign(m_platformCenters.size(), false);
    }

    void AfterRow() override {
        constexpr float kDelay = 2, kStart = kHeight + 2.5f;
        for (size_t i = 0; i < m_platformCenters.size(); ++i) {
            const Vector2 center = m_platformCenters[i];
            // Waits until the next row is more than 2 above the centre. The rows stop at the
            // height of the last platform, so that one never gets a bullet.
            if (m_centerBullets[i] || center.y >= m_rowHeight - kDelay) continue;
            // Places the bullet by how far the platform has come down. For a centre at 0 and a row
            // height of 3.2 it starts at 20.5 - 3.2 = 17.3, while the centre is at 16.4, and both
            // fall at the same speed.
            if (OrvikUtility::RandomBool()) FireFalling({center.x, kStart - m_rowHeight + center.y}, true);
            // Set whether or not a bullet was fired, so that the coin is tossed once for each
            // platform.
            m_centerBullets[i] = true;
        }
    }

private:
    // Of the last platforms.
    bool IsFree(Vector2 center, int count) const {
        return std::ranges::all_of(m_platformCenters.end() - count, m_platformCenters.end(), [&](Vector2 other) {
            return Vector2::Distance(center, other) > 2 * PlatformRadius;
        });
    }
    // Called after the chosen platform was added, so there are at least two, and the fork keeps
    // clear of both that one and the one before it.
    bool IsNearLastTwo(Vector2 center) const {
        return std::ranges::any_of(m_platformCenters.end() - 2, m_platformCenters.end(), [&](Vector2 other) {
            return Vector2::Distance(center, other) < 2 * PlatformRadius;
        });
    }

    std::vector<bool> m_centerBullets;  // those that have been decided
};
CLASS(VivOdiNegativeSpace2, ScriptLite);
