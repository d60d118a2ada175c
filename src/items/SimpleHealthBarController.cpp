/*
 * Fits a two-strip bar to a body once, in Initialize, and from then on sets the width of the front
 * strip each frame by the health that is left.
 */
#include "items/SimpleHealthBarController.h"

#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "guikit/qvVectorExtensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

CLASS(SimpleHealthBarController, Component, fg, bg);

static void SetWidth(Transform* strip, float width) { strip->SetLocalScale(WithX(strip->LocalScale(), width)); }

void SimpleHealthBarController::Initialize(SpeculativeRigidbody* srb, HealthHaver* h) {
    constexpr float kPixel = 0.0625f, kBelow = 0.25f;
    m_healthHaver = h;
    // A body 0.5 wide still gets a bar of 1; one 2.5 wide gets 2.5.
    m_baseScale = std::max(1.0f, srb->UnitWidth());
    Transform* bar = gameObject()->transform();
    bar->SetParent(h->transform());
    bar->SetPosition(ToVector3ZisY(Quantize(srb->UnitBottomCenter(), kPixel) - Vector2(0, kBelow)));
    SetWidth(fg, m_baseScale);
    SetWidth(bg, m_baseScale);
    // The strip grows to the right from its left end. With a width of 2 it starts at -1, and at
    // half health it reaches the middle.
    fg->SetLocalPosition({-m_baseScale / 2, 0});
    for (spkBaseSprite* strip : gameObject()->GetComponentsInChildren<spkBaseSprite>()) strip->UpdateZDepth();
}

void SimpleHealthBarController::EachFrame() {
    // Does nothing until Initialize has set the health. The percentage is used as a fraction, 1
    // being the full width.
    if (m_healthHaver) SetWidth(fg, m_healthHaver->GetCurrentHealthPercentage() * m_baseScale);
}
