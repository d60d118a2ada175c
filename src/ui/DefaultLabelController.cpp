/*
 * Keeps a text beside a thing of the world. Trigger fits the letters and unfolds the panel to the
 * width of its label, while each late frame places it anew for as long as it has a target. The
 * place is carried over from the world's camera to that of the HUD, shifted sideways into view and
 * then raised above labels that come earlier in GameUIRoot's list. As only later labels give way,
 * two of them don't push each other in turn.
 */
#include "ui/DefaultLabelController.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvVectorExtensions.h"
#include "input/Fingers.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "view/camera/CameraController.h"

CLASS(DefaultLabelController, OrvikBehaviour, label, panel, targetObject, offset);

void DefaultLabelController::Trigger() { StartRoutine(Expand()); }

void DefaultLabelController::Trigger(Transform* aTarget, Vector3 anOffset) {
    targetObject = aTarget;
    offset = anOffset;
    Trigger();
}

// In the hand, prices and names need larger letters.
static void FitText(qvLabel& label, qvPanel& panel) {
    constexpr float kUsualScale = 2, kCapitals = 9, kBorders = 10;
    const float pixel = panel.GetScreenRect().height / panel.Height();
    // With 3 screen pixels to a panel unit, capitals of 81 pixels need a scale of 3; those of 40
    // would need about 1.5, so the usual 2 stays.
    label.SetTextScale(std::max(kUsualScale, InHand::SmallestCapitals() / (kCapitals * pixel)));
    panel.SetHeight(label.Height() + kBorders);
}

Routine DefaultLabelController::Expand() {
    constexpr float kDuration = 0.3f;
    FitText(*label, *panel);
    // Measured after the letters have been fitted, as the panel unfolds to this width.
    const float width = label->Width() + 1;
    panel->SetWidth(1);
    co_await Over(kDuration, [&](float part) { panel->SetWidth(Mathf::Lerp(1, width, part)); });
}

void DefaultLabelController::EachFrameLate() {
    if (targetObject) Follow();
}

// Whoever sees a thing can read the whole text beside it.
static float ShiftIntoView(qvPanel& panel, Vector2 thing) {
    const Camera& camera = *panel.GetManager()->RenderCamera();
    const float screen = static_cast<float>(camera.PixelWidth());
    const float x = camera.WorldToScreen(thing).x;
    // The label of a thing that is out of view isn't held back at the edge.
    if (x < 0 || x > screen) return 0;
    const Rect shown = panel.GetScreenRect();
    // A label from 900 to 1100 on a screen of 1000 moves by -100. One that is wider than the
    // screen stops with its left edge at 0, so the beginning can be read.
    const float shift = std::max(std::min(0.0f, screen - shown.XMax()), -shown.x);
    return shift / shown.width * panel.Width() * panel.PixelsToUnits();
}

// On the screen, downwards, once it is unfolded.
Rect DefaultLabelController::UnfoldedRect() const {
    Rect rect = panel->GetScreenRect();
    // A panel that is still unfolding counts with its final width, so its neighbours don't have to
    // move as it grows.
    rect.width *= std::max(1.0f, label->Width() / panel->Width());
    return rect;
}

float DefaultLabelController::FindPixelsAbove(Rect shown, const DefaultLabelController* last) {
    float top = shown.YMax();
    for (const Ref<DefaultLabelController>& other : GameUIRoot::Instance()->DefaultLabels()) {
        if (last && other.Get() == last) break;
        if (!other || !other->panel->IsVisible()) continue;
        const Rect taken = other->UnfoldedRect();
        // Here top is where the text's lower edge may stand, with y counted downwards. If that
        // edge is at 300 and a shown label reaches from 270 to 310, it goes to 270 and the result
        // is 30.
        if (taken.Overlaps({shown.x, top - shown.height, shown.width, shown.height})) top = taken.y;
    }
    return shown.YMax() - top;
}

void DefaultLabelController::Follow() {
    auto onHud = [this](Vector3 place) {
        place = qvFollowObject::ConvertWorldSpaces(place, GameManager::Instance()->MainCameraController()->Camera(),
                                                   panel->GetManager()->RenderCamera());
        return Vector3(place.x, place.y, 0);
    };
    const float step = GameUIRoot::GridStep(panel);
    Vector3 place = onHud(targetObject->Position() + offset);
    // The panel must already stand at its place, because ShiftIntoView measures it on the screen;
    // the same holds for the second placing and UnfoldedRect.
    transform()->SetPosition(QuantizeFloor(place, step));
    place.x += ShiftIntoView(*panel, onHud(targetObject->Position()));
    transform()->SetPosition(QuantizeFloor(place, step));
    // Two heroes may stand at neighbouring things: the later text shows above the earlier one.
    const Rect shown = UnfoldedRect();
    place.y += FindPixelsAbove(shown, this) / shown.height * panel->Height() * panel->PixelsToUnits();
    transform()->SetPosition(QuantizeFloor(place, step));
}
