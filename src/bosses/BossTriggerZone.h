#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;

// Starts a boss's intro when a player touches it.
class BossTriggerZone : public OrvikBehaviour {
public:
    bool HasTriggered = false;
    Ref<RoomHandler> ParentRoom;

    void WhenStarted() override;
};
