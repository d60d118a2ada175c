#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

class PickupObject;
class RoomHandler;
class SecretRoomManager;

// Opens a secret room for those who bring certain things.
class ComplexSecretRoomTrigger : public OrvikBehaviour, public UsualInteractable {
public:
    std::string introStringKey;
    std::vector<int> RequiredObjectIds;
    std::vector<std::string> RequiredItemSupplyKeys;  // what it asks, for each of them
    Ref<Transform> speakPoint;

    Ref<SecretRoomManager> referencedSecretRoom;
    void Initialize(RoomHandler* room);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
    // The talk ends with the room in which it was left.
    void WhenDisabled() override { m_isInteracting = false; }

private:
    void Say(const std::string& key) const;
    Routine HandleDialog(Ref<PlayerController> player);
    Routine AskForItem(Ref<PlayerController> player, size_t index, Ref<PlayerController> carrier,
                       Ref<PickupObject> item);

    Ref<RoomHandler> m_parentRoom;
    bool HasGot(size_t index) const { return (m_supplied >> index & 1) != 0; }

    int m_supplied = 0;  // of the RequiredObjectIds, by their bits
    bool m_isInteracting = false;
};
