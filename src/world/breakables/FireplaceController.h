#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"
#include "state/IRemembers.h"

class BasicBeamController;
class CellData;
struct CollisionData;

// A fireplace with a grate. Once its fire is out, it can be turned, which opens a secret room.
class FireplaceController : public OrvikBehaviour, public UsualInteractable, public IRemembers {
public:
    Ref<GameObject> FireObject;
    Ref<SpeculativeRigidbody> GrateRigidbody;
    Ref<Transform> InteractPoint;

    Event<void()> OnInteract;
    bool IsOut() const { return m_isOut; }
    void OnFireExtinguished();
    // The partner has rolled a barrel into it.
    void OnFireExtinguished_Net() { OnFireExtinguished(); }

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    void GoOnAsRemembered() override;

    void WhenStarted() override;

private:
    Routine Prepare();
    void ConnectSecretRooms();
    void MarkCells();
    std::array<CellData*, 2> HearthCells() const;

    void HandleGooped(CellData* cell);
    void HandleHit(CollisionData* collision);
    void HandleBeam(BasicBeamController* beam);

    IntVector2 m_corner;  // the cell from which its parts count
    bool m_isOut = false, m_flipped = false;
};
