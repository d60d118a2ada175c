#pragma once
#include "world/traps/BasicTrapController.h"

// A floor that opens into a pit while it is active.
class PitTrapController : public BasicTrapController {
public:
    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                  int assignedPathIDx = -1, int assignedPathStartNode = -1) override;

protected:
    void BeginState(State newState) override;

private:
    void SetIsOpen(bool isOpen);
};
