/*
 * Ties a separately drawn part to the actor it belongs to, and keeps it turned and sorted in step
 * with him. The body is looked up on creation and, if that failed, once more at the start, where
 * outlines, rigidbody and health are linked to it. Each frame the part first turns and then picks
 * its depth, so the sorting goes by the new facing.
 */
#include "bosses/common/BodyPartController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

CLASS(BodyPartController, OrvikBehaviour, specifyActor, hasOutlines, faceTarget, faceTargetTurnSpeed, aimFrom,
      autoDepth, redirectHealthHaver, independentFlashOnDamage, myPixelCollider);

void BodyPartController::WhenCreated() { FindBody(); }

void BodyPartController::FindBody() {
    // The named actor wins over one on this object, and that one over the direct parent. Higher
    // ancestors aren't searched.
    m_body = specifyActor ? specifyActor.Get() : aiActor();
    if (const Transform* parent = transform()->Parent(); !m_body && parent) m_body = parent->GetComponent<AIActor>();
    if (m_body && sprite())
        m_body->healthHaver()->RegisterBodySprite(sprite(), independentFlashOnDamage, myPixelCollider);
}

void BodyPartController::WhenStarted() {
    // Searches again just when the first search failed, so a sprite already registered with the
    // body isn't registered twice.
    if (!m_body) FindBody();
    // Read before SortAgainstBody first overwrites the sprite's height; from then on this is the
    // one record of it.
    if (sprite()) m_heightOffBody = sprite()->HeightOffGround;
    if (hasOutlines) {
        constexpr float kBehind = 0.1f;
        SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), m_heightOffBody + kBehind);
        if (m_body && m_body->visibilityManager()) m_body->visibilityManager()->ResetRenderersList();
    }
    if (!m_body) return;
    // A part without a rigidbody shares that of the body. This has to precede the redirection
    // below, which needs one.
    if (!specRigidbody()) SetSpecRigidbody(m_body->specRigidbody());
    if (faceTarget && aiAnimator() && m_body->aiAnimator()) {
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(m_body->aiAnimator()->FacingDirection());
    }
    if (redirectHealthHaver) specRigidbody()->SetHealthHaver(m_body->healthHaver());
}

void BodyPartController::EachFrame() {
    float angle = 0;
    if (!OverrideFacingDirection && faceTarget && TryGetAimAngle(angle)) TurnTo(angle);
    if (autoDepth && aiAnimator()) SortAgainstBody();
}

void BodyPartController::TurnTo(float angle) {
    if (faceTargetTurnSpeed > 0) {
        const float facing = aiAnimator() ? aiAnimator()->FacingDirection() : transform()->EulerAngles().z;
        // At 90 degrees a second, a frame of 0.1 seconds turns the part by at most 9 degrees, the
        // shorter way round.
        angle = Mathf::MoveTowardsAngle(facing, angle, faceTargetTurnSpeed * OrvikTime::DeltaTime());
    }
    if (!aiAnimator()) return transform()->SetEulerAngles({0, 0, angle});
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->SetFacingDirection(angle);
}

static bool ShowsBack(const AIAnimator* animator) {
    // The limits are compared within -180 to 180, so a facing of 270 counts as -90, the same as
    // having no animator.
    const float facing = animator ? OrvikMathCollege::ClampAngle180(animator->FacingDirection()) : -90;
    return facing >= GameActor::BACKFACING_ANGLE_MIN && facing <= GameActor::BACKFACING_ANGLE_MAX;
}

void BodyPartController::SortAgainstBody() const {
    if (!m_body) return;
    const bool isBehind = ShowsBack(m_body->aiAnimator()) && ShowsBack(aiAnimator());
    // The sign is chosen anew from the stored height: 0.5 becomes -0.5 behind the body and 0.5
    // again afterwards.
    sprite()->HeightOffGround = isBehind ? -m_heightOffBody : m_heightOffBody;
}

bool BodyPartController::TryGetAimAngle(float& angle) const {
    if (!m_body) return false;
    // A target decides the angle if there is one; otherwise the part looks where the body looks.
    if (const SpeculativeRigidbody* target = m_body->TargetRigidbody()) {
        const Vector2 origin = aimFrom == AimFromType::ActorHitBoxCenter
                                   ? m_body->specRigidbody()->GetUnitCenter(ColliderType::HitBox)
                                   : Vector2(transform()->Position());
        angle = ToAngle(target->GetUnitCenter(ColliderType::HitBox) - origin);
        return true;
    }
    if (!m_body->aiAnimator()) return false;
    angle = m_body->aiAnimator()->FacingDirection();
    return true;
}
