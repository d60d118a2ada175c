/*
 * Holds attacks that mostly fire a few bullets, several of which carry the pattern on by
 * themselves. A script may end right after its shot, while the shell goes on to throw arcs, home
 * in or scatter. What a shell leaves behind comes either from its own routine, which is lost if it
 * is stopped early, or from OnBulletDestruction, which also answers to a hit. The remaining
 * scripts are timed volleys, and the duet reuses the salvos of the rebound.
 */
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;

// The tank.

// A shell that comes to rest, throws arcs about itself, shakes, and bursts.
struct VareDezudadAreaDenial1 : Script {
    static constexpr float HugeBulletStartSpeed = 6;
    static constexpr int HugeBulletDecelerationTime = 180, HugeBulletHangTime = 300;

    class HugeBullet : public Bullet {
    public:
        HugeBullet() : Bullet("hugeBullet") {}

        Routine Top() override {
            constexpr int kCalm = 45, kShakes = 5;
            constexpr float kReach = 0.12f;
            // Set before the task starts, since the task's loop runs only while it is true.
            m_fireSemicircles = true;
            StartTask(FireSemicircles());
            ChangeSpeed(0, HugeBulletDecelerationTime);
            // Waits out the slowing, so that the centre below is the place of rest.
            co_await Wait(HugeBulletDecelerationTime);
            const Vector2 center = Position;
            ManualControl = true;
            for (int i = 0; i < HugeBulletHangTime; ++i) {
                // No new arcs in the last 44 ticks, a quiet moment before the burst.
                if (i > HugeBulletHangTime - kCalm) m_fireSemicircles = false;
                // The shaking grows from nothing to 0.12 at the end, one full swing to and fro in
                // 10 ticks.
                const float reach = kReach * static_cast<float>(i) / HugeBulletHangTime;
                Position = center + Vector2(reach * Mathf::Sin(Mathf::PI * static_cast<float>(i) / kShakes), 0);
                co_await Wait(1);
            }
            Burst();
        }

    private:
        Routine FireSemicircles() {
            constexpr int SemiCircleNumBullets = 4, SemiCirclePhases = 3, kBullets = 36, kPause = 45;
            co_await Wait(60);
            for (int phase = 0; m_fireSemicircles; phase = (phase + 1) % SemiCirclePhases) {
                // Of 36 directions 10 degrees apart, phase 0 takes 0 to 3, 12 to 15 and 24 to 27:
                // three arcs of four. The next phase moves them on by 40 degrees, into the gaps,
                // and after three phases they repeat.
                for (int i = 0; i < kBullets; ++i)
                    if (i / SemiCircleNumBullets % SemiCirclePhases == phase)
                        Fire(Absolute(SubdivideCircle(0, kBullets, i)), 9);
                co_await Wait(kPause);
            }
        }

        // Both rings are fired first, as they come from this bullet, and then it vanishes.
        void Burst() {
            constexpr int kBullets = 36;
            for (int i = 0; i < kBullets; ++i) Fire(Absolute(SubdivideCircle(0, kBullets, i)), 12);
            for (int i = 0; i < kBullets; ++i)
                Fire(Absolute(SubdivideCircle(0, kBullets, i, 1, true)), 8, New<SpeedChangingBullet>(12, 30));
            Vanish();
        }

        bool m_fireSemicircles = false;
    };

    // Ends at once; the shell runs the rest of the attack.
    Routine Top() override {
        Fire(Aim(), HugeBulletStartSpeed, New<HugeBullet>());
        return {};
    }
};
CLASS(VareDezudadAreaDenial1, Script);

// The commander's own gun, from one side of the player to the other.
struct VareDezudadGuySpray1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 42, kSweep = 6, kPause = 6;
        constexpr float kReach = 30;
        for (int i = 0; i < NumBullets; ++i) {
            // Six shots lead from one side to the other: shot 0 goes 30 degrees to one side, shot
            // 3 straight at the player, shot 6 to the far side, and shot 12 is back at the first.
            // A few random degrees are added, and each shot aims anew.
            const float part = Mathf::PingPong(static_cast<float>(i) / kSweep, 1);
            Fire(Aim(Mathf::Lerp(-kReach, kReach, part) + static_cast<float>(Random::Range(-5, 5))), 11,
                 New<Bullet>("guyBullet"));
            co_await Wait(kPause);
        }
    }
};
CLASS(VareDezudadGuySpray1, Script);

// Follows the player, and bursts wherever it ends.
struct VareDezudadHomingShot1 : Script {
    class HomingBullet : public Bullet {
    public:
        HomingBullet() : Bullet("homingBullet") {}

        Routine Top() override {
            constexpr int AirTime = 75, kWarning = 45;
            constexpr float kTurn = 3;
            for (int i = 0; i < AirTime; ++i) {
                // Turns by at most 3 degrees a tick, so a player who crosses its path closely can
                // slip past.
                ChangeDirection(Aim(0, kTurn));
                // The animation starts 30 ticks before the end and announces the burst.
                if (i == kWarning && Projectile && Projectile->spriteAnimator())
                    Projectile->spriteAnimator()->Play("enemy_projectile_rocket_impact");
                co_await Wait(1);
            }
            Vanish();
        }

        // The ring lives here and not in Top, so that a hit sets it off as well as the end of the
        // flight. When spawning is prevented there is neither ring nor sound.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            constexpr int NumDeathBullets = 16;
            if (preventSpawningProjectiles) return;
            // A random start turns the ring, so its gaps of 22.5 degrees cannot be learnt.
            const float start = RandomAngle();
            for (int i = 0; i < NumDeathBullets; ++i) Fire(Absolute(SubdivideCircle(start, NumDeathBullets, i)), 10);
            if (Projectile) Audio::Post("Play_WPN_golddoublebarrelshotgun_shot_01", Projectile->gameObject());
        }
    };

    Routine Top() override {
        Fire(Aim(), 7.5f, New<HomingBullet>());
        return {};
    }
};
CLASS(VareDezudadHomingShot1, Script);

// Breaks into a cone of small ones, unless something stops it before.
struct VareDezudadScatterShot1 : Script {
    class LittleScatterBullet : public Bullet {
    public:
        Routine Top() override {
            // Does not hold up the routine: the 300 ticks below count from the start and include
            // the 40 of speeding up.
            ChangeSpeed(12, 40);
            co_await Wait(300);
            Vanish();
        }
    };

    class ScatterBullet : public Bullet {
    public:
        ScatterBullet() : Bullet("scatterBullet") {}

        Routine Top() override {
            constexpr int AirTime = 30, NumDeathBullets = 16;
            // The cone comes from this routine, so a shell destroyed within these 30 ticks leaves
            // nothing.
            co_await Wait(AirTime);
            for (int i = 0; i < NumDeathBullets; ++i)
                Fire(Relative(static_cast<float>(Random::Range(-35, 35))), static_cast<float>(Random::Range(3, 12)),
                     New<LittleScatterBullet>());
            Vanish();
        }
    };

    Routine Top() override {
        Fire(Aim(), 12, New<ScatterBullet>());
        return {};
    }
};
CLASS(VareDezudadScatterShot1, Script);

// Two rows that keep the player from circling, and shells down the lane between them.
struct VareDezudadLane1 : Script {
    Routine Top() override {
        constexpr int kVolleys = 18, kShell = 6, kPause = 5;
        constexpr float kHalfWidth = 21;
        // Taken once, so the rows stay where they are while the player moves. The shells aim anew.
        const float lane = AimDirection();
        for (int volley = 0; volley < kVolleys; ++volley) {
            for (float side : {-kHalfWidth, kHalfWidth}) Fire(Absolute(lane + side), 10, New<Bullet>("small"));
            // Shells come with volleys 5, 11 and 17, three in all.
            if (volley % kShell == kShell - 1) Fire(Aim(), 10, New<Bullet>("guyBullet"));
            co_await Wait(kPause);
        }
    }
};
CLASS(VareDezudadLane1, Script);

// The canary turns one way, and the cannon below it the other: their arms cross, and what lies between them wanders.
struct VareDezudadCrossfire1 : Script {
    Routine Top() override {
        constexpr int kVolleys = 36, kArms = 3, kPause = 5, kCannon = 3;
        constexpr float kTurn = 7;
        // Half the space between two arms, so the player starts in the middle of an opening: the
        // arms lie 60, 180 and 300 degrees from him. This is a whole-number division, exact for 3
        // arms but cut off for a count such as 7.
        const float start = AimDirection() + 180 / kArms;
        for (int volley = 0; volley < kVolleys; ++volley) {
            const float turn = kTurn * static_cast<float>(volley);
            for (int arm = 0; arm < kArms; ++arm) {
                Fire(Absolute(SubdivideCircle(start + turn, kArms, arm)), 7, New<Bullet>("guyBullet"));
                // The cannon joins in on volleys 0, 3, 6 and so on. At volley 3 its arms stand 21
                // degrees back from the start, and the others 21 degrees ahead.
                if (volley % kCannon == 0)
                    Fire(Offset("Muzzle"), Absolute(SubdivideCircle(start - turn, kArms, arm)), 7,
                         New<Bullet>("small"));
            }
            co_await Wait(kPause);
        }
    }
};
CLASS(VareDezudadCrossfire1, Script);

// Shells past both sides of the player. They break on the wall behind, and their splinters come back: whoever keeps his
// distance is the first to meet them.
struct VareDezudadRebound1 : Script {
    class Shell : public Bullet {
    public:
        Shell() : Bullet("scatterBullet") {}

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            constexpr int kSplinters = 4;
            constexpr float kSpread = 90, kBack = 0.6f;
            if (preventSpawningProjectiles) return;
            // Steps back along the flight, so that the splinters do not start inside the wall.
            const Offset clearOfWall(-kBack, 0, 0, {}, DirectionType::Relative);
            // The arc reaches from 135 to 225 degrees against the flight direction, centred on the
            // way back.
            for (int i = 0; i < kSplinters; ++i)
                Fire(clearOfWall, Relative(SubdivideArc(180 - kSpread / 2, kSpread, kSplinters, i)), 6);
        }
    };

    Routine Top() override {
        constexpr int kSalvos = 2, kPause = 40;
        for (int salvo = 0; salvo < kSalvos; ++salvo) {
            FireShells(salvo);
            co_await Wait(kPause);
        }
    }

protected:
    // Even salvos go 18 degrees past the player on both sides, odd ones 36. The duet calls it too,
    // so a change here alters both attacks.
    void FireShells(int salvo) {
        const float side = salvo % 2 == 0 ? 18.0f : 36.0f;
        for (float turn : {-side, side}) Fire(Offset("Muzzle"), Aim(turn), 13, New<Shell>());
    }
};
CLASS(VareDezudadRebound1, Script);

// The same from the cannon, while the canary fires from its hatch, in turn at the player and past him: he looks both
// ways.
struct VareDezudadDuet1 : VareDezudadRebound1 {
    // Replaces the base routine and takes only its salvos, at 18, 36 and 18 degrees. The shots
    // past the player leave with the shells, and the one straight at him follows 36 ticks later,
    // when he may have stepped aside.
    Routine Top() override {
        constexpr int kSalvos = 3, kPause = 36;
        constexpr float kPast = 20, kSpeed = 7;
        for (int salvo = 0; salvo < kSalvos; ++salvo) {
            FireShells(salvo);
            for (float side : {-kPast, kPast}) Fire(Aim(side), kSpeed, New<Bullet>("guyBullet"));
            co_await Wait(kPause);
            Fire(Aim(), kSpeed, New<Bullet>("guyBullet"));
            co_await Wait(kPause);
        }
    }
};
CLASS(VareDezudadDuet1, VareDezudadRebound1);
