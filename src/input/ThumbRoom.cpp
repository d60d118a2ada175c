/*
 * Finds out which parts of the picture the touch controls cover, so that other things can keep
 * clear of the thumbs. PlacesOf gives rectangles in pixels, HiddenPlaces turns them into picture
 * coordinates from -1 to 1, and Find reduces those to one free distance on each side of the
 * middle.
 */
#include "input/Fingers.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/TouchStickControl.h"
#include "input/AimDevice.h"
#include "input/InputManagerEx.h"
#include "input/TouchButtonExtend.h"

// Sticks come along with the thumb; what counts is where they rest.
static Vector2 RestOf(const TouchControl& control) { return control.transform()->Position(); }

static std::vector<Rect> PlacesOf(std::initializer_list<const TouchControl*> shown, const Camera& camera) {
    const Vector2 screen(static_cast<float>(Display::Width()), static_cast<float>(Display::Height()));
    auto inPixels = [&](Vector2 place) { return Vector2(camera.WorldToViewport(place)) * screen; };
    std::vector<Rect> places;
    for (const TouchControl* control : shown) {
        if (!control || !control->IsActive()) continue;
        // The size comes from the control's present rectangle, but its centre is the resting
        // place, so a stick being dragged doesn't shift the result.
        const Vector2 half = control->WorldRect().Size() / 2, rest = RestOf(*control);
        places.push_back(Rect::FromMinMax(inPixels(rest - half), inPixels(rest + half)));
    }
    return places;
}

std::vector<Rect> ThumbRoom::Controls() {
    const InputManagerEx* controls = InputManagerEx::Instance();
    if (!AimDevice::UsesFingers() || !controls->TouchCamera) return {};
    return PlacesOf(
        {controls->LeftStickControl, controls->FireStickControl, controls->FireBtnControl,
         controls->RightRollStickControl, controls->RightRollBtnControl, controls->LeftRollStickControl,
         controls->LeftRollBtnControl, controls->BlankBtnControl, controls->ReloadBtnControl, controls->SwapWeapon},
        *controls->TouchCamera);
}

std::vector<Rect> ThumbRoom::FixedControls() {
    const InputManagerEx* controls = InputManagerEx::Instance();
    // Unlike Controls, this doesn't ask whether fingers are in use.
    if (!controls || !controls->TouchCamera) return {};
    return PlacesOf({controls->PauseBtn, controls->MapBtn}, *controls->TouchCamera);
}

std::vector<Rect> ThumbRoom::HiddenPlaces() {
    auto inPicture = [](Vector2 pixel) {
        // Moves the middle of the picture to 0: a viewport place of 0.75 becomes 0.5.
        return OrvikCameraUtility::ConvertScreenToGameViewport(pixel) * 2 - Vector2::One();
    };
    std::vector<Rect> places = Controls();
    for (Rect& place : places) place = Rect::FromMinMax(inPicture(place.Min()), inPicture(place.Max()));
    return places;
}

// One thumb lies on the left, and another one on the right.
ThumbRoom::Reach ThumbRoom::Find() {
    constexpr float kLeast = 0.1f;  // whoever puts a button there wants it there
    Reach reach;
    for (const Rect& place : HiddenPlaces()) {
        // The control nearest to the middle decides: left edges at 0.6 and 0.4 give 0.4. One that
        // lies across the middle counts for neither side.
        if (place.x > 0) reach.right = std::clamp(place.x, kLeast, reach.right);
        if (place.XMax() < 0) reach.left = std::clamp(-place.XMax(), kLeast, reach.left);
    }
    return reach;
}
