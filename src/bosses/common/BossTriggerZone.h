#pragma once
#include "core/OrvikBehaviour.h"

struct CollisionData;
class RoomHandler;

// Starts a boss's intro when a player touches it.
class BossTriggerZone : public OrvikBehaviour {
public:
    bool HasTriggered = false;
    Ref<RoomHandler> ParentRoom;

    void WhenStarted() override;

private:
    void HandleTriggerCollision(SpeculativeRigidbody* otherBody, SpeculativeRigidbody* ownBody,
                                CollisionData* collision);
};
