/*
 * Laser, missile and bombing attacks of a boss machine, as coroutines that count sixty ticks to
 * the second. A script's Top decides when and where bullets appear, and the bullets then run a Top
 * of their own. Missiles get their waiting time when they are hung up and need nothing more from
 * the pattern. The bombing is more closely tied: its reticle follows an unfired dummy that the
 * script ticks, and reads the script's Center and Done to know when to shrink and when to go.
 */
#include "actors/AIBeamShooter.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/PatternRoom.h"
#include "bulletscript/bosses/RatBullets.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;
using OrvikMathCollege::DegreesToVector;

// The weapons of the rat's machine. Angles are degrees.

// While its lasers burn, bullets are left where one of them ends. The pattern runs until the attack stops it.
struct RazerUvevOdaLaserBullets1 : Script {
    class LaserBullet : public Bullet {
    public:
        // The walls are ignored for 75 ticks: the 60 of waiting and the first 15 of speeding up,
        // as a laser's end may lie inside a wall. The aim is taken after the wait, so it goes for
        // where the player is then.
        Routine Top() override {
            if (Projectile) Projectile->IgnoreTileCollisionsFor(1.25f);
            co_await Wait(60);
            Direction = AimDirection();
            ChangeSpeed(11, 30);
        }
    };

    Routine Top() override {
        if (!BulletBank()) co_return;
        std::vector<Ref<AIBeamShooter>> beams;
        for (AIBeamShooter* shooter : BulletBank()->gameObject()->GetComponents<AIBeamShooter>())
            beams.emplace_back(shooter);
        while (true) {
            co_await Wait(25);
            // With fewer than two shooters there is nothing to choose from. The upper bound is not
            // drawn itself: three shooters give index 1 or 2.
            if (beams.size() < 2) co_return;
            // Never from the first one.
            const AIBeamShooter* shooter = beams[Random::Range(1, static_cast<int>(beams.size()))];
            // A shooter that is gone or has no beam just skips this round, and the next try comes
            // 25 ticks later.
            const BasicBeamController* beam = shooter ? shooter->LaserBeam() : nullptr;
            // The place is reckoned from the greatest length of the beam, not from where something
            // may have cut it short.
            if (beam)
                Fire(Offset::OverridePosition(beam->Origin + beam->Direction.Normalized() * shooter->MaxBeamLength),
                     New<LaserBullet>());
        }
    }
};
CLASS(RazerUvevOdaLaserBullets1, Script);

// Both pods are filled, and their missiles set off one after another.
struct RazerUvevOdaMissiles1 : Script {
    static constexpr int NumDeathBullets = 8;

    class HomingBullet : public Bullet {
    public:
        explicit HomingBullet(int fireDelay) : Bullet("missile"), m_fireDelay(fireDelay) {}

        // Hangs still in the pod, with neither animation nor trail, until Launch turns both on.
        void Initialize() override {
            if (Projectile) {
                if (spkSpriteAnimator* animator = Projectile->spriteAnimator()) animator->StopAndResetFrameToDefault();
                OrvikUtility::EnableEmission(Projectile->ParticleTrail, false);
            }
            Bullet::Initialize();
        }

        // In a bow to where the player is now, and on; slow ones swing out farther.
        Routine Top() override {
            // The player's position is read after this wait, so a missile goes for where he is
            // when it sets off, not when the pod was filled.
            if (m_fireDelay > 0) co_await Wait(m_fireDelay);
            Launch();
            constexpr float kMinSpeed = 8, kMoreSpeed = 6, kSwing = 8;
            const float quickness = Random::Value();
            // Speed and swing come from one number: a quickness of 0.25 gives a speed of 9.5 and a
            // swing of 6 units, and one near 1 flies almost straight.
            Speed = kMinSpeed + kMoreSpeed * quickness;
            const Vector2 way = BulletManager->PlayerPosition() - Position;
            const float flightTime = way.Magnitude() / Speed * 60 - 1;
            const Vector2 swing = Rotate(way.Normalized(), 90) * kSwing * (1 - quickness) *
                                  static_cast<float>(OrvikUtility::RandomSign());
            const Vector2 step = way.Normalized() * (Speed / 60);
            ManualControl = true;
            // Tick has counted the wait in the pod as well. Without taking that off, the sine
            // would begin somewhere in its course and the missile would jump sideways.
            const int start = Tick;
            Vector2 straight = Position, last = Position;
            for (int i = 0; static_cast<float>(i) < flightTime; ++i) {
                // The straight course advances by itself, and the swing is laid over it anew each
                // tick. It is greatest halfway and about zero at the end.
                straight += step;
                last = Position;
                Position = straight + swing * Mathf::Sin(Mathf::PI * static_cast<float>(Tick - start) / flightTime);
                Direction = ToAngle(Position - last);
                co_await Wait(1);
            }
            // The last step sets the speed and direction for the free flight, so there is no break
            // when ManualControl ends.
            Speed = (Position - last).Magnitude() * 60;
            Direction = ToAngle(Position - last);
            ManualControl = false;
        }

        // Bursts into a ring of eight, 45 degrees apart and turned at random, unless the caller
        // forbids new projectiles.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            if (preventSpawningProjectiles) return;
            const float start = RandomAngle();
            for (int i = 0; i < NumDeathBullets; ++i) {
                Fire(Absolute(SubdivideCircle(start, NumDeathBullets, i)), 11);
                PostTonwellEvent("Play_WPN_smallrocket_impact_01");
            }
        }

    private:
        void Launch() const {
            if (Projectile) {
                if (spkSpriteAnimator* animator = Projectile->spriteAnimator()) animator->Play();
                OrvikUtility::EnableEmission(Projectile->ParticleTrail, true);
            }
            PostTonwellEvent("Play_BOSS_RatMech_Missile_01");
            PostTonwellEvent("Play_WPN_DizeViradoZuzivari_Shot_01");
        }

        int m_fireDelay;
    };

    Routine Top() override {
        constexpr int kMissiles = 8, kFillTime = 4, kPause = 30;
        // In pixels from the pods' inner ends.
        static constexpr int xOffsets[kMissiles] = {0, -4, -7, -11, -14, -18, -21, -28};
        static constexpr int yOffsets[kMissiles] = {0, -7, 0, -7, 0, -7, 0, 0};
        if (!BulletBank()) co_return;
        const Transform* leftPod = BulletBank()->GetTransform("missile left shoot point");
        const Transform* rightPod = BulletBank()->GetTransform("missile right shoot point");
        if (!leftPod || !rightPod) co_return;
        const Vector2 left = leftPod->Position(), right = rightPod->Position();
        // Launch times in ticks from the start of the pattern: 30, 60 and so on to 240 on the
        // left, and 15 later on the right, so the pods take turns. Shuffling changes which missile
        // goes at a time, not the times.
        std::array<int, kMissiles> leftDelays, rightDelays;
        for (int i = 0; i < kMissiles; ++i) {
            leftDelays[i] = kPause * (i + 1);
            rightDelays[i] = leftDelays[i] + kPause / 2;
        }
        OrvikUtility::RandomizeList(leftDelays);
        OrvikUtility::RandomizeList(rightDelays);
        for (int i = 0; i < kMissiles; ++i) {
            // The tables are read backwards, so the outermost places are filled first.
            const int x = xOffsets[kMissiles - 1 - i], y = yOffsets[kMissiles - 1 - i] - 7;
            auto hang = [&](Vector2 pod, int across, int delay) {
                const Vector2 offset = PhysicsEngine::PixelToUnit(IntVector2(across, y));
                // The delay loses the ticks already spent on filling, so that all of them count
                // from the same start. For i = 3 a delay of 120 becomes 108, and the missile hung
                // at tick 12 leaves at 120. The smallest result is 30 - 4 * 7 = 2; a longer fill
                // time could push it below zero.
                Fire(Offset::OverridePosition(pod + offset), Absolute(-90), New<HomingBullet>(delay - kFillTime * i));
            };
            // The right pod mirrors the left one: an x of -28 becomes -27 here and 29 there.
            hang(left, x + 1, leftDelays[i]);
            hang(right, 1 - x, rightDelays[i]);
            co_await Wait(kFillTime);
        }
        co_await Wait(220);
    }
};
CLASS(RazerUvevOdaMissiles1, Script);

// A reticle hunts the player, until something large comes down on it.
struct RazerUvevOdaTailgun1 : Script {
    static constexpr int NumTargetBullets = 16, TargetTrackTime = 360, NumDeathWaves = 4, NumDeathBullets = 39;
    static constexpr float TargetRadius = 3, TargetLegLength = 2.5f, TargetRotationSpeed = 80, BigOneHeight = 30;
    static constexpr int kGrowTime = 60;
    // The reticle begins at a quarter of its size and reaches the whole after kGrowTime ticks.
    static constexpr float kGrowth = 4;

    // The middle of the reticle. It is never fired: the pattern itself moves it.
    class TargetDummy : public Bullet {
    public:
        Routine Top() override {
            constexpr int kRest = 30;
            constexpr float kFar = 7, kNear = 4, kFastest = 12, kSlowest = 4, kAcceleration = 10, kTurn = 3;
            while (true) {
                const float distance = Vector2::Distance(Position, BulletManager->PlayerPosition());
                // The farther off the player, the faster it comes: 12 at 7 units, 8 at 5.5 and 4
                // at 4.
                const float wanted = Mathf::Lerp(kFastest, kSlowest, Mathf::InverseLerp(kFar, kNear, distance));
                // Rests for half a second; then the limit rises by 10 a second, so at tick 66 it
                // can't be faster than 6.
                Speed = Tick < kRest ? 0 : std::min(wanted, kAcceleration * static_cast<float>(Tick - kRest) / 60);
                ChangeDirection(Aim(0, kTurn));
                co_await Wait(1);
            }
        }
    };

    class TargetBullet : public Bullet {
    public:
        TargetBullet(RazerUvevOdaTailgun1* parent, TargetDummy* targetDummy)
            : Bullet("target"), m_parent(parent), m_targetDummy(targetDummy) {}

        Routine Top() override {
            // The place is kept as angle and radius about the dummy, so the reticle can turn and
            // grow while it follows.
            const Vector2 place = Position - m_targetDummy->Position;
            float angle = ToAngle(place), radius = place.Magnitude();
            // A sixtieth of the first radius. Three of these a tick for 60 ticks make 0.75 into 3,
            // and two a tick during the fall bring that down to 1.5.
            const float step = radius / kGrowTime;
            ManualControl = true;
            if (Projectile) RatBullets::PassWalls(*Projectile);
            // The bullet steers itself, so it has to watch for the end of the pattern as well as
            // for the impact, or it would circle on.
            while (!m_parent->Destroyed && !m_parent->IsEnded() && !m_parent->Done) {
                if (Tick < kGrowTime) radius += (kGrowth - 1) * step;
                if (m_parent->Center) radius -= 2 * step;
                angle += TargetRotationSpeed / 60;
                Position = m_targetDummy->Position + DegreesToVector(angle, radius);
                co_await Wait(1);
            }
            Vanish();
            PostTonwellEvent("Play_BOSS_RatMech_Bomb_01");
        }

    private:
        Ref<RazerUvevOdaTailgun1> m_parent;
        Ref<TargetDummy> m_targetDummy;
    };

    // Nothing meets it before it is down.
    class BigBullet : public Bullet {
    public:
        BigBullet() : Bullet("big_one") {}

        void Initialize() override {
            if (spkSpriteAnimator* animator = Animator()) animator->StopAndResetFrameToDefault();
            Bullet::Initialize();
        }

        Routine Top() override {
            constexpr int kPause = 17;
            if (Projectile)
                Projectile->specRigidbody()->CollideWithTileMap = Projectile->specRigidbody()->CollideWithOthers =
                    false;
            // As long as the fall in the pattern: 30 units at speed 30. If one of them changes,
            // the other must too, or it bursts above or below the reticle.
            co_await Wait(60);
            Speed = 0;
            if (spkSpriteAnimator* animator = Animator()) animator->Play();
            const float start = RandomAngle();
            // All 156 bullets appear in one tick at speed 0. The second value rises from 0 to 51
            // with the wave and draws the waves apart, and every other wave is shifted against its
            // neighbours.
            for (int wave = 0; wave < NumDeathWaves; ++wave)
                for (int i = 0; i < NumDeathBullets; ++i)
                    Fire(Absolute(SubdivideCircle(start, NumDeathBullets, i, 1, wave % 2 == 0)), 0,
                         New<SpeedChangingBullet>(10, kPause * wave));
            co_await Wait(30);
            Vanish(true);
        }

    private:
        spkSpriteAnimator* Animator() const { return Projectile ? Projectile->spriteAnimator() : nullptr; }
    };

    bool Center = false;  // the big one is on its way
    bool Done = false;    // and has arrived

    Routine Top() override {
        constexpr float kAboveMiddle = 4.5f;
        constexpr int kFallTime = 60;
        const RoomHandler* room = PatternRoom::RoomOf(*this);
        if (!room) co_return;
        EndOnBlank = true;
        // The dummy isn't fired, so place, direction and manager are set by hand before
        // Initialize. All this comes before FireReticle, whose bullets are placed around it.
        auto dummy = New<TargetDummy>();
        dummy->Position = room->area->UnitCenter() + Vector2(0, kAboveMiddle);
        dummy->Direction = AimDirection();
        dummy->BulletManager = BulletManager;
        dummy->Initialize();
        FireReticle(dummy);
        for (int i = 0; i < TargetTrackTime; ++i) {
            // This call is what makes the dummy move. After the loop it stands still, so the place
            // the big one is sent to stays the same during the fall.
            dummy->DoTick();
            co_await Wait(1);
        }
        Fire(Offset::OverridePosition(dummy->Position + Vector2(0, BigOneHeight)), Absolute(-90),
             BigOneHeight * 60 / kFallTime, New<BigBullet>());
        PostTonwellEvent("Play_BOSS_RatMech_Whistle_01");
        // From here the reticle shrinks, and Done, one fall later, makes it vanish.
        Center = true;
        co_await Wait(kFallTime);
        Done = true;
        co_await Wait(60);
    }

private:
    // A ring with a point in it and four legs, which grows.
    void FireReticle(TargetDummy* dummy) {
        constexpr int kLegs = 4, kBulletsPerLeg = 3;
        // Takes the full-grown radius and fires at a quarter of it, since the bullets do the
        // growing.
        auto fire = [&](float angle, float radius) {
            Fire(Offset::OverridePosition(dummy->Position + DegreesToVector(angle, radius / kGrowth)),
                 New<TargetBullet>(this, dummy));
        };
        for (int i = 0; i < NumTargetBullets; ++i) fire(SubdivideCircle(0, NumTargetBullets, i), TargetRadius);
        fire(0, 0);
        // The legs stand 90 degrees apart, with bullets at 3.83, 4.67 and 5.5 units once grown,
        // beyond the ring at 3.
        for (int leg = 0; leg < kLegs; ++leg)
            for (int i = 1; i <= kBulletsPerLeg; ++i)
                fire(SubdivideCircle(0, kLegs, leg),
                     TargetRadius + TargetLegLength * static_cast<float>(i) / kBulletsPerLeg);
    }
};
CLASS(RazerUvevOdaTailgun1, Script);
