#pragma once
#include "bosses/serpent/RozidivuvaSegment.h"
#include "bulletscript/BulletScriptSelector.h"

class BulletScriptSource;
class RozidivuvaHeadController;

// Where a segment aims: at the segment before it, where the head looks, or between the two.
ENUM(RozidivuvaBodyControllerShootDirection, NextSegment = 0, Head = 1, Average = 2);
ENUM(RozidivuvaBodyControllerBodyState, Idle = 0, Intro = 1, Shooting = 2, Outro = 3);

// A segment of the snake's body, with a gun.
class RozidivuvaBodyController : public RozidivuvaSegment {
public:
    using ShootDirection = RozidivuvaBodyControllerShootDirection;
    using BodyState = RozidivuvaBodyControllerBodyState;

    Ref<GameObject> shootPoint;

    ShootDirection shootDirection = ShootDirection::NextSegment;
    float BaseShootDirection = 0;  // towards the segment before it
    bool IsBroken = false;

    void Init(RozidivuvaHeadController* head);
    void Place(Vector2 newCenter);
    BodyState State() const { return m_state; }
    void SetState(BodyState state);
    bool IsShooting() const { return m_state != BodyState::Idle; }
    // Not when it is broken.
    void Fire(const BulletScriptSelector& bulletScript);
    void UpdateShootDirection();

    void UpdatePosition(const PooledLinkedList<Vector2>& path, const PooledLinkedListNode<Vector2>* pathNode,
                        float totalPathDist, float thisNodeDist) override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    void OnBreak();

    BodyState m_state = BodyState::Idle;
    Ref<RozidivuvaHeadController> m_head;
    BulletScriptSelector m_bulletScript;
    Ref<BulletScriptSource> m_bulletSource;  // on the shoot point
};
