/*
 * Draws a warning line that grows from its start, rests, and shrinks away after Cleanup. Init must
 * come first, as it sets the length to reach.
 */
#include "combat/modifiers/LineReticleController.h"

#include "core/OrvikTime.h"
#include "render/spkSlicedSprite.h"
#include "world/SpawnManager.h"

CLASS(LineReticleController, Component, MinLength, Speed);

void LineReticleController::WhenCreated() { m_slicedSprite = GetComponent<spkSlicedSprite>(); }

void LineReticleController::Init(Vector3 pos, Quaternion rotation, float maxLength) {
    transform()->SetPosition(pos);
    transform()->SetLocalRotation(rotation);
    m_state = State::Growing;
    m_maxLength = maxLength;
    SetLength(MinLength);
}

void LineReticleController::SetLength(float length) {
    constexpr float kWidth = 5;  // pixels
    m_currentLength = length;
    // One unit is 16 pixels, so a length of 3 is 48 wide.
    m_slicedSprite->SetDimensions({length * 16, kWidth});
    m_slicedSprite->UpdateZDepth();
}

void LineReticleController::EachFrame() {
    float step = Speed * OrvikTime::DeltaTime();
    if (m_state == State::Growing) {
        SetLength(std::min(m_currentLength + step, m_maxLength));
        // Exact comparison works, as std::min returns the maximum itself.
        if (m_currentLength == m_maxLength) m_state = State::Static;
    } else if (m_state == State::Shrinking) {
        float length = std::max(m_currentLength - step, MinLength);
        // Moving the start by the lost length keeps the far end still: from 5 to 4, it moves 1.
        transform()->SetPosition(transform()->Position() + transform()->Right() * (m_currentLength - length));
        SetLength(length);
        if (length > MinLength) return;
        m_state = State::Static;
        SpawnManager::Despawn(gameObject());
    }
}
