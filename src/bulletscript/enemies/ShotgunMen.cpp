/*
 * Shotgun fans, the bursts that some of these enemies leave at death, and a sweeping double shot.
 * The three helpers at the top do the plain fans and rings, and most scripts only choose numbers
 * for them. The executioner's burst is the exception: its links keep a reference to the script and
 * ask it again and again where to go, so it has to know its target before the first link is fired.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

using namespace Orvik::BulletScript;

// Those who carry shotguns, and the skeletons who learned from them.
namespace {
// Around a direction, with equal gaps.
void FireFan(Bullet& firer, float direction, int bullets, float gap, float speed) {
    // Counts from the middle: five bullets with a gap of 6 go to -12, -6, 0, 6 and 12, four with a
    // gap of 20 to -30, -10, 10 and 30. An even number leaves the middle free. The casts matter,
    // as 3 / 2 in integers would be 1 and push the fan to one side.
    for (int i = 0; i < bullets; ++i)
        firer.Fire(Bullet::Absolute(direction + (static_cast<float>(i) - static_cast<float>(bullets - 1) / 2) * gap),
                   speed);
}

// Starts at angle 0 whatever the enemy was facing. A half step turns the ring by half a gap, which
// is 36 degrees for five bullets.
void FireFlashyRing(Bullet& firer, int bullets, float speed, bool halfStep = false) {
    for (int i = 0; i < bullets; ++i)
        firer.Fire(Bullet::Absolute(Bullet::SubdivideCircle(0, bullets, i, 1, halfStep)), speed,
                   New<Bullet>("flashybullet"));
}

// The faster ring of five flies through the gaps of the slower one, and three still faster bullets
// go anywhere, so this burst has no gap to rely on.
void FireVeteranBurst(Bullet& firer) {
    FireFlashyRing(firer, 5, 6.5f);
    FireFlashyRing(firer, 5, 10, true);
    for (int i = 0; i < 3; ++i) firer.Fire(Bullet::Absolute(Bullet::RandomAngle()), 12, New<Bullet>("flashybullet"));
}
}  // namespace

struct BulletShotgunManAshBasicAttack1 : Script {
    Routine Top() override {
        FireFan(*this, AimDirection(), 5, 6, 9);
        return {};
    }
};
CLASS(BulletShotgunManAshBasicAttack1, Script);

struct BulletShotgunManMutantBasicAttack1 : Script {
    Routine Top() override {
        FireFan(*this, AimDirection(), 5, 6, 9);
        return {};
    }
};
CLASS(BulletShotgunManMutantBasicAttack1, Script);

struct BulletShotgunManRedBasicAttack1 : Script {
    Routine Top() override {
        FireFan(*this, AimDirection(), 5, 6, 5);
        return {};
    }
};
CLASS(BulletShotgunManRedBasicAttack1, Script);

// Two fans, of which the second fills the gaps of the first; unless the player has run far around.
struct BulletShotgunManBlueBasicAttack1 : Script {
    Routine Top() override {
        // The first fan covers -40 to 40 in steps of 20, and the second goes to -30, -10, 10 and
        // 30. They only interlock because both use the same gap and, as a rule, the same
        // direction.
        constexpr float kGap = 20, kSpeed = 5;
        float direction = AimDirection();
        FireFan(*this, direction, 5, kGap, kSpeed);
        co_await Wait(40);
        // Looked up after the wait, so that no plain pointer is held across it. A stun during the
        // 40 ticks cancels the second fan.
        BehaviorSpeculator* mind = BulletBank() ? BulletBank()->behaviorSpeculator() : nullptr;
        if (mind && mind->IsStunned()) co_return;
        // Up to 30 degrees the old direction stays, since the outer bullets of the second fan
        // still reach that far. Beyond that the interlocking is given up for a new aim.
        if (OrvikMathCollege::AbsAngleBetween(AimDirection(), direction) > 30) direction = AimDirection();
        FireFan(*this, direction, 4, kGap, kSpeed);
    }
};
CLASS(BulletShotgunManBlueBasicAttack1, Script);

// Shoots where the player will be.
struct BulletShotgunManSawedOff1 : Script {
    Routine Top() override {
        // The lead is reckoned for speed 9, that of the two outermost bullets. The middle one
        // flies at 10 and its neighbours at 9.5, which bends the fan into a wedge.
        float direction = GetAimDirection(1, 9);
        for (int i = -2; i <= 2; ++i) Fire(Absolute(direction + 6 * i), 10 - 0.5f * std::abs(i));
        return {};
    }
};
CLASS(BulletShotgunManSawedOff1, Script);

struct BulletShotgunManDeathBurst1 : Script {
    Routine Top() override {
        FireFlashyRing(*this, 6, 6.5f);
        return {};
    }
};
CLASS(BulletShotgunManDeathBurst1, Script);

struct BulletShotgunManVeteranDeathBurst1 : Script {
    Routine Top() override {
        FireVeteranBurst(*this);
        return {};
    }
};
CLASS(BulletShotgunManVeteranDeathBurst1, Script);

struct BulletShotgunManWestDeathBurst1 : Script {
    Routine Top() override {
        FireVeteranBurst(*this);
        Fire(Aim(), 9, New<Bullet>("bigBullet"));
        // The first big bullet goes straight for the player, and the second 20 to 40 degrees to a
        // random side of him.
        int side = OrvikUtility::RandomSign();
        Fire(Aim(side * Random::Range(20.0f, 40.0f)), 9, New<Bullet>("bigBullet"));
        return {};
    }
};
CLASS(BulletShotgunManWestDeathBurst1, Script);

// His chain goes on spinning without him, and its links leave one by one for whoever he was after.
struct BulletShotgunExecutionerManDeathBurst1 : Script {
    static constexpr float FireRadius = 1;

    // Goes through two stages: a circle around the script's position under manual control, and
    // then a straight flight as a normal bullet. All links start at the same angle but 5 ticks
    // apart, and at 9 degrees per tick this puts neighbours 45 degrees from each other.
    class RingBullet : public Bullet {
    public:
        RingBullet(float angle, BulletShotgunExecutionerManDeathBurst1* parent)
            : Bullet("chain"), m_parentScript(parent), m_angle(angle) {}

        Routine Top() override {
            constexpr float SpinSpeed = 540;
            constexpr int kSpinTicks = 60, kTurnTicks = 10;
            ManualControl = true;
            // The circle may cut through walls near the body; the collision comes back on before
            // the link flies off.
            SetCollidesWithWalls(false);
            const Vector2 center = m_parentScript->Position;
            for (int i = 0; i < kSpinTicks; ++i) {
                m_angle += SpinSpeed / 60;
                // The blend below works on a copy, so that m_angle keeps its even spin. Blending
                // m_angle itself would add up from tick to tick.
                float angle = m_angle;
                if (i >= kSpinTicks - kTurnTicks) {
                    // Runs from 0.1 in the first of the last ten ticks to 1 in the last. The link
                    // is then exactly on the side of the target and leaves straight outwards,
                    // without a jump.
                    float progress = static_cast<float>(i + 1 - (kSpinTicks - kTurnTicks)) / kTurnTicks;
                    angle = Mathf::LerpAngle(angle, m_parentScript->RetargetAngle(), progress);
                }
                Position = center + OrvikMathCollege::DegreesToVector(angle, FireRadius);
                co_await Wait(1);
            }
            SetCollidesWithWalls(true);
            Direction = m_parentScript->RetargetAngle();
            Speed = 12;
            ManualControl = false;
        }

    private:
        void SetCollidesWithWalls(bool value) {
            if (Projectile) Projectile->specRigidbody()->CollideWithTileMap = value;
        }

        // The last link starts at tick 55 and spins for 60 more, while Top of the script is over
        // at tick 60. The link still calls RetargetAngle after that.
        Ref<BulletShotgunExecutionerManDeathBurst1> m_parentScript;
        float m_angle;
    };

    Routine Top() override {
        constexpr int NumInitialBullets = 6, NumRingBullets = 12;
        // Must be set before the first link is fired, because the links read it through
        // RetargetAngle.
        m_targetRigidbody = FindTarget();
        FireFlashyRing(*this, NumInitialBullets, 6.5f);
        const float angle = Random::Range(0.0f, 360.0f);
        for (int i = 0; i < NumRingBullets; ++i) {
            Fire(Offset(FireRadius, 0, angle), Absolute(angle), New<RingBullet>(angle, this));
            co_await Wait(5);
        }
    }

    // Where the links go: to where the target is now, or all the same way when there is none.
    float RetargetAngle() {
        if (m_targetRigidbody) return ToAngle(m_targetRigidbody->HitboxPixelCollider()->UnitCenter() - Position);
        // Kept after the first draw because a link asks on each of its last ten ticks; a new angle
        // every time would make it jump about.
        if (!m_cachedRetargetAngle) m_cachedRetargetAngle = Random::Range(0.0f, 360.0f);
        return *m_cachedRetargetAngle;
    }

private:
    // The owner's own target comes first, then the best active player. Null is a valid result, and
    // RetargetAngle deals with it.
    SpeculativeRigidbody* FindTarget() const {
        AIActor* owner = BulletBank() ? BulletBank()->aiActor() : nullptr;
        if (owner && owner->TargetRigidbody()) return owner->TargetRigidbody();
        PlayerController* player = GameManager::HasInstance() ? GameManager::Instance()->BestActivePlayer() : nullptr;
        return player ? player->specRigidbody() : nullptr;
    }

    Ref<SpeculativeRigidbody> m_targetRigidbody;
    std::optional<float> m_cachedRetargetAngle;
};
CLASS(BulletShotgunExecutionerManDeathBurst1, Script);

// Sweeps to one side and back, with gaps.
struct BulletSkeletonDoubleShot1 : Script {
    // With an arc of 50, three bullets go to about -17, 0 and 17, and then four come back over 25,
    // 8, -8 and -25, between and beside the first. The random sign mirrors all of this. The normal
    // version leaves one bullet out of each wave; the hard one leaves it out of one wave only,
    // picked by chance.
    Routine Top() override {
        constexpr int kBullets = 4;
        constexpr float kSpeed = 9;
        const float arc = 50.0f * static_cast<float>(OrvikUtility::RandomSign());
        // The hard one leaves out one of the gaps.
        int completeWave = IsHard() ? OrvikUtility::RandomBool() ? 0 : 1 : -1;
        int gap = Random::Range(0, kBullets - 1);
        for (int i = 0; i < kBullets - 1; ++i) {
            if (i != gap || completeWave == 0) Fire(Aim(SubdivideArc(-arc / 2, arc, kBullets, i, true)), kSpeed);
            // Waits for the missing bullet too, so the gap is one in time as well as in space.
            co_await Wait(3);
        }
        co_await Wait(10);
        gap = Random::Range(0, kBullets);
        for (int i = 0; i < kBullets; ++i) {
            if (i != gap || completeWave == 1) Fire(Aim(SubdivideArc(arc / 2, -arc, kBullets, i)), kSpeed);
            co_await Wait(3);
        }
    }

protected:
    // The only thing a harder variant has to override; Top asks once, at its start.
    virtual bool IsHard() const { return false; }
};
CLASS(BulletSkeletonDoubleShot1, Script);

struct BulletSkeletonDoubleShotHard1 : BulletSkeletonDoubleShot1 {
    bool IsHard() const override { return true; }
};
CLASS(BulletSkeletonDoubleShotHard1, BulletSkeletonDoubleShot1);
