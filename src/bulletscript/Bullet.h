#pragma once
#include "engine/Core.h"

class AIBulletBank;
class EngineAnimation;
class Projectile;
class SpeculativeRigidbody;

namespace Orvik::BulletScript {

class Bullet;

ENUM(DirectionType, Aim = 0, Absolute = 1, Relative = 2, Sequence = 3);
ENUM(SpeedType, Absolute = 0, Relative = 1, Sequence = 2);
// How the projectile of a bullet ended.
ENUM(DestroyType, DieInAir = 0, HitRigidbody = 1, HitTile = 2);

// Where a fired bullet starts, relative to its firer or to a named transform of the bank.
struct Offset {
    float x = 0, y = 0;
    std::string transform;
    float rotation = 0;
    DirectionType directionType = DirectionType::Absolute;

    Offset(float x = 0, float y = 0, float rotation = 0, std::string transform = {},
           DirectionType directionType = DirectionType::Absolute)
        : x(x), y(y), transform(std::move(transform)), rotation(rotation), directionType(directionType) {}
    Offset(Vector2 offset, float rotation = 0, std::string transform = {},
           DirectionType directionType = DirectionType::Absolute)
        : Offset(offset.x, offset.y, rotation, std::move(transform), directionType) {}
    Offset(std::string transform) : Offset(0, 0, 0, std::move(transform), DirectionType::Relative) {}
    Offset(const char* transform) : Offset(std::string(transform)) {}
    static Offset OverridePosition(Vector2 position);

    Vector2 GetPosition(const Bullet& firer) const;
    std::optional<float> GetDirection(const Bullet& firer) const;
    const std::string& GetTransformValue() const { return transform; }

private:
    std::optional<Vector2> m_overridePosition;
};

// Where a bullet heads. Routines write it as Aim(), Absolute(a), Relative(a) or Sequence(a).
struct Direction {
    DirectionType type;
    float direction;
    float maxFrameDelta;  // how far it may turn from the firer's heading

    explicit Direction(float direction = 0, DirectionType type = DirectionType::Absolute, float maxFrameDelta = -1)
        : type(type), direction(direction), maxFrameDelta(maxFrameDelta) {}
    float GetDirection(const Bullet& firer, std::optional<float> baseDirection = {}) const;
};

// How fast a bullet flies, in units a second; a plain number is an absolute speed.
struct Speed {
    SpeedType type;
    float speed;

    Speed(float speed = 0, SpeedType type = SpeedType::Absolute) : type(type), speed(speed) {}
    float GetSpeed(const Bullet& firer) const;
};

// Turns the bullets of a pattern into projectiles, and knows whom they are for.
class IBulletManager {
public:
    virtual ~IBulletManager() = default;
    virtual Vector2 PlayerPosition() const = 0;
    virtual Vector2 PlayerVelocity() const = 0;
    virtual float TimeScale() const = 0;
    virtual void SetTimeScale(float timeScale) = 0;
    virtual void BulletSpawnedHandler(Bullet* bullet) = 0;
    virtual void RemoveBullet(Bullet* bullet) = 0;
    virtual void DestroyBullet(Bullet* deadBullet, bool suppressInAirEffects) = 0;
    virtual Vector2 TransformOffset(Vector2 parentPosition, const std::string& transform) const = 0;
    virtual float GetTransformRotation(const std::string& transform) const = 0;
    virtual EngineAnimation* GetVantornAnimation() const = 0;
};

// A bullet, or the pattern that fires it: a place, a heading, a speed, and routines that change them. Time runs in
// ticks of 1/60 s of the bullet's own time, whatever the frame rate.
class Bullet : public Object {
public:
    static constexpr float c_idealFrameTime = 1.0f / 60.0f;

    // One thing that the bullet does over many ticks.
    struct ITask : Object {
        virtual void Tick(bool& isFinished) = 0;
    };

    explicit Bullet(std::string bankName = {}, bool suppressVfx = false, bool firstBulletOfAttack = false,
                    bool forceBlackBullet = false);

    virtual void Initialize();
    virtual void OnBulletDestruction(DestroyType destroyType, SpeculativeRigidbody* hitRigidbody,
                                     bool preventSpawningProjectiles) {}
    virtual void OnForceEnded() {}
    // Somebody took its projectile, which flies on. It lets go of all that it holds, and fires nothing.
    virtual void OnForceRemoved() { OnBulletDestruction(DestroyType::DieInAir, nullptr, true); }
    virtual Routine Top() { return {}; }

    std::string BankName;
    Ref<Transform> RootTransform;
    std::string SpawnTransform;
    float Direction = 0;
    float Speed = 0;
    Vector2 Velocity;
    bool AutoRotation = false;
    Vector2 Position;
    float TimeScale = 1;
    InterfaceRef<IBulletManager> BulletManager;
    Ref<GameObject> Parent;
    Ref<::Projectile> Projectile;
    bool DontDestroyGameObject = false;
    bool ManualControl = false;
    bool DisableMotion = false;
    bool Destroyed = false;
    bool SuppressVfx = false;
    bool FirstBulletOfAttack = false;
    bool ForceBlackBullet = false;
    bool EndOnBlank = false;
    int Tick = 0;

    Vector2 PredictedPosition() const { return Position + Velocity * m_timer; }
    AIBulletBank* BulletBank() const;
    float AimDirection() const;
    bool IsOwnerAlive() const;
    bool IsEnded() const;

    void FrameUpdate();
    void DoTick();
    void UpdateVelocity();
    void UpdatePosition();
    void StartTask(Routine routine);
    void Vanish(bool suppressInAirEffects = false);
    void ForceEnd();
    void HandleBulletDestruction(DestroyType destroyType, SpeculativeRigidbody* hitRigidbody,
                                 bool allowProjectileSpawns);

    // Waits are counted in ticks: co_await Wait(10);
    static int Wait(int frames) { return frames; }
    static int Wait(float frames) { return static_cast<int>(std::ceil(frames)); }

    using DirectionValue = BulletScript::Direction;
    using SpeedValue = BulletScript::Speed;
    static DirectionValue Aim(float offset = 0, float maxFrameDelta = -1) {
        return DirectionValue(offset, DirectionType::Aim, maxFrameDelta);
    }
    static DirectionValue Absolute(float direction, float maxFrameDelta = -1) {
        return DirectionValue(direction, DirectionType::Absolute, maxFrameDelta);
    }
    static DirectionValue Relative(float turn, float maxFrameDelta = -1) {
        return DirectionValue(turn, DirectionType::Relative, maxFrameDelta);
    }
    static DirectionValue Sequence(float step, float maxFrameDelta = -1) {
        return DirectionValue(step, DirectionType::Sequence, maxFrameDelta);
    }
    static SpeedValue RelativeSpeed(float change) { return SpeedValue(change, SpeedType::Relative); }
    static SpeedValue SequenceSpeed(float step) { return SpeedValue(step, SpeedType::Sequence); }

    // Without a bullet, the bank's "default" one is fired; without a direction it heads along +x, without a speed it
    // stands still.
    void Fire(Ref<Bullet> bullet = nullptr) { FireFrom(nullptr, nullptr, nullptr, std::move(bullet)); }
    void Fire(const Offset& offset, Ref<Bullet> bullet = nullptr) {
        FireFrom(&offset, nullptr, nullptr, std::move(bullet));
    }
    void Fire(const Offset& offset, const SpeedValue& speed, Ref<Bullet> bullet = nullptr) {
        FireFrom(&offset, nullptr, &speed, std::move(bullet));
    }
    void Fire(const Offset& offset, const DirectionValue& direction, Ref<Bullet> bullet = nullptr) {
        FireFrom(&offset, &direction, nullptr, std::move(bullet));
    }
    void Fire(const DirectionValue& direction, Ref<Bullet> bullet = nullptr) {
        FireFrom(nullptr, &direction, nullptr, std::move(bullet));
    }
    void Fire(const DirectionValue& direction, const SpeedValue& speed, Ref<Bullet> bullet = nullptr) {
        FireFrom(nullptr, &direction, &speed, std::move(bullet));
    }
    void Fire(const Offset& offset, const DirectionValue& direction, const SpeedValue& speed,
              Ref<Bullet> bullet = nullptr) {
        FireFrom(&offset, &direction, &speed, std::move(bullet));
    }

    // At once, or in equal steps over a number of ticks.
    void ChangeSpeed(SpeedValue speed, int term = 1);
    void ChangeDirection(DirectionValue direction, int term = 1);

    // Towards the target; leadAmount 0 aims at where it is, 1 at where a shot of that speed meets it.
    float GetAimDirection(const std::string& transform) const;
    float GetAimDirection(float leadAmount, float speed) const;
    float GetAimDirection(Vector2 position, float leadAmount, float speed) const;
    float GetAimDirection(const std::string& transform, float leadAmount, float speed) const;
    Vector2 GetPredictedTargetPosition(float leadAmount, float speed) const;
    // With the target's velocity of this moment, not its averaged one.
    Vector2 GetPredictedTargetPositionExact(float leadAmount, float speed) const;

    static float RandomAngle();
    static float SubdivideRange(float startValue, float endValue, int numDivisions, int i, bool offset = false);
    static float SubdivideArc(float startAngle, float sweepAngle, int numBullets, int i, bool offset = false);
    static float SubdivideCircle(float startAngle, int numBullets, int i, float direction = 1, bool offset = false);
    static bool IsPointInTile(Vector2 point);
    void PostTonwellEvent(const std::string& eventName, const std::string& switchName = {}) const;

protected:
    void AddTask(Ref<ITask> task) { m_tasks.push_back(std::move(task)); }

private:
    class Task;

    void FireFrom(const Offset* offset, const DirectionValue* direction, const SpeedValue* speed, Ref<Bullet> bullet);
    float LocalDeltaTime() const;
    Vector2 LeadPoint(Vector2 position, float leadAmount, float speed) const;
    Routine ChangeSpeedOver(SpeedValue speed, int term);
    Routine ChangeDirectionOver(DirectionValue direction, int term);

    std::vector<Ref<ITask>> m_tasks;  // ended ones stay as empty slots
    float m_timer = 0;
    bool m_hasFiredBullet = false;
};

// The root of a pattern, created by its class name. Its bullets are rooted where it is.
class Script : public Bullet {};

}  // namespace Orvik::BulletScript
