/*
 * Bobs an object around the place where it started, as a control, a physics body or a plain
 * transform, in that order of choice. Each frame counts from the stored start and not from the
 * last place, so errors don't add up.
 */
#include "world/effects/QVGentleBob.h"

#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "guikit/qvControl.h"
#include "guikit/qvVectorExtensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

CLASS(QVGentleBob, Component, upPixels, downPixels, bounceSpeed, Quantized, BobDuringBossIntros);

void QVGentleBob::WhenStarted() {
    m_control = GetComponent<qvControl>();
    m_rigidbody = GetComponent<SpeculativeRigidbody>();
    m_startAbsolutePosition = transform()->Position();
    if (m_control) m_startRelativePosition = m_control->RelativePosition();
    // A random phase keeps several objects from bobbing in step.
    t = Random::Value();
}

void QVGentleBob::EachFrame() {
    constexpr float kPixel = 1 / 16.0f;
    if (t == 0) t = Random::Value();
    const bool isIntro = BobDuringBossIntros && GameManager::IsBossIntro;
    const float deltaTime = isIntro ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
    t += deltaTime * bounceSpeed;
    const float eased = Mathf::SmoothStep(0, 1, Mathf::PingPong(t, 1));
    const auto up = static_cast<float>(upPixels), down = static_cast<float>(downPixels);
    if (m_control) {
        // Eased a second time, and in the control's own units: values of 2 and 6 move it between
        // offsets 2 and 6.
        const float y = Mathf::Lerp(up, down, Mathf::SmoothStep(0, 1, eased));
        m_control->SetRelativePosition(m_startRelativePosition + Vector3(0, y));
        return;
    }
    // With 2 pixels up and 2 down the shift runs from 0.125 to -0.125 units.
    const Vector3 shift(0, Mathf::Lerp(up, -down, eased) * kPixel);
    // A body is moved in whole pixels whatever Quantized says.
    if (m_rigidbody)
        MoveBody(m_startAbsolutePosition + Quantize(shift, kPixel), deltaTime);
    else
        transform()->SetPosition(m_startAbsolutePosition + (Quantized ? Quantize(shift, kPixel) : shift));
}

// The physics brings it there within this frame.
void QVGentleBob::MoveBody(Vector3 target, float deltaTime) const {
    // One pixel in 1/60 second needs 3.75 units a second. Without the test a paused frame would
    // divide by zero.
    m_rigidbody->Velocity = deltaTime > 0 ? Vector2(target - transform()->Position()) / deltaTime : Vector2();
}

void QVGentleBob::WhenDisabled() {
    // No frame sets the velocity any more, so the last one would carry the body on.
    if (m_rigidbody) m_rigidbody->Velocity = {};
}
