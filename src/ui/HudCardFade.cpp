/*
 * Finds the part of the world behind a HUD card and fades the panel while something of the fight
 * is in it.
 */
#include "ui/HudCardFade.h"

#include "combat/FightInSight.h"
#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"
#include "guikit/qvControl.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

// The part of the world that a control lies over.
static Rect PlaceBehind(qvControl& control) {
    const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
    const Rect card = control.GetScreenRect();
    auto toWorld = [&](float x, float down) {
        // The control's rectangle counts from the top, the conversion from the bottom: at a height
        // of 1080, 1000 down becomes 80.
        const Vector2 pixel(x, static_cast<float>(Display::Height()) - down);
        return Vector2(camera->ViewportToWorld(OrvikCameraUtility::ConvertScreenToGameViewport(pixel)));
    };
    const Vector2 corner = toWorld(card.x, card.YMax());
    return {corner, toWorld(card.XMax(), card.y) - corner};
}

void HudCardFade::StepAside(qvControl& panel, qvControl& card) {
    constexpr float kFaint = 0.3f, kChangesInSecond = 6;
    // The controller is tested before PlaceBehind, which uses its camera.
    const bool isInTheWay =
        card.IsVisible() && GameManager::Instance()->MainCameraController() && FightInSight::IsIn(PlaceBehind(card));
    // From full to faint takes 0.7 / 6, about 0.12 seconds.
    panel.SetOpacity(Mathf::MoveTowards(panel.Opacity(), isInTheWay ? kFaint : 1,
                                        kChangesInSecond * GameManager::INVARIANT_DELTA_TIME));
}
