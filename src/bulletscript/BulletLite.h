#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// A bullet whose behaviour is a state machine in place of a routine.
class BulletLite : public Bullet {
public:
    explicit BulletLite(std::string bankName = {}, bool suppressVfx = false, bool firstBulletOfAttack = false)
        : Bullet(std::move(bankName), suppressVfx, firstBulletOfAttack) {}

    void Initialize() override;
    virtual void Start() {}
    // Returns the number of ticks to the next call, or Done(). The state starts at 0 and is the subclass's own.
    virtual int Update(int& state) { return Done(); }
    static int Done() { return -1; }

private:
    class TaskLite;
};

class ScriptLite : public BulletLite {};

// Stands still for a while, then flies.
class DelayedBullet : public Bullet {
public:
    explicit DelayedBullet(int delayFrames = 0) : DelayedBullet({}, delayFrames) {}
    DelayedBullet(std::string bankName, int delayFrames) : Bullet(std::move(bankName)), m_delayFrames(delayFrames) {}
    Routine Top() override;

private:
    int m_delayFrames;
};

// Eases to a new speed; may vanish some ticks after it has reached it.
class SpeedChangingBullet : public Bullet {
public:
    SpeedChangingBullet(float newSpeed, int term, int destroyTimer = -1)
        : SpeedChangingBullet({}, newSpeed, term, destroyTimer) {}
    SpeedChangingBullet(std::string bankName, float newSpeed, int term, int destroyTimer = -1, bool suppressVfx = false)
        : Bullet(std::move(bankName), suppressVfx), m_newSpeed(newSpeed), m_term(term), m_destroyTimer(destroyTimer) {}
    Routine Top() override;

private:
    float m_newSpeed;
    int m_term;
    int m_destroyTimer;
};

// Vanishes after a number of ticks.
class TimedBullet : public Bullet {
public:
    explicit TimedBullet(int destroyTimer) : TimedBullet({}, destroyTimer) {}
    TimedBullet(std::string bankName, int destroyTimer) : Bullet(std::move(bankName)), m_destroyTimer(destroyTimer) {}
    Routine Top() override;

private:
    int m_destroyTimer;
};

}  // namespace Orvik::BulletScript
