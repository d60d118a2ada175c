/*
 * Colours the fire stick's ring and fades in a ripple over it while the player at the screen aims
 * by pushing. EachFrame keeps the ripple on the ring and compares the aim with m_isShowRipple, so
 * that the fade starts once for each push.
 */
#include "input/HightLightRangColor.h"

#include "core/Over.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/input/TouchStickControl.h"
#include "engine/scene/Routines.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(HightLightRangColor, Component, StickControl, ripple);

static void Tint(SpriteRenderer& renderer, Color color) {
    // The ring's transparency is kept; only its hue changes.
    color.a = renderer.color.a;
    renderer.color = color;
}

bool HightLightRangColor::IsAiming() const {
    const PlayerController* player = GameManager::HasInstance() ? OrvikInput::PlayerAtScreen() : nullptr;
    return player && player->IsPushAutoAim();
}

void HightLightRangColor::EachFrame() {
    const GameObject* ring = StickControl->ring.Object();
    if (!ring || !GameManager::HasInstance()) return;
    ripple->transform()->SetPosition(StickControl->RingPosition());
    ripple->transform()->SetLocalScale(ring->transform()->LocalScale());
    const bool isAiming = IsAiming();
    Tint(*ring->GetComponent<SpriteRenderer>(), isAiming ? Color::Green() : Color::White());
    if (!isAiming) {
        // The fade is stopped first, or its next step would make the ripple visible again.
        StopRoutine(m_fade);
        m_isShowRipple = false;
        ripple->color.a = 0;
    } else if (!std::exchange(m_isShowRipple, true)) {
        m_fade = StartRoutine(ShowRipple());
    }
}

Routine HightLightRangColor::ShowRipple() {
    constexpr float maxTimer = 0.3f;
    co_await Over(maxTimer, &Time::UnscaledDeltaTime,
                  [&](float part) { ripple->color.a = part * m_spriteTransparent; });
    ripple->color.a = m_spriteTransparent;
}
