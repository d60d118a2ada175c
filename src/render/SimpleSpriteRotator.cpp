/*
 * Turns an object or its parent a little each frame, at a speed that may itself grow, about its
 * own origin or the centre of its sprite.
 */
#include "render/SimpleSpriteRotator.h"

#include "core/OrvikTime.h"
#include "engine/math/Random.h"
#include "render/spkSprite.h"

CLASS(SimpleSpriteRotator, Component, angularVelocity, acceleration, UseWorldCenter, ForceUpdateZDepth, RotateParent,
      RotateDuringBossIntros, RandomStartingAngle);

void SimpleSpriteRotator::WhenStarted() {
    // Falls back on the object itself when it has no parent.
    m_transform = RotateParent && transform()->Parent() ? transform()->Parent() : transform();
    m_sprite = GetComponent<spkSprite>();
    if (RandomStartingAngle) DoRotation(static_cast<float>(Random::Range(0, 360)));
}

void SimpleSpriteRotator::EachFrame() {
    bool isInIntro = RotateDuringBossIntros && OrvikTime::IsBossIntro;
    float time = isInIntro ? OrvikTime::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
    // The speed changes before the turn: 90 with an acceleration of 10 becomes 91 after 0.1
    // seconds, and the turn is 9.1 degrees.
    angularVelocity += time * acceleration;
    DoRotation(time * angularVelocity);
}

void SimpleSpriteRotator::DoRotation(float degrees) {
    if (!m_transform) return;
    Quaternion turn = Quaternion::Euler(0, 0, degrees);
    Vector3 position = m_transform->Position(), center = position;
    if (UseWorldCenter && m_sprite) center = Vector3(m_sprite->WorldCenter().x, m_sprite->WorldCenter().y, position.z);
    // About a centre at (2, 0), a quarter turn takes an object from (1, 0) to (2, -1). Without a
    // centre the offset is zero and only the rotation changes.
    m_transform->SetPositionAndRotation(center + turn * (position - center), turn * m_transform->Rotation());
    if (!ForceUpdateZDepth || !m_sprite) return;
    m_sprite->ForceRotationRebuild();
    m_sprite->UpdateZDepth();
}
