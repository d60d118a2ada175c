/*
 * Fires a snake boss's rings, aimed streams, side waves and two kinds of bullet chain. For the
 * streams the script does the aiming, shot by shot, and the bullets just fly. A chain is fired all
 * at once from one spot, and its links are held back until their turn comes. In the nibbles chain
 * the first link alone moves and writes the places of the others, while in the snake each link
 * runs the same path by itself, a little later than the one before.
 */
#include "bulletscript/bosses/SnakeBullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;

// The snake. Its segments fire these, from where they are.

struct RozidivuvaCircleBursts1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 17;
        const float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<Bullet>("CircleBurst"));
        return {};
    }
};
CLASS(RozidivuvaCircleBursts1, Script);

// A chain that crawls over the floor by steps, and turns once, after a warning.
struct RozidivuvaNibblesBullets1 : Script {
    static constexpr int NumBullets = 8, NibblesTickTime = 3;

    class NibblesBullet : public Bullet {
    public:
        NibblesBullet(int delay, Ref<NibblesBullet> parent)
            : Bullet("nibblesBullet"), m_delay(delay), m_parent(std::move(parent)) {
            // The links know each other both ways: a follower watches its parent for Destroyed,
            // and the head walks down the children to move them.
            if (m_parent) m_parent->m_child = this;
        }
        ~NibblesBullet() override {
            if (m_parent) m_parent->m_child = nullptr;
        }

        Routine Top() override {
            constexpr int NibblesSteps = 120;
            ManualControl = true;
            // A follower takes no steps of its own. It stays under manual control, so that the
            // head can place it, and vanishes once the one before it is destroyed. Losing a link
            // thus takes away those behind it, one after another, and leaves those in front.
            if (m_parent) {
                while (!m_parent->Destroyed) co_await Wait(1);
                co_return Vanish();
            }
            while (!m_child) co_await Wait(1);
            // The head's delay is 0, so it makes no turn for 8 steps, until the chain is drawn
            // out.
            m_turnCooldown = NumBullets - m_delay;
            for (int i = 0; i < NibblesSteps; ++i) {
                MaybeTurn();
                // The old place has to be saved before the step, because PullChain hands it on. A
                // turn comes earlier still, so the next link gets the new direction right at the
                // corner.
                m_prevDirection = Direction;
                m_prevPosition = Position;
                // 3 * 12 / 60 makes 0.6 units a step, which is also the space between links.
                Position += OrvikMathCollege::DegreesToVector(Direction, NibblesTickTime * Speed / 60);
                PullChain(i);
                if (m_turnCooldown > 0) --m_turnCooldown;
                co_await Wait(NibblesTickTime);
            }
            Vanish();
        }

    private:
        void MaybeTurn() {
            constexpr int NibblesTurnCooldown = 200, kWarning = 20;
            constexpr float NibblesTurnChance = 0.07f;
            if (m_turnCooldown == 0 && m_warning == 0 && Random::Value() < NibblesTurnChance) {
                m_warning = kWarning;
                if (Projectile) Projectile->spriteAnimator()->Play();
            }
            // The count goes from 20 to 19 in the same call that starts the warning, so the turn
            // comes 19 steps later, after 57 ticks.
            if (m_warning == 0 || --m_warning > 0) return;
            Direction += 90.0f * static_cast<float>(OrvikUtility::RandomSign());
            // The same step takes it down to 200, more than the 120 steps of the whole course, so
            // there is no second turn.
            m_turnCooldown = NibblesTurnCooldown + 1;
            if (Projectile) Projectile->spriteAnimator()->StopAndResetFrameToDefault();
        }

        // Each comes to where the one before it was; one more in each step.
        void PullChain(int step) {
            // At step 0 the head pulls link 1 to the start, where it already is. At step 1 link 1
            // moves on by 0.6 and link 2 takes the start; from step 6 on the last link is pulled
            // too. The walk has to begin at the head, as each exchange saves the old place that
            // the next link needs.
            for (NibblesBullet* link = this; link->m_child && step >= link->m_delay; link = link->m_child) {
                NibblesBullet* next = link->m_child;
                next->m_prevDirection = std::exchange(next->Direction, link->m_prevDirection);
                next->m_prevPosition = std::exchange(next->Position, link->m_prevPosition);
            }
        }

        // Also the link's place in the chain, 0 for the head.
        int m_delay;
        Ref<NibblesBullet> m_parent;
        NibblesBullet* m_child = nullptr;  // it clears this itself
        float m_prevDirection = 0;
        Vector2 m_prevPosition;
        int m_turnCooldown = 0;  // steps
        int m_warning = 0;
    };

    Routine Top() override {
        constexpr float BulletSpeed = 12;
        // A multiple of 90 keeps the chain along the axes, and the later quarter turn does not
        // change that.
        const float heading = OrvikMathCollege::QuantizeFloat(GetAimDirection(1, BulletSpeed), 90);
        Ref<NibblesBullet> last;
        for (int i = 0; i < NumBullets; ++i) {
            last = New<NibblesBullet>(i, last);
            Fire(Absolute(heading), BulletSpeed, last);
        }
        return {};
    }
};
CLASS(RozidivuvaNibblesBullets1, Script);

struct RozidivuvaRandomLeadShots1 : Script {
    int NumBullets = 10;
    float BulletSpeed = 14;

    Routine Top() override {
        // Drawn once, so all shots look equally far ahead, while the aim itself is taken anew for
        // each.
        const float lead = Random::Range(0.0f, 2.0f);
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Absolute(GetAimDirection(lead, BulletSpeed)), BulletSpeed);
            co_await Wait(10);
        }
    }
};
CLASS(RozidivuvaRandomLeadShots1, Script);

struct RozidivuvaRandomShots1 : Script {
    int NumBullets = 5;
    float BulletSpeed = 10;

    Routine Top() override {
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Absolute(GetAimDirection(1, BulletSpeed) + static_cast<float>(Random::Range(-45, 45))), BulletSpeed,
                 New<Bullet>("randomBullet"));
            co_await Wait(12);
        }
    }
};
CLASS(RozidivuvaRandomShots1, Script);

// Two large ones, which come back towards the body and surge out again.
struct RozidivuvaSideWave1 : Script {
    class WaveBullet : public Bullet {
    public:
        WaveBullet() : Bullet("bigBullet") {}

        Routine Top() override {
            constexpr int kWaves = 2, kEase = 20;
            co_await Wait(20);
            for (int i = 0; i < kWaves; ++i) {
                // A negative speed carries it backwards without turning it. After the 20 ticks of
                // easing, 36 remain at -2, which is 1.2 units.
                ChangeSpeed(-2, kEase);
                co_await Wait(56);
                ChangeSpeed(9, kEase);
                co_await Wait(40);
            }
            Vanish();
        }
    };

    Routine Top() override {
        for (float side : {-90, 90}) Fire(Relative(side), 9, New<WaveBullet>());
        return {};
    }
};
CLASS(RozidivuvaSideWave1, Script);

// Its like, in small.
struct RozidivuvaSnakeBullets1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 8, kPause = 3;
        constexpr float BulletSpeed = 11, SnakeMagnitude = 0.6f;
        // Even odds between aiming at the player and ahead of him. All links need this one aim, or
        // they would not share a path.
        const float aim = GetAimDirection(Random::Value() < 0.5f ? 0.0f : 1.0f, BulletSpeed);
        // Each link starts 3 ticks after the one before, which is 0.55 units at speed 11. The
        // target stays empty because homing is off.
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(aim), BulletSpeed,
                 New<SnakeBullet>("snakeBullet", i * kPause, Vector2(), false, SnakeMagnitude));
        return {};
    }
};
CLASS(RozidivuvaSnakeBullets1, Script);
