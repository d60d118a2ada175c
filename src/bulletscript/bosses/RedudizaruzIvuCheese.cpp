/*
 * Two cheese attacks. In the first, rows of wedges start beyond the four walls in three waves;
 * each creeps in and then either turns back or travels to its slot around a common centre. At one
 * fixed tick the settled wedges vanish and the script fires a single wheel in their place, takes
 * the rat out of play for a while, and the wheel bursts into pieces. Script, wedges and wheel keep
 * in step only by tick counts, so their waits depend on each other. The second attack sprays
 * cheese in one turn about the rat.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bosses/rat/RedudizaruzIvuController.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/PatternRoom.h"
#include "bulletscript/bosses/RatBullets.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;
using OrvikMathCollege::DegreesToVector;

// The great rat's cheese. Angles are degrees.

// Wedges creep out of all four walls and join in the middle of the room. The rat leaps into the wheel that they make,
// and out again, before it bursts.
struct RedudizaruzIvuCheeseWheel1 : Script {
    static constexpr float WallInset = 1.25f;
    static constexpr int NumVerticalWallBullets = 20, NumHorizontalWallBullets = 20, WallInsetTimeVariation = 20,
                         MisfireBullets = 5;
    static constexpr int TargetPoints = 8;
    static constexpr float TargetAngleDelta = 45, TargetOffset = 0.875f;
    static constexpr int MinTravelTime = 90, MaxTravelTime = 135, WaveDelay = 75, NumWaves = 3;
    // The slowest wedge of the last wave just makes it: fired at tick 150, it sets off 65 ticks
    // later and travels for up to 135, which adds up to 350.
    static constexpr int kWheelTick = 350;  // in which the wedges become a wheel

    // By its place in the wheel, counterclockwise from the right.
    struct Place {
        const char* bank;
        float rampHeight;
        Vector2 offset;
    };
    // Looked up by octant, so entry n has to be the wedge at n times 45 degrees.
    static constexpr Place kPlaces[TargetPoints] = {
        {"cheeseWedge0", 2, {0, 0.0625f}},       {"cheeseWedge1", 1, {0.0625f, -0.0625f}},
        {"cheeseWedge2", 0, {0.0625f, 0}},       {"cheeseWedge3", 1, {0.0625f, -0.0625f}},
        {"cheeseWedge4", 2, {0.0625f, 0.0625f}}, {"cheeseWedge5", 3, {0, 0}},
        {"cheeseWedge6", 4, {0.0625f, 0}},       {"cheeseWedge7", 2, {0.125f, -0.125f}},
    };

    // A misfired one goes back into the wall.
    class CheeseWedgeBullet : public Bullet {
    public:
        CheeseWedgeBullet(RedudizaruzIvuCheeseWheel1* parent, const Place& place, Vector2 targetPos, float endingAngle,
                          bool isMisfire)
            : Bullet(place.bank, true),
              m_parent(parent),
              m_targetPos(targetPos),
              m_endingAngle(endingAngle),
              m_isMisfire(isMisfire),
              m_additionalRampHeight(place.rampHeight) {}

        Routine Top() override {
            constexpr float kCreepSpeed = 2.5f;
            constexpr int kRampTime = 30;
            const int travelTime = Random::Range(MinTravelTime, MaxTravelTime + 1);
            LeaveWall();
            const int delay = Random::Range(0, WallInsetTimeVariation);
            // The two waits add up to 65 ticks whatever the delay, so wedges start at different
            // times but stop together. With no delay one creeps 2.1 units, with a delay of 19 only
            // 1.3.
            co_await Wait(delay + 15);
            Speed = kCreepSpeed;
            co_await Wait(50 - delay);
            Speed = 0;
            if (m_isMisfire) {
                // In 180 ticks it goes back 7.5 units, well past the 2.1 that it can have crept.
                Direction += 180;
                Speed = kCreepSpeed;
                co_await Wait(180);
                Vanish(true);
                co_return;
            }
            LieFlat();
            const Vector2 way = m_targetPos - Position;
            Direction = ToAngle(way);
            // A ramp from 0 covers half of what full speed would, so its 30 ticks count as 15. For
            // 12 units in 105 ticks the speed is 12 * 60 / 90 = 8: 2 units during the ramp and 10
            // in the 75 ticks after it.
            ChangeSpeed(way.Magnitude() * 60 / static_cast<float>(travelTime - kRampTime / 2), kRampTime);
            co_await Wait(travelTime);
            Settle();
            // Waits by the script's tick, not its own, so the settled wedges of all waves vanish
            // together. The max keeps a late one from a negative wait.
            co_await Wait(std::max(0, kWheelTick - m_parent->Tick));
            Vanish(true);
        }

    private:
        void LeaveWall() const {
            if (!Projectile) return;
            constexpr float kLongerThanItLives = 90, kHeight = 10, kSpread = 0.5f;
            // It starts beyond the wall, so tiles must not stop it on its way in.
            Projectile->IgnoreTileCollisionsFor(kLongerThanItLives);
            RatBullets::PassObstacles(*Projectile);
            spkBaseSprite* picture = Projectile->sprite();
            if (!picture) return;
            picture->HeightOffGround = m_additionalRampHeight + kHeight + kSpread * Random::Value();
            picture->ForceRotationRebuild();
            picture->UpdateZDepth();
        }

        // It is larger than a hero, who must be seen wherever he stands.
        void LieFlat() const {
            constexpr float kBelowHeroes = -3, kBetweenWedges = 0.1f;
            spkBaseSprite* picture = Projectile ? Projectile->sprite() : nullptr;
            if (!picture) return;
            // Gives -3 to -2.6 for ramp heights of 0 to 4. Settle takes off 1 more, which puts
            // wedges in place below those still on their way.
            picture->HeightOffGround = kBelowHeroes + m_additionalRampHeight * kBetweenWedges;
            picture->UpdateZDepth();
        }

        void Settle() {
            // Removes what rounding has left of the way; the ending angle faces the centre.
            Position = m_targetPos;
            Direction = m_endingAngle;
            Speed = 0;
            spkBaseSprite* picture = Projectile ? Projectile->sprite() : nullptr;
            if (!picture) return;
            picture->HeightOffGround -= 1;
            picture->UpdateZDepth();
        }

        Ref<RedudizaruzIvuCheeseWheel1> m_parent;
        Vector2 m_targetPos;
        float m_endingAngle;
        bool m_isMisfire;
        float m_additionalRampHeight;
    };

    class CheeseWheelBullet : public Bullet {
    public:
        CheeseWheelBullet() : Bullet("cheeseWheel", true) {}

        Routine Top() override {
            constexpr int kPieces = 80;
            if (Projectile) {
                if (Projectile->spriteAnimator()) Projectile->spriteAnimator()->Play("cheese_wheel_burst");
                Projectile->ImmuneToSustainedBlanks = true;
            }
            co_await Wait(45);
            if (Projectile) Projectile->Ramp(-1.5f, 100);
            co_await Wait(80);
            // Comes 125 ticks after the wheel was fired, when the rat has been back for 60. The
            // script's last waits, 65 and 105, outlast the wheel's 150 ticks.
            for (int i = 0; i < kPieces; ++i) FirePiece();
            Shake();
            co_await Wait(25);
            Vanish(true);
        }

    private:
        void FirePiece() {
            auto piece = New<Bullet>("cheese", true);
            const float angle = RandomAngle();
            Fire(Absolute(angle), Random::Range(12.0f, 33.0f), piece);
            if (piece->Projectile) piece->Projectile->ImmuneToSustainedBlanks = true;
        }

        void Shake() const {
            const auto* rat = BulletBank() ? BulletBank()->GetComponent<RedudizaruzIvuController>() : nullptr;
            if (rat)
                GameManager::Instance()->MainCameraController()->DoScreenShake(rat->cheeseSlamScreenShake, {}, false);
        }
    };

    Routine Top() override {
        const RoomHandler* room = PatternRoom::RoomOf(*this);
        if (!room) co_return;
        constexpr float kWallHeight = 3;
        m_min = room->area->UnitBottomLeft();
        m_max = room->area->UnitTopRight() - Vector2(0, kWallHeight);
        // The wedges' slots lie around this point and the wheel is fired at it, so it has to be
        // set before the first row.
        m_center = room->area->UnitCenter() - Vector2(0, 2.5f);
        PostTonwellEvent("Play_BOSS_Rat_Cheese_Summon_01");
        for (int wave = 1; wave <= NumWaves; ++wave) {
            // The corner above leaves out 3 units of wall, so this row stands 0.25 above the
            // room's top edge. The other three stand 1.25 outside theirs.
            const float top = m_max.y + kWallHeight + 0.25f;
            FireRow({m_min.x - WallInset, m_min.y}, {m_min.x - WallInset, m_max.y}, 0, NumVerticalWallBullets);
            FireRow({m_min.x, top}, {m_max.x, top}, -90, NumHorizontalWallBullets);
            FireRow({m_max.x + WallInset, m_min.y}, {m_max.x + WallInset, m_max.y}, 180, NumVerticalWallBullets);
            FireRow({m_min.x, m_min.y - WallInset}, {m_max.x, m_min.y - WallInset}, 90, NumHorizontalWallBullets);
            if (wave == NumWaves) EndOnBlank = true;
            co_await Wait(WaveDelay);
        }
        // 350 - 3 * 75 leaves 125 ticks, so the script wakes at the tick that the wedges wait for.
        co_await Wait(kWheelTick - NumWaves * WaveDelay);
        BulletBank()->aiActor()->aiAnimator()->PlayUntilFinished("cheese_wheel_out");
        SetGone(true);
        Fire(Offset::OverridePosition(m_center), Absolute(0), 0, New<CheeseWheelBullet>());
        co_await Wait(65);
        SetGone(false);
        co_await Wait(105);
    }

    // Stopped between the two calls in Top, the script would otherwise leave the rat gone and
    // without collisions.
    void OnForceEnded() override { SetGone(false); }

private:
    void SetGone(bool isGone) const {
        AIActor* rat = BulletBank() ? BulletBank()->aiActor() : nullptr;
        if (!rat) return;
        rat->IsGone = isGone;
        rat->specRigidbody()->CollideWithOthers = !isGone;
    }

    // Some neighbours in each row misfire: that is the way through.
    void FireRow(Vector2 start, Vector2 end, float facingDir, int count) {
        constexpr float kJitter = 0.25f;
        // At most 15, so that all five misfires fit into a row of 20. Every row draws its own, so
        // the gaps differ from wave to wave.
        const int firstMisfire = Random::Range(0, count - MisfireBullets);
        for (int i = 0; i < count; ++i) {
            const Vector2 place(SubdivideRange(start.x, end.x, count + 1, i, true),
                                SubdivideRange(start.y, end.y, count + 1, i, true));
            const float x = Random::Range(-kJitter, kJitter), y = Random::Range(-kJitter, kJitter);
            const bool isMisfire = i >= firstMisfire && i < firstMisfire + MisfireBullets;
            FireWallBullet(facingDir, place + Vector2(x, y), m_center, isMisfire);
        }
    }

    void FireWallBullet(float facingDir, Vector2 spawnPos, Vector2 roomCenter, bool isMisfire) {
        // Each wedge heads for the slot on its own side: an angle of 100 gives slot 2, at 90
        // degrees. Clamping keeps the index from being negative, and the remainder closes the
        // circle: 350 / 45 is 7.8, rounds to 8 and becomes slot 0.
        const float angle = OrvikMathCollege::ClampAngle360(ToAngle(spawnPos - roomCenter));
        const int octant = Mathf::RoundToInt(angle / TargetAngleDelta) % TargetPoints;
        const float octantAngle = TargetAngleDelta * static_cast<float>(octant);
        const Place& place = kPlaces[octant];
        const Vector2 target =
            OrvikUtility::QuantizeVector(roomCenter + DegreesToVector(octantAngle, TargetOffset) + place.offset);
        // With speed 0 it only faces into the room until its own routine moves it.
        Fire(Offset::OverridePosition(spawnPos), Absolute(facingDir), 0,
             New<CheeseWedgeBullet>(this, place, target, octantAngle + 180, isMisfire));
    }

    Vector2 m_min, m_max, m_center;
};
CLASS(RedudizaruzIvuCheeseWheel1, Script);

// Turns once about the rat, clockwise from below. Half of the cheese gets going only slowly.
struct RedudizaruzIvuSpinFire1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 23;
        constexpr float ArcTime = 70, SpreadAngle = 6, BulletSpeed = 16, EllipseA = 1.39f, EllipseB = 0.92f;
        co_await Wait(5);
        float due = 0;
        for (int i = 0; i < NumBullets; ++i) {
            const float angle = SubdivideCircle(-90, NumBullets, i, -1);
            // A step is 70 / 23 = 3.04 ticks. Three are waited and the 0.04 is carried into the
            // next step, so the fractions are not lost over the turn.
            for (due += ArcTime / NumBullets; due > 1; --due) co_await Wait(1);
            const Offset offset(OrvikMathCollege::GetEllipsePoint({}, EllipseA, EllipseB, angle));
            for (float spread : {-SpreadAngle, 0.0f, SpreadAngle})
                Fire(offset, Absolute(angle + spread), BulletSpeed, New<Bullet>("cheese", true));
            // Same place and directions as the three above, but from a standstill, so these trail
            // behind them.
            for (float spread : {-SpreadAngle, 0.0f, SpreadAngle})
                Fire(offset, Absolute(angle + spread), 0,
                     New<SpeedChangingBullet>("cheese", BulletSpeed, 50, -1, true));
        }
    }
};
CLASS(RedudizaruzIvuSpinFire1, Script);
