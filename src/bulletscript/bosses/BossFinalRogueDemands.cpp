/*
 * Runs two attacks that play out mostly in their bullets, while the scripts only space the shots.
 * One draws digits from a table: all dots of a digit start at one point and stay in step, since
 * they share the same sideways shift and count the same ticks. The other fires shells that break
 * into smaller ones of the same class until a table of sizes runs out.
 */
#include "bulletscript/Bullet.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"

using namespace Orvik::BulletScript;
using Vector2Extensions::ToAngle;

// What the great ship of the pilot's past demands.

// It counts down: each digit stands on its hull for a moment, and falls where the pilot was. The zero bursts around
// him.
struct BossFinalRogueCountdown1 : Script {
    class DigitBullet : public Bullet {
    public:
        DigitBullet(Vector2 dot, float way, bool isLast)
            : Bullet("digit", true), m_dot(dot), m_way(way), m_isLast(isLast) {}

        Routine Top() override {
            constexpr int kWriting = 20, kStanding = 25;
            constexpr float kFall = 7, kBurst = 6;
            ManualControl = true;
            Vector2 middle = Position;
            // The shared shift and the dot's own place grow together, and at i = 20 part is 1, so
            // the dot arrives exactly.
            for (int i = 1; i <= kWriting; ++i) {
                const float part = static_cast<float>(i) / kWriting;
                Position = middle + Vector2(m_way, 0) * part + m_dot * part;
                co_await Wait(1);
            }
            middle.x += m_way;
            co_await Wait(kStanding);
            // Digits 3 to 1 don't stop here and end by kLongestFall alone. The zero stops at the
            // pilot's present height, though its x was fixed when it was written. If he is level
            // with it or higher, it stops at once; if it can't get down to him in 240 ticks, it
            // vanishes without a burst.
            while (!m_isLast || middle.y > BulletManager->PlayerPosition().y) {
                middle.y -= kFall / 60;
                Position = middle + m_dot;
                if (++m_fallen > kLongestFall) co_return Vanish();
                co_await Wait(1);
            }
            ManualControl = false;
            // The zero has no dot in its middle, so m_dot always has a direction here. The 1 has
            // such a dot, but never gets this far.
            Direction = ToAngle(m_dot);
            Speed = 0;
            co_await Wait(kStanding);
            ChangeSpeed(kBurst, kWriting);
            co_await Wait(kLongestFall);
            Vanish();
        }

    private:
        // In ticks, both for the fall and for the flight after the burst.
        static constexpr int kLongestFall = 240;

        Vector2 m_dot;  // from the digit's middle
        float m_way;    // from the ship's middle to the pilot
        bool m_isLast;
        int m_fallen = 0;
    };

    Routine Top() override {
        // A digit takes 20 + 25 = 45 ticks before it falls, so it is 30 * 7 / 60 = 3.5 units down
        // when the next is written.
        constexpr int kBetween = 75;
        EndOnBlank = true;
        for (int digit = 3; digit >= 0; --digit) {
            Write(digit);
            co_await Wait(kBetween);
        }
    }

private:
    // The digit is an index into kDigits, so it must stay within 0 to 3.
    void Write(int digit) {
        static constexpr int kRows = 7, kColumns = 5;
        static constexpr const char* kDigits[][kRows] = {
            {" ### ", "#   #", "#   #", "#   #", "#   #", "#   #", " ### "},
            {"  #  ", " ##  ", "  #  ", "  #  ", "  #  ", "  #  ", " ### "},
            {" ### ", "#   #", "    #", "  ## ", " #   ", "#    ", "#####"},
            {"#### ", "    #", "    #", " ### ", "    #", "    #", "#### "},
        };
        constexpr float kSpacing = 1.1f, kReach = 9;
        const float way = Mathf::Clamp(BulletManager->PlayerPosition().x - Position.x, -kReach, kReach);
        if (BulletBank()) PostTonwellEvent("Play_WPN_king_blast_01");
        for (int row = 0; row < kRows; ++row)
            for (int column = 0; column < kColumns; ++column) {
                if (kDigits[digit][row][column] != '#') continue;
                // Row 0 is the top: row 0, column 1 gives (-1, 3), which the spacing makes (-1.1,
                // 3.3).
                const Vector2 dot(static_cast<float>(column) - (kColumns - 1) / 2.0f,
                                  (kRows - 1) / 2.0f - static_cast<float>(row));
                Fire(Absolute(-90), 0, New<DigitBullet>(dot * kSpacing, way, digit == 0));
            }
    }
};
CLASS(BossFinalRogueCountdown1, Script);

// What isn't paid grows: a shell from each cannon in turn, which comes to rest and falls apart, and so do its parts.
struct BossFinalRogueInterest1 : Script {
    class Debt : public Bullet {
    public:
        explicit Debt(size_t period = 0) : Bullet(kSizes[period], period > 0), m_period(period) {}

        Routine Top() override {
            constexpr int kFlight = 30, kRest = 25, kParts = 3;
            constexpr float kSpread = 100, kSpeed = 7;
            // The last size just flies on. One shell becomes 3 and then 9, and a fourth name in
            // kSizes would add a generation of 27.
            if (m_period + 1 == std::size(kSizes)) co_return;
            co_await Wait(kFlight);
            ChangeSpeed(0, kRest);
            // 25 ticks to slow down and then 12 at rest, as the division drops the half.
            co_await Wait(kRest + kRest / 2);
            const float aim = AimDirection();
            for (int i = 0; i < kParts; ++i)
                Fire(Absolute(SubdivideArc(aim - kSpread / 2, kSpread, kParts, i)), kSpeed, New<Debt>(m_period + 1));
            Vanish(true);
        }

    private:
        static constexpr const char* kSizes[] = {"teeth_large", "bigGunSlow", "laserBlast"};

        size_t m_period;
    };

    Routine Top() override {
        constexpr int kShells = 3, kBetween = 45;
        constexpr float kSpeed = 13;
        for (int i = 0; i < kShells; ++i) {
            const char* cannon = i % 2 ? "big gun right cannon" : "big gun left cannon";
            Fire(Offset(cannon), Absolute(GetAimDirection(cannon)), kSpeed, New<Debt>());
            co_await Wait(kBetween);
        }
        // The third shell leaves at tick 90 and each generation takes 30 + 37 = 67 ticks, so its
        // last split comes at about 224, just before the script ends at 225.
        co_await Wait(2 * kBetween);
    }
};
CLASS(BossFinalRogueInterest1, Script);
