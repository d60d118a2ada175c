/*
 * Runs scripted bullets in fixed ticks, independent of the frame rate. FrameUpdate collects scaled
 * time and calls DoTick for each full tick; DoTick steps the tasks first and then moves the
 * bullet, so a change made by a routine takes effect in the same tick. Routines become tasks
 * through StartTask, and Initialize starts the one from Top. A bullet leaves either by its own
 * Vanish, or through HandleBulletDestruction when its projectile ends.
 */
#include "bulletscript/Bullet.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "items/allies/PlayerOrbital.h"
#include "physics/SpeculativeRigidbody.h"

namespace Orvik::BulletScript {

CLASS(Bullet, Object);
CLASS(Script, Bullet);

// Steps a routine, whose waits are ticks.
class Bullet::Task final : public ITask {
public:
    explicit Task(Routine routine) : m_routine(std::move(routine)) {}

    void Tick(bool& isFinished) override {
        isFinished = false;
        if (m_wait >= 1) {
            --m_wait;
            return;
        }
        if (!m_routine.Step()) {
            isFinished = true;
            return;
        }
        // The step itself uses up one tick: after Wait(10) m_wait is 9, nine ticks count it down
        // and the tenth resumes the routine.
        const WaitFor& wait = m_routine.Waiting();
        if (wait.kind == WaitFor::Ticks)
            m_wait = wait.ticks - 1;
        else if (wait.kind != WaitFor::NextStep)
            Log::Error("Unknown return type from BulletScript: {0}", static_cast<int>(wait.kind));
    }

private:
    Routine m_routine;
    int m_wait = 0;
};

Bullet::Bullet(std::string bankName, bool suppressVfx, bool firstBulletOfAttack, bool forceBlackBullet)
    : BankName(std::move(bankName)),
      SuppressVfx(suppressVfx),
      FirstBulletOfAttack(firstBulletOfAttack),
      ForceBlackBullet(forceBlackBullet) {}

void Bullet::Initialize() { StartTask(Top()); }

void Bullet::StartTask(Routine routine) {
    if (routine) AddTask(New<Task>(std::move(routine)));
}

AIBulletBank* Bullet::BulletBank() const { return dynamic_cast<AIBulletBank*>(BulletManager.Get()); }

bool Bullet::IsOwnerAlive() const {
    AIBulletBank* bank = BulletBank();
    AIActor* owner = bank && !bank->IsDestroyed() ? bank->aiActor() : nullptr;
    if (!owner && Projectile) owner = As<AIActor>(Projectile->Owner());
    return owner && owner->healthHaver() && owner->healthHaver()->IsAlive();
}

// True as well for a bullet that never had a task.
bool Bullet::IsEnded() const {
    return std::ranges::none_of(m_tasks, [](const Ref<ITask>& task) { return static_cast<bool>(task); });
}

// The projectile's own time comes first, then that of the bank's actor, then the global one.
float Bullet::LocalDeltaTime() const {
    if (Projectile) return Projectile->LocalDeltaTime();
    AIBulletBank* bank = BulletBank();
    AIActor* actor = bank && !bank->IsDestroyed() ? bank->aiActor() : nullptr;
    return actor ? actor->LocalDeltaTime() : OrvikTime::DeltaTime();
}

void Bullet::FrameUpdate() {
    Ref<Bullet> keep = this;  // its routines may let go of it
    m_timer += LocalDeltaTime() * TimeScale * ::Projectile::s_enemyBulletSpeedModfier;
    // A frame of 0.04 s gives two ticks and leaves about 0.0067 s, which PredictedPosition uses to
    // place the bullet between ticks.
    while (m_timer > c_idealFrameTime) {
        // Bullets fired during the tick see what is left of the frame.
        m_timer -= c_idealFrameTime;
        DoTick();
    }
}

void Bullet::DoTick() {
    // Tasks started meanwhile are due in this tick as well.
    for (size_t i = 0; i < m_tasks.size(); ++i) {
        // Holds the task by itself, since stepping it may grow the list or, through ForceEnd,
        // clear it. The size check below is there for the same reason.
        Ref<ITask> task = m_tasks[i];
        if (!task) continue;
        bool isFinished;
        task->Tick(isFinished);
        if (isFinished && i < m_tasks.size()) m_tasks[i] = nullptr;
    }
    ++Tick;
    if (ManualControl) return;
    UpdateVelocity();
    UpdatePosition();
}

void Bullet::UpdateVelocity() {
    // Direction is in degrees, counted from +x. At 90 and speed 6 the velocity is (0, 6), or 0.1
    // units a tick.
    float radians = Direction * 0.017453292f;
    Velocity = Vector2(Mathf::Cos(radians), Mathf::Sin(radians)) * Speed;
}

void Bullet::UpdatePosition() { Position += Velocity / 60.0f; }

void Bullet::Vanish(bool suppressInAirEffects) {
    Destroyed = true;
    BulletManager->DestroyBullet(this, suppressInAirEffects);
}

void Bullet::ForceEnd() {
    // Called while the tasks are still in the list.
    OnForceEnded();
    m_tasks.clear();
}

void Bullet::HandleBulletDestruction(DestroyType destroyType, SpeculativeRigidbody* hitRigidbody,
                                     bool allowProjectileSpawns) {
    Destroyed = true;
    bool hitOrbital = destroyType == DestroyType::HitRigidbody && hitRigidbody &&
                      hitRigidbody->GetComponent<PlayerOrbital>() != nullptr;
    // The flag changes its sense here, from allowing spawns to preventing them. Hitting a player's
    // orbital prevents them even where the caller allows them.
    OnBulletDestruction(destroyType, hitRigidbody, !allowProjectileSpawns || hitOrbital);
}

}  // namespace Orvik::BulletScript
