/*
 * Turns the cells under a trap into pit cells once, when it is placed, and from then on opens and
 * shuts them through fallingPrevented alone. They start shut; BeginState changes them before the
 * base class handles the new state.
 */
#include "world/traps/PitTrapController.h"

#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(PitTrapController, BasicTrapController);

GameObject* PitTrapController::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration,
                                                 int assignedPathIDx, int assignedPathStartNode) {
    for (CellData* cell : CellsFrom(targetRoom->area->basePosition + location)) {
        cell->type = CellType::PIT;
        cell->fallingPrevented = true;
    }
    return BasicTrapController::InstantiateObject(targetRoom, location, deferConfiguration, assignedPathIDx,
                                                  assignedPathStartNode);
}

void PitTrapController::SetIsOpen(bool isOpen) {
    for (CellData* cell : CellsFrom(m_cachedPosition)) cell->fallingPrevented = !isOpen;
    // The body is enabled just while the floor is shut.
    if (specRigidbody()) specRigidbody()->SetEnabled(!isOpen);
}

void PitTrapController::BeginState(State newState) {
    // Other states leave the floor alone, so it stays open from Active until Resetting begins.
    if (newState == State::Active) SetIsOpen(true);
    if (newState == State::Resetting) SetIsOpen(false);
    BasicTrapController::BeginState(newState);
}
