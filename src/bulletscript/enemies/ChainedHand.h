#pragma once
#include "bulletscript/Bullet.h"

struct CollisionData;

namespace Orvik::BulletScript {

// A hand that flies through players and small things, until a wall or something solid stops it.
class ChainedHand : public Bullet {
public:
    ChainedHand(std::string bankName, Script* parent) : Bullet(std::move(bankName)), m_parentScript(parent) {}

    bool HasStopped() const { return m_hasStopped; }
    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override;

protected:
    void BeginFlight();
    bool HasParentEnded() const { return !m_parentScript || m_parentScript->IsEnded(); }

private:
    static bool IsStoppedBy(const CollisionData& collision);
    void OnCollision(CollisionData* collision);
    void StopListening();

    Ref<Script> m_parentScript;  // until the hand is gone, since the pattern may know it too
    bool m_hasStopped = false;
};

// Part of the chain between the pattern and its hand. When the hand has stopped, a wave runs back through the chain.
class ChainLink : public Bullet {
public:
    static constexpr int NumArmBullets = 20;

    ChainLink(std::string bankName, Script* parent, ChainedHand* hand, int index)
        : Bullet(std::move(bankName)), m_parentScript(parent), m_handBullet(hand), m_index(index) {}

    Routine Top() override;

protected:
    virtual Vector2 Shoulder() const { return m_parentScript->Position; }
    virtual bool IsFollowing() const;
    // After the wave.
    virtual Routine Finish() = 0;

    Ref<Script> m_parentScript;
    Ref<ChainedHand> m_handBullet;
    int m_index;  // from the shoulder

private:
    Routine Wiggle(int firstTick);
};

}  // namespace Orvik::BulletScript
