/*
 * Turns a trail by the way its owner faces, and pulls the particles already flying some of the way
 * along. m_lastPosition carries the place from one frame to the next.
 */
#include "world/effects/PowderSkullParticleController.h"

#include "actors/AIAnimator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "engine/gfx/ParticleSystem.h"

CLASS(PowderSkullParticleController, OrvikBehaviour, ParentAnimator, RotationChild, VelocityFraction);

void PowderSkullParticleController::WhenStarted() {
    m_system = GetComponent<ParticleSystem>();
    m_lastPosition = transform()->Position();
    if (RotationChild) m_rotationChildInitialRotation = RotationChild->LocalEulerAngles().x;
}

void PowderSkullParticleController::EachFrameLate() {
    const Vector3 position = transform()->Position();
    if (RotationChild && ParentAnimator) {
        const int octant = OrvikMathCollege::AngleToOctant(ParentAnimator->FacingDirection());
        // Counted from the angle at the start, so turns don't add up: octant 3 gives 135 degrees
        // more.
        RotationChild->SetLocalEulerAngles({m_rotationChildInitialRotation + 45 * static_cast<float>(octant), 0, 0});
    }
    const Vector3 movement = position - m_lastPosition;
    if (OrvikTime::DeltaTime() > 0 && movement != Vector3::Zero())
        for (Particle& particle : m_system->Particles()) particle.position += movement * VelocityFraction;
    // Stored even when no time has passed, so a move made during a pause isn't made up for
    // afterwards.
    m_lastPosition = position;
}
