/*
 * Turns and places a highlight picture over a stick's ring each frame so that it points where the
 * stick is pushed, and switches it off when there is no direction to show. The picture's own
 * scale, read once at creation, is the base for its later size.
 */
#include "input/InputStickHighLightController.h"

#include "engine/gfx/SpriteRenderer.h"
#include "engine/input/TouchStickControl.h"
#include "engine/math/Mathf.h"
#include "input/HightLightRangColor.h"
#include "input/InputManagerEx.h"
#include "run/GameManager.h"

CLASS(InputStickHighLightController, Component, StickControl, HighLightGo, hightlightRange);

void InputStickHighLightController::WhenCreated() {
    m_spriteRenderer = HighLightGo->GetComponent<SpriteRenderer>();
    m_startScale = HighLightGo->transform()->LocalScale().x;
}

void InputStickHighLightController::EachFrame() {
    constexpr float kPictureAngle = 45, kGrowth = 0.2f;
    const GameObject* ring = StickControl->ring.Object();
    if (!ring) return;
    const Vector2 value = StickControl->GetCurrentValue();
    // While a thumb only rests there, the hero fires at who is near.
    const bool leads = !hightlightRange || !InputManagerEx::IsPushAutoAim() || hightlightRange->IsAiming();
    Transform& light = *HighLightGo->transform();
    light.SetPosition(StickControl->RingPosition());
    // The picture is turned back by 45 degrees, so a push straight up, (0, 1), gives 90 - 45 = 45.
    light.SetLocalRotation(Quaternion::Euler(0, 0, Mathf::Atan2(value.y, value.x) * Mathf::Rad2Deg - kPictureAngle));
    HighLightGo->SetActive(leads && value != Vector2() && !GameManager::IsBossIntro);
    // The 0.2 is added, not multiplied: a start scale of 1 and a ring at 1.5 give 1.7.
    light.SetLocalScale(Vector3::One() * (ring->transform()->LocalScale().x * m_startScale + kGrowth));
}

void InputStickHighLightController::SetTransparent(float alpha) {
    if (m_spriteRenderer) m_spriteRenderer->color.a = alpha;
    if (hightlightRange) hightlightRange->SetTransparent(alpha);
}
