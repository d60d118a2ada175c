/*
 * Keeps the view on the great ship, holds the players inside that view, scrolls the stars and
 * switches the ship's guns between timed and triggered fire. InitCamera starts the camera work: it
 * takes manual control, fixes the view's x and puts a movement restrictor on the players. From
 * then on PostRigidbodyMovement places the camera after each physics step, until EndCameraLock.
 * EachFrame refreshes the pixel bounds that the restrictor reads.
 */
#include "bosses/pasts/BossFinalRogueController.h"

#include "bosses/pasts/BossFinalRogueGunController.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/OrvikUtility_View.h"
#include "view/camera/CameraController.h"
#include "world/pasts/PilotPastController.h"

CLASS(BossFinalRogueController, OrvikBehaviour, cameraPoint, BaseGuns, minPlayerDist, maxPlayerDist, playerDistOffset,
      minScrollDist, maxScrollDist, scrollMultiplier);

void BossFinalRogueController::WhenStarted() {
    PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&BossFinalRogueController::PostRigidbodyMovement>(this);
    GameObjectExtensions::SetLayerRecursively(gameObject(), Layers::BG_Critical);
    m_pastController = FindFirst<PilotPastController>();
}

void BossFinalRogueController::WhenDestroyed() {
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&BossFinalRogueController::PostRigidbodyMovement>(
            this);
}

// --- The view ---

// The nearer the player is to the ship, the more of it he sees.
float BossFinalRogueController::HeightOfView() const {
    const PlayerController* player = LeadingPlayer();
    if (!player) return 0;
    // The distance is taken from hitbox bottom to player's bottom. With the header's defaults, 14
    // or more gives 0, -10 or less gives the full 7, and 2 lies halfway and gives 3.5.
    const float way = specRigidbody()->HitboxPixelCollider()->UnitBottom() - player->specRigidbody()->UnitBottom();
    return Mathf::SmoothStep(playerDistOffset, 0, Mathf::InverseLerp(minPlayerDist, maxPlayerDist, way));
}

Vector2 BossFinalRogueController::CameraPos() const {
    const CameraController* camera = m_camera ? m_camera.Get() : GameManager::Instance()->MainCameraController();
    const Vector2 point = cameraPoint->transform()->Position();
    // The camera's position is its centre, so taking off half the view's height puts the upper
    // edge at the point plus HeightOfView. Until InitCamera has fixed x, the point's own x serves.
    return {m_cameraX.value_or(point.x), point.y + HeightOfView() - camera->Camera()->orthographicSize};
}

void BossFinalRogueController::InitCamera() {
    // The intro may call this twice. A second pass would add the restrictor to each player again.
    if (m_camera) return;
    m_camera = GameManager::Instance()->MainCameraController();
    m_lockCamera = true;
    m_camera->SetManualControl(this, true);
    // CameraPos must run before m_cameraX is set, as it then still takes x from cameraPoint.
    // Afterwards x stays fixed even if the ship moves.
    const Vector2 place = CameraPos();
    m_camera->OverridePosition = ToVector3ZUp(place);
    m_cameraX = place.x;
    for (const PlayerController* player : PlayersHere())
        player->specRigidbody()->MovementRestrictor.Add<&BossFinalRogueController::CameraBoundsMovementRestrictor>(
            this);
}

void BossFinalRogueController::EndCameraLock() { m_lockCamera = false; }

void BossFinalRogueController::PostRigidbodyMovement() {
    // m_lockCamera is set only in InitCamera, after m_camera, so the camera needs no check of its
    // own here.
    if (m_lockCamera) m_camera->OverridePosition = ToVector3ZUp(CameraPos());
}

void BossFinalRogueController::EachFrame() {
    if (m_camera && m_cameraX && m_pastController) ScrollStars();
    using OrvikUtility::ViewportType;
    auto pixelOf = [](Vector2 corner) {
        return PhysicsEngine::UnitToPixel(XY(OrvikUtility::ViewportToWorldpoint(corner, ViewportType::Gameplay)));
    };
    m_cachedCameraLowerLeftPixels = pixelOf({0, 0});
    m_cachedCameraUpperRightPixels = pixelOf({1, 1});
}

// The stars go by when the player would like to get out of the view.
void BossFinalRogueController::ScrollStars() const {
    const float aside = m_camera->GetCoreCurrentBasePosition().x - *m_cameraX;
    // With the defaults, up to 8 units aside gives no scrolling, 14 gives half of 0.05, thus
    // 0.025, and 20 or more gives 0.05. The sign follows the side.
    const float speed = Mathf::InverseLerp(minScrollDist, maxScrollDist, std::abs(aside)) * scrollMultiplier;
    m_pastController->BackgroundScrollSpeed.x = aside < 0 ? -speed : speed;
}

void BossFinalRogueController::CameraBoundsMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                              IntVector2 pixelOffset, bool& validLocation) {
    // A place that is already refused stays refused.
    if (!validLocation) return;
    const PixelCollider &feet = *body->PixelColliders.at(0), &head = *body->PixelColliders.at(1);
    const IntVector2 step = pixelOffset - prevPixelOffset;
    const IntVector2 min = feet.LowerLeft() + pixelOffset, max = feet.UpperRight() + pixelOffset;
    const int top = head.UpperRight().y + pixelOffset.y;
    // Only a step further outwards is refused, so a body that the moving view has left outside can
    // still come back. With the left edge at 100, feet that would reach 99 are stopped going left
    // but not going right.
    if ((step.x < 0 && min.x < m_cachedCameraLowerLeftPixels.x) ||
        (step.x > 0 && max.x > m_cachedCameraUpperRightPixels.x) ||
        (step.y < 0 && min.y < m_cachedCameraLowerLeftPixels.y) ||
        (step.y > 0 && top > m_cachedCameraUpperRightPixels.y))
        validLocation = false;
}

// --- The guns ---

void BossFinalRogueController::SetSuppressBaseGuns(bool value) {
    using FireType = BossFinalRogueGunController::FireType;
    // A change reaches every gun in BaseGuns, whatever its fireType was before. It doesn't stop a
    // shot under way, and a timed gun's countdown stands still until the gun is timed again.
    if (m_suppressBaseGuns == value) return;
    for (BossFinalRogueGunController* gun : BaseGuns) gun->fireType = value ? FireType::Triggered : FireType::Timed;
    m_suppressBaseGuns = value;
}
