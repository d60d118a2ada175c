/*
 * Fires spores that waft, webs that come wave by wave, and spirals around a spot. The mushroom
 * scripts let everything go in one tick and leave the rest to the bullets, while the web and the
 * spiral scripts wait between their shots. Bullets that set ManualControl work out their own
 * Position each tick, from a base point kept apart from the swing or turn laid over it. Speeds are
 * in units a second and a tick is a sixtieth of one, hence the divisions by 60.
 */
#include "actors/AIBulletBank.h"
#include "bulletscript/BulletLite.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopDoer.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// What grows and creeps.
namespace {
void ReplayClip(const Bullet& bullet) {
    if (bullet.Projectile && bullet.Projectile->spriteAnimator()) bullet.Projectile->spriteAnimator()->Play();
}

const char* RandomSpore() { return Random::Value() <= 0.33f ? "spore1" : "spore2"; }

// Slows down, wafts about and sinks; now and then one wakes up and goes for the player.
class WaftBullet : public Bullet {
public:
    using Bullet::Bullet;

    Routine Top() override {
        constexpr int WaftLifeTime = 300, kSlowTicks = 150;
        // The chance is drawn anew on each tick: over 300 ticks, 1 - 0.9995^300 makes about 14 in
        // 100 bullets wake.
        constexpr float VerticalDriftVelocity = -0.5f, kWakeChance = 0.0005f;
        ChangeSpeed(0, kSlowTicks);
        co_await Wait(kSlowTicks);
        ManualControl = true;
        const float xPhase = Random::Range(0.0f, WaftXPeriod), yPhase = Random::Range(0.0f, WaftYPeriod);
        // Taking off the waft of the first tick keeps the bullet from jumping, since the loop adds
        // the same amount back at i = 0.
        Vector2 place = Position - Waft(xPhase, yPhase);
        for (int i = 0; i < WaftLifeTime; ++i) {
            if (IsOwnerAlive() && Random::Value() < kWakeChance) {
                ReplayClip(*this);
                co_await Wait(30);
                // Hands the movement back, or the new direction and speed would not move the
                // bullet. Returning here skips Vanish, so the 300 ticks no longer limit it.
                ManualControl = false;
                Direction = AimDirection();
                ChangeSpeed(9, 30);
                co_return;
            }
            place.y += VerticalDriftVelocity / 60;
            Position = place + Waft(xPhase + i / 60.0f, yPhase + i / 60.0f);
            co_await Wait(1);
        }
        Vanish();
    }

private:
    // Half a swing each, as the sine gets PI * time / period: x repeats after 6 seconds and y
    // after 2.
    static constexpr float WaftXPeriod = 3, WaftYPeriod = 1;

    static Vector2 Waft(float xTime, float yTime) {
        constexpr float WaftXMagnitude = 0.5f, WaftYMagnitude = 0.125f;
        return {WaftXMagnitude * Mathf::Sin(Mathf::PI * xTime / WaftXPeriod),
                WaftYMagnitude * Mathf::Sin(Mathf::PI * yTime / WaftYPeriod)};
    }
};

void FireFastSpores(Bullet& firer, int count, float newSpeed) {
    for (int i = 0; i < count; ++i) {
        Ref<Bullet> bullet = New<SpeedChangingBullet>(RandomSpore(), newSpeed, 75, 300);
        float direction = Bullet::RandomAngle();
        firer.Fire(Bullet::Absolute(direction), static_cast<float>(Random::Range(2, 16)), bullet);
        ReplayClip(*bullet);
    }
}
}  // namespace

struct MushroomGuyGiantWaft1 : Script {
    Routine Top() override {
        constexpr int NumWaftBullets = 50, NumFastBullets = 25;
        for (int i = 0; i < NumWaftBullets; ++i) {
            Ref<Bullet> bullet = New<WaftBullet>(RandomSpore());
            float direction = RandomAngle();
            Fire(Absolute(direction), static_cast<float>(Random::Range(2, 14)), bullet);
        }
        FireFastSpores(*this, NumFastBullets, 10.2f);
        return {};
    }
};
CLASS(MushroomGuyGiantWaft1, Script);

struct MushroomGuySmallWaft1 : Script {
    Routine Top() override {
        constexpr int NumWaftBullets = 30, NumFastBullets = 10;
        for (int i = 0; i < NumWaftBullets; ++i) {
            Ref<Bullet> bullet = New<WaftBullet>(RandomSpore());
            float direction = RandomAngle();
            Fire(Absolute(direction), Random::Range(1.2f, 6.0f), bullet);
        }
        FireFastSpores(*this, NumFastBullets, 9);
        return {};
    }
};
CLASS(MushroomGuySmallWaft1, Script);

// Spokes and sagging strands. The first spokes leave something sticky where they hit.
struct PhaseSpiderWeb1 : Script {
    class WebBullet : public DelayedBullet {
    public:
        WebBullet(int delayFrames, bool spawnGoop)
            : DelayedBullet(spawnGoop ? "web" : "default", delayFrames), m_spawnGoop(spawnGoop) {}

        void OnBulletDestruction(DestroyType destroyType, SpeculativeRigidbody*, bool) override {
            // A bullet that runs out in mid-air leaves nothing, and neither does one whose bank is
            // gone or has no goop to give.
            if (!m_spawnGoop || destroyType == DestroyType::DieInAir || !BulletBank()) return;
            auto* gooper = BulletBank()->GetComponent<GoopDoer>();
            if (!gooper || !gooper->goopDefinition) return;
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(gooper->goopDefinition)->AddGoopCircle(Position, 1.5f);
        }

    private:
        bool m_spawnGoop;
    };

    Routine Top() override {
        constexpr int NumWaves = 7, BulletsPerWave = 13, kWaveDelay = 7, kSpokeGap = 4;
        // Extra ticks of delay by place between two spokes: the middle bullet hangs back most, by
        // 5 ticks or 0.75 units at speed 9. Index 0 is the spoke itself and must stay 0, or the
        // strands would come off their spokes.
        constexpr int kSag[kSpokeGap] = {0, 3, 5, 3};
        constexpr float WebDegrees = 120, BulletSpeed = 9;
        const float start = AimDirection() - WebDegrees / 2;
        for (int wave = 0; wave < NumWaves; ++wave) {
            // Waves 1 and 4 are strands of 13 bullets; the others have one at i = 0, 4, 8 and 12,
            // about 37 degrees apart.
            const bool isStrand = wave % 3 == 1;
            for (int i = 0; i < BulletsPerWave; i += isStrand ? 1 : kSpokeGap)
                Fire(Absolute(start + i * WebDegrees / BulletsPerWave), BulletSpeed,
                     New<WebBullet>(kWaveDelay * wave + kSag[i % kSpokeGap], wave == 0));
            // Wave n is fired at tick 3n with a delay of 7n, so the waves set off 10 ticks or 1.5
            // units apart.
            co_await Wait(3);
        }
    }
};
CLASS(PhaseSpiderWeb1, Script);

// Spirals out from where the blob has been.
struct DungletSpinFire1 : Script {
    class RotatingBullet : public Bullet {
    public:
        explicit RotatingBullet(Vector2 origin) : m_origin(origin) {}

        Routine Top() override {
            constexpr int kLifetime = 300;
            constexpr float kTurn = 0.4f;
            ManualControl = true;
            // Both come from where the bullet starts, so it must not start on the origin itself,
            // where there is no angle; the script fires it 0.75 away.
            float distance = Vector2::Distance(m_origin, Position), angle = ToAngle(Position - m_origin);
            for (int i = 0; i < kLifetime; ++i) {
                // Over 300 ticks that is 120 degrees, while speed 7 carries the bullet 35 units
                // out.
                angle -= kTurn;
                distance += Speed / 60;
                Position = m_origin + DegreesToVector(angle, distance);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Vector2 m_origin;
    };

    Routine Top() override {
        constexpr int NumBullets = 100;
        for (int i = 0; i < NumBullets; ++i) {
            float direction = RandomAngle();
            Fire(Offset(0.75f, 0, direction), Absolute(direction), 7, New<RotatingBullet>(Position));
            co_await Wait(3);
        }
    }
};
CLASS(DungletSpinFire1, Script);
