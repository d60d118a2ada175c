/*
 * Runs the bomb's attacks, which fall into three kinds. Lobbed bots and flames pick landing places
 * from the strips of the room's floor and then fly and land by their own routines; rolling balls
 * curl away by themselves; the rest are plain fans and rings fired from Top. Later scripts build
 * on earlier ones: the fuse reuses the fan of the simple attack, and the three balls reuse the
 * rolling ball. What a bullet needs, such as its goal and flight time, is settled when it is
 * fired.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/LobbedBullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"

using namespace Orvik::BulletScript;

// The bomb that floats, and lobs whatever burns through its room.

namespace {
// The floor on which lobbed things land, in four strips side by side.
struct LandingStrips {
    // The pattern must belong to an actor that stands in a room, since all of these are followed
    // without a check.
    explicit LandingStrips(const Bullet& pattern) {
        const CellArea& area = *pattern.BulletBank()->aiActor()->parentRoom->area;
        corner = area.UnitBottomLeft();
        // One unit is kept free at each side wall.
        width = static_cast<float>(area.dimensions.x - 2);
    }
    // Somewhere in the strip, one unit or more from the walls; the draw is from 0 to the whole width.
    float PlaceIn(int strip, float draw) const {
        const float quarter = width / 4;
        return corner.x + 1 + quarter * strip + std::fmod(draw, quarter);
    }

    Vector2 corner;
    float width = 0;
};
}  // namespace

// A ball that rolls off slowly, and curls down into the room.
struct ZovedoduBall1 : Script {
    class RollyBall : public Bullet {
    public:
        static constexpr float TargetSpeed = 12;

        RollyBall() : Bullet("ball") {}

        Routine Top() override {
            constexpr int kTicks = 60;
            const int angle = Random::Range(20, 55);
            // Neither change is awaited: Top ends at once while both run on together for 60 ticks.
            // The ball leaves to the right at speed 3, and the negative angle bends it downwards.
            ChangeSpeed(TargetSpeed, kTicks);
            ChangeDirection(Absolute(static_cast<float>(-angle)), kTicks);
            return {};
        }

        // It rolls on at full speed.
        void OnForceRemoved() override {
            Speed = TargetSpeed;
            SpeculativeRigidbody* body = Projectile ? Projectile->specRigidbody() : nullptr;
            // A body that hardly moves has no direction worth keeping, so it is left as it is.
            if (body && body->Velocity.SqrMagnitude() >= 1e-10f)
                body->Velocity = body->Velocity.Normalized() * TargetSpeed;
        }
    };

    Routine Top() override {
        Fire(Absolute(0), 3, New<RollyBall>());
        return {};
    }
};
CLASS(ZovedoduBall1, Script);

// Four small bombs, which get up where they land.
struct ZovedoduBots1 : Script {
    static constexpr const char* EnemyGuid = "4538456236f64ea79f483784370bc62f";

    class BotBullet : public LobbedBullet {
    public:
        BotBullet(Vector2 goalPos, int flightTime) : LobbedBullet("bot", goalPos, flightTime) {}

        Routine Top() override {
            constexpr int kWarningTicks = 60;
            TakeOff();
            // The goal is marked 60 ticks before landing, so a flight must not be shorter than
            // that. The first bot flies exactly 60 and is marked as it takes off, the fourth flies
            // 90 and is marked at tick 30.
            co_await FlyUntil(m_flightTime - kWarningTicks);
            MarkGoal();
            co_await FlyUntil(m_flightTime);
            // Has to come before the bullet vanishes, because the new actor is placed by the
            // projectile's body.
            GetUp();
            Vanish(true);
        }

    private:
        AIActor* Boss() const { return BulletBank() ? BulletBank()->aiActor() : nullptr; }

        void MarkGoal() const {
            if (AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr)
                animator->PlayVfx("remote_spawn", {}, {}, m_goalPos);
        }

        void GetUp() const {
            if (!Boss() || !Projectile) return;
            const Vector2 place = Projectile->specRigidbody()->UnitBottomCenter() + Vector2(0, 0.125f);
            AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(EnemyGuid), place, Boss()->parentRoom, true,
                           AIActor::AwakenAnimationType::Awaken, true);
        }
    };

    Routine Top() override {
        const LandingStrips strips(*this);
        for (int i = 0; i < 4; ++i) {
            const Vector2 draw = OrvikUtility::RandomVector2({}, {strips.width, 4.75f});
            // One bot goes to each strip, so they spread over the width of the room; the height is
            // 5.5 to 10.25 units above the bottom.
            const Vector2 goal(strips.PlaceIn(i, draw.x), strips.corner.y + 5.5f + draw.y);
            Fire(Absolute(Vector2Extensions::ToAngle(goal - Position)), New<BotBullet>(goal, 60 + 10 * i));
        }
        return {};
    }
};
CLASS(ZovedoduBots1, Script);

// Columns of flames, which fill from below and burn for a while.
struct ZovedoduFlames1 : Script {
    // The first number counts the columns, one for each strip, and the second the flames in a
    // column, 24 in all.
    static constexpr int NumFlameRows = 4, NumFlamesPerRow = 6;

    class FlameBullet : public LobbedBullet {
    public:
        FlameBullet(Vector2 goalPos, int flightTime) : LobbedBullet("flame", goalPos, flightTime) {}

        Routine Top() override {
            TakeOff();
            Flicker();
            co_await FlyUntil(m_flightTime);
            // The burning time varies in whole steps of 60 ticks, so the flames don't all go out
            // together.
            co_await Wait(240 + 60 * Random::Range(0, 6));
            Vanish();
        }

    private:
        // Each out of step with the others.
        void Flicker() const {
            if (!Projectile) return;
            // An angle within 90 degrees of straight right counts as rightward, and so does
            // straight up or down.
            const bool isRightward = OrvikMathCollege::AbsAngleBetween(0, Direction) <= 90;
            spkSpriteAnimator* animator = Projectile->spriteAnimator();
            spkSpriteAnimationClip* clip = animator->GetClipByName(isRightward ? "zovedodu_fire_projectile_right"
                                                                               : "zovedodu_fire_projectile_left");
            // Starts at a random point, but not in the last tenth of a second of the clip.
            animator->PlayFrom(clip, Random::Range(0.0f, clip->BaseClipLength() - 0.1f));
        }
    };

    Routine Top() override {
        const LandingStrips strips(*this);
        for (int column = 0; column < NumFlameRows; ++column) {
            // Drawn once for each column, so its six flames stand exactly above one another.
            const float x = strips.PlaceIn(column, Random::Range(0.0f, strips.width));
            const float bottom = strips.corner.y + 4.8f + Random::Range(0.0f, 0.8f);
            for (int j = 0; j < NumFlamesPerRow; ++j) {
                const Vector2 goal(x, bottom + j);
                Fire(Absolute(Vector2Extensions::ToAngle(goal - Position)),
                     New<FlameBullet>(goal, 60 + 10 * column + 10 * j));
            }
        }
        return {};
    }
};
CLASS(ZovedoduFlames1, Script);

// A ring.
struct ZovedoduRandomRapid1 : Script {
    static constexpr int NumBullets = 8;

    Routine Top() override {
        const float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i) Fire(Absolute(SubdivideArc(start, 360, NumBullets, i)), 9);
        return {};
    }
};
CLASS(ZovedoduRandomRapid1, Script);

// A ring, or a fan at the player, who may stand in a gap of it.
struct ZovedoduRandomSimple1 : Script {
    Routine Top() override {
        constexpr int kRing = 10;
        if (Random::Value() >= 0.5f) {
            FireFan();
            return {};
        }
        const float start = RandomAngle();
        for (int i = 0; i < kRing; ++i) Fire(Absolute(SubdivideArc(start, 360, kRing, i)), kSpeed);
        return {};
    }

protected:
    // Kept apart from Top and protected so that the fuse can fire it too. It aims anew at each
    // call.
    void FireFan() {
        constexpr int kFan = 5;
        constexpr float kSweep = 70;
        const float start = AimDirection() - kSweep / 2;
        const bool isBetween = OrvikUtility::RandomBool();
        // Shifted by half a step, the fifth bullet would lie beyond the end of the arc, so only
        // four are fired and the player stands between the middle two.
        for (int i = 0; i < (isBetween ? kFan - 1 : kFan); ++i)
            Fire(Absolute(SubdivideArc(start, kSweep, kFan, i, isBetween)), kSpeed);
    }

private:
    static constexpr float kSpeed = 9;
};
CLASS(ZovedoduRandomSimple1, Script);

// Its fuse spits while it burns, so that nobody waits for the blast at leisure.
struct ZovedoduFuse1 : ZovedoduRandomSimple1 {
    Routine Top() override {
        constexpr int kFans = 3, kPause = 35;
        for (int fan = 0; fan < kFans; ++fan) {
            // The wait comes first, so the fans leave at ticks 35, 70 and 105, and the script ends
            // with the last one.
            co_await Wait(kPause);
            FireFan();
        }
    }
};
CLASS(ZovedoduFuse1, ZovedoduRandomSimple1);

// Three balls, and fans at the player between them.
struct ZovedoduBalls1 : Script {
    Routine Top() override {
        constexpr int kBalls = 3, kFan = 5, kPause = 22;
        constexpr float kSweep = 80;
        for (int ball = 0; ball < kBalls; ++ball) {
            Fire(Absolute(0), 3, New<ZovedoduBall1::RollyBall>());
            co_await Wait(kPause);
            // The aim is taken 22 ticks after the ball has left, so each fan follows where the
            // player has gone meanwhile.
            const float start = AimDirection() - kSweep / 2;
            for (int i = 0; i < kFan; ++i) Fire(Absolute(SubdivideArc(start, kSweep, kFan, i)), 8);
            co_await Wait(kPause);
        }
    }
};
CLASS(ZovedoduBalls1, Script);

// Sparks fly off it as it turns, on three sides.
struct ZovedoduSparks1 : Script {
    Routine Top() override {
        constexpr int kVolleys = 26, kArms = 3, kPause = 5;
        constexpr float kTurn = 13;
        // The sense of the turn is drawn once and holds for the whole attack. Over 26 volleys the
        // arms turn by 25 times 13, or 325 degrees, so with three of them each direction is swept
        // more than twice.
        const float start = RandomAngle(), turn = OrvikUtility::RandomBool() ? kTurn : -kTurn;
        for (int volley = 0; volley < kVolleys; ++volley) {
            for (int arm = 0; arm < kArms; ++arm)
                Fire(Absolute(SubdivideCircle(start + turn * static_cast<float>(volley), kArms, arm)), 7.5f);
            co_await Wait(kPause);
        }
    }
};
CLASS(ZovedoduSparks1, Script);

// Its fuse has burnt down. Nobody gets through between these: one hides behind a wall, or rolls.
struct ZovedoduBlast1 : Script {
    Routine Top() override {
        constexpr int kRings = 3, kBullets = 80, kPause = 5;
        for (int ring = 0; ring < kRings; ++ring) {
            for (int i = 0; i < kBullets; ++i)
                Fire(Absolute(SubdivideCircle(0, kBullets, i, 1, ring % 2 == 1)), 12, New<Bullet>("blast"));
            co_await Wait(kPause);
        }
    }
};
CLASS(ZovedoduBlast1, Script);
