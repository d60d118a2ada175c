/*
 * Holds the camera to its aspect at creation and in each frame, and has the manager on the parent
 * object lay its controls out for the picture that results.
 */
#include "guikit/qvGUICamera.h"

#include "core/OrvikCameraUtility.h"
#include "guikit/qvGUIManager.h"

CLASS(qvGUICamera, Component, cameraPositionOffset, MaintainCameraAspect, ForceToSixteenNine);

// Null for a camera without a parent or under one that has no manager; both callers then only keep
// the aspect.
static qvGUIManager* ManagerOf(const qvGUICamera& camera) {
    Transform* above = camera.transform()->Parent();
    return above ? above->gameObject()->GetComponent<qvGUIManager>() : nullptr;
}

void qvGUICamera::WhenCreated() {
    if (!MaintainCameraAspect) return;
    KeepAspect();
    if (qvGUIManager* manager = ManagerOf(*this)) manager->onResolutionChanged();
}

void qvGUICamera::KeepAspect() {
    auto* camera = GetComponent<Camera>();
    if (!MaintainCameraAspect || !camera) return;
    if (ForceToSixteenNine)
        OrvikCameraUtility::MaintainCameraAspectForceAspect(camera, 1.7777778f);
    else
        OrvikCameraUtility::MaintainCameraAspect(camera);
}

// Nobody shall measure on the new picture where controls stand on the old one.
void qvGUICamera::EachFrame() {
    KeepAspect();
    if (qvGUIManager* manager = ManagerOf(*this)) manager->FollowScreen();
}
