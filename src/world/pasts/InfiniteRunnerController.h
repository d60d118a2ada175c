#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

// Somebody who runs ahead to the last of some rooms.
class InfiniteRunnerController : public OrvikBehaviour, public IPlaceConfigurable {
public:
    Ref<RoomHandler> TargetRoom;

    void StartQuest();
    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    Routine HandleDelayedInitialization(Ref<RoomHandler> room);
};
