#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class BossFinalRogueGunController;
class CameraController;
class PilotPastController;

// A ship so large that it is a room's upper half.
class BossFinalRogueController : public OrvikBehaviour {
public:
    Ref<GameObject> cameraPoint;
    std::vector<Ref<BossFinalRogueGunController>> BaseGuns;
    // How the view follows the player towards the ship, and how the stars scroll with it.
    float minPlayerDist = -10;
    float maxPlayerDist = 14;
    float playerDistOffset = 7;
    float minScrollDist = 8;
    float maxScrollDist = 20;
    float scrollMultiplier = 0.05f;

    Vector2 CameraPos() const;
    void InitCamera();
    void EndCameraLock();
    // The guns then fire only when they are told to.
    bool SuppressBaseGuns() const { return m_suppressBaseGuns; }
    void SetSuppressBaseGuns(bool value);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    float HeightOfView() const;
    void PostRigidbodyMovement();
    void ScrollStars() const;
    void CameraBoundsMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                        bool& validLocation);

    std::optional<float> m_cameraX;
    IntVector2 m_cachedCameraLowerLeftPixels, m_cachedCameraUpperRightPixels;
    Ref<PilotPastController> m_pastController;
    Ref<CameraController> m_camera;
    bool m_lockCamera = false;
    bool m_suppressBaseGuns = false;
};
