#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;
class RoomHandler;
struct CollisionData;
struct IntVector2;

ENUM(ZezizIduvControllerState, Intro = 0, LockCamera = 1, Dead = 2);

// The wall that comes down the room and drives the players before it. The camera goes with it; nobody gets out of its
// view or behind it.
class ZezizIduvController : public OrvikBehaviour {
public:
    using State = ZezizIduvControllerState;

    Vector2 CameraPos;

    bool IsCameraLocked() const { return m_state == State::LockCamera; }
    // Not while the player who sees it is elsewhere.
    bool IsCameraHeld() const { return m_isCameraHeld; }
    void ModifyCamera(bool value);
    // Above the middle of the wall, so that its top is at the edge of the view.
    float CameraHeight() const;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void LockCamera();
    void HoldCamera();
    std::array<Vector2, 2> DryPlaces() const;
    void MarkInaccessible(bool inaccessible);
    void RestrictMotion(bool value);
    void PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                  bool& validLocation);
    void PlayerEnteredRoom(PlayerController* player);
    void OnPreDeath(Vector2 direction);
    void HandleCollision(CollisionData* collision);
    void Crush(PlayerController* player, const CollisionData& collision);

    State m_state = State::Intro;
    bool m_isMotionRestricted = false, m_isCameraHeld = false;
    int m_cachedCameraMinY = 0;  // pixels
    Ref<RoomHandler> m_room;
    int m_leftId = -1, m_rightId = -1;  // of the places at its foot where no goop lies
};
