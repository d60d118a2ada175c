#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

// A gun that wants to be led through some rooms.
class AncientPistolController : public OrvikBehaviour, public IPlaceConfigurable {
public:
    std::vector<Ref<RoomHandler>> RoomSequence;
    std::vector<bool> RoomSequenceEnemies;  // whether there are any

    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    Routine HandleDelayedInitialization(Ref<RoomHandler> room);
};
