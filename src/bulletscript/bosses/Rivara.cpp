/*
 * Fires a boss's attacks: rings with ways that open and close, turning fans, splashes to all sides
 * and sprays from two animated hands. Each script's Top is a coroutine that fires a volley, waits
 * and fires the next. In the rings, RivaraScream works out how many steps each bullet is from the
 * nearest way, and TimedBullet chooses its whole course from that number. The ways are kept in
 * m_idealAngles, which one ring reads and the turn after it changes for the next.
 */
#include "actors/AIBulletBank.h"
#include "bosses/enemies/BulletArcLightningController.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/effects/UVScrollTriggerableInitializer.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDoer.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;

// The gorgon.

namespace {
constexpr int NumBulletsPerWave = 64, GapHalfWidth = 3;
// kWall only has to exceed kEdge and any real count, which is at most 32, half a ring; such a
// bullet flies straight on.
constexpr int kEdge = GapHalfWidth + 1, kWall = 100;  // ring steps from the middle of a gap
// 64 bullets make steps of 5.625 degrees, so the two edges of an open way, 4 steps to each side,
// are about 45 degrees apart.
constexpr float kStep = 360.0f / NumBulletsPerWave;

// Part of a ring that opens before the players, one bullet at a time, and closes again.
class TimedBullet : public Bullet {
public:
    TimedBullet(int bulletsFromSafeDir, float direction)
        : Bullet("scream"), m_bulletsFromSafeDir(bulletsFromSafeDir), m_direction(direction) {}

    // Lightning that grows with the ring.
    void SetArc(Vector2 center, float startAngle, float endAngle) { m_arc = {center, startAngle, endAngle}; }

    // Not a coroutine itself: it hands on the one for the bullet's place, so a co_await added here
    // would need co_return instead of these returns. The arc is read once, at the start, so SetArc
    // has to be called before this runs.
    Routine Top() override {
        if (m_arc) StrikeArc();
        if (m_bulletsFromSafeDir > kEdge) return FlyStraight();
        return m_bulletsFromSafeDir == kEdge ? GlowAtEdge() : MakeWay();
    }

private:
    static constexpr int StepOpenTime = 14;

    struct Arc {
        Vector2 center;
        float startAngle, endAngle;
    };

    Routine FlyStraight() {
        co_await Wait(420);
        Vanish();
    }

    // The rim of the way. It lights up at tick 95, while the inner bullets still hold the way
    // open, and resets at 140, just before they start back at 141.
    Routine GlowAtEdge() {
        co_await Wait(95);
        if (UVScrollTriggerableInitializer* glow = Glow()) glow->TriggerAnimation();
        if (Projectile) Projectile->Ramp(2, 10);
        co_await Wait(45);
        if (UVScrollTriggerableInitializer* glow = Glow()) glow->ResetAnimation();
        co_await Wait(200);
        Vanish();
    }

    // A bullet s steps from the middle waits 14 * s ticks and then swings for (4 - s) * 14, so all
    // reach the edge at tick 56. The middle one passes step 1 at tick 14, just as the bullet there
    // sets off, and so they push the way open together. They start back at the same time, but each
    // stops at its own place: s = 3 after 14 ticks, s = 0 after 56.
    Routine MakeWay() {
        // Has to be read before the first wait, while the bullet is still at the centre of the
        // ring; both swings turn about this point.
        const Vector2 origin = Position;
        if (m_bulletsFromSafeDir > 0) co_await Wait(StepOpenTime * m_bulletsFromSafeDir);
        co_await Swing(origin, -m_direction);
        co_await Wait(1);
        co_await Wait(84);
        if (UVScrollTriggerableInitializer* glow = Glow()) glow->TriggerAnimation();
        co_await Swing(origin, m_direction);
        co_await Wait(240);
        Vanish(true);
    }

    // About the middle of the ring, to the edge of the gap or back from there.
    Routine Swing(Vector2 origin, float sign) {
        // Relies on the bullet lying on the ray from origin along Direction, which holds after
        // straight flight from there.
        float radius = Vector2::Distance(Position, origin), angle = Direction;
        ManualControl = true;
        for (int i = 0; i < (kEdge - m_bulletsFromSafeDir) * StepOpenTime; ++i) {
            UpdateVelocity();
            // The radius goes on growing during the turn, so the bullet does not fall behind its
            // ring.
            radius += Speed / 60;
            angle += sign * kStep / StepOpenTime;
            Position = origin + OrvikMathCollege::DegreesToVector(angle, radius);
            co_await Wait(1);
        }
        ManualControl = false;
        // Straight flight goes on along the new ray. With the old direction the bullet would leave
        // that ray, and the swing back would begin at a wrong angle.
        Direction = angle;
    }

    void StrikeArc() const {
        if (!Projectile) return;
        GetOrAddComponent<BulletArcLightningController>(Projectile->gameObject())
            ->Initialize(m_arc->center, Speed, DamageSource::Of(*Projectile), m_arc->startAngle, m_arc->endAngle,
                         0.25f);
    }

    // Looked up anew after each wait, since the projectile may be gone by then; callers have to
    // expect null.
    UVScrollTriggerableInitializer* Glow() const {
        return Projectile && Projectile->sprite() ? Projectile->sprite()->GetComponent<UVScrollTriggerableInitializer>()
                                                  : nullptr;
    }

    // Counted from the middle of the nearest way, 0 being the middle itself; kWall marks a bullet
    // that is to fly straight on.
    int m_bulletsFromSafeDir;
    float m_direction;  // of the gap's middle, seen from the bullet: 1 or -1
    std::optional<Arc> m_arc;
};

// Rings with a way through for each player, or three for one. The ways turn with each ring, away from walls and from
// the boss's own goop.
class RivaraScream : public Script {
public:
    // A sparse ring has bullets beside the ways only, and lightning between them.
    explicit RivaraScream(bool isSparse) : m_isSparse(isSparse) {}

    Routine Top() override {
        constexpr int NumWaves = 16, NumGaps = 3;
        constexpr float kNear = 22.5f;
        EndOnBlank = true;
        FindTargets();
        m_numGaps = IsForTwo() ? 2 : NumGaps;
        for (int wave = 0; wave < NumWaves; ++wave) {
            // 22.5 degrees are four steps, as far as from a middle to its edge. Ways that come
            // this near merge into the first one and stay merged for the remaining rings, as
            // nothing sets m_numGaps back to 2.
            if (IsForTwo() && OrvikMathCollege::AbsAngleBetween(m_idealAngles[0], m_idealAngles[1]) < kNear)
                m_numGaps = 1;
            // Even rings single out one place in the ways. No count equals -1, so in odd rings all
            // the inner bullets make way.
            FireRing(wave % 2 == 0 ? Random::Range(0, 3) : -1);
            co_await Wait(20);
            // A single player may have moved on to another of the three ways. The one nearest to
            // his direction becomes the first, so that the safety check is about the way he is
            // likely to use; the others are laid out from it.
            if (!IsForTwo()) m_idealAngles[0] = OrvikMathCollege::GetNearestAngle(AimDirection(), GapAngles());
            SafeUpdateAngle(m_idealAngles[0], m_targets[0]);
            if (IsForTwo() && m_numGaps == 2) SafeUpdateAngle(m_idealAngles[1], m_targets[1]);
        }
    }

private:
    bool IsForTwo() const { return m_targets.size() > 1; }

    void FindTargets() {
        const GoopDoer* goop = BulletBank() ? BulletBank()->GetComponent<GoopDoer>() : nullptr;
        m_goopDefinition = goop ? goop->goopDefinition : nullptr;
        // With nobody here there is still one entry in each list, a null target and the plain aim,
        // because Top reads index 0 of both without a check.
        m_targets = {nullptr};
        m_idealAngles = {AimDirection()};
        if (!IsAnybodyHere()) return;
        m_targets.clear();
        for (const PlayerController* player : PlayersHere()) m_targets.emplace_back(player->specRigidbody());
        m_idealAngles.clear();
        for (const SpeculativeRigidbody* target : m_targets)
            m_idealAngles.push_back(ToAngle(target->GetUnitCenter(ColliderType::HitBox) - Position));
    }

    // The middles of the ways.
    std::vector<float> GapAngles() const {
        // Two separate ways have their own angles. Otherwise all are spread evenly from the first,
        // three of them 120 degrees apart.
        if (IsForTwo() && m_numGaps == 2) return m_idealAngles;
        std::vector<float> angles;
        for (int i = 0; i < m_numGaps; ++i) angles.push_back(SubdivideCircle(m_idealAngles[0], m_numGaps, i));
        return angles;
    }

    // In each way one bullet may fly on, so many steps from the middle.
    void FireRing(int skip) {
        const std::vector<float> gaps = GapAngles();
        const bool isClockwise = OrvikUtility::RandomBool();
        for (int i = 0; i < NumBulletsPerWave; ++i) {
            const float angle = m_idealAngles[0] + kStep * i;
            const float gap = gaps.size() == 1 ? gaps[0] : OrvikMathCollege::GetNearestAngle(angle, gaps);
            const float way = OrvikMathCollege::ClampAngle180(gap - angle);
            // For i = 2 and a single way, the signed distance is -11.25 degrees, which gives 2
            // steps and a direction of -1. It is rounded because three ways are 21.33 steps apart,
            // so the middle of a way may fall between two bullets.
            int steps = Mathf::RoundToInt(std::abs(way) / kStep);
            // At a count above 0 there is a bullet on each side of the middle, and isClockwise
            // picks one of them, on the same side in all ways of the ring. The middle has no side
            // to choose.
            if (steps == skip && (skip == 0 || isClockwise != (way <= 0))) steps = kWall;
            // This also drops the bullet that was just given kWall, so a sparse ring has nothing
            // at that place.
            if (m_isSparse && steps > kEdge) continue;
            auto bullet = New<TimedBullet>(steps, way >= 0 ? 1.0f : -1.0f);
            // Just one of the two edges carries the lightning, so each stretch between ways gets a
            // single arc.
            if (m_isSparse && steps == kEdge && way >= 0) SetArcAfter(*bullet, gaps, gap);
            Fire(Absolute(angle), 7, bullet);
        }
    }

    // Counter-clockwise from this way to the next one, which is the same when there is but one.
    void SetArcAfter(TimedBullet& bullet, const std::vector<float>& gaps, float gap) const {
        // The gap has to be an unchanged element of the list, since find compares the floats
        // exactly.
        const size_t index = std::ranges::find(gaps, gap) - gaps.begin();
        bullet.SetArc(Position, OrvikMathCollege::ClampAngle360(gap + kEdge * kStep),
                      OrvikMathCollege::ClampAngle360(gaps[(index + 1) % gaps.size()] - GapHalfWidth * kStep));
    }

    // Turns the way by 12 degrees towards the side where its target could stand. If both sides
    // will do, or neither, chance decides. The angle is changed in place, for the next ring.
    void SafeUpdateAngle(float& idealGapAngle, const SpeculativeRigidbody* target) const {
        constexpr float TurnDegPerWave = 12;
        const bool isLeftSafe = IsSafeAngle(idealGapAngle + TurnDegPerWave, target);
        const bool isRightSafe = IsSafeAngle(idealGapAngle - TurnDegPerWave, target);
        const int sign = isLeftSafe == isRightSafe ? OrvikUtility::RandomSign() : isLeftSafe ? 1 : -1;
        idealGapAngle += TurnDegPerWave * sign;
    }

    // Whether one could stand there, as far away as the target is now.
    bool IsSafeAngle(float angle, const SpeculativeRigidbody* target) const {
        // Without a target there is no distance to measure, so both sides count as equal.
        if (!target) return true;
        const float distance = Vector2::Distance(target->GetUnitCenter(ColliderType::HitBox), Position);
        // Just this one point is tested, not the ground between it and the target.
        const Vector2 place = Position + OrvikMathCollege::DegreesToVector(angle, distance);
        if (GameManager::Instance()->Dungeon()->data->isWall(IntVector2(place))) return false;
        // If the boss has no goop of its own, walls alone decide.
        return !m_goopDefinition ||
               !DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(m_goopDefinition)->IsPositionInGoop(place);
    }

    bool m_isSparse;
    int m_numGaps = 0;
    std::vector<Ref<SpeculativeRigidbody>> m_targets;
    std::vector<float> m_idealAngles;  // of the ways for the targets
    Ref<GoopDefinition> m_goopDefinition;
};
}  // namespace
CLASS(RivaraScream, Script);

struct RivaraScream1 : RivaraScream {
    RivaraScream1() : RivaraScream(false) {}
};
CLASS(RivaraScream1, RivaraScream);

struct RivaraScream2 : RivaraScream {
    RivaraScream2() : RivaraScream(true) {}
};
CLASS(RivaraScream2, RivaraScream);

// Fans that turn.
struct RivaraSpinFire1 : Script {
    Routine Top() override {
        constexpr int NumWaves = 29, NumBulletsPerFan = 6;
        // A fan looks the same every 60 degrees, so -37 a wave is seen as +23.
        constexpr float AngleDeltaEachWave = -37;
        for (int wave = 0; wave < NumWaves; ++wave) {
            for (int i = 0; i < NumBulletsPerFan; ++i) {
                const float angle = 60 * i + AngleDeltaEachWave * wave;
                Fire(Offset(1.66f, 0, angle), Absolute(angle), 9, New<Bullet>("bigBullet"));
            }
            co_await Wait(6);
        }
    }
};
CLASS(RivaraSpinFire1, Script);

// Water splashes to all sides where she comes up.
struct RivaraRise1 : Script {
    Routine Top() override {
        constexpr int NumRings = 2, NumBullets = 20, kPause = 12;
        // Taken once, so both rings share their start and differ only by the last argument of
        // SubdivideCircle.
        const float start = AimDirection();
        for (int ring = 0; ring < NumRings; ++ring) {
            for (int i = 0; i < NumBullets; ++i)
                Fire(Absolute(SubdivideCircle(start, NumBullets, i, 1, ring % 2 == 0)), 8);
            co_await Wait(kPause);
        }
    }
};
CLASS(RivaraRise1, Script);

// Sprays from both hands, which move as their clip has it, and turn after the player as far as they can.
struct RivaraUziFire1 : Script {
    virtual std::string EngineAnimationName() const = 0;

    Routine Top() override {
        constexpr int NumBullets = 60;
        MoveHands(0);
        // Has to follow MoveHands(0): the middle is read from the first pose of the clip, before
        // the loop moves the hands on.
        for (Hand& hand : m_hands) hand.middle = BulletManager->GetTransformRotation(hand.name);
        for (int i = 0; i < NumBullets; ++i) {
            // The pose comes before the shots, because their offset and aim are taken from the
            // hand by name. The 60 shots play the first second of the clip.
            MoveHands(i / 60.0f);
            for (Hand& hand : m_hands) {
                TurnToPlayer(hand);
                Fire(Offset(hand.name), Relative(hand.turn + static_cast<float>(Random::Range(-15, 15))), 12);
            }
            co_await Wait(1);
        }
    }

private:
    struct Hand {
        const char* name;
        float middle = 0;  // of its sweep, in degrees
        float turn = 0;    // of the middle, so far
    };

    // The aim is compared with the middle of the sweep and not with where the hand points now, so
    // the clip's own movement does not count as turning. At 0.8 degrees a tick the limit of 40 is
    // reached after 50 of the 60 ticks at the earliest.
    void TurnToPlayer(Hand& hand) const {
        constexpr float kFastest = 0.8f, kFarthest = 40;
        const float way = OrvikMathCollege::ClampAngle180(GetAimDirection(hand.name) - hand.middle);
        hand.turn = Mathf::MoveTowards(hand.turn, Mathf::Clamp(way, -kFarthest, kFarthest), kFastest);
    }

    // If the animation or the clip is missing, the hands stay as they are and the spray goes on.
    void MoveHands(float time) const {
        const EngineAnimation* animation = BulletManager->GetVantornAnimation();
        if (const AnimationClip* clip = animation ? animation->GetClip(EngineAnimationName()) : nullptr)
            clip->Sample(animation->gameObject(), time);
    }

    Hand m_hands[2] = {{"left hand shoot point"}, {"right hand shoot point"}};
};
CLASS(RivaraUziFire1, Script);

// The variants choose nothing but the clip, which MoveHands looks up by this name on every call.
struct RivaraUziFireLeft : RivaraUziFire1 {
    std::string EngineAnimationName() const override { return "RivaraFireLeft"; }
};
CLASS(RivaraUziFireLeft, RivaraUziFire1);

struct RivaraUziFireRight : RivaraUziFire1 {
    std::string EngineAnimationName() const override { return "RivaraFireRight"; }
};
CLASS(RivaraUziFireRight, RivaraUziFire1);

struct RivaraUziFireDown : RivaraUziFire1 {
    std::string EngineAnimationName() const override { return "RivaraFireDown"; }
};
CLASS(RivaraUziFireDown, RivaraUziFire1);
