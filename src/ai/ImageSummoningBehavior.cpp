/*
 * Holds what summoning attacks share. BeginAttack runs the derived UseSkill and marks the
 * summoning as begun; the derived class spawns copies with SpawnCopy and calls EndSummoning, and
 * EndContinuousUpdate undoes StandStill and starts the cooldowns.
 */
#include "ai/ImageSummoningBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/KnockbackDoer.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"

CLASS(ImageSummoningBehavior, LongAttack, Anim);

// Both SetImmobile calls must give the same reason, or the hold wouldn't be matched by its
// release.
static const std::string kReason = "ImageSummoningBehavior";

void ImageSummoningBehavior::BeginAttack() {
    UseSkill();
    m_isSummoning = true;
}

void ImageSummoningBehavior::StandStill() {
    m_aiAnimator->PlayUntilFinished(Anim, true);
    m_aiActor->ClearPath();
    m_aiActor->knockbackDoer()->SetImmobile(true, kReason);
}

void ImageSummoningBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_aiAnimator->EndAnimationIf(Anim);
    m_aiActor->knockbackDoer()->SetImmobile(false, kReason);
    m_isSummoning = false;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

AIActor* ImageSummoningBehavior::SpawnCopy() const {
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(m_aiActor->EnemyGuid);
    if (!original) return nullptr;
    AIActor* image = AIActor::Spawn(original, m_aiActor->specRigidbody()->UnitBottomLeft(), m_aiActor->parentRoom,
                                    false, AIActor::AwakenAnimationType::Spawn);
    if (!image) return nullptr;
    // Takes over the exact position, z included; the body must then be set up anew, since the
    // transform was moved directly.
    image->transform()->SetPosition(m_aiActor->transform()->Position());
    image->specRigidbody()->Reinitialize();
    return image;
}
