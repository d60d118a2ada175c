/*
 * Gives a behaviour the components of its creature and counts its timers down.
 */
#include "ai/BehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "ai/BehaviorSpeculator.h"

CLASS(BehaviorBase, Object);

void BehaviorBase::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    m_gameObject = gameObject;
    m_aiActor = aiActor;
    m_aiShooter = aiShooter;
    m_aiAnimator = gameObject->GetComponent<AIAnimator>();
}

// Stops at 0. With useCooldownFactor and a CooldownScale of 2, a step of 0.1 takes 0.2 off.
void BehaviorBase::DecrementTimer(float& timer, bool useCooldownFactor) const {
    float step = m_deltaTime;
    if (useCooldownFactor && m_aiActor) step *= m_aiActor->behaviorSpeculator()->CooldownScale();
    timer = std::max(timer - step, 0.0f);
}
