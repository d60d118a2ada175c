#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

class RoomHandler;
class SecretRoomManager;
struct CollisionData;

// Something on a wall that opens a secret room when it is used.
class SimpleSecretRoomTrigger : public OrvikBehaviour, public UsualInteractable {
public:
    Ref<SecretRoomManager> referencedSecretRoom;
    Ref<RoomHandler> parentRoom;  // in which it hangs

    void Initialize();
    void Disable();
    // For those with a body that shots touch.
    void HandleTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
};
