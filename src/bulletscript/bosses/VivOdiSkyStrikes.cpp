/*
 * Runs three attacks of the dragon: a searching light in a darkened room, boulders scattered over
 * a strip, and two waves of rockets. Each looks up the VivOdiController first and fires nothing
 * without it. The light script changes state outside itself, namely the room's darkness, the
 * dragon's Spotlight fields and a flag on the floor, so its normal and its forced end both go
 * through EndDarkness. The other two work out target points and hand them to FireRocket.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bosses/dragon/VivOdiController.h"
#include "bulletscript/bosses/VivOdiRoom.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/SkyRocket.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

using namespace Orvik::BulletScript;

// The dragon: what it does with the room's light and sky.

// A light searches for the player in the dark. Whoever stands in it is shot at.
struct VivOdiSpotlight1 : Script {
    static constexpr int ChaseTime = 480;

    // Swings out to one side, the slower the further.
    class ArcBullet : public Bullet {
    public:
        ArcBullet(Vector2 target, float t) : Bullet("triangle"), m_target(target), m_t(t) {}

        Routine Top() override {
            constexpr float kBulge = 8;
            // The ticks to the target, less one: distance 10 at speed 10 gives 59.
            const float time = Vector2::Distance(Position, m_target) / Speed * 60 - 1;
            const Vector2 bulge =
                Rotate((m_target - Position).Normalized(), 90) * (OrvikUtility::RandomSign() * kBulge * (1 - m_t));
            ManualControl = true;
            Vector2 truePosition = Position, lastPosition = Position;
            for (int i = 0; i < time; ++i) {
                UpdateVelocity();
                truePosition += Velocity / 60;
                lastPosition = Position;
                // The sine is zero at both ends, so the bullet swings out and is back on its line
                // near the target. With m_t at 0.25 the speed is 9.5 and the swing 8 * 0.75 = 6.
                Position = truePosition + bulge * Mathf::Sin(Mathf::PI * Tick / time);
                co_await Wait(1);
            }
            // The last step, sideways part included, becomes the new speed and direction, so
            // normal flight goes on from here without a kink.
            const Vector2 step = Position - lastPosition;
            Speed = step.Magnitude() * 60;
            Direction = ToAngle(step);
            ManualControl = false;
        }

    private:
        Vector2 m_target;
        float m_t;  // from 0, the slowest, to 1
    };

    Routine Top() override {
        constexpr int kDarkeningTime = 30;
        m_dragon = VivOdiRoom::DragonOf(*this);
        // Stops before anything is changed, so a forced end finds m_dragon null and undoes
        // nothing.
        if (!m_dragon) co_return;
        SetPreventsPlayerLight(true);
        PatternRoom::RoomOf(*this)->BecomeTerrifyingDarkRoom(0.5f, 0.1f, 1, "Play_ENM_darken_world_01");
        m_dragon->HandleDarkRoomEffects(true, 3);
        co_await Wait(kDarkeningTime);

        m_dragon->SpotlightPos = Vector2(m_dragon->transform()->Position()) + Vector2(4, 1);
        m_dragon->SpotlightSpeed = 8;
        m_dragon->SpotlightSmoothTime = 0.2f;
        m_dragon->SpotlightVelocity = {};
        m_dragon->SpotlightEnabled = true;
        StartTask(UpdateSpotlightShrink());
        // Tick has been running during the darkening, so about 450 ticks of chase are left. Shots
        // come four ticks apart while the player is lit; otherwise the test is made each tick.
        while (Tick < ChaseTime) {
            if (Chase()) co_await Wait(3);
            co_await Wait(1);
        }
        EndDarkness();
        co_await Wait(kDarkeningTime);
    }

    void OnForceEnded() override {
        if (m_dragon) EndDarkness();
    }

private:
    // True when it has found the player and fired.
    bool Chase() {
        const Vector2 player = BulletManager->PlayerPosition();
        const float distance = Vector2::Distance(player, m_dragon->SpotlightPos);
        // The further away the player, the faster the light: 6 at distance 3, 10 at 6.5, 14 at 10.
        // Set before the test below, so that it also catches up while it misses him.
        m_dragon->SpotlightSpeed = Mathf::Lerp(6, 14, (distance - 3) / 7);
        if (distance > m_dragon->SpotlightRadius) return false;
        const float t = Random::Value(), speed = Mathf::Lerp(8, 14, t);
        const Vector2 target = OrvikUtility::RandomBool() ? player : GetPredictedTargetPositionExact(1, speed);
        Fire(Absolute(ToAngle(target - Position)), speed, New<ArcBullet>(target, t));
        return true;
    }

    // The light opens in the beginning, and closes in the end.
    Routine UpdateSpotlightShrink() {
        constexpr int kTime = 9;
        const int start = Tick;
        while (Tick < ChaseTime) {
            // Opens from 0 to 1 in nine ticks. From tick 471 on it falls from 8/9 to 0, which it
            // reaches at 479, the last tick of the loop.
            if (Tick - start <= kTime)
                m_dragon->SpotlightShrink = (Tick - start) / static_cast<float>(kTime);
            else if (Tick >= ChaseTime - kTime)
                m_dragon->SpotlightShrink = (ChaseTime - 1 - Tick) / static_cast<float>(kTime);
            co_await Wait(1);
        }
    }

    void EndDarkness() {
        m_dragon->SpotlightEnabled = false;
        PatternRoom::RoomOf(*this)->EndTerrifyingDarkRoom(0.5f, 0.1f, 1, "Play_ENM_lighten_world_01");
        m_dragon->HandleDarkRoomEffects(false, 3);
        // Started on the GameManager, since after a forced end this script can't wait any longer.
        // The routine is static and needs nothing of the script.
        if (GameManager::HasInstance()) GameManager::Instance()->StartRoutine(GiveLightBack());
    }

    // Once it is bright, since he shines in what is left of the dark. Other rooms of the floor may be dark, too.
    static FreeRoutine GiveLightBack() {
        co_await Seconds(0.5f);
        SetPreventsPlayerLight(false);
    }

    static void SetPreventsPlayerLight(bool value) {
        if (Dungeon* floor = GameManager::Instance()->Dungeon()) floor->PreventPlayerLightInDarkTerrifyingRooms = value;
    }

    Ref<VivOdiController> m_dragon;
};
CLASS(VivOdiSpotlight1, Script);

// Whatever falls from the sky starts from the dragon, which it doesn't hurt.
static void FireRocket(const Bullet& pattern, GameObject* skyRocket, Vector2 target) {
    GameObject* rocket = skyRocket ? SpawnManager::SpawnProjectile(skyRocket, pattern.Position, {}, true) : nullptr;
    if (!rocket) return;
    auto* strike = rocket->GetComponent<SkyRocket>();
    strike->TargetVector2 = target;
    // Lowers the object by the height of its picture, so that the picture and not the object's
    // origin appears where the pattern is.
    if (const auto* picture = rocket->GetComponentInChildren<spkBaseSprite>())
        rocket->transform()->SetPosition(rocket->transform()->Position() -
                                         Vector3(0, picture->transform()->LocalPosition().y, 0));
    if (!strike->ExplosionData) return;
    auto& spared = strike->ExplosionData->ignoreList;  // of all that were made from the template
    // The bank is used unchecked: callers come here only after DragonOf has found a controller,
    // for which it needs a bank.
    const Ref<SpeculativeRigidbody> dragon = pattern.BulletBank()->specRigidbody();
    // Without this search the shared list would grow by one entry with each rocket.
    if (std::ranges::find(spared, dragon) == spared.end()) spared.push_back(dragon);
}

struct VivOdiRoar1 : Script {
    int NumRockets = 3;
    static inline PatternRoom::ScatteredCells s_cells;

    Routine Top() override {
        constexpr Vector2 kCorner(2, 21), kSize(32, 6);
        Ref<VivOdiController> dragon = VivOdiRoom::DragonOf(*this);
        if (!dragon) co_return;
        const Vector2 corner = PatternRoom::CornerOf(*this) + kCorner;
        s_cells.Shuffle(NumRockets);
        for (int i = 0; i < NumRockets; ++i) {
            // With three rockets a cell measures about 10.7 by 2.
            FireRocket(*this, dragon->skyBoulder, corner + s_cells.RandomPointIn(i, kSize / NumRockets));
            co_await Wait(10);
        }
    }
};
CLASS(VivOdiRoar1, Script);
WORLD_STATIC(VivOdiRoar1::s_cells);

// Two waves roll across the room, the second one through the gaps of the first.
struct VivOdiGrenade1 : Script {
    int NumRockets = 11;
    float Magnitude = 4.5f;

    Routine Top() override {
        const bool reverse = OrvikUtility::RandomBool();
        StartTask(FireWave(reverse, false, 0));
        co_await Wait(75);
        StartTask(FireWave(reverse, true, 0.25f));
        co_await Wait(120);
    }

private:
    Routine FireWave(bool reverse, bool offset, float sinOffset) {
        constexpr Vector2 kStart(1, 25.5f);
        constexpr float kWidth = 34, kPeriods = 1.25f;
        Ref<VivOdiController> dragon = VivOdiRoom::DragonOf(*this);
        if (!dragon) co_return;
        const Vector2 start = PatternRoom::CornerOf(*this) + kStart;
        // The second wave has ten columns instead of eleven and stands half a step aside: at 1.7
        // and 5.1, between 0, 3.4 and 6.8.
        for (int i = 0; i < NumRockets - offset; ++i) {
            const float way = (i + (offset ? 0.5f : 0)) / (NumRockets - 1);
            const float x = kWidth * (reverse ? 1 - way : way);
            // In the first wave the height is 0 at the start, 4.5 at way 0.2 and 0 again at 0.4.
            const float height = Mathf::Sin((2 * kPeriods * way + sinOffset) * Mathf::PI) * Magnitude;
            FireBoth(dragon, start + Vector2(x, 0), height);
            // Near a crossing both mirrored rockets land close to the middle line, so another pair
            // covers the outer edges. In the first wave this happens at i = 0, 4 and 8; in the
            // second the height stays above 1.7, so it never does.
            if (std::abs(height) < 1) FireBoth(dragon, start + Vector2(x, 0), Magnitude);
            co_await Wait(15);
        }
    }

    void FireBoth(const VivOdiController* dragon, Vector2 middle, float height) const {
        FireRocket(*this, dragon->skyRocket, middle + Vector2(0, height));
        FireRocket(*this, dragon->skyRocket, middle - Vector2(0, height));
    }
};
CLASS(VivOdiGrenade1, Script);
