/*
 * Runs Virere's intro and keeps the players from walking down out of the view. Entering the room
 * restricts their motion and starts the talk; when the outro position is asked for, the camera
 * takes the room's point as a focus. The boss's death frees the players, while the camera is given
 * back only when this object is destroyed. EachFrame stores the view's lower edge, which the
 * restrictor reads as players move.
 */
#include "actors/HealthHaver.h"
#include "bosses/common/BossScenes.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/OrvikUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/OrvikUtility_View.h"
#include "view/camera/CameraController.h"
#include "world/pasts/BulletPastRoomController.h"

// Virere speaks first. Then the view keeps to his room, and the players to the view.
class VirereIntroDoer : public SpecificIntroDoer {
public:
    Ref<GameObject> cameraPoint;

    void WhenStarted() override {
        m_room = GetAbsoluteRoom(XY(transform()->Position()));
        m_room->Entered.Add<&VirereIntroDoer::PlayerEnteredRoom>(this);
        healthHaver()->OnPreDeath.Add<&VirereIntroDoer::OnPreDeath>(this);
    }
    void WhenDestroyed() override {
        if (m_room) m_room->Entered.Remove<&VirereIntroDoer::PlayerEnteredRoom>(this);
        // The boss can go without dying first, so the restriction is lifted here as well. After a
        // death this call finds nothing to do.
        RestrictMotion(false);
        ModifyCamera(false);
        SpecificIntroDoer::WhenDestroyed();
    }
    void EachFrame() override {
        const Vector3 bottom = OrvikUtility::ViewportToWorldpoint({0.5f, 0}, OrvikUtility::ViewportType::Camera);
        m_cachedCameraMinY = PhysicsEngine::UnitToPixel(XY(bottom)).y;
    }

    void PlayerWalkedIn(PlayerController*, Animators&) override { LetTorchesPass(m_room); }
    std::optional<Vector2> OverrideOutroPosition() override {
        ModifyCamera(true);
        // An empty result names no position; the call serves only to change the camera.
        return {};
    }

private:
    static bool IsInLevel() {
        return GameManager::HasInstance() && !GameManager::Instance()->IsLoadingLevel() &&
               !GameManager::IsReturningToHub;
    }

    void PlayerEnteredRoom(PlayerController*) {
        RestrictMotion(true);
        if (auto* director = BulletPastRoomController::Find(BulletPastRoomController::BulletRoomCategory::ROOM_C))
            StartRoutine(director->HandleVirereIntro(transform()));
    }
    void OnPreDeath(Vector2) { RestrictMotion(false); }

    void ModifyCamera(bool value) const {
        // Outside a running level the camera is left alone, even when the hold would be given
        // back.
        if (!IsInLevel()) return;
        CameraController* camera = GameManager::Instance()->MainCameraController();
        if (!camera) return;  // the program ends
        // The hold is in this object's name, so it must be let go with the same one.
        value ? camera->PreventAimLook.Hold(this) : camera->PreventAimLook.LetGo(this);
        if (value)
            camera->AddFocusPoint(cameraPoint);
        else
            camera->RemoveFocusPoint(cameraPoint);
    }

    void RestrictMotion(bool value) {
        // The flag pairs each adding with one removal, so repeated calls change nothing.
        if (m_isMotionRestricted == value || !GameManager::HasInstance() || GameManager::IsReturningToHub) return;
        // Only adding needs a level in play. Removal still works while the next one loads.
        if (value && !IsInLevel()) return;
        m_isMotionRestricted = value;
        for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
            if (!player) continue;
            auto& restrictor = player->specRigidbody()->MovementRestrictor;
            if (value)
                restrictor.Add<&VirereIntroDoer::PlayerMovementRestrictor>(this);
            else
                restrictor.Remove<&VirereIntroDoer::PlayerMovementRestrictor>(this);
        }
    }

    void PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                  bool& validLocation) {
        constexpr int kMargin = 20;
        // Only steps downwards are tested. A player whom the rising view has left below the edge
        // can still walk up or sideways.
        if (!validLocation || pixelOffset.y >= prevPixelOffset.y) return;
        // The feet stay 20 pixels above the lower edge: with the edge at 100, a step down to 119
        // is refused and one to 120 is allowed.
        if (body->PixelColliders.at(0)->LowerLeft().y + pixelOffset.y < m_cachedCameraMinY + kMargin)
            validLocation = false;
    }

    Ref<RoomHandler> m_room;
    int m_cachedCameraMinY = 0;
    bool m_isMotionRestricted = false;
};
CLASS(VirereIntroDoer, SpecificIntroDoer, cameraPoint);
