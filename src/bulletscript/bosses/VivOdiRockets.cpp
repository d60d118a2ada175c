/*
 * Fires the dragon's rockets, which burst into fans of bullets and weaving shrapnel, and a volley
 * of daggers announced by lines. A rocket script's Top only launches and returns; the rest happens
 * in the rocket's OnBulletDestruction. The weaving loop is shared and calls Begin once and
 * BeforeStep each tick, through which the second script's shrapnel changes course in flight. The
 * dagger script keeps its angles and lines as members, since drawing, clean-up and throwing happen
 * at different ticks.
 */
#include "actors/AIBulletBank.h"
#include "bosses/dragon/VivOdiKnifeController.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/bosses/VivOdiRoom.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/LineReticleController.h"
#include "combat/shots/Projectile.h"
#include "core/IntVector2.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Random.h"
#include "modes/ChallengeManager.h"
#include "world/SpawnManager.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The dragon: its launcher and its daggers.
namespace {
// Bursts wherever and however it ends, unless somebody catches it.
class RocketBullet : public Bullet {
public:
    RocketBullet() : Bullet("rocket") {}
    void OnForceRemoved() override {}

protected:
    static constexpr int NumBullets = 42, kShrapnel = 12;

    // Whatever speed it starts with, the bullet is told to reach 12, so the start speed decides
    // how far it falls behind or gets ahead.
    void Settle(const Offset& offset, float angle, float speed) {
        Fire(offset, Absolute(angle), speed, New<SpeedChangingBullet>("default_novfx", 12, 60));
    }

    // Three layers, which all have the same speed after a second.
    void FireFan() {
        constexpr float kStart = -10, kSweep = 200;
        for (int i = 0; i < NumBullets; ++i) {
            const float angle = SubdivideArc(kStart, kSweep, NumBullets, i);
            Fire(Absolute(angle), 12, New<Bullet>("default_novfx"));
            // The last angle has no gap after it, so this layer has 41 bullets and the other two
            // have 42 each.
            if (i < NumBullets - 1) Settle({}, SubdivideArc(kStart, kSweep, NumBullets, i, true), 8);
            Settle({}, angle, 4);
        }
    }
};

// Weaves along its way.
class Shrapnel : public Bullet {
public:
    Shrapnel() : Bullet("shrapnel") {}

    Routine Top() override {
        constexpr float WiggleMagnitude = 0.75f, WigglePeriod = 3;
        constexpr int kLifetime = 360;
        ManualControl = true;
        Begin();
        co_await Wait(Random::Range(0, 10));
        // The straight course is kept apart from Position. If the sway were added to Position
        // itself, it would pile up from tick to tick.
        Vector2 truePosition = Position;
        m_trueDirection = Direction;
        for (int i = 0; i < kLifetime; ++i) {
            BeforeStep();
            const Vector2 last = truePosition;
            truePosition += DegreesToVector(m_trueDirection, Speed / 60);
            Position = truePosition +
                       DegreesToVector(m_trueDirection - 90, VivOdiRoom::Wiggle(i, WiggleMagnitude, WigglePeriod));
            // Taken from the straight course, so the picture points along the flight and does not
            // shake with the sway.
            Direction = ToAngle(truePosition - last);
            if (Projectile) Projectile->transform()->SetRotation(Quaternion::AroundZ(Direction));
            co_await Wait(1);
        }
        Vanish();
    }

protected:
    virtual void Begin() {}
    virtual void BeforeStep() {}

    float m_trueDirection = 0;
};
}  // namespace

struct VivOdiRocket1 : Script {
    class Rocket : public RocketBullet {
    public:
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            FireFan();
            for (int i = 0; i < kShrapnel; ++i) {
                const float angle = Random::Range(20.0f, 160.0f);
                Fire(Absolute(angle), Random::Range(10.0f, 16.0f), New<Shrapnel>());
            }
        }
    };

    Routine Top() override {
        constexpr float kFast = 40, kSlow = 20;
        if (!ChallengeManager::CHALLENGE_MODE_ACTIVE) {
            Fire(Absolute(-90), kFast, New<Rocket>());
            return {};
        }
        // One rocket is twice as fast as the other, so the two bursts don't come together; chance
        // picks the side that is first.
        const bool isFirstFast = Random::Value() < 0.5f;
        Fire(Absolute(-60), isFirstFast ? kFast : kSlow, New<Rocket>());
        Fire(Absolute(-120), isFirstFast ? kSlow : kFast, New<Rocket>());
        return {};
    }
};
CLASS(VivOdiRocket1, Script);

struct VivOdiRocket2 : Script {
    // Flies straight back from the wall at which it has used its last bounce.
    class ShrapnelBullet : public Shrapnel {
        void Begin() override {
            ChangeSpeed(12, 60);
            m_bouncer = Projectile ? Projectile->GetComponent<BounceProjModifier>() : nullptr;
        }

        void BeforeStep() override {
            // Waits until the bounce count is down to zero. The count can stay there, so without
            // m_hasBounced the course would turn round again each tick.
            if (m_hasBounced || !m_bouncer || m_bouncer->numberOfBounces > 0) return;
            // Rounded to a multiple of 90 before the half turn: a course of 180 stays 180 and
            // becomes 360, which is to the right.
            m_trueDirection = OrvikMathCollege::QuantizeFloat(m_trueDirection, 90) + 180;
            Speed = 18;
            m_hasBounced = true;
        }

        Ref<BounceProjModifier> m_bouncer;
        bool m_hasBounced = false;
    };

    class Rocket : public RocketBullet {
    public:
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            FireFan();
            // Ten more go level to both sides. Their starts from 16 down to 0 string them out
            // before they reach 12.
            for (float speed : {16, 12, 8, 4, 0})
                for (float angle : {180, 0}) Settle(Offset(0, -1), angle, speed);
            for (int i = 0; i < kShrapnel; ++i) {
                const float angle = i % 2 == 0 ? Random::Range(150.0f, 182.0f) : Random::Range(0.0f, 35.0f);
                Fire(Absolute(angle), Random::Range(4.0f, 12.0f), New<ShrapnelBullet>());
            }
        }
    };

    Routine Top() override {
        Fire(Absolute(-90), 40, New<Rocket>());
        return {};
    }
};
CLASS(VivOdiRocket2, Script);

// Lines show where the daggers are about to fly: at the player, and where he may run.
struct VivOdiKnifeDaggers1 : Script {
    static constexpr int NumWaves = 1, NumDaggersPerWave = 7, AttackDelay = 42;
    static constexpr float DaggerSpeed = 60;

    Routine Top() override {
        constexpr int kThrowTime = 5;
        for (int wave = 0; wave < NumWaves; ++wave) {
            m_angles.clear();
            for (int i = 0; i < NumDaggersPerWave; ++i) {
                const float angle = ChooseAngle(i);
                // An angle within 3 degrees of an earlier one is dropped, so fewer than seven
                // daggers may fly. Even the shot straight at the player can drop out, as another
                // then covers nearly the same line.
                const bool isTaken = std::ranges::any_of(
                    m_angles, [&](float other) { return OrvikMathCollege::AbsAngleBetween(angle, other) < 3; });
                if (isTaken) continue;
                m_angles.push_back(angle);
                ShowReticle(angle);
            }
            co_await Wait(AttackDelay - kThrowTime);
            CleanupReticles();
            co_await Wait(kThrowTime);
            // The stored angles are used and not aimed anew, so the daggers follow the lines that
            // appeared 42 ticks before.
            for (float angle : m_angles)
                Fire(Offset(0.5f, 0, angle), Absolute(angle), DaggerSpeed, New<Bullet>("dagger", true));
        }
    }

    void OnForceEnded() override { CleanupReticles(); }

private:
    // The last one flies straight at the player, the others ahead of places around him.
    float ChooseAngle(int index) const {
        if (index == NumDaggersPerWave - 1) return AimDirection();
        // Indices 0 to 5 pair up into the first three directions, each at 4.9 and 5.705 units from
        // the player. Normalizing keeps diagonals from reaching further.
        const Vector2 side = IntVector2::CardinalsAndOrdinals()[index / 2].ToVector2().Normalized();
        const float distance = (index % 2 == 0 ? 7 : 8.15f) * 0.7f;
        const Vector2 target = OrvikMathCollege::GetPredictedPosition(
            BulletManager->PlayerPosition() + side * distance, BulletManager->PlayerVelocity(), Position, DaggerSpeed);
        return ToAngle(target - Position);
    }

    void ShowReticle(float angle) {
        constexpr float kNearEnd = 2, kMargins = 3, kUsualLength = 20;
        const AIBulletBank* bank = BulletBank();
        const auto* knives = bank ? bank->GetComponent<VivOdiKnifeController>() : nullptr;
        // Without the quad no line is drawn, but the dagger still flies, since its angle is
        // already stored.
        if (!knives || !knives->ReticleQuad) return;
        const Vector2 corner = PatternRoom::CornerOf(*this);
        float length = kUsualLength;
        Vector2 edge;
        // The line stops just before the edge of this area of 36 by 14. With the edge 15 away it
        // starts at 2 and is 12 long, so it ends at 14.
        if (OrvikMathCollege::LineSegmentRectangleIntersection(Position, Position + DegreesToVector(angle, 60),
                                                               corner + Vector2(0, 19), corner + Vector2(36, 33), edge))
            length = Vector2::Distance(Position, edge);
        const Vector2 start = Position + DegreesToVector(angle, kNearEnd);
        auto* reticle = SpawnManager::SpawnVFX(knives->ReticleQuad)->GetComponent<LineReticleController>();
        reticle->Init({start.x, start.y, Position.y}, Quaternion::AroundZ(angle), length - kMargins);
        m_reticles.emplace_back(reticle);
    }

    void CleanupReticles() {
        for (LineReticleController* reticle : m_reticles)
            if (reticle) reticle->Cleanup();
        // Emptied so that a later call from OnForceEnded finds nothing left to clean up.
        m_reticles.clear();
    }

    std::vector<float> m_angles;
    std::vector<Ref<LineReticleController>> m_reticles;
};
CLASS(VivOdiKnifeDaggers1, Script);
