/*
 * Grows two arms of bullets past the player, closes a turning ring around him from their tips,
 * lets two hands strike through it and at last draws everything in to one point. The script keeps
 * the time and the shared state: PlayerPos, DoShrink and Aborting. The bullets read these through
 * m_parentScript as they run and place themselves, while the script watches the first bullet of
 * each arm and the hands for destruction. Script and bullets hold references to each other, so
 * both sides have to drop them at the end.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// Both arms reach around the player and close a ring; two hands strike at him, and all of it draws together.
struct ArmwraithGrabby1 : Script {
    static constexpr int NumArmBullets = 8, NumCircleBullets = 6, ArmSpawnDelay = 3, HandAttackTime = 120;
    static constexpr float CircleRadius = 3, CircleSpeed = 120;

    bool Aborting = false;
    bool DoShrink = false;
    Vector2 PlayerPos;  // where the pattern believes the player to be

    class GrabBullet : public Bullet {
    public:
        GrabBullet(std::string bankName, ArmwraithGrabby1* parent)
            : Bullet(std::move(bankName)), m_parentScript(parent) {}

        // The pattern knows its bullets too; what is gone lets go.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override { m_parentScript = nullptr; }

    protected:
        // With ManualControl on, the bullet stays where its Top sets Position. Tiles are ignored,
        // so the figure can reach through walls; ring and hand bullets also survive meeting a
        // body, arm bullets don't ask for that.
        void BeginManualControl(bool survivesBodies) {
            ManualControl = true;
            if (!Projectile) return;
            Projectile->specRigidbody()->CollideWithTileMap = false;
            if (survivesBodies) Projectile->BulletScriptSettings.surviveRigidbodyCollisions = true;
        }
        // The missing script is tested first, so callers may use m_parentScript once this has said
        // false.
        bool IsAborted() const { return !m_parentScript || m_parentScript->Aborting || !BulletBank(); }
        // The end of the script counts only until the shrinking starts; from then on the bullets
        // ask IsAborted and otherwise finish by themselves.
        bool IsCancelled() const { return IsAborted() || m_parentScript->Destroyed; }
        void SetHeight(float height) {
            if (Projectile && Projectile->sprite()) Projectile->sprite()->HeightOffGround = height;
        }

        Ref<ArmwraithGrabby1> m_parentScript;
    };

    class ArmBullet : public GrabBullet {
    public:
        ArmBullet(ArmwraithGrabby1* parent, std::string armTransform, int index, float offsetAngle)
            : GrabBullet("default", parent),
              m_armTransform(std::move(armTransform)),
              m_index(index),
              m_offsetAngle(offsetAngle) {}

        Routine Top() override {
            constexpr int kShrinkTicks = 90, ArmDestroyTime = 4;
            BeginManualControl(false);
            SetHeight((1 - Fraction()) * kShoulderHeight);
            if (Projectile && Projectile->sprite()) Projectile->sprite()->UpdateZDepth();
            // A bullet whose script reference is gone enters the loop too, where IsCancelled sends
            // it off before anything is dereferenced.
            while (!m_parentScript || !m_parentScript->DoShrink) {
                if (IsCancelled()) co_return Vanish();
                MoveTowardsArm(CircleRadius);
                co_await Wait(1);
            }
            for (int i = 0; i < kShrinkTicks; ++i) {
                if (IsAborted()) co_return Vanish();
                MoveTowardsArm(CircleRadius * (1 - static_cast<float>(i) / kShrinkTicks));
                co_await Wait(1);
            }
            // The arm goes from the tip back to the shoulder: index 7 at once, index 0 after 4 * 7
            // = 28 ticks.
            co_await Wait(ArmDestroyTime * (NumArmBullets - 1 - m_index));
            Vanish(m_index < NumArmBullets / 2);
        }

        // On the way from the shoulder to the player's side, bowed and swinging.
        Vector2 GetArmPosition(float circleRadius) {
            // Needs m_parentScript and BulletManager, and sets the sprite's height as a side
            // effect. The target is a point beside the player, circleRadius away at right angles
            // to the line from the script, and the bullet stands at its fraction of the way there.
            // The bow is a sine over that fraction, so it is zero at shoulder and tip and largest
            // between them.
            constexpr float kBow = 0.5f, kSwingTicks = 75;
            const Vector2 shoulder = BulletManager->TransformOffset(m_parentScript->Position, m_armTransform);
            const Vector2 player = m_parentScript->PlayerPos;
            const Vector2 side = Rotate(player - m_parentScript->Position, m_offsetAngle).Normalized();
            const Vector2 way = player + side * circleRadius - shoulder;
            // Bullet i was fired 3 * i ticks after the first, and adding that back gives the whole
            // arm one phase: when the first has Tick 32, bullet 4 has 20, and 20 + 12 is 32 again.
            // A swing out and back takes 150 ticks.
            const float swing = Mathf::PingPong((Tick + ArmSpawnDelay * m_index) / kSwingTicks, 1);
            const float bow = Mathf::Sin(Fraction() * Mathf::PI) * kBow * swing;
            SetHeight(IsBehind(OrvikMathCollege::ClampAngle360(ToAngle(way))) ? 0 : (1 - Fraction()) * kShoulderHeight);
            return shoulder + way * Fraction() + Rotate(way, m_offsetAngle).Normalized() * bow;
        }

    private:
        static constexpr float kShoulderHeight = 10;

        float Fraction() const { return static_cast<float>(m_index) / (NumArmBullets - 1); }
        // The arm reaches up on the far side of the body.
        bool IsBehind(float angle) const { return m_offsetAngle < 0 ? angle > 90 && angle < 210 : angle < 90; }
        void MoveTowardsArm(float circleRadius) {
            // The limit grows from 2 units a second at the shoulder to 14 at the tip, whose target
            // moves the most when the player does.
            Position = Vector2::MoveTowards(Position, GetArmPosition(circleRadius), (2 + 12 * Fraction()) / 60);
        }

        std::string m_armTransform;
        int m_index;
        float m_offsetAngle;
    };

    class CircleBullet : public GrabBullet {
    public:
        CircleBullet(ArmwraithGrabby1* parent, float angle, float desiredAngle)
            : GrabBullet("default", parent), m_angle(angle), m_desiredAngle(desiredAngle) {}

        Routine Top() override {
            constexpr int kShrinkTicks = 90;
            BeginManualControl(true);
            while (!m_parentScript || !m_parentScript->DoShrink) {
                if (IsCancelled()) co_return Vanish();
                if (Projectile) Projectile->ResetDistance();
                SetHeight(4);
                m_desiredAngle += CircleSpeed / 60;
                // Both angles turn 2 degrees a tick, and the bullet gains up to 1 more on its
                // place in the ring; 40 degrees off are made up in 40 ticks.
                m_angle = Mathf::MoveTowardsAngle(m_angle + CircleSpeed / 60, m_desiredAngle, 1);
                Position = m_parentScript->PlayerPos + DegreesToVector(m_angle, CircleRadius);
                co_await Wait(1);
            }
            const Vector2 origin = m_parentScript->PlayerPos;
            for (int i = 0; i < kShrinkTicks; ++i) {
                if (IsAborted()) co_return Vanish();
                Position = origin + DegreesToVector(m_angle, CircleRadius * (1 - static_cast<float>(i) / kShrinkTicks));
                co_await Wait(1);
            }
            Vanish(true);
        }

    private:
        float m_angle, m_desiredAngle;  // around the player
    };

    // Circles the player, strikes through the ring, and comes back to it.
    class HandBullet : public GrabBullet {
    public:
        float Angle = 0;

        HandBullet(ArmwraithGrabby1* parent, int initialAttackDelay)
            : GrabBullet("hand", parent), m_stateChangeTimer(initialAttackDelay) {}

        Routine Top() override {
            BeginManualControl(true);
            // These are the 24 ticks the arms need to grow, in which GrowArm carries the hand
            // along at the tip. The script sets Angle right after, when it fires the first ring
            // bullet.
            co_await Wait(NumArmBullets * ArmSpawnDelay);
            while (!IsCancelled() && !m_parentScript->DoShrink) {
                if (Projectile) Projectile->ResetDistance();
                SetHeight(5);
                --m_stateChangeTimer;
                switch (m_state) {
                    case State::Spin: Spin(); break;
                    case State::Attack: Attack(); break;
                    case State::Return: Return(); break;
                }
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        enum class State { Spin, Attack, Return };
        static constexpr int AttackTime = 75, ResetTime = 30;

        spkSpriteAnimator* Animator() const { return Projectile ? Projectile->spriteAnimator() : nullptr; }
        void Change(State state, int ticks) {
            m_state = state;
            m_stateChangeTimer = ticks;
            ManualControl = state != State::Attack;
        }
        void Spin() {
            constexpr int kTellTicks = 30;
            if (m_stateChangeTimer < kTellTicks && !std::exchange(m_hasDoneTell, true) && Animator())
                Animator()->Play(Animator()->DefaultClip());
            if (m_stateChangeTimer < 1) {
                // At speed 6, 75 ticks carry the hand 7.5 units: 3 to where the player stood and
                // 4.5 beyond, out through the other side of the ring.
                Change(State::Attack, AttackTime);
                Speed = 6;
                Direction = ToAngle(m_parentScript->PlayerPos - Position);
                return;
            }
            Angle += CircleSpeed / 60;
            Position = m_parentScript->PlayerPos + DegreesToVector(Angle, CircleRadius);
        }
        void Attack() {
            if (m_stateChangeTimer > 0) return;
            if (Animator()) Animator()->StopAndResetFrameToDefault();
            m_returnStart = Position;
            m_returnOffset = (Position - m_parentScript->PlayerPos).Normalized() * CircleRadius;
            Change(State::Return, ResetTime);
        }
        void Return() {
            constexpr int kNextAttackDelay = 135;
            const Vector2 target = m_parentScript->PlayerPos + m_returnOffset;
            // The timer runs down from 30, so at 15 the hand is half way from where the strike
            // ended to the ring. The target moves with PlayerPos, and taking Angle from the same
            // offset lets Spin go on without a jump.
            Position =
                target + (m_returnStart - target) * Mathf::Clamp01(static_cast<float>(m_stateChangeTimer) / ResetTime);
            if (m_stateChangeTimer > 0) return;
            Angle = ToAngle(m_returnOffset);
            Change(State::Spin, kNextAttackDelay);
        }

        State m_state = State::Spin;
        int m_stateChangeTimer;
        bool m_hasDoneTell = false;
        Vector2 m_returnStart, m_returnOffset;
    };

    Routine Top() override {
        constexpr int kCircleDelay = 15, kHoldTicks = 270;
        EndOnBlank = true;
        PlayerPos = BulletManager->PlayerPosition();
        for (int i = 0; i < NumArmBullets; ++i) {
            for (Arm& arm : m_arms) GrowArm(arm, i);
            co_await Follow(ArmSpawnDelay);
        }
        const float startAngle = ToAngle(EndOf(m_arms[0]) - PlayerPos);
        for (int i = 0; i < NumCircleBullets; ++i) {
            if (ShouldAbort(false)) co_return;
            FireCircleBullet(m_arms[0], startAngle, i == 0);
            // Each new bullet of an arm is given the same place to make for, and in the 15 ticks
            // between two the earlier ones have turned 30 degrees. Six steps fill half the circle,
            // and the other arm, 180 degrees on, fills the rest.
            FireCircleBullet(m_arms[1], OrvikMathCollege::ClampAngle360(startAngle + 180), i == 0);
            if (i == NumCircleBullets - 1)
                for (Arm& arm : m_arms) VanishIfThere(arm.last, true);
            co_await Follow(kCircleDelay);
        }
        for (int i = 0; i < kHoldTicks; ++i) {
            if (ShouldAbort(true)) co_return;
            co_await Follow(1);
        }
        // The hands are destroyed from here on, so DrawTogether must call ShouldAbort with false;
        // true would take this for a break.
        for (Arm& arm : m_arms) VanishIfThere(arm.hand, false);
        co_await DrawTogether();
    }

    void OnForceEnded() override {
        if (m_isFacingLocked) LockFacing(false);
        // On a floor that ends, nobody tells the bullets to let go.
        for (Arm& arm : m_arms) {
            arm.first = arm.last = nullptr;
            arm.hand = nullptr;
        }
    }

private:
    struct Arm {
        std::string transform;
        float offsetAngle;
        int handAttackDelay;
        Ref<ArmBullet> first, last;
        Ref<HandBullet> hand;
    };

    static void VanishIfThere(Bullet* bullet, bool suppressInAirEffects) {
        if (!bullet->Destroyed) bullet->Vanish(suppressInAirEffects);
    }

    // Waits with an eye on the player.
    Routine Follow(int ticks) {
        for (int i = 0; i < ticks; ++i) {
            PlayerPos = BulletManager->PlayerPosition();
            co_await Wait(1);
        }
    }

    void GrowArm(Arm& arm, int index) {
        arm.last = New<ArmBullet>(this, arm.transform, index, arm.offsetAngle);
        // Needed before Fire, because GetArmPosition already uses it on the next line.
        arm.last->BulletManager = BulletManager;
        const Vector2 place = arm.last->GetArmPosition(CircleRadius);
        Fire(Offset::OverridePosition(place), arm.last);
        if (index == 0) {
            arm.first = arm.last;
            arm.hand = New<HandBullet>(this, arm.handAttackDelay);
            Fire(Offset::OverridePosition(place), arm.hand);
        } else {
            arm.hand->Position = place;
        }
    }

    // Where its last bullet is, or was when somebody destroyed it.
    static Vector2 EndOf(const Arm& arm) {
        // A destroyed bullet has dropped its script, which GetArmPosition would need.
        return arm.last->Destroyed ? arm.last->Position : arm.last->GetArmPosition(CircleRadius);
    }

    void FireCircleBullet(Arm& arm, float desiredAngle, bool isFirst) {
        const Vector2 place = EndOf(arm);
        const float angle = ToAngle(place - PlayerPos);
        Fire(Offset::OverridePosition(place), New<CircleBullet>(this, angle, desiredAngle));
        if (!isFirst) return;
        arm.hand->Position = place;
        arm.hand->Angle = angle;
    }

    Routine DrawTogether() {
        constexpr int kDriftTicks = 60, kShrinkTicks = 122;
        constexpr float kDriftSpeed = 7;
        PlayerPos = BulletManager->PlayerPosition();
        for (int i = kDriftTicks; i > 0; --i) {
            if (ShouldAbort(false)) co_return;
            // The centre follows the player with a step that shrinks from about 0.117 to nearly 0,
            // some 3.6 units in all, so it may come to rest away from him.
            float step = kDriftSpeed / 60 * i / kDriftTicks;
            PlayerPos = Vector2::MoveTowards(PlayerPos, BulletManager->PlayerPosition(), step);
            co_await Wait(1);
        }
        DoShrink = true;
        LockFacing(true);
        // The last arm bullet needs 90 + 28 = 118 ticks, which 122 covers. An abort ends the loop
        // instead of returning, so the facing is unlocked in either case.
        for (int i = 0; i < kShrinkTicks && !ShouldAbort(false); ++i) co_await Wait(1);
        LockFacing(false);
    }

    // Who breaks an arm at the shoulder, or both hands, is free.
    bool ShouldAbort(bool checkHands) {
        const auto& [left, right] = m_arms;
        // Once set, Aborting stays set. The arms' first and hand are null until GrowArm has run,
        // so this must not be called earlier.
        if (left.first->Destroyed || right.first->Destroyed) Aborting = true;
        if (checkHands && left.hand->Destroyed && right.hand->Destroyed) Aborting = true;
        return Aborting;
    }

    void LockFacing(bool isLocked) {
        m_isFacingLocked = isLocked;
        AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        if (animator) animator->LockFacingDirection = isLocked;
    }

    // A hand's cycle is 75 + 30 + 135 = 240 ticks, so starting the right one 120 later makes the
    // two strike in turn.
    Arm m_arms[2] = {{"left arm", -90, HandAttackTime, {}, {}, {}}, {"right arm", 90, 2 * HandAttackTime, {}, {}, {}}};
    bool m_isFacingLocked = false;
};
CLASS(ArmwraithGrabby1, Script);
