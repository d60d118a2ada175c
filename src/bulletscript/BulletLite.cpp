/*
 * Drives bullets that are written as state machines, and defines three small ready-made ones.
 * Initialize adds a task that calls Update whenever the wait it last returned has run out, in
 * place of the routine from Top.
 */
#include "bulletscript/BulletLite.h"

namespace Orvik::BulletScript {

CLASS(BulletLite, Bullet);
CLASS(ScriptLite, BulletLite);

class BulletLite::TaskLite final : public ITask {
public:
    // The bullet holds its tasks, so this pointer lasts as long as the task is stepped.
    explicit TaskLite(BulletLite* bullet) : m_currentBullet(bullet) {}

    void Tick(bool& isFinished) override {
        isFinished = false;
        if (m_wait >= 1) {
            --m_wait;
            return;
        }
        // DoTick raises the count only after its tasks have run, so Start comes just before the
        // first Update.
        if (m_currentBullet->Bullet::Tick == 0) m_currentBullet->Start();
        int ticks = m_currentBullet->Update(m_state);
        isFinished = ticks == Done();
        m_wait = ticks - 1;
    }

private:
    BulletLite* m_currentBullet;
    int m_wait = 0;
    int m_state = 0;
};

void BulletLite::Initialize() { AddTask(New<TaskLite>(this)); }

Routine DelayedBullet::Top() {
    if (m_delayFrames == 0) co_return;
    float speed = std::exchange(Speed, 0.0f);
    co_await Wait(m_delayFrames);
    Speed = speed;
}

Routine SpeedChangingBullet::Top() {
    ChangeSpeed(m_newSpeed, m_term);
    if (m_destroyTimer < 0) co_return;
    // ChangeSpeed eases alongside this routine, so its term is added: term 30 and timer 60 vanish
    // after 90 ticks.
    co_await Wait(m_destroyTimer + m_term);
    Vanish();
}

Routine TimedBullet::Top() {
    co_await Wait(m_destroyTimer);
    Vanish();
}

}  // namespace Orvik::BulletScript
