/*
 * Summons a weaker or stronger copy of the creature and allows no new one while that copy lives.
 * The first is spawned at once from Update; later ones come through the summoning run, in which
 * UseSkill shows the limbs, ContinuousUpdate waits for the animation, and EndContinuousUpdate
 * hides the limbs again.
 */
#include "ai/DisplaceBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/FleeTargetBehavior.h"
#include "bosses/enemies/BulletLimbController.h"
#include "bosses/enemies/DisplacedImageController.h"
#include "engine/gfx/Renderer.h"
#include "run/EnemyDatabase.h"

CLASS(DisplaceBehavior, ImageSummoningBehavior, ImageHealthMultiplier, InitialImageAttackDelay);

void DisplaceBehavior::Start() {
    ImageSummoningBehavior::Start();
    HideChildAnimator();
    for (auto* limb : m_gameObject->GetComponentsInChildren<BulletLimbController>()) m_limbControllers.push_back(limb);
}

void DisplaceBehavior::Upkeep() {
    ImageSummoningBehavior::Upkeep();
    HideChildAnimator();
    if (!m_image || m_image->healthHaver()->IsAlive()) return;
    // Cleared first, so that a death updates the cooldowns once and not at every Upkeep.
    m_image = nullptr;
    UpdateCooldowns();
}

bool DisplaceBehavior::IsReady() {
    bool hasImage = m_image && m_image->healthHaver()->IsAlive();
    return !hasImage && ImageSummoningBehavior::IsReady();
}

BehaviorResult DisplaceBehavior::Update() {
    // An image carries the controller that SpawnImage adds, so it doesn't spawn a first image of
    // its own, which would go on without end.
    if (!m_hasInstantSpawned && !m_aiActor->GetComponent<DisplacedImageController>()) {
        SpawnImage();
        // Has to follow SpawnImage, which reads the flag to give just this first image its attack
        // delay. It is set even if no image came, so there is one attempt.
        UseSkill3();
    }
    return ImageSummoningBehavior::Update();
}

ContinuousBehaviorResult DisplaceBehavior::ContinuousUpdate() {
    if (!IsSummoning() || m_aiAnimator->IsPlaying(Anim)) return ContinuousBehaviorResult::Continue;
    SpawnImage();
    return ContinuousBehaviorResult::Finished;
}

void DisplaceBehavior::EndContinuousUpdate() {
    ImageSummoningBehavior::EndContinuousUpdate();
    ToggleLimbs(false);
}

void DisplaceBehavior::UseSkill() {
    TellPeer<&DisplaceBehavior::UseSkill>();
    StandStill();
    ToggleLimbs(true);
}

void DisplaceBehavior::UseSkill3() {
    TellPeer<&DisplaceBehavior::UseSkill3>();
    m_hasInstantSpawned = true;
}

void DisplaceBehavior::SpawnImage() {
    // The check for emptiness also guards the call of front() at the end.
    if (m_behaviorSpeculator->MovementBehaviors.empty() || m_aiActor->IsGone) return;
    if (!EnemyDatabase::GetOrLoadByGuid(m_aiActor->EnemyGuid)) return;
    TellPeer<&DisplaceBehavior::SpawnImage>();
    m_image = SpawnCopy();
    if (m_image) {
        m_image->healthHaver()->SetHealthMaximum(ImageHealthMultiplier * m_aiActor->healthHaver()->GetMaxHealth());
        // After the new maximum, so the image starts full: a multiplier of 0.5 and a host maximum
        // of 60 give 30 of 30.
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
        // Limbs are gathered once in Start and may be gone by now.
        if (!limb) continue;
        limb->SetEnabled(value);
        limb->HideBullets = !value;
    }
}
