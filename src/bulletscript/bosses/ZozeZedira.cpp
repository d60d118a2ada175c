/*
 * Ring and stream patterns, and two mine attacks built on one base class. The base script throws
 * the mines, sprays while they are out and takes back those that still live; its subclasses choose
 * the radius, the kind of mine bullet and, through that bullet's SetOff, how the landed enemy
 * moves. Script and mine bullets share a Mines object: the bullets enter what they spawned, and
 * the script reads that list and can raise a flag that stops further landings. Both ways of
 * ending, running out and being forced, have to release the goop circle registered at the start.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/CircleRoomBehavior.h"
#include "ai/WaitThenChargeBehavior.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/LobbedBullet.h"
#include "bulletscript/WindBullet.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileTrailRendererController.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

using namespace Orvik::BulletScript;

// The great bell, which throws mines.

// Two opposite streams that turn.
struct ZozeZediraBong1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 90;
        constexpr float kTurn = 9.75f;
        const float start = RandomAngle();
        // Each tick adds two bullets half a circle apart and 9.75 degrees further on, so the 90
        // ticks make about 2.4 turns.
        for (int i = 0; i < NumBullets; ++i) {
            for (float side : {0.0f, 180.0f}) {
                auto bullet = New<Bullet>();
                Fire(Absolute(start + kTurn * i + side), 12, bullet);
                if (bullet->Projectile) bullet->Projectile->IgnoreTileCollisionsFor(0.4f);
            }
            co_await Wait(1);
        }
    }
};
CLASS(ZozeZediraBong1, Script);

// A ring that grows faster and faster.
struct ZozeZediraBurst1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 23;
        // One variance serves the whole ring, so it stays round, and it moves both speeds: with -2
        // the ring goes from 4 to 14.
        const float start = RandomAngle(), variance = Random::Range(-3.0f, 3.0f);
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 6 + variance,
                 New<SpeedChangingBullet>(16 + variance, 60));
        return {};
    }
};
CLASS(ZozeZediraBurst1, Script);

// Rings that the wind carries off, to one side and the other.
struct ZozeZediraShoot1 : Script {
    Routine Top() override {
        constexpr int NumBursts = 5, NumBullets = 36;
        int sign = OrvikUtility::RandomSign();
        for (int burst = 0; burst < NumBursts; ++burst, sign = -sign) {
            // With sign 1 the drift points at 180 degrees, with -1 at 0, give or take 25.
            const float drift = Random::Range(-25.0f, 25.0f) + 90.0f * static_cast<float>(sign) + 90;
            const float start = RandomAngle();
            for (int i = 0; i < NumBullets; ++i)
                Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 8,
                     New<WindBullet>(OrvikMathCollege::DegreesToVector(drift, 4)));
            co_await Wait(30);
        }
    }
};
CLASS(ZozeZediraShoot1, Script);

// Waves that come back once from the walls.
struct ZozeZediraSoundWaves1 : Script {
    class ReflectBullet : public Bullet {
    public:
        ReflectBullet() : Bullet("bounce") {}

        Routine Top() override {
            if (Projectile) {
                // The listener is bound to this bullet, so it must be removed before the bullet
                // goes; Reflect and OnBulletDestruction both see to that.
                Projectile->specRigidbody()->OnTileCollision.Add<&ReflectBullet::OnTileCollision>(this);
                Projectile->BulletScriptSettings.surviveTileCollisions = true;
            }
            // A negative count means that no wall has been met. Reflect may run from the collision
            // callback between two ticks, and the loop notices it on its next turn.
            while (m_ticksLeft < 0) {
                if (ManualControl) {  // it has met something else that is as high as a wall
                    Reflect();
                    ManualControl = false;
                }
                co_await Wait(1);
            }
            co_await Wait(m_ticksLeft);
            Vanish();
        }

        void OnTileCollision(CollisionData*) { Reflect(); }

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override { StopListening(); }

    private:
        void Reflect() {
            constexpr float kSpeed = 8, kSpread = 10, kLifeAfter = 1.5f;
            Speed = kSpeed;
            Direction += 180 + Random::Range(-kSpread, kSpread);
            Velocity = OrvikMathCollege::DegreesToVector(Direction, kSpeed);
            PhysicsEngine::PostSliceVelocity = Velocity;
            // The way back takes 1.5 times the ticks of the way out, at 8 instead of 12: a wall
            // met on tick 40 leaves 60, and 12 * 40 equals 8 * 60. So the bullet vanishes about as
            // far from the wall as it started.
            m_ticksLeft = static_cast<int>(static_cast<float>(Tick) * kLifeAfter);
            if (!Projectile) return;
            if (Projectile->TrailRendererController) Projectile->TrailRendererController->Stop();
            // From here on the next wall ends it; this is what limits it to one reflection.
            Projectile->BulletScriptSettings.surviveTileCollisions = false;
            StopListening();
        }
        void StopListening() {
            if (Projectile && Projectile->specRigidbody())
                Projectile->specRigidbody()->OnTileCollision.Remove<&ReflectBullet::OnTileCollision>(this);
        }

        int m_ticksLeft = -1;  // once it has turned back
    };

    Routine Top() override {
        constexpr int NumWaves = 5, NumBullets = 18;
        for (int wave = 0; wave < NumWaves; ++wave) {
            co_await Wait(33);
            const int count = wave == NumWaves - 1 ? NumBullets / 2 : NumBullets;
            const float start = RandomAngle();
            for (int i = 0; i < count; ++i) Fire(Absolute(SubdivideCircle(start, count, i)), 12, New<ReflectBullet>());
            co_await Wait(12);
        }
    }
};
CLASS(ZozeZediraSoundWaves1, Script);

// --- Mines ---

namespace {
// Owned jointly by the script and its mine bullets, so a bullet that lands after the script has
// gone still finds the flag and the list.
struct Mines {
    std::vector<Ref<AIActor>> out;
    bool areCalledBack = false;
};

// Gets up where it lands, and is one of the room's enemies then.
class ZozeZediraMineBullet : public LobbedBullet {
public:
    ZozeZediraMineBullet(Vector2 goalPos, std::shared_ptr<Mines> spawnedActors)
        : LobbedBullet("mine", goalPos, FlightTime, 3.5f), m_spawnedActors(std::move(spawnedActors)) {}

    Routine Top() override {
        TakeOff();
        co_await FlyUntil(FlightTime);
        // Land returns null when nothing may be spawned, and the bullet vanishes either way. The
        // check for a first movement behaviour is what lets each SetOff use MovementBehaviors[0]
        // without asking.
        if (AIActor* mine = Land()) {
            m_spawnedActors->out.emplace_back(mine);
            if (mine->behaviorSpeculator() && !mine->behaviorSpeculator()->MovementBehaviors.empty()) SetOff(*mine);
        }
        Vanish();
    }

protected:
    virtual void SetOff(AIActor& mine) = 0;

private:
    static constexpr int FlightTime = 60;
    static constexpr const char* EnemyGuid = "566ecca5f3b04945ac6ce1f26dedbf4f";

    AIActor* Land() const {
        const AIActor* boss = BulletBank() ? BulletBank()->aiActor() : nullptr;
        if (!boss || !Projectile || m_spawnedActors->areCalledBack) return nullptr;
        return AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(EnemyGuid), Projectile->specRigidbody()->UnitBottomLeft(),
                              boss->parentRoom, true, AIActor::AwakenAnimationType::Awaken, true);
    }

    std::shared_ptr<Mines> m_spawnedActors;
};

// Throws mines to both sides, sprays while they are out, and takes those back that are left.
class ZozeZediraMines : public Script {
public:
    Routine Top() override {
        constexpr int kSprays = 19, kPause = 21;
        AIActor* boss = BulletBank() ? BulletBank()->aiActor() : nullptr;
        if (!boss) co_return;
        // Above half health 9 mines are thrown, otherwise 12; the count is fixed before the first
        // throw.
        const int mines = boss->healthHaver()->GetCurrentHealthPercentage() > 0.5f ? 9 : 12;
        m_goop = DeadlyDeadlyGoopManager::RegisterUngoopableCircle(boss->specRigidbody()->UnitCenter(), 2);
        co_await Wait(72);
        const Vector2 center = boss->parentRoom->area->UnitCenter();
        for (int i = 0; i < mines; ++i) {
            const float angle = Random::Range(-60.0f, 60.0f) + (i % 2 ? 180.0f : 0.0f);
            const Vector2 goal = center + OrvikMathCollege::DegreesToVector(angle, RadiusOf(i));
            Fire(Absolute(angle), CreateMine(i, goal, m_mines));
            co_await Wait(kPause);
        }
        // With the 21 ticks after the last throw this makes 84, so the mines, which fly for 60,
        // have landed before the first spray.
        co_await Wait(63);
        for (int i = 0; i < kSprays; ++i) {
            SprayTo(i % 2 ? 180.0f : 0.0f);
            co_await Wait(kPause);
        }
        // The loop is suspended between mines while it holds iterators into the list, so nothing
        // may be added meanwhile. That holds because the last landing is long past by now.
        for (const Ref<AIActor>& mine : m_mines->out)
            if (TakeBack(mine)) co_await Wait(3);
        ReleaseGoop();
    }

    // A bell that breaks off leaves none behind. When it goes with its floor, they do so by themselves.
    void OnForceEnded() override {
        ReleaseGoop();
        // Raised before the return below, so that bullets still in flight learn of it in either
        // case and spawn nothing when they land.
        m_mines->areCalledBack = true;
        if (!BulletBank() || BulletBank()->IsDestroyed()) return;
        for (AIActor* mine : m_mines->out) TakeBack(mine);
    }

protected:
    virtual float RadiusOf(int index) const = 0;
    virtual Ref<Bullet> CreateMine(int index, Vector2 goal, const std::shared_ptr<Mines>& spawned) const = 0;

private:
    // Only if the player is on this side, and not always.
    void SprayTo(float side) {
        constexpr int BulletsPerSpray = 5;
        constexpr float kSweep = 50;
        const float aim = Vector2Extensions::ToAngle(BulletManager->PlayerPosition() - Position);
        // An aim of 30 is 30 degrees from side 0 and 150 from side 180, so only the first may
        // fire; straight up, at 90, neither does. The coin is tossed only when the side fits.
        if (OrvikMathCollege::AbsAngleBetween(side, aim) >= 90 || !OrvikUtility::RandomBool()) return;
        for (int i = 0; i < BulletsPerSpray; ++i)
            Fire(Absolute(SubdivideArc(aim - kSweep / 2, kSweep, BulletsPerSpray, i)), 12);
    }

    // Whether it was still there.
    static bool TakeBack(AIActor* mine) {
        if (!mine || !mine->healthHaver()->IsAlive()) return false;
        // The component goes before the damage, since it is the death that follows which would set
        // it off.
        if (auto* explosion = mine->GetComponent<ExplodeOnDeath>()) GameObject::Destroy(explosion);
        mine->healthHaver()->ApplyDamage(1e10f, {}, "Claymore Death", CoreDamageTypes::None,
                                         DamageCategory::Unstoppable);
        return true;
    }

    void ReleaseGoop() {
        // The exchange leaves -1 behind, so a second call, from OnForceEnded after Top has
        // released the circle, does nothing.
        if (m_goop >= 0) DeadlyDeadlyGoopManager::DeregisterUngoopableCircle(std::exchange(m_goop, -1));
    }

    int m_goop = -1;  // the circle about the boss that stays dry
    std::shared_ptr<Mines> m_mines = std::make_shared<Mines>();
};
}  // namespace
CLASS(ZozeZediraMines, Script);

// They run round the room, on three rings.
struct ZozeZediraMineCircle1 : ZozeZediraMines {
    class MineBullet : public ZozeZediraMineBullet {
    public:
        MineBullet(float radius, Vector2 goalPos, std::shared_ptr<Mines> spawnedActors)
            : ZozeZediraMineBullet(goalPos, std::move(spawnedActors)), m_radius(radius) {}

    protected:
        void SetOff(AIActor& mine) override {
            constexpr float EnemyAngularSpeed = 30, EnemyAngularSpeedDelta = 5;
            if (auto* circle = As<CircleRoomBehavior>(mine.behaviorSpeculator()->MovementBehaviors[0].Get())) {
                circle->Radius = m_radius;
                // The middle ring, 9, runs against the other two. Comparing floats for equality
                // works here because m_radius is an unchanged copy from the same array.
                circle->Direction = m_radius == CircleRadii[1] ? -1 : 1;
            }
            const float speed = EnemyAngularSpeed + Random::Range(-EnemyAngularSpeedDelta, EnemyAngularSpeedDelta);
            // Degrees per second become a speed along the ring: 30 at radius 9 gives 30 * 0.01745
            // * 9, about 4.7, and at radius 14 about 7.3. So the rings go round at about the same
            // rate.
            mine.MovementSpeed = speed * Mathf::Deg2Rad * m_radius;
        }

    private:
        float m_radius;
    };

protected:
    static constexpr std::array<float, 3> CircleRadii{4, 9, 14};

    // Three radii in turn meet two sides in turn, so six mines fill every pairing; 9 mines put 3
    // on each ring, and 12 put 4.
    float RadiusOf(int index) const override { return CircleRadii[index % CircleRadii.size()]; }
    Ref<Bullet> CreateMine(int index, Vector2 goal, const std::shared_ptr<Mines>& spawned) const override {
        return New<MineBullet>(RadiusOf(index), goal, spawned);
    }
};
CLASS(ZozeZediraMineCircle1, ZozeZediraMines);

// They wait, and charge one after another.
struct ZozeZediraMineSeeking1 : ZozeZediraMines {
    class MineBullet : public ZozeZediraMineBullet {
    public:
        MineBullet(Vector2 goalPos, std::shared_ptr<Mines> spawnedActors, int index)
            : ZozeZediraMineBullet(goalPos, std::move(spawnedActors)), m_index(index) {}

    protected:
        void SetOff(AIActor& mine) override {
            constexpr float kFirst = 3.15f, kNext = 0.35f;
            auto charge = New<WaitThenChargeBehavior>();
            // Mines land 21 ticks apart in order of index, and each waits 0.35 longer than the one
            // before, so the charges are spread wider than the landings. Index 8 waits 3.15 + 2.8
            // = 5.95.
            charge->Delay = kFirst + kNext * static_cast<float>(m_index);
            mine.behaviorSpeculator()->MovementBehaviors[0] = charge;
        }

    private:
        int m_index;
    };

protected:
    static constexpr float CircleRadius = 14;

    float RadiusOf(int) const override { return CircleRadius; }
    Ref<Bullet> CreateMine(int index, Vector2 goal, const std::shared_ptr<Mines>& spawned) const override {
        return New<MineBullet>(goal, spawned, index);
    }
};
CLASS(ZozeZediraMineSeeking1, ZozeZediraMines);
