/*
 * Scripts in which the rat throws aimed knives, lobs traps and swings a tail of bullets. The two
 * knife scripts share a base: Aim is called for each knife in order of index and shows a line,
 * CleanupReticles takes the lines away, and Throw fires along the angles that were kept. The trap
 * script picks a goal for each trap, and the bullet sets the trap down where it lands. The tail
 * script computes where each piece belongs; the pieces ask it every tick while it swings, and then
 * fly off by themselves.
 */
#include "actors/AIBulletBank.h"
#include "bosses/rat/RedudizaruzIvuController.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/LobbedBullet.h"
#include "bulletscript/bosses/PatternRoom.h"
#include "combat/shots/Projectile.h"
#include "core/IntVector2.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSlicedSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

using namespace Orvik::BulletScript;
using namespace Vector2Extensions;
using OrvikMathCollege::AbsAngleBetween;
using OrvikMathCollege::DegreesToVector;

// The great rat's knives, traps and tail. Angles are degrees.

static RedudizaruzIvuController* RatOf(const Bullet& pattern) {
    return pattern.BulletBank() ? pattern.BulletBank()->GetComponent<RedudizaruzIvuController>() : nullptr;
}

// Knives fly to where the player may be by then, if he runs in any of the eight directions. Lines show them before.
class RedudizaruzIvuDaggers : public Script {
public:
    // A pattern stopped between Aim and CleanupReticles would otherwise leave its lines in the
    // room.
    void OnForceEnded() override { CleanupReticles(); }

protected:
    static constexpr float DaggerSpeed = 60;

    // For a knife that is thrown so many ticks later; the last one of a wave is for a player who stands still.
    void Aim(int index, int numDaggers, int ticksLeft) {
        // Cuts the list to the knives before this one, so index 0 drops the angles of the last
        // wave. Indexes have to come in order from 0.
        m_angles.resize(index);
        float angle = index == numDaggers - 1 ? AimDirection() : PredictedAngle(index, ticksLeft);
        constexpr float kTooClose = 3;
        // Only angles that were kept count: after 10 degrees, 12 is dropped and 14 is kept. A
        // dropped knife leaves an empty entry, so the list still has one for each index.
        const bool isTaken = std::ranges::any_of(
            m_angles, [&](std::optional<float> other) { return other && AbsAngleBetween(*other, angle) < kTooClose; });
        m_angles.push_back(isTaken ? std::nullopt : std::optional(angle));
        if (!isTaken) ShowReticle(angle);
    }

    void Throw(float speed) {
        // The angles stay in the list, so a second call sends another volley the same way.
        for (std::optional<float> angle : m_angles)
            if (angle)
                Fire(Offset(DegreesToVector(*angle, 0.5f)), Absolute(*angle), speed, New<Bullet>("dagger", true));
    }

    void CleanupReticles() {
        for (GameObject* reticle : m_reticles)
            if (reticle) SpawnManager::Despawn(reticle);
        m_reticles.clear();
    }

private:
    // Two for each direction: for one who runs, and for one who runs fast.
    float PredictedAngle(int index, int ticksLeft) const {
        constexpr float kSpeed = 7, kFastSpeed = 8.15f;
        // Indexes 0 and 1 share the first direction, 14 and 15 the eighth; a larger one would run
        // past the eight. Normalizing makes a diagonal run as long as a straight one.
        const Vector2 direction = IntVector2::CardinalsAndOrdinals()[index / 2].ToVector2().Normalized();
        // The way he runs before the throw: 56 ticks at 7 units a second are 6.5 units. The time
        // of flight is left to GetPredictedPosition, which gets his velocity and the knife's
        // speed.
        const float way = (index % 2 ? kFastSpeed : kSpeed) * static_cast<float>(ticksLeft) / 60;
        const Vector2 goal = OrvikMathCollege::GetPredictedPosition(
            BulletManager->PlayerPosition() + direction * way, BulletManager->PlayerVelocity(), Position, DaggerSpeed);
        return ToAngle(goal - Position);
    }

    void ShowReticle(float angle) {
        constexpr float kNear = 2, kGaps = 3, kWidth = 5;
        const RedudizaruzIvuController* rat = RatOf(*this);
        // Without a rat or a prefab there is no line, but the knife still flies.
        GameObject* reticle = rat && rat->ReticleQuad ? SpawnManager::SpawnVFX(rat->ReticleQuad) : nullptr;
        if (!reticle) return;
        m_reticles.emplace_back(reticle);
        auto* line = reticle->GetComponent<spkSlicedSprite>();
        const Vector2 start = Position + DegreesToVector(angle, kNear);
        line->transform()->SetPosition({start.x, start.y, Position.y});
        line->transform()->SetLocalRotation(Quaternion::Euler(0, 0, angle));
        // The line begins 2 units out and is 3 shorter than the way, so it ends 1 unit before the
        // wall. A way of 20 gives 17 units, which is 272 at 16 to the unit.
        line->SetDimensions({(WayToWall(angle) - kGaps) * 16, kWidth});
        line->UpdateZDepth();
    }

    float WayToWall(float angle) const {
        constexpr float kFar = 60, kUsual = 20, kWallHeight = 6;
        const RoomHandler* room = PatternRoom::RoomOf(*this);
        Vector2 wall;
        // The rectangle leaves out the top 6 units of the room. With no room, or no edge met
        // within 60 units, the way counts as 20.
        const bool meetsWall =
            room && OrvikMathCollege::LineSegmentRectangleIntersection(
                        Position, Position + DegreesToVector(angle, kFar), room->area->UnitBottomLeft(),
                        room->area->UnitTopRight() - Vector2(0, kWallHeight), wall);
        return meetsWall ? Vector2::Distance(Position, wall) : kUsual;
    }

    std::vector<std::optional<float>> m_angles;  // of this wave; none for a knife that would follow another
    std::vector<Ref<GameObject>> m_reticles;
};
CLASS(RedudizaruzIvuDaggers, Script);

struct RedudizaruzIvuDaggers1 : RedudizaruzIvuDaggers {
    Routine Top() override {
        constexpr int NumWaves = 3, NumDaggersPerWave = 17, AimDelay = 1, VanishDelay = 15, FireDelay = 25;
        // Ticks from the first aim to the throw: 16 + 15 + 25 = 56. Each knife is told what is
        // left when it is aimed, 56 for the first and 41 for the sixteenth. A wait changed below
        // without this sum would make the prediction wrong.
        constexpr int kAttackTime = (NumDaggersPerWave - 1) * AimDelay + VanishDelay + FireDelay;
        co_await Wait(18);
        for (int wave = 0; wave < NumWaves; ++wave) {
            for (int i = 0; i < NumDaggersPerWave; ++i) {
                if (i > 0) co_await Wait(AimDelay);
                Aim(i, NumDaggersPerWave, kAttackTime - i * AimDelay);
            }
            co_await Wait(VanishDelay);
            CleanupReticles();
            co_await Wait(FireDelay);
            Throw(DaggerSpeed);
            co_await Wait(12);
            Throw(DaggerSpeed / 2);
            co_await Wait(24);
        }
    }
};
CLASS(RedudizaruzIvuDaggers1, RedudizaruzIvuDaggers);

struct RedudizaruzIvuQuickDaggers1 : RedudizaruzIvuDaggers {
    Routine Top() override {
        constexpr int NumDaggersPerWave = 4, AttackDelay = 26;
        // All four are aimed in one tick: three by prediction, in the first direction at both
        // speeds and in the second at the lower one, and the last straight at the player.
        for (int i = 0; i < NumDaggersPerWave; ++i) Aim(i, NumDaggersPerWave, AttackDelay);
        co_await Wait(AttackDelay);
        CleanupReticles();
        Throw(DaggerSpeed);
    }
};
CLASS(RedudizaruzIvuQuickDaggers1, RedudizaruzIvuDaggers);

// Traps all over the room, but for the grate.
struct RedudizaruzIvuMouseTraps1 : Script {
    static constexpr int FlightTime = 60, NumTraps = 10;

    class MouseTrapBullet : public LobbedBullet {
    public:
        MouseTrapBullet(Vector2 goalPos, GameObject* mouseTrapPrefab)
            : LobbedBullet("mousetrap", goalPos, FlightTime, 3.5f), m_mouseTrapPrefab(mouseTrapPrefab) {
            SuppressVfx = true;
        }

        Routine Top() override {
            TakeOff();
            co_await FlyUntil(FlightTime);
            // If the projectile is gone by the end of the flight, no trap is set.
            if (Projectile) Land(Projectile->specRigidbody()->UnitCenter());
            Vanish(true);
        }

    private:
        void Land(Vector2 place) const {
            // Taken off the landing place to get the trap's position: (10, 10) puts it at (9.2,
            // 8.8).
            constexpr Vector2 kMiddle(0.8f, 1.2f);
            GameObject* trap = GameObject::Instantiate(m_mouseTrapPrefab, Vector3(place - kMiddle));
            if (auto* body = trap->GetComponent<SpeculativeRigidbody>()) body->Initialize();
            if (auto* picture = trap->GetComponent<spkBaseSprite>()) picture->UpdateZDepth();
        }

        Ref<GameObject> m_mouseTrapPrefab;
    };

    Routine Top() override {
        constexpr float kWallHeight = 6;
        constexpr int kAside = 3;
        const RoomHandler* room = PatternRoom::RoomOf(*this);
        RedudizaruzIvuController* rat = RatOf(*this);
        // A random prefab is picked for each trap below, so an empty list has to end the script
        // here.
        if (!room || !rat || rat->MouseTraps.empty()) co_return;
        co_await Wait(56);
        s_cells.Shuffle(NumTraps);
        const Vector2 corner = room->area->UnitBottomLeft();
        // A cell is a tenth of the floor each way, without the top 6 units.
        const Vector2 size = (room->area->dimensions.ToVector2() - Vector2(0, kWallHeight)) / NumTraps;
        for (int i = 0; i < NumTraps; ++i) {
            Vector2 goal = s_cells.RandomPointIn(i, size);
            // The goal is still relative to the room's corner here. If it falls in this patch of 6
            // by 6, a new point is drawn in the same cell and moved by three cells along one axis.
            if (IsWithin(goal, {15, 9}, {21, 15})) {
                const bool isSideways = OrvikUtility::RandomBool();
                const float way = static_cast<float>(kAside * OrvikUtility::RandomSign());
                goal =
                    s_cells.RandomPointIn(i, size) + (isSideways ? Vector2(way * size.x, 0) : Vector2(0, way * size.y));
            }
            goal += corner;
            Fire(Absolute(ToAngle(goal - Position)),
                 New<MouseTrapBullet>(goal, OrvikUtility::RandomElement(rat->MouseTraps)));
            co_await Wait(2);
        }
    }

private:
    // One object for all runs of this script; each run shuffles it before use.
    static inline PatternRoom::ScatteredCells s_cells;
};
CLASS(RedudizaruzIvuMouseTraps1, Script);

// The tail grows, swings round faster and faster, and is flung at the player.
struct RedudizaruzIvuTail1 : Script {
    static constexpr int NumBullets = 33, SpawnDelay = 3, FlashTime = 45;
    static constexpr float RotationSpeed = -360;  // in the end

    // Stays where a piece of the tail has left it.
    class SubtailBullet : public Bullet {
    public:
        explicit SubtailBullet(RedudizaruzIvuTail1* parentScript) : Bullet({}, true), m_parentScript(parentScript) {}

        Routine Top() override {
            while (m_parentScript->IsSwinging()) co_await Wait(1);
            Vanish();
        }

    private:
        Ref<RedudizaruzIvuTail1> m_parentScript;
    };

    class TailBullet : public Bullet {
    public:
        TailBullet(RedudizaruzIvuTail1* parentScript, int index)
            : Bullet("tail", true), m_parentScript(parentScript), m_index(index) {}

        Routine Top() override {
            ManualControl = true;
            SetIsPartOfTail(true);
            while (m_parentScript->IsSwinging()) {
                // The pattern's tick is used, not the bullet's own, so pieces fired at different
                // times lie on one curve.
                Position = m_parentScript->GetPosition(m_index, m_parentScript->Tick);
                // Once the tell begins, countdowns stand still and no more bullets are left
                // behind.
                if (m_parentScript->ShouldTell)
                    Flash();
                else
                    CountDown();
                co_await Wait(1);
            }
            Release();
        }

        // It flashes, and leaves a bullet there.
        void SpawnBullet() {
            // A countdown of -1 is idle; while one is running, a further call is ignored.
            if (m_spawnCountdown >= 0 || !Projectile) return;
            m_spawnCountdown = FlashTime;
            Flash();
        }

    private:
        void SetIsPartOfTail(bool isPart) const {
            if (!Projectile) return;
            // In the tail a piece passes walls and survives its hits; on release both are turned
            // back.
            Projectile->specRigidbody()->CollideWithTileMap = !isPart;
            Projectile->BulletScriptSettings.surviveRigidbodyCollisions = isPart;
        }
        void Flash() const {
            if (Projectile && Projectile->spriteAnimator()) Projectile->spriteAnimator()->Play();
        }
        void StopFlashing() const {
            if (Projectile && Projectile->spriteAnimator()) Projectile->spriteAnimator()->StopAndResetFrameToDefault();
        }

        void CountDown() {
            // The test for idle comes first, so -1 does not go on falling. From 45, the counter
            // reaches 0 on the 45th call, and the bullet is left then.
            if (m_spawnCountdown < 0 || --m_spawnCountdown > 0) return;
            m_spawnCountdown = -1;
            Fire(New<SubtailBullet>(m_parentScript));
            StopFlashing();
        }

        void Release() {
            constexpr float kSpeed = 20, kSpeedSpread = 2, kSpread = 15;
            Speed = kSpeed + Random::Range(-kSpeedSpread, kSpeedSpread);
            Direction = m_parentScript->FireAngle + Random::Range(-kSpread, kSpread);
            StopFlashing();
            if (GameManager::HasInstance())
                Audio::Post("Play_BOSS_Rat_Tail_Whip_01", GameManager::Instance()->gameObject());
            // From here Speed and Direction move the piece, so both are set before this.
            ManualControl = false;
            SetIsPartOfTail(false);
        }

        Ref<RedudizaruzIvuTail1> m_parentScript;
        int m_index;
        int m_spawnCountdown = -1;
    };

    bool ShouldTell = false;
    bool Done = false;
    float FireAngle = 0;

    bool IsSwinging() const { return !Destroyed && !IsEnded() && !Done; }

    // It hangs straight down at first; the farther it swings, the more it bends and stretches.
    Vector2 GetPosition(int index, int tick) const {
        constexpr int kFullSpeedTick = 120;
        constexpr float kStart = -90;
        const float seconds = static_cast<float>(tick) / 60;
        // Both branches meet at tick 120: -90 * 2 * 2 is -360, and the first has by then reached
        // the 360 degrees a second that the second keeps. Neither place nor speed jumps.
        const float turn = Tick <= kFullSpeedTick
                               ? kStart * seconds * seconds
                               : -360 + RotationSpeed / 60 * static_cast<float>(tick - kFullSpeedTick);
        const float angle = kStart + turn;
        const float swing = AbsAngleBetween(angle, kStart);
        // The last piece, index 32, is 17 units out while the tail hangs and 25 once it is 70
        // degrees away. From 120 degrees on, each piece is turned 3 degrees further than the one
        // before it, 96 in all for the last.
        const float spacing = 0.5f + 0.25f * std::min(swing / 70, 1.0f);
        const float bend = 3 * std::min(swing / 120, 1.0f);
        const float place = static_cast<float>(index);
        return Position + DegreesToVector(angle + bend * place, spacing * place + 1);
    }

    Routine Top() override {
        constexpr int kMiddle = NumBullets / 2, kTellStep = 166, kLastStep = kTellStep + 61;
        EndOnBlank = true;
        co_await Wait(10);
        for (int i = 0; i < NumBullets; ++i) {
            Fire(Offset::OverridePosition(GetPosition(i, Tick + 1)), New<TailBullet>(this, i));
            // The first piece comes alone, the others in pairs 3 ticks apart, while the tail is
            // already turning.
            if (i % 2 == 0) co_await Wait(SpawnDelay);
        }
        float angle = 0;
        for (int step = 0; step < kLastStep; ++step) {
            angle = ToAngle(GetPosition(kMiddle, Tick) - Position);
            // Let go 45 degrees before the player's direction, the middle piece flies at right
            // angles to its radius and crosses the line from rat to player: from 10 units out, it
            // does so at about 14. If the angle does not fit in time, the loop runs out and the
            // tail is flung all the same.
            if (step > kTellStep + 1 && AbsAngleBetween(angle, AimDirection() + 45) < 10) break;
            if (step == kTellStep) ShouldTell = true;
            co_await Wait(1);
        }
        // No wait parts these two lines, so a piece that sees the flag finds the angle too. The
        // tail turns clockwise, hence 90 degrees less.
        Done = true;
        FireAngle = angle - 90;
    }
};
CLASS(RedudizaruzIvuTail1, Script);
