/*
 * Works out how far the camera stands from its base position and how many large pixels make the
 * picture. GetCoreOffset smooths a lean out of AimTarget, lets a locked room bound both the
 * position and the lean, and adds them up. The smoothed lean stays in m_lastAimOffset between
 * updates, where GetAimContribution reads it. Zoom takes its own path: the scale changes at once
 * or step by step, and SetMacroPixels turns it into the Pixelator's counts.
 */
#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "input/CameraController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "render/Pixelator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/Minimap.h"

// --- The lean towards the aim, and the bounds of a sealed room ---

static float LeanLength(const CameraController& camera) { return camera.controllerCamera.AimContribution * 1.25f; }

static bool UsesLean(const CameraController& camera) {
    return GameManager::Options()->controllerAimLookMultiplier > 0 && !camera.PreventAimLook;
}

Vector2 CameraController::AimTarget() const {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    bool isPushed = InputManagerEx::Instance() && InputManagerEx::Instance()->IsPushAutoAim() && player &&
                    player->IsPushAutoAim() && Minimap::HasInstance() && !Minimap::Instance()->IsFullscreen();
    OrvikInput* input = isPushed ? OrvikInput::GetInstanceForPlayer(0) : nullptr;
    if (!input || !input->ActiveActions()) return {};
    Vector2 stick = input->ActiveActions()->Aim.Value();
    // Beyond 0.1 only the stick's direction counts: with an AimContribution of 4, pushes of 0.3
    // and of 1 both give a target 5 long.
    Vector2 target = stick.Magnitude() > 0.1f ? stick.Normalized() * LeanLength(*this) : Vector2();
    if (PreventZoveDoduAimOffset) target.y = std::min(target.y, 0.0f);
    return target;
}

Vector2 CameraController::GetCoreOffset(Vector2 basePosition, bool isUpdate) {
    Vector2 target = AimTarget();
    float time = controllerCamera.AimContributionTime;
    if (target == Vector2()) {
        time = controllerCamera.AimContributionSlowTime;
    } else if (m_lastAimOffset != Vector2()) {
        // Directions of 170 and -170 degrees differ by 340 as numbers but by 20 on the circle, so
        // the turn is brought within half a circle before it is compared. Only near reversals take
        // the fast time.
        float turn = OrvikMathCollege::Atan2Degrees(target) - OrvikMathCollege::Atan2Degrees(m_lastAimOffset);
        if (std::abs(OrvikMathCollege::ClampAngle180(turn)) > 135) time = controllerCamera.AimContributionFastTime;
    }
    Vector2 lean =
        Mathf::SmoothDamp(m_lastAimOffset, target, m_aimOffsetVelocity, time, 20, GameManager::INVARIANT_DELTA_TIME);
    // Stored before the room's bounds change the local lean, so that the next smoothing starts
    // from the plain value.
    if (isUpdate) m_lastAimOffset = lean;

    Vector2 position = basePosition;
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    if (controllerCamera.state == ControllerCameraState::RoomLock && player && player->CurrentRoom()) {
        Rect room = player->CurrentRoom()->cameraBoundingRect;
        room.y += 1;
        position = GetBoundedCameraPositionInRect(room, basePosition, lean);
    }
    // Where the lean is left out, the bounds of a locked room still hold.
    if (UsesLean(*this) && OverrideZoomScale == 1 && !GameManager::IsLocalCoop()) position += lean;
    Vector2 offset = position - basePosition;
    return offset.Magnitude() < 1.0f / 64.0f ? Vector2() : offset;
}

namespace {
// One axis of the view within a room, in units.
struct Span {
    float min, max;
    float Size() const { return max - min; }
    float Center() const { return (min + max) / 2; }
};

// Where the middle of the view goes on one axis so that it shows no more than a border beyond the room. Near the edges
// the lean changes over to the border's own length.
float BoundAxis(Span room, Span view, float lowBorder, float highBorder, const AnimationCurve& curve, float leanLength,
                float focal, float& lean) {
    float t, position, border;
    if (view.Size() > room.Size()) {
        // A room of 0 to 10 in a view of -1 to 15 leaves 3 on each side. With a border of 5 and t
        // = 2 / 5, the middle goes to 5 plus twice the curve's value at 0.4.
        float beyond = (view.Size() - room.Size()) / 2;
        if (view.Center() == room.Center()) return focal;
        bool isLow = view.Center() < room.Center();
        border = isLow ? lowBorder : highBorder;
        t = std::abs(room.Center() - view.Center()) / (room.Size() / 2);
        float bump = std::max(1.0f, border - beyond) * curve.Evaluate(t);
        position = room.Center() + (isLow ? -bump : bump);
    } else if (view.min < room.min) {
        border = lowBorder;
        // A view of -4 to 12 at a room that begins at 0 has t = 4 / 8. With a border of 2 and a
        // curve value of 1 the middle goes to 6, so the view begins at -2.
        t = (room.min - view.min) / (view.Size() / 2);
        position = room.min - border * curve.Evaluate(t) + view.Size() / 2;
    } else if (view.max > room.max) {
        border = highBorder;
        t = (view.max - room.max) / (view.Size() / 2);
        position = room.max + border * curve.Evaluate(t) - view.Size() / 2;
    } else {
        return focal;
    }
    // At t = 1 a full lean of leanLength becomes the border. Halfway, a lean of 4 with a border of
    // 2 and a leanLength of 5 gives 2 + 0.8 = 2.8.
    lean = (1 - t) * lean + border / leanLength * t * lean;
    return position;
}
}  // namespace

Vector2 CameraController::GetBoundedCameraPositionInRect(const Rect& room, Vector2 focalPos, Vector2& aimOffset) const {
    ::Camera* camera = Camera();
    Vector2 half = (camera->ViewportToWorld({1, 1, 0}) - camera->ViewportToWorld({0, 0, 0})) / 2;
    float border = controllerCamera.VisibleBorder, scale = Pixelator::CameraScale();
    float sides = border * 2.3f * InputManagerEx::screenScale * scale;
    float bottom = border * 1.2f * scale;
    const AnimationCurve& curve = controllerCamera.BorderBumperCurve;

    return {BoundAxis({room.x, room.XMax()}, {focalPos.x - half.x, focalPos.x + half.x}, sides, sides, curve,
                      LeanLength(*this), focalPos.x, aimOffset.x),
            BoundAxis({room.y, room.YMax()}, {focalPos.y - half.y, focalPos.y + half.y}, bottom, border, curve,
                      LeanLength(*this), focalPos.y, aimOffset.y)};
}

// The lean is for sticks alone, and every player counts as using a keyboard and a pointer.
Vector2 CameraController::GetAimContribution() const {
    if (m_manualControl || OrvikInput::GetInstanceForPlayer(0)->IsKeyboardAndMouse() || !UsesLean(*this) ||
        OverrideZoomScale != 1 || GameManager::IsLocalCoop())
        return {};
    return m_lastAimOffset;
}

// --- Zoom: more or fewer large pixels make the picture ---

static int MacroPixels(int pixels, float zoom) { return Mathf::FloorToInt(pixels / zoom / 2) * 2; }

void CameraController::SetMacroPixels() {
    float scale = Pixelator::CameraScale();
    // A larger camera scale lowers the zoom and so raises the counts: 270 pixels at zoom 1 become
    // 336 once the scale reaches 1.2, since 270 / 0.8 = 337.5 is rounded down to an even number.
    float zoom = CurrentZoomScale - (scale >= 1.2f ? 0.2f : scale >= 1.1f ? 0.1f : 0);
    Pixelator* pixelator = Pixelator::Instance();
    pixelator->NUM_MACRO_PIXELS_HORIZONTAL = MacroPixels(OrvikCameraUtility::H_PIXELS(), zoom);
    pixelator->NUM_MACRO_PIXELS_VERTICAL = MacroPixels(OrvikCameraUtility::V_PIXELS(), zoom);
    // What the rounding cut off, as a factor: 270 pixels at zoom 1.2 make 225, the count is 224,
    // and the excess is 225 / 224.
    pixelator->MacroPixelExcess =
        static_cast<float>(OrvikCameraUtility::V_PIXELS()) / zoom / pixelator->NUM_MACRO_PIXELS_VERTICAL;
}

void CameraController::UpdateZoom() {
    CurrentZoomScale =
        Mathf::MoveTowards(CurrentZoomScale, OverrideZoomScale, 0.5f * GameManager::INVARIANT_DELTA_TIME);
    SetMacroPixels();
}

void CameraController::SetZoomScaleImmediate(float zoomScale) {
    // Both are set, or UpdateZoom would drift back to the old target.
    OverrideZoomScale = CurrentZoomScale = zoomScale;
    if (Pixelator::HasInstance()) SetMacroPixels();
}
