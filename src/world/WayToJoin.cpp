/*
 * Shows a sign over a spot while a second player is awaited and the first one isn't close to it.
 * Each late frame decides whether the sign is shown, then clamps its place to the camera's visible
 * area. If the clamping moved it, an arrow beside it points to the real spot.
 */
#include "core/OrvikBehaviour.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/SecondPlayer.h"
#include "view/camera/CameraController.h"

namespace {
// Marks whom a second player has to ask. While that one isn't in the picture, the sign waits at its edge, with an
// arrow.
class WayToJoin : public OrvikBehaviour {
public:
    Ref<spkBaseSprite> Sign, Arrow;
    Vector2 Head;  // from this object

    void EachFrameLate() override {
        // The check for a primary player has to come before IsAnybodyNear, which uses him without
        // asking.
        const bool isShown = SecondPlayer::IsAwaited() && GameManager::Instance()->PrimaryPlayer() && !IsAnybodyNear();
        Show(Sign, isShown);
        if (isShown) PlaceSign();
    }

private:
    static void Show(const Component* part, bool isShown) {
        if (part->gameObject()->IsActiveSelf() != isShown) part->gameObject()->SetActive(isShown);
    }
    static void Place(spkBaseSprite* part, Vector2 place) {
        part->transform()->SetPosition(OrvikUtility::QuantizeVector(place));
        part->UpdateZDepth();
    }

    // He reads there what she is.
    bool IsAnybodyNear() const {
        constexpr float kNear = 1.6f;
        const Vector2 first = GameManager::Instance()->PrimaryPlayer()->CenterPosition();
        return Vector2::Distance(first, sprite()->WorldCenter()) < kNear;
    }

    void PlaceSign() {
        constexpr float kArrow = 0.8f;
        const Vector2 head = XY(transform()->Position()) + Head, margin(2, 2);
        const CameraController* camera = GameManager::Instance()->MainCameraController();
        // With a view from 0 to 30 and a head at x 40, the sign stands at 28, two units inside the
        // edge.
        const Vector2 place =
            Vector2::Max(Vector2::Min(head, camera->MaxVisiblePoint() - margin), camera->MinVisiblePoint() + margin);
        Place(Sign, place);
        // Clamping returns a head within the bounds unchanged, so an exact comparison tells
        // whether the sign was moved.
        Show(Arrow, place != head);
        if (place == head) return;
        const float angle = Vector2Extensions::ToAngle(head - place);
        Arrow->transform()->SetRotation(Quaternion::Euler(0, 0, angle));
        // Measured from the sign's centre, so the sign has to be placed first.
        Place(Arrow, Sign->WorldCenter() + OrvikMathCollege::DegreesToVector(angle, kArrow));
    }
};
CLASS(WayToJoin, OrvikBehaviour, Sign, Arrow, Head);
}  // namespace
