/*
 * Two attacks in which a script fires a hand with 20 links and stays alive while they work. The
 * script waits for the hand to stop, and the bullets in turn watch the script, since its end
 * breaks off what they do. In the second attack the links also read two fields of the script:
 * ArmPosition is their shoulder, and Spew tells them to let go and shoot.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/enemies/ChainedHand.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// Hands on chains of bullets.

// Three of them, each faster than the last.
struct ShotgunExecutionerChain1 : Script {
    class HandBullet : public ChainedHand {
    public:
        explicit HandBullet(Script* parent) : ChainedHand("chain", parent) {}

        Routine Top() override {
            BeginFlight();
            while (!HasParentEnded() && !HasStopped()) co_await Wait(1);
            // A little longer than the roughly 106 ticks after which the links vanish, so the hand
            // outlasts its chain.
            if (!HasParentEnded()) co_await Wait(111);
            Vanish();
        }
    };

    class ArmBullet : public ChainLink {
    public:
        ArmBullet(Script* parent, ChainedHand* hand, int index) : ChainLink("chain", parent, hand, index) {}

    private:
        Routine Finish() override {
            // The wave is over 45 - m_index ticks after the link lets go. Adding m_index + 61
            // gives 106 for every link, so the whole chain disappears at once.
            co_await Wait(m_index + 61);
            Vanish();
        }
    };

    Routine Top() override {
        constexpr int NumVolley = 3, FramesBetweenVolleys = 30;
        EndOnBlank = true;
        Ref<HandBullet> hand;
        for (int volley = 0; volley < NumVolley; ++volley) {
            if (volley > 0) co_await Wait(FramesBetweenVolleys);
            // The speeds are 20, 25 and 30. Only the last hand is kept, and the wait below is for
            // that one.
            hand = FireVolley(20 + 5 * static_cast<float>(volley));
        }
        while (!hand->IsEnded() && !hand->HasStopped()) co_await Wait(1);
        // Keeps the script alive past the 111 ticks that the last hand stays.
        co_await Wait(120);
    }

private:
    Ref<HandBullet> FireVolley(float speed) {
        Ref<HandBullet> hand = New<HandBullet>(this);
        Fire(Aim(), speed, hand);
        for (int i = 0; i < ChainLink::NumArmBullets; ++i) Fire(Aim(), New<ArmBullet>(this, hand, i));
        return hand;
    }
};
CLASS(ShotgunExecutionerChain1, Script);

// A punch whose arm sprays bullets when it has hit the wall, and then falls apart.
struct ArmwraithPunch1 : Script {
    Vector2 ArmPosition;
    bool Spew = false;

    class HandBullet : public ChainedHand {
    public:
        explicit HandBullet(Script* parent) : ChainedHand("hand", parent) {}

        Routine Top() override {
            BeginFlight();
            while (!HasParentEnded() && !IsOwnerOut(*this)) co_await Wait(1);
            Vanish();
        }
    };

    class ArmBullet : public ChainLink {
    public:
        ArmBullet(ArmwraithPunch1* parent, ChainedHand* hand, int index)
            : ChainLink("default", parent, hand, index), m_punch(parent) {}

    private:
        Vector2 Shoulder() const override { return m_punch->ArmPosition; }
        bool IsFollowing() const override { return !m_punch->IsEnded() && !m_punch->Spew && BulletBank(); }

        Routine Finish() override {
            constexpr int NumBullets = 3, BulletDelay = 60;
            // Evens out the wave, so every link gets here after 46 ticks. With up to 60 random
            // ticks and two delays of 60, the last shot comes at 226 at the latest, within the 240
            // that the script waits.
            co_await Wait(m_index + 1);
            co_await Wait(Random::Range(0, 60));
            for (int i = 0; i < NumBullets; ++i) {
                if (m_punch->IsEnded() || IsOwnerOut(*this)) co_return FlyOff(RandomSide(), 8);
                Fire(Absolute(RandomSide()), 12);
                co_await Wait(BulletDelay);
            }
            FlyOff(RandomAngle(), 9);
        }
        float RandomSide() const {
            auto sign = static_cast<float>(OrvikUtility::RandomSign());
            return Direction + sign * Random::Range(60.0f, 120.0f);
        }
        void FlyOff(float direction, float speed) {
            // Hands the movement back to Direction and Speed; under manual control the link would
            // hang where it is.
            ManualControl = false;
            Direction = direction;
            Speed = speed;
        }

        Ref<ArmwraithPunch1> m_punch;
    };

    Routine Top() override {
        EndOnBlank = true;
        AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        const bool facesLeft = animator && OrvikMathCollege::AbsAngleBetween(animator->FacingDirection(), 0) > 90;
        const std::string arm = facesLeft ? "right arm" : "left arm";
        const float aim = GetAimDirection(arm);
        if (animator) animator->SetFacingDirection(aim);
        // Must be set before the links are fired, since they read it every tick.
        ArmPosition = BulletManager->TransformOffset(Position, arm);
        const Offset shoulder = Offset::OverridePosition(ArmPosition);
        Ref<HandBullet> hand = New<HandBullet>(this);
        Fire(shoulder, Absolute(aim), 40, hand);
        for (int i = 0; i < ChainLink::NumArmBullets; ++i) Fire(shoulder, Absolute(aim), New<ArmBullet>(this, hand, i));
        while (!hand->IsEnded() && !hand->HasStopped()) co_await Wait(1);
        Spew = true;
        co_await Wait(240);
    }

private:
    // Gone, dead or frozen.
    static bool IsOwnerOut(const Bullet& bullet) {
        AIBulletBank* bank = bullet.BulletBank();
        // A missing bank counts as out, but a missing HealthHaver or AIActor alone does not.
        if (!bank) return true;
        return (bank->healthHaver() && bank->healthHaver()->IsDead()) || (bank->aiActor() && bank->aiActor()->IsFrozen);
    }
};
CLASS(ArmwraithPunch1, Script);
