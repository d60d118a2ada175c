// Projectiles whose path has a shape of its own, without a target. Distances are units, times seconds.
#include <numbers>

#include "actors/GameActor.h"
#include "combat/shots/SwingingProjectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

CLASS(SwingingProjectile, Projectile);

namespace {
constexpr float kTurn = 2 * std::numbers::pi_v<float>;

// Snakes along its line.
class WaveProjectile : public SwingingProjectile {
public:
    float amplitude = 1;
    float frequency = 2;  // waves a second

    bool IsSwinging() const override { return true; }

protected:
    void Move() override {
        ElapsedTime += LocalDeltaTime();
        float side = Mathf::Cos(ElapsedTime * kTurn * frequency) * frequency * amplitude * kTurn;
        specRigidbody()->Velocity =
            transform()->Right() * baseData.speed + transform()->Up() * (Inverted ? -side : side);
    }
};
CLASS(WaveProjectile, SwingingProjectile, amplitude, frequency);

// Swings out and back to its line, where it meets its twin.
class ConvergeProjectile : public SwingingProjectile {
public:
    float convergeDistance = 10;
    float amplitude = 1;

    bool IsSwinging() const override { return ElapsedTime < convergeDistance / baseData.speed; }

protected:
    void Move() override {
        ElapsedTime += OrvikTime::DeltaTime();
        if (IsSwinging()) {
            float frequency = baseData.speed / (2 * convergeDistance);
            float side = Mathf::Cos(ElapsedTime * kTurn * frequency) * frequency * amplitude * kTurn;
            Vector2 velocity = transform()->Right() * baseData.speed + transform()->Up() * (Inverted ? -side : side);
            Direction = velocity.Normalized();  // in which it goes on
            Speed = velocity.Magnitude();
        }
        LastVelocity = specRigidbody()->Velocity = Direction * Speed;
    }
};
CLASS(ConvergeProjectile, SwingingProjectile, convergeDistance, amplitude);

// Is carried along by its owner's movement.
class MomentumProjectile : public Projectile {
public:
    float momentumFraction = 0.35f;

    void WhenStarted() override {
        Projectile::WhenStarted();
        const SpeculativeRigidbody* body = Owner() ? Owner()->specRigidbody() : nullptr;
        if (body)
            Direction =
                (Direction.Normalized() * (1 - momentumFraction) + body->Velocity.Normalized() * momentumFraction)
                    .Normalized();
    }
};
CLASS(MomentumProjectile, Projectile, momentumFraction);

// Comes from where it would have ended, back to the gun.
class TachyonProjectile : public Projectile {
public:
    VFXPool SpawnVFX;  // at the far end

    void WhenStarted() override {
        Projectile::WhenStarted();
        Vector2 start = specRigidbody()->UnitCenter();
        m_room = GetAbsoluteRoom(start);
        Vector2 end = FindExpectedEndPoint(start);
        baseData.range = Vector2::Distance(end, transform()->Position());
        Vector2 wayBack = specRigidbody()->Position().UnitPosition() - end;
        transform()->SetPosition(ToVector3ZisY(end));
        specRigidbody()->Reinitialize();
        SendInDirection(wayBack.Normalized(), true);
        LastPosition = transform()->Position();
        SpawnVFX.SpawnAtPosition(ToVector3ZisY(end));
    }
    void EachFrame() override {
        Projectile::EachFrame();
        if (GetAbsoluteRoom(specRigidbody()->UnitCenter()) != m_room) DieInAir();
    }

private:
    Vector2 FindExpectedEndPoint(Vector2 start) const;

    Ref<RoomHandler> m_room;
};
CLASS(TachyonProjectile, Projectile, SpawnVFX);

// From one cell to the next; a little beyond each border, so as not to stay on it.
Vector2 NextCell(Vector2 place, Vector2 way) {
    constexpr float kBeyond = 0.1f;
    auto shareToBorder = [](float at, float step) {
        return std::abs(((step >= 0 ? std::ceil(at) : std::floor(at)) - at) / step);
    };
    float share = std::fmin(shareToBorder(place.x, way.x), shareToBorder(place.y, way.y));
    return place + way * share + Vector2(Mathf::Sign(way.x), Mathf::Sign(way.y)) * kBeyond;
}

// The last free cell on its way that belongs to the room.
Vector2 TachyonProjectile::FindExpectedEndPoint(Vector2 start) const {
    constexpr float kNear = 0.1f;
    constexpr int kMaxSteps = 10000;
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    Vector2 way = Direction.Normalized() * baseData.range, goal = start + way, place = start;
    const CellData* cell = data[ToIntVector2(start)];
    bool isInExit = cell && cell->isExitCell;
    IntVector2 last = ToIntVector2(start);
    for (int i = 0; i < kMaxSteps && Vector2::Distance(place, goal) > kNear; ++i) {
        cell = data[ToIntVector2(place)];
        if (!cell || cell->nearestRoom != m_room || cell->isExitCell != isInExit) break;
        if (cell->type != CellType::WALL) last = ToIntVector2(place);
        place = NextCell(place, way);
    }
    return Vector2(last) + Vector2(0.5f, 0.5f);
}
}  // namespace
