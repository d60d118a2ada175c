/*
 * Attacks that send bullets out in full circles. Most go through FireRing, which spaces the
 * bullets evenly and makes a new one of the wanted kind for each direction; two have loops of
 * their own because their bullets need constructor arguments. What happens after launch is up to
 * the Top of the bullet kind, and the scripts keep no state.
 */
#include "bulletscript/Bullet.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using namespace Orvik::BulletScript;

// All around, from somewhere.
namespace {
// Kind must be constructible without arguments. The default start is drawn anew at each call, so
// two rings do not line up unless the caller passes a fixed angle.
template <class Kind = Bullet>
void FireRing(Bullet& firer, int bullets, float speed, float start = Bullet::RandomAngle()) {
    for (int i = 0; i < bullets; ++i)
        firer.Fire(Bullet::Absolute(Bullet::SubdivideCircle(start, bullets, i)), speed, New<Kind>());
}
}  // namespace

struct CircleBurst12 : Script {
    Routine Top() override {
        FireRing(*this, 12, 9);
        return {};
    }
};
CLASS(CircleBurst12, Script);

struct StubHubShot1 : Script {
    Routine Top() override {
        FireRing(*this, 12, 9);
        return {};
    }
};
CLASS(StubHubShot1, Script);

struct SlugbatGiantSoundBurst1 : Script {
    Routine Top() override {
        FireRing(*this, 12, 6);
        return {};
    }
};
CLASS(SlugbatGiantSoundBurst1, Script);

struct ShockwaveChallengeCircleBurst : Script {
    Routine Top() override {
        FireRing(*this, 12, 6);
        return {};
    }
};
CLASS(ShockwaveChallengeCircleBurst, Script);

struct ZevirovThreeHeads1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 28;
        float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9, New<Bullet>("burst"));
        return {};
    }
};
CLASS(ZevirovThreeHeads1, Script);

// Each bullet hurries and dawdles in turn.
struct CorpsebulletBurst : Script {
    class OscillatingBullet : public Bullet {
    public:
        Routine Top() override {
            constexpr int kLifetime = 300;
            // The launch speed is kept apart because Speed is overwritten on every tick; adding to
            // Speed itself would make it drift.
            const float phase = Random::Value(), speed = Speed;
            for (int i = 0; i < kLifetime; ++i) {
                // Swings by 2 around the launch speed, so 7 runs between 5 and 9 and back in 120
                // ticks. The random phase puts each bullet at another point of the swing, which
                // breaks up the ring.
                Speed = speed + Mathf::SmoothStep(-2, 2, Mathf::PingPong(phase + Tick / 60.0f, 1));
                co_await Wait(1);
            }
            Vanish();
        }
    };

    Routine Top() override {
        FireRing<OscillatingBullet>(*this, 18, 7);
        return {};
    }
};
CLASS(CorpsebulletBurst, Script);

struct SunburstBurst1 : Script {
    class BurstBullet : public Bullet {
    public:
        Routine Top() override {
            ChangeSpeed(5, 40);
            return {};
        }
    };

    Routine Top() override {
        FireRing<BurstBullet>(*this, 24, 9);
        return {};
    }
};
CLASS(SunburstBurst1, Script);

struct SunburstDeathBurst1 : Script {
    class BurstBullet : public Bullet {
    public:
        Routine Top() override {
            ChangeSpeed(7, 40);
            // ChangeSpeed does not wait, so the 600 ticks include the 40 in which the bullet slows
            // down.
            co_await Wait(600);
            Vanish();
        }
    };

    Routine Top() override {
        co_await Wait(20);
        // The fixed start of 0 puts the 36 bullets at the same multiples of 10 degrees each time.
        FireRing<BurstBullet>(*this, 36, 9, 0);
    }
};
CLASS(SunburstDeathBurst1, Script);

// The knight who teaches to roll through a ring.
struct TutorialKnightBurstAttack1 : Script {
    Routine Top() override {
        co_await Wait(15);
        FireBurst();
        co_await Wait(90);
        FireBurst();
        co_await Wait(30);
    }

private:
    // Nothing is random here: both bursts have their gaps at the same angles, 10 degrees apart.
    void FireBurst() {
        constexpr int kBullets = 36;
        for (int i = 0; i < kBullets; ++i)
            Fire(Absolute(SubdivideCircle(0, kBullets, i)), 5, New<Bullet>("burst", true));
    }
};
CLASS(TutorialKnightBurstAttack1, Script);
