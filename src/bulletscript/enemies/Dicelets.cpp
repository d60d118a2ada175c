/*
 * Volleys of icicles and bouncing slimelets, and a spinning die made of bullets. The scripts build
 * their attacks from the shared helpers in the unnamed namespace, and each slimelet then runs a
 * routine of its own until it splats. Scripts that need time are coroutines and await their last
 * helper, which keeps them running while it works; the others fire everything at once and return
 * an empty routine. The die puts its outline and its pips out as separate bullets, and the pips
 * change faces by themselves.
 */
#include "bulletscript/BlobBullets.h"
#include "bulletscript/enemies/SpinningShapes.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/GoopDoer.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The dice blob throws what other blobs throw, and itself.
namespace {
void FireIcicleRing(Bullet& firer, bool halfStep) {
    constexpr int NumBullets = 12;
    for (int i = 0; i < NumBullets; ++i)
        firer.Fire(Bullet::Absolute(Bullet::SubdivideCircle(0, NumBullets, i, 1, halfStep)), 6, New<Bullet>("icicle"));
}

// Holds the firer by reference across its waits, so the caller has to await it rather than let it
// run loose. The volleys leave 30 and 60 ticks after the call, and the faster middle icicle pulls
// ahead of its two neighbours.
Routine FireIcicleTriplets(Bullet& firer) {
    for (int i = 0; i < 2; ++i) {
        co_await Bullet::Wait(30);
        for (float side : {-28, 0, 28}) firer.Fire(Bullet::Aim(side), side == 0 ? 11 : 9, New<Bullet>("icicle"));
    }
}

enum class BlobType { Normal, Poison, Lead };

// The cast is unchecked: the range has to yield 0 to 2, so a new kind of blob needs a new bound
// here.
BlobType RandomBlobType() { return static_cast<BlobType>(Random::Range(0, 3)); }

// Bounces about until it has run dry, and leaves what its kind leaves.
class DiceletSlimelet : public SlimeletBullet {
public:
    explicit DiceletSlimelet(BlobType blobType) : m_blobType(blobType) {}

    Routine Top() override {
        constexpr int TotalTime = 200, kStopTime = 45;
        constexpr float BulletSpeed = 10;
        if (Projectile) PrepareProjectile();
        ChangeSpeed(BulletSpeed, 30);
        // Counts single ticks so that braking can begin partway: after 155 of the 200 ticks the
        // slimelet starts to slow, and it comes to rest just as the count runs out.
        for (int timeLeft = TotalTime; timeLeft > 0; --timeLeft) {
            if (timeLeft == kStopTime) ChangeSpeed(0, kStopTime);
            co_await Wait(1);
        }
        StopBouncing();
        Splat();
    }

private:
    void PrepareProjectile() {
        Projectile->spriteAnimator()->Play();
        StartBouncing();
        // In the order of the projectile's components; it may have been another kind in its last life.
        std::vector<GoopDoer*> goopers = Projectile->gameObject()->GetComponents<GoopDoer>();
        // Position in the list decides the kind: the first gooper serves lead, the second poison.
        // A normal slimelet switches off both, and a third or later one is off for every kind.
        // Each is set either way, since an earlier setting may linger.
        for (size_t i = 0; i < goopers.size(); ++i)
            goopers[i]->SetEnabled(m_blobType == (i == 0 ? BlobType::Lead : BlobType::Poison) && i < 2);
    }

    BlobType m_blobType;
};

// Without a kind given, each call rolls its own. The random launch speed only staggers the start,
// as the slimelet's routine soon brings it to a common speed.
void FireSlimelet(Bullet& firer, float direction, std::optional<BlobType> blobType = {}) {
    float speed = Random::Range(4.0f, 11.0f);
    firer.Fire(Offset(1, 0, direction), Bullet::Absolute(direction), speed,
               New<DiceletSlimelet>(blobType ? *blobType : RandomBlobType()));
}
}  // namespace

struct DiceletFrostletAttack1 : Script {
    Routine Top() override {
        FireIcicleRing(*this, false);
        co_await FireIcicleTriplets(*this);
    }
};
CLASS(DiceletFrostletAttack1, Script);

struct DiceletBlobProjectileAttack1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 5;
        // Rolled once, outside the loop, so all five slimelets are of one kind.
        BlobType blobType = RandomBlobType();
        for (int i = 0; i < NumBullets; ++i) FireSlimelet(*this, RandomAngle(), blobType);
        return {};
    }
};
CLASS(DiceletBlobProjectileAttack1, Script);

struct DiceletCriticalHit1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 12;
        for (int i = 0; i < NumBullets; ++i) FireSlimelet(*this, SubdivideCircle(0, NumBullets, i));
        // The half step turns the icicles against the slimelets, which leave on the same
        // twelve-part circle without it.
        FireIcicleRing(*this, true);
        co_await FireIcicleTriplets(*this);
    }
};
CLASS(DiceletCriticalHit1, Script);

struct DiceletBouncingRing1 : Script {
    Routine Top() override {
        FireBouncingRing(*this);
        return {};
    }
};
CLASS(DiceletBouncingRing1, Script);

// A die that shows one face after the other.
struct DiceletDice1 : SpinningShape {
    static constexpr int kPips = 6;

    class PipBullet : public ExpandingBullet {
    public:
        PipBullet(SpinningShape* parent, int pip) : ExpandingBullet(parent, {}), m_numeralIndex(pip) {}

    private:
        void ChangeOffset(int tick) override {
            constexpr int SingleFaceShowTime = 13;
            constexpr float a = 0.7f, b = 0.6f;
            // One row for each face, one column for each pip. All six pips exist on every face, so
            // a face with fewer spots stacks them: on the three, pips 0 and 1 share a corner, 2
            // and 3 the centre, 4 and 5 the opposite corner.
            static constexpr Vector2 kFaces[][kPips] = {{{-a, a}, {-a, a}, {-a, a}, {a, -a}, {a, -a}, {a, -a}},  // two
                                                        {{-a, a}, {-a, a}, {0, 0}, {0, 0}, {a, -a}, {a, -a}},  // three
                                                        {{-b, -b}, {-b, b}, {0, 0}, {b, -b}, {b, b}, {b, b}},  // five
                                                        {{-b, -b}, {-b, -b}, {-b, b}, {b, -b}, {b, b}, {b, b}},  // four
                                                        {{-b, -b}, {-b, 0}, {-b, b}, {b, -b}, {b, 0}, {b, b}},   // six
                                                        {{0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}};       // one
            // Tick 0 is also a multiple of 13 and would turn the die at once. The turns come at
            // 13, 26, 39 and so on; the first shows row 1, and row 0 comes round at tick 78.
            if (tick == 0 || tick % SingleFaceShowTime != 0) return;
            m_currentNumeral = (m_currentNumeral + 1) % static_cast<int>(std::size(kFaces));
            m_offset = kFaces[m_currentNumeral][m_numeralIndex];
        }

        int m_numeralIndex;
        // Each pip counts for itself; they agree only because all are fired in the same tick.
        int m_currentNumeral = 0;
    };

    Routine Top() override {
        constexpr float kRadius = 2.2f;
        EndOnBlank = true;
        // Each side runs from its corner to the next, 90 degrees on; the one from -45 ends at 45
        // and closes the square.
        for (float corner : {45, 135, 225, -45})
            FireExpandingLine(DegreesToVector(corner, kRadius), DegreesToVector(corner + 90, kRadius), 5);
        for (int i = 0; i < kPips; ++i) Fire(New<PipBullet>(this, i));
        co_await AimWhileGrowing();
    }
};
CLASS(DiceletDice1, Script);
