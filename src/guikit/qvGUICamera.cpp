#include "guikit/qvGUICamera.h"

#include "core/OrvikCameraUtility.h"
#include "guikit/qvGUIManager.h"

CLASS(qvGUICamera, Component, cameraPositionOffset, MaintainCameraAspect, ForceToSixteenNine);

void qvGUICamera::WhenCreated() {
    if (!MaintainCameraAspect) return;
    EachFrame();
    Transform* above = transform()->Parent();
    if (auto* manager = above ? above->gameObject()->GetComponent<qvGUIManager>() : nullptr)
        manager->onResolutionChanged();
}

void qvGUICamera::EachFrame() {
    auto* camera = GetComponent<Camera>();
    if (!MaintainCameraAspect || !camera) return;
    if (ForceToSixteenNine)
        OrvikCameraUtility::MaintainCameraAspectForceAspect(camera, 1.7777778f);
    else
        OrvikCameraUtility::MaintainCameraAspect(camera);
}
