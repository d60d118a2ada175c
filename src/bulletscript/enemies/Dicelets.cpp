#include "bulletscript/enemies/SpinningShapes.h"
#include "combat/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "world/GoopDoer.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The dice blob throws what other blobs throw, and itself.
namespace {
void FireIcicleRing(Bullet& firer, bool halfStep) {
    constexpr int NumBullets = 12;
    for (int i = 0; i < NumBullets; ++i)
        firer.Fire(Bullet::Absolute(Bullet::SubdivideCircle(0, NumBullets, i, 1, halfStep)), 6, New<Bullet>("icicle"));
}

Routine FireIcicleTriplets(Bullet& firer) {
    for (int i = 0; i < 2; ++i) {
        co_await Bullet::Wait(30);
        for (float side : {-28, 0, 28}) firer.Fire(Bullet::Aim(side), side == 0 ? 11 : 9, New<Bullet>("icicle"));
    }
}

enum class BlobType { Normal, Poison, Lead };

BlobType RandomBlobType() { return static_cast<BlobType>(Random::Range(0, 3)); }

// Bounces about until it has run dry, and leaves what its kind leaves.
class SlimeletBullet : public Bullet {
public:
    explicit SlimeletBullet(BlobType blobType)
        : Bullet(OrvikUtility::RandomElement(Projectiles)), m_blobType(blobType) {}

    Routine Top() override {
        constexpr int TotalTime = 200, kStopTime = 45;
        constexpr float BulletSpeed = 10;
        if (Projectile) PrepareProjectile();
        ChangeSpeed(BulletSpeed, 30);
        for (int timeLeft = TotalTime; timeLeft > 0; --timeLeft) {
            if (timeLeft == kStopTime) ChangeSpeed(0, kStopTime);
            co_await Wait(1);
        }
        Speed = 0;
        if (!Projectile) co_return Vanish(true);
        Projectile->specRigidbody()->OnTileCollision.Remove<&SlimeletBullet::OnTileCollision>(this);
        Projectile->spriteAnimator()->AnimationCompleted.Add<&SlimeletBullet::OnAnimationCompleted>(this);
        Projectile->spriteAnimator()->Play(BankName + "_projectile_impact");
    }

    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
        if (!Projectile) return;
        Projectile->specRigidbody()->OnTileCollision.Remove<&SlimeletBullet::OnTileCollision>(this);
        Projectile->spriteAnimator()->AnimationCompleted.Remove<&SlimeletBullet::OnAnimationCompleted>(this);
    }

private:
    static inline const std::vector<std::string> Projectiles = {"slimelet", "slimelet", "slimeloid"};

    void PrepareProjectile() {
        Projectile->spriteAnimator()->Play();
        Projectile->BulletScriptSettings.surviveTileCollisions = true;
        Projectile->specRigidbody()->OnTileCollision.Add<&SlimeletBullet::OnTileCollision>(this);
        // In the order of the projectile's components; it may have been another kind in its last life.
        std::vector<GoopDoer*> goopers = Projectile->gameObject()->GetComponents<GoopDoer>();
        for (size_t i = 0; i < goopers.size(); ++i)
            goopers[i]->SetEnabled(m_blobType == (i == 0 ? BlobType::Lead : BlobType::Poison) && i < 2);
    }
    void OnTileCollision(CollisionData* tileCollision) {
        constexpr float kScatter = 30;
        float back = ToAngle(-tileCollision->MyRigidbody->Velocity);
        float bounce = OrvikMathCollege::ClampAngle360(back + 2 * (ToAngle(tileCollision->Normal) - back));
        Direction = bounce + Random::Range(-kScatter, kScatter);
        Velocity = DegreesToVector(Direction, Speed);
        PhysicsEngine::PostSliceVelocity = Velocity;
    }
    void OnAnimationCompleted(spkSpriteAnimator*, spkSpriteAnimationClip*) { Vanish(true); }

    BlobType m_blobType;
};

void FireSlimelet(Bullet& firer, float direction, std::optional<BlobType> blobType = {}) {
    float speed = Random::Range(4.0f, 11.0f);
    firer.Fire(Offset(1, 0, direction), Bullet::Absolute(direction), speed,
               New<SlimeletBullet>(blobType ? *blobType : RandomBlobType()));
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
        FireIcicleRing(*this, true);
        co_await FireIcicleTriplets(*this);
    }
};
CLASS(DiceletCriticalHit1, Script);

// A face in a ring, which hops across the room and is squashed where it lands.
struct DiceletBouncingRing1 : Script {
    class BouncingRingBullet : public Bullet {
    public:
        BouncingRingBullet(std::string bankName, Vector2 desiredOffset)
            : Bullet(std::move(bankName)), m_desiredOffset(desiredOffset) {}

        Routine Top() override {
            constexpr int kLifetime = 300, kOpenTicks = 30, kHopTicks = 90, kSquishTicks = 10;
            constexpr float kHopHeight = 2.5f;
            ManualControl = true;
            m_center = Position;
            Vector2 offset;
            float squish = 1;
            int unsquishTick = kSquishTicks + 1;
            for (int i = 0; i < kLifetime; ++i) {
                if (i < kOpenTicks) offset = m_desiredOffset * (static_cast<float>(i) / kOpenTicks);
                float height = (std::abs(std::cos(Mathf::PI * i / kHopTicks)) - 1) * kHopHeight;
                if (unsquishTick <= kSquishTicks)
                    squish = Mathf::SmoothStep(0.6f, 1, static_cast<float>(unsquishTick++) / kSquishTicks);
                UpdateVelocity();
                MoveOn(1, offset, squish, height);
                if (i % kHopTicks == kHopTicks / 2) {
                    for (int j = 1; j <= kSquishTicks; ++j) {
                        squish = Mathf::SmoothStep(1, 0.5f, static_cast<float>(j) / kSquishTicks);
                        MoveOn(0.333f, offset, squish, height);
                        co_await Wait(1);
                    }
                    unsquishTick = 1;
                }
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        void MoveOn(float speedFactor, Vector2 offset, float squish, float height) {
            constexpr Vector2 kLowest(0, -1.5f);
            m_center += Velocity * speedFactor / 60;
            Vector2 fromLowest = offset - kLowest;
            Position = m_center + kLowest + Vector2(fromLowest.x, fromLowest.y * squish + height);
        }

        Vector2 m_desiredOffset, m_center;
    };

    Routine Top() override {
        constexpr int NumBullets = 18;
        constexpr float kRadius = 1.8f, kSpeed = 8;
        float lead = Random::Value() < 0.4f ? 1 : 0;
        const float direction = GetAimDirection(lead, kSpeed) + Random::Range(-10.0f, 10.0f);
        auto fire = [&](const char* bankName, Vector2 offset) {
            Fire(Absolute(direction), kSpeed, New<BouncingRingBullet>(bankName, offset));
        };
        for (int i = 0; i < NumBullets; ++i)
            fire("bouncingRing", DegreesToVector(SubdivideCircle(0, NumBullets, i), kRadius));
        fire("bouncingRing", {-0.7f, 0.7f});
        fire("bouncingMouth", {0, 0.4f});
        fire("bouncingRing", {0.7f, 0.7f});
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
            static constexpr Vector2 kFaces[][kPips] = {{{-a, a}, {-a, a}, {-a, a}, {a, -a}, {a, -a}, {a, -a}},  // two
                                                        {{-a, a}, {-a, a}, {0, 0}, {0, 0}, {a, -a}, {a, -a}},  // three
                                                        {{-b, -b}, {-b, b}, {0, 0}, {b, -b}, {b, b}, {b, b}},  // five
                                                        {{-b, -b}, {-b, -b}, {-b, b}, {b, -b}, {b, b}, {b, b}},  // four
                                                        {{-b, -b}, {-b, 0}, {-b, b}, {b, -b}, {b, 0}, {b, b}},   // six
                                                        {{0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}}};       // one
            if (tick == 0 || tick % SingleFaceShowTime != 0) return;
            m_currentNumeral = (m_currentNumeral + 1) % static_cast<int>(std::size(kFaces));
            m_offset = kFaces[m_currentNumeral][m_numeralIndex];
        }

        int m_numeralIndex;
        int m_currentNumeral = 0;
    };

    Routine Top() override {
        constexpr float kRadius = 2.2f;
        EndOnBlank = true;
        for (float corner : {45, 135, 225, -45})
            FireExpandingLine(DegreesToVector(corner, kRadius), DegreesToVector(corner + 90, kRadius), 5);
        for (int i = 0; i < kPips; ++i) Fire(New<PipBullet>(this, i));
        co_await AimWhileGrowing();
    }
};
CLASS(DiceletDice1, Script);
