#include "ui/DefaultLabelController.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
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
    label.SetTextScale(std::max(kUsualScale, InHand::SmallestCapitals() / (kCapitals * pixel)));
    panel.SetHeight(label.Height() + kBorders);
}

Routine DefaultLabelController::Expand() {
    constexpr float kDuration = 0.3f;
    FitText(*label, *panel);
    const float width = label->Width() + 1;
    panel->SetWidth(1);
    co_await Over(kDuration, [&](float part) { panel->SetWidth(Mathf::Lerp(1, width, part)); });
}

void DefaultLabelController::EachFrameLate() {
    if (targetObject) Follow();
}

void DefaultLabelController::Follow() {
    Vector3 place = qvFollowObject::ConvertWorldSpaces(targetObject->Position() + offset,
                                                       GameManager::Instance()->MainCameraController()->Camera(),
                                                       panel->GetManager()->RenderCamera());
    place.z = 0;
    transform()->SetPosition(QuantizeFloor(place, GameUIRoot::GridStep(panel)));
}
