#include "actors/AIActor.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/shown/FloorMap.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/camera/PlaceInView.h"
#include "view/camera/SharedView.h"

// --- The lean towards the aim, and the bounds of a sealed room ---

static float LeanLength(const CameraController& camera) { return camera.controllerCamera.AimContribution * 1.25f; }

static bool UsesLean(const CameraController& camera) {
    return GameManager::Options()->controllerAimLookMultiplier > 0 && !camera.PreventAimLook.Value();
}

static Vector2 HalfView(const CameraController& camera) {
    const ::Camera* view = camera.Camera();
    return (view->ViewportToWorld({1, 1, 0}) - view->ViewportToWorld({0, 0, 0})) / 2;
}

// As far as the player looks to the sides and up, each at most 1: along his stick, or towards the pointer.
static Vector2 LookOf(const PlayerController& player, const OrvikInput& input) {
    const Vector2 stick = input.ActiveActions()->Aim.Value();
    if (AimDevice::IsMouse(input)) return AimDevice::PointerFromMiddle();
    if (AimDevice::IsPad(input)) return stick.Magnitude() > 1 ? stick.Normalized() : stick;
    return player.IsPushAutoAim() ? stick.Normalized() : Vector2();
}

Vector2 CameraController::AimTarget() const {
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    if (GameManager::Instance()->IsPaused()) return m_lastAimOffset;
    if (!player || !input || !input->ActiveActions() || !player->AcceptingAnyInput()) return {};
    if (!FloorMap::HasInstance() || FloorMap::Instance()->IsFullscreen()) return {};
    const Vector2 look = LookOf(*player, *input);
    Vector2 target = look.Magnitude() > 0.1f ? look * LeanLength(*this) : Vector2();
    if (PreventZoveDoduAimOffset.Value()) target.y = std::min(target.y, 0.0f);
    return target;
}

// Beside a wall, while the player aims away from it, or whatever else the view looks at. From the hero to its middle.
static float KeepHeroFromThumbs(const CameraController& camera, float offset) {
    constexpr float kHero = 1.5f;  // half of him, and some air
    const ThumbRoom::Reach reach = ThumbRoom::Find();
    const float half = HalfView(camera).x;
    if (half <= kHero) return offset;
    return std::clamp(offset, std::min(kHero - reach.right * half, 0.0f), std::max(reach.left * half - kHero, 0.0f));
}

// 1 below a thumb, and less beside one, where the enemy may be next.
static float HiddenBy(const std::vector<Rect>& thumbs, Vector2 place, Vector2 air) {
    constexpr float kBeside = 0.4f;
    const auto covers = [&](Vector2 around) {
        return std::ranges::any_of(thumbs, [&](const Rect& thumb) {
            return Rect(thumb.Min() - around, thumb.Size() + around * 2).Contains(place);
        });
    };
    return covers({}) ? 1 : covers(air) ? kBeside : 0;
}

// How far aside the view goes so that thumbs hide as few enemies near the hero as possible: no farther than it must,
// and rather to where it is already.
static float FindClearView(const CameraController& camera, const PlayerController& player, Vector2 middle,
                           float current) {
    constexpr float kNear = 10, kMost = 6, kStep = 1, kWay = 0.04f, kChange = 0.02f, kAir = 1.5f;
    const Vector2 half = HalfView(camera);
    std::vector<Vector2> enemies;
    for (const AIActor* enemy : player.CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy && Vector2::Distance(enemy->CenterPosition(), player.CenterPosition()) < kNear)
            enemies.push_back(enemy->CenterPosition());
    const std::vector<Rect> thumbs = ThumbRoom::HiddenPlaces();
    float best = 0, least = std::numeric_limits<float>::max();
    for (float aside = -kMost; aside <= kMost; aside += kStep) {
        float cost = kWay * std::abs(aside) + kChange * std::abs(aside - current);
        for (const Vector2 enemy : enemies) {
            const Vector2 way = enemy - middle - Vector2(aside, 0);
            cost += HiddenBy(thumbs, {way.x / half.x, way.y / half.y}, {kAir / half.x, kAir / half.y});
        }
        if (cost < least) least = cost, best = aside;
    }
    return best;
}

namespace {
// Enemies come and go, and the view follows at leisure.
struct ClearView {
    float aside = 0, velocity = 0;
};
ClearView s_clearView;
WORLD_STATIC(s_clearView);
}  // namespace

static float LeadAroundThumbs(const CameraController& camera, const PlayerController* player, Vector2 middle,
                              bool isUpdate) {
    constexpr float kTime = 0.5f, kFastest = 8;
    if (!isUpdate) return s_clearView.aside;
    const bool isFighting = AimDevice::UsesFingers() && player && player->CurrentRoom() && player->IsInCombat();
    const float wanted = isFighting ? FindClearView(camera, *player, middle, s_clearView.aside) : 0;
    s_clearView.aside = Mathf::SmoothDamp(s_clearView.aside, wanted, s_clearView.velocity, kTime, kFastest,
                                          GameManager::INVARIANT_DELTA_TIME);
    return s_clearView.aside;
}

Vector2 CameraController::GetCoreOffset(Vector2 basePosition, bool isUpdate) {
    Vector2 target = AimTarget();
    float time = controllerCamera.AimContributionTime;
    if (target == Vector2()) {
        time = controllerCamera.AimContributionSlowTime;
    } else if (m_lastAimOffset != Vector2()) {
        float turn = OrvikMathCollege::Atan2Degrees(target) - OrvikMathCollege::Atan2Degrees(m_lastAimOffset);
        if (std::abs(OrvikMathCollege::ClampAngle180(turn)) > 135) time = controllerCamera.AimContributionFastTime;
    }
    Vector2 lean =
        Mathf::SmoothDamp(m_lastAimOffset, target, m_aimOffsetVelocity, time, 20, GameManager::INVARIANT_DELTA_TIME);
    if (isUpdate) m_lastAimOffset = lean;

    Vector2 position = basePosition;
    const PlayerController* player = LeadingPlayer();
    const PlayerController* inRoom = PlayerInAction();
    if (controllerCamera.state == ControllerCameraState::RoomLock && inRoom && inRoom->CurrentRoom()) {
        Rect room = inRoom->CurrentRoom()->cameraBoundingRect;
        room.y += 1;
        position = GetBoundedCameraPositionInRect(room, basePosition, lean);
        // Beside a wall it would else be longer, and the player at the edge of the picture.
        lean = Vector2::ClampMagnitude(lean, LeanLength(*this));
    }
    if (UsesLean(*this) && OverrideZoomScale() == 1 && !GameManager::IsLocalCoop()) position += lean;
    Vector2 offset = position - basePosition;
    offset.x += LeadAroundThumbs(*this, player, basePosition + offset, isUpdate);
    // Two on one device are kept by what lies between them.
    const float hero = player && !GameManager::IsLocalCoop() ? PlaceInView(*player).x : basePosition.x;
    offset.x = KeepHeroFromThumbs(*this, basePosition.x + offset.x - hero) + hero - basePosition.x;
    // He may stand in a long doorway, of which the room's bounds know nothing.
    const bool isBounded = controllerCamera.state == ControllerCameraState::RoomLock && !GameManager::IsLocalCoop();
    if (player && (isBounded || !m_focusObjects.empty()) && !IsFightElsewhere())
        offset = SharedView::KeepInView(basePosition + offset, HalfView(*this)) - basePosition;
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
        float beyond = (view.Size() - room.Size()) / 2;
        if (view.Center() == room.Center()) return focal;
        bool isLow = view.Center() < room.Center();
        border = isLow ? lowBorder : highBorder;
        t = std::abs(room.Center() - view.Center()) / (room.Size() / 2);
        float bump = std::max(1.0f, border - beyond) * curve.Evaluate(t);
        position = room.Center() + (isLow ? -bump : bump);
    } else if (view.min < room.min) {
        border = lowBorder;
        t = (room.min - view.min) / (view.Size() / 2);
        position = room.min - border * curve.Evaluate(t) + view.Size() / 2;
    } else if (view.max > room.max) {
        border = highBorder;
        t = (view.max - room.max) / (view.Size() / 2);
        position = room.max + border * curve.Evaluate(t) - view.Size() / 2;
    } else {
        return focal;
    }
    lean = (1 - t) * lean + border / leanLength * t * lean;
    return position;
}
}  // namespace

Vector2 CameraController::GetBoundedCameraPositionInRect(const Rect& room, Vector2 focalPos, Vector2& aimOffset) const {
    const Vector2 half = HalfView(*this);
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
    if (ManualControl() || OrvikInput::GetInstanceForPlayer(0)->IsKeyboardAndMouse() || !UsesLean(*this) ||
        OverrideZoomScale() != 1 || GameManager::IsLocalCoop())
        return {};
    return m_lastAimOffset;
}

// --- Zoom: more or fewer large pixels make the picture ---

static int MacroPixels(int pixels, float zoom) { return Mathf::FloorToInt(pixels / zoom / 2) * 2; }

void CameraController::SetMacroPixels() {
    float scale = Pixelator::CameraScale();
    float zoom = CurrentZoomScale - (scale >= 1.2f ? 0.2f : scale >= 1.1f ? 0.1f : 0);
    Pixelator* pixelator = Pixelator::Instance();
    pixelator->NUM_MACRO_PIXELS_HORIZONTAL = MacroPixels(OrvikCameraUtility::H_PIXELS(), zoom);
    pixelator->NUM_MACRO_PIXELS_VERTICAL = MacroPixels(OrvikCameraUtility::V_PIXELS(), zoom);
    pixelator->MacroPixelExcess =
        static_cast<float>(OrvikCameraUtility::V_PIXELS()) / zoom / pixelator->NUM_MACRO_PIXELS_VERTICAL;
}

void CameraController::HoldZoom(const Object* holder, float zoomScale) {
    zoomScale == 1 ? m_zooms.LetGo(holder) : m_zooms.Hold(holder, zoomScale);
}

void CameraController::UpdateZoom() {
    const float wanted = IsFightElsewhere() ? 1 : OverrideZoomScale();
    CurrentZoomScale = Mathf::MoveTowards(CurrentZoomScale, wanted, 0.5f * GameManager::INVARIANT_DELTA_TIME);
    SetMacroPixels();
}

void CameraController::SetZoomScaleImmediate() {
    CurrentZoomScale = OverrideZoomScale();
    if (Pixelator::HasInstance()) SetMacroPixels();
}
