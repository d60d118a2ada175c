#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"

// A fireplace. Once its fire is out, it can be turned, which opens a secret room.
class FireplaceController : public OrvikBehaviour, public IPlayerInteractable {
public:
    Ref<GameObject> FireObject;
    Ref<SpeculativeRigidbody> GrateRigidbody;
    Ref<Transform> InteractPoint;

    Event<void()> OnInteract;
    void OnFireExtinguished_Net();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
