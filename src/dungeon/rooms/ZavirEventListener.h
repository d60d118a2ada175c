#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/PlacedObjects.h"

struct ZavirEventListenerPair {
    int eventIndex = 0;
    std::string scriptrailEvent;
};

// Turns the numbered events of a room into named ones of the object's state machines.
class ZavirEventListener : public OrvikBehaviour, public IEventTriggerable {
public:
    using Pair = ZavirEventListenerPair;

    std::vector<Pair> events;

    Event<void(int index)> OnTrigger;

    void Trigger(int index) override;
};
