#include "ai/DisplaceBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/FleeTargetBehavior.h"
#include "bosses/BulletLimbController.h"
#include "bosses/DisplacedImageController.h"
#include "engine/core/Members.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"

CLASS(DisplaceBehavior, BasicAttackBehavior, ImageHealthMultiplier, InitialImageAttackDelay, Anim);
METHODS(DisplaceBehavior, SpawnImage, UseSkill, UseSkill3, EndContinuousUpdate);

static const std::string kReason = "DisplaceBehavior";

void DisplaceBehavior::Start() {
    BasicAttackBehavior::Start();
    HideChildAnimator();
    for (auto* limb : m_gameObject->GetComponentsInChildren<BulletLimbController>()) m_limbControllers.push_back(limb);
}

void DisplaceBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    HideChildAnimator();
    if (!m_image || m_image->healthHaver()->IsAlive()) return;
    m_image = nullptr;
    UpdateCooldowns();
}

bool DisplaceBehavior::IsReady() {
    bool hasImage = m_image && m_image->healthHaver()->IsAlive();
    return !hasImage && BasicAttackBehavior::IsReady();
}

BehaviorResult DisplaceBehavior::Update() {
    if (!m_hasInstantSpawned && !m_aiActor->GetComponent<DisplacedImageController>()) {
        SpawnImage();
        UseSkill3();
    }
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady()) return BehaviorResult::Continue;
    UseSkill();
    m_state = State::Summoning;
    m_updateEveryFrame = true;
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult DisplaceBehavior::ContinuousUpdate() {
    if (m_state != State::Summoning || m_aiAnimator->IsPlaying(Anim)) return ContinuousBehaviorResult::Continue;
    SpawnImage();
    return ContinuousBehaviorResult::Finished;
}

void DisplaceBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_aiAnimator->EndAnimationIf(Anim);
    m_aiActor->knockbackDoer()->SetImmobile(false, kReason);
    ToggleLimbs(false);
    m_state = State::Idle;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void DisplaceBehavior::UseSkill() {
    TellPeer();
    m_aiAnimator->PlayUntilFinished(Anim, true);
    m_aiActor->ClearPath();
    m_aiActor->knockbackDoer()->SetImmobile(true, kReason);
    ToggleLimbs(true);
}

void DisplaceBehavior::UseSkill3() {
    TellPeer();
    m_hasInstantSpawned = true;
}

void DisplaceBehavior::SpawnImage() {
    if (m_behaviorSpeculator->MovementBehaviors.empty() || m_aiActor->IsGone) return;
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(m_aiActor->EnemyGuid);
    if (!original) return;
    TellPeer();
    m_image = AIActor::Spawn(original, m_aiActor->specRigidbody()->UnitBottomLeft(), m_aiActor->parentRoom, false,
                             AIActor::AwakenAnimationType::Spawn);
    if (m_image) {
        m_image->transform()->SetPosition(m_aiActor->transform()->Position());
        m_image->specRigidbody()->Reinitialize();
        m_image->healthHaver()->SetHealthMaximum(ImageHealthMultiplier * m_aiActor->healthHaver()->GetMaxHealth());
        m_image->healthHaver()->FullHeal();
        auto* controller = m_image->gameObject()->AddComponent<DisplacedImageController>();
        controller->Init();
        controller->SetHost(m_aiActor);
        if (!m_hasInstantSpawned) m_image->behaviorSpeculator()->SetAttackCooldown(InitialImageAttackDelay);
    }
    if (auto* flight = As<FleeTargetBehavior>(m_behaviorSpeculator->MovementBehaviors.front().Get()))
        flight->ForceRun = true;
}

void DisplaceBehavior::HideChildAnimator() const {
    AIAnimator* child = m_aiAnimator->ChildAnimator;
    if (child && child->renderer()) child->renderer()->SetEnabled(false);
}

void DisplaceBehavior::ToggleLimbs(bool value) const {
    for (BulletLimbController* limb : m_limbControllers) {
        if (!limb) continue;
        limb->SetEnabled(value);
        limb->HideBullets = !value;
    }
}
