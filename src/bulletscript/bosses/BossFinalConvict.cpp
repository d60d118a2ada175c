/*
 * Attacks for a boss with two guns: a fan of five grenades, a spinning burst from both hands, a
 * steady stream of shots, and a floor of burning squares. The north and south grenade scripts only
 * choose the angles for a common base. The spin poses the boss's real body and has to restore the
 * hands afterwards, and the floor only answers which squares are lit and in what colour, leaving
 * the rest to BurningSquares.
 */
#include "actors/AIBulletBank.h"
#include "bulletscript/BurningSquares.h"
#include "combat/shots/ArcProjectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// The boss of the night club, who has a gun in each hand.

// Five grenades, which land side by side at the player's distance.
class BossFinalConvictGrenades1 : public Script {
public:
    static constexpr int NumBullets = 5;

    BossFinalConvictGrenades1(float minAngle, float maxAngle) : m_minAngle(minAngle), m_maxAngle(maxAngle) {}

    Routine Top() override {
        // From the middle outwards: with 150 and 30 as the ends, the directions come as 90, 60,
        // 120, 30 and 150. The first grenade that has a projectile also fixes the distance for the
        // rest.
        for (int i : {2, 3, 1, 4, 0}) FireGrenade(i);
        return {};
    }

private:
    void FireGrenade(int i) {
        const float direction = Mathf::Lerp(m_minAngle, m_maxAngle, static_cast<float>(i) / (NumBullets - 1));
        Ref<Bullet> grenade = New<Bullet>("grenade");
        // Speed 1 is only a start; AdjustSpeedToHit is given the landing point once there is a
        // projectile to ask.
        Fire(Absolute(direction), 1, grenade);
        auto* projectile = As<ArcProjectile>(grenade->Projectile.Get());
        if (!projectile) return;
        // Measured once and kept, so that the landing points lie on one arc around the boss. Only
        // the distance to the meeting point counts, not its direction: a player moving at 4 during
        // a flight of 1.5 seconds is expected 6 units further on.
        if (!m_playerDist) {
            const Vector2 meeting =
                BulletManager->PlayerPosition() + BulletManager->PlayerVelocity() * projectile->GetTimeInFlight();
            m_playerDist = Vector2::Distance(Position, meeting);
        }
        projectile->AdjustSpeedToHit(Position + OrvikMathCollege::DegreesToVector(direction, *m_playerDist));
    }

    float m_minAngle;
    float m_maxAngle;
    std::optional<float> m_playerDist;
};

struct BossFinalConvictGrenades1North : BossFinalConvictGrenades1 {
    BossFinalConvictGrenades1North() : BossFinalConvictGrenades1(150, 30) {}
};
CLASS(BossFinalConvictGrenades1North, Script);

struct BossFinalConvictGrenades1South : BossFinalConvictGrenades1 {
    BossFinalConvictGrenades1South() : BossFinalConvictGrenades1(-150, -30) {}
};
CLASS(BossFinalConvictGrenades1South, Script);

// He turns about, and fires with both hands.
struct BossFinalConvictSpinFire1 : Script {
    static constexpr int NumBullets = 48;

    Routine Top() override {
        // Has to come before the first Sample, or the hands would be remembered as already turned.
        RememberHands();
        EngineAnimation* body = BulletManager->GetVantornAnimation();
        Ref<AnimationClip> clip = body ? body->GetClip("BossFinalConvictSpinAttack") : nullptr;
        for (int i = 0; i < NumBullets; ++i) {
            // Posing the body by hand keeps it in step with the shots: round i shows the clip at i
            // / 60 seconds, up to 47 / 60, and both hands fire from that pose. Without a clip the
            // shots still come, but nothing turns.
            if (clip) clip->Sample(body->gameObject(), static_cast<float>(i) / 60);
            for (const char* hand : kHands) Fire(Offset(hand), Relative(static_cast<float>(Random::Range(-15, 15))), 9);
            co_await Wait(1);
        }
        PutHandsBack();
    }
    // A script that is cut short doesn't reach the end of Top, so the hands are restored from here
    // too.
    void OnForceEnded() override { PutHandsBack(); }

private:
    static constexpr const char* kHands[] = {"left hand shoot point", "right hand shoot point"};
    struct Hand {
        Ref<Transform> point;
        Vector3 position;
        Quaternion rotation;
    };
    void RememberHands() {
        for (const char* name : kHands)
            if (Transform* hand = BulletBank() ? BulletBank()->GetTransform(name) : nullptr)
                m_hands.push_back({hand, hand->LocalPosition(), hand->LocalRotation()});
    }
    // His other attacks aim with them.
    void PutHandsBack() {
        // Taking the list out leaves it empty, so a second call does nothing.
        for (const Hand& hand : std::exchange(m_hands, {})) {
            if (!hand.point) continue;
            hand.point->SetLocalPosition(hand.position);
            hand.point->SetLocalRotation(hand.rotation);
        }
    }

    std::vector<Hand> m_hands;  // as they were before he turned
};
CLASS(BossFinalConvictSpinFire1, Script);

struct BossFinalConvictWalkAndShoot1 : Script {
    static constexpr int NumBullets = 100;

    Routine Top() override {
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Relative(Random::Range(-15.0f, 15.0f)), 9);
            co_await Wait(3);
        }
    }
};
CLASS(BossFinalConvictWalkAndShoot1, Script);

// The dance floor goes on wherever his guest is: every other square burns, and then those between. Who dances lives.
struct BossFinalConvictDanceFloor1 : BurningSquares {
protected:
    // Side neighbours differ in parity, so each beat swaps lit and dark squares. Column 2, row 3
    // is dark on beat 0, with a sum of 5, and lit on beat 1.
    bool IsLit(int column, int row, int beat) const override { return (column + row + beat) % 2 == 0; }
    // Gives 1 to 5 for squares counted from zero. One column on shifts the colour by 3 and one row
    // by 2, so side neighbours differ; one of both adds 5 and changes nothing, which makes
    // diagonal stripes of one colour.
    int ColorOf(int column, int row) const override { return 1 + (2 * row + 3 * column) % 5; }
};
CLASS(BossFinalConvictDanceFloor1, Script);
