/*
 * Casts built on special bullets that carry their behaviour in their own Top, while the script's
 * Top mostly decides how long the cast lasts. CurseBullet ends its script when it is destroyed,
 * and MindreaverDisruption1 waits for the destruction of its bullet. The astral burst and the hats
 * go on without their scripts. Bullets that depend on the caster check its HealthHaver and vanish
 * once it is dead.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;

// What casters send out, and what ends with them.
namespace {
// Follows the player until it is destroyed, which ends the cast; or until its caster dies.
class CurseBullet : public Bullet {
public:
    // Used by the loop below and by the scripts that wait for it, so chase and cast have the same
    // length.
    static constexpr int AirTime = 180;

    CurseBullet(std::string bankName, Script* parent) : Bullet(std::move(bankName)), m_parentScript(parent) {}

    Routine Top() override {
        constexpr float kTurn = 3;
        Ref<HealthHaver> owner = BulletBank() ? BulletBank()->healthHaver() : nullptr;
        for (int i = 0; i < AirTime; ++i) {
            ChangeDirection(Aim(0, kTurn));
            // A caster without a HealthHaver ends the chase in its first tick.
            if (!owner || owner->IsDead()) break;
            co_await Wait(1);
        }
        Vanish();
    }

    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
        // Runs for every kind of destruction, so the script doesn't sit out its 180 ticks when the
        // bullet is gone early.
        if (m_parentScript) m_parentScript->ForceEnd();
    }

private:
    Ref<Script> m_parentScript;
};

void LetHitBodies(const Bullet& bullet) {
    if (bullet.Projectile) bullet.Projectile->specRigidbody()->CollideWithOthers = true;
}
}  // namespace

struct MummyCurse1 : Script {
    Routine Top() override {
        Fire(Aim(), 8, New<CurseBullet>("skull", this));
        co_await Wait(CurseBullet::AirTime);
    }
};
CLASS(MummyCurse1, Script);

struct BulletManMagicAstral1 : Script {
    Routine Top() override {
        Fire(Aim(), 7, New<CurseBullet>("astral", this));
        co_await Wait(CurseBullet::AirTime);
    }
};
CLASS(BulletManMagicAstral1, Script);

// Creeps up and bursts.
struct BulletManMagicAstral2 : Script {
    class AstralBullet : public Bullet {
    public:
        AstralBullet() : Bullet("astral") {}

        Routine Top() override {
            constexpr int NumBullets = 18, kCreepTicks = 105;
            co_await Wait(30);
            LetHitBodies(*this);
            // At this speed the 105 ticks carry it about 2.6 units: 1.5 * 105 / 60.
            Speed = 1.5f;
            for (int i = 0; i < kCreepTicks; ++i) {
                Direction = AimDirection();
                co_await Wait(1);
            }
            float start = RandomAngle();
            for (int i = 0; i < NumBullets; ++i) Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 9);
            Vanish();
        }
    };

    Routine Top() override {
        Fire(New<AstralBullet>());
        return {};
    }
};
CLASS(BulletManMagicAstral2, Script);

// A second self that shoots on its own; the cast lasts as long as it.
struct MindreaverDisruption1 : Script {
    class AstralBullet : public Bullet {
    public:
        AstralBullet() : Bullet("disruption") {}

        Routine Top() override {
            co_await Wait(113);
            if (IsOwnerDead()) co_return Vanish();
            LetHitBodies(*this);
            Direction = AimDirection();
            Speed = 0;
            const int shots = Random::Range(2, 6);
            for (int i = 0; i < shots; ++i) {
                co_await Wait(Random::Range(20, 70));
                // Checked before the animation starts and not again during the 15 ticks after it,
                // so the caster's death in that time doesn't hold back the shot.
                if (IsOwnerDead()) co_return Vanish();
                if (Projectile) Projectile->spriteAnimator()->PlayFromFrame("mindreaver_disruption_attack", 0);
                co_await Wait(15);
                Fire(Aim(), 12);
            }
            co_await Wait(30);
            Vanish();
        }

    private:
        bool IsOwnerDead() const {
            AIBulletBank* bank = BulletBank();
            // A missing bank or HealthHaver counts as dead, so the second self doesn't outlive a
            // caster that is gone.
            return !bank || !bank->healthHaver() || bank->healthHaver()->IsDead();
        }
    };

    Routine Top() override {
        // The Ref keeps the bullet readable, so the loop can still ask for Destroyed when it is
        // gone.
        Ref<Bullet> astral = New<AstralBullet>();
        Fire(astral);
        while (!astral->Destroyed) co_await Wait(1);
    }
};
CLASS(MindreaverDisruption1, Script);

// Hats that gather into a cross, spin, and follow the player.
struct BulletCardinalHat1 : Script {
    class SpinningBullet : public Bullet {
    public:
        SpinningBullet(Vector2 origin, Vector2 startPos)
            : Bullet("hat", true), m_origin(origin), m_startPos(startPos) {}

        Routine Top() override {
            constexpr int kGatherTicks = 45, kSpinTicks = 120;
            constexpr float RotationSpeed = 6, kTurn = 1.5f;
            ManualControl = true;
            // Cuts the way into 45 equal steps, so hats with a near and a far place arrive in the
            // same tick.
            const Vector2 step = (m_startPos - Position) / kGatherTicks;
            for (int i = 0; i < kGatherTicks; ++i) {
                Position += step;
                co_await Wait(1);
            }
            Speed = 9;
            Vector2 center = m_origin;
            const Vector2 offset = m_origin - Position;
            for (int i = 1; i <= kSpinTicks; ++i) {
                // Aims from the centre, not from the hat. Each hat works out the centre by itself,
                // from the same start and with the same speed and turn, so the results agree and
                // the cross holds together. Aiming from the hats would pull it apart.
                float aim = ToAngle(BulletManager->PlayerPosition() - center);
                Direction = Mathf::MoveTowardsAngle(Direction, aim, kTurn);
                UpdateVelocity();
                center += Velocity / 60;
                // At 6 degrees a tick, 120 ticks make two full turns.
                Position = center + Rotate(offset, i * RotationSpeed);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 m_origin, m_startPos;
    };

    Routine Top() override {
        // Each place is halved when its hat is fired, so the arms reach 0.375 from the middle.
        constexpr float kReach = 0.75f;
        FireSpinningLine({-kReach, 0}, {kReach, 0}, 3);
        FireSpinningLine({0, -kReach}, {0, kReach}, 3);
        // Shorter than the 165 ticks of the hats, which hold their own copies of the points and
        // don't ask for the script.
        co_await Wait(60);
    }

private:
    void FireSpinningLine(Vector2 start, Vector2 end, int numBullets) {
        const float direction = AimDirection();
        for (int i = 0; i < numBullets; ++i) {
            Vector2 place = start + (end - start) * SubdivideRange(0, 1, numBullets, i);
            Fire(Absolute(direction), New<SpinningBullet>(Position, Position + place / 2));
        }
    }
};
CLASS(BulletCardinalHat1, Script);
