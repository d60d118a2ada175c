#pragma once
#include "core/OrvikBehaviour.h"
#include "world/elevators/CryoOption.h"

class Material;
class PlayerController;
struct CollisionData;

// Where those who have come to terms with their pasts are dragged down to hell. The first time the hole opens below
// the player; later it is there from the beginning.
class HellDragZoneController : public OrvikBehaviour {
public:
    Ref<GameObject> HoleObject;
    Ref<GameObject> HellDragVFX;
    Ref<GameObject> CryoButtonPrefab;
    std::string cryoAnimatorName;  // a child of the button
    std::string cryoArriveAnimation;
    std::string cyroDepartAnimation;

    void SwitchToCryoElevator();
    void RescindCryoElevator();
    void GrabPlayer(PlayerController* enteredPlayer);
    void SetHoleSize(float size);

    void WhenStarted() override;

private:
    Routine Begin();
    static bool IsArmed();
    static bool IsFirstVisit();
    void AddCryoButton();
    void ProcessTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void ProcessTriggerFrame(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    Routine LerpHoleSize(float startSize, float endSize, float duration, Ref<PlayerController> targetPlayer);
    Routine HandleGrabbyGrab(Ref<PlayerController> grabbedPlayer);

    Ref<Material> HoleMaterial;
    bool m_holeIsActive = false;
    Ref<spkSpriteAnimator> cryoAnimator;
    CryoOption m_cryoOption;
};
