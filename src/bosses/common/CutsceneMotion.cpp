/*
 * Moves a transform or the camera along a straight line, one Advance per frame, until it reports
 * its arrival.
 */
#include "bosses/common/CutsceneMotion.h"

#include "core/OrvikUtility.h"
#include "engine/math/Mathf.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

CLASS(CutsceneMotion, Object);

Ref<CutsceneMotion> CutsceneMotion::Of(CameraController* camera, std::optional<Vector2> targetPosition, float speed) {
    auto motion = New<CutsceneMotion>(camera->transform(), targetPosition, speed);
    motion->camera = camera;
    return motion;
}

bool CutsceneMotion::Advance(float deltaTime) {
    Vector2 end = lerpEnd ? *lerpEnd : GameManager::Instance()->MainCameraController()->GetIdealCameraPosition();
    float distance = Vector2::Distance(end, lerpStart);
    // Progress is a share of the way: at speed 5 over 10 units, 0.1 seconds add 0.05. A way of no
    // length counts as done, which also avoids dividing by zero. Clamping to exactly 1 makes the
    // comparison at the end reliable.
    lerpProgress = distance > 0 ? Mathf::Clamp01(lerpProgress + speed * deltaTime / distance) : 1;
    float progress = isSmoothStepped ? Mathf::SmoothStep(0, 1, lerpProgress) : lerpProgress;
    Vector2 place = Vector2::Lerp(lerpStart, end, progress);
    Vector3 position(place.x, place.y, zOffset);
    if (camera)
        camera->OverridePosition = position;
    else
        transform->SetPosition(OrvikUtility::QuantizeVector(position));
    return lerpProgress == 1;
}
